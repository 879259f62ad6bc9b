/** Reads a list again a moment after something was changed there, as soon as nobody else is at work. */
import { after } from '../../core/clock.ts';
import { publicState } from '../../core/server-client.ts';
import { busy, isClosed, type Job, others, pending } from './turn.ts';

interface Manner {
  /** Between two attempts while somebody is at work, and how many there are. */
  gapMs: number;
  most: number;
  /** Something is awaited that the list doesn't show yet. */
  isAwaiting?: () => boolean;
}
const AWAITED_GAP_MS = 3000;
/** A long look would hardly get on. */
const LET_IN_GAP_MS = 12_000;
const AWAITED = 8;

/** They let in between two of their pages who waits for his turn, and may take a quarter of an hour. */
const LONG_LOOKS = new Set<Job | ''>(['load', 'inv']);

/** The user's next new ask goes before the number of the last one. */
const isPlacing = () => [...pending].some(key => key.startsWith('reg:'));

/** A new call takes the place of the one that waits. `isLetIn`: in the middle of a long look, for what is awaited. */
export const soon = (usualMs: number, read: (isLetIn: boolean) => Promise<unknown>, manner: Manner) => {
  let stop = () => {};
  const begin = (ms: number, tries: number) => {
    stop();
    stop = after(ms, () => void attempt(tries), { idle: true });
  };
  const attempt = async (tries: number) => {
    if (isClosed() || !publicState().loggedIn) return;
    const isLetIn = LONG_LOOKS.has(busy()) && !isPlacing() && manner.isAwaiting?.() === true;
    if ((busy() && !isLetIn) || others.areAtWork()) {
      if (tries < manner.most) begin(manner.gapMs, tries + 1);
      return;
    }
    await read(isLetIn).catch(error => console.error('[kprice]', error));
    if (manner.isAwaiting?.() && tries < AWAITED) begin(isLetIn ? LET_IN_GAP_MS : AWAITED_GAP_MS, tries + 1);
  };
  return (ms = usualMs) => begin(ms, 0);
};
