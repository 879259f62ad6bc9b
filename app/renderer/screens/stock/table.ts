/** The table of the products whose stock was looked up. */
import { change } from '../../../contract/change.ts';
import type { StockItem, StockRow } from '../../../contract/page.ts';
import { byOption } from '../../../contract/size-order.ts';
import { cellsOf, type FixedColumn, putHead, putWidths, withRules } from '../../frame/columns.ts';
import { fillBrandSel, normQ } from '../../frame/filters.ts';
import { fmtNum } from '../../frame/format.ts';
import { $, el } from '../../frame/state.ts';
import { pictureOf } from '../../product/listing.ts';
import { agoText, isSold, SOURCES, sizeText, sizeTone, totalText } from './amounts.ts';

export interface Table {
  rows: StockItem[];
  /** The address that is being looked up; empty while none is. */
  loadingUrl: string;
}
export type Act = (row: StockItem) => void;
/** By the words on their buttons. */
type Acts = Record<'다시 조회' | '열기' | '삭제', Act>;

const HINT = '1시간이 지나지 않았으면 기억한 값을 보여 줘요.';

export function bindTable(): void {
  // Only the table's body has an id, so the table that gets the head and the widths is found from
  // there.
  const frame = $('skRows').closest('table')!;
  putHead(frame, COLUMNS);
  putWidths(frame, COLUMNS);
}

const brandList = () => $<HTMLSelectElement>('skBrand');

/**
 * The brand must be equal once trimmed, while the search words may stand anywhere in the five
 * joined fields. With no brand chosen and no words left after normQ, each row passes.
 */
function isShown({ title, brand, model_no, shop, url }: StockItem): boolean {
  const [chosen, words] = [brandList().value, normQ($<HTMLInputElement>('skFind').value)];
  const text = normQ([title, brand, model_no, shop, url].join(' '));
  return (!chosen || brand.trim() === chosen) && text.includes(words);
}

export function paintStock({ rows, loadingUrl }: Table, acts: Acts): void {
  // The brand list is filled before the rows are filtered, because isShown reads the chosen brand
  // from it.
  fillBrandSel(
    brandList(),
    rows.map(({ brand }) => brand),
  );
  const shown = rows.filter(isShown);
  // An address that no row has yet needs a line of its own. One that is already in the table is
  // shown as busy in its own row instead.
  const isNew = loadingUrl !== '' && !rows.some(({ url }) => url === loadingUrl);
  const [all, some] = [fmtNum(rows.length), fmtNum(shown.length)];
  // With 12 rows of which the filter leaves 3 this reads "3 / 12", and with all of them in sight
  // just "12".
  $('skCount').textContent = shown.length === rows.length ? all : `${some} / ${all}`;
  // This note is for a filter that nothing matches. A table without rows is told by `skNone`
  // instead.
  $('skEmpty').hidden = rows.length === 0 || shown.length > 0;
  // A first look-up must show its busy line, so the card appears although there are no rows yet.
  $('skCard').hidden = rows.length === 0 && !isNew;
  $('skNone').hidden = !$('skCard').hidden;
  const lines = shown.map(row =>
    row.url === loadingUrl
      ? cellsOf(BUSY_COLUMNS, loadingUrl, row)
      : cellsOf(COLUMNS, row, acts, loadingUrl !== ''),
  );
  // Added after the filter, so that the line of a new address is on top whatever brand or words
  // are chosen.
  if (isNew) lines.unshift(cellsOf(BUSY_COLUMNS, loadingUrl));
  $('skRows').replaceChildren(...lines.map(lineOf));
}

// ---- its rows ---------------------------------------------------------------------------------------------

/** What others wrote, with its whole text at the pointer. */
function said(text: string): HTMLElement {
  const cell = el('td', 'noi18n', text || '—');
  cell.title = text;
  return cell;
}

function cellWith(look: string, ...content: HTMLElement[]): HTMLTableCellElement {
  const cell = el('td', look);
  cell.append(...content);
  return cell;
}

/**
 * Without a row or without a picture the cell stays empty, but it is still made, so that the cells
 * after it keep their columns.
 */
const pictureCell = (row?: StockItem) => cellWith('', ...(row?.thumb ? [pictureOf(row.thumb, 'm')] : []));

function nameCell(title: string): HTMLElement {
  const cell = cellWith('wrap', el('span', 'name noi18n', title || '—'));
  cell.title = title;
  return cell;
}

/** While the product is looked up: it takes the place of what is not known yet. */
function busyCell(): HTMLElement {
  const cell = cellWith(
    'wrap',
    el('span', 'tag run', '재고 조회 중…'),
    el('small', '', '쇼핑몰 화면을 열어 사이즈별 재고를 읽고 있어요'),
  );
  // The busy cell covers its own column and those without a `busy`. Of 9 columns 7 have one, so it
  // spans 1 + 9 - 7 = 3: sizes, total and time. This holds only while the columns without `busy`
  // come right after the sizes.
  cell.colSpan = 1 + COLUMNS.length - BUSY_COLUMNS.length;
  return cell;
}

