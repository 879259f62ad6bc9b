/** The table of the sheet's lines. */
import { change } from '../../../contract/change.ts';
import { type AskRow, canStart } from '../../../contract/page.ts';
import { cellsOf, type FixedColumn, putHead, putWidths } from '../../frame/columns.ts';
import { cnt, dash, won } from '../../frame/format.ts';
import { type LongTable, longTable } from '../../frame/long-table.ts';
import { $, api, el } from '../../frame/state.ts';
import { KA, panel } from './state.ts';

let table: LongTable;

export function bindTable(): void {
  const frame = $('kaRows').closest('table')!;
  putHead(frame, COLUMNS);
  putWidths(frame, COLUMNS);
  table = longTable($('kaRows'), makeRow);
}

const STATES: Record<AskRow['status'], [text: string, tone: string]> = {
  wait: ['대기 중', 'off'],
  bad: ['양식 오류', 'bad'],
  run: ['등록 중…', 'run'],
  ok: ['완료', 'ok'],
  fail: ['실패', 'bad'],
  unsure: ['확인 필요', 'warn'],
};

function stateCell({ status, kind, reason, error }: AskRow): HTMLElement {
  const [cell, [text, tone]] = [el('td'), STATES[status]];
  cell.append(el('span', `tag ${tone}`, status === 'fail' && kind === 'size' ? '사이즈 오류' : text));
  cell.title = status === 'ok' ? '' : reason || error;
  return cell;
}

/** KREAM has no such size: the user picks one of those that it has. */
function sizeCell(row: AskRow): HTMLElement {
  const { key, size, kind, opts, status, pickSize } = row;
  const cell = el('td');
  const isOpen = kind === 'size' && opts?.length && (status === 'fail' || status === 'wait');
  if (!isOpen) {
    cell.append(el('span', 'noi18n', pickSize ? `${size} → ${pickSize}` : dash(size)));
    return cell;
  }
  const select = el('select', 'inp sm');
  select.append(new Option(`${size} (고르기)`, ''));
  for (const option of opts) {
    const entry = new Option(option, option);
    entry.className = 'noi18n';
    select.append(entry);
  }
  select.value = pickSize;
  select.disabled = KA.busy && !panel.paused;
  select.ariaLabel = '사이즈';
  select.addEventListener('change', () => pick(key, select));
  cell.title = `파일 사이즈: ${size} → KREAM 사이즈를 골라 주세요`;
  cell.append(select);
  return cell;
}

async function pick(key: string, select: HTMLSelectElement): Promise<void> {
  const row = KA.by.get(key)!;
  const { value } = select;
  const reply = await api.kasksPickSize(key, value);
  if (!reply.ok) {
    select.value = row.pickSize;
    return;
  }
  row.pickSize = value;
  if (reply.queued) {
    change(row, { status: 'run', reason: '' });
    paintLine(key);
  }
  kaCounts();
}

const COLUMNS: FixedColumn<(row: AskRow, at: number) => HTMLElement>[] = [
  { heading: '번호', look: 'n', width: 'var(--place)', cell: (_, at) => el('td', '', at + 1) },
  { heading: '모델번호', width: '0px', grows: true, cell: ({ model }) => el('td', 'noi18n', dash(model)) },
  { heading: '사이즈', width: '92px', cell: sizeCell },
  {
    heading: '판매희망가',
    look: 'n',
    width: 'var(--won)',
    cell: ({ price }) => el('td', '', dash(price || null, won)),
  },
  {
    heading: '입찰기한',
    look: 'n',
    width: 'var(--days)',
    cell: ({ days }) => el('td', '', days ? `${days}일` : '—'),
  },
  { heading: '상태', width: 'var(--state)', cell: stateCell },
];

/** If it is in sight. */
export function paintLine(key: string): void {
  const line = $('kaRows').querySelector<HTMLTableRowElement>(`[data-key="${key}"]`);
  const row = KA.by.get(key)!;
  line?.replaceChildren(...cellsOf(COLUMNS, row, KA.rows.indexOf(row)));
}

function makeRow(at: number): HTMLTableRowElement {
  const row = KA.rows[at]!;
  const line = el('tr');
  line.dataset.key = row.key;
  line.append(...cellsOf(COLUMNS, row, at));
  return line;
}

export function paintKa(): void {
  $('kaCard').hidden = KA.rows.length === 0;
  table.show(KA.rows.length);
  kaCounts();
}

export function kaCounts(): void {
  const countOf = (...statuses: AskRow['status'][]) =>
    KA.rows.filter(({ status }) => statuses.includes(status)).length;
  const ready = KA.rows.filter(canStart).length;
  $('kaSum').textContent = [
    `전체 ${cnt(KA.rows.length)}`,
    `등록 가능 ${cnt(ready)}`,
    `완료 ${cnt(countOf('ok'))}`,
    `실패 ${cnt(countOf('fail', 'bad', 'unsure'))}`,
  ].join(' · ');

  const start = $<HTMLButtonElement>('kaStart');
  const begun = countOf('ok', 'fail') > 0;
  const label = begun ? `남은 ${cnt(ready)} 등록` : `등록 시작 (${cnt(ready)})`;
  start.textContent = KA.busy ? '등록 중…' : label;
  start.disabled = KA.busy || !ready;
  for (const id of ['kaClear', 'kaPick']) $<HTMLButtonElement>(id).disabled = KA.busy;
}
