/** What stands behind a figure of a product's row, size by size. */
import type { AutoItem, SizeOffers } from '../../../contract/page.ts';
import { bySizeAsc } from '../../../contract/size-order.ts';
import { cnt, won } from '../../frame/format.ts';
import { el } from '../../frame/state.ts';
import { stockText, xWon } from '../../product/amounts.ts';
import { type Cell, xTable } from '../../product/table.ts';
import { kreamTable, poizonTable } from '../../product/trades.ts';
import { failureOf } from './details.ts';
import { buyPrice, MARKETS, netBySize, netNote, netRows } from './net.ts';

const NOT_SHOWN: Cell = ['노출가 없음', 'muted'];
/**
 * Sorts a copy, since sort works in place and would reorder the item's own arrays. Null or
 * undefined gives an empty list.
 */
const sorted = <Row extends { size: string }>(rows: Row[] | null | undefined) =>
  [...(rows ?? [])].sort(bySizeAsc);
/**
 * The look 'use' marks the figure that the notes under the tables call bold.
 */
const used = (price: number | null, isUsed: boolean): Cell => [xWon(price), isUsed ? 'use' : ''];

/** Which price of KREAM counts. */
export const askOf = ({ fast, normal }: SizeOffers) => fast || normal;

/**
 * The item must have its KREAM part. An empty delivery_sizes still counts as told and leads to the
 * full table; the short one needs delivery_sizes to be absent and lowest_sizes to have rows.
 */
export function lowTable(item: AutoItem): HTMLElement {
  const { delivery_sizes, lowest_sizes } = item.kream!;
  // Without a login KREAM doesn't tell the ways of delivery.
  if (!delivery_sizes && lowest_sizes?.length) {
    return xTable(
      ['사이즈', '최저가'],
      sorted(lowest_sizes).map(({ size, price }) => [[size], [xWon(price)]]),
    );
  }
  const netOf = netBySize(item, 'kream');
  // The same choice as in askOf, shown cell by cell. With fast 130,000 and normal 120,000 the fast
  // price is marked although it is dearer; with no fast price, or 0, the normal one is marked and
  // named as the basis. The other two prices stay muted.
  const rows = sorted(delivery_sizes).map(({ size, fast, f95, normal, overseas }): Cell[] => [
    [size],
    used(fast, Boolean(fast)),
    [xWon(f95), 'muted'],
    used(normal, !fast && Boolean(normal)),
    [xWon(overseas), 'muted'],
    [fast ? '빠른배송' : normal ? '일반배송' : '—'],
    netOf(size),
  ]);
  const note =
    '굵은 글자가 수익 계산에 쓰는 가격이에요(빠른배송 → 없으면 일반배송). 95점·해외배송은 참고용이라 계산에서 빼요.';
  return xTable(
    ['사이즈', '빠른배송', '빠른배송 95점', '일반배송', '해외배송', '수익 기준', '순수익'],
    rows,
    `${note} ${netNote(item, 'kream', failureOf(item, 'net'))}`,
  );
}

/**
 * A list of instant prices wins even when it is empty. Otherwise the bids of the delivery sizes
 * serve, and sizes whose bid is 0 or absent drop out.
 */
export function instantPrices({ kream }: AutoItem): { size: string; price: number }[] {
  if (kream?.instant_sizes) return kream.instant_sizes;
  return (kream?.delivery_sizes ?? []).flatMap(({ size, bid }) => (bid ? { size, price: bid } : []));
}

export function instantTable(item: AutoItem): HTMLElement {
  const prices = sorted(instantPrices(item));
  // Without prices this is -Infinity, which does no harm as there are no rows to compare. Sizes
  // that share the highest price are all marked.
  const highest = Math.max(...prices.map(({ price }) => price));
  return xTable(
    ['사이즈', '즉시판매가(구매 입찰 최고가)'],
    prices.map(({ size, price }) => [[size], used(price, price === highest)]),
    '굵은 글자가 가장 비싸게 바로 팔 수 있는 사이즈예요.',
  );
}

