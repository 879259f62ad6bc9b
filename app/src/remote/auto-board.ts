/** How auto sourcing stands, in the few words and figures that fit on a phone. For the phone: noi18n. */
import type { AutoItem, Market } from '../../contract/page.ts';
import type { AutoBoard, BoardItem, BoardRow, BoardSide, VerdictSize } from '../../contract/server.ts';
import { itemUrl } from '../auto/index.ts';
import { askAsPage } from '../core/requests.ts';
import { poizonLinkOf } from '../market/index.ts';
import { mallOf } from './malls.ts';

const MOST_ROWS = 120;
/**
 * Cut after sorting by profit, so the least profitable fall away; the rows are cut by their place
 * in the list instead.
 */
const MOST_ITEMS = 80;
const MOST_SIZES = 12;
const MANY = 999;
const MARKETS: Market[] = ['kream', 'poizon'];

const WHY = {
  open: '사이즈별 수익 확인 전',
  none: '판매 상품 없음',
  unknown: '확인 전',
  soldOut: '수익 사이즈 품절',
  stockUnread: '재고 확인 못 함',
  poor: '수익 사이즈 없음',
};

/**
 * Only a missing mall counts as `musinsa`; an empty text stays empty. `autoBoard` relies on this
 * when it gives an empty text for an address without a mall. A mall that isn't known shows its own
 * id.
 */
const labelOf = (mall = 'musinsa') => {
  if (!mall) return '';
  return mallOf(mall)?.label ?? mall;
};

/**
 * One market that passes is enough.
 */
const passes = ({ stage2 }: AutoItem) => MARKETS.some(market => stage2?.[market]?.pass);
/** Enough of it is sold; what its sizes leave is still open. */
const isOpen = ({ status }: AutoItem) => status === 'pass1';

/**
 * The first that isn't null or undefined counts, so a price of 0 is kept.
 */
const buyOf = ({ buy, price, card }: AutoItem) => buy ?? price ?? card?.price ?? null;
const bestOf = (sizes: { net: number }[]) => {
  // Drops null and NaN. Without the check for an empty list, Math.max would give -Infinity.
  const nets = sizes.map(({ net }) => net).filter(Number.isFinite);
  return nets.length ? Math.max(...nets) : null;
};

const common = (item: AutoItem) => ({
  no: item.no,
  pf: labelOf(item.platform),
  name: item.name || item.card?.name || '',
  thumb: item.card?.thumb ?? '',
  model_no: item.model_no ?? '',
  buy: buyOf(item),
  href: itemUrl(item) ?? item.href ?? '',
});

// ---- one market of a product ----------------------------------------------------------------------------

const stockOf = ({ stock_qty, in_stock }: VerdictSize) => {
  // `sideOf` has already left out the sizes that are out of stock, so what gets here with no
  // quantity is either in stock or unknown.
  if (stock_qty === null) return in_stock === null ? '재고 확인 필요' : '수량 있음';
  return stock_qty >= MANY ? `재고 ${MANY}개 이상` : `재고 ${stock_qty}개`;
};

/**
 * Without a `size` it is cut out of the label: `KR 270 (27cm)` becomes `270`.
 */
const sizeOf = (size: VerdictSize): BoardSide['sizes'][number] => ({
  size: size.size ?? (size.label ?? '').replace(/^KR\s*/i, '').replace(/\s*\([^)]*\)$/, ''),
  sell: size.sell ?? null,
  net: size.net_margin,
  fast: size.fast === true,
  stock: stockOf(size),
});

/**
 * The order decides which reason wins: an offer that notifies needs none, unread stock comes
 * before any judgement of profit, and a pass that doesn't notify is told as sold out.
 */
const whyNot = (item: AutoItem, market: Market): string => {
  const verdict = item.stage2?.[market];
  if (!verdict) {
    if (isOpen(item)) return WHY.open;
    return item[market]?.none ? WHY.none : WHY.unknown;
  }
  if (verdict.notify) return '';
  if (verdict.stock_unread) return WHY.stockUnread;
  return verdict.pass ? WHY.soldOut : WHY.poor;
};

