/** The table of the sheet's lines. */
import { change } from '../../../contract/change.ts';
import type { AskRow } from '../../../contract/page.ts';
import { cnt, dash, won } from '../../frame/format.ts';
import { type LongTable, longTable } from '../../frame/long-table.ts';
import { $, api, el } from '../../frame/state.ts';
import { KA, kaCan, panel } from './state.ts';

let table: LongTable;

export function bindTable(): void {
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

function kaCell(cell: HTMLTableCellElement, { status, kind, reason, error }: AskRow): void {
  const [text, tone] = STATES[status];
  cell.replaceChildren(
    el('span', `tag ${tone}`, status === 'fail' && kind === 'size' ? '사이즈 오류' : text),
  );
  cell.title = status === 'ok' ? '' : reason || error;
}

/** KREAM has no such size: the user picks one of those that it has. */
function kaSizeCell(cell: HTMLTableCellElement, row: AskRow): void {
  const { key, size, kind, opts, status, pickSize } = row;
  const isOpen = kind === 'size' && opts?.length && (status === 'fail' || status === 'wait');
  if (!isOpen) {
    cell.title = '';
    cell.replaceChildren(el('span', 'noi18n', pickSize ? `${size} → ${pickSize}` : dash(size)));
    return;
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
  cell.replaceChildren(select);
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

function paintCells(line: HTMLTableRowElement, row: AskRow): void {
  kaSizeCell(line.cells[2]!, row);
  kaCell(line.cells[5]!, row);
}

/** If it is in sight. */
export function paintLine(key: string): void {
  const line = $('kaRows').querySelector<HTMLTableRowElement>(`[data-key="${key}"]`);
  if (line) paintCells(line, KA.by.get(key)!);
}

function makeRow(at: number): HTMLTableRowElement {
  const row = KA.rows[at]!;
  const line = el('tr');
  line.dataset.key = row.key;
  line.append(
    el('td', 'n', at + 1),
    el('td', 'noi18n', dash(row.model)),
    el('td'),
    el('td', 'n', dash(row.price || null, won)),
    el('td', 'n', row.days ? `${row.days}일` : '—'),
    el('td'),
  );
  paintCells(line, row);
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
  const ready = KA.rows.filter(kaCan).length;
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
