/** The sales one by one, by day or by month, and what they come to. */
import { change } from '../../../contract/change.ts';
import type { SaleRow } from '../../../contract/page.ts';
import { makeRoom } from '../../frame/amount-room.ts';
import { type CashCell, ebCash } from '../../frame/cash-table.ts';
import {
  type Column,
  cellsOf,
  type FixedColumn,
  putHead,
  putWidths,
  withRules,
} from '../../frame/columns.ts';
import { asOf, cnt, dash, fmtNum, spanText, won } from '../../frame/format.ts';
import { type LongTable, longTable } from '../../frame/long-table.ts';
import { showMsg } from '../../frame/messages.ts';
import { $, el } from '../../frame/state.ts';
import { pictureCell } from '../../product/listing.ts';
import { KSL } from './state.ts';

/**
 * bindTable fills this in, so it has to run before the first paintKsl, which calls table.show.
 */
let table: LongTable;
/** It says whether the sums are those of days or of months. */
let period: HTMLElement;

/**
 * Builds both heads once. The row maker looks up KSL.rows at the moment a row is drawn, so a query
 * may replace the whole array without binding again. The first heading of the period table is kept
 * because paintKslPer rewrites its text.
 */
export function bindTable(): void {
  const sales = $('kslRows').closest('table')!;
  putHead(sales, COLUMNS);
  putWidths(sales, COLUMNS);
  period = putHead($('kslPerRows').closest('table')!, PERIOD_COLUMNS)[0]!;
  table = longTable($('kslRows'), at => makeRow(KSL.rows[at]!, at));
}

// ---- one by one ---------------------------------------------------------------------------------------------

const PARTIAL = '상세를 읽지 못한 줄이에요. 다시 조회하면 다시 읽어요.';

/**
 * A missing amount and an amount of 0 are kept apart: null goes to dash as it is, and the minus
 * look needs a real number below zero, so -3500 gets it while 0 and null don't.
 */
const amountCell = (amount: number | null) =>
  el('td', amount !== null && amount < 0 ? 'minus' : '', dash(amount, fmtNum));
const textCell = (text: string) => {
  const cell = el('td', 'noi18n', dash(text));
  cell.title = text;
  return cell;
};

/**
 * The tick is read from KSL.chk each time the cell is built, so a row that is drawn again keeps
 * its state. No listener is put on here; makeRow leaves the key on the row, which tells whose tick
 * it is.
 */
function tickCell({ key, name, id }: SaleRow): HTMLElement {
  const [cell, tick] = [el('td'), el('input')];
  change(tick, { type: 'checkbox', checked: KSL.chk.has(key), ariaLabel: name || id });
  cell.append(tick);
  return cell;
}

function kindCell({ kind, seller }: SaleRow): HTMLElement {
  const cell = el('td', '', kind === 'storage' ? '보관' : '일반');
  if (seller) cell.append('·', el('span', '', '입점'));
  return cell;
}

const GOODS = { group: '상품 정보' };
const SALE = { group: '판매 · 정산' };
/**
 * The amount columns share one width that can be widened from outside through --more: unset it
 * stays at 68px, with 12px it becomes 80px.
 */
const WON = { ...SALE, look: 'n', width: 'calc(68px + var(--more, 0px))' };
const ORDER = { group: '주문 · 배송' };

/**
 * Head, widths and body cells are all made from this one list, so moving or adding an entry here
 * changes the three together.
 */
