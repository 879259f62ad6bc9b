/** The watched asks of one kind, with their market and what may be done about each. */
import type { PriceRow } from '../../../contract/page.ts';
import { isStored, rivalOf } from '../../../contract/price.ts';
import { makeRoom } from '../../frame/amount-room.ts';
import { cellsOf } from '../../frame/columns.ts';
import { fillBrandSel } from '../../frame/filters.ts';
import { asOf, cnt, fmtNum } from '../../frame/format.ts';
import { type LongTable, longTable } from '../../frame/long-table.ts';
import { $, el } from '../../frame/state.ts';
import * as cells from './cells.ts';
import { kpWon } from './cells.ts';
import { columnsOf, putColumns } from './columns.ts';
import { bindFields, boundCells, kpNum, moneyField, type Owner } from './fields.ts';
import { bindHeld, renewRow, rowFor, whenReleased } from './held.ts';
import { kpSellCell } from './sale.ts';
import {
  brandOf,
  canSave,
  isWaiting,
  KP,
  kpAll,
  kpDelIds,
  kpDraft,
  kpFind,
  kpShown,
  kpVal,
} from './state.ts';

let table: LongTable;
let shown: PriceRow[] = [];

const owner: Owner = {
  instead: (id, field) => {
    const row = kpFind(id);
    return row ? kpVal(row, field) : null;
  },
  take(id, field, value, line) {
    const row = kpFind(id);
    if (!row) return;
    // Who empties the price leaves it as it is.
    const entered = field === 'price' && value === null ? row.price : value;
    kpDraft(row, field, entered);
    if (entered !== value) {
      const box = line.querySelector<HTMLInputElement>('[data-field=price]')!;
      box.defaultValue = box.value = fmtNum(entered);
    }
    markEdits(line, row);
    kpSelBtn();
    fitAmounts();
  },
};

const fitAmounts = () =>
  makeRoom($('kpRows'), shown, row => [
    ...cells.amountsOf(row),
    ...[row.payout, kpVal(row, 'price'), kpVal(row, 'floor'), kpVal(row, 'ceil')],
  ]);

export function bindTable(): void {
  const body = $<HTMLTableSectionElement>('kpRows');
  putColumns(body, COLUMNS);
  bindHeld(body, line => {
    const row = kpFind(line.dataset.key!);
    if (row && line.isConnected) renewRow(line, makeRow(row));
  });
  bindFields(body, owner);
  body.addEventListener('input', ({ target }) => {
    const box = target as HTMLInputElement;
    const line = box.closest('tr')!;
    const row = kpFind(line.dataset.key!);
    // Whoever goes on from the field to the button finds it ready.
    if (row && box.dataset.field === 'price' && kpNum(box.value) !== kpVal(row, 'price')) {
      saveButton(line).disabled = row.state === 'changing' || row.prov;
    }
  });
  table = longTable(body, at => {
    const row = shown[at]!;
    return rowFor(body, row.id, [row, KP.draft.get(row.id), KP.chk.has(row.id)], () => makeRow(row));
  });
}

// ---- one row ------------------------------------------------------------------------------------------------

const saveButton = (line: HTMLElement) => line.querySelector<HTMLButtonElement>('[data-act=save]')!;

function markEdits(line: HTMLTableRowElement, row: PriceRow): void {
  const draft = KP.draft.get(row.id) ?? {};
  line.classList.toggle('edited', KP.draft.has(row.id));
  for (const box of line.querySelectorAll<HTMLElement>('[data-field]')) {
    box.classList.toggle('edited', box.dataset.field! in draft);
  }
  saveButton(line).disabled = !canSave(row);
}

const PROVISIONAL = '방금 등록한 입찰이에요. KREAM 목록에서 입찰 번호를 찾으면 바로 쓸 수 있어요.';
const WAITING =
  '판매자센터 창고에 보관 중이고 아직 판매 입찰을 걸지 않은 상품이에요. 이 화면에서 입찰 걸기는 준비 중이에요.';
const CONVERSION =
  '보관판매 전환 신청: 검수 보류 때 구매자가 사지 않으면 반송 대신 95점 합격으로 KREAM 창고에 보관돼요. 켜 두는 것만으로는 비용이 없고, 창고에 보관될 때만 창고 이용료(30일마다 3,000원, 첫 30일 무료)가 들어요.';

