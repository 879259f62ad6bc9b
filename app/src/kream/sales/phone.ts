/** The history of sales on the phone. For the phone: noi18n. */
import type { SalesRange } from '../../../contract/kream.ts';
import { refuse } from '../../../contract/page.ts';
import { sleep, uptime } from '../../core/clock.ts';
import { askAsPage, push } from '../../core/requests.ts';
import type { PhoneArea } from '../phone-acts.ts';
import { busy } from './index.ts';
import { isRenewing } from './partner.ts';

const LOOK_MS = 1500;
/** What comes later, the phone sees on the board. */
const MOST_MS = 8000;

/**
 * The partner centre is read apart from the other sales, so the rows may still change while either
 * of the two is running.
 */
const isReading = () => busy() || isRenewing();

const board = async () => {
  const { rows, query } = await askAsPage('ksalesRows');
  return { act: 'rows', rows, query: query ?? null, busy: isReading(), synced: !isReading() };
};
const answer = async () => ({ ok: true as const, result: await board() });

export const phoneSales: PhoneArea = {
  board,
  acts: {
    rows: answer,
    load: async ({ start, end, kinds }: SalesRange, progress) => {
      const loaded = await askAsPage('ksalesLoad', { start, end, kinds });
      if (!loaded.ok) return refuse(loaded.message || '판매내역을 불러오지 못했습니다.');
      const { rows, gap, query } = loaded;
      // The load has also set the range that the screen works with, so the page is given the same
      // rows and query that the phone asked for.
      push('onKsales', { phase: 'asked', rows, gap, query });
      if (loaded.syncing) {
        progress('KREAM 최신 판매내역을 확인하는 중…');
        const until = uptime() + MOST_MS;
        // The first look comes only after a sleep. Looks fall at about 1.5, 3, 4.5, 6 and 7.5
        // seconds; the last is still under 8, so the wait can reach about 9.
        do await sleep(LOOK_MS);
        while (isReading() && uptime() < until);
      }
      return answer();
    },
  },
};