const COLUMNS = withRules<FixedColumn<(sale: SaleRow, at: number) => HTMLElement>>([
  { group: '', heading: '순번', look: 'n', width: '34px', cell: (_, at) => el('td', '', at + 1) },
  {
    group: '',
    heading: '',
    look: 'c',
    width: '28px',
    cell: tickCell,
    all: { id: 'kslAll', ariaLabel: '모두 선택' },
  },
  { ...GOODS, heading: '분류', width: 'var(--kind)', follows: true, cell: kindCell },
  { ...GOODS, heading: '이미지', look: 'c', width: '38px', cell: pictureCell },
  { ...GOODS, heading: '모델번호', width: '98px', cell: ({ model }) => textCell(model) },
  { ...GOODS, heading: '상품명', width: '98px', grows: true, cell: ({ name }) => textCell(name) },
  { ...GOODS, heading: '옵션', width: '50px', cell: ({ size }) => textCell(size) },
  { ...WON, heading: '판매가', cell: ({ price }) => amountCell(price) },
  { ...WON, heading: '수수료', cell: ({ fee }) => amountCell(fee) },
  { ...WON, heading: '정산금액', cell: ({ settle }) => amountCell(settle) },
  { ...SALE, heading: '판매일', width: '78px', cell: ({ saleAt }) => textCell(saleAt) },
  { ...SALE, heading: '정산일', width: '78px', cell: ({ settleAt }) => textCell(settleAt) },
  { ...ORDER, heading: '주문번호 / 보관번호', width: '112px', cell: ({ id }) => textCell(id) },
  { ...ORDER, heading: '택배사', width: '68px', cell: ({ courier }) => textCell(courier) },
  { ...ORDER, heading: '송장번호', width: '98px', cell: ({ invoice }) => textCell(invoice) },
  { ...ORDER, heading: '상태', width: '56px', cell: ({ status }) => el('td', '', status) },
]);

function makeRow(sale: SaleRow, at: number): HTMLTableRowElement {
  const row = el('tr', sale.partial ? 'partial' : '');
  row.dataset.key = sale.key;
  if (sale.partial) row.title = PARTIAL;
  row.append(...cellsOf(COLUMNS, sale, at));
  return row;
}

// ---- sums ---------------------------------------------------------------------------------------------------

interface Sums {
  /**
   * The names normal and storage have to match the values of a sale's kind, because sumsOf uses
   * the kind as the key to count under.
   */
  all: number;
  normal: number;
  storage: number;
  price: number;
  fee: number;
  settle: number;
}
/**
 * A starting point that must stay at zero. sumsOf copies it first; adding to it directly would
 * carry the sums of one group into the next.
 */
const NONE: Sums = { all: 0, normal: 0, storage: 0, price: 0, fee: 0, settle: 0 };

/**
 * A missing amount adds 0, yet its sale is still counted. Two normal sales with prices 100000 and
 * null give all 2, normal 2, storage 0 and price 100000.
 */
const sumsOf = (rows: SaleRow[]): Sums => {
  const sums = { ...NONE };
  for (const { kind, price, fee, settle } of rows) {
    sums.all += 1;
    sums[kind] += 1;
    sums.price += price ?? 0;
    sums.fee += fee ?? 0;
    sums.settle += settle ?? 0;
  }
  return sums;
};

/**
 * Without rows the box is hidden and its old cells are left in it, which doesn't show, since the
 * next paint with rows fills it anew.
 */
function paintCash(): void {
  $('kslCash').hidden = KSL.rows.length === 0;
  if (!KSL.rows.length) return;
  const { all, normal, storage, price, fee, settle } = sumsOf(KSL.rows);
  const cells: CashCell[] = [
    { group: '건수', label: '전체', value: cnt(all), mark: 'main' },
    { group: '건수', label: '일반 판매', value: cnt(normal) },
    { group: '건수', label: '보관 판매', value: cnt(storage) },
    { group: '합계', label: '판매가', value: won(price), mark: 'main' },
    { group: '합계', label: '수수료', value: won(fee), ...(fee < 0 && { mark: 'minus' }) },
    { group: '합계', label: '정산금액', value: won(settle), mark: 'total' },
  ];
  ebCash($('kslCash'), cells);
}

// ---- by day and by month ------------------------------------------------------------------------------------

const PERIOD_COLUMNS: Column<(sums: Sums, period: string) => HTMLElement>[] = [
  { heading: '정산일', cell: (_, period) => el('td', 'noi18n', period) },
  { heading: '전체', look: 'n', cell: ({ all }) => el('td', '', cnt(all)) },
  { heading: '일반 판매', look: 'n', cell: ({ normal }) => el('td', '', cnt(normal)) },
  { heading: '보관 판매', look: 'n', cell: ({ storage }) => el('td', '', cnt(storage)) },
  { heading: '판매가', look: 'n', cell: ({ price }) => amountCell(price) },
  { heading: '수수료', look: 'n', cell: ({ fee }) => amountCell(fee) },
  { heading: '정산금액', look: 'n', cell: ({ settle }) => amountCell(settle) },
];

