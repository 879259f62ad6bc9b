/**
 * A product's page, looked up as on the computer: the same product then stands in single sourcing there.
 * For the phone: noi18n.
 */
import { isUnpriced, type Result, refuse, type SingleListItem } from '../../contract/page.ts';
import type { PhoneLookup } from '../../contract/server.ts';
import { sleep, today, uptime, within } from '../core/clock.ts';
import * as store from '../core/store.ts';
import { patternOf, recipeFor, type SiteRecipe } from '../mall/index.ts';
import * as market from '../market/index.ts';
import { heldStock, list, lookupFromPage } from '../sourcing/index.ts';
import type { Task } from './jobs/task.ts';
import { marketsInUse } from './markets.ts';
import { kreamLine, poizonLine, READING, shopOf } from './model-lookup.ts';
import { NO_NET, netOf } from './net.ts';
import { NOTES } from './notes.ts';

const MARKETS_MS = 90_000;
const LOOK_MS = 400;
const STOCK_MS = 10_000;
const LOG = 'phone-lookups.json';
const MOST_LOGGED = 30;
const MOST_WARNINGS = 3;

const WORDS = {
  reading: '상품 정보를 읽는 중입니다…',
  failed: '상품을 조회하지 못했습니다. 상품 화면을 다시 열어 조회해 주십시오.',
  replaced: 'PC에서 다른 상품을 조회해 중단했습니다. 다시 조회해 주십시오.',
};

/** What the phone has read by itself. */
export interface Hint {
  title: string;
  price: number | null;
  model: string;
}

const isWon = (value: unknown): value is number => Number.isInteger(value) && (value as number) > 0;

// ---- what is known before the page is read --------------------------------------------------------------

const OF_MALL =
  /\s*[-|:｜]\s*(현대\s*Hmall|롯데ON|LOTTEON|11번가|옥션|G마켓|갤러리아|W컨셉|LF몰|LFmall|SSF ?SHOP|슈마커|ABC-?MART|그랜드스테이지|VANS|반스)[^-|]*$/i;
const TAG = /^\[[^\]]{1,12}\]\s*/;

const bareTitle = (title: string, cut: RegExp | null) =>
  title
    .replace(cut ?? '', '')
    .replace(OF_MALL, '')
    .replace(TAG, '')
    .trim();

/** The page may stand open already, where the user has found the product. */
const shownFacts = async (url: string, recipe: SiteRecipe | null, hint: Hint) => {
  const { readDpage } = await import('./live/index.ts');
  const shown = recipe?.dpage ? await readDpage(url, recipe.dpage) : null;
  const isName = shown?.fromSel || !recipe?.auto?.cardName;
  const title = shown && isName ? bareTitle(shown.title, patternOf(recipe?.auto?.titleCut, 60)) : '';
  const price = [shown?.price, hint.price].find(isWon);
  return { url, ...((title || hint.title) && { title: title || hint.title }), ...(price && { price }) };
};

/** The look-up's own readings join these. */
const readAhead = (model: string) => {
  const uses = marketsInUse();
  if (uses.kream) market.kream(model, null, null, { urgent: true }).catch(() => {});
  if (uses.poizon) market.poizon(model, null, { sizes: true, urgent: true }).catch(() => {});
};

// ---- the markets ----------------------------------------------------------------------------------------

const itemNow = (id: string) => list().find(item => item.id === id) ?? null;
/** What others have read of the model is asked for, or the markets themselves. */
const isLoading = ({ model_no, market, market_status: { kream, poizon } = {} }: SingleListItem) =>
  (model_no !== '' && !market) || kream === 'loading' || poizon === 'loading';

/** The item as it is in the end; nothing when it had to make room for another one. */
const settled = async (id: string, { progress, isAsker }: Task): Promise<SingleListItem | null> => {
  const end = uptime() + MARKETS_MS;
  let item = itemNow(id);
  while (item && isLoading(item) && uptime() < end && isAsker()) {
    progress(READING);
    await sleep(LOOK_MS);
    item = itemNow(id);
  }
  // What is left may cost more than the product does.
  const stock = item && heldStock(item);
  if (stock) await within(STOCK_MS, stock, 'stock').catch(() => {});
  return itemNow(id);
};