export function stockTable(item: AutoItem): HTMLElement {
  const cost = buyPrice(item);
  // The column for the buy price appears only when the cost is known and at least one size costs
  // extra; otherwise it would repeat one figure in all rows.
  const hasExtra = cost !== null && (item.stock ?? []).some(({ add }) => add);
  const nets = MARKETS.map(market => netBySize(item, market));
  // Runs only under hasExtra, so cost is not null here. A cost of 50,000 with 3,000 extra shows
  // the sum 53,000 and the extra in brackets; a size without extra shows the plain cost.
  const costCell = (add = 0): Cell => [
    add ? `${won(cost! + add)} (+${won(add)})` : won(cost),
    add ? 'use' : '',
  ];
  // The cells must keep the order of heads below, including the optional buy price and the order
  // of MARKETS.
  const rows = sorted(item.stock).map((row): Cell[] => [
    [row.size],
    [stockText(row), row.qty === 0 ? 'muted' : ''],
    ...(hasExtra ? [costCell(row.add)] : []),
    ...nets.map(netOf => netOf(row.size)),
  ]);
  // One note is enough, so the first market that has counted rows supplies it. With none the entry
  // is undefined and is filtered out before joining.
  const counted = MARKETS.find(market => netRows(item, market).length);
  const notes = [
    '재고 0 은 품절이에요.',
    hasExtra && '매입가 = 예상할인가 + 그 사이즈 옵션 추가 금액.',
    counted && netNote(item, counted),
  ];
  const heads = ['사이즈', '재고 수량', ...(hasExtra ? ['매입가'] : []), 'KREAM 순수익', 'POIZON 순수익'];
  return xTable(heads, rows, notes.filter(Boolean).join(' '));
}

/**
 * A price of 0 or none reads as not shown, yet the net cell is still asked for that size.
 */
export function shownTable(item: AutoItem): HTMLElement {
  const netOf = netBySize(item, 'poizon');
  return xTable(
    ['사이즈', '내 입찰가(중국 노출 보장)', '순수익'],
    sorted(item.poizon?.cn_sizes).map(({ size, price }) => [
      [size],
      price ? [won(price)] : NOT_SHOWN,
      netOf(size),
    ]),
    ['POIZON 판매 수수료를 뺀 값이에요.', netNote(item, 'poizon', failureOf(item, 'net'))].join(' '),
  );
}

// ---- trades -----------------------------------------------------------------------------------------------

export const soldOnKream = ({ kream }: AutoItem) =>
  kream?.total_sales == null ? '—' : cnt(kream.total_sales);

/** The market's own text, such as `1,000+`, says more than its number. */
export const soldText = (text = '', count?: number | null) =>
  text ? `${text.replace(/건$/, '')}건` : count == null ? '—' : cnt(count);

/**
 * The item must have its KREAM part. Either trades or volumes suffice for a table; with trades
 * alone the heading says that the volumes are still being read.
 */
export function kreamTrades(item: AutoItem): HTMLElement {
  const { trades, vol, size_last } = item.kream!;
  if (!trades?.length && !vol?.sizes.length) {
    return el('p', 'note', 'KREAM 상품 화면에 최근 체결 거래가 없어요.');
  }
  const what = vol
    ? '사이즈별 최근 체결가와 최근 30일 거래 건수예요.'
    : '사이즈별 최근 체결가예요(30일 거래 건수는 읽는 중).';
  return kreamTable({ trades: trades ?? [], vol, size_last }, `${what} 총 거래량 ${soldOnKream(item)}.`);
}

/**
 * Volumes count as content only in mode sku. The last trade of each size is described in
 * preference to the list of recent trades, though both are handed to the table.
 */
export function poizonTrades({ poizon }: AutoItem): HTMLElement {
  const { trades, vol, size_last, sales_global, sales_global_text } = poizon!;
  if (!trades?.length && !size_last?.length && !(vol?.mode === 'sku' && vol.sizes.length)) {
    return el('p', 'note', 'POIZON 상세 창에 최근 거래 내역이 없어요.');
  }
  const what = size_last?.length
    ? 'POIZON 사이즈마다 마지막 거래와 최근 30일 판매(글로벌)예요.'
    : `POIZON 판매자센터 상품 상세 창(전체 시장)에 보이는 최근 거래 ${cnt(trades?.length ?? 0)}이에요.`;
  const total = `최근 30일 글로벌 판매량 ${soldText(sales_global_text, sales_global)}.`;
  return poizonTable({ trades: trades ?? [], vol, size_last }, [what, total].join(' '));
}
