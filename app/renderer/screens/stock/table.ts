/** The table of the products whose stock was looked up. */
import { change } from '../../../contract/change.ts';
import type { StockItem, StockRow } from '../../../contract/page.ts';
import { fillBrandSel, normQ } from '../../frame/filters.ts';
import { fmtNum } from '../../frame/format.ts';
import { $, el } from '../../frame/state.ts';
import { pictureOf } from '../../product/listing.ts';
import { bySize } from '../../product/size-lists.ts';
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

const brandList = () => $<HTMLSelectElement>('skBrand');

function isShown({ title, brand, model_no, shop, url }: StockItem): boolean {
  const [chosen, words] = [brandList().value, normQ($<HTMLInputElement>('skFind').value)];
  const text = normQ([title, brand, model_no, shop, url].join(' '));
  return (!chosen || brand.trim() === chosen) && text.includes(words);
}

export function paintStock({ rows, loadingUrl }: Table, acts: Acts): void {
  fillBrandSel(
    brandList(),
    rows.map(({ brand }) => brand),
  );
  const shown = rows.filter(isShown);
  const isNew = loadingUrl !== '' && !rows.some(({ url }) => url === loadingUrl);
  const [all, some] = [fmtNum(rows.length), fmtNum(shown.length)];
  $('skCount').textContent = shown.length === rows.length ? all : `${some} / ${all}`;
  $('skEmpty').hidden = rows.length === 0 || shown.length > 0;
  $('skCard').hidden = rows.length === 0 && !isNew;
  $('skNone').hidden = !$('skCard').hidden;
  $('skRows').replaceChildren(
    ...(isNew ? [busyRow(loadingUrl)] : []),
    ...shown.map(row =>
      row.url === loadingUrl ? busyRow(loadingUrl, row) : rowOf(row, acts, loadingUrl !== ''),
    ),
  );
}

// ---- its rows ---------------------------------------------------------------------------------------------

/** What others wrote, with its whole text at the pointer. */
function said(text: string, look = ''): HTMLTableCellElement {
  const cell = el('td', `noi18n ${look}`.trim(), text || '—');
  cell.title = text;
  return cell;
}

function cellWith(look: string, ...content: (Node | string)[]): HTMLTableCellElement {
  const cell = el('td', look);
  cell.append(...content);
  return cell;
}

const nameCell = (title: string) => {
  const cell = cellWith('wrap', el('span', 'name noi18n', title || '—'));
  cell.title = title;
  return cell;
};

function busyRow(address: string, row?: StockItem): HTMLElement {
  const line = el('tr');
  const state = cellWith(
    'edge wrap',
    el('span', 'tag run', '재고 조회 중…'),
    el('small', '', '쇼핑몰 화면을 열어 사이즈별 재고를 읽고 있어요'),
  );
  state.colSpan = 3;
  line.append(
    el('td', '', row?.shop || '—'),
    cellWith('c', ...(row?.thumb ? [pictureOf(row.thumb, 'm')] : [])),
    row ? said(row.brand) : el('td', '', '새 상품'),
    row ? said(row.model_no, 'key') : el('td', 'key'),
    nameCell(row?.title ?? address),
    state,
    el('td'),
  );
  return line;
}

function sizeChip(row: StockRow): HTMLElement {
  const chip = el('li', sizeTone(row));
  chip.append(el('b', 'noi18n', row.size), el('span', '', sizeText(row)));
  return chip;
}

function buttons(row: StockItem, acts: Acts, isBusy: boolean): HTMLElement {
  const box = el('div', 'stock-acts');
  for (const [label, act] of Object.entries(acts)) {
    const button = el('button', 'btn sm', label);
    button.type = 'button';
    button.addEventListener('click', () => act(row));
    if (act === acts.삭제) button.dataset.removes = '';
    if (act === acts['다시 조회']) change(button, { title: HINT, disabled: isBusy });
    box.append(button);
  }
  return box;
}

function rowOf(row: StockItem, acts: Acts, isBusy: boolean): HTMLElement {
  const line = el('tr');
  const sizes = el('ul', 'stock-sizes');
  sizes.append(...[...row.sizes].sort(bySize).map(sizeChip));
  const total = el('td', 'n wrap total', totalText(row.sizes));
  total.classList.toggle('sold', row.sizes.every(isSold));
  const when = cellWith('edge', el('span', '', agoText(row.at)), el('small', '', SOURCES[row.from]));
  when.title = new Date(row.at).toLocaleString('ko-KR');
  line.append(
    cellWith('wrap', el('b', '', row.shop || '—')),
    cellWith('c', ...(row.thumb ? [pictureOf(row.thumb, 'm')] : [])),
    said(row.brand),
    said(row.model_no, 'key'),
    nameCell(row.title),
    cellWith('edge wrap', sizes),
    total,
    when,
    cellWith('wrap', buttons(row, acts, isBusy)),
  );
  return line;
}
