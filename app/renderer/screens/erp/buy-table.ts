/** The table of purchases: one order line each, typed in, read from a file or collected from the malls. */
import { makeRoom } from '../../frame/amount-room.ts';
import { fmtNum } from '../../frame/format.ts';
import { type LongTable, longTable } from '../../frame/long-table.ts';
import { $, el } from '../../frame/state.ts';
import { keepTyped } from './draft.ts';
import { takeAmount } from './ledger-list.ts';
import { type BuyRow, EB, ebBlank, ebFilled, ebInt, hasContent, isAmount } from './state.ts';

type Field = Exclude<keyof BuyRow, `_${string}`>;
interface Column {
  field: Field;
  head: string;
  kind: 'day' | 'shop' | 'text' | 'count' | 'money';
  hint?: string;
  /** The hint is an example, which beside a purchase would look like its data. */
  isSample?: true;
  /** The mall has said it: shown, not changed. */
  fixed?: true;
}

const EB_COLS: Column[] = [
  { field: 'buy_date', head: '구매일', kind: 'day' },
  { field: 'shop', head: '구매처', kind: 'shop', fixed: true },
  { field: 'order_no', head: '주문번호', kind: 'text', hint: '비우면 임시 번호', fixed: true },
  { field: 'brand', head: '브랜드', kind: 'text' },
  { field: 'model', head: '모델번호', kind: 'text', hint: 'DD1391-100', isSample: true },
  { field: 'name', head: '상품명', kind: 'text' },
  { field: 'size', head: '사이즈', kind: 'text', hint: '270', isSample: true },
  { field: 'qty', head: '수량', kind: 'count', hint: '1' },
  { field: 'total_price', head: '총 결제액', kind: 'money', hint: '0' },
  { field: 'buy_fee', head: '매입 수수료', kind: 'money', hint: '0', fixed: true },
  { field: 'buy_ship', head: '배송비', kind: 'money', hint: '0', fixed: true },
  { field: 'memo', head: '메모', kind: 'text', fixed: true },
];

const grouped = (text: string) => fmtNum(ebInt(text)) || text;

/** Into the ledger. The sign that nobody sees keeps it apart from the word for offering something on KREAM. */
const ENTER = '등록\u2060';

export function bindBuyTable(): void {
  const first = el('th', 'c', ENTER);
  first.title = '체크한 줄만 [전표 등록] 때 장부에 올려요';
  const heads = EB_COLS.map(({ head, kind }) => el('th', ['count', 'money'].includes(kind) ? 'n' : '', head));
  $('ebCols').replaceChildren(first, ...heads, el('th'));
  table = longTable($('ebRows'), lineAt);
}

// ---- one row ------------------------------------------------------------------------------------------------

function tickCell(row: BuyRow, line: HTMLElement): HTMLElement {
  const [cell, tick] = [el('td', 'c'), el('input')];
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

function inputOf(row: BuyRow, { field, head, kind, hint = '', fixed }: Column): HTMLInputElement {
  const input = el('input', `inp sm${['count', 'money'].includes(kind) ? ' n' : ''}`);
  input.type = kind === 'day' ? 'date' : 'text';
  input.ariaLabel = head;
  // What a mall has not said is missing: a sample would look like its answer.
  input.placeholder = row._ord ? '' : hint;
  input.spellcheck = false;
  input.autocomplete = 'off';
  input.readOnly = Boolean(fixed && row._ord);
  if (kind === 'count' || kind === 'money') input.inputMode = 'numeric';
  input.value = kind === 'money' ? grouped(row[field]) : row[field];
  // An empty title would hide that of the line.
  if (kind === 'text' && row[field]) input.title = row[field];
  // A line with an amount that nobody can read stays behind when the others go into the books.
  const markAmount = () => {
    const isWrong = (kind === 'count' || kind === 'money') && !isAmount(row[field]);
    input.ariaInvalid = isWrong ? 'true' : null;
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
function ebShopCell(row: BuyRow, column: Column): HTMLElement[] {
  if (row._ord) return [el('span', 'erp-said clip', row.shop)];
  const list = el('select', 'inp sm');
  list.ariaLabel = column.head;
  const names = ['구매처 선택', ...EB.shops, OTHER];
  list.append(
    ...names.map((name, at) => {
      const option = el('option', '', name);
      option.value = at ? name : '';
      return option;
    }),
  );
  const field = inputOf(row, { ...column, kind: 'text', hint: '구매처 직접 입력' });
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

function rowOf(row: BuyRow): HTMLTableRowElement {
  const line = el('tr');
  const cells = EB_COLS.map(column => {
    const cell = el('td');
    if (column.kind === 'shop') {
      const box = el('div', 'erp-shop');
      box.append(...ebShopCell(row, column));
      cell.append(box);
    } else cell.append(inputOf(row, column));
    return cell;
  });
  const showSamples = () => {
    EB_COLS.forEach(({ isSample, hint }, at) => {
      if (isSample) cells[at]!.querySelector('input')!.placeholder = hasContent(row) ? '' : hint!;
    });
  };
  showSamples();
  for (const event of ['input', 'change']) line.addEventListener(event, showSamples);
  const [last, remove] = [el('td', 'c'), el('button', 'btn quiet ico sm', '×')];
  remove.type = 'button';
  remove.title = remove.ariaLabel = '이 줄 지우기';
  remove.addEventListener('click', () => {
    EB.rows = EB.rows.filter(other => other !== row);
    paintEb();
  });
  last.append(remove);
  line.append(tickCell(row, line), ...cells, last);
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
}

/** After every change of the table. */
export function ebCount(): void {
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
