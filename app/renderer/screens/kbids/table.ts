/** The table of sell bids. */
import type { BidRow } from '../../../contract/page.ts';
import { cnt, dash, won } from '../../frame/format.ts';
import { type LongTable, longTable } from '../../frame/long-table.ts';
import { $, el } from '../../frame/state.ts';
import { deletable, KB, kbCan } from './state.ts';

let table: LongTable;
let shown: BidRow[] = [];

export function bindTable(): void {
  table = longTable($('kbRows'), at => makeRow(shown[at]!));
}

const STATES = { ok: ['지움', 'ok'], fail: ['실패', 'bad'], skip: ['이미 없음', 'off'] } as const;

function makeRow({ id, name, model, size, price, expire, thumb }: BidRow): HTMLTableRowElement {
  const row = el('tr');
  row.dataset.id = id;
  const tick = el('input');
  tick.type = 'checkbox';
  tick.ariaLabel = name || id;
  const first = el('td', 'c');
  first.append(tick);

  const picture = el('td', 'c');
  if (thumb) {
    const frame = el('span', 'thumb');
    const image = el('img');
    image.loading = 'lazy';
    image.alt = '';
    image.src = thumb;
    frame.append(image);
    picture.append(frame);
  }
  // Colours stand at the end of a name, and two bids may differ in nothing else.
  const title = el('td', 'noi18n');
  title.append(el('span', model ? '' : 'two-lines', dash(name)));
  title.title = [name, model].filter(Boolean).join(' · ');
  if (model) title.append(el('small', '', model));

  row.append(
    first,
    picture,
    title,
    el('td', 'noi18n', dash(size)),
    el('td', 'n', dash(price, won)),
    el('td', 'noi18n', dash(expire)),
    el('td'),
  );
  paintState(row, id);
  return row;
}

function paintState(row: HTMLTableRowElement, id: string): void {
  const verdict = KB.state.get(id);
  const [text, tone] = verdict ? STATES[verdict.status] : ['', ''];
  const state = row.lastElementChild as HTMLElement;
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
