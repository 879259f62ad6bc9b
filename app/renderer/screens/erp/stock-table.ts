/** The lines of the ledger, one a unit. What can be changed there is saved at once. */
import type { LedgerItem } from '../../../contract/ledger.ts';
import { makeRoom } from '../../frame/amount-room.ts';
import { cellsOf, type FixedColumn, putHead, putWidths, withRules } from '../../frame/columns.ts';
import { fmtNum } from '../../frame/format.ts';
import { type LongTable, longTable } from '../../frame/long-table.ts';
import { $, el } from '../../frame/state.ts';
import { amountCell, EB_PF, emptyLine, GOODS_COLUMNS, isSale, PLACE, textCell, WON } from './ledger-list.ts';
import { EB } from './state.ts';

const NOTHING = '조건에 맞는 상품이 없어요.';
const COURIER = '택배 정보(연동하기로 KREAM 판매내역에서 가져옴)';

/** What a change in a line is about, as its control is named. */
export type Field = 'tick' | 'status' | 'sell_platform' | 'sell_price' | 'memo';
export type Control = (HTMLInputElement | HTMLSelectElement) & { name: Field };

let table: LongTable;
export function bindStockTable(): void {
  const frame = $('ebStRows').closest('table')!;
  putHead(frame, COLUMNS);
  putWidths(frame, COLUMNS);
  table = longTable($('ebStRows'), at => {
    const item = EB.items[at];
    return item ? lineOf(item, at) : emptyLine(COLUMNS.length, NOTHING);
  });
  for (const event of ['pointerover', 'focusin']) $('ebStRows').addEventListener(event, enliven);
}

// ---- one line -----------------------------------------------------------------------------------------------

/**
 * Fields are slow to draw: a line has its own only once the pointer or the focus has come to it. Until then their cells
 * show what would stand in them.
 */
function enliven({ target }: Event): void {
  const line = (target as Element).closest<HTMLTableRowElement>('tr[data-id]');
  if (!line || line.querySelector('.inp')) return;
  const at = EB.items.findIndex(({ id }) => String(id) === line.dataset.id);
  if (at < 0) return;
  for (const [place, cell] of [...makeLine(EB.items[at]!, at, true).cells].entries())
    if (cell.querySelector('.inp')) line.cells[place]!.replaceWith(cell);
}

const CHOICES = {
  status: { label: '상태', options: () => Object.entries(EB.statuses) },
  sell_platform: { label: '판매처', options: () => [['', '—'], ...Object.entries(EB_PF)] },
};

const pickCell = (name: keyof typeof CHOICES) => (item: LedgerItem, _: number, isLive: boolean) => {
  const { label, options } = CHOICES[name];
  const value = item[name] ?? '';
  const cell = el('td', `pick ${name}${isLive ? '' : ' rest'}`);
  if (!isLive) {
    cell.textContent = options().find(([offered]) => offered === value)?.[1] ?? '—';
    return cell;
  }
  const list = el('select', 'inp sm');
  list.name = name;
  list.ariaLabel = label;
  list.append(...options().map(([value = '', label = '']) => new Option(label, value)));
  list.value = value;
  cell.append(list);
  return cell;
};

function typed(name: Field, label: string, text: string): HTMLInputElement {
  const input = el('input', 'inp sm');
  input.name = name;
  input.ariaLabel = input.placeholder = label;
  input.defaultValue = text;
  input.spellcheck = false;
  input.autocomplete = 'off';
  return input;
}

function tickCell({ id, name, model }: LedgerItem): HTMLElement {
  const [cell, tick] = [el('td'), el('input')];
  tick.type = 'checkbox';
  tick.name = 'tick';
  tick.checked = EB.chk.has(id);
  tick.ariaLabel = name || model || String(id);
  cell.append(tick);
  return cell;
}

function priceField(price: string): HTMLInputElement {
  const field = typed('sell_price', '판매가(입찰가)', price);
  field.placeholder = '판매가';
  field.inputMode = 'numeric';
  field.classList.add('n');
  return field;
}

function saleCell(item: LedgerItem, _: number, isLive: boolean): HTMLElement {
  const { sell_price, status, group, sell_date, tracking } = item;
  const cell = el('td', 'price');
  const price = fmtNum(sell_price);
  cell.append(isLive ? priceField(price) : el('span', '', price));
  const under = el('small');
  if (isSale(status)) {
    const courier = el('span');
    courier.append(el('span', 'noi18n', tracking));
    if (tracking) courier.title = `${tracking}\n${COURIER}`;
    under.append(sell_date ?? '', ' ', courier);
  } else if (group === 'selling' && sell_price) under.append('지금 입찰가');
  if (under.textContent!.trim()) cell.append(under);
  return cell;
}

