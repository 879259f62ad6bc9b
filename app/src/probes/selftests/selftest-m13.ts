/** `--selftest-m13`: a short run of auto sourcing at a mall, without anybody who is told of it. */
import type { Application } from '../../../../shell/index.ts';
import type { MainWindow, Page } from '../../../../shell/types.ts';
import { SITES } from '../../../contract/sites.ts';
import type { Engine } from '../../auto/index.ts';
import { sleep } from '../../core/clock.ts';
import { features } from '../../features.ts';
import { first, Report } from './report.ts';

interface Held {
  app: Application;
  window: MainWindow;
  client: typeof import('../../core/server-client.ts');
  store: typeof import('../../core/store.ts');
  market: typeof import('../../market/index.ts');
  engine: Engine;
  musinsaStock: typeof import('../../mall/musinsa-stock.ts');
  getAutoSite(index?: number, existingOnly?: boolean): Page | null;
}

/**
 * The wait for a run ends at whichever comes first, these three minutes or `ENOUGH` products.
 */
const RUN_MS = 3 * 60_000;
const ENOUGH = 5;

export const run = async ({ app, client, engine, musinsaStock, getAutoSite }: Held) => {
  const report = new Report('selftest-m13');
  const view = getAutoSite();
  // A failed load does not end the test. It shows in the next check, when no products are found.
  await view?.load(SITES.musinsa.home).catch(() => {});
  // The function is carried out in the page, so it must not use names from this module. `href` as
  // a property gives the full address, even where the link is written short.
  const links = await view?.run<string[]>(() =>
    [...document.querySelectorAll<HTMLAnchorElement>('a[href*="/products/"]')].map(({ href }) => href),
  );
  // A product linked by both its picture and its name counts once: `/products/123` and
  // `/products/123?a=1` give only `123`. Addresses without a number drop out, and without a view
  // the list is empty.
  const numbers = [...new Set(links?.flatMap(href => /\/products\/(\d+)/.exec(href)?.[1] ?? []))];
  report.check('the mall shows products', numbers.length > 0, numbers.length);
  for (const number of numbers.slice(0, 3)) {
    const stock = await musinsaStock.readStock(view, number);
    // Only an answer with `ok` has sizes to count; any other tells its error.
    report.check(`the sizes of ${number}`, 'ok' in stock, 'ok' in stock ? stock.sizes.length : stock.error);
  }

  if (client.publicState().loggedIn) {
    engine.settings.repeat = false;
    const added = features.addToAuto(SITES.musinsa.home, '');
    report.check('its list can be read', added.ok, added);
    const started = await engine.run.start(false);
    report.check('a run begins', started.ok, started);
    // This is asked every two seconds, so a run may have more than five products by the time it is
    // stopped. A run that ends by itself also ends the wait.
    const isDone = () => !engine.running || engine.job.items.length >= ENOUGH;
    if (started.ok) await first(isDone, RUN_MS, 2000);
    // The statuses are taken before the run is stopped, so they show how far it had come by
    // itself.
    const statuses = engine.job.items.map(({ status }) => status);
    report.check('it finds products', statuses.length > 0, statuses);
    engine.run.stop();
    // The run may need a while to come to rest after `stop`. It gets up to 20 seconds before the
    // report ends and the program quits.
    await first(() => !engine.running, 20_000);
  } else report.note('nobody is logged in: no run');
  report.end();
  // What the run has found is still on its way to the disk.
  await sleep(1000);
  app.quit();
};
