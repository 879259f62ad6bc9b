/** The market windows with a seller logged in to the practice portal. */
import { after } from 'node:test';
import * as clock from '../../app/src/core/clock.ts';
import { SHOP } from '../../app/src/core/embedded-views.ts';
import { partition } from '../../app/src/links/browser.ts';
import { record } from '../../app/src/links/link-states.ts';
import { GAP_MS } from '../../app/src/market/queue.ts';
import { slots } from '../../app/src/market/slots.ts';
import './at-markets.ts';

export { world } from './at-markets.ts';

record('poizon', 'linked');
await partition(SHOP).setCookie({ url: 'https://seller.poizon.com/', name: 'duToken', value: '1' });

// ---- time -----------------------------------------------------------------------------------------------

/** Of the program's time, for each answer of the pages and a moment of real time. */
const STEP_MS = 100;
const MOMENT_MS = 5;
let isHasty = true;
let isOver = false;
after(() => {
  isOver = true;
});

/** Time passes as fast as the pages can follow; it stands still for those that are being loaded. */
const hasten = async () => {
  while (!isOver) {
    await new Promise(done => setTimeout(done, MOMENT_MS));
    const pages = [slots.poizon, slots.ptrade].flatMap(({ win }) => (win?.alive ? win : []));
    const answers = pages.map(page => page.run<boolean>('true', { private: true }).catch(() => false));
    if (isHasty && (await Promise.all(answers)).every(answer => answer)) await clock.advance(STEP_MS);
  }
};
hasten();

/** For what must be slower than a page's own timers. */
export const atLeisure = async <T>(run: () => Promise<T>): Promise<T> => {
  isHasty = false;
  return run().finally(() => {
    isHasty = true;
  });
};

/** The next job need not wait for its turn. */
export const nextTurn = () => clock.advance(GAP_MS.poizon);

/** Lets the time that a job spends waiting pass at once. Pages keep their own time. */
export const hurry = async <T>(job: Promise<T>, step = 1000): Promise<T> => {
  let isDone = false;
  const end = () => {
    isDone = true;
  };
  job.then(end, end);
  while (!isDone) {
    await new Promise(done => setTimeout(done, 100));
    await clock.advance(step);
  }
  return job;
};
