/** Products as a run of auto sourcing leaves them, and the account that finds them when it logs in. */
import { appendFileSync, globSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { AutoItem } from '../../app/contract/page.ts';
import { GOODS } from '../../practice/goods.ts';
import { DEMO } from '../../practice/world.ts';
import { type RunningApp, until } from '../app.ts';

const LIST = 'https://www.musinsa.com/main/musinsa/ranking';

/** One of `count` products of the practice world after the first stage; the best one came last. */
export const findAt = (at: number, count: number): AutoItem => {
  const { brand, name, model, listPrice, kream, poizon, trades, sales } = GOODS[at % GOODS.length]!;
  return {
    no: `p${at}`,
    url_i: 0,
    platform: 'musinsa',
    status: 'pass',
    at: '',
    brand,
    name,
    model_no: at < GOODS.length ? model : `${model}-${at}`,
    price: listPrice,
    buy: listPrice,
    buy_basis: 'benefit',
    benefit: { total: listPrice, lines: [] },
    kream: {
      lowest: kream,
      instant: kream - 10_000,
      instant_size: '270',
      instant_sizes: null,
      url: null,
      lowest_sizes: null,
      delivery_sizes: null,
      total_sales: trades,
      none: false,
      match: null,
      trades: null,
    },
    poizon: {
      avg_30d: poizon,
      cn_price: poizon,
      sales_global: sales,
      sales_global_text: '',
      sales_kr: 12,
      sales_kr_text: '',
      spu: null,
      bid_closed: false,
      none: false,
      match: null,
      cn_sizes: null,
      size_sales: null,
      trades: null,
    },
    profit: { kream: at * 100, poizon: at * 200, kream_basis: 'lowest' },
    rk: { rank: count - at, tier: 'item', tops: [] },
    stock: [
      { size: '270', qty: 3, avail: true },
      { size: '280', qty: 0, avail: false },
    ],
  };
};

/** The job of a run that is over, as the account finds it when it logs in again. */
export const keepFinds = async (
  app: RunningApp,
  items: AutoItem[],
  head: object = { status: 'done' },
): Promise<void> => {
  await app.api('autoAddUrl', LIST, '');
  await app.api('logout');
  await until('nobody’s job', async () => (await app.api('autoGet'))?.urls.length === 0);
  const files = globSync(join(app.home, '**/auto-job.json.added'));
  const changes = files.find(file => readFileSync(file, 'utf8').includes(LIST));
  const { length } = items;
  const counts = { found: length, checked: length, stage1_pass: length, stage2_pass: length };
  appendFileSync(changes!, `\n${JSON.stringify({ head: { counts, ...head }, items })}`);
  await app.api('login', DEMO.email, DEMO.password);
};
