/** How soon the user hears of a find, wherever he is, and what a mall on his phone takes. */
import path from 'node:path';
import type { AutoItem } from '../../app/contract/page.ts';
import type * as bars from '../../app/src/remote/live/page/bars.ts';
import type * as screens from '../../app/src/remote/live/screen.ts';
import type * as windows from '../../app/src/remote/live/window.ts';
import type * as telegram from '../../app/src/remote/telegram/index.ts';
import { DEMO, type PracticeWorld } from '../../practice/world.ts';
import { type RunningApp, startApp, until } from '../app.ts';
import { type Figure, type Measure, median, wait } from './figure.ts';

/**
 * The title of the figure speaks of seven, so it has to change together with this number.
 */
const FINDS = 7;
/** By then the last message no longer holds back the next one. */
const APART_MS = 1500;
const TELEGRAM = path.join(import.meta.dirname, '../../app/src/remote/telegram/index.ts');

/** In ms, from the moment when the engine hands it over. */
const alertIn = async (app: RunningApp, { requests }: PracticeWorld, no: string): Promise<number> => {
  const began = await app.inside(
    async (_, module, no) => {
      const { alert }: typeof telegram = await import(module);
      const item = { no, url_i: 0, status: 'pass', at: '', name: '덩크 로우' } as AutoItem;
      const now = Date.now();
      // Not waited for: the clock stops when the message reaches the practice server, whatever
      // alert still does afterwards.
      void alert(item, { src: null, shop: '무신사', kream: null, poizon: null, skip: [], via: 'auto' });
      return now;
    },
    TELEGRAM,
    no,
  );
  // Messages of earlier finds are older than began and do not count. As long as there is none,
  // findLast gives undefined and the search goes on.
  const left = await until('the alert', () =>
    requests.findLast(({ path, time }) => time >= began && path.endsWith('/sendMessage')),
  );
  return left.time - began;
};

const alerts = async (app: RunningApp, practice: PracticeWorld): Promise<Figure[]> => {
  const { token } = practice.telegram.ownBot;
  practice.telegram.chat(token).write('/start');
  await app.api('tgConnect', token, '');
  const values: number[] = [];
  for (let find = 0; find < FINDS; find++) {
    await wait(APART_MS);
    values.push(await alertIn(app, practice, `find${find}`));
  }
  // The slowest and not the median, because a single late alert is one that the user misses.
  return [
    { what: 'an alert on its way, the slowest of seven', value: Math.max(...values), most: 1000, unit: 'ms' },
  ];
};

// ---- a mall on the phone --------------------------------------------------------------------------------

const LIVE = path.join(import.meta.dirname, '../../app/src/remote/live');
const LIST = 'https://www.musinsa.com/main/musinsa/ranking';
const PICTURES = 7;
/**
 * Serves twice: as the pause in which a page comes to rest, and as the span over which processor
 * time is measured.
 */
const REST_MS = 20_000;

/** What a picture takes beside the waits that let its page come to rest, in ms: a first glance, and a whole one. */
const pictures = (app: RunningApp) =>
  app.inside(
    async ({ app }, folder, url, rounds) => {
      const { LiveWindow }: typeof windows = await import(`${folder}/window.ts`);
      const { Screen }: typeof screens = await import(`${folder}/screen.ts`);
      const { hideBars, showBars }: typeof bars = await import(`${folder}/page/bars.ts`);
      const window = new LiveWindow(app);
      const screen = new Screen();
      screen.loading('');
      await window.go(url);
      await screen.open(window);
      // Hidden once only to learn whether this page has bars, then shown again, so that the
      // pictures start from the page as it was.
      const hasBars = await window.look(hideBars(1));
      await window.look(showBars);
      // Comes to 900 ms, or 1120 ms with bars. It has to match the pauses that a capture makes on
      // purpose, or the difference ends up in the figure. A capture of 1180 ms on a page with bars
      // counts as 60 ms.
      const waits = 150 + 3 * 250 + (hasBars ? 220 : 0);
      const took = async (make: () => Promise<unknown>) => {
        const began = performance.now();
        await make();
        return performance.now() - began;
      };
      const glances: number[] = [];
      const wholes: number[] = [];
      // One after the other, never at the same time, so that a glance and a capture do not slow
      // each other down.
      for (let round = 0; round < rounds; round++) {
        glances.push(await took(() => screen.glance(window)));
        wholes.push((await took(() => screen.capture(window, 1))) - waits);
      }
      await window.close();
      return { glances, wholes };
    },
    LIVE,
    LIST,
    PICTURES,
  );

/** Seconds of processor time that the program and its browser have taken. */
const worked = async (app: RunningApp) => {
  const ask = 'SystemInfo.getProcessInfo';
  // Both are asked at the same moment, so that the two sums cover the same span.
  const [own, { processInfo }] = await Promise.all([
    app.inside(() => process.cpuUsage()),
    app.inside(
      ({ app }, ask) => app.connection.browser.send<{ processInfo: { cpuTime: number }[] }>(ask),
      ask,
    ),
  ]);
  // Node counts in microseconds, the browser in seconds. Both totals run since the start of their
  // process, so only the difference of two calls says anything.
  return (own.user + own.system) / 1e6 + processInfo.reduce((sum, { cpuTime }) => sum + cpuTime, 0);
};
const shareOfCore = async (app: RunningApp) => {
  const before = await worked(app);
  await wait(REST_MS);
  // Seconds of work per ms of rest, turned into percent of one core: 3 s of work within 20,000 ms
  // are 15. Work on several cores at once can add up to more than 100.
  return (((await worked(app)) - before) / REST_MS) * 1000 * 100;
};

const live = async (app: RunningApp, { server }: PracticeWorld): Promise<Figure[]> => {
  const { glances, wholes } = await pictures(app);
  // The phone belongs to the demo account, so the program has to be logged in as that one.
  const phone = server.phone(DEMO.email)!;
  phone.look('live');
  phone.command({ t: 'open', url: LIST });
  await until('the page on the phone', () => phone.frames.length > 1);
  // Loading the page costs a lot of work that is not meant here, so it gets time to settle before
  // the first sample.
  await wait(REST_MS);
  const watched = await shareOfCore(app);
  // The phone looks away, and after another rest the same span is taken without a viewer. The
  // figure is the difference: 14 while watched and 6 alone make 8.
  phone.look();
  await wait(REST_MS);
  const alone = await shareOfCore(app);
  return [
    { what: 'a first glance of a live page', value: median(glances), most: 150, unit: 'ms' },
    { what: 'a whole picture, without its waits', value: median(wholes), most: 150, unit: 'ms' },
    {
      what: `watching a live page that rests (without it: ${alone.toFixed(1)})`,
      value: watched - alone,
      most: 10,
      unit: '% of a core',
    },
  ];
};

export const measure: Measure = async ({ env, practice }) => {
  const app = await startApp({ practice, env, login: true });
  // The alerts are done before the live page opens, so its work cannot delay them.
  const figures = [...(await alerts(app, practice)), ...(await live(app, practice))];
  await app.quit();
  return figures;
};
