/** For a product's address: which sizes there are, and how many. What is known is told at once, else the mall is read. */
import type { StockAnswer, StockItem, StockSource } from '../../contract/page.ts';
import type { StockCacheAnswer } from '../../contract/server.ts';
import { now, uptime } from '../core/clock.ts';
import * as cache from '../core/local-cache.ts';
import { authed, authedOnce } from '../core/server-client.ts';
import { siteOfUrl } from '../links/index.ts';
import { BLOCKED, MOVED, recipeFor, SAYS_LED_ON, type SiteRecipe } from '../mall/index.ts';
import {
  hasOwnReader,
  isShareable,
  joined,
  type SourceKey,
  sharedStockPath,
  srcKeyOf,
} from '../sourcing/index.ts';
import { type Asked, ENDED, type FreshStock, readFresh } from './fresh.ts';
import { clean, httpsOnly, tidy } from './sizes.ts';
import { add } from './table.ts';

/** Between the starts of two readings. */
const GAP_MS = 3000;
const NO_TITLE = '상품명 없음';

const WORDS = {
  address: '상품 주소(https://…)를 넣어 주세요.',
  scheme: 'http나 https로 시작하는 상품 주소만 조회할 수 있어요.',
  product: '소싱 플랫폼의 상품 상세 주소가 아니에요. 상품 화면의 주소를 그대로 붙여 넣어 주세요.',
  unsupported: '이 쇼핑몰은 아직 재고를 조회할 수 없어요.',
  busy: '다른 상품을 조회 중이에요. 끝난 뒤 다시 눌러 주세요.',
  soon: '잠시 후 다시 눌러 주세요(조회 사이 3초 간격).',
  noSizes: '사이즈 정보가 없는 상품이에요(단일 옵션이거나 판매 종료).',
  failed: '재고를 읽지 못했어요. 쇼핑몰에서 상품이 열리는지 확인한 뒤 다시 조회해 주세요.',
};
const FAILURES: Record<string, string> = {
  [MOVED]: SAYS_LED_ON,
  [ENDED]: '판매가 끝난 상품이에요.',
  [BLOCKED]:
    '쇼핑몰이 접근을 제한했어요. 우회하지 않고 멈췄어요. 잠시 뒤 다시 시도하거나 플랫폼 로그인에서 로그인 상태를 확인해 주세요.',
};

/**
 * With again set, the same address may be asked once more shortly; a wrong address or a failed
 * reading leaves it false.
 */
export const refusal = (message: string, again = false) => ({ ok: false as const, message, again });

/** What is kept of a reading, here and on the server. */
interface Entry extends FreshStock {
  /**
   * When the mall was read, in milliseconds, not when the entry was copied here.
   */
  at: number;
}

// ---- what is known already ------------------------------------------------------------------------------

const cacheKeyOf = (key: SourceKey) => `table:${joined(key)}`;

/** A reading that tells less than the mall would tell now counts as none. */
export const isTrusted = ({ sizes }: Pick<Entry, 'sizes'>, recipe: Pick<SiteRecipe, 'stock'> | null) => {
  const { api, html } = recipe?.stock ?? {};
  // Such a mall tells numbers, so one size with a null qty is enough to have the whole entry read
  // anew.
  if (api && sizes.some(({ qty }) => typeof qty !== 'number')) return false;
  // Where a mall counts none of what it has without limit, 0 may mean either.
  return !html?.unlim || !sizes.some(({ qty }) => qty === 0);
};

const sharedEntry = async (key: SourceKey): Promise<Entry | null> => {
  const answer = await authedOnce<StockCacheAnswer>('GET', sharedStockPath(key)).catch(() => null);
  // A failed request or an empty answer ends here as no sizes, and so as null. An empty model_no
  // is accepted, a missing one is not.
  const { sizes, title = '', brand = '', model_no, thumb = '', age_s = 0 } = answer?.stock ?? {};
  const kept = tidy(sizes);
  if (!kept.length || typeof model_no !== 'string') return null;
  // The server tells an age, not a time: age_s 90 puts the reading 90,000 ms before now, by this
  // computer's clock.
  return { sizes: kept, title, brand, model_no, thumb, at: now() - age_s * 1000 };
};