function sizeChip(row: StockRow): HTMLElement {
  const chip = el('li', sizeTone(row));
  chip.append(el('b', 'noi18n', row.size), el('span', '', sizeText(row)));
  return chip;
}

function sizesCell({ sizes }: StockItem): HTMLElement {
  const list = el('ul', 'stock-sizes');
  // sort() works in place, so a copy is sorted and the row keeps its own order.
  list.append(...[...sizes].sort(byOption).map(sizeChip));
  return cellWith('wrap', list);
}

function totalCell({ sizes }: StockItem): HTMLElement {
  const cell = el('td', 'wrap total', totalText(sizes));
  // every() is true for an empty list, so a product without sizes is marked as sold, too.
  cell.classList.toggle('sold', sizes.every(isSold));
  return cell;
}

function timeCell({ at, from }: StockItem): HTMLElement {
  const ago = agoText(at);
  // "Just read" is true for a minute only.
  const source = from === 'site' && ago !== '방금' ? [] : [el('small', '', SOURCES[from])];
  const cell = cellWith('', el('span', '', ago), ...source);
  cell.title = new Date(at).toLocaleString('ko-KR');
  return cell;
}

function actsCell(row: StockItem, acts: Acts, isBusy: boolean): HTMLElement {
  const box = el('div', 'stock-acts');
  for (const [label, act] of Object.entries(acts)) {
    const button = el('button', 'btn sm', label);
    button.type = 'button';
    button.addEventListener('click', () => act(row));
    // The buttons are told apart by their function, not by their label, so each action needs a
    // function of its own.
    if (act === acts.삭제) button.dataset.removes = '';
    // Only a second look-up has to wait for the running one; opening and removing stay possible
    // meanwhile.
    if (act === acts['다시 조회']) change(button, { title: HINT, disabled: isBusy });
    box.append(button);
  }
  return cellWith('wrap', box);
}

/**
 * A column without `busy` gives no cell to the line of a running look-up; busyCell spans its
 * place.
 */
interface StockColumn extends FixedColumn<(row: StockItem, acts: Acts, isBusy: boolean) => HTMLElement> {
  /** While the address is looked up, for the first time without a row. */
  busy?: (address: string, row?: StockItem) => HTMLElement;
}

const GOODS = { group: '상품 정보' };
const STOCK = { group: '재고' };
const LOOKUP = { group: '조회' };

const COLUMNS = withRules<StockColumn>([
  {
    ...GOODS,
    heading: '소싱처',
    width: 'var(--mall)',
    cell: ({ shop }) => cellWith('wrap', el('b', '', shop || '—')),
    busy: (_, row) => el('td', '', row?.shop || '—'),
  },
  {
    ...GOODS,
    heading: '이미지',
    look: 'c',
    width: '52px',
    cell: pictureCell,
    busy: (_, row) => pictureCell(row),
  },
  {
    ...GOODS,
    heading: '브랜드',
    width: '74px',
    cell: ({ brand }) => said(brand),
    busy: (_, row) => (row ? said(row.brand) : el('td', '', '새 상품')),
  },
  {
    ...GOODS,
    heading: '모델번호',
    look: 'key',
    width: '100px',
    cell: ({ model_no }) => said(model_no),
    busy: (_, row) => (row ? said(row.model_no) : el('td')),
  },
  {
    ...GOODS,
    heading: '상품명',
    width: '15%',
    cell: ({ title }) => nameCell(title),
    // A new product has no title yet, so its address stands there until the look-up ends.
    busy: (address, row) => nameCell(row?.title ?? address),
  },
  { ...STOCK, heading: '옵션(사이즈별 재고)', width: '0px', grows: true, cell: sizesCell, busy: busyCell },
  { ...STOCK, heading: '총 재고', look: 'n', width: '86px', cell: totalCell },
  { ...LOOKUP, heading: '조회 시각', width: '88px', cell: timeCell },
  { ...LOOKUP, heading: '', width: 'var(--acts)', cell: actsCell, busy: () => el('td') },
]);
/**
 * Puts `busy` in the place of `cell`, so that cellsOf can build both kinds of line. The cells then
 * get the address and perhaps a row, instead of the row and its actions.
 */
const BUSY_COLUMNS = COLUMNS.flatMap(column => (column.busy ? [{ ...column, cell: column.busy }] : []));

function lineOf(cells: HTMLElement[]): HTMLElement {
  const line = el('tr');
  line.append(...cells);
  return line;
}
