/** `npm run lookup -- MODEL`: what both markets know of a model in the practice world, and why where they don't. */
import path from 'node:path';
import type * as markets from '../app/src/market/index.ts';
import { startApp } from './app.ts';
import { logInAt } from './site-login.ts';
import { amount, table } from './table.ts';

const [model] = process.argv.slice(2);
// Ends before the program is started. The code 2 is for the missing model alone: a market that
// finds nothing still ends with 0.
if (!model) {
  console.error('Which model? For example: npm run lookup -- DD1391-100');
  process.exit(2);
}

const app = await startApp({ login: true });
// Has to come before the lookups, since a market may answer `not_logged_in`.
await logInAt(app, 'kream', 'poizon');

/**
 * The function runs inside the program, so it gets the path and the model as arguments and imports
 * the module there. Only what it returns comes back here.
 */
const read = await app.inside(
  async (_, module, model) => {
    const market: typeof markets = await import(module);
    const kream = async () => {
      const found = await market.kream(model, null, null, { urgent: true });
      // The trades hang on the product page that the search found. Without one, `history` is
      // `null`, which later prints no second failure beside that of the search.
      const history = 'ok' in found ? await market.kreamHistory(found.product_url, { perSize: true }) : null;
      return { found, history };
    };
    const poizon = async () => {
      const options = { sizes: true, skus: true, urgent: true };
      const found = await market.poizon(model, null, options);
      // A failed search, or a product without this number, skips the trades in the same way.
      const spu = 'ok' in found ? found.data.spu_id : null;
      const trades = spu ? await market.poizonTrades(model, spu, { perSize: true }) : null;
      return { found, trades };
    };
    // Both markets are asked at the same time; within each, the trades wait for the product.
    const [onKream, onPoizon] = await Promise.all([kream(), poizon()]);
    return { onKream, onPoizon };
  },
  path.join(import.meta.dirname, '../app/src/market/index.ts'),
  model,
);
// Everything that is printed below is already in `read`.
await app.quit();

// ---- what it prints -------------------------------------------------------------------------------------

/** Of the words with which a lookup says that it found nothing. */
const REASONS: Record<string, string> = {
  blocked: 'the market keeps us out; it is left alone for ten minutes',
  not_logged_in: 'nobody is logged in there',
  nomatch: 'its search finds nothing for this model',
  nocard: 'none of its first results carries this model number',
  noread: 'a page could not be read: it came too late or looks different',
  fail: 'a page did not get ready, or its search gave no answer',
  nohistory: 'the product page has no list of trades',
  norows: 'the list of trades did not open',
  nodrawer: 'the drawer with the trades did not open',
  ambiguous: 'several products carry this model number; the user has to choose:',
};

/**
 * Read only where a figure is `null`. A `null` whose name is not listed here is left out of the
 * print.
 */
const MISSING: Record<string, string> = {
  first_thumb_price: 'nobody sells it',
  instant_sell_price: 'nobody bids for it',
  instant_buy_price: 'nobody sells it',
  total_sales: 'the page tells no number of trades',
  avg_30d: 'not sold in the last 30 days',
  cn_price: 'buyers in China see no price',
  sales_30d_global: 'the portal shows no number',
  sales_30d_kr: 'the portal shows no number',
};

/** `270(EU 42.5)` is 270. */
const bare = (size: string) => size.replace(/\s*\(.*$/, '');

/**
 * Prints numbers and texts, and gives a reason for a known gap. Lists such as `delivery_sizes` are
 * passed over here, as the tables show them.
 */
const figures = (data: object) => {
  for (const [name, value] of Object.entries(data)) {
    if (typeof value === 'number' || typeof value === 'string')
      console.log(`  ${name}: ${amount(value as number)}`);
    else if (value === null && MISSING[name]) console.log(`  ${name}: –  (${MISSING[name]})`);
  }
};

interface Failed {
  error: string;
  reason?: string;
  candidates?: { id: string; name: string; model?: string }[];
}
/**
 * `candidates` is empty unless several products fit, so the loop mostly prints nothing. An error
 * that `REASONS` does not know still gets its line, with `no reason is known`.
 */
const failure = ({ error, reason, candidates = [] }: Failed) => {
  console.log(`  ${error}: ${REASONS[error] ?? 'no reason is known'}${reason ? ` (${reason})` : ''}`);
  for (const { id, name, model } of candidates) console.log(`    ${id}  ${model}  ${name}`);
};

/**
 * Called for a found product as well as for a failure. Without `diag` a dash stands for the steps.
 */
const steps = ({ diag }: { diag?: { steps: string[] } }) =>
  console.log(`  steps: ${diag?.steps.join(' ') ?? '–'}\n`);

const { onKream, onPoizon } = read;
console.log(`\nKREAM  ${model}`);
if ('ok' in onKream.found) {
  const { data, product_url, card } = onKream.found;
  console.log(`  ${card.text}\n  ${product_url}`);
  figures(data);
  const { history } = onKream;
  const rows = history && 'ok' in history ? history.rows : [];
  // The month's trades come first, and `find` takes the first match. A size with a trade in `rows`
  // therefore shows that one, and only a size without any falls back to `history.last`.
  const last = history && 'ok' in history ? [...rows, ...(history.last ?? [])] : [];
  table(
    [
      'size',
      'lowest',
      'fast',
      'fast 95',
      'standard',
      'overseas',
      'highest bid',
      'trades in a month',
      'last trade',
    ],
    (data.delivery_sizes ?? []).map(({ size, fast, f95, normal, overseas, bid }) => [
      size,
      data.lowest_sizes?.find(ask => ask.size === size)?.price,
      ...[fast, f95, normal, overseas, bid],
      rows.filter(row => row.size === size).length,
      last.find(row => row.size === size)?.price,
    ]),
  );
  console.log('  –: nobody offers the size that way, bids for it or has traded it lately');
  if (history && 'error' in history) failure(history);
} else failure(onKream.found);
steps(onKream.found);

console.log(`POIZON  ${model}`);
if ('ok' in onPoizon.found) {
  const { data } = onPoizon.found;
  figures(data);
  const { trades } = onPoizon;
  // A failed or skipped reading of trades gives an empty list, so the table still comes, with the
  // two last columns unfilled.
  const last = trades && 'ok' in trades ? (trades.last ?? []) : [];
  table(
    ['size', 'price in China', 'average', 'sales', 'by Koreans', 'last trade', 'when'],
    (data.size_sales ?? data.cn_sizes ?? []).map(row => {
      // Rows come from `size_sales`, or from `cn_sizes` where that is missing. Rows without
      // `sales` leave average, sales and local sales unfilled.
      const sales = 'sales' in row ? row : null;
      // The trades may write a size as `270(EU 42.5)` where the row has `270`, so the addition is
      // cut off before comparing.
      const sold = last.find(({ size }) => bare(size) === row.size);
      const price = data.cn_sizes?.find(({ size }) => size === row.size)?.price;
      return [row.size, price, sales?.avg, sales?.sales, sales?.local, sold?.price, sold?.time];
    }),
  );
  console.log('  –: buyers in China see no price of the size, or it was not sold lately');
  if (trades && 'error' in trades) failure(trades);
} else failure(onPoizon.found);
steps(onPoizon.found);
process.exit(0);
