/**
 * Hours that pass in seconds, without harm to time limits: while the program waits for a page or a server, its clock
 * goes no faster than the one on the wall.
 */
import path from 'node:path';
import type * as clocks from '../../app/src/core/clock.ts';
import type { Held } from '../../app/src/probes/control.ts';
import type * as connections from '../../shell/connection.ts';
import type * as pages from '../../shell/web-page.ts';
import type { RunningApp } from '../app.ts';

const ROOT = path.join(import.meta.dirname, '../..');

interface Pace {
  /** The program waits for a page or a server. */
  isWaiting: () => boolean;
  /** The browser has answered so many ms ago. */
  sinceAnswer: () => number;
}
declare const pace: Pace;

/** From now on it is known what the program waits for. */
export const keepPace = (app: Pick<RunningApp, 'inside'>) =>
  app.inside(async ({ app }, root) => {
    const [{ subscribe }, { Connection }, { WebPage }]: [
      typeof import('node:diagnostics_channel'),
      typeof connections,
      typeof pages,
    ] = await Promise.all([
      import('node:diagnostics_channel'),
      import(`${root}/shell/connection.ts`),
      import(`${root}/shell/web-page.ts`),
    ]);
    /** What takes longer by the clock on the wall may never end. */
    const GIVEN_UP_MS = 20_000;
    /** Telegram answers it only when there is news. */
    const HELD = /\/getUpdates/;
    const asked = new Map<object, number>();
    /** Pages, and since when each loads. */
    const loading = new Map<pages.WebPage, number>();
    let lastAnswer = 0;

    subscribe('undici:request:create', message => {
      const { request } = message as { request: { path: string } };
      if (!HELD.test(request.path)) asked.set(request, performance.now());
    });
    for (const end of ['trailers', 'error']) {
      subscribe(`undici:request:${end}`, message => {
        asked.delete((message as { request: object }).request);
      });
    }

    const { send } = Connection.prototype;
    Connection.prototype.send = function (id, method, params = {}) {
      const answer = send.call(this, id, method, params);
      // What is asked of the program itself, by its own page, may take as long as a whole run.
      const isOwn = 'expression' in params && String(params.expression).startsWith('jw[');
      // Makes a hidden window paint, and may never come.
      const isGlance = 'quality' in params && params.quality === 1;
      if (isOwn || isGlance) return answer;
      const question = {};
      asked.set(question, performance.now());
      return answer.finally(() => {
        asked.delete(question);
        lastAnswer = performance.now();
      });
    };

    const { load } = WebPage.prototype;
    WebPage.prototype.load = function (...where) {
      if (!loading.has(this)) loading.set(this, 0);
      return load.apply(this, where);
    };
    app.on('page-created', page => loading.set(page as pages.WebPage, 0));
    /** Or is still to come: the browser gets some pauses before it opens the next window. */
    const isLoading = (page: pages.WebPage) => page.alive && (page.loading || !page.targetId);

    const isWaiting = () => {
      const now = performance.now();
      for (const [page, since] of loading) {
        if (page.alive) loading.set(page, isLoading(page) ? since || now : 0);
        else loading.delete(page);
      }
      const begun = [...asked.values(), ...loading.values()];
      return begun.some(since => since > 0 && now - since < GIVEN_UP_MS);
    };
    const sinceAnswer = () => performance.now() - lastAnswer;
    Object.assign(globalThis, { pace: { isWaiting, sinceAnswer } satisfies Pace });
  }, ROOT);

/** Nobody knows what a page still does right after an answer: for so long time goes only so many times as fast. */
interface Care {
  ms: number;
  times: number;
}
/** While somebody waits for what the program does. */
export const WATCHED: Care = { ms: 100, times: 4 };
export const LEFT_ALONE: Care = { ms: 20, times: 10 };

/** So much time goes by for the program; answers how far its clock is ahead then. */
export const hasten = (app: RunningApp, ms: number, care: Care) =>
  app.inside(
    async (_, root, ms, care) => {
      const { advance, now }: typeof clocks = await import(`${root}/app/src/core/clock.ts`);
      const STEP_MS = 1000;
      const WAIT_MS = 2;
      const wait = (ms: number) => new Promise(done => setTimeout(done, ms));
      for (const end = now() + ms; now() < end; ) {
        const isCareful = pace.isWaiting() || pace.sinceAnswer() < care.ms;
        if (isCareful) await wait(WAIT_MS);
        if (pace.isWaiting()) continue;
        await advance(Math.min(isCareful ? WAIT_MS * care.times : STEP_MS, Math.max(0, end - now())));
      }
      return now() - Date.now();
    },
    ROOT,
    ms,
    care,
  );

/** Whoever looks for what a page is still to bring does so more often. */
const QUIET_MS = 150;

/**
 * From now on pauses are short for what a test runs in this process: while it waits for nobody, time goes five times as
 * fast.
 */
export const shortenPauses = async (app: Held['app']) => {
  await keepPace({ inside: async (run, ...args) => run({ app } as Held, ...args) });
  const { advance }: typeof clocks = await import(`${ROOT}/app/src/core/clock.ts`);
  let isMoving = false;
  const move = async () => {
    if (isMoving || pace.isWaiting() || pace.sinceAnswer() < QUIET_MS) return;
    isMoving = true;
    await advance(80);
    isMoving = false;
  };
  setInterval(move, 20).unref();
};
