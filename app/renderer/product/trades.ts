/** What was sold lately, size by size: a table of whatever has been read so far. */
import { soldAsText, soldIn30Days } from '../../contract/judging.ts';
import type { ItemKream, ItemPoizon, Market } from '../../contract/page.ts';
import type { KreamSizeVolume, KreamVolume } from '../../contract/server.ts';
import { bySizeAsc } from '../../contract/size-order.ts';
import { NO_SIZE, tradeSize } from '../../contract/trade-size.ts';
import { cnt, fmtNum } from '../frame/format.ts';
import { el } from '../frame/state.ts';
import { xWon } from './amounts.ts';
import { type Fold, fillFold } from './fold.ts';
import { sizeKey } from './size-key.ts';
import { sizeNote } from './size-lists.ts';
import { type Cell, xTable } from './table.ts';

/** Each part may be missing: they are read one after the other. */
export type KreamTraded = Pick<ItemKream, 'trades' | 'vol' | 'size_last'>;
export type PoizonTraded = Pick<ItemPoizon, 'trades' | 'vol' | 'size_last'>;

const MISSING: Cell = ['—', 'muted'];
const orMissing = (text?: string): Cell => (text ? [text] : ['—']);
const count = (number: number): Cell => [cnt(number), 'muted'];

/** The first of each size, and how many there are. */
function bySize<Trade>(trades: Trade[], sizeOf: (trade: Trade) => string) {
  const sizes = new Map<string, { last: Trade; listed: number }>();
  for (const trade of trades) {
    const size = sizeOf(trade).trim();
    if (!size || size === NO_SIZE) continue;
    const known = sizes.get(size);
    if (known) known.listed++;
    else sizes.set(size, { last: trade, listed: 1 });
  }
  return sizes;
}

const inOrder = (sizes: Iterable<string>) => [...new Set(sizes)].map(size => ({ size })).sort(bySizeAsc);

// ---- KREAM ------------------------------------------------------------------------------------------------

const two = (number: number) => String(number).padStart(2, '0');

/** A moment is shown in the user's own time; `2026-03-02T04:05` is a time of KREAM's and stays; so does `3일 전`. */
function timeOf(text = ''): string {
  if (/^\d{4}-\d\d-\d\dT.*(?:Z|[+-]\d\d:?\d\d)$/.test(text)) {
    const date = new Date(text);
    const day = [date.getFullYear(), two(date.getMonth() + 1), two(date.getDate())].join('.');
    return `${day} ${two(date.getHours())}:${two(date.getMinutes())}`;
  }
  const [, day, time] = /^(\d{4}-\d\d-\d\d)(?:T(\d\d:\d\d).*)?$/.exec(text) ?? [];
  return day ? [day.replaceAll('-', '.'), time].filter(Boolean).join(' ') : text;
}

const FAST = '⚡';
const priceOf = (price: number | null | undefined, isFast?: boolean): Cell => [
  `${xWon(price)}${isFast ? ` ${FAST}` : ''}`,
];

/** Of one size in 30 days. From a few trades KREAM's number can only be told roughly, or not at all. */
export function soldOnKream({ mode }: Pick<KreamVolume, 'mode'>, volume?: KreamSizeVolume): Cell {
  const sold = volume && mode !== 'none' ? soldIn30Days(volume) : 0;
  if (mode !== 'estimated' || !sold) return [cnt(sold), sold ? '' : 'muted'];
  return volume!.est_30d == null ? [`표본 ${fmtNum(sold)}건`, 'muted'] : [`약 ${fmtNum(sold)}건`];
}

export function kreamTable({ trades, vol, size_last }: KreamTraded, note = ''): HTMLElement {
  const listed = bySize(trades ?? [], ({ size }) => size);
  const isCounted = Boolean(vol && vol.mode !== 'none');
  const counted = new Map((isCounted ? vol!.sizes : []).map(row => [row.size.trim(), row]));
  const last = new Map((size_last ?? []).map(row => [row.size.trim(), row]));

  const saleOf = (size: string): Cell[] => {
    const trade = listed.get(size)?.last;
    if (trade) return [priceOf(trade.price, trade.fast), orMissing(timeOf(trade.date))];
    const volume = counted.get(size);
    if (volume?.last_at) {
      return [priceOf(volume.last_price, volume.last_fast), orMissing(timeOf(volume.last_at))];
    }
    const sale = last.get(size);
    return sale?.price ? [priceOf(sale.price, sale.fast), orMissing(timeOf(sale.when))] : [MISSING, MISSING];
  };
  const soldOf = (size: string): Cell =>
    isCounted ? [soldOnKream(vol!, counted.get(size))[0], 'muted'] : count(listed.get(size)?.listed ?? 0);
  const rows = inOrder([...listed.keys(), ...counted.keys(), ...last.keys()].filter(Boolean)).map(
    ({ size }): Cell[] => [[size], ...saleOf(size), soldOf(size)],
  );
  const table = xTable(
    ['사이즈', '최근 체결가', '체결 시각', isCounted ? '30일 거래' : '최근 목록'],
    rows,
    note,
  );
  if (rows.some(([, price]) => price![0].includes(FAST)))
    table.append(el('p', 'note', '⚡ 빠른배송으로 팔린 거래'));
  return table;
}

