/** Reads one product page of a mall as its visitor sees it: the price, what benefits leave of it, options and stock. */

import type { Page } from '../../../shell/types.ts';
import type { OptionRow, StockRow } from '../../contract/page/product.ts';
import { sleep, uptime } from '../core/clock.ts';
import { evalIn } from '../core/page-script.ts';
import * as helper from './helper-read.ts';
import { INFO_API, type MallInfo } from './interfaces.ts';
import { isOther } from './led-on.ts';
import { closeHidden, failureOf, type HiddenPage, openHidden, samePage } from './page-access.ts';
import { isStillAt } from './product-reader/in-view.ts';
import { codeText, fixedBrand, statedTexts } from './product-reader/labels.ts';
import { markLines, payLines } from './product-reader/lines.ts';
import { dealOptions, dealSpec, pollOptionStock } from './product-reader/option-stock.ts';
import {
  type Facts,
  type FactsWanted,
  type PageMeta,
  SHOWN,
  type ShownPage,
  shownItems,
} from './product-reader/shown.ts';
import { fastStock } from './product-reader/stock.ts';
import { sizesFromRows } from './product-reader/stock-rows.ts';
import type { RecipeBenefit, SiteRecipe } from './recipe.ts';
import { BLOCKED, type DetailMedia, type Failure, FETCH_FAILED, MOVED, type ShownAmount } from './records.ts';
import { BLOCK_RE, ENDED_RE, LOGIN_HINT_RE, PAY_AMOUNT, patternOf } from './words.ts';

export interface ProductRead {
  name?: string;
  brand_name?: string;
  thumb?: string;
  /** What LF mall's own interface tells. */
  lf?: MallInfo;
  loadMs?: number;
  seller?: string[];
  options?: string[];
  /** The products of a bundle. */
  deal_items?: { name: string; price: number | null }[];
  sale?: number | null;
  shown: ShownAmount[];
  /** Lines that state the model number. */
  texts: string[];
  stock?: StockRow[] | null;
  stockOpt?: OptionRow[];
  pays?: string[];
  login_needed?: boolean;
  marks?: string[];
  media?: DetailMedia;
  /** The browser helper has read it. */
  via?: 'helper';
}

export interface ReadOptions {
  /** For a run through many products: name, brand, seller and pictures too. */
  quick?: boolean;
}

const NOTHING: ProductRead = { shown: [], texts: [] };
const TRIES = 5;
const PAUSE_MS = 750;
const QUICK_PAUSE_MS = 300;
/** Some malls ask for their benefits when the rest is there: only a page that stands still for so long has none. */
const REST_MS = 1500;
const STOCK_TRIES = 3;
const HEAD = 3000;
const HINT_TEXT = 20_000;
const EMPTY: ShownPage = { shown: [], pays: null, text: '' };

const text = (value: unknown, most: number): string | undefined =>
  typeof value === 'string' && value && value.length <= most ? value : undefined;

// ---- the page -------------------------------------------------------------------------------------------

/** Looks again while no amount is there, until the page has come to rest. */
const pollShown = async (
  page: Page,
  items: RecipeBenefit[],
  paySel: string | undefined,
  pause: number,
): Promise<ShownPage> => {
  let last = EMPTY;
  let since = uptime();
  for (let turn = 0; turn < TRIES; turn++) {
    if (turn) await sleep(pause);
    const seen = (await evalIn(page, SHOWN.benefits(items, paySel ?? null))) ?? EMPTY;
    if (seen.text !== last.text) since = uptime();
    last = seen;
    const isAtRest = seen.text !== '' && !page.loading && uptime() - since >= REST_MS;
    if (!items.length || seen.shown.length || isAtRest) break;
  }
  return last;
};

/** Some malls tell only in the title that they keep their visitor out. */
const isBlockPage = ({ title }: Page, { text }: ShownPage) =>
  BLOCK_RE.test(`${title}\n${text.slice(0, HEAD)}`);

const isLoginPage = (page: Page, url: string) =>
  /\/(member\/)?login|\/signin/i.test(URL.parse(page.url)?.pathname ?? '') && !samePage(page.url, url);

const priceSelectors = ({ dpage }: SiteRecipe): string | undefined => {
  const price = text(dpage?.price, 240);
  const base = text(dpage?.priceBase, 120);
  return price && base ? `${base}||${price}` : price;
};

/** Name, seller and pictures are for a run through many products. */
const factsOf = (recipe: SiteRecipe, quick: boolean): FactsWanted => {
  const { dpage = {}, detail, auto, stock } = recipe;
  const sel = text(stock?.sel, 100);
  const named = {
    title: text(dpage.title, 240),
    brand: text(dpage.brand, 240),
    thumb: text(dpage.thumb, 240),
  };
  return {
    prices: priceSelectors(recipe),
    // Where the whole page stands for its options, its text names none.
    ...(sel && sel !== 'body' && { options: { sel, attribute: stock?.attr?.size ?? null } }),
    ...((quick || detail?.code) && { meta: quick ? named : {} }),
    sellers: quick ? (auto?.seller ?? []).slice(0, 4).filter(one => text(one, 100)) : [],
    media: quick,
  };
};
const NO_FACTS: Facts = { price: null, options: [], meta: null, seller: [], media: null };

