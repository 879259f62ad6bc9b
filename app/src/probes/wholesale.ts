/** Judges a whole price list as its screen would, and takes pictures of what that shows. */
import { join } from 'node:path';
import type { B2bItem } from '../../contract/page.ts';
import type { WholesaleOffer } from '../../contract/wholesale.ts';
import { load, start } from '../b2b/run.ts';
import { view } from '../b2b/state.ts';
import { sleep, uptime } from '../core/clock.ts';
import { hook } from '../core/hooks.js';
import { readSheet } from '../core/sheet-read.ts';
import type { Tools } from './tools.ts';

/**
 * How often the judging is looked at. The time told at the end can therefore be about a second too
 * long.
 */
const LOOK_MS = 1000;
/**
 * A fixed pause for the page to draw; nothing checks that it has.
 */
const DRAWN_MS = 1500;

const offerOf = (offer?: WholesaleOffer | null) => offer && [offer.size, offer.sell, offer.net];

/**
 * Short keys keep the line small. Fields that are undefined vanish in the JSON, while the lines
 * are arrays and hold null so that each column keeps its place.
 */
const told = ({ model, status, error, score, lot_net, kream_sales, poizon_sales_30d, ...item }: B2bItem) => ({
  m: model,
  s: status,
  e: error,
  score,
  lot: lot_net,
  ks: kream_sales,
  ps: poizon_sales_30d,
  ke: item.k_err,
  pe: item.p_err,
  lines: item.lines.map(({ size, qty, price, kream, poizon, best, lot_net }) => [
    ...[size, qty, price, offerOf(kream) ?? null, offerOf(poizon) ?? null],
    ...[best ?? null, lot_net ?? null],
  ]),
});

/** What the screen shows beyond its first look. */
const VIEWS = {
  right: "$('b2Card').scrollLeft = 1e6",
  end: "$('b2Card').scrollTo(0, 1e6)",
  options: "$('b2Opt').click()",
};

export const judgePriceList = async ({ value: file, app, say, page, picture }: Tools) => {
  const folder = hook('JW_SHOTDIR') || app.dataDir;
  const started = uptime();
  const sheet = await readSheet(file);
  // A sheet that couldn't be read is passed on as it is, so one check covers both failures.
  const list = sheet.ok ? await load(sheet) : sheet;
  if (!list.ok) return say({ ok: false, message: list.message });
  say({ ok: true, message: '', total: list.total, bad: list.bad.length, mode: list.stage1 });

  // Not awaited: the end shows only in `view().running`, which must already be true at the first
  // look.
  start(true);
  while (view().running) await sleep(LOOK_MS);
  const { note, items } = view();
  say({ ms: uptime() - started, note, items: items.map(told) });

  await page("go('b2b')");
  await sleep(DRAWN_MS);
  await picture(join(folder, 'b2b.png'));
  // The order matters, as each script acts on what the last one left: `end` also scrolls back to
  // the left, and `options` is clicked with the card at its end.
  for (const [name, script] of Object.entries(VIEWS)) {
    await page(script);
    await sleep(DRAWN_MS);
    await picture(join(folder, `b2b-${name}.png`));
  }
  say('끝');
};
