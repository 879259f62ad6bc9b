/** The queue: its table, its order, and what is removed from it. */
import { change } from '../../../contract/change.ts';
import type { StorageRow, StorageView } from '../../../contract/page.ts';
import { cellsOf, type FixedColumn, putHead, putWidths } from '../../frame/columns.ts';
import { jwDialog } from '../../frame/dialog.ts';
import { cnt, dash, fmtNum } from '../../frame/format.ts';
import { type LongTable, longTable } from '../../frame/long-table.ts';
import { kbSec } from '../../frame/runs.ts';
import { $, api, el } from '../../frame/state.ts';
import { pictureOf } from '../../product/listing.ts';
import { KS, KS_MODE, ksCan, productOf } from './state.ts';

type Status = StorageRow['status'];
/**
 * Being typed by Status, the list can't lack a state the contract knows. A row in retry reads as
 * failed here, yet CHIPS counts it among the waiting.
 */
const STATES: Record<Status, [text: string, tone: string]> = {
  wait: ['대기중', 'off'],
  run: ['신청중', 'run'],
  passed: ['1차 통과', 'run'],
  retry: ['실패', 'bad'],
  done: ['완료', 'ok'],
  unsure: ['확인 필요', 'warn'],
  fail: ['실패', 'bad'],
};

/** The user has to do something about these himself. */
const TOLD = ['nocard', 'unregistered'];
/**
 * Stands in for either code in TOLD when the row brings no message of its own.
 */
const NO_CARD = 'KREAM에 결제 카드를 등록한 뒤 사용해 주세요.';

/**
 * The row being tried right now is out of the user's reach: it can't be ticked, and it has no
 * remove button.
 */
const isRunning = ({ status }: StorageRow) => status === 'run';

let table: LongTable;

/**
 * Sets table, which paintKs and putRow depend on, so it has to run before them.
 */
export function bindQueue(): void {
  const frame = $('ksRows').closest('table')!;
  putHead(frame, COLUMNS);
  putWidths(frame, COLUMNS);
  table = longTable($('ksRows'), lineAt);
  $('ksAll').addEventListener('change', () => {
    const { checked } = $<HTMLInputElement>('ksAll');
    // Ticking all passes over the running row. The set is replaced rather than changed, so other
    // code has to look up KS.ticked afresh instead of holding on to it.
    KS.ticked = new Set(checked ? KS.rows.filter(row => !isRunning(row)).map(({ key }) => key) : []);
    paintKs();
  });
  $('ksDel').addEventListener('click', removeTicked);
  $('ksClear').addEventListener('click', async () => ksSet(await api.kstoreClearDone(KS.mode)));
}

async function removeTicked(): Promise<void> {
  // Copied before the dialog, so the rows removed are those the question counted, and clearing the
  // ticks below doesn't empty the list.
  const keys = [...KS.ticked];
  const question = `대기열에서 ${fmtNum(keys.length)}건을 지울까요?`;
  if (!keys.length || !(await jwDialog('선택 삭제', question, { ok: '삭제', cancel: '취소' }))) return;
  KS.ticked.clear();
  remove(keys);
}

/**
 * Both ways of removing meet here. The screen changes only with the answer, through ksSet.
 */
async function remove(keys: string[]): Promise<void> {
  ksSet(await api.kstoreRemove(keys, KS.mode));
}

/** What the program tells of the queue. It may be about the other account by now. */
export function ksSet(view: Partial<StorageView>): void {
  // An answer without rows is ignored and leaves the queue as it is. One that names no account is
  // taken to be about the one on view.
  if (!view.rows || (view.mode && view.mode !== KS.mode)) return;
  // Here undefined means that nothing was said about the other account; an empty string is news
  // too, as ksCounts then no longer holds back the start.
  if (view.other !== undefined) KS.other = view.other;
  KS.rows = view.rows;
  paintKs();
}

// ---- the table ----------------------------------------------------------------------------------------------

function named(text: string): HTMLTableCellElement {
  const cell = el('td', 'noi18n', dash(text));
  cell.title = text;
  return cell;
}

/**
 * While the queue runs its order is fixed, so the cell stays empty, matching lineAt, which then
 * makes no row draggable.
 */
function gripCell(): HTMLTableCellElement {
  const cell = el('td', KS.busy ? '' : 'grip');
  if (KS.busy) return cell;
  cell.title = '끌어서 순서 바꾸기';
  cell.append(el('i'));
  return cell;
}

function stateCell({ status, code, msg }: StorageRow): HTMLTableCellElement {
  const cell = el('td');
  // A status that isn't in the list shows as its own plain word instead of breaking the table.
  const [text, tone] = STATES[status] ?? [status, 'off'];
  // These failures need the user, so the reason stands in the cell itself and not only in its
  // tooltip.
  const isTold = status === 'fail' && TOLD.includes(code);
  cell.title = isTold ? msg || NO_CARD : msg;
  cell.append(el('span', `tag ${tone}`, text));
  if (isTold) cell.append(el('small', '', cell.title));
  return cell;
}

