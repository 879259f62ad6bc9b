/** All that is known of each size of a product, side by side. */
import { soldAsText } from '../../../contract/judging.ts';
import type { AutoItem } from '../../../contract/page.ts';
import { bySizeAsc } from '../../../contract/size-order.ts';
import { cellsOf, putHead, withRules } from '../../frame/columns.ts';
import { fmtNum, won } from '../../frame/format.ts';
import { el } from '../../frame/state.ts';
import { stockText, xWon } from '../../product/amounts.ts';
import { sizeKey } from '../../product/size-key.ts';
import { type Cell, cellOf } from '../../product/table.ts';
import { soldOnKream as soldBySize } from '../../product/trades.ts';
import { type Detail, failureOf, isBeingRead, isRead, now, read } from './details.ts';
import { isBusy } from './job.ts';
import { bareSize, isSoldOn, lacksNet, MARKETS, netBySize, netNote, netRows } from './net.ts';
import { askOf, instantPrices, soldOnKream, soldText } from './size-tables.ts';

// ---- what has to be read ----------------------------------------------------------------------------------

const NAMES: Partial<Record<Detail, string>> = {
  low: 'KREAM 사이즈별 가격',
  cn: 'POIZON 사이즈별 노출가',
  stock: '사이즈별 재고',
  vol: '사이즈별 30일 거래량',
  net: '사이즈별 순수익',
};
const FAILED: Partial<Record<Detail, string>> = {
  low: 'KREAM 사이즈별 가격을 읽지 못했어요.',
  cn: 'POIZON 사이즈별 노출가를 읽지 못했어요.',
  stock: '사이즈별 재고를 읽지 못했어요.',
  vol: '사이즈별 30일 거래량을 읽지 못했어요.',
  net: '순수익을 계산하지 못했어요.',
};
/**
 * The keys of NAMES decide what is looked at, and their order is that of the messages. Something
 * added there also needs an entry in FAILED and NEEDS and a place in STEPS, or it is never read.
 */
const WHAT = Object.keys(NAMES) as Detail[];

/**
 * Tells from the item alone whether something is still lacking; readSummary also leaves out what
 * isRead already knows.
 */
const NEEDS: Partial<Record<Detail, (item: AutoItem) => boolean>> = {
  low: item => isSoldOn(item, 'kream') && !item.kream!.delivery_sizes,
  cn: item => {
    if (!isSoldOn(item, 'poizon')) return false;
    const { cn_sizes, size_sales, spu, bid_closed } = item.poizon!;
    // Both lists must be there for nothing to be lacking. If one is missing, it is read when there
    // is an spu or when bidding is not closed; closed bidding without an spu leaves nothing to ask
    // for.
    return !(cn_sizes && size_sales) && (Boolean(spu) || !bid_closed);
  },
  stock: ({ stock }) => !stock,
  // KREAM lacks volumes whenever vol is absent. POIZON's are asked for only once size_sales is
  // there, which is why cn has to come in an earlier step.
  vol: item =>
    (isSoldOn(item, 'kream') && !item.kream!.vol) ||
    (isSoldOn(item, 'poizon') && Boolean(item.poizon!.size_sales) && !item.poizon!.vol),
  net: item => MARKETS.some(market => lacksNet(item, market)),
};

/** Volumes and margins are counted from what the others bring. */
const STEPS: Detail[][] = [['low', 'cn', 'stock'], ['vol'], ['net']];

/**
 * Goes through STEPS one after the other and reads what is lacking within a step side by side. It
 * ends early when the product is gone or the view is closed.
 */
export async function readSummary(no: string, changed: () => void, isOpen: () => boolean): Promise<void> {
  for (const step of STEPS) {
    // Fetched anew for each step, since NEEDS must see what the step before has brought.
    const item = now(no);
    if (!item || !isOpen()) return;
    const needs = step.filter(what => NEEDS[what]!(item) && !isRead(item, what));
    await Promise.all(
      needs.map(async what => {
        const answer = read(item, what, FAILED[what]!, isOpen);
        // Called twice: once when the reading has begun, so that the view can say so, and again
        // when the answer is in.
        changed();
        await answer;
        changed();
      }),
    );
  }
}

// ---- the table --------------------------------------------------------------------------------------------

const MISSING: Cell = ['—', 'muted'];
const READING: Cell = ['읽는 중…', 'muted'];
/**
 * For a value that is not there: says that it is being read while that is so, and otherwise shows
 * a dash.
 */
