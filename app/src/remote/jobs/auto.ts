/**
 * Auto sourcing from the phone. The job itself always succeeds: how the command went stands in its result.
 * For the phone: noi18n.
 */
import { type Loose, type Result, refuse } from '../../../contract/page.ts';
import type { JobResults } from '../../../contract/server.ts';
import { sleep } from '../../core/clock.ts';
import { askAsPage } from '../../core/requests.ts';
import { features } from '../../features.ts';
import { searchUrl } from '../../finder/index.ts';
import { autoBoard } from '../auto-board.ts';
import { addressIn, type Handler, mallIn, type Task, TOO_OLD } from './task.ts';

/** Until the board shows the change. */
const SHOWN_MS = 300;
const MOST_QUERY = 60;
const MOST_MEMO = 60;
const MOST_PLACE = 99;
const FAILED = '처리하지 못했어요.';

const begin = async (resume: boolean, { isAsker }: Task): Promise<Result> => {
  await features.yieldToUser().catch(() => {});
  return isAsker() ? askAsPage('autoStart', resume) : refuse(FAILED);
};

const switchScan = async (on: boolean): Promise<Result> => ({
  ok: (await askAsPage('scanSet', on))?.on === on,
});

/** What the phone has to name for a command; a text says what is wrong with it. */
const add = ({ url, mall, q, memo }: Loose): (() => Result) | string => {
  const address = typeof url === 'string' && url === addressIn(url) ? url : '';
  const [id, query] = [mallIn(mall), typeof q === 'string' ? q.slice(0, MOST_QUERY) : ''];
  if (!address && !(id && query)) return '추가할 목록을 다시 골라 주십시오.';
  return () => {
    const list = address || searchUrl(id, query);
    if (!list) return refuse('추가할 목록의 주소를 만들지 못했어요. 쇼핑몰과 검색어를 확인해 주세요.');
    return features.addToAuto(list, typeof memo === 'string' ? memo.trim().slice(0, MOST_MEMO) : '');
  };
};
const remove = ({ i }: Loose): (() => Promise<Result>) | string =>
  Number.isInteger(i) && (i as number) >= 0 && (i as number) <= MOST_PLACE
    ? () => askAsPage('autoRemoveUrl', i)
    : '지울 목록을 다시 골라 주십시오.';

interface Act {
  /** What the phone hears when it worked. */
  done: string;
  prepare: (params: Loose, task: Task) => (() => Result | Promise<Result>) | string;
}
const ACTS: Record<string, Act> = {
  state: { done: '', prepare: () => () => ({ ok: true }) },
  start: { done: '자동 소싱을 시작했어요.', prepare: (_, task) => () => begin(false, task) },
  resume: { done: '멈춘 곳부터 이어서 시작했어요.', prepare: (_, task) => () => begin(true, task) },
  stop: {
    done: '중지를 요청했어요. 지금 확인 중인 상품까지만 마치고 멈춰요.',
    prepare: () => () => askAsPage('autoStop'),
  },
  add: { done: '목록을 추가했어요.', prepare: add },
  remove: { done: '목록에서 지웠어요.', prepare: remove },
  scan_on: { done: '실시간 수익 탐지를 켰어요.', prepare: () => () => switchScan(true) },
  scan_off: { done: '실시간 수익 탐지를 껐어요.', prepare: () => () => switchScan(false) },
};

export const auto: Handler<JobResults['auto']> = async (params, task) => {
  const act = String(params.act);
  if (!Object.hasOwn(ACTS, act)) return refuse(TOO_OLD);
  const { done, prepare } = ACTS[act]!;
  const command = prepare(params, task);
  if (typeof command === 'string') return refuse(command);
  const { ok, message } = await command();
  await sleep(SHOWN_MS);
  return { ok: true, result: { ...(await autoBoard()), ok, message: ok ? done : message || FAILED } };
};