/** KREAM hasn't taken a price that is still wanted. */
const isRefused = ({ state, plan }: PriceRow) =>
  state === 'dropped' || (state === 'fail' && Boolean(plan?.change));
const isTold = (row: PriceRow) => /^(held|remains|need)$/.test(row.state) || isRefused(row);

function makeRow(row: PriceRow): HTMLTableRowElement {
  const marks = [
    row.plan?.change && 'due',
    isWaiting(row) && 'waits',
    row.state === 'deleting' && 'going',
  ].filter(Boolean);
  const line = el('tr', marks.join(' '));
  line.dataset.key = row.id;
  line.append(...cellsOf(COLUMNS, row));
  markEdits(line, row);
  if (row.wait || row.prov) {
    line.title = row.wait ? WAITING : PROVISIONAL;
    // What is typed for an ask without a number would go with the next list.
    const closed = row.wait ? 'button, input, select' : '[data-field]';
    for (const control of line.querySelectorAll<HTMLButtonElement>(closed)) control.disabled = true;
  }
  return line;
}

function tradesCell({ sales, vol }: PriceRow): HTMLElement {
  const last = vol?.last_price
    ? [{ price: vol.last_price, when: vol.last_at ?? '', fast: vol.last_fast }]
    : [];
  return cells.tradesCell(sales.length ? sales : last, '—');
}

const badge = (text: string, kind = '') => el('span', `chip ${kind}`.trim(), text);

function optionCell(row: PriceRow): HTMLTableCellElement {
  const { kind, size, sizeShow, rank, prov, q95, wait, qty, invLabel, invState, conv, state } = row;
  const cell = el('td');
  const top = el('div');
  top.append(el('b', 'noi18n', (kind === 'ask' ? size : sizeShow || size) || '—'));
  cell.append(top);
  if (kind === 'pask' && Number.isInteger(rank) && rank! > 0) {
    top.append(badge(`순번 ${rank}`, rank === 1 ? 'top' : ''));
  }
  if (kind === 'pask' && !prov) {
    const button = cells.switchOf('conv', conv, CONVERSION, '보관 전환');
    button.disabled = ['conv', 'deleting', 'changing'].includes(state);
    cell.append(button);
  }
  if (!isStored(row)) return cell;
  const place = el('div');
  if (kind === 'pinv') place.append(wait ? badge('판매대기') : badge('보관', 'top'));
  else if (invLabel) {
    const mark = invState === 'in_storage' ? 'warn' : invLabel === '판매 중' ? 'top' : '';
    place.append(badge(invLabel, mark));
  }
  // Below there is no room for a third mark.
  if (q95) top.append(badge('95점'));
  if (kind === 'pinv' && wait && Number.isInteger(qty)) place.append(badge(`${qty}개`));
  cell.append(place);
  return cell;
}

function priceCell(row: PriceRow): HTMLTableCellElement {
  const { kind, price, invState, lastPrice } = row;
  const rival = rivalOf(row);
  const box = moneyField('price', kpVal(row, 'price'));
  const cell = cells.cellOf(price && rival && price > rival ? 'over' : '', box);
  if (kind === 'inv' && invState === 'in_storage') {
    box.placeholder = '판매 희망가';
    box.title = lastPrice
      ? `지금 걸린 판매 입찰이 없어요(지난 입찰가 ${fmtNum(lastPrice)}원). 가격을 넣고 [저장]하면 판매 입찰을 걸어요.`
      : '지금 걸린 판매 입찰이 없어요. 가격을 넣고 [저장]하면 판매 입찰을 걸어요.';
  }
  return cell;
}

function payoutCell({ payout, plan }: PriceRow): HTMLTableCellElement {
  const cell = cells.cellOf('', el('b', '', kpWon(payout)));
  if (plan?.change && plan.target_payout) {
    cell.append(el('small', '', `추천가 시 ${kpWon(plan.target_payout)}`));
  }
  return cell;
}

function autoNote({ auto, plan, state }: PriceRow): HTMLElement[] {
  if (!auto || !plan?.change || state === 'held') return [];
  const note = el('small', 'auto', `자동 ${kpWon(plan.target)}`);
  note.dataset.status = plan.status ?? '';
  return [note];
}

