/** `npm run bench`: what the program promises of its speed, each figure beside its limit. Best on a calm machine. */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, rmSync } from 'node:fs';
import http from 'node:http';
import { availableParallelism, loadavg, tmpdir } from 'node:os';
import path from 'node:path';
import type { Duplex } from 'node:stream';
import { SITES } from '../app/src/links/sites.ts';
import { browserFlags, startPractice } from '../practice/world.ts';
import { findBrowser } from '../shell/browser.js';
import { Connection, type Session } from '../shell/connection.ts';
import type { Protocol } from '../shell/types.ts';
import { type RunningApp, startApp, until } from './app.ts';
import { keepLookingUp, marketFigures } from './bench-markets.ts';
import { openDisplay } from './display.ts';

const STARTS = 10;
const REQUESTS = 3000;
const AT_ONCE = 50;
/** Twice as long as the longest pause between two looks of the program, and some time for the browser to calm down. */
const IDLE_MS = 60_000;
/** For a quarter of an hour after a page has come, the browser measures its memory every second. */
const CALM_MS = 17 * 60_000;
const STILL_VIEWS = 10;
const SCROLL_MS = 5000;
const SETTLE_MS = 1500;
const MALL = 'https://www.musinsa.com/main/musinsa/ranking';

const browser = findBrowser(process.env.BROWSER_BIN)!;
const display = await openDisplay();
const practice = await startPractice();
const wait = (ms: number) => new Promise(done => setTimeout(done, ms));

const folders: string[] = [];
const newFolder = () => {
  const folder = mkdtempSync(path.join(tmpdir(), 'pelvane-plain-'));
  folders.push(folder);
  return folder;
};
process.on('exit', () => {
  for (const folder of folders) rmSync(folder, { recursive: true, force: true, maxRetries: 3 });
});

/** The value below which that share of all lies. */
const quantile = (values: number[], share: number) =>
  values.toSorted((a, b) => a - b)[Math.floor((values.length - 1) * share)]!;
const median = (values: number[]) => quantile(values, 0.5);

export interface Figure {
  what: string;
  value: number;
  most: number;
  unit: string;
}

// ---- the start ------------------------------------------------------------------------------------------

/** In ms since 1970, when this page showed its background, or its first text. */
const painted = (what: 'first-paint' | 'first-contentful-paint') => `(() => {
  const [paint] = performance.getEntriesByName('${what}');
  return paint && performance.timeOrigin + paint.startTime;
})()`;

interface PlainWindow {
  browser: Session;
  page: Session;
  startedAt: number;
  close(): Promise<unknown>;
}

/** The browser by itself, with one window that shows nothing but this page. */
const openPlain = async (
  url: string,
  profile: string,
  env: Env,
  flags: string[] = [],
): Promise<PlainWindow> => {
  const startedAt = Date.now();
  const args = [
    `--app=${url}`,
    '--remote-debugging-pipe',
    `--user-data-dir=${profile}`,
    '--window-size=1440,900',
    '--no-first-run',
    '--no-default-browser-check',
    ...(env.DISPLAY ? [] : ['--headless=new']),
    ...(process.getuid?.() === 0 ? ['--no-sandbox'] : []),
    ...flags,
  ];
  const child = spawn(browser, args, {
    env: { ...process.env, ...env },
    stdio: ['ignore', 'ignore', 'ignore', 'pipe', 'pipe'],
  });
  const [, , , input, output] = child.stdio as unknown as Duplex[];
  const connection = new Connection(output!, input!);
  const target = await until('the plain window', async () => {
    const { targetInfos } = await connection.browser.send<{
      targetInfos: { targetId: string; url: string }[];
    }>('Target.getTargets');
    return targetInfos.find(target => target.url.startsWith(url));
  });
  const close = () => {
    connection.browser.send('Browser.close').catch(() => {});
    return once(child, 'exit');
  };
  const { browser: itself } = connection;
  return { browser: itself, page: await itself.attach(target.targetId), startedAt, close };
};

const ask = async <T>(page: Pick<Session, 'send'>, expression: string) => {
  const { result } = await page.send<{ result: { value: T } }>('Runtime.evaluate', {
    expression,
    awaitPromise: true,
    returnByValue: true,
  });
  return result.value;
};

type Env = { DISPLAY?: string };

/** Both start in turn, so that what else the machine does hits both alike. */
const starts = async (env: Env): Promise<Figure> => {
  const empty = http.createServer((_, response) => {
    response.setHeader('content-type', 'text/html');
    response.end('<!doctype html><title>empty</title><body style="background: #e2eae6">');
  });
  await new Promise<void>(done => empty.listen(0, '127.0.0.1', done));
  const { port } = empty.address() as { port: number };
  const profile = newFolder();

  const plain = async () => {
    const { page, startedAt, close } = await openPlain(`http://127.0.0.1:${port}/`, profile, env);
    const shown = await until('the empty page', () => ask<number>(page, painted('first-paint')));
    await close();
    return shown - startedAt;
  };
  let home: string | undefined;
  const program = async () => {
    const app = await startApp({ practice, home, env });
    home = app.home;
    const shown = await until('the login view', () => app.ui<number>(painted('first-contentful-paint')));
    await app.quit();
    return shown - app.startedAt;
  };

  await plain();
  await program();
  const times = { plain: [] as number[], program: [] as number[] };
  for (let run = 0; run < STARTS; run++) {
    times.plain.push(await plain());
    times.program.push(await program());
  }
  empty.close();
  const [own, bare] = [median(times.program), median(times.plain)];
  const how = env.DISPLAY ? '' : ', headless';
  return {
    what: `start to the login view${how} (${Math.round(own)} ms) against an empty window (${Math.round(bare)} ms)`,
    value: own / bare,
    most: env.DISPLAY ? 1.5 : 1.7,
    unit: 'times',
  };
};

