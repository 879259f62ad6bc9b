/** The table of purchases: one order line each, typed in, read from a file or collected from the malls. */
import { MOST_PIECES } from '../../../contract/ledger.ts';
import { makeRoom } from '../../frame/amount-room.ts';
import { cellsOf, type FixedColumn, putHead, putWidths } from '../../frame/columns.ts';
import { fmtNum } from '../../frame/format.ts';
import { type LongTable, longTable } from '../../frame/long-table.ts';
import { $, el } from '../../frame/state.ts';
import { keepTyped } from './draft.ts';
import { takeAmount } from './ledger-list.ts';
import {
  type BuyRow,
  EB,
  ebBlank,
  ebFilled,
  ebInt,
  ebToday,
  hasContent,
  isAmount,
  isCount,
} from './state.ts';

type Field = Exclude<keyof BuyRow, `_${string}`>;
interface Entry {
  field: Field;
  head: string;
  width: string;
  kind: 'day' | 'shop' | 'text' | 'count' | 'money';
  hint?: string;
  /** The hint is an example, which beside a purchase would look like its data. */
  isSample?: true;
  /** The mall has said it: shown, not changed. */
  fixed?: true;
}

/** Nobody is faster at the table once he has woken his computer. */
const DAY_CHECK_MS = 5000;

/** It gets the room that the others leave. */
const NAME = 'name';
const FEE = { kind: 'money', hint: '0', fixed: true, width: 'calc(66px + var(--more, 0px))' } as const;
const ENTRIES: Entry[] = [
  { field: 'buy_date', head: '구매일', kind: 'day', width: '112px' },
  { field: 'shop', head: '구매처', kind: 'shop', fixed: true, width: '108px' },
  {
    field: 'order_no',
    head: '주문번호',
    kind: 'text',
    hint: '비우면 임시 번호',
    fixed: true,
    width: '126px',
  },
  { field: 'brand', head: '브랜드', kind: 'text', width: '74px' },
  { field: 'model', head: '모델번호', kind: 'text', hint: 'DD1391-100', isSample: true, width: '112px' },
  { field: NAME, head: '상품명', kind: 'text', width: '88px' },
  { field: 'size', head: '사이즈', kind: 'text', hint: '270', isSample: true, width: '62px' },
  { field: 'qty', head: '수량', kind: 'count', hint: '1', width: '44px' },
  {
    field: 'total_price',
    head: '총 결제액',
    kind: 'money',
    hint: '0',
    width: 'calc(78px + var(--more, 0px))',
  },
  { ...FEE, field: 'buy_fee', head: '매입 수수료' },
  { ...FEE, field: 'buy_ship', head: '배송비' },
  { field: 'memo', head: '메모', kind: 'text', fixed: true, width: '88px' },
];
const isFigure = ({ kind }: Entry) => kind === 'count' || kind === 'money';

const grouped = (text: string) => fmtNum(ebInt(text)) || text;

/** Into the ledger. The sign that nobody sees keeps it apart from the word for offering something on KREAM. */
const ENTER = '등록\u2060';

const COLUMNS: FixedColumn<(row: BuyRow, line: HTMLElement) => HTMLElement>[] = [
  {
    heading: ENTER,
    look: 'c',
    width: '40px',
    cell: tickCell,
    full: '체크한 줄만 [전표 등록] 때 장부에 올려요',
  },
  ...ENTRIES.map(entry => ({
    heading: entry.head,
    look: isFigure(entry) ? 'n' : '',
    width: entry.width,
    ...(entry.field === NAME && { grows: true as const }),
    cell: (row: BuyRow) => entryCell(row, entry),
  })),
  { heading: '', look: 'c', width: '32px', cell: removeCell },
];

export function bindBuyTable(): void {
  const frame = $('ebRows').closest('table')!;
  putHead(frame, COLUMNS);
  putWidths(frame, COLUMNS);
  table = longTable($('ebRows'), lineAt);
  setInterval(renewDay, DAY_CHECK_MS);
}

// ---- one row ------------------------------------------------------------------------------------------------

