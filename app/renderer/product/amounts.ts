/** How a product's prices, counts and margins are written. */
import type { StockRow } from '../../contract/page.ts';
import { cnt, fmtNum, won } from '../frame/format.ts';

/** A price that may be missing, or be none. */
export const xWon = (price: unknown) =>
  Number.isInteger(price) && (price as number) > 0 ? won(price as number) : '—';

export const signedWon = (amount: number) => (amount < 0 ? '-' : '+') + won(Math.abs(amount));

/** The tone of a margin. */
export const toneOf = (margin: number) => (margin < 0 ? 'minus' : 'plus');

/** `15,300` is 1.5만건: cut, never rounded up. */
export function shortCnt(count: number): string {
  if (count < 10_000) return cnt(count);
  return `${fmtNum(Math.trunc(count / 1000) / 10)}만건`;
}

export function stockText(row?: Pick<StockRow, 'qty' | 'avail' | 'cap'>): string {
  if (!row) return '확인 불가';
  const { qty, avail, cap } = row;
  if (qty === 0) return '품절';
  // Some entries from the server have no count at all.
  if (qty == null) return avail ? '수량 있음' : '확인 불가';
  const isLeast = cap === true || (typeof cap === 'number' && qty >= cap);
  return `${fmtNum(qty)}개${isLeast ? '+' : ''}`;
}
