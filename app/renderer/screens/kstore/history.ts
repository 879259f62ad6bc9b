/** What went through before, as the maker's server has kept it. */
import { change } from '../../../contract/change.ts';
import type { StoredRow } from '../../../contract/page.ts';
import { cellsOf, type FixedColumn, putHead, putWidths } from '../../frame/columns.ts';
import { makeRange, type RangeOptions, rpDay } from '../../frame/date-range.ts';
import { jwDialog } from '../../frame/dialog.ts';
import { dash, fmtNum } from '../../frame/format.ts';
import { whenBack } from '../../frame/health.ts';
import { type LongTable, longTable } from '../../frame/long-table.ts';
import { showMsg } from '../../frame/messages.ts';
import { $, api, el } from '../../frame/state.ts';
import { currentUser } from '../../frame/user.ts';
import { pictureCell } from './queue.ts';
import { KS, productOf } from './state.ts';

const FIRST = '기간을 고르고 [조회]를 눌러 주세요.';
const NOTHING = '이 기간에 완료된 보관신청이 없어요.';
const NOT_READ = '내역을 불러오지 못했어요.';
const NOT_DELETED = '지우지 못했어요.';

/**
 * The two date fields are the only place where the chosen period is kept; ksHist, ksTab and
 * emptyHistory all go through them.
 */
const fields = () => [$<HTMLInputElement>('ksFrom'), $<HTMLInputElement>('ksTo')] as const;

/**
 * The rows on view and the keys ticked among them. They have to change together, which is why new
 * rows come in through show.
 */
let rows: StoredRow[] = [];
const ticked = new Set<string>();
let range: ReturnType<typeof makeRange>;
let table: LongTable;

/** Until today, from the first of this month or so many days ago. */
function ksRange(span: 'month' | number): void {
  const today = new Date();
  const [year, month, day] = [today.getFullYear(), today.getMonth(), today.getDate()];
  const [from, to] = fields();
  // Both ends count, so 6 days back makes seven days. A day of 0 or less rolls into the month
  // before: 3 March less 6 gives 25 February in a common year.
  from.value = rpDay(span === 'month' ? new Date(year, month, 1) : new Date(year, month, day - span));
  to.value = rpDay(today);
}

const QUICK: RangeOptions['quick'] = [
  ['오늘', () => ksRange(0)],
  ['최근 7일', () => ksRange(6)],
  ['이번 달', () => ksRange('month')],
];
/**
 * The place of the entry for this month in QUICK, counted from 0; it has to follow if that list is
 * put in another order.
 */
const THIS_MONTH = 2;

/**
 * Has to run before anything else here, as it sets table and range. The row maker reads rows when
 * a line is drawn, so show can simply assign a new array.
 */
export function bindHistory(): void {
  const frame = $('ksHistRows').closest('table')!;
  putHead(frame, COLUMNS);
  putWidths(frame, COLUMNS);
  table = longTable($('ksHistRows'), at => lineOf(rows[at]!));
  range = makeRange({
    btn: 'ksRange',
    txt: 'ksRangeTxt',
    cal: 'ksCal',
    from: 'ksFrom',
    to: 'ksTo',
    quick: QUICK,
    onQuick: ksHist,
    onMonths: ksHist,
  });
  $('ksTabRun').addEventListener('click', () => ksTab(false));
  $('ksTabHist').addEventListener('click', () => ksTab(true));
  $('ksHistGo').addEventListener('click', ksHist);
  $('ksHistDel').addEventListener('click', ksHistDel);
  $('ksHistAll').addEventListener('change', () => {
    // Emptying first makes both directions work: ticked, every row is added again; unticked,
    // nothing is. The repaint then carries the ticks into the lines.
    ticked.clear();
    if ($<HTMLInputElement>('ksHistAll').checked) for (const { key } of rows) ticked.add(key);
    paint();
  });
}

/**
 * Switches between the run and the history. Going back to the run only changes what is visible,
 * while opening the history also reads it again.
 */
export function ksTab(isHistory: boolean): void {
  for (const [tab, pane, on] of [
    ['ksTabRun', 'ksRunPane', !isHistory],
    ['ksTabHist', 'ksHistPane', isHistory],
  ] as const) {
    $(tab).classList.toggle('on', on);
    $(tab).ariaSelected = String(on);
    $(pane).hidden = !on;
  }
  if (!isHistory) return;
  const [from] = fields();
  // Only an empty start gets the preset, so a period the user chose survives a change of tabs.
  if (!from.value) range.choose(THIS_MONTH);
  // More may have gone through since the last look.
  ksHist();
}

/** For the other account. */
export function emptyHistory(): void {
  // With the start empty, the next ksTab(true) falls back to this month for the new account.
  for (const field of fields()) field.value = '';
  range.close();
  range.sync();
  showMsg('ksHistMsg', '');
  show([], FIRST);
}

/**
 * The one way in for new rows. Old ticks go first, since ksHistChkUi compares the number of ticks
 * with the number of rows and paint calls it.
 */
function show(given: StoredRow[], none: string): void {
  rows = given;
  ticked.clear();
  $('ksHistNone').textContent = none;
  paint();
}

/**
 * Reads the period from the fields, checks it, asks for the rows and shows them. On a failed read
 * the former rows stay on view and only the message changes.
 */