// ---- what the phone shows -------------------------------------------------------------------------------

/** What the user pays: a benefit price above what everybody pays is none; a part of a bundle has its own. */
const buyOf = (item: SingleListItem) => {
  const { price, benefit, price_manual, extra = 0 } = item;
  if (isWon(price_manual)) return price_manual;
  if (isUnpriced(item)) return null;
  const total = benefit?.total ?? price;
  const least = isWon(price) && isWon(total) ? Math.min(price, total) : total;
  return least && least + extra;
};

const summary = async (url: string, item: SingleListItem, said: string): Promise<PhoneLookup> => {
  const statusOf = (name: 'kream' | 'poizon') =>
    item.market_status?.[name] ?? (item.market?.[name] ? 'ok' : 'none');
  const status = { kream: statusOf('kream'), poizon: statusOf('poizon') };
  // What others have read is there of a market that the user doesn't compare with, too.
  const kream = (status.kream !== 'off' && item.market?.kream) || null;
  const poizon = (status.poizon !== 'off' && item.market?.poizon) || null;
  const states = Object.values(status);
  const basis = store.getPrefs().poizonBasis === 'cn' ? 'cn' : 'avg30';
  const buy = buyOf(item);
  const [low, instant] = [kream?.first_thumb_price ?? null, kream?.instant_sell_price ?? null];
  const [cn, average] = [poizon?.cn_price ?? null, poizon?.avg_30d ?? null];
  /** As long as POIZON has not told its price, and where it takes no asks. */
  const isOut = (basis === 'cn' && poizon?.unpriced) || poizon?.bid_closed;
  const isAverage = basis === 'cn' && cn === null && average !== null && !isOut;
  const onPoizon = basis === 'cn' ? (cn ?? average) : average;

  const notes = [
    ...item.warnings.slice(0, MOST_WARNINGS).map(String),
    ...(item.model_no ? [] : [said]),
    ...(item.benefit_status && !['ok', 'none'].includes(item.benefit_status) ? [NOTES.noBenefit] : []),
    ...(isAverage ? [NOTES.average] : []),
    ...(low === null && instant !== null ? [NOTES.instant] : []),
    ...(states.includes('choose') ? [NOTES.choose] : []),
    ...(status.poizon === 'login' ? [NOTES.login] : []),
    ...(states.includes('blocked') ? [NOTES.blocked] : []),
  ];
  const net = await netOf(buy, low ?? instant, isOut ? null : onPoizon).catch(error => {
    notes.push(`순마진 계산을 못 했습니다: ${(error as Error).message.slice(0, 60)}`);
    return NO_NET;
  });
  return {
    shop: item.shop || shopOf(url),
    title: item.title,
    brand: item.brand,
    model_no: item.model_no,
    thumb: item.thumb,
    url: item.url,
    price: item.price,
    buy,
    basis,
    net,
    kream: kreamLine(status.kream, kream, kream?.product_url),
    poizon: poizonLine(status.poizon, item.model_no, poizon),
    notes: notes.filter(Boolean),
  };
};

/** For whoever looks into a slow look-up. */
const log = (entry: object) => {
  store.write(LOG, [...store.read<object[]>(LOG, []), entry].slice(-MOST_LOGGED));
};

export const lookUp = async (
  url: string,
  hint: Hint,
  task: Task,
): Promise<Result<{ result: PhoneLookup }>> => {
  task.progress(WORDS.reading);
  const began = uptime();
  if (hint.model) readAhead(hint.model);
  const answer = await lookupFromPage(await shownFacts(url, recipeFor(url), hint));
  const read = uptime();
  if (!answer.ok) return { ...answer, message: answer.message || WORDS.failed };
  const [made] = list();
  if (!made) return refuse(WORDS.failed);
  const item = await settled(made.id, task);
  if (!item || !task.isAsker()) return refuse(WORDS.replaced);
  log({
    at: today().toISOString(),
    url: url.slice(0, 120),
    lookup_ms: read - began,
    market_ms: uptime() - read,
    model: item.model_no,
    st: item.market_status ?? {},
    price: item.price,
    ben: item.benefit_status,
  });
  return { ok: true, result: await summary(url, item, answer.message) };
};