/**
 * Sets the pressed tab and shows one of the two tables. For single sales it stops there, because
 * paintKsl feeds that table itself; for days and months it groups the rows and builds every line
 * anew.
 */
function paintKslPer(): void {
  const { view, rows, lastQ } = KSL;
  for (const tab of $('kslViews').querySelectorAll('button')) {
    tab.ariaPressed = String(tab.dataset.view === view);
  }
  $('kslItems').hidden = view !== 'item';
  $('kslPeriods').hidden = view === 'item';
  if (view === 'item') return;
  period.textContent = view === 'day' ? '정산일' : '정산 월';
  if (view === 'month' && lastQ) {
    // The month is cut from the front of the day: 2025-03-14 becomes 2025-03. The message speaks
    // of the range that was queried, not of the months that have payouts.
    const [from, to] = lastQ.map(day => day.slice(0, 7)) as [string, string];
    showMsg('kslMsg', `월별: ${from} ~ ${to} (총 ${spanText(from, to)}, 정산일 기준)`, 'ok');
  }
  // Ten characters keep year, month and day, seven keep year and month, so the same grouping
  // serves both views.
  const length = view === 'day' ? 10 : 7;
  // Sales without a payout day belong to no period and are left out, so these lines can add up to
  // less than the sums of paintCash, which count every row.
  const groups = Object.groupBy(
    rows.filter(({ settleAt }) => settleAt),
    ({ settleAt }) => settleAt.slice(0, length),
  );
  // The arguments of the compare are swapped to put the newest period on top. Comparing as text is
  // enough because the year comes first and the parts have fixed lengths.
  const lines = Object.entries(groups)
    .sort(([one], [other]) => other.localeCompare(one))
    .map(([period, sales]) => {
      const row = el('tr');
      row.append(...cellsOf(PERIOD_COLUMNS, sumsOf(sales!), period));
      return row;
    });
  if (!lines.length) {
    const [row, cell] = [el('tr'), el('td', 'muted', '이 기간에 정산된 판매가 없어요.')];
    cell.colSpan = PERIOD_COLUMNS.length;
    row.append(cell);
    lines.push(row);
  }
  $('kslPerRows').replaceChildren(...lines);
}

// ---- all ----------------------------------------------------------------------------------------------------

export function paintTicks(): void {
  // Comparing the sizes is enough only while KSL.chk holds no key from outside the rows, which
  // paintKsl sees to before it calls this. With no rows the box stays unticked, although 0 equals
  // 0.
  const all = $<HTMLInputElement>('kslAll');
  all.checked = KSL.rows.length > 0 && KSL.chk.size === KSL.rows.length;
}

/**
 * Paints the whole screen from KSL and is to be called after its rows, view or gap have changed.
 * Ticks are cleaned first, as paintTicks relies on it.
 */
export function paintKsl(): void {
  const { rows, chk } = KSL;
  const keys = new Set(rows.map(({ key }) => key));
  // Ticks of sales that are no longer among the rows go. Deleting from a Set while walking through
  // it is allowed and skips nothing.
  for (const key of chk) if (!keys.has(key)) chk.delete(key);
  $('kslCard').hidden = rows.length === 0;
  for (const id of ['kslXlsx', 'kslReceipt']) $<HTMLButtonElement>(id).disabled = rows.length === 0;
  // The time shows once there are rows or a query has been answered, even one that found nothing;
  // before that the foot stays empty.
  $('kslFoot').textContent = rows.length || KSL.queried ? asOf(Date.now()) : '';
  showMsg('kslGap', KSL.gap, 'warn');
  paintCash();
  paintTicks();
  paintKslPer();
  makeRoom($('kslRows'), rows, ({ price, fee, settle }) => [price, fee, settle]);
  // Just the number of rows is handed over; the rows themselves are fetched through the callback
  // given in bindTable.
  table.show(rows.length);
}