/**
 * The nearest source comes first. An entry that isn't trusted doesn't end the search: the local
 * one gives way to the shared one, and that to the mall.
 */
const known = async ({ key, recipe }: Asked): Promise<{ entry: Entry; from: StockSource } | null> => {
  const own = cache.get<Entry>('stock', cacheKeyOf(key));
  if (own && isTrusted(own, recipe)) return { entry: own, from: 'local' };
  const shared = isShareable(key) ? await sharedEntry(key) : null;
  return shared && isTrusted(shared, recipe) ? { entry: shared, from: 'shared' } : null;
};

// ---- the look-up ----------------------------------------------------------------------------------------

/** What is asked for, or why it can't be. */
const askedIn = (url: string): Asked | string => {
  const address = URL.parse(url);
  if (!address) return WORDS.address;
  if (!/^https?:$/.test(address.protocol)) return WORDS.scheme;
  const key = srcKeyOf(url);
  if (!key) return WORDS.product;
  // Null for malls with their own readers even if a recipe exists, because the reading in fresh.ts
  // picks its reader by this.
  const recipe = hasOwnReader(key) ? null : recipeFor(url);
  return hasOwnReader(key) || recipe?.stock ? { url, key, recipe } : WORDS.unsupported;
};

/**
 * Entries from the server or the local cache come through here too, so texts, picture and sizes
 * are tidied once more. A size without avail counts as available unless its qty is 0.
 */
const rowOf = ({ url, key, recipe }: Asked, entry: Entry, from: StockSource): StockItem => ({
  id: joined(key),
  url,
  shop: siteOfUrl(url)?.label ?? recipe?.label ?? key[0],
  title: clean(entry.title, 200) || NO_TITLE,
  brand: clean(entry.brand, 60),
  model_no: clean(entry.model_no, 30),
  thumb: httpsOnly(entry.thumb),
  sizes: tidy(entry.sizes).map(size => ({ ...size, avail: size.avail ?? size.qty !== 0 })),
  at: new Date(entry.at || now()).toISOString(),
  from,
});

const lookUp = async (asked: Asked): Promise<StockAnswer> => {
  const found = await known(asked);
  let entry = found?.entry;
  if (!entry) {
    // Set only when a mall is about to be read, so answers from the cache or the server cost the
    // user no wait. The gap runs from the start of a reading, not its end.
    lastAt = uptime();
    const read = await readFresh(asked);
    // Errors without words of their own, such as FETCH_FAILED, get the general message.
    if ('error' in read) return refusal(FAILURES[read.error] ?? WORDS.failed);
    if (!read.sizes.length) return refusal(WORDS.noSizes);
    // Not awaited, and a failure is ignored: sharing must neither delay nor spoil the user's
    // answer.
    if (isShareable(asked.key)) authed('PUT', sharedStockPath(asked.key), read).catch(() => {});
    entry = { ...read, at: now() };
  }
  const from = found?.from ?? 'site';
  // A shared entry is kept here with its original time, so it doesn't look newer than it is. A
  // local one is already there.
  if (from !== 'local') cache.put('stock', cacheKeyOf(asked.key), entry);
  const row = rowOf(asked, entry, from);
  return { ok: true, row, from, ...add(row) };
};

let busy = false;
/**
 * Makes the first look-up pass the gap check, since the difference is then infinite.
 */
let lastAt = Number.NEGATIVE_INFINITY;

export const check = async (text: string): Promise<StockAnswer> => {
  const asked = askedIn(text.trim().slice(0, 1000));
  if (typeof asked === 'string') return refusal(asked);
  if (busy) return refusal(WORDS.busy, true);
  if (uptime() - lastAt < GAP_MS) return refusal(WORDS.soon, true);
  // Nothing is awaited between the test of busy and this line, so two calls can't both get
  // through.
  busy = true;
  try {
    // Without the await, busy would be false again as soon as the look-up had started.
    return await lookUp(asked);
  } finally {
    busy = false;
  }
};
