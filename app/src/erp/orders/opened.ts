/** Malls that show what was bought only on the page of each order: which of them are opened in one reading. */
import { type CollectFailure, DETAIL_GAP_MS, type Run } from './frame.ts';
import { MOST_MISSES } from './look-ups.ts';

/**
 * The latest first: what is due, and the latest order that is done with, which may have arrived meanwhile. Where there is
 * room left, then what an unfinished reading has just opened and the user has not answered yet.
 */
const choose = (run: Run, numbers: string[]) => {
  const standings = numbers.map(no => ({ no, standing: run.standing(no) }));
  const latestDone = run.readsOn ? undefined : standings.find(({ standing }) => standing === 'done');
  const due = standings.filter(one => one.standing === 'due' || one === latestDone);
  const fresh = standings.filter(({ standing }) => standing === 'fresh');
  return { due: due.length, all: [...due, ...fresh].map(({ no }) => no) };
};

/**
 * `open` takes the lines of an order's page, and answers true when that came whole, undefined when it did not. `unread` is
 * said where none of the first ones can be read.
 */
export const openOrders = async (
  run: Run,
  numbers: string[],
  most: number,
  unread: string,
  open: (orderNo: string) => Promise<true | undefined | CollectFailure>,
): Promise<CollectFailure | null> => {
  for (const no of numbers) run.listed.add(no);
  const { due, all } = choose(run, numbers);
  const orders = all.slice(0, most);
  for (const [at, no] of orders.entries()) {
    if (at) await run.pause(DETAIL_GAP_MS);
    const answer = await open(no);
    if (answer && answer !== true) return answer;
    if (answer) run.opened.push(no);
    else run.lacksNamed = true;
    // What can't be read of the first few could not be read of the others.
    if (!run.opened.length && at + 1 === Math.min(orders.length, MOST_MISSES)) {
      return { ok: false, message: unread };
    }
    const [done, total] = [at + 1, orders.length];
    run.report(0, 0, { phase: 'detail', done, total, pct: Math.round((done / total) * 99) });
    if (await run.isDone()) return null;
  }
  if (due > most) run.partial = true;
  return null;
};