function recCell(row: PriceRow): HTMLElement {
  const { plan, price } = row;
  const offers = Boolean(plan?.rec && plan.rec !== price);
  const cell = cells.recCell(
    plan,
    offers ? '추천가를 내 입찰가 칸에 넣어요. [저장]을 누르면 바꿔요.' : '',
    ...autoNote(row),
  );
  cell.classList.toggle('differs', offers);
  return cell;
}

function autoCell({ auto, prov }: PriceRow): HTMLTableCellElement {
  const title = '켜 두면 10분마다 최저가를 확인하고 추천가로 바로 바꿔요.';
  const button = cells.switchOf('auto', auto, prov ? PROVISIONAL : title);
  button.disabled = prov;
  return cells.cellOf('', button);
}

function saveCell(row: PriceRow): HTMLTableCellElement {
  const cell = cells.cellOf('last', cells.buttonOf('save', '저장'));
  if (row.state) cell.append(cells.stateLine(cells.KP_STATE[row.state] ?? row.state, row));
  return cell;
}

const COLUMNS = columnsOf<PriceRow>(
  {
    ...cells.ALIKE,
    tick: ({ id }) => cells.tickCell('이 입찰 선택', KP.chk.has(id)),
    name: row => cells.nameCell(row, isTold(row) ? row.note : ''),
    option: optionCell,
    trades: tradesCell,
    bid: row => kpSellCell(row, row.kind === 'ask' && !row.prov),
    normal: ({ normal }) => cells.wonCell(normal),
    price: priceCell,
    payout: payoutCell,
    rec: recCell,
    ...boundCells(kpVal),
    auto: autoCell,
    act: saveCell,
  },
  { tick: { all: { id: 'kpAll', ariaLabel: '보이는 입찰 모두 선택' } }, act: { heading: '저장' } },
);

// ---- the list -----------------------------------------------------------------------------------------------

const LISTS = { ask: '판매 입찰', pask: '판매 입찰', inv: '보관 상품', pinv: '보관 판매 입찰' };
let brands = '';

export const kpPaint = () => whenReleased(paintNow);

function paintNow(): void {
  const all = kpAll();
  // Without a look at any market since the start there is no time: the prices may be days old.
  $('kpAsOf').textContent = asOf(Math.max(0, ...all.map(({ at }) => at)));
  $('kpCard').hidden = all.length === 0;
  const names = all.map(brandOf);
  // An open list would close.
  if (brands !== names.join('\n')) {
    brands = names.join('\n');
    fillBrandSel($<HTMLSelectElement>('kpBrand'), names);
  }
  shown = kpShown();
  $('kpNone').hidden = !all.length || shown.length > 0;
  const total =
    shown.length === all.length ? cnt(all.length) : `${fmtNum(shown.length)} / ${cnt(all.length)}`;
  const due = all.filter(({ plan }) => plan?.change).length;
  const refused = all.filter(isRefused).length;
  const competing = all.filter(({ auto }) => auto).length;
  $('kpSum').textContent = [
    `${LISTS[KP.kind]} ${total}`,
    `바꿀 차례 ${cnt(due)}`,
    `최저가 경쟁 ON ${cnt(competing)}`,
    ...(refused ? [`변경 실패 ${cnt(refused)}`] : []),
  ].join(' · ');
  tickAll();
  kpSelBtn();
  fitAmounts();
  table.show(shown.length);
}

export function tickAll(): void {
  const open = shown.filter(({ wait }) => !wait);
  $<HTMLInputElement>('kpAll').checked = open.length > 0 && open.every(({ id }) => KP.chk.has(id));
}

export function tickShown(on: boolean): void {
  for (const { id, wait } of shown) {
    if (on && !wait) KP.chk.add(id);
    else KP.chk.delete(id);
  }
  kpPaint();
}

export function kpSelBtn(): void {
  const chosen = kpAll().filter(({ id }) => KP.chk.has(id));
  const save = $<HTMLButtonElement>('kpSaveSel');
  save.textContent = `선택 저장 ${chosen.length}`;
  save.disabled = !chosen.some(({ id }) => KP.draft.has(id));
  const open = kpDelIds(KP.chk).length;
  const remove = $<HTMLButtonElement>('kpDelSel');
  remove.textContent = KP.kind === 'inv' ? `선택 지우기 ${open}` : `선택 삭제 ${open}`;
  remove.disabled = open === 0 || KP.busy === 'delete';
}