function tickCell(row: StorageRow): HTMLElement {
  const [cell, tick] = [el('td'), el('input')];
  change(tick, {
    type: 'checkbox',
    ariaLabel: '선택',
    checked: KS.ticked.has(row.key),
    disabled: isRunning(row),
  });
  tick.addEventListener('change', () => {
    // Goes through KS at the moment of the click, because paintKs may have put a new set there
    // since the cell was built.
    if (tick.checked) KS.ticked.add(row.key);
    else KS.ticked.delete(row.key);
    ksCounts();
  });
  cell.append(tick);
  return cell;
}

/**
 * Asks for no more than a picture, so the history can use it for its own kind of row as well.
 */
export function pictureCell({ thumb }: { thumb: string }): HTMLElement {
  const cell = el('td');
  cell.append(pictureOf(thumb));
  return cell;
}

function removeCell(row: StorageRow): HTMLElement {
  const cell = el('td');
  if (isRunning(row)) return cell;
  const button = el('button', 'btn quiet sm', '삭제');
  button.type = 'button';
  button.dataset.removes = '';
  button.addEventListener('click', () => remove([row.key]));
  cell.append(button);
  return cell;
}

const COLUMNS: FixedColumn<(row: StorageRow, at: number) => HTMLElement>[] = [
  { heading: '', look: 'c', width: '32px', cell: tickCell, all: { id: 'ksAll', ariaLabel: '모두 선택' } },
  { heading: '', width: '22px', cell: gripCell },
  { heading: '번호', look: 'n', width: '40px', cell: (_, at) => el('td', '', at + 1) },
  { heading: '이미지', look: 'c', width: '40px', cell: pictureCell },
  { heading: '상품명', width: '0px', grows: true, cell: row => named(productOf(row)) },
  { heading: '모델번호', width: 'var(--model)', cell: ({ style }) => named(style) },
  { heading: '사이즈', width: 'var(--size)', cell: ({ size }) => named(size) },
  { heading: '수량', look: 'n', width: 'var(--count)', cell: ({ qty }) => el('td', '', `${qty}개`) },
  {
    heading: '시도',
    look: 'n',
    width: '52px',
    cell: ({ tries }) => el('td', '', tries ? `${tries}번` : '—'),
  },
  { heading: '상태', width: 'var(--state)', cell: stateCell },
  { heading: '', width: 'var(--remove)', cell: removeCell },
];

/**
 * Renews the cells but keeps the row element, and with it the drag listeners and its place in the
 * table.
 */
function fill(line: HTMLTableRowElement, row: StorageRow, at: number): void {
  line.classList.toggle('now', isRunning(row));
  line.replaceChildren(...cellsOf(COLUMNS, row, at));
}

/**
 * Makes the line for one place in the queue. The row being dragged is handed back as the same
 * element, since a new one in its place would end the drag. Whether a line can be dragged is
 * settled here, when it is built.
 */
function lineAt(at: number): HTMLTableRowElement {
  const row = KS.rows[at]!;
  if (row.key === dragged?.dataset.key) return dragged;
  const line = el('tr');
  line.dataset.key = row.key;
  fill(line, row, at);
  if (!KS.busy) letDrag(line);
  return line;
}

/**
 * Gives -1 for a key that isn't in the queue and for no key at all, so paintRows passes -1 when
 * nothing is being dragged.
 */
const placeOf = (key?: string) => KS.rows.findIndex(row => row.key === key);
const paintRows = () => table.show(KS.rows.length, placeOf(dragged?.dataset.key));

/**
 * Paints the queue after KS.rows has changed. Ticks of rows that are gone or have started running
 * are dropped first, because ksCounts reckons with ticks on free rows only.
 */
export function paintKs(): void {
  const free = KS.rows.filter(row => !isRunning(row) && KS.ticked.has(row.key));
  KS.ticked = new Set(free.map(({ key }) => key));
  paintRows();
  $('ksNone').hidden = KS.rows.length > 0;
  ksCounts();
}

/** One that the screen doesn't have yet has come back: it was removed while it was being tried. */
export function putRow(row: StorageRow): void {
  const at = placeOf(row.key);
  if (at < 0) {
    KS.rows.push(row);
    paintKs();
    return;
  }
  // A known row is renewed in place without painting the whole table, so its position and the
  // other lines stay untouched.
  KS.rows[at] = row;
  if (isRunning(row)) KS.ticked.delete(row.key);
  const line = [...$<HTMLTableSectionElement>('ksRows').rows].find(({ dataset }) => dataset.key === row.key);
  // The row may have no line in the table at this moment. Nothing is lost then, as lineAt reads
  // KS.rows when it makes one.
  if (line) fill(line, row, at);
  ksCounts();
}

// ---- its order ------------------------------------------------------------------------------------------------

/** Whatever becomes of the table meanwhile: the browser ends a drag whose row is gone. */
let dragged: HTMLTableRowElement | null = null;

function letGo(): void {
  dragged?.classList.remove('drag');
  dragged = null;
}

