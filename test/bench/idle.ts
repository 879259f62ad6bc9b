/** What the program takes while nobody does anything, beside a browser by itself with as many pages. */
import { RECORDS } from '../../app/src/links/sites.ts';
import { browserFlags, type PracticeWorld } from '../../practice/world.ts';
import { type RunningApp, startApp, until } from '../app.ts';
import { type Env, type Figure, type Measure, wait } from './figure.ts';
import { newFolder, openPlain } from './plain-window.ts';

/** Twice as long as the longest pause between two looks of the program, and some time for the browser to calm down. */
const IDLE_MS = 60_000;
/** For a quarter of an hour after a page has come, the browser measures its memory every second. */
const CALM_MS = 17 * 60_000;
const STILL_VIEWS = 10;
const MALL = 'https://www.musinsa.com/main/musinsa/ranking';

/** After a user's first login the program fetches the icons of all malls, one at a time. */
const firstWork = (app: RunningApp) =>
  until(
    'the icons of all malls',
    async () => {
      await app.clock.advance(1000);
      await wait(200);
      const icons = await app.api('linkFavs');
      return RECORDS.every(({ id, alt }) => alt || icons[id]);
    },
    180_000,
  );

/** The browser by itself, with as many pages. */
const openStill = async (env: Env, practice: PracticeWorld) => {
  const { resolve, flags } = browserFlags(practice);
  const plain = await openPlain(MALL, newFolder(), env, [`--host-resolver-rules=${resolve}`, ...flags]);
  for (let more = 1; more < STILL_VIEWS; more++) {
    await plain.browser.send('Target.createTarget', { url: MALL });
  }
  return plain;
};

const secondsOf = (processes: { cpuTime: number }[]) =>
  processes.reduce((sum, { cpuTime }) => sum + cpuTime, 0);

/** The program with as many pages, left alone until it is looked at. */
const leaveAlone = async (env: Env, practice: PracticeWorld) => {
  // In a world of its own: the same account's next login elsewhere would end this one.
  const app = await startApp({ env, login: true });
  await app.ui(`document.querySelector('.nav[data-page=sourcing]').click()`);
  await app.inside(
    async ({ app, views }, url, more) => {
      await views.siteView()!.load(url);
      const others = Array.from({ length: more }, () => app.window.addView({ partition: views.SHOP }));
      await Promise.all(others.map(view => view.load(url)));
    },
    MALL,
    STILL_VIEWS - 2,
  );
  await firstWork(app);
  const plain = await openStill(env, practice);
  return { app, plain, since: performance.now() };
};

const idle = async ({ app, plain, since }: Awaited<ReturnType<typeof leaveAlone>>): Promise<Figure[]> => {
  await wait(since + CALM_MS - performance.now());
  const worked = async () => {
    const ask = 'SystemInfo.getProcessInfo';
    const [own, processes, others] = await Promise.all([
      app.inside(() => process.cpuUsage()),
      app.inside(({ app }, ask) => app.connection.browser.send<Processes>(ask), ask),
      plain.browser.send<Processes>(ask),
    ]);
    return {
      own: (own.user + own.system) / 1e6,
      browser: secondsOf(processes.processInfo),
      plain: secondsOf(others.processInfo),
    };
  };
  const before = await worked();
  await wait(IDLE_MS);
  const after = await worked();
  await Promise.all([plain.close(), app.quit()]);
  const share = (part: keyof typeof before) => ((after[part] - before[part]) / IDLE_MS) * 1000 * 100;
  const views = `${STILL_VIEWS} still views`;
  const bare = `a browser by itself with as many pages: ${share('plain').toFixed(2)}`;
  return [
    { what: `idle main process, ${views}`, value: share('own'), most: 0.1, unit: '% of a core' },
    { what: `idle browser, ${views} (${bare})`, value: share('browser'), most: 0.5, unit: '% of a core' },
  ];
};

interface Processes {
  processInfo: { cpuTime: number }[];
}

export const measure: Measure = async ({ env, practice }) => {
  console.log('An idle program has to be left alone for twenty minutes.');
  const alone = await leaveAlone(env, practice);
  return () => idle(alone);
};
