/** Sales from KREAM's storage: its page asks an interface for them, and what that answers says all. */
import type { SaleRow } from '../../../contract/page.ts';
import { now, sleep, uptime } from '../../core/clock.ts';
import { hearAnswers } from '../../core/page-answers.ts';
import { inPage } from '../../core/page-script.ts';
import { ANSWER, CURSOR, ITEM, PAGE_SIZE, STORAGE_API, STORED } from '../marks/stored-sales.ts';
import { guard, load, openWork, run, type WorkWindow } from '../work-window.ts';
import { put, rowOf, setLastAt, setStorageCut, setStorageGap } from './database.ts';
import { before, EVERYTHING, NOTHING } from './missing.ts';
import type { Granted, Pass, PassResult } from './normal.ts';
import { storageRow } from './readers.ts';

export type StorageMode = 'quick' | 'full';

const NOT_READ = 'KREAM 보관 판매 내역을 읽지 못했어요. 잠시 뒤 다시 조회해 주세요.';
const PAGE_MS = 12_000;
const LOOK_MS = 100;
/** A quick reading ends when so many pages in a row bring nothing new. */
const QUICK_KNOWN_PAGES = 2;

/** In the page: scrolled to its end it asks for more. */
const nextPage = () => {
  // A page already at its end would not move if sent there again, and so would fire no scroll
  // event; going up two window heights first makes it move. True is returned because the caller
  // takes a falsy result as stuck.
  const end = document.documentElement.scrollHeight;
  scrollTo(0, end - innerHeight * 2);
  scrollTo(0, end);
  return true;
};

/**
 * Listening has to start before the page is loaded, or the answer for page 1 could be missed. The
 * returned function gives undefined after 12 seconds, or sooner once the window's page is gone.
 */
const watch = (win: WorkWindow) => {
  const answers = hearAnswers(win.protocol, { items: STORAGE_API });
  // A request without a cursor counts as page 1.
  const isPage = (page: number) => (url: string) =>
    (Number(new URL(url).searchParams.get(CURSOR)) || 1) === page;
  return async (page: number) => {
    const find = () => answers.all.find(({ url }) => isPage(page)(url));
    for (const end = uptime() + PAGE_MS; !find() && uptime() < end && win.page.alive; ) await sleep(LOOK_MS);
    return find()?.json;
  };
};

export const syncStorage = async (
  options: Granted,
  mode: StorageMode,
  { isStopped, onChange }: Pass,
): Promise<PassResult> => {
  const win = await openWork();
  try {
    const pageOf = watch(win);
    await load(win, STORED);
    const halt = await guard(win);
    if (halt) return { added: 0, error: halt, missing: EVERYTHING };
    let [added, known, quiet] = [0, 0, 0];
    let last = '';
    let end: 'whole' | 'known' | 'stuck' | 'limit' = 'limit';
    for (let page = 1; page <= options.storage_pages && !isStopped(); page++) {
      const answer = await pageOf(page);
      if (!answer) {
        const halted = await guard(win);
        // What is missing may be there all the same: the next reading begins at the start again.
        return { added, error: halted || (page === 1 ? NOT_READ : ''), missing: before(last) };
      }
      known = Number(answer[ANSWER.total]) || known;
      const items = Array.isArray(answer[ANSWER.items]) ? answer[ANSWER.items] : [];
      const rows: SaleRow[] = items
        .filter((item: Record<string, unknown>) => item?.[ITEM.id] && item[ITEM.status] === ITEM.settled)
        .map(storageRow);
      // The last settlement day seen so far, kept over pages where no row has one. When the
      // reading breaks off, `before` gets it to say what is missing.
      last = rows.findLast(({ settleAt }) => settleAt)?.settleAt ?? last;
      let fresh = 0;
      for (const row of rows) {
        const old = rowOf(row.key);
        // A stored sale is written again only if its settlement or invoice differs, so an invoice
        // that arrives later still counts as something new.
        if (old && old.settle === row.settle && old.invoice === row.invoice) continue;
        put(row);
        fresh++;
      }
      added += fresh;
      if (fresh) {
        // Set as soon as a page has written something and cleared only after the loop: a stop, a
        // lost answer or an error in between leaves the mark standing.
        setStorageGap(true);
        onChange();
      }
      quiet = fresh ? 0 : quiet + 1;
      // Without a total, only a missing next page shows the end. In quick mode, new sales on page
      // 1 and none on pages 2 and 3 end the reading at page 3 at the latest.
      if (!answer[ANSWER.next] || (known > 0 && page * PAGE_SIZE >= known)) end = 'whole';
      else if (mode === 'quick' && quiet === QUICK_KNOWN_PAGES) end = 'known';
      else if (!(await run(win, inPage(nextPage)))) end = 'stuck';
      if (end !== 'limit') break;
      await sleep(options.page_gap_ms);
    }
    if (isStopped()) return { added, error: '', missing: EVERYTHING };
    if (end !== 'stuck') setStorageGap(false);
    // Only a full reading that did not get stuck renews the time. `limit` here means that the
    // allowed pages ran out before the end was seen.
    if (mode === 'full' && end !== 'stuck') {
      setLastAt('storage', now());
      setStorageCut(end === 'limit');
    }
    return { added, error: '', missing: end === 'stuck' ? before(last) : NOTHING };
  } finally {
    win.close();
  }
};
