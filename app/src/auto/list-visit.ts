/** A mall's list page as it is visited: opened, read, scrolled and turned, each at the mall's pace. */
import type { Page } from '../../../shell/types.ts';
import { sleep, uptime } from '../core/clock.ts';
import { evalIn, type Script } from '../core/page-script.ts';
import { isRefusal, type ListPage } from '../mall/index.ts';
import { listScript } from './list-page.ts';
import { MEASURE, NEXT_PAGE, PAGE_STATE, type PageState, SEE_MORE, TO_TOP } from './list-pager.ts';
import { recipeOf } from './malls.ts';
import type { Engine, StepResult } from './parts.ts';
import { HARD_TEXT, SiteOff } from './stops.ts';

const LOAD_MS = 45_000;
const SETTLE_MS = 800;
const AGAIN_MS = 30_000;
const STATE_MS = 4000;
const TURN_MS = 5000;
const TURN_LOOKS = 15;
/** So long the first cards are waited for, unless the mall's recipe says otherwise. */
const CARDS_MS = 8000;
const MOST_CARDS_MS = 15_000;
const LOOK_MS = 1000;
/** SSG's next page is let in a little later than it says. */
const SSG_MS = 200;
/** A page is another one when its list begins with other products. */
const FIRST = 8;

const BLOCKED_TEXT = '접근을 막는 화면이 나와 멈췄어요. 우회하지 않아요.';
const EMPTY: ListPage = { ids: [], cards: {}, h: 0, y: 0 };

interface Step extends StepResult {
  ok?: boolean;
  state?: PageState;
}

/** Loads the page; gives the last status of its answer, or 0 when it has not come. */
const load = async (page: Page, url: string): Promise<number> => {
  let status = 200;
  const unhear = page.on('navigated', seen => {
    status = seen.status || status;
  });
  const hasCome = await page.load(url, { timeout: LOAD_MS, parsed: true }).then(
    () => true,
    error => {
      console.error(`list ${url}:`, error);
      return false;
    },
  );
  unhear();
  return hasCome ? status : 0;
};

export const visitList = (engine: Engine, mall: string, address: string) => {
  const { services, settings, pipeline, pacing, views } = engine;
  const script = listScript(mall);

  const run = async <T>(what: Script<T>, ms?: number) => {
    const page = views.of(mall);
    return page ? evalIn(page, what, ms) : undefined;
  };
  /** Nothing while it shows a list. */
  const stateOf = () => run(PAGE_STATE, STATE_MS);

  /** What the page shows instead of its list ends the visits to the mall. */
  const leave = async (state: PageState): Promise<never> => {
    const isHard = state !== 'blocked';
    if (isHard) engine.job.hard[mall] = true;
    await pacing.report(mall, state);
    const text = isHard ? HARD_TEXT[state] : BLOCKED_TEXT;
    pacing.platformOff(mall, text, isHard);
    throw new SiteOff(mall, text);
  };

  const ssgTurn = async () => {
    const wait = mall === 'ssg' ? services.links.ssgFreeIn() : 0;
    if (wait) await pipeline.pause(wait + SSG_MS);
  };

  const openOnce = () =>
    pacing.srcStep(mall, async (): Promise<Step> => {
      await ssgTurn();
      const page = views.of(mall);
      const started = uptime();
      const status = page ? await load(page, address) : 0;
      const slowMs = uptime() - started;
      if (!status || status >= 500) return { error: 'load', slowMs };
      await sleep(SETTLE_MS);
      const state = (await stateOf()) || (isRefusal(status) ? 'blocked' : undefined);
      return state ? { error: 'page', state, slowMs } : { ok: true, slowMs };
    });

  const read = async () => (await run(script)) ?? EMPTY;

  const waitForCards = async () => {
    const wait = recipeOf(mall)?.auto?.listWait || CARDS_MS;
    const end = uptime() + Math.min(wait, MOST_CARDS_MS);
    while (uptime() < end && !(await read()).ids.length) await pipeline.pause(LOOK_MS);
  };

  return {
    /** False when it can't be loaded. */
    open: async (log: (text: string) => void): Promise<boolean> => {
      let opened = await openOnce();
      if (opened.error === 'load' && !engine.stopAsked) {
        log('목록을 열지 못해 잠시 뒤 다시 시도해요.');
        await pipeline.pause(AGAIN_MS);
        opened = await openOnce();
      }
      if (opened.state) await leave(opened.state);
      if (opened.error) {
        await pacing.report(mall, 'slow', opened.slowMs);
        return false;
      }
      await waitForCards();
      return true;
    },

    read: async (): Promise<ListPage> => {
      const page = await read();
      const measures = await run(MEASURE);
      return Number.isFinite(measures?.h) ? { ...page, ...measures } : page;
    },

    seeMore: async () => {
      await run(SEE_MORE);
      await pipeline.pause(settings.scrollWaitMs);
      const state = await stateOf();
      if (state) await leave(state);
    },

    /** Goes on to the list's next page; false when there is none. */
    turn: async (): Promise<boolean> => {
      const firstOf = ({ ids }: ListPage) => ids.slice(0, FIRST).join();
      const before = firstOf(await read());
      const turned = await pacing.srcStep(mall, async (): Promise<Step> => {
        await ssgTurn();
        const started = uptime();
        if (!(await run(NEXT_PAGE, TURN_MS))?.ok) return { ok: false };
        for (let look = 0; look < TURN_LOOKS; look++) {
          await pipeline.pause(SETTLE_MS);
          const state = await stateOf();
          const slowMs = uptime() - started;
          if (state) return { error: 'page', state, slowMs };
          const first = firstOf(await read());
          if (!first || first === before) continue;
          await run(TO_TOP);
          return { ok: true, slowMs };
        }
        return { ok: false, slowMs: 0 };
      });
      if (turned.state) await leave(turned.state);
      return turned.ok === true;
    },
  };
};
export type ListVisit = ReturnType<typeof visitList>;
