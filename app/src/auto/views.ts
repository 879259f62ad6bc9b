/** Which page serves a mall: each lane has a view of its own, and one more is there for pages that must be gone to. */
import type { Page } from '../../../shell/types.ts';
import { sleep } from '../core/clock.ts';
import { CM29, itemUrl, MUSINSA, platformOf, srcOf } from './malls.ts';
import type { Engine, Views } from './parts.ts';

const LANE_VIEWS = [0, 1, 2];
const PAGES_VIEW = 3;
/** For products that no lane's view can read any more. In a shared one, each would lead the other's page away. */
const OWN_VIEWS: Record<string, number> = { [MUSINSA]: 4, [CM29]: 5 };
const SETTLE_MS = 1500;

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

  return {
    of,
    at: async item => {
      const mall = srcOf(item);
      const view = of(mall);
      const shows = (page: Page | null) => page !== null && platformOf(page.url) === mall;
      if (!engine.running || laneOf.has(mall) || shows(view)) return view;
      const own = viewAt(OWN_VIEWS[mall]!);
      if (!own) return view;
      const url = itemUrl(item);
      if (url && !shows(own)) {
        await own.load(url).catch(() => {});
        await sleep(SETTLE_MS);
      }
      return own;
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
