/** What rests while the program tests itself, and which test begins. What can't be put to rest from here asks `modes.js`. */

import type { Application } from '../../../../shell/index.ts';
import type { MainWindow } from '../../../../shell/types.ts';
import { change } from '../../../contract/change.ts';
import { ownEngine } from '../../auto/index.ts';
import { autoViewAt, siteState, siteView } from '../../core/embedded-views.ts';
import { SELFTEST, SELFTEST_M8, SELFTEST_M13, SURVEY } from '../../core/modes.js';
import { handle } from '../../core/requests.ts';
import * as client from '../../core/server-client.ts';
import { currentSlot, setSlot } from '../../core/slots.ts';
import * as store from '../../core/store.ts';
import { features } from '../../features.ts';
import * as home from '../../home/index.ts';
import * as kream from '../../kream/index.ts';
import * as links from '../../links/link-states.ts';
import { musinsaStock } from '../../mall/index.ts';
import * as market from '../../market/index.ts';
import { list } from '../../sourcing/index.ts';

/**
 * The strip left of the mall view. It is both the view's x and what its width loses: a content
 * width of 1200 gives 952, and below 448 the width stays at LEAST_WIDTH.
 */
const SIDE = 248;
const LEAST_WIDTH = 200;

/** The mall view keeps its place, whatever the page would like to show there. */
const fixSlot = (window: MainWindow) => {
  // Answers the page's own requests for the slot with nothing, so that they can't undo what `lay`
  // sets.
  handle('slot', () => {});
  const lay = () =>
    setSlot({
      visible: true,
      x: SIDE,
      y: 0,
      page: 'sourcing',
      width: Math.max(window.contentWidth - SIDE, LEAST_WIDTH),
      height: window.contentHeight,
    });
  lay();
  // The measures are read from the window at each call, so they have to be taken again after a
  // resize.
  window.on('resize', lay);
};

/** Before anybody logs in. */
export const rest = (window: MainWindow) => {
  features.verifyMarket = async () => {};
  features.startBackground = () => {
    // With SELFTEST_M8 alone this part still starts; the one of `kream` starts in every mode.
    if (!SELFTEST && !SELFTEST_M13) home.startBackground();
    kream.startBackground();
  };
  if (SELFTEST) fixSlot(window);
  if (SELFTEST_M13) {
    // The same engine that `start` hands to the M13 run, so what is emptied here stays empty
    // there.
    const engine = ownEngine();
    change(engine.services, { alert: null, askMatch: null });
    change(engine.settings, { readSizes: null, sizesFor: null });
  }
  if (SELFTEST_M8 || SELFTEST_M13) market.cfg.offline = true;
};

export const start = (app: Application, window: MainWindow) => {
  // The mall view must exist by now: the `!` only quiets the compiler, and `site` is read once.
  const held = { app, window, site: siteView()!, client, getStatus: siteState, getList: list };
  const common = { ...held, onQuit: () => app.quit() };
  // The imports happen inside `run`, so a module that fails to load also ends the program with
  // code 2.
  const begin = (name: string, run: () => Promise<unknown>) =>
    void run().catch(error => {
      console.error(`${name} 실패`, error); // noi18n
      app.exit(2);
    });

  if (SELFTEST_M13) {
    begin('selftest-m13', async () => {
      const { run } = await import('./selftest-m13.ts');
      await run({ ...held, engine: ownEngine(), musinsaStock, store, market, getAutoSite: autoViewAt });
    });
  }
  if (SELFTEST_M8) {
    begin('selftest-m8', async () => {
      const { run } = await import('./selftest-m8.ts');
      await run({ ...common, links, market, getSlot: currentSlot });
    });
  }
  if (SELFTEST) {
    begin('selftest', async () => {
      // SURVEY counts only together with SELFTEST, and takes the place of the usual run.
      const { run } = await (SURVEY ? import('./survey-sites.ts') : import('./selftest.ts'));
      await run(common);
    });
  }
};
