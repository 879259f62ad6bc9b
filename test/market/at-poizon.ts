/** The market windows with a seller logged in to the practice portal. */
import * as clock from '../../app/src/core/clock.ts';
import { SHOP } from '../../app/src/core/embedded-views.ts';
import { partition } from '../../app/src/links/browser.ts';
import { init, record } from '../../app/src/links/link-states.ts';
import { GAP_MS } from '../../app/src/market/queue.ts';
import './at-markets.ts';

export { world } from './at-markets.ts';

init({
  getWin: () => null,
  notify() {},
  extra: () => ({}) as never,
  onExpired() {},
  onLoginClosed() {},
});
record('poizon', 'linked');
await partition(SHOP).setCookie({ url: 'https://seller.poizon.com/', name: 'duToken', value: '1' });

/** The next job need not wait for its turn. */
export const nextTurn = () => clock.advance(GAP_MS.poizon);

/** Lets the time that a job spends waiting pass at once. Pages keep their own time. */
export const hurry = async <T>(job: Promise<T>): Promise<T> => {
  let isDone = false;
  const end = () => {
    isDone = true;
  };
  job.then(end, end);
  while (!isDone) {
    await new Promise(done => setTimeout(done, 100));
    await clock.advance(1000);
  }
  return job;
};