async function ksHist(): Promise<void> {
  range.close();
  range.renew();
  const [from, to] = fields().map(({ value }) => value) as [string, string];
  if (!from || !to) return showMsg('ksHistMsg', '기간을 골라 주세요.', 'warn');
  // This compares text, which suits dates written with the year first and in fixed lengths:
  // 2025-03-14 is greater than 2025-03-02. The same day at both ends is allowed.
  if (from > to) return showMsg('ksHistMsg', '시작 날짜가 끝 날짜보다 늦어요.', 'warn');
  const { mode } = KS;
  const button = $<HTMLButtonElement>('ksHistGo');
  button.disabled = true;
  showMsg('ksHistMsg', '불러오는 중…', 'run');
  // Taken before the wait and called after it. An answer is dropped if the user or the account is
  // another by then.
  const isHere = currentUser();
  const reply = await api.kstoreHistory(from, to, mode);
  // Comes before the check below, so that a dropped answer doesn't leave the button disabled.
  button.disabled = false;
  if (!isHere() || mode !== KS.mode) return;
  if (!reply.ok) {
    showMsg('ksHistMsg', reply.message || NOT_READ, 'warn');
    return whenBack(ksHist);
  }
  showMsg('ksHistMsg', `${fmtNum(reply.rows.length)}건 · 수량 ${fmtNum(reply.qty)}개`, 'ok');
  show(reply.rows, NOTHING);
}

async function ksHistDel(): Promise<void> {
  // A copy, so that what is deleted is exactly what the question counted, even if the ticks change
  // while the dialog is open.
  const keys = [...ticked];
  const question = `고른 내역 ${fmtNum(keys.length)}건을 지울까요?\n(내역 기록만 지워지고 KREAM 보관신청은 그대로예요)`;
  // With nothing ticked the dialog isn't opened at all, because the first half already decides.
  if (!keys.length || !(await jwDialog('보관신청 내역', question, { ok: '삭제', cancel: '취소' }))) return;
  $<HTMLButtonElement>('ksHistDel').disabled = true;
  const reply = await api.kstoreHistoryDel(keys);
  // Reading again brings the table in line with what is left, and show then clears the ticks. A
  // failure skips this: the ticks stay, and ksHistChkUi enables the button for another try.
  if (reply.ok) return ksHist();
  showMsg('ksHistMsg', reply.message || NOT_DELETED, 'warn');
  ksHistChkUi();
}

// ---- the table ----------------------------------------------------------------------------------------------

const WHEN = new Intl.DateTimeFormat('ko-KR', {
  year: 'numeric',
  month: '2-digit',
  day: '2-digit',
  hour: '2-digit',
  minute: '2-digit',
  hourCycle: 'h23',
});

/**
 * A tick changes the set and the controls around the table, not the lines. A line that is built
 * again takes its tick from the set.
 */
function tickCell({ key }: StoredRow): HTMLElement {
  const [cell, tick] = [el('td'), el('input')];
  change(tick, { type: 'checkbox', ariaLabel: '선택', checked: ticked.has(key) });
  tick.addEventListener('change', () => {
    if (tick.checked) ticked.add(key);
    else ticked.delete(key);
    ksHistChkUi();
  });
  cell.append(tick);
  return cell;
}

function nameCell(row: StoredRow): HTMLElement {
  const cell = el('td', 'noi18n', productOf(row));
  cell.title = productOf(row);
  return cell;
}

const COLUMNS: FixedColumn<(row: StoredRow) => HTMLElement>[] = [
  { heading: '', look: 'c', width: '32px', cell: tickCell, all: { id: 'ksHistAll', ariaLabel: '모두 선택' } },
  {
    heading: '신청 완료',
    width: '132px',
    // WHEN names no time zone, so the time shown is that of the user's computer, and h23 writes
    // midnight as 00. A done_at that can't be read as a date would make format throw.
    cell: ({ done_at }) => el('td', 'noi18n', WHEN.format(new Date(done_at))),
  },
  { heading: '이미지', look: 'c', width: '40px', cell: pictureCell },
  { heading: '상품명', width: '0px', grows: true, cell: nameCell },
  { heading: '모델번호', width: 'var(--model)', cell: ({ model }) => el('td', 'noi18n', dash(model)) },
  { heading: '사이즈', width: 'var(--size)', cell: ({ size }) => el('td', 'noi18n', dash(size)) },
  { heading: '수량', look: 'n', width: 'var(--count)', cell: ({ qty }) => el('td', '', `${qty}개`) },
];

function lineOf(row: StoredRow): HTMLTableRowElement {
  const line = el('tr');
  line.append(...cellsOf(COLUMNS, row));
  return line;
}

/**
 * Shows the current rows and ticks without reading anything; show and the box for all both end
 * here.
 */
function paint(): void {
  table.show(rows.length);
  $('ksHistNone').hidden = rows.length > 0;
  ksHistChkUi();
}

/**
 * Derives the delete button and the box for all from the number of ticks. With 2 of 3 rows ticked,
 * the button reads (2) and the box is half set; with 3 it is fully ticked; without rows it is
 * disabled.
 */
function ksHistChkUi(): void {
  const del = $<HTMLButtonElement>('ksHistDel');
  del.textContent = ticked.size ? `선택 삭제 (${ticked.size})` : '선택 삭제';
  del.disabled = !ticked.size;
  const all = $<HTMLInputElement>('ksHistAll');
  all.checked = rows.length > 0 && ticked.size === rows.length;
  all.indeterminate = ticked.size > 0 && ticked.size < rows.length;
  all.disabled = !rows.length;
}
