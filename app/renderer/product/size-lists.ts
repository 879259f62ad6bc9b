/** What a product's sizes cost and how many are left: the lists under their rows. */
import type { SizePrice, StockRow } from '../../contract/page.ts';
import { byOption, bySizeAsc } from '../../contract/size-order.ts';
import { between, won } from '../frame/format.ts';
import { el } from '../frame/state.ts';
import { signedWon, stockText } from './amounts.ts';
import { type Fold, fillFold } from './fold.ts';

/** One size. Its texts stand apart, so that each can be translated. */
function sizeRow(size: string, texts: string[], look = ''): HTMLElement {
  const row = el('div', look);
  const value = el('b');
  value.append(...between(texts, ' · '));
  row.append(el('span', 'noi18n', size), value);
  return row;
}

export const sizeNote = (text: string) => el('p', 'note', text);

function stockRow(row: StockRow): HTMLElement {
  const look = row.qty === 0 ? 'sold' : row.qty === null && !row.avail ? 'unsure' : '';
  const extra = row.add && row.add > 0 ? [signedWon(row.add)] : [];
  return sizeRow(row.size, [stockText(row), ...extra], look);
}

/** A size may have a colour, or a whole product of a bundle, before it. */
function columnsFor(sizes: StockRow[]): 1 | 2 | 3 {
  const longest = Math.max(0, ...sizes.map(({ size }) => size.length));
  if (longest > 12) return 1;
  return longest > 6 || sizes.some(({ add }) => add) ? 2 : 3;
}

/** No rows: the stock was not read yet. */
export function fillStock(
  fold: Fold,
  summary: HTMLElement,
  rows: StockRow[] | undefined,
  canRead: boolean,
): void {
  const sizes = [...(rows ?? [])].sort(byOption);
  const head = el('div', 'head');
  head.append(el('span', '', '사이즈'), el('span', '', '재고 수량'));
  fillFold(fold, sizes.length ? [head, ...sizes.map(stockRow)] : []);
  const columns = columnsFor(sizes);
  fold.box.classList.toggle('one', columns === 1);
  fold.box.classList.toggle('two', columns === 2);
  fold.button.disabled = rows ? sizes.length === 0 : !canRead;
  summary.title = rows || canRead ? '' : '이 쇼핑몰은 아직 사이즈별 재고를 읽지 못해요.';
  summary.textContent = !rows ? '✔ 눌러 확인' : sizes.length ? '재고 현황' : '사이즈 정보 없음';
}

/** What each size fetches at once. */
export function fillInstant(fold: Fold, sizes: SizePrice[] | null | undefined, best?: string | null): void {
  const rows = [...(sizes ?? [])].sort(bySizeAsc).map(({ size, price }) => {
    const row = sizeRow(size, [won(price)], size === best ? 'best' : '');
    if (size === best) row.firstElementChild!.after(el('small', '', '(수익이 가장 큰 사이즈)'));
    return row;
  });
  fillFold(fold, rows);
  fold.button.disabled = rows.length === 0;
}

/** Prices that are read when the user asks for them; an empty list was read in vain. */
export function fillPrices(
  fold: Fold,
  sizes: { size: string; price: number | null }[] | null | undefined,
  words: { none: string; noPrice: string },
  canRead: boolean,
): void {
  const rows = [...(sizes ?? [])]
    .sort(bySizeAsc)
    .map(({ size, price }) => sizeRow(size, [price ? won(price) : words.noPrice], price ? '' : 'unsure'));
  fillFold(fold, sizes && rows.length === 0 ? [sizeNote(words.none)] : rows);
  fold.button.disabled = !sizes && !canRead;
}
