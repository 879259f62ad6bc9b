/** The table of sell bids. */
import { change } from '../../../contract/change.ts';
import type { BidRow } from '../../../contract/page.ts';
import { cellsOf, type FixedColumn, putHead, putWidths } from '../../frame/columns.ts';
import { cnt, dash, won } from '../../frame/format.ts';
import { type LongTable, longTable } from '../../frame/long-table.ts';
import { $, el } from '../../frame/state.ts';
import { pictureCell } from '../../product/listing.ts';
import { deletable, KB, kbCan } from './state.ts';

let table: LongTable;
let shown: BidRow[] = [];

export function bindTable(): void {
  const frame = $('kbRows').closest('table')!;
  putHead(frame, COLUMNS);
  putWidths(frame, COLUMNS);
  table = longTable($('kbRows'), at => makeRow(shown[at]!));
}

const STATES = { ok: ['지움', 'ok'], fail: ['실패', 'bad'], skip: ['이미 없음', 'off'] } as const;

function tickCell({ id, name }: BidRow): HTMLElement {
  const [cell, tick] = [el('td'), el('input')];
  change(tick, { type: 'checkbox', ariaLabel: name || id });
  cell.append(tick);
  return cell;
}

/** Colours stand at the end of a name, and two bids may differ in nothing else. */
function nameCell({ name, model }: BidRow): HTMLElement {
  const cell = el('td', 'noi18n');
  cell.append(el('span', model ? '' : 'two-lines', dash(name)));
  cell.title = [name, model].filter(Boolean).join(' · ');
  if (model) cell.append(el('small', '', model));
  return cell;
}

const COLUMNS: FixedColumn<(bid: BidRow) => HTMLElement>[] = [
  {
    heading: '',
    look: 'c',
    width: 'var(--tick)',
    cell: tickCell,
    all: { id: 'kbAll', ariaLabel: '모두 선택' },
  },
  { heading: '사진', look: 'c', width: 'var(--picture)', cell: pictureCell },
  { heading: '상품명', width: '0px', grows: true, cell: nameCell },
  { heading: '사이즈', width: 'var(--size)', cell: ({ size }) => el('td', 'noi18n', dash(size)) },
  {
    heading: '판매 희망가',
    look: 'n',
    width: 'var(--won)',
    cell: ({ price }) => el('td', '', dash(price, won)),
  },
  { heading: '만료일', width: 'var(--day)', cell: ({ expire }) => el('td', 'noi18n', dash(expire)) },
  { heading: '상태', look: 'state', width: 'var(--state)', cell: () => el('td') },
];

function makeRow(bid: BidRow): HTMLTableRowElement {
  const row = el('tr');
  row.dataset.id = bid.id;
  row.append(...cellsOf(COLUMNS, bid));
  paintState(row, bid.id);
  return row;
}

function paintState(row: HTMLTableRowElement, id: string): void {
  const verdict = KB.state.get(id);
  const [text, tone] = verdict ? STATES[verdict.status] : ['', ''];
  const state = row.querySelector<HTMLElement>('.state')!;
  state.replaceChildren(...(text ? [el('span', `tag ${tone}`, text)] : []));
  state.title = verdict?.reason ?? '';
  const tick = row.querySelector('input')!;
  tick.checked = KB.ticked.has(id);
  tick.disabled = KB.busy || !kbCan(id);
}

/** If it is in sight. */
export function kbCell(id: string): void {
  const row = $('kbRows').querySelector<HTMLTableRowElement>(`[data-id="${id}"]`);
  if (row) paintState(row, id);
}

export function paintKb(): void {
  $('kbForm').hidden = KB.rows.length === 0;
  $('kbCard').hidden = KB.rows.length === 0;
  shown = KB.rows.filter(({ id }) => KB.picked.has(id));
  table.show(shown.length);
  kbCounts();
}

export function kbCounts(): void {
  const open = deletable();
  const sums = [
    `판매 입찰 ${cnt(KB.rows.length)}`,
    ...(KB.filtered ? [`필터 결과 ${cnt(KB.picked.size)}`] : []),
    `선택 ${cnt(KB.ticked.size)}`,
  ];
  $('kbSum').textContent = sums.join(' · ');

  const few = $<HTMLButtonElement>('kbDelSel');
  few.textContent = KB.ticked.size ? `선택 삭제 (${cnt(KB.ticked.size)})` : '선택 삭제';
  few.disabled = KB.busy || !KB.ticked.size;
  const every = $<HTMLButtonElement>('kbDelAll');
  const count = cnt(open.length);
  every.textContent = KB.filtered ? `조회 결과 전체 삭제 (${count})` : `전체 삭제 (${count})`;
  every.disabled = KB.busy || !open.length;

  const all = $<HTMLInputElement>('kbAll');
  all.checked = open.length > 0 && open.every(id => KB.ticked.has(id));
  all.disabled = KB.busy || !open.length;
}
