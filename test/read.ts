/**
 * `npm run read -- ADDRESS`: what a product costs a member of a mall in the practice world, with its sizes and model
 * number, and where each was found. Without an address: some to choose from.
 */
import path from 'node:path';
import { isBelow } from '../app/contract/sites.ts';
import type * as malls from '../app/src/mall/index.ts';
import type * as remote from '../app/src/remote/index.ts';
import { SITES, type SiteId } from '../practice/sites/all.ts';
import type { Site } from '../practice/sites/site.ts';
import { startApp } from './app.ts';
import { logInAt } from './site-login.ts';
import { amount, table } from './table.ts';

const [address = ''] = process.argv.slice(2);
const sites: [string, Site][] = Object.entries(SITES);
const host = URL.parse(address)?.hostname ?? '';
const [id] = sites.find(([, { domains }]) => domains.some(domain => isBelow(host, [domain]))) ?? [];
if (!id) {
  console.error('Which product? For example:');
  for (const [, { listings, addressOf }] of sites) {
    if (listings?.[0] && addressOf) console.error(`  npm run read -- '${addressOf(listings[0])}'`);
  }
  process.exit(2);
}

const app = await startApp({ login: true });
await logInAt(app, id as SiteId);

const SRC = path.join(import.meta.dirname, '../app/src');
const read = await app.inside(
  async ({ app, views }, src, address) => {
    const { helperBridge }: typeof remote = await import(`${src}/remote/index.ts`);
    const mall: typeof malls = await import(`${src}/mall/index.ts`);
    helperBridge.start();

    /** These malls are asked from one of their own pages. */
    const open = async () => {
      const page = app.openWindow({ partition: views.SHOP, width: 1280, height: 900, hidden: true });
      await page.load(address);
      return page;
    };
    const [musinsaNo, cm29No] = [mall.musinsaItemId(address), mall.cm29.itemIdFromUrl(address)];
    if (musinsaNo) {
      const page = await open();
      const product = await mall.readMusinsa(page, musinsaNo);
      return {
        musinsa: { product, stock: await mall.musinsaStock.readStock(page, musinsaNo, { probeAll: true }) },
      };
    }
    if (cm29No) {
      const page = await open();
      const [basic, benefit] = [
        await mall.cm29.readBasic(page, cm29No),
        await mall.cm29.readBenefit(page, cm29No),
      ];
      return { cm29: { basic, benefit } };
    }
    const recipe = mall.recipeFor(address);
    const product = await mall.readShown(null, address, recipe, { quick: true });
    const isRead = !('error' in product);
    const hasAll = isRead && product.stock;
    const stock = hasAll ? null : await mall.readStockPage(null, address, recipe?.stock);
    const labels = isRead && product.texts.length ? null : await mall.readPageLabels(null, address, recipe);
    return { other: { recipe, product, stock, labels } };
  },
  SRC,
  address,
);
await app.quit();

// ---- what it prints -------------------------------------------------------------------------------------

const line = (what: string, value: unknown, how = '') =>
  console.log(`  ${what}: ${typeof value === 'number' ? amount(value) : value || '–'}${how && `  (${how})`}`);

interface Size {
  size: string;
  qty: number | null;
  avail: boolean;
  add?: number;
  source?: string;
  cap?: boolean | number;
}
const SOURCES: Record<string, string> = {
  count: 'a count',
  page: 'a count',
  stock: 'a count',
  option: 'shown as such',
  inventory: "the mall's inventory",
  options: 'marked as sold out',
  inactive: 'no longer sold',
  probe: 'asked how many can be sent',
};
const sizes = (rows: Size[], how: string) => {
  console.log(`  sizes  (${how})`);
  table(
    ['size', 'left', 'costs more', 'by'],
    rows.map(({ size, qty, avail, add, source = '', cap }) => [
      size,
      qty === null ? (avail ? 'there' : 'none') : `${amount(qty)}${cap === true ? ' or more' : ''}`,
      add,
      qty === null && source !== 'option' ? 'no count' : (SOURCES[source] ?? source),
    ]),
  );
};
const failure = (what: string, { error }: { error?: string }) => line(what, `not read: ${error}`);