const stockIn = async (page: Page, url: string, { stock }: SiteRecipe) => {
  if (!stock) return { sizes: null, rows: undefined, options: [] as string[] };
  const fast = await fastStock(url, stock);
  if (fast) {
    const read = 'ok' in fast ? fast : null;
    return { sizes: read?.sizes ?? null, rows: read?.optRows, options: read?.optNames ?? [] };
  }
  const found = await pollOptionStock(page, stock, STOCK_TRIES);
  return { sizes: found?.sizes ?? null, rows: found?.optRows, options: [] };
};

/** Numbers and marks that shops put before the products of a bundle. */
const MARKER = /^(?:\s*(?:\[[^\]]*\]|상품\s*\d{1,3}\s*[).:]|\d{1,3}\s*[.)]))+\s*/;

const bundleIn = async (page: Page, { dealOpt }: SiteRecipe) => {
  const deal = dealSpec(dealOpt);
  const found = deal ? await dealOptions(page, deal) : [];
  if (found.length < 2) return { items: [], texts: [] };
  return {
    items: found.map(({ text, price }) => ({ name: text.replace(MARKER, '').slice(0, 120), price })),
    texts: typeof deal === 'string' ? found.slice(0, 20).map(({ text }) => text) : [],
  };
};

const modelTexts = (recipe: SiteRecipe, seen: string, meta: PageMeta | null, url: string): string[] => {
  const code = meta && codeText(recipe, meta.og || meta.thumb, meta.sku, url);
  return [...new Set([...(code ? [code] : []), ...statedTexts(recipe, seen)])];
};

const paysIn = ({ pay }: SiteRecipe, { pays, text }: ShownPage): string[] => {
  if (!pay) return [];
  return pays ? pays.filter(line => PAY_AMOUNT.test(line)).slice(0, 12) : payLines(text, pay);
};

/** What the page calls itself goes before what the mall's interface says, unless it only names the mall. */
const namesOf = (recipe: SiteRecipe, meta: PageMeta | null, info: MallInfo | null): Partial<ProductRead> => {
  const domain = recipe.hosts[0]?.replace(/\.(co\.kr|com|kr)$/, '') ?? '';
  const isMalls = recipe.stock?.api === 'lf' && meta?.name.toLowerCase().includes(domain);
  const whole = (isMalls ? '' : meta?.name) || info?.name || meta?.name;
  const own = patternOf(recipe.auto?.titleCut, 60);
  const name = own ? whole?.replace(own, '') : whole;
  const brand = meta?.brand || (meta ? fixedBrand(recipe) : '') || info?.brand;
  return {
    ...(name && { name: name.slice(0, 300) }),
    ...((brand || meta) && { brand_name: (brand ?? '').slice(0, 60) }),
    ...(meta && { thumb: /^https?:/.test(meta.thumb) ? meta.thumb.slice(0, 500) : '' }),
  };
};

interface Opened {
  page: Page;
  seen: ShownPage;
  loadMs: number;
}

const readOpened = async (
  { page, seen, loadMs }: Opened,
  url: string,
  recipe: SiteRecipe,
  quick: boolean,
): Promise<ProductRead | Failure> => {
  if (isBlockPage(page, seen)) return { error: BLOCKED };
  if (!seen.shown.length && ENDED_RE.test(seen.text)) return { error: 'ended' };
  if (isLoginPage(page, url)) return { ...NOTHING, login_needed: true };

  const stockSpec = recipe.stock;
  const stock = await stockIn(page, url, recipe);
  const bundle = await bundleIn(page, recipe);
  const facts = (await evalIn(page, SHOWN.facts(factsOf(recipe, quick)))) ?? NO_FACTS;
  const { price, meta } = facts;
  const info = (await INFO_API[stockSpec?.api ?? '']?.(url)) ?? null;

  const options = bundle.texts.length
    ? bundle.texts
    : facts.options.length
      ? facts.options
      : stock.options.slice(0, 20);
  return {
    ...namesOf(recipe, quick ? meta : null, info),
    ...(info && stockSpec?.api === 'lf' && { lf: info }),
    loadMs,
    options,
    deal_items: bundle.items,
    sale: price ?? info?.sale ?? null,
    shown: seen.shown,
    texts: modelTexts(recipe, seen.text, meta, url),
    stock: stock.sizes?.length ? stock.sizes : null,
    ...(stock.rows?.length && { stockOpt: stock.rows }),
    pays: paysIn(recipe, seen),
    login_needed: LOGIN_HINT_RE.test(seen.text.slice(0, HINT_TEXT)),
    marks: markLines(seen.text.split('\n')),
    ...(quick && { seller: facts.seller, ...(facts.media && { media: facts.media }) }),
  };
};

