/** Products that were looked up lately: their sizes, what these cost, and how they sold. */
import { soldIn30Days } from '../../../../contract/judging.ts';
import { ago, now } from '../../../core/clock.ts';
import { amongScripts, withKit } from '../../../core/page-script.ts';
import { valueAt } from '../../../core/value-at.ts';
import { kreamHistory, kreamOptions, readBuy } from '../../../market/index.ts';
import { GOOD } from '../../marks/buy-page.ts';
import { APP, ORIGIN } from '../../marks/every-page.ts';
import { guard, KEPT_OUT, load, run, type WorkWindow, waitFor } from '../../work-window.ts';
import { isBack, noteHalt } from '../rest.ts';
import { normSize } from '../rows.ts';
import { volumeOf } from '../volumes.ts';
import { type Base, card, type Size, tell } from './rows.ts';

type Trades = Extract<Awaited<ReturnType<typeof kreamHistory>>, { ok: true }>;

export interface Product {
  /** When its prices were read; 0: not at KREAM's own page. */
  at: number;
  base: Base;
  sizes: Size[];
  history: { at: number; rows: Trades['rows']; counted: Awaited<ReturnType<typeof volumeOf>> } | null;
}

export const FRESH_MS = 600_000;
const MOST = 50;
const MOST_SIZES = 60;
const SHOWN_MS = 8000;
const NO_SIZES = '사이즈 목록을 읽지 못했어요. 잠시 뒤 다시 조회해 주세요.';

export const products = new Map<string, Product>();
export const keepProduct = (product: Product) => {
  products.set(product.base.pid, product);
  if (products.size > MOST) products.delete(products.keys().next().value!);
  return product;
};

// ---- the page -------------------------------------------------------------------------------------------

const detailsIn = ({ root, state }: typeof APP, marks: typeof GOOD) => {
  const product = valueAt(document.querySelector(root), `${state}.${marks.product}`);
  const sizes = valueAt(product, marks.sizes);
  const category = marks.category
    .map(path => valueAt(product, path))
    .find(value => typeof value === 'string');
  return {
    category: String(category ?? '').replace(/[^A-Za-z_]/g, ''),
    keys: Array.isArray(sizes) ? sizes.map(size => String(valueAt(size, marks.key) ?? '')) : [],
  };
};
const DETAILS = withKit({ valueAt }, amongScripts(detailsIn, APP, GOOD));

const NO_MARKET = { normal: null, fast: null, f95: null, bid: null, ask: null };

/** A release of today, perhaps: nobody has sold it yet, and whoever does is the first. */
const readUnsold = async (win: WorkWindow, pid: string): Promise<Product | null> => {
  await load(win, `/products/${pid}`);
  const found = await waitFor(win, kreamOptions(pid), SHOWN_MS);
  if (!found) return null;
  const { name, style, sizes } = found;
  const about = { name: name.slice(0, 200), model: style.slice(0, 40), brand: '', thumb: '', category: '' };
  return keepProduct({
    at: now(),
    base: { pid, ...about },
    sizes: sizes.slice(0, MOST_SIZES).map(size => ({ size: size.slice(0, 40), ...NO_MARKET })),
    history: null,
  });
};

export const readProduct = async (win: WorkWindow, pid: string): Promise<Product | { error: string }> => {
  const read = await readBuy(win.page, `${ORIGIN}/products/${pid}`, { steps: [] });
  if ('blocked' in read) return { error: noteHalt('kream', KEPT_OUT) };
  if (!read.r?.sizes.length) {
    const unsold = 'neverSold' in read && read.neverSold ? await readUnsold(win, pid) : null;
    return unsold ?? { error: noteHalt('kream', await guard(win)) || NO_SIZES };
  }
  isBack('kream');
  const { sizes, style, info } = read.r;
  const { category = '', keys = [] } = (await run(win, DETAILS, 3000)) ?? {};
  return keepProduct({
    at: now(),
    base: {
      pid,
      model: style.slice(0, 40),
      category: category.slice(0, 30),
      name: info.name.slice(0, 200),
      brand: info.brand.slice(0, 60),
      thumb: info.thumb.startsWith('https:') ? info.thumb.slice(0, 500) : '',
    },
    sizes: sizes.slice(0, MOST_SIZES).map(({ size: shown, normal, fast, f95, bid, ask }, place) => {
      const size = (keys[place] || shown).slice(0, 40);
      return { size, normal, fast, f95, bid, ask, ...(shown !== size && { sizeShow: shown }) };
    }),
    history: products.get(pid)?.history ?? null,
  });
};

// ---- how it sold ----------------------------------------------------------------------------------------

const MOST_TRADES = 300;
const MOST_SALES = 3;
const LOADS = 3;
const reading = new Set<string>();

/** Puts what is known of the product's trades on its rows. */
export const showHistory = ({ base: { pid }, history }: Product) => {
  if (!history) return;
  const { rows, counted } = history;
  for (const row of card.rows.values()) {
    if (row.pid !== pid) continue;
    const names = new Set([row.size, row.sizeShow ?? ''].filter(Boolean).map(normSize));
    const isIts = ({ size }: { size: string }) => names.has(normSize(size));
    const sales = rows.filter(isIts).slice(0, MOST_SALES);
    row.sales = sales.map(({ price, when, fast }) => ({ price, when, fast: fast === true }));
    const volume = counted?.sizes.find(isIts);
    row.vol = counted && { n30: volume ? soldIn30Days(volume) : 0, mode: counted.mode };
  }
};

export const titleOf = ({ name, pid }: Base) => name || pid;

/** Goes on after the lookup has been answered. */
export const readHistory = async (pid: string): Promise<void> => {
  const isFresh = (at = 0) => at > 0 && ago(at) < FRESH_MS;
  if (!products.has(pid) || isFresh(products.get(pid)!.history?.at) || reading.has(pid)) return;
  reading.add(pid);
  try {
    const options = { urgent: true, maxLoads: LOADS };
    const trades = await kreamHistory(`${ORIGIN}/products/${pid}`, options).catch(() => null);
    const isRead = trades !== null && 'ok' in trades;
    const counted = isRead ? await volumeOf(trades) : null;
    const product = products.get(pid);
    if (!product) return;
    if (isRead) {
      product.history = { at: now(), rows: trades.rows.slice(0, MOST_TRADES), counted };
      showHistory(product);
    }
    // Also where nothing came: the card says that it is being read.
    const isShown = published(pid);
    if (isShown) tell({ msg: `${titleOf(product.base)} · ${isShown}개 사이즈` });
  } catch (error) {
    console.error('[kreg]', error);
  } finally {
    reading.delete(pid);
  }
};
const published = (pid: string) => [...card.rows.values()].filter(row => row.pid === pid).length;