/**
 * Makes one line both something to drag and a target for others. A drag lives in the shared
 * variable dragged from dragstart until letGo.
 */
function letDrag(line: HTMLTableRowElement): void {
  line.draggable = true;
  line.addEventListener('dragstart', event => {
    dragged = line;
    event.dataTransfer!.effectAllowed = 'move';
    line.classList.add('drag');
  });
  line.addEventListener('dragover', event => {
    // A browser allows a drop only where dragover was prevented. Returning early therefore refuses
    // drops on the row itself and of things that aren't rows of this table.
    if (!dragged || dragged === line) return;
    event.preventDefault();
    line.classList.add('over');
  });
  line.addEventListener('dragleave', () => line.classList.remove('over'));
  line.addEventListener('drop', event => {
    event.preventDefault();
    line.classList.remove('over');
    // The key has to be read before letGo forgets the row, and letGo has to come before ksMove, or
    // lineAt would hand back the old element while painting the new order.
    const key = dragged?.dataset.key;
    letGo();
    ksMove(key, line.dataset.key);
  });
  // After a drop that has moved it, the row is a new one.
  line.addEventListener('dragend', () => {
    // This also comes when a drag was given up without a drop. The repaint no longer has a dragged
    // row to keep.
    letGo();
    paintRows();
  });
}

/** Downwards it comes to stand after the target, upwards before it. */
async function ksMove(key?: string, target?: string): Promise<void> {
  const [from, to] = [placeOf(key), placeOf(target)];
  // The target may have gone and the run may have begun since the drag started; in both cases the
  // order is left alone.
  if (KS.busy || from < 0 || to < 0 || from === to) return;
  // The inner splice takes the row out first, and to is then used in the shortened list. In A B C
  // D, moving A onto C gives B C A D, and moving D onto B gives A D B C.
  KS.rows.splice(to, 0, ...KS.rows.splice(from, 1));
  // The new order shows at once; the answer then replaces it with the order the program holds.
  paintKs();
  const view = await api.kstoreOrder(
    KS.rows.map(row => row.key),
    KS.mode,
  );
  ksSet(view);
}

// ---- what stands around it --------------------------------------------------------------------------------------

const CHIPS: [label: string, counts: (row: StorageRow) => boolean][] = [
  [
    '대기',
    ({ status, stage }) => ['wait', 'retry'].includes(status) || (status === 'run' && stage !== 'passed'),
  ],
  ['1차 통과', ({ status, stage }) => status === 'passed' || (status === 'run' && stage === 'passed')],
  ['완료', ({ status }) => status === 'done'],
  ['실패·확인 필요', ({ status }) => status === 'fail' || status === 'unsure'],
];

/**
 * Brings everything around the table in line with KS: counts, chips, hint and buttons. It leaves
 * the lines alone, so a single tick can call it cheaply.
 */
export function ksCounts(): void {
  const { rows, busy, ticked, other } = KS;
  $('ksCount').textContent = rows.length ? cnt(rows.length) : '';
  $('ksChips').replaceChildren(
    ...CHIPS.map(([label, counts]) => {
      const chip = el('span', 'chip');
      chip.append(el('span', '', label), ` ${rows.filter(counts).length}`);
      return chip;
    }),
  );
  $('ksChips').hidden = !rows.length;
  $('ksDragHint').hidden = busy || rows.length < 2;

  const del = $<HTMLButtonElement>('ksDel');
  del.textContent = ticked.size ? `선택 삭제 (${ticked.size})` : '선택 삭제';
  del.disabled = !ticked.size;
  // The box for all measures itself against the rows that may be ticked. With 5 rows, one of them
  // running, 4 ticks count as all and 3 as some.
  const free = rows.filter(row => !isRunning(row)).length;
  const all = $<HTMLInputElement>('ksAll');
  all.checked = free > 0 && ticked.size === free;
  all.indeterminate = ticked.size > 0 && ticked.size < free;
  all.disabled = !free;

  const start = $<HTMLButtonElement>('ksStart');
  start.textContent = busy ? '신청 중…' : '보관신청 시작';
  // A start needs three things: no run here, no run named in other, and at least one row that
  // ksCan accepts.
  start.disabled = busy || other !== '' || !rows.some(ksCan);
  for (const id of ['ksPause', 'ksStop']) $<HTMLButtonElement>(id).disabled = !busy;
  $<HTMLButtonElement>('ksClear').disabled = !rows.some(({ status }) => status === 'done');
  ksStatLine();
}

/**
 * Shows the time passed while this account runs, otherwise a word on the other account's run, if
 * there is one. startedAt has to come from performance.now as well: 65000 ms after it, kbSec is
 * given 65.
 */
export function ksStatLine(): void {
  const { busy, startedAt, other } = KS;
  const line = $('ksStat');
  if (busy)
    line.replaceChildren(
      el('span', '', '경과'),
      ' ',
      el('span', '', kbSec((performance.now() - startedAt) / 1000)),
    );
  else line.textContent = other ? KS_MODE[other].running : '';
}
