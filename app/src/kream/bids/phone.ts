/** Sell bids from the phone. For the phone: noi18n. */
import { type BidDeletion, type BidRow, refuse } from '../../../contract/page.ts';
import { currentUser, onUserLeft } from '../../core/account-change.ts';
import { every } from '../../core/clock.ts';
import { push } from '../../core/requests.ts';
import { type PhoneArea, startRun, stopRun } from '../phone-acts.ts';
import { isBusy, isPaused, pause, rows, stop } from './index.ts';
import { type Filter, load, remove, select, state } from './requests.ts';

const MOST_SHOWN = 60;
const TELL_MS = 3000;
const BUSY = '지금 다른 입찰 작업이 진행 중입니다. 끝난 뒤에 다시 해 주십시오.';

let result: BidDeletion | { ok: false; message?: string } | null = null;

const slim = (shown: BidRow[]) => shown.slice(0, MOST_SHOWN).map(({ thumb, ...row }) => row);
const slimChosen = () => slim(rows().filter(({ id }) => state.chosen.has(id)));

const snap = (act: string, more: object = {}) => ({
  act,
  loaded: rows().length,
  picked: state.chosen.size,
  busy: isBusy(),
  paused: isPaused(),
  progress: state.progress,
  result,
  rows: slimChosen(),
  ...more,
});
const answer = (act: string, more?: object) => ({ ok: true as const, result: snap(act, more) });

const forgetRun = () => {
  state.progress = null;
  result = null;
};
onUserLeft(forgetRun);

/** The open screen shows the same bids, and those that can be deleted now. */
const tellPage = () => push('onKbids', { phase: 'chosen', rows: rows(), ids: [...state.chosen] });

export const phoneBids: PhoneArea = {
  board: () => snap('state'),
  acts: {
    state: () => answer('state'),
    load: async (_, progress) => {
      if (isBusy()) return refuse(BUSY);
      forgetRun();
      const stopTelling = every(TELL_MS, () => {
        const count = state.progress?.phase === 'load' ? state.progress.count : 0;
        progress(`판매 입찰을 읽는 중… ${count}건`);
      });
      const list = await load().finally(stopTelling);
      if (!list.ok) return refuse(list.message || '판매 입찰을 읽지 못했습니다.');
      tellPage();
      return answer('load', { partial: list.partial, want: list.want, rows: slim(rows()) });
    },
    select: async (filter: Filter) => {
      await select(filter);
      tellPage();
      return answer('select');
    },
    delete: async ({ confirm, expect }) => {
      if (confirm !== true) return refuse('지우기 확인이 필요해요.');
      if (isBusy()) return refuse(BUSY);
      const ids = [...state.chosen];
      if (!ids.length || ids.length !== expect) {
        return refuse(`고른 입찰 수가 달라졌어요(화면 ${expect}건, 지금 ${ids.length}건). 다시 골라 주세요.`);
      }
      forgetRun();
      const run = async () => {
        const isHere = currentUser();
        const end = await remove(ids, 3);
        if (!isHere()) return end;
        result = end;
        tellPage();
        return end;
      };
      const begun = await startRun(run, '입찰을 지우지 못했습니다.');
      return 'started' in begun ? answer('delete', begun) : begun;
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
