/** Malls that show what was bought only on the page of each order: which of them are opened in one reading. */
import { type CollectFailure, DETAIL_GAP_MS, type Run, type Standing } from './frame.ts';
import { MOST_MISSES } from './look-ups.ts';

/**
 * `open` takes the lines of an order's page, and answers true when that came whole, undefined when it did not. `unread` is
 * said where none of the first ones can be read; `listPct` of the reading are over with the list.
 */
export const openOrders = async (
  run: Run,
  numbers: string[],
  most: number,
  unread: string,
  open: (orderNo: string) => Promise<true | undefined | CollectFailure>,
  listPct = 0,
): Promise<CollectFailure | null> => {
  for (const no of numbers) run.listed.add(no);
  const having = (standing: Standing) => numbers.filter(no => run.standing(no) === standing);
  const [due, fresh, done] = [having('due'), having('fresh'), having('done')];
  // Where there is room left, then what an unfinished reading has just opened and the user has not answered yet.
  const orders = [...due, ...fresh].slice(0, most);
  // It may have arrived meanwhile.
  const latestDone = run.readsOn ? undefined : done[0];
  const total = orders.length + (latestDone ? 1 : 0);
  let count = 0;
  const visit = async (no: string): Promise<CollectFailure | null> => {
    if (count++) await run.pause(DETAIL_GAP_MS);
    const answer = await open(no);
    if (answer && answer !== true) return answer;
    if (answer) run.opened.push(no);
    else run.lacksNamed = true;
    // What can't be read of the first few could not be read of the others.
    if (!run.opened.length && count === Math.min(total, MOST_MISSES)) return { ok: false, message: unread };
    const pct = listPct + Math.round((count / total) * (99 - listPct));
    run.report(0, 0, { phase: 'detail', done: count, total, pct });
    return null;
  };

  for (const no of orders) {
    if (await run.isDone()) break;
    const failure = await visit(no);
    if (failure) return failure;
  }
  if (due.length > most && !(await run.isDone())) run.partial = true;
  // Last of all: that it is known says nothing of older ones that never opened.
  return latestDone ? visit(latestDone) : null;
};