function payCell({ pay_info }: LedgerItem): HTMLElement {
  const cell = el('td');
  cell.append(el('span', 'noi18n', pay_info || '—'));
  if (pay_info)
    cell.title = `${pay_info} — 주문 상세의 실제 결제액(결제수단 즉시 할인 반영)으로 확인한 매입가예요.`;
  return cell;
}

function memoCell({ memo = '' }: LedgerItem, _: number, isLive: boolean): HTMLElement {
  if (!isLive) return el('td', 'noi18n memo rest', memo);
  const [cell, field] = [el('td', 'memo'), typed('memo', '메모', memo)];
  field.maxLength = 300;
  field.title = memo;
  cell.append(field);
  return cell;
}

const BOUGHT = { group: '매입' };
const NOW = { group: '지금 상태 · 판매' };

const COLUMNS = withRules<FixedColumn<(item: LedgerItem, at: number, isLive: boolean) => HTMLElement>>([
  PLACE,
  {
    group: '',
    heading: '',
    look: 'c',
    width: '28px',
    cell: tickCell,
    all: { id: 'ebStAll', ariaLabel: '모두 선택' },
  },
  ...GOODS_COLUMNS,
  { ...BOUGHT, ...WON, heading: '개당 매입가', cell: ({ unit_price }) => amountCell(unit_price) },
  {
    ...BOUGHT,
    heading: ['수수료', '+배송비'],
    look: 'n',
    width: '64px',
    cell: ({ buy_fee, buy_ship }) => amountCell((buy_fee ?? 0) + (buy_ship ?? 0)),
  },
  { ...BOUGHT, ...WON, heading: '매입원가', look: 'n cost', cell: ({ cost }) => amountCell(cost) },
  { ...BOUGHT, heading: '구매일', width: '80px', cell: ({ buy_date }) => textCell(buy_date) },
  { ...BOUGHT, heading: '주문번호', width: '92px', cell: ({ order_no }) => textCell(order_no) },
  { ...BOUGHT, heading: '결제수단', width: '60px', cell: payCell },
  { ...NOW, heading: '상태', width: '114px', cell: pickCell('status') },
  { ...NOW, heading: '판매처', width: '70px', cell: pickCell('sell_platform') },
  { ...NOW, heading: ['판매가', '(입찰가)'], look: 'n', width: '84px', cell: saleCell },
  { group: '', heading: '메모', width: 'var(--memo)', follows: true, cell: memoCell },
]);

function makeLine(item: LedgerItem, at: number, isLive = false): HTMLTableRowElement {
  const line = el('tr');
  line.dataset.id = String(item.id);
  line.dataset.group = item.group || 'hold';
  line.append(...cellsOf(COLUMNS, item, at, isLive));
  return line;
}

// ---- what the user is busy with -----------------------------------------------------------------------------

const busyLine = () => document.activeElement?.closest<HTMLTableRowElement>('#ebStRows tr[data-id]');

/** All but the cell that has the focus is renewed; there, only what the user has not touched. */
function renew(line: HTMLTableRowElement, fresh: HTMLTableRowElement): HTMLTableRowElement {
  const control = document.activeElement as Control;
  line.dataset.group = fresh.dataset.group;
  for (const [at, cell] of [...fresh.cells].entries()) {
    const old = line.cells[at]!;
    if (!old.contains(control)) {
      old.replaceWith(cell);
      continue;
    }
    const now = cell.querySelector<Control>(`[name=${control.name}]`);
    if (!now) continue;
    if (control instanceof HTMLSelectElement) control.value = now.value;
    else if (control.type === 'checkbox') control.checked = (now as HTMLInputElement).checked;
    else if (control.value === control.defaultValue) control.defaultValue = control.value = now.value;
  }
  return line;
}

function lineOf(item: LedgerItem, at: number): HTMLTableRowElement {
  const busy = busyLine();
  return busy?.dataset.id === String(item.id) ? renew(busy, makeLine(item, at, true)) : makeLine(item, at);
}

// ---- all ----------------------------------------------------------------------------------------------------

export function paintLines(): void {
  const busy = busyLine();
  const at = busy ? EB.items.findIndex(({ id }) => String(id) === busy.dataset.id) : -1;
  // Leaving a field saves what was typed there.
  if (busy && at < 0) (document.activeElement as HTMLElement).blur();
  makeRoom($('ebStRows'), EB.items, ({ unit_price, cost, sell_price }) => [unit_price, cost, sell_price]);
  table.show(EB.items.length || 1, at);
}

export function paintTicks(): void {
  for (const line of $<HTMLTableSectionElement>('ebStRows').rows) {
    const tick = line.querySelector<HTMLInputElement>('[name=tick]');
    if (tick) tick.checked = EB.chk.has(Number(line.dataset.id));
  }
}