/**
 * Brings the differing fields of both markets into one shape. What a market doesn't have is null,
 * and a missing address is an empty text.
 */
const FIGURES: Record<Market, (item: AutoItem) => Pick<BoardSide, 'sales' | 'sales_kr' | 'low' | 'url'>> = {
  kream: ({ kream }) => ({
    sales: kream?.total_sales ?? null,
    sales_kr: null,
    low: kream?.lowest ?? kream?.instant ?? null,
    url: kream?.url ?? '',
  }),
  poizon: ({ poizon }) => ({
    sales: poizon?.sales_global ?? null,
    sales_kr: poizon?.sales_kr ?? null,
    low: poizon?.cn_price ?? null,
    url: (poizon?.spu && poizonLinkOf(poizon.spu)) || '',
  }),
};

const sideOf = (item: AutoItem, market: Market): BoardSide => {
  const verdict = item.stage2?.[market];
  // Only a plain `false` counts as sold out: a size whose stock is unknown stays in and is
  // labelled as one to check.
  const paying = verdict?.sizes.filter(({ profitable, in_stock }) => profitable && in_stock !== false) ?? [];
  return {
    ok: verdict?.notify === true,
    why: whyNot(item, market),
    ...FIGURES[market](item),
    sizes: verdict?.notify ? paying.slice(0, MOST_SIZES).map(sizeOf) : [],
  };
};

// ---- the board ------------------------------------------------------------------------------------------

const itemOf = (item: AutoItem): BoardItem => {
  const [kream, poizon] = [sideOf(item, 'kream'), sideOf(item, 'poizon')];
  // An item without a level gets no warning, just like one that is `genuine` or `ok`.
  const level = item.trust?.level;
  return {
    ...common(item),
    brand: item.brand || item.card?.brand || '',
    sale: item.price ?? item.card?.price ?? null,
    best: bestOf([...kream.sizes, ...poizon.sizes]),
    trust: level && !['genuine', 'ok'].includes(level) ? '판매자를 확인해 주세요' : '',
    kream,
    poizon,
  };
};

const rowOf = (item: AutoItem): BoardRow => {
  // Wider than in `sideOf`: sizes without profit count too, and no notify is needed. So the best
  // of a row can be negative, or be there where the item's own is null.
  const sizes = MARKETS.flatMap(market => item.stage2?.[market]?.sizes ?? []).filter(
    ({ in_stock }) => in_stock !== false,
  );
  return {
    ...common(item),
    best: bestOf(sizes.map(({ net_margin }) => ({ net: net_margin }))),
    st: item.status,
    pass: passes(item),
  };
};

export const autoBoard = async (): Promise<AutoBoard> => {
  // Asked side by side, so one refusal fails the whole board. The job and the scan may be missing,
  // hence the defaults below.
  const [job, items, scan] = await Promise.all([
    askAsPage('autoGet'),
    askAsPage('autoItems'),
    askAsPage('scanState'),
  ]);
  // Feeds both lists. The rows are its last 120, the latest in the list first; the items are
  // sorted by their best, where null counts as 0. Both work on copies, so neither disturbs the
  // other.
  const shown = items.filter(item => passes(item) || isOpen(item));
  const on = scan?.on === true;
  return {
    rows: shown.slice(-MOST_ROWS).reverse().map(rowOf),
    status: job?.status ?? 'idle',
    running: job?.running ?? false,
    stage: job?.stage ?? '',
    stop: job?.stop?.text ?? '',
    resumable: job?.resumable ?? false,
    counts: job?.counts ?? {},
    total: job?.items_len ?? 0,
    urls: (job?.urls ?? []).map(({ url, memo, status, found }, at) => ({
      url,
      memo,
      status,
      found,
      pf: labelOf(job!.url_pf[at] ?? ''),
    })),
    items: shown
      .map(itemOf)
      .sort((a, b) => (b.best ?? 0) - (a.best ?? 0))
      .slice(0, MOST_ITEMS),
    scan: { on, text: on ? '켜짐' : '꺼짐' },
  };
};