const waiting = (item: AutoItem, what: Detail) => (isBeingRead(item, what) ? READING : MISSING);

/** By their keys: malls and markets write the same size in other ways. */
const bySize = <Row extends { size: string }>(rows: Row[] | null | undefined) =>
  new Map((rows ?? []).map(row => [sizeKey(bareSize(row.size)), row]));

/** The row above and the panel beside it show the lowest price of all. */
const ASKS = '여기 최저가는 빠른배송 가격이에요(없으면 일반배송). 더 싼 95점·해외배송은 수익 계산에서 빼요.';

/**
 * Builds the whole part anew from the item's present state and keeps nothing itself, so a caller
 * can replace it after each change.
 */
export function summaryTable(item: AutoItem): HTMLElement {
  const part = el('div', 'size-table');
  part.append(totals(item));
  const rows = rowsOf(item);
  const reading = WHAT.filter(what => isBeingRead(item, what)).map(what => NAMES[what]!);
  // Rows appear as soon as one source knows a size. The notes about reading are for the time
  // before that.
  if (rows.length) part.append(tableOf(rows));
  else if (reading.length || isBusy()) part.append(el('p', 'note', '사이즈별 값을 읽는 중이에요…'));
  else part.append(el('p', 'note', '사이즈 정보 없음'));

  if (reading.length) part.append(el('p', 'msg run', `${reading.join(' · ')} 조회 중…`));
  const failures = WHAT.map(what => failureOf(item, what)).filter(Boolean);
  if (failures.length) part.append(el('p', 'msg warn', failures.join(' ')));
  const counted = MARKETS.find(market => netRows(item, market).length);
  if (item.kream?.delivery_sizes?.length) part.append(el('p', 'note', ASKS));
  if (counted) part.append(el('p', 'note', netNote(item, counted)));
  return part;
}

/**
 * Modes of vol other than exact and estimated add no figure for 30 days. A product sold on neither
 * market leaves the line empty.
 */
function totals(item: AutoItem): HTMLElement {
  const line = el('p', 'totals');
  if (isSoldOn(item, 'kream')) {
    const { vol } = item.kream!;
    const total = [`KREAM 총 거래 ${soldOnKream(item)}`];
    if (vol?.mode === 'exact') total.push(`최근 30일 ${fmtNum(vol.total_30d)}건`);
    if (vol?.mode === 'estimated') total.push(`최근 30일 약 ${fmtNum(vol.total_30d)}건`);
    line.append(el('span', '', total.join(' · ')));
  }
  if (isSoldOn(item, 'poizon')) {
    const { sales_global, sales_global_text, sales_kr, sales_kr_text } = item.poizon!;
    const total = [
      `POIZON 최근 30일 전체 ${soldText(sales_global_text, sales_global)}`,
      `한국(현지) 판매자 ${soldText(sales_kr_text, sales_kr)}`,
    ];
    line.append(el('span', '', total.join(' · ')));
  }
  return line;
}

type Name =
  ('size' | 'stock' | 'ask' | 'bid' | 'traded' | 'kreamNet') | ('shown' | 'global' | 'korean' | 'poizonNet');
interface SizeRow extends Record<Name, Cell> {
  isSold: boolean;
}

/**
 * Brings seven lists together under normalised size keys and makes one row per key. Cells whose
 * source is not there yet get a placeholder, so the table can be painted while reading goes on.
 */
