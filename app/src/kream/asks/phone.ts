/** Placing asks from the phone, by lines that are typed there. For the phone: noi18n. */
import { type AskRun, canStart, refuse } from '../../../contract/page.ts';
import type { SheetLine } from '../../../contract/server.ts';
import { currentUser, onUserLeft } from '../../core/account-change.ts';
import { push } from '../../core/requests.ts';
import { ServerError } from '../../core/server-client.ts';
import { type PhoneArea, startRun, stopRun } from '../phone-acts.ts';
import { isPaused, isRunning, pause, stop } from './index.ts';
import * as lines from './lines.ts';
import { clear, start, state, takeLines } from './requests.ts';

const SOURCE = '휴대폰 입력';
const BUSY = '이미 등록 중입니다. 끝난 뒤에 다시 해 주십시오.';
const KEEP = '등록 중에는 줄을 바꿀 수 없어요.';
const UNCHECKED = '검사하지 못했어요.';
const OTHER_LINES = '그사이 등록할 줄이 바뀌어서 시작하지 않았습니다. 확인하고 다시 눌러 주십시오.';

let result: AskRun | { ok: false; message?: string } | null = null;

const snap = (act: string, more: object = {}) => ({
  act,
  rows: lines.list().rows,
  busy: isRunning(),
  paused: isPaused(),
  progress: state.progress,
  result,
  ...more,
});
const answer = (act: string, more?: object) => ({ ok: true as const, result: snap(act, more) });

const forgetRun = () => {
  state.progress = null;
  result = null;
};
onUserLeft(forgetRun);

/** Lines are known by their numbers: a screen with the old ones would start what it doesn't show. */
const tellPage = () => push('onKasks', { phase: 'rows', ...lines.list() });

export const phoneAsks: PhoneArea = {
  board: () => snap('state'),
  acts: {
    state: () => answer('state'),
    load: async ({ rows }: { rows: Omit<SheetLine, 'line'>[] }) => {
      if (isRunning()) return refuse(KEEP);
      const given = rows.map((row, at) => ({ line: at + 1, ...row }));
      const taken = await takeLines(given, SOURCE).catch((error: unknown) => {
        console.error('lines from the phone:', error);
        return refuse(error instanceof ServerError ? error.message : '');
      });
      if (!taken.ok) return refuse(isRunning() ? KEEP : taken.message || UNCHECKED);
      forgetRun();
      tellPage();
      return answer('load', { capped: taken.capped });
    },
    clear: () => {
      if (!clear().ok) return refuse('등록 중에는 줄을 비울 수 없습니다.');
      forgetRun();
      tellPage();
      return answer('clear');
    },
    start: async ({ confirm, expect }) => {
      if (confirm !== true) return refuse('등록 확인이 필요합니다.');
      if (isRunning()) return refuse(BUSY);
      const { rows: shown } = lines.list();
      const keys = shown.filter(canStart).map(({ key }) => key);
      if (!keys.length || keys.length !== expect) {
        return refuse(
          `등록할 줄 수가 달라졌어요(화면 ${expect}건, 지금 ${keys.length}건). 다시 확인해 주세요.`,
        );
      }
      forgetRun();
      const run = async () => {
        // Keys are line numbers. Another sheet may have been opened at the computer by now.
        if (lines.list().rows !== shown) return refuse(OTHER_LINES);
        const isHere = currentUser();
        const { file, rows, ...end } = await start(keys, 3);
        if (isHere()) result = end;
        return end;
      };
      const begun = await startRun(run, '등록을 시작하지 못했습니다.');
      return 'started' in begun ? answer('start', begun) : begun;
    },
    stop: async () => {
      await stopRun(stop);
      return answer('stop');
    },
    pause: ({ on }) => {
      pause(on);
      return answer('pause');
    },
  },
};
