/** The lines of the ledger, one a unit. What can be changed there is saved at once. */
import type { LedgerItem } from '../../../contract/ledger.ts';
import { fmtNum } from '../../frame/format.ts';
import { type LongTable, longTable } from '../../frame/long-table.ts';
import { $, el } from '../../frame/state.ts';
import { amountCell, EB_PF, emptyLine, isSale, pictureCell, textCell } from './ledger-list.ts';
import { EB } from './state.ts';

const COLUMNS = 18;
const NOTHING = '조건에 맞는 상품이 없어요.';
const COURIER = '택배 정보(연동하기로 KREAM 판매내역에서 가져옴)';

/** What a change in a line is about, as its control is named. */
export type Field = 'tick' | 'status' | 'sell_platform' | 'sell_price' | 'memo';
export type Control = (HTMLInputElement | HTMLSelectElement) & { name: Field };

let table: LongTable;
export function bindStockTable(): void {
  table = longTable($('ebStRows'), at => {
    const item = EB.items[at];
    return item ? lineOf(item, at) : emptyLine(COLUMNS, NOTHING);
  });
  // Before the browser opens the list.
  for (const event of ['pointerdown', 'focusin']) $('ebStRows').addEventListener(event, offer);
}

// ---- one line -----------------------------------------------------------------------------------------------

const CHOICES = {
  status: { label: '상태', options: () => Object.entries(EB.statuses) },
  sell_platform: { label: '판매처', options: () => [['', '—'], ...Object.entries(EB_PF)] },
};

const optionOf = ([value = '', label = '']: string[]) => new Option(label, value);

/** A list holds only what is chosen until somebody comes to choose: whole ones would make scrolling slow. */
function chosen(name: keyof typeof CHOICES, value: string): HTMLElement {
  const { label, options } = CHOICES[name];
  const [cell, list] = [el('td'), el('select', 'inp sm')];
  list.name = name;
  list.ariaLabel = label;
  list.append(optionOf(options().find(([offered]) => offered === value) ?? ['', '—']));
  cell.append(list);
  return cell;
}

function offer({ target: list }: Event): void {
  if (!(list instanceof HTMLSelectElement) || list.options.length > 1) return;
  const { value } = list;
  list.replaceChildren(...CHOICES[list.name as keyof typeof CHOICES].options().map(optionOf));
  list.value = value;
}

function typed(name: Field, label: string, text: string): HTMLInputElement {
  const input = el('input', 'inp sm');
  input.name = name;
  input.ariaLabel = label;
  input.defaultValue = text;
  input.spellcheck = false;
  input.autocomplete = 'off';
  return input;
}

function tickCell({ id, name, model }: LedgerItem): HTMLElement {
  const [cell, tick] = [el('td', 'c'), el('input')];
  tick.type = 'checkbox';
  tick.name = 'tick';
  tick.checked = EB.chk.has(id);
  tick.ariaLabel = name || model || String(id);
  cell.append(tick);
  return cell;
}

function saleCell({ sell_price, status, group, sell_date, tracking }: LedgerItem): HTMLElement {
  const cell = el('td', 'price');
  const price = typed('sell_price', '판매가(입찰가)', fmtNum(sell_price));
  price.placeholder = '판매가';
  price.inputMode = 'numeric';
  price.classList.add('n');
  cell.append(price);
  const under = el('small');
  if (isSale(status)) {
    const courier = el('span', 'noi18n', tracking);
    if (tracking) courier.title = `${tracking}\n${COURIER}`;
    under.append(sell_date ?? '', ' ', courier);
  } else if (group === 'selling' && sell_price) under.append('지금 입찰가');
  if (under.textContent!.trim()) cell.append(under);
  return cell;
}

function payCell({ pay_info }: LedgerItem): HTMLElement {
  const cell = textCell(pay_info);
  if (pay_info)
    cell.title = `${pay_info} — 주문 상세의 실제 결제액(결제수단 즉시 할인 반영)으로 확인한 매입가예요.`;
  return cell;
}

function memoCell({ memo = '' }: LedgerItem): HTMLElement {
  const [cell, field] = [el('td'), typed('memo', '메모', memo)];
  field.placeholder = '메모';
  field.maxLength = 300;
  field.title = memo;
  cell.append(field);
  return cell;
}

function makeLine(item: LedgerItem, at: number): HTMLTableRowElement {
  const line = el('tr');
  line.dataset.id = String(item.id);
  line.dataset.group = item.group || 'hold';
  line.append(
    el('td', 'n', at + 1),
    tickCell(item),
    textCell(item.shop, 'edge'),
    pictureCell(item),
    textCell(item.brand),
    textCell(item.model, 'key'),
    textCell(item.name),
    textCell(item.size),
    amountCell(item.unit_price, 'edge'),
    amountCell((item.buy_fee ?? 0) + (item.buy_ship ?? 0)),
    amountCell(item.cost, 'cost'),
    textCell(item.buy_date),
    textCell(item.order_no),
    payCell(item),
    chosen('status', item.status),
    chosen('sell_platform', item.sell_platform ?? ''),
    saleCell(item),
    memoCell(item),
  );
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
  const fresh = makeLine(item, at);
  const busy = busyLine();
  return busy?.dataset.id === String(item.id) ? renew(busy, fresh) : fresh;
}

// ---- all ----------------------------------------------------------------------------------------------------

export function paintLines(): void {
  const busy = busyLine();
  const at = busy ? EB.items.findIndex(({ id }) => String(id) === busy.dataset.id) : -1;
  // Leaving a field saves what was typed there.
  if (busy && at < 0) (document.activeElement as HTMLElement).blur();
  table.show(EB.items.length || 1, at);
}

export function paintTicks(): void {
  for (const line of $<HTMLTableSectionElement>('ebStRows').rows) {
    const tick = line.querySelector<HTMLInputElement>('[name=tick]');
    if (tick) tick.checked = EB.chk.has(Number(line.dataset.id));
  }
}