function tickCell(row: BuyRow, line: HTMLElement): HTMLElement {
  const [cell, tick] = [el('td'), el('input')];
  tick.type = 'checkbox';
  tick.ariaLabel = '이 줄 등록';
  tick.checked = !row._skip;
  const mark = () => {
    line.classList.toggle('skip', Boolean(row._skip));
    const lacksModel = row._skip && row._ord && !row.model.trim();
    line.title = lacksModel ? '모델번호가 없어 기본으로 뺐어요. 등록하려면 체크하세요.' : '';
  };
  tick.addEventListener('change', () => {
    row._skip = !tick.checked;
    mark();
    ebCount();
  });
  mark();
  cell.append(tick);
  return cell;
}

function inputOf(row: BuyRow, entry: Entry): HTMLInputElement {
  const { field, head, kind, hint = '', isSample, fixed } = entry;
  const input = el('input', `inp sm${isFigure(entry) ? ' n' : ''}`);
  input.type = kind === 'day' ? 'date' : 'text';
  input.ariaLabel = head;
  // What a mall has not said is missing: a sample would look like its answer.
  input.placeholder = row._ord ? '' : hint;
  if (isSample) input.dataset.sample = hint;
  input.spellcheck = false;
  input.autocomplete = 'off';
  input.readOnly = Boolean(fixed && row._ord);
  if (isFigure(entry)) input.inputMode = 'numeric';
  input.value = kind === 'money' ? grouped(row[field]) : row[field];
  // An empty title would hide that of the line.
  if (kind === 'text' && row[field]) input.title = row[field];
  // A line with an amount that nobody can read stays behind when the others go into the books.
  const markAmount = () => {
    const isRight = kind === 'count' ? isCount : isAmount;
    const isWrong = isFigure(entry) && !isRight(row[field]);
    input.ariaInvalid = isWrong ? 'true' : null;
    if (kind === 'count') input.title = isWrong ? `수량은 ${MOST_PIECES}개까지 숫자로 적어 주세요.` : '';
  };
  markAmount();
  input.addEventListener('input', () => {
    row[field] = input.value;
    markAmount();
    ebCount();
  });
  if (kind === 'money') {
    input.addEventListener('blur', () => {
      takeAmount(input);
      row[field] = input.value;
      ebCount();
    });
  }
  if (field === 'model' && row._ord) {
    input.addEventListener('change', () => {
      const tick = input.closest('tr')!.querySelector<HTMLInputElement>('input[type=checkbox]')!;
      if (row._skip && row.model.trim()) tick.click();
    });
  }
  return input;
}

const OTHER = '기타(직접 입력)';

/** A list of malls, or a field for any other place. */
function shopFields(row: BuyRow, entry: Entry): HTMLElement[] {
  if (row._ord) return [el('span', 'erp-said clip', row.shop)];
  const list = el('select', 'inp sm');
  list.ariaLabel = entry.head;
  const names = ['구매처 선택', ...EB.shops, OTHER];
  list.append(
    ...names.map((name, at) => {
      const option = el('option', '', name);
      option.value = at ? name : '';
      return option;
    }),
  );
  const field = inputOf(row, { ...entry, kind: 'text', hint: '구매처 직접 입력' });
  field.maxLength = 30;
  const back = el('button', 'btn quiet ico sm', '▾');
  back.type = 'button';
  back.title = back.ariaLabel = '목록에서 고르기';
  const show = (isOther: boolean) => {
    list.hidden = isOther;
    field.hidden = back.hidden = !isOther;
  };
  list.value = row.shop;
  show(row.shop !== '' && !EB.shops.includes(row.shop));
  list.addEventListener('change', () => {
    const isOther = list.value === OTHER;
    row.shop = field.value = isOther ? '' : list.value;
    show(isOther);
    if (isOther) field.focus();
  });
  back.addEventListener('click', () => {
    row.shop = list.value = field.value = '';
    show(false);
    list.focus();
  });
  return [list, field, back];
}

function entryCell(row: BuyRow, entry: Entry): HTMLElement {
  const cell = el('td');
  if (entry.kind === 'shop') {
    const box = el('div', 'erp-shop');
    box.append(...shopFields(row, entry));
    cell.append(box);
  } else cell.append(inputOf(row, entry));
  return cell;
}

