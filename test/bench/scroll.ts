/** How smoothly a mall scrolls in its slot, also while the markets are read. */
import { browserFlags } from '../../practice/world.ts';
import type { Protocol } from '../../shell/types.ts';
import { type RunningApp, startApp, until } from '../app.ts';
import { type Measure, wait } from './figure.ts';
import { keepLookingUp } from './markets.ts';
import { ask, newFolder, openPlain } from './plain-window.ts';

const SCROLL_MS = 5000;
const SETTLE_MS = 1500;
const MALL = 'https://www.musinsa.com/main/musinsa/ranking';

type Send = <T>(method: string, params: object) => Promise<T>;

/** Frames a second of a page that is scrolled with the wheel. */
const framesWhileScrolled = async (send: Send) => {
  // The count and the page's own time are read in one evaluation, so the time that messages take
  // to travel does not enter the rate.
  const look = () =>
    ask<[frames: number, ms: number]>({ send }, '[globalThis.framesShown, performance.now()]');
  const count = '(function frame() { framesShown++; requestAnimationFrame(frame); })()';
  // Only the first call on a page starts the frame loop. A later call finds framesShown set; a
  // second loop would count each frame twice. The microtask runs after framesShown has become 0,
  // as the loop could not increment a global that does not exist yet.
  await ask({ send }, `void (globalThis.framesShown ??= (queueMicrotask(() => ${count}), 0))`);
  const end = performance.now() + SCROLL_MS;
  const [frames, start] = await look();
  // The end is checked between gestures only, so the last one may run past SCROLL_MS. The rate
  // therefore divides by the measured time: 330 frames in 5500 ms give 60.
  for (let down = true; performance.now() < end; down = !down) {
    const yDistance = down ? -900 : 900;
    await send('Input.synthesizeScrollGesture', { x: 300, y: 300, yDistance, speed: 1200 });
  }
  const [allFrames, stop] = await look();
  return ((allFrames - frames) / (stop - start)) * 1000;
};

/** Brings a mall before the user; gives the way to count its frames while he scrolls. */
export const openMall = async (app: RunningApp) => {
  await app.ui(`document.querySelector('.nav[data-page=sourcing]').click()`);
  await app.api('go', MALL);
  await until('the mall', () => app.events('onSite').at(-1)?.url === MALL);
  await app.inside(async ({ views }) => {
    // Kept as a global inside the program, where the later calls that send each gesture find it as
    // `mall`.
    Object.assign(globalThis, { mall: await views.siteView()!.protocol() });
  });
  await wait(SETTLE_MS);
  return () =>
    framesWhileScrolled(<T>(method: string, params: object) =>
      app.inside((_, method, params) => mall.send<T>(method, params), method, params),
    );
};

/**
 * Against 60 frames, 57 give 5 %, just the limit; more frames than the reference give a negative
 * loss.
 */
export const lost = (frames: number, of: number) => ({ value: (1 - frames / of) * 100, most: 5, unit: '%' });

export const measure: Measure = async ({ env, practice }) => {
  const { resolve, flags } = browserFlags(practice);
  const profile = newFolder();
  const plain = await openPlain(MALL, profile, env, [`--host-resolver-rules=${resolve}`, ...flags]);
  await wait(SETTLE_MS);
  // The plain window is measured and closed before the program starts, so the two never compete
  // for the machine.
  const there = await framesWhileScrolled((method, params) => plain.page.send(method, params));
  await plain.close();

  const app = await startApp({ practice, env, login: true });
  const inSlot = await openMall(app);
  const here = await inSlot();
  const stop = await keepLookingUp(app);
  const meanwhile = await inSlot();
  await stop();
  await app.quit();
  return [
    { what: 'frames lost while a mall scrolls in its slot', ...lost(here, there) },
    { what: 'frames lost more while both markets are read', ...lost(meanwhile, here) },
  ];
};
declare const mall: Protocol;
