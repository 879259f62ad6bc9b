/** Finds the product that a seller wants to offer, and lays it on the registration card with a row for each size. */
import { change } from '../../../../contract/change.ts';
import { type Result, refuse } from '../../../../contract/page.ts';
import type { RegRow } from '../../../../contract/price.ts';
import { ago } from '../../../core/clock.ts';
import { cappedMap, cfg, kreamCards, kreamUrlOf } from '../../../market/index.ts';
import { warm } from '../../asks/single.ts';
import * as partner from '../../partner/index.ts';
import { guard, isKeptOut, LOGIN_GONE, load, openWork, type WorkWindow, waitFor } from '../../work-window.ts';
import { isBack, noteHalt } from '../rest.ts';
import { pending } from '../turn.ts';
import { isSameModel, numberIn, typedOf } from './models.ts';
import { planNew } from './plan.ts';
import {
  FRESH_MS,
  keepProduct,
  type Product,
  products,
  readHistory,
  readProduct,
  showHistory,
  titleOf,
} from './products.ts';
import { card, orderOf, published, rowOf, tell } from './rows.ts';

type Answer = Result<{ rows: RegRow[]; cached?: boolean }>;

const REFRESH_MS = 60_000;
const MOST_CANDIDATES = 4;
const SEARCH_MS = 10_000;
const TYPED = 300;

const SAYS = {
  empty: '모델번호나 KREAM 상품 주소를 넣어 주세요.',
  busy: '지금 다른 상품을 조회하고 있어요. 끝난 뒤에 다시 눌러 주세요.',
  unclear: '모델번호나 KREAM 상품 주소로 다시 넣어 주세요.',
  none: 'KREAM에서 이 모델번호의 상품을 찾지 못했어요.',
  failed: '상품을 조회하지 못했어요. 잠시 뒤 다시 해 주세요.',
  searching: 'KREAM 에서 상품을 찾는 중…',
  reading: 'KREAM 에서 상품의 사이즈와 시세를 읽는 중…',
  atPartner: '판매자센터에서 상품을 찾는 중…',
};

/** By model number as it is typed: KREAM's number of the product that was found for it. */
const numbers = cappedMap('kreg-products.json', 500);

// ---- the card -------------------------------------------------------------------------------------------

/** A size whose order is under way goes on where it was. */
const lay = ({ base, sizes }: Pick<Product, 'base' | 'sizes'>, keepsStates: boolean, seller?: 'partner') => {
  const before = new Map(card.rows);
  card.rows.clear();
  for (const size of sizes) {
    const row = { ...rowOf(base, size), ...(seller && { seller }) };
    const known = before.get(row.key);
    const stays = known && (keepsStates || pending.has(orderOf(row.key)));
    const { state, note } = stays ? known : row;
    card.rows.set(row.key, change(stays ? known : row, { ...row, state, note }));
  }
  const product = products.get(base.pid);
  if (product) showHistory(product);
};

const planAll = () => planNew([...card.rows.keys()].map(key => ({ key })));

const show = async (product: Product) => {
  lay(product, false);
  await planAll();
  void readHistory(product.base.pid);
  void warm();
  return published();
};

const inWindow = async <T>(job: (win: WorkWindow) => Promise<T>): Promise<T> => {
  const win = await openWork();
  try {
    return await job(win);
  } finally {
    win.close();
  }
};

/** The prices on the card may have moved. */
const refresh = async (pid: string) => {
  const product = await inWindow(win => readProduct(win, pid));
  const [first] = card.rows.values();
  if ('error' in product || first?.pid !== pid || first.seller) return;
  const plans = new Map(published().map(({ key, plan }) => [key, plan]));
  lay(product, true);
  for (const row of card.rows.values()) row.plan = plans.get(row.key) ?? null;
  await planAll();
  tell();
};

// ---- KREAM ----------------------------------------------------------------------------------------------

const isHalt = (error: string) => error === LOGIN_GONE || isKeptOut(error);

/** The search also brings what is only like the wanted thing. */
const search = async (win: WorkWindow, model: string): Promise<Product | { error: string }> => {
  await load(win, cfg.kreamSearch(model));
  const halt = await guard(win);
  if (halt) return { error: noteHalt('kream', halt) };
  isBack('kream');
  const found = await waitFor(win, kreamCards(MOST_CANDIDATES), SEARCH_MS, { gap: 150 });
  if (!found) return { error: SAYS.failed };
  const ids = found.cards.flatMap(({ href }) => /\/products\/(\d{1,12})/.exec(href)?.[1] ?? []);
  for (const pid of new Set(ids)) {
    const product = await readProduct(win, pid);
    if ('error' in product) {
      if (isHalt(product.error)) return product;
      continue;
    }
    if (!isSameModel(product.base.model, model)) continue;
    numbers.set(model, pid);
    return product;
  }
  return { error: SAYS.none };
};

const atKream = async (typed: string): Promise<Answer> => {
  const { pid: named, model } = typedOf(typed);
  if (!named && !model) return refuse(SAYS.unclear);
  const pid = named || numbers.get(model) || numberIn(kreamUrlOf(model) ?? '');
  const known = products.get(pid);
  if (known && ago(known.at) < FRESH_MS) {
    const rows = await show(known);
    if (ago(known.at) > REFRESH_MS) refresh(pid).catch(error => console.error('[kreg]', error));
    return { ok: true, rows, cached: true };
  }
  tell({ msg: pid ? SAYS.reading : SAYS.searching });
  const product = await inWindow(win => (pid ? readProduct(win, pid) : search(win, model)));
  if ('error' in product) return refuse(product.error);
  const rows = await show(product);
  const { base, history } = product;
  const count = `${titleOf(base)} · ${rows.length}개 사이즈`;
  tell({ msg: history ? count : `${count} — 최근 거래·거래량을 읽는 중…` });
  return { ok: true, rows };
};

// ---- the partner centre ---------------------------------------------------------------------------------

const atPartner = async (typed: string): Promise<Answer> => {
  tell({ msg: SAYS.atPartner });
  const found = await partner.lookup(typed);
  if (!found.ok) return refuse(found.message);
  const { base, sizes } = found;
  if (!products.has(base.pid)) keepProduct({ at: 0, base, sizes: [], history: null });
  lay(found, false, 'partner');
  await planAll();
  tell({ msg: `${titleOf(base)} · ${sizes.length}개 사이즈` });
  void readHistory(base.pid);
  return { ok: true, rows: published() };
};

export const lookUp = async (text: string, mode: 'personal' | 'partner'): Promise<Answer> => {
  const typed = text.trim().slice(0, TYPED);
  if (!typed) return refuse(SAYS.empty);
  if (card.busy) return refuse(SAYS.busy);
  card.busy = true;
  try {
    return await (mode === 'partner' ? atPartner(typed) : atKream(typed));
  } catch (error) {
    console.error('[kreg]', error);
    return refuse(SAYS.failed);
  } finally {
    card.busy = false;
  }
};
