/** The sales one by one, by day or by month, and what they come to. */
import { change } from '../../../contract/change.ts';
import type { SaleRow } from '../../../contract/page.ts';
import { makeRoom } from '../../frame/amount-room.ts';
import { type CashCell, ebCash } from '../../frame/cash-table.ts';
import { asOf, cnt, dash, fmtNum, spanText, won } from '../../frame/format.ts';
import { type LongTable, longTable } from '../../frame/long-table.ts';
import { showMsg } from '../../frame/messages.ts';
import { $, el } from '../../frame/state.ts';
import { KSL } from './state.ts';

let table: LongTable;
export function bindTable(): void {
  table = longTable($('kslRows'), at => makeRow(KSL.rows[at]!, at));
}

const PARTIAL = '상세를 읽지 못한 줄이에요. 다시 조회하면 다시 읽어요.';

const kslWon = (amount: number | null) => dash(amount, fmtNum);
const amountCell = (amount: number | null, kind = '') =>
  el('td', `n ${amount !== null && amount < 0 ? 'minus' : ''} ${kind}`.trim(), kslWon(amount));
const textCell = (text: string, kind = '') => {
  const cell = el('td', `noi18n ${kind}`.trim(), dash(text));
  cell.title = text;
  return cell;
};

function makeRow(sale: SaleRow, at: number): HTMLTableRowElement {
  const row = el('tr', sale.partial ? 'partial' : '');
  row.dataset.key = sale.key;
  if (sale.partial) row.title = PARTIAL;
  const tick = el('input');
  tick.type = 'checkbox';
  tick.checked = KSL.chk.has(sale.key);
  tick.ariaLabel = sale.name || sale.id;
  const first = el('td', 'c');
  first.append(tick);
  const picture = el('td', 'c');
  if (sale.thumb) {
    const [frame, image] = [el('span', 'thumb'), el('img')];
    change(image, { loading: 'lazy', alt: '', src: sale.thumb });
    frame.append(image);
    picture.append(frame);
  }
  const kind = el('td', '', sale.kind === 'storage' ? '보관' : '일반');
  if (sale.seller) kind.append('·', el('span', '', '입점'));
  row.append(
    el('td', 'n', String(at + 1)),
    first,
    kind,
    picture,
    textCell(sale.model),
    textCell(sale.name),
    textCell(sale.size),
    amountCell(sale.price, 'edge'),
    amountCell(sale.fee),
    amountCell(sale.settle),
    textCell(sale.saleAt),
    textCell(sale.settleAt),
    textCell(sale.id, 'edge'),
    textCell(sale.courier),
    textCell(sale.invoice),
    el('td', '', sale.status),
  );
  return row;
}

// ---- sums ---------------------------------------------------------------------------------------------------

interface Sums {
  all: number;
  normal: number;
  storage: number;
  price: number;
  fee: number;
  settle: number;
}
const NONE: Sums = { all: 0, normal: 0, storage: 0, price: 0, fee: 0, settle: 0 };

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

export function paintKslPer(): void {
  const { view, rows, lastQ } = KSL;
  for (const tab of $('kslViews').querySelectorAll('button')) {
    tab.ariaPressed = String(tab.dataset.view === view);
  }
  $('kslItems').hidden = view !== 'item';
  $('kslPeriods').hidden = view === 'item';
  if (view === 'item') return;
  $('kslPer').textContent = view === 'day' ? '정산일' : '정산 월';
  if (view === 'month' && lastQ) {
    const [from, to] = lastQ.map(day => day.slice(0, 7)) as [string, string];
    showMsg('kslMsg', `월별: ${from} ~ ${to} (총 ${spanText(from, to)}, 정산일 기준)`, 'ok');
  }
  const length = view === 'day' ? 10 : 7;
  const groups = Object.groupBy(
    rows.filter(({ settleAt }) => settleAt),
    ({ settleAt }) => settleAt.slice(0, length),
  );
  const lines = Object.entries(groups)
    .sort(([one], [other]) => other.localeCompare(one))
    .map(([period, sales]) => {
      const { all, normal, storage, price, fee, settle } = sumsOf(sales!);
      const row = el('tr');
      row.append(el('td', 'noi18n', period));
      for (const count of [all, normal, storage]) row.append(el('td', 'n', cnt(count)));
      for (const amount of [price, fee, settle]) row.append(amountCell(amount));
      return row;
    });
  if (!lines.length) {
    const [row, cell] = [el('tr'), el('td', 'muted', '이 기간에 정산된 판매가 없어요.')];
    cell.colSpan = 7;
    row.append(cell);
    lines.push(row);
  }
  $('kslPerRows').replaceChildren(...lines);
}

// ---- all ----------------------------------------------------------------------------------------------------

export function paintTicks(): void {
  const all = $<HTMLInputElement>('kslAll');
  all.checked = KSL.rows.length > 0 && KSL.chk.size === KSL.rows.length;
}

export function paintKsl(): void {
  const { rows, chk } = KSL;
  const keys = new Set(rows.map(({ key }) => key));
  for (const key of chk) if (!keys.has(key)) chk.delete(key);
  $('kslCard').hidden = rows.length === 0;
  for (const id of ['kslXlsx', 'kslReceipt']) $<HTMLButtonElement>(id).disabled = rows.length === 0;
  $('kslFoot').textContent = rows.length || KSL.queried ? asOf(Date.now()) : '';
  showMsg('kslGap', KSL.gap, 'warn');
  paintCash();
  paintTicks();
  paintKslPer();
  makeRoom($('kslRows'), rows, ({ price, fee, settle }) => [price, fee, settle]);
  table.show(rows.length);
}
