/** Which page serves a mall: each lane has a view of its own, and one more is there for pages that must be gone to. */
import type { Page } from '../../../shell/types.ts';
import { after, sleep } from '../core/clock.ts';
import type { HiddenPage } from '../mall/index.ts';
import { itemUrl, platformOf, srcOf } from './malls.ts';
import type { Engine, Views } from './parts.ts';

const LANE_VIEWS = [0, 1, 2];
const PAGES_VIEW = 3;
const SETTLE_MS = 1500;
/** Products are often put right one after the other: the window that was opened for one serves the next. */
const BESIDE_MS = 90_000;

export const makeViews = (engine: Engine): Views => {
  const { services, laneOf } = engine;
  const lent = new Map<string, Page>();

  const viewAt = (index: number, onlyExisting = false) => {
    const view = services.getView(index, onlyExisting);
    return view?.alive ? view : null;
  };

  const lentFor = (mall: string) => {
    const view = lent.get(mall);
    return view?.alive && !engine.running && !engine.checking ? view : null;
  };

  const laneView = (mall: string) => {
    const lane = laneOf.get(mall);
    return lane === undefined ? null : viewAt(lane);
  };

  const showing = (mall: string) =>
    LANE_VIEWS.map(index => viewAt(index, true)).find(view => view && platformOf(view.url) === mall) ?? null;

  const inChrome = (mall: string) => (lent.has(mall) ? null : services.chromePage(mall, engine.ns));

  const of: Views['of'] = mall =>
    inChrome(mall) ?? lentFor(mall) ?? laneView(mall) ?? showing(mall) ?? viewAt(0);

  const windows = new Map<string, { opening: Promise<HiddenPage | null>; stopClock: () => void }>();
  const openBeside = async (url: string) => {
    const hidden = await services.mall.openHidden(url).catch(() => null);
    await sleep(SETTLE_MS);
    return hidden;
  };
  /** A page of a mall that no view shows any more. */
  const beside = async (mall: string, url: string) => {
    const { opening, stopClock } = windows.get(mall) ?? { opening: openBeside(url), stopClock: () => {} };
    stopClock();
    const close = () => {
      windows.delete(mall);
      void opening.then(services.mall.closeHidden);
    };
    windows.set(mall, { opening, stopClock: after(BESIDE_MS, close, { idle: true }) });
    const page = (await opening)?.w;
    return page?.alive && platformOf(page.url) === mall ? page : null;
  };

  return {
    of,
    at: async item => {
      const mall = srcOf(item);
      const view = of(mall);
      const isThere = view !== null && platformOf(view.url) === mall;
      if (!engine.running || laneOf.has(mall) || isThere) return view;
      const url = itemUrl(item);
      return (url && (await beside(mall, url))) || view;
    },
    forPages: () => viewAt(PAGES_VIEW),
    lend: async (mall, view, task) => {
      if (lent.has(mall)) return null;
      lent.set(mall, view);
      try {
        return await task();
      } finally {
        lent.delete(mall);
      }
    },
  };
};