function removeCell(row: BuyRow): HTMLElement {
  const [cell, remove] = [el('td'), el('button', 'btn quiet ico sm', '×')];
  remove.type = 'button';
  remove.title = remove.ariaLabel = '이 줄 지우기';
  remove.addEventListener('click', () => {
    EB.rows = EB.rows.filter(other => other !== row);
    paintEb();
  });
  cell.append(remove);
  return cell;
}

function rowOf(row: BuyRow): HTMLTableRowElement {
  const line = el('tr');
  line.append(...cellsOf(COLUMNS, row, line));
  const showSamples = () => {
    for (const input of line.querySelectorAll<HTMLInputElement>('[data-sample]'))
      input.placeholder = hasContent(row) ? '' : input.dataset.sample!;
  };
  showSamples();
  for (const event of ['input', 'change']) line.addEventListener(event, showSamples);
  return line;
}

// ---- all ----------------------------------------------------------------------------------------------------

let table: LongTable;
const lines = new WeakMap<BuyRow, HTMLTableRowElement>();

function lineAt(at: number): HTMLTableRowElement {
  const row = EB.rows[at]!;
  const line = lines.get(row) ?? rowOf(row);
  lines.set(row, line);
  hold(row, line);
  return line;
}

function hold(row: BuyRow, line: HTMLElement): void {
  const isSent = EB.sending.has(row);
  for (const control of line.querySelectorAll<HTMLInputElement>('input, select, button')) {
    control.disabled = isSent;
  }
}

/** Begins or, without any rows, ends a save. */
export function ebSending(rows: BuyRow[] = []): void {
  const before = EB.sending;
  EB.sending = new Set(rows);
  for (const row of [...before, ...rows]) {
    const line = lines.get(row);
    if (line) hold(row, line);
  }
  ebCount();
}

/** A line that stays keeps what is being typed there; `changed` ones are made anew. */
export function paintEb(changed: Iterable<BuyRow> = EB.rows): void {
  if (!EB.rows.length) {
    EB.rows = [ebBlank()];
    EB.source = 'manual';
  }
  const focused = document.activeElement;
  for (const row of changed) if (!lines.get(row)?.contains(focused)) lines.delete(row);
  table.show(
    EB.rows.length,
    EB.rows.findIndex(row => lines.get(row)?.contains(focused)),
  );
  ebCount();
  paintOrderNote();
}

/** Below the results of a collection: it goes with the last purchase that has still to be saved. */
export function paintOrderNote(): void {
  const note = $('ebOrdTable').querySelector('.unsaved');
  const count = EB.rows.filter(({ _ord }) => _ord).length;
  if (!count) note?.remove();
  else if (note)
    note.textContent = `새 매입 ${fmtNum(count)}줄을 아래 매입 표에 올렸어요. 확인·수정한 뒤 [전표 등록]을 눌러야 장부에 들어가요.`;
}

let today = ebToday();

/** Whoever leaves the program open buys on another day than the line was made that waits for it. */
function renewDay(): void {
  const before = today;
  today = ebToday();
  if (today === before) return;
  for (const row of EB.rows) {
    if (row.buy_date !== before || hasContent(row)) continue;
    row.buy_date = today;
    const field = lines.get(row)?.querySelector<HTMLInputElement>('[type=date]');
    if (field) field.value = today;
  }
}

/** After every change of the table. */
function ebCount(): void {
  keepTyped();
  makeRoom($('ebRows'), EB.rows, ({ total_price }) => [ebInt(total_price)]);
  const count = EB.rows.filter(ebFilled).length;
  const save = $<HTMLButtonElement>('ebSave');
  save.textContent = count ? `전표 등록 (${fmtNum(count)}줄)` : '전표 등록';
  const isSaving = EB.sending.size > 0;
  save.disabled = !count || isSaving;
  for (const id of ['ebPick', 'ebClear']) $<HTMLButtonElement>(id).disabled = isSaving;
}

const MOST_LINES = 30;

/** What could not be read or saved, and why. */
export function ebProblems(problems: string[]): void {
  const box = $('ebBad');
  const shown = problems.slice(0, MOST_LINES).map(text => el('li', '', text));
  if (problems.length > MOST_LINES) shown.push(el('li', '', `…외 ${problems.length - MOST_LINES}줄`));
  box.replaceChildren(...shown);
  box.hidden = problems.length === 0;
}