// ---- the running program --------------------------------------------------------------------------------

const bridge = async (app: RunningApp): Promise<Figure[]> => {
  const timed = (atOnce: number) =>
    app.ui<number[]>(`(async () => {
      const times = [];
      const one = async () => {
        const start = performance.now();
        await jw.list();
        times.push(performance.now() - start);
      };
      while (times.length < ${REQUESTS}) await Promise.all(Array.from({ length: ${atOnce} }, one));
      return times;
    })()`);
  await timed(1);
  const [single, many] = [await timed(1), await timed(AT_ONCE)];
  return [
    { what: 'a bridge request, median', value: median(single), most: 0.5, unit: 'ms' },
    { what: 'a bridge request, 99th percentile', value: quantile(single, 0.99), most: 2, unit: 'ms' },
    { what: `${AT_ONCE} at once, median`, value: median(many), most: 2, unit: 'ms' },
    { what: `${AT_ONCE} at once, 99th percentile`, value: quantile(many, 0.99), most: 8, unit: 'ms' },
  ];
};

const memory = async (app: RunningApp): Promise<Figure> => ({
  what: 'memory of the main process at the login view',
  value: (await app.inside(() => process.memoryUsage().rss)) / 1024 / 1024,
  most: 100,
  unit: 'MB',
});

/** After a user's first login the program fetches the icons of all malls, one at a time. */
const firstWork = (app: RunningApp) =>
  until(
    'the icons of all malls',
    async () => {
      await app.clock.advance(1000);
      await wait(200);
      const icons = await app.api('linkFavs');
      return SITES.every(({ id, alt }) => alt || icons[id]);
    },
    180_000,
  );

/** The browser by itself, with as many pages. */
const openStill = async (env: Env) => {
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
const leaveAlone = async (env: Env) => {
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
  const plain = await openStill(env);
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

// ---- scrolling ------------------------------------------------------------------------------------------

type Send = <T>(method: string, params: object) => Promise<T>;

/** Frames a second of a page that is scrolled with the wheel. */
const framesWhileScrolled = async (send: Send) => {
  const look = () =>
    ask<[frames: number, ms: number]>({ send }, '[globalThis.framesShown, performance.now()]');
  const count = '(function frame() { framesShown++; requestAnimationFrame(frame); })()';
  await ask({ send }, `void (globalThis.framesShown ??= (queueMicrotask(() => ${count}), 0))`);
  const end = performance.now() + SCROLL_MS;
  const [frames, start] = await look();
  for (let down = true; performance.now() < end; down = !down) {
    const yDistance = down ? -900 : 900;
    await send('Input.synthesizeScrollGesture', { x: 300, y: 300, yDistance, speed: 1200 });
  }
  const [allFrames, stop] = await look();
  return ((allFrames - frames) / (stop - start)) * 1000;
};

const scrolling = async (app: RunningApp, env: Env): Promise<Figure[]> => {
  const { resolve, flags } = browserFlags(practice);
  const profile = newFolder();
  const plain = await openPlain(MALL, profile, env, [`--host-resolver-rules=${resolve}`, ...flags]);
  await wait(SETTLE_MS);
  const there = await framesWhileScrolled((method, params) => plain.page.send(method, params));
  await plain.close();

  await app.ui(`document.querySelector('.nav[data-page=sourcing]').click()`);
  await app.api('go', MALL);
  await until('the mall', () => app.events('onSite').at(-1)?.url === MALL);
  await app.inside(async ({ views }) => {
    Object.assign(globalThis, { mall: await views.siteView()!.protocol() });
  });
  await wait(SETTLE_MS);
  const inSlot = () =>
    framesWhileScrolled(<T>(method: string, params: object) =>
      app.inside((_, method, params) => mall.send<T>(method, params), method, params),
    );
  const here = await inSlot();
  const stop = await keepLookingUp(app);
  const meanwhile = await inSlot();
  await stop();
  const lost = (frames: number, of: number) => ({ value: (1 - frames / of) * 100, most: 5, unit: '%' });
  return [
    { what: 'frames lost while a mall scrolls in its slot', ...lost(here, there) },
    { what: 'frames lost more while both markets are read', ...lost(meanwhile, here) },
  ];
};
declare const mall: Protocol;

// ---- the table ------------------------------------------------------------------------------------------

const env: Env = display ? { DISPLAY: display } : {};
const figures: Figure[] = [];
const note = (...found: Figure[]) => {
  for (const { what, value, most, unit } of found) {
    const sign = value <= most ? ' ' : '✖';
    console.log(
      `${sign} ${value.toFixed(2).padStart(7)}  at most ${String(most).padEnd(4)} ${unit.padEnd(12)}  ${what}`,
    );
  }
  figures.push(...found);
};

console.log(`load of this machine: ${loadavg()[0]!.toFixed(1)} on ${availableParallelism()} processors`);
console.log('This takes about twenty minutes: the program has to be left alone for so long.');
const alone = await leaveAlone(env);
if (display) note(await starts(env));
note(await starts({}));
// The first start after a change of the program compiles it, which takes memory that no other start needs.
const compiling = await startApp({ practice, env });
await compiling.quit();
const app = await startApp({ practice, env, home: compiling.home });
note(await memory(app));
note(...(await bridge(app)));
await app.quit();
const scrolled = await startApp({ practice, env, login: true });
note(...(await scrolling(scrolled, env)));
await scrolled.quit();
const reading = await startApp({ practice, env, login: true });
note(...(await marketFigures(reading)));
await reading.quit();
note(...(await idle(alone)));
if (!display) console.log('No display: all figures are those of a browser without a window.');
process.exit(figures.every(({ value, most }) => value <= most) ? 0 : 1);