function rowsOf(item: AutoItem): SizeRow[] {
  const { stock, kream, poizon } = item;
  // Despite the name, sizes that are sold out are in it too, with a quantity of 0.
  const left = bySize(stock);
  const offers = bySize(kream?.delivery_sizes);
  // Without a login KREAM doesn't tell the ways of delivery.
  const asks = bySize(kream?.lowest_sizes);
  const bids = bySize(instantPrices(item));
  const sold = bySize(kream?.vol?.sizes);
  const shown = bySize(poizon?.cn_sizes);
  const volumes = bySize(poizon?.vol?.mode === 'sku' ? poizon.vol.sizes : []);
  // Taken apart by position, so KREAM must stand before POIZON in MARKETS.
  const [kreamNet, poizonNet] = MARKETS.map(market => netBySize(item, market));

  const labels = new Map<string, string>();
  // The order decides the wording: the first list that knows a key names the size, so the mall's
  // own spelling comes before those of the markets.
  for (const rows of [left, offers, asks, bids, sold, shown, volumes]) {
    for (const [key, { size }] of rows) if (!labels.has(key)) labels.set(key, bareSize(size));
  }
  const sizes = [...labels].map(([key, size]) => ({ key, size })).sort(bySizeAsc);

  // isThere says whether the source was read at all. If it was, a missing price is final and
  // muted; if not, the cell waits for what.
  const money = (price: number | null | undefined, isThere: boolean, what: Detail): Cell =>
    isThere ? [xWon(price), price ? '' : 'muted'] : waiting(item, what);
  const tradedOf = (key: string): Cell => {
    const { vol } = kream ?? {};
    // Without volumes the cell waits. With them, a size that has no entry is passed on as
    // undefined, and the text is left to soldBySize.
    if (!vol) return waiting(item, 'vol');
    return soldBySize(vol, sold.get(key));
  };
  const volumeOf = (key: string, of: 'global_text' | 'kr_text'): Cell => {
    // Volumes that are not kept by size can't fill this column. Once size_sales is there the dash
    // is final; before that the cell still waits for cn.
    if (poizon?.vol?.mode !== 'sku') return poizon?.size_sales ? MISSING : waiting(item, 'cn');
    const text = soldAsText(volumes.get(key)?.[of]);
    return [`${text}건`, text === '0' ? 'muted' : ''];
  };
  // The net functions are asked with the size as that market spells it. Where the market doesn't
  // list the size, the common label has to do.
  const labelIn = (rows: Map<string, { size: string }>, key: string, size: string) =>
    rows.get(key)?.size ?? size;

  return sizes
    .filter(({ key }) => !left.size || left.has(key))
    .map(({ key, size }): SizeRow => {
      // An offer decides the lowest price even if it has neither a fast nor a normal price;
      // lowest_sizes is used only for sizes without an offer.
      const offer = offers.get(key);
      const price = shown.get(key)?.price;
      // Only a quantity of exactly 0 counts as sold out. An unknown quantity, or a size missing
      // from the stock, does not.
      const isSold = left.get(key)?.qty === 0;
      return {
        isSold,
        size: [size, isSold ? 'size sold' : 'size'],
        stock: stock ? [stockText(left.get(key)), isSold ? 'muted' : ''] : waiting(item, 'stock'),
        ask: money(
          offer ? askOf(offer) : asks.get(key)?.price,
          Boolean(kream?.delivery_sizes ?? kream?.lowest_sizes),
          'low',
        ),
        bid: money(bids.get(key)?.price, Boolean(kream?.instant_sizes ?? kream?.delivery_sizes), 'low'),
        traded: tradedOf(key),
        kreamNet: kreamNet!(labelIn(offers, key, size)),
        shown: poizon?.cn_sizes ? (price ? [won(price)] : ['노출가 없음', 'muted']) : waiting(item, 'cn'),
        global: volumeOf(key, 'global_text'),
        korean: volumeOf(key, 'kr_text'),
        poizonNet: poizonNet!(labelIn(shown, key, size)),
      };
    });
}

/**
 * Ties a heading to a field of SizeRow by name, so the order of the columns is free of the order
 * in which rowsOf fills them.
 */
const column = (name: Name, heading: string, group = '') => ({
  group,
  heading,
  look: 'n',
  cell: (row: SizeRow) => cellOf(row[name]),
});
/**
 * The group is the market's name over its columns, which have to stand next to each other; the
 * first two columns belong to none.
 */
const COLUMNS = withRules([
  column('size', '사이즈'),
  column('stock', '매입처 재고'),
  column('ask', '최저가', 'KREAM'),
  column('bid', '즉시판매가', 'KREAM'),
  column('traded', '30일 거래', 'KREAM'),
  column('kreamNet', '순수익', 'KREAM'),
  column('shown', '중국 노출가', 'POIZON'),
  column('global', '30일 글로벌', 'POIZON'),
  column('korean', '30일 한국', 'POIZON'),
  column('poizonNet', '순수익', 'POIZON'),
]);

function tableOf(rows: SizeRow[]): HTMLTableElement {
  const table = el('table', 'tbl dense low');
  putHead(table, COLUMNS);
  const body = table.createTBody();
  for (const row of rows) {
    const line = body.insertRow();
    // Marks the whole line, in addition to the muted look that rowsOf gives the stock cell.
    line.classList.toggle('sold', row.isSold);
    line.append(...cellsOf(COLUMNS, row));
  }
  return table;
}
