/** Storage applications from the phone, always those of the user's own account. For the phone: noi18n. */

import { refuse } from '../../../contract/page.ts';
import { now } from '../../core/clock.ts';
import { push } from '../../core/requests.ts';
import { write } from '../../core/store.ts';
import { type PhoneArea, startRun, stopRun } from '../phone-acts.ts';
import { cancel, pending } from './announced.ts';
import { add, remove, search, sizes, start, view } from './requests.ts';
import { isBusy, isPaused, pause, stop } from './run.ts';

const MODE = 'personal';
const BUSY = '지금 보관 신청이 진행 중입니다. 끝난 뒤에 다시 해 주십시오.';
const DIAGNOSIS = 'kstore-cancel.json';

const board = (act = 'list', more: object = {}) => {
  const { rows, busy } = view(MODE);
  return { act, rows, busy, paused: isPaused(), ...more };
};
const answer = (act: string, more?: object) => ({ ok: true as const, result: board(act, more) });

/** Whoever sits at the computer sees the same queue. */
const tellPage = () => push('onKstore', { phase: 'rows', ...view(MODE) });

export const phoneStorage: PhoneArea = {
  board,
  acts: {
    list: () => answer('list'),
    search: async ({ q }) => {
      const found = await search(q, MODE);
      if (!('items' in found)) return refuse(found.message || '검색하지 못했어요.');
      return answer('search', { items: found.items });
    },
    sizes: async ({ pid }) => {
      const found = await sizes(pid, MODE);
      if (!('sizes' in found)) return refuse(found.message || '사이즈를 불러오지 못했습니다.');
      const { sizes: offered, deposit, name, style } = found;
      return answer('sizes', { pid, sizes: offered, deposit, name, style });
    },
    add: wanted => {
      const added = add(wanted, MODE);
      if (!added.ok) return refuse(added.message);
      tellPage();
      return answer('add', { added: added.added });
    },
    remove: ({ keys }) => {
      remove(keys, MODE);
      tellPage();
      return answer('remove');
    },
    start: async ({ keys }) => {
      const begun = await startRun(() => start(keys, MODE), '보관 신청을 시작하지 못했습니다.');
      return 'started' in begun ? answer('start', begun) : begun;
    },
    stop: async () => {
      await stopRun(stop);
      return answer('stop');
    },
    pause: ({ on }) => {
      pause(on);
      tellPage();
      return answer('pause');
    },
    pending: async () => {
      const found = await pending();
      return found.ok ? answer('pending', { pending: found.list }) : refuse(found.message);
    },
    cancel: async ({ order }) => {
      if (isBusy()) return refuse(BUSY);
      const left = await cancel(order);
      if (left.ok) return answer('cancel', { pending: left.list, cancelled: true });
      if (left.diag) write(DIAGNOSIS, { at: new Date(now()).toISOString(), diag: left.diag });
      return refuse(left.message);
    },
  },
};
