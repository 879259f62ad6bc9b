/** The table of sell bids. A large seller has thousands: a bid's row is made once and then only put in its place. */
import type { BidRow } from '../../../contract/page.ts';
import { cnt, dash, won } from '../../frame/format.ts';
import { $, el } from '../../frame/state.ts';
import { deletable, KB, kbCan } from './state.ts';

interface Line {
  row: HTMLTableRowElement;
  tick: HTMLInputElement;
  state: HTMLTableCellElement;
}
let lines = new Map<string, Line>();

const STATES = { ok: ['지움', 'ok'], fail: ['실패', 'bad'], skip: ['이미 없음', 'off'] } as const;

function makeLine({ id, name, model, size, price, expire, thumb }: BidRow): Line {
  const row = el('tr');
  const tick = el('input');
  tick.type = 'checkbox';
  tick.ariaLabel = name || id;
  tick.dataset.id = id;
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
  const title = el('td', 'noi18n', dash(name));
  title.title = [name, model].filter(Boolean).join(' · ');
  if (model) title.append(el('small', '', model));

  const state = el('td');
  row.append(
    first,
    picture,
    title,
    el('td', 'noi18n', dash(size)),
    el('td', 'n', dash(price, won)),
    el('td', 'noi18n', dash(expire)),
    state,
  );
  return { row, tick, state };
}

/** A new list: none of the old rows is of use. */
export function takeRows(): void {
  lines = new Map(KB.rows.map(row => [row.id, makeLine(row)]));
}

export function kbCell(id: string): void {
  const line = lines.get(id);
  if (!line) return;
  const verdict = KB.state.get(id);
  const [text, tone] = verdict ? STATES[verdict.status] : ['', ''];
  line.state.replaceChildren(...(text ? [el('span', `tag ${tone}`, text)] : []));
  line.state.title = verdict?.reason ?? '';
  line.tick.checked = KB.ticked.has(id);
  line.tick.disabled = KB.busy || !kbCan(id);
}

export function paintKb(): void {
  $('kbForm').hidden = KB.rows.length === 0;
  $('kbCard').hidden = KB.rows.length === 0;
  const shown = KB.rows.filter(({ id }) => KB.picked.has(id));
  for (const { id } of shown) kbCell(id);
  $('kbRows').replaceChildren(...shown.map(({ id }) => lines.get(id)!.row));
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
