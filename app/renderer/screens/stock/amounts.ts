/** What the table says of a product's sizes, and of the time when they were read. */
import type { StockItem, StockRow } from '../../../contract/page.ts';
import { fmtNum } from '../../frame/format.ts';
import { stockText } from '../../product/amounts.ts';

/**
 * The highest count that still gets the low tone: 3 is low, 4 is not.
 */
const FEW = 3;

/**
 * A count of 0 is sold out whatever avail says; avail decides only when the count is null, that
 * is, not known.
 */
export const isSold = ({ qty, avail }: StockRow) => qty === 0 || (qty === null && !avail);

/**
 * A size that can be bought but has no count gets no tone, as nothing shows that few are left.
 */
export function sizeTone(row: StockRow): '' | 'sold' | 'low' {
  if (isSold(row)) return 'sold';
  return row.qty !== null && row.qty <= FEW ? 'low' : '';
}

export const sizeText = (row: StockRow) => (isSold(row) ? '품절' : stockText(row));

/**
 * Sums up the sizes that can still be bought. With counts of 5, null (available) and 0, two sizes
 * are open and one is counted, so the text is '5개 이상'. An empty list reads as all sold out.
 */
export function totalText(sizes: StockRow[]): string {
  const open = sizes.filter(row => !isSold(row));
  if (open.length === 0) return '전 사이즈 품절';
  const counted = open.filter(({ qty }) => qty !== null);
  // No open size has a count, so sizes are counted instead: 2 open of 5 gives 2/5.
  if (counted.length === 0) return `구매 가능 ${open.length}/${sizes.length}사이즈`;
  const sum = counted.reduce((all, { qty }) => all + qty!, 0);
  // The sum is a lower bound if an open size has no count, or if a count is marked with cap.
  const isLeast = counted.length < open.length || counted.some(({ cap }) => cap);
  return `${fmtNum(sum)}${isLeast ? '개 이상' : '개'}`;
}

/**
 * The Record type makes the compiler ask for a text as soon as StockItem gets another source.
 */
export const SOURCES: Record<StockItem['from'], string> = {
  site: '방금 읽음',
  local: '1시간 기억',
  shared: '최근 확인(1시간)',
};

/**
 * Time passed since the reading, in the largest unit that fits; 119 minutes is still 1 hour, as
 * hours and days are rounded down. The second parameter lets a caller fix the present.
 */
export function agoText(at: string, now = Date.now()): string {
  // Half a minute is still none.
  const minutes = Math.max(0, Math.ceil((now - Date.parse(at)) / 60_000 - 0.5));
  // A date that can't be parsed gives NaN, which passes through Math.max and would otherwise end
  // up in the last line's text. A time in the future has already become 0.
  if (Number.isNaN(minutes)) return '';
  if (minutes < 1) return '방금';
  if (minutes < 60) return `${minutes}분 전`;
  if (minutes < 1440) return `${Math.floor(minutes / 60)}시간 전`;
  return `${Math.floor(minutes / 1440)}일 전`;
}