const labelled = (
  what: string,
  labels: { name: string; details: string[] }[],
  amounts: (number | string)[],
) => {
  for (const [at, { name, details }] of labels.entries())
    line(what, amounts[at], [name, ...details].join(', '));
};

const printMusinsa = ({ product, stock }: NonNullable<typeof read.musinsa>) => {
  const { info, raw, labels, error } = product;
  const how = "the mall's product interface";
  line('name', info?.name, how);
  line('model number', info?.style_no_raw, how);
  line('price', info?.sale_price, how);
  if (error) failure('benefits', { error });
  if (raw && labels) {
    labelled('product coupon', labels.product, raw.product_coupon_discounts);
    const worth = raw.cart_coupons.map(({ kind, value }) => `${amount(value)}${kind}`);
    labelled('cart coupon', labels.cart, worth);
    const off = raw.promos.map(({ discount }) => discount);
    labelled('paying with', labels.promos, off);
    line('member discount', `${raw.member_discount_rate}%`, labels.grade);
    line('points', raw.member_point, `for up to ${raw.max_use_point_rate}% of the price`);
    if (labels.missing) line('benefits', 'not all could be read');
  }
  if ('ok' in stock) sizes(stock.sizes, "the mall's stock interfaces");
  else failure('sizes', stock);
};

const printCm29 = ({ basic, benefit }: NonNullable<typeof read.cm29>) => {
  const how = "the mall's product interface";
  if (!('ok' in basic)) return failure('product', basic);
  line('name', basic.name, how);
  line('model number', basic.style_no_raw, how);
  line('price', basic.sell_price, how);
  if ('ok' in benefit) {
    for (const [at, { price, item_coupons, cart_coupons }] of benefit.raw29.summaries.entries()) {
      line('with coupons', price, at ? "with the visitor's best coupons" : 'as for everybody');
      const { product, cart } = benefit.labels[at]!;
      const off = [...item_coupons, ...cart_coupons].map(coupon => coupon.amount);
      labelled('  coupon', [...product, ...cart], off);
    }
  } else failure('benefits', benefit);
  return sizes(basic.sizes, how);
};

const printOther = ({ recipe, product, stock, labels }: NonNullable<typeof read.other>) => {
  if (!recipe) return line('mall', 'no recipe');
  const { dpage, stock: way } = recipe;
  const texts = 'error' in product ? [] : product.texts;
  if ('error' in product) failure('product', product);
  else {
    const by = product.via === 'helper' ? 'the browser helper' : 'its page';
    line('name', product.name, by);
    line('brand', product.brand_name, by);
    const place = dpage?.price ? `its page, at ${dpage.price}` : 'a lookup takes that of the list card';
    line('price', product.sale, product.via ? by : place);
    for (const { label, amount, text } of product.shown)
      line(label, amount, text === label ? by : `“${text}”`);
    for (const pay of product.pays ?? []) line('paying', pay);
    const choices = (product.deal_items ?? []).map(({ name, price }) =>
      price ? `${name} ${amount(price)}` : name,
    );
    if (choices.length) line('to choose from', choices.join(' | '));
    if (product.login_needed) line('login', 'the page asks for one');
  }
  const stated = labels && 'texts' in labels ? labels.texts : texts;
  for (const text of stated) line('model number', text, labels ? "the page's source" : 'its page');
  if (!stated.length) line('model number', '', 'stated nowhere but perhaps in the name');

  const found = stock ? ('ok' in stock ? stock.sizes : null) : 'error' in product ? null : product.stock;
  const how = way?.api
    ? "the mall's stock interface"
    : way?.fetch
      ? "the page's source"
      : 'the options of its page';
  if (found) sizes(found, how);
  else failure('sizes', stock && 'error' in stock ? stock : { error: 'none' });
};

console.log(`\n${address}`);
if (read.musinsa) printMusinsa(read.musinsa);
if (read.cm29) printCm29(read.cm29);
if (read.other) printOther(read.other);
process.exit(0);