// ---- POIZON -----------------------------------------------------------------------------------------------

const KOREA = '한국';

/** Its lists write the same size as `230` and as `230(EU 36.5)`: what no other row is called counts by its key. */
function findSize<Row extends { size: string }>(rows: Row[]) {
  const named = new Map(rows.map(row => [row.size, row]));
  const alike = Map.groupBy(rows, ({ size }) => sizeKey(size));
  return (size: string): Row | undefined => {
    const [row, another] = alike.get(sizeKey(size)) ?? [];
    return named.get(size) ?? (another ? undefined : row);
  };
}

export function poizonTable({ trades, vol, size_last }: PoizonTraded, note = ''): HTMLElement {
  const sales = vol?.mode === 'sku' ? vol.sizes : null;
  const salesOf = findSize(sales ?? []);
  const soldOf = (size: string): Cell => {
    const text = soldAsText(salesOf(size)?.global_text);
    return [`${text}건`, text === '0' ? 'muted' : 'volume'];
  };
  const listed = bySize(trades ?? [], tradeSize);
  const last = new Map((size_last ?? []).map(row => [row.size, row]));

  const rowOf = (size: string): Cell[] => {
    const sale = last.get(size);
    if (sale) {
      const price: Cell = sale.price ? [xWon(sale.price)] : ['거래 없음', 'muted'];
      return [[size], price, orMissing(sale.market), orMissing(sale.time)];
    }
    const trade = last.size ? null : listed.get(size)?.last;
    if (!trade) return [[size], MISSING, ['—'], ['—']];
    const market = trade.market || (trade.detail.startsWith(KOREA) ? KOREA : '');
    return [[size], [xWon(trade.price)], orMissing(market), orMissing(trade.time)];
  };
  const known = [...(last.size ? last : listed).keys()];
  const joined = new Set(known.map(salesOf));
  const others = known.length && !last.size ? [] : (sales ?? []).filter(row => !joined.has(row));
  const sizes = [...known, ...others.map(({ size }) => size)];
  const hasCount = sales || !last.size;
  const rows = inOrder(sizes).map(({ size }) => [
    ...rowOf(size),
    ...(hasCount ? [sales ? soldOf(size) : count(listed.get(size)!.listed)] : []),
  ]);
  const counts = hasCount ? [sales ? '30일 판매' : '최근 목록'] : [];
  return xTable(['사이즈', '최근 거래가', '판매 시장', '거래 일시', ...counts], rows, note);
}

// ---- under its row ----------------------------------------------------------------------------------------

const NONE = { kream: '최근 체결 거래가 없어요.', poizon: '최근 거래 내역이 없어요.' };

interface Traded {
  kream: KreamTraded;
  poizon: PoizonTraded;
}
const TABLES: { [M in Market]: (data: Traded[M], note?: string) => HTMLElement } = {
  kream: kreamTable,
  poizon: poizonTable,
};

/** Nothing unfolds while nothing was read. The number of trades opens the table, too. */
export function fillTrades<M extends Market>(
  fold: Fold,
  counter: HTMLButtonElement,
  market: M,
  data: Traded[M] | null,
  canRead: boolean,
): void {
  const { trades, vol, size_last }: KreamTraded | PoizonTraded = data ?? {};
  const isRead = trades !== undefined || (vol?.mode === 'sku' && vol.sizes.length > 0);
  const isEmpty = !trades?.length && !vol?.sizes.length && !size_last?.length;
  const content = () => (isEmpty ? sizeNote(NONE[market]) : TABLES[market](data!));
  fillFold(fold, isRead ? [content()] : []);
  fold.button.disabled = counter.disabled = !isRead && !canRead;
}