// ---- which page -----------------------------------------------------------------------------------------

/** In a page that nobody sees. Where that `mustShow` benefits and has none, the rest of it is not read. */
const readHidden = async (
  url: string,
  recipe: SiteRecipe,
  poll: (page: Page) => Promise<ShownPage>,
  { quick = false, mustShow = false },
): Promise<ProductRead | Failure> => {
  let hidden: HiddenPage | null = null;
  try {
    const asked = performance.now();
    hidden = await openHidden(url);
    const loadMs = Math.round(performance.now() - asked);
    const failure = failureOf(hidden, url);
    if (failure) return { error: failure };
    const page = hidden.w;
    const seen = await poll(page);
    if (mustShow && !seen.shown.length) return NOTHING;
    const read = await readOpened({ page, seen, loadMs }, url, recipe, quick);
    return isOther(url, page.url) ? { error: MOVED } : read;
  } catch {
    return { error: FETCH_FAILED };
  } finally {
    closeHidden(hidden);
  }
};

/** The program's own reading: in the user's view where that shows the product, else in a page that nobody sees. */
export const readShownApp = async (
  view: Page | null,
  url: string,
  recipe: SiteRecipe | null,
  { quick = false }: ReadOptions = {},
): Promise<ProductRead | Failure> => {
  const items = recipe ? shownItems(recipe) : [];
  if (!recipe || (!items.length && !(quick && recipe.stock))) return NOTHING;
  const paySel =
    typeof recipe.pay === 'object' && 'sel' in recipe.pay ? text(recipe.pay.sel, 100) : undefined;
  const pause = quick ? QUICK_PAUSE_MS : PAUSE_MS;
  const poll = (page: Page) => pollShown(page, items, paySel, pause);
  const elsewhere = (mustShow = false) => readHidden(url, recipe, poll, { quick, mustShow });

  if (!view || !(await isStillAt(view, url))) return elsewhere();
  const seen = await poll(view);
  const needsFresh = !seen.shown.length && items.some(({ sel }) => sel) && !isBlockPage(view, seen);
  if (needsFresh) {
    const fresh = await elsewhere(true);
    if (!('error' in fresh) && fresh.shown.length) return fresh;
  }
  const read = await readOpened({ page: view, seen, loadMs: 0 }, url, recipe, quick).catch(
    (): Failure => ({ error: FETCH_FAILED }),
  );
  // The user has gone on meanwhile: what was read may be of the next product.
  return (await isStillAt(view, url)) ? read : elsewhere();
};

// ---- through the browser helper -------------------------------------------------------------------------

const shownFromHelper = async (url: string): Promise<ProductRead | Failure | null> => {
  const asked = performance.now();
  const read = await helper.item(url).catch(() => null);
  if (!read || 'error' in read) return read?.error === BLOCKED ? { error: BLOCKED } : null;
  const sizes = sizesFromRows(read.rows);
  return {
    name: read.name,
    brand_name: read.brand,
    thumb: '',
    loadMs: Math.round(performance.now() - asked),
    seller: read.seller,
    options: read.options,
    deal_items: [],
    sale: read.sale,
    shown: read.benefit,
    texts: read.texts,
    stock: sizes.length ? sizes : null,
    pays: read.pays,
    via: 'helper',
  };
};

const isRead = (read: ProductRead | Failure | null): read is ProductRead =>
  read !== null && !('error' in read);

/** Some malls are read by the user's own browser, first or when the program is kept out. */
export const readShown = async (
  view: Page | null,
  url: string,
  recipe: SiteRecipe | null,
  options: ReadOptions = {},
): Promise<ProductRead | Failure> => {
  const site = url.includes('dealItemView') ? '' : helper.siteOf(url);
  const mayHelp = helper.on(site) && !(await isStillAt(view, url));
  if (mayHelp && helper.preferred(site)) {
    const read = await shownFromHelper(url);
    if (isRead(read)) return read;
  }
  const own = await readShownApp(view, url, recipe, options);
  if (!mayHelp || isRead(own) || (own.error !== BLOCKED && own.error !== FETCH_FAILED)) return own;
  const read = await shownFromHelper(url);
  return isRead(read) ? read : own;
};

const LAZY_MS = 4000;
const DRAWN_MS = 2500;

/** The pictures of a product's details, most of which load only when somebody scrolls there. */
export const detailMedia = async (url: string): Promise<DetailMedia | null> => {
  if (!url.startsWith('https://')) return null;
  const hidden = await openHidden(url);
  try {
    if (!hidden.ok) return null;
    await sleep(LAZY_MS);
    await evalIn(hidden.w, SHOWN.scrollThrough());
    await sleep(DRAWN_MS);
    return (await evalIn(hidden.w, SHOWN.media())) ?? null;
  } finally {
    closeHidden(hidden);
  }
};
