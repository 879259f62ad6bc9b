/** Reads a list again a moment after something was changed there, as soon as nobody else is at work. */
import { after } from '../../core/clock.ts';
import { publicState } from '../../core/server-client.ts';
import { busy, isClosed, others } from './turn.ts';

interface Manner {
  /** Between two attempts while somebody is at work, and how many there are. */
  gapMs: number;
  most: number;
  /** Something is awaited that the list doesn't show yet. */
  isAwaiting?: () => boolean;
}
const AWAITED_GAP_MS = 3000;
const AWAITED = 8;

/** A new call takes the place of the one that waits. */
export const soon = (usualMs: number, read: () => Promise<unknown>, manner: Manner) => {
  let stop = () => {};
  const begin = (ms: number, tries: number) => {
    stop();
    stop = after(ms, () => void attempt(tries), { idle: true });
  };
  const attempt = async (tries: number) => {
    if (isClosed() || !publicState().loggedIn) return;
    if (busy() || others.areAtWork()) {
      if (tries < manner.most) begin(manner.gapMs, tries + 1);
      return;
    }
    await read().catch(error => console.error('[kprice]', error));
    if (manner.isAwaiting?.() && tries < AWAITED) begin(AWAITED_GAP_MS, tries + 1);
  };
  return (ms = usualMs) => begin(ms, 0);
};
