/** What the icons on products cost the page of a mall that is scrolled meanwhile. */
import type { Protocol } from '../../shell/types.ts';
import { startApp, until } from '../app.ts';
import { type Measure, quantile } from './figure.ts';

const ADDRESS = 'https://shop.stranger.example/many';
const CARDS = 500;
const SCROLL_MS = 12_000;
const FRAME_MS = 1000 / 60;

const PAGE = `<!doctype html><title>many</title><style>
  ul { display: grid; grid-template-columns: repeat(4, 1fr); gap: 16px; list-style: none }
  img { width: 100%; aspect-ratio: 1 }</style><ul>${Array.from(
    { length: CARDS },
    (_, at) => `<li><a href="/products/${at + 1}"><div><img src="/${at % 40}.jpg" loading="lazy"></div>
      <p>나이키</p><p>덩크 로우 레트로 화이트 블랙 DD${1000 + at}-100</p>
      <p><del>139,000원</del> <b>${90 + (at % 50)},000원</b></p><p>무료배송 · 쿠폰 3,000원</p></a></li>`,
  ).join('')}</ul>`;

/** Something that a thread did, and how long the processor was at it. All times in microseconds. */
interface Span {
  name: string;
  pid: number;
  ts: number;
  dur?: number;
  tdur?: number;
}

const SCRIPTS = /^(FireIdleCallback|TimerFire|FunctionCall|RunMicrotasks|EvaluateScript|v8\.callFunction)$/;

/** The page has no scripts of its own: whatever runs there is ours. Only our script waits for idle moments. */
const scriptsOf = (spans: Span[]) => {
  const idle = Map.groupBy(
    spans.filter(({ name }) => name === 'FireIdleCallback'),
    ({ pid }) => pid,
  );
  const [[mall] = []] = [...idle].sort(([, one], [, other]) => other.length - one.length);
  return spans.filter(({ pid, name }) => pid === mall && SCRIPTS.test(name)).sort((a, b) => a.ts - b.ts);
};

/** For each frame, how many milliseconds of it they took. */
const perFrame = (scripts: Span[]): number[] => {
  const frames = Array<number>(Math.ceil(SCROLL_MS / FRAME_MS)).fill(0);
  let end = 0;
  for (const { ts, dur = 0, tdur = dur } of scripts) {
    // What another one has called is counted with it.
    if (ts < end) continue;
    end = ts + dur;
    const frame = Math.floor((ts - scripts[0]!.ts) / 1000 / FRAME_MS);
    if (frame < frames.length) frames[frame]! += tdur / 1000;
  }
  return frames;
};

export const measure: Measure = async ({ env, practice }) => {
  practice.site('stranger').serve('/many', { body: PAGE });
  const app = await startApp({ practice, env, login: true });
  await app.ui(`document.querySelector('.nav[data-page=sourcing]').click()`);
  await app.api('go', ADDRESS);
  await until(
    'the list',
    () => app.events('onSite').at(-1)?.url === ADDRESS && !app.events('onSite').at(-1)?.loading,
  );
  const spans = await app.inside(async ({ app, views }, ms) => {
    const { browser } = app.connection;
    const found: Span[] = [];
    const ended = new Promise<void>(done => {
      browser.on<{ value: Span[] }>('Tracing.dataCollected', ({ value }) => void found.push(...value));
      browser.on('Tracing.tracingComplete', () => done());
    });
    await browser.send('Tracing.start', {
      traceConfig: { includedCategories: ['devtools.timeline', 'v8'], excludedCategories: ['*'] },
    });
    const page: Protocol = await views.siteView()!.protocol();
    const end = Date.now() + ms;
    for (let down = true; Date.now() < end; down = !down) {
      const yDistance = down ? -2400 : 1200;
      await page.send('Input.synthesizeScrollGesture', { x: 300, y: 300, yDistance, speed: 1600 });
    }
    await browser.send('Tracing.end');
    await ended;
    return found;
  }, SCROLL_MS);
  await until('the icons', () => app.events('onSite').at(-1)!.icons === CARDS);
  await app.quit();
  const value = quantile(perFrame(scriptsOf(spans)), 0.99);
  return [{ what: `icons on ${CARDS} products: 99 of 100 frames`, value, most: 5, unit: 'ms more' }];
};
