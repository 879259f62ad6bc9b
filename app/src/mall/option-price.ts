/** What one size costs more than another: the price to pay for it is the product's price and this on top. */
import type { StockRow } from '../../contract/page/product.ts';
import type { RawStockRow } from './records.ts';

const MOST = 10_000_000;
const isSurcharge = (value: unknown): value is number =>
  typeof value === 'number' && value >= 1 && value <= MOST;
const isPrice = (value: unknown): value is number =>
  typeof value === 'number' && Number.isFinite(value) && value >= 0;

const SURCHARGE = /\(\s*\+\s*([\d,]{3,})\s*원?\s*\)/;
/** Not what is left in stock. */
const FULL_PRICE = /(?:^|[^\d,])(\d{1,3}(?:,\d{3})+)\s*원?(?![\d,]|\s*개)/;
const numberOf = (text: string) => Number(text.replaceAll(',', ''));

/** A surcharge or a full price in an option's text. */
export const priceIn = (text?: string | null): { add?: number; px?: number } => {
  const more = SURCHARGE.exec(text ?? '')?.[1];
  if (more) return { add: numberOf(more) };
  const full = FULL_PRICE.exec(text ?? '')?.[1];
  return full ? { px: numberOf(full) } : {};
};

export const pricesIn = (rows: RawStockRow[]) => rows.map(([, , price]) => price);

/**
 * Turns full prices into surcharges over the cheapest, in place. `listed`: the prices of all options that the mall lists.
 * The cheapest may be sold out, or share its size with another; the product's price is still its own.
 */
export const finishPx = <Row extends Pick<StockRow, 'px' | 'add'>>(
  rows: Row[],
  listed: unknown[] = rows.map(({ px }) => px),
): Row[] => {
  const prices = listed.filter(isPrice);
  const base = prices.length ? Math.min(...prices) : 0;
  for (const row of rows) {
    if (Number.isFinite(row.px) && prices.length) {
      const more = Math.round(row.px! - base);
      if (isSurcharge(more)) row.add = more;
    }
    if (!isSurcharge(row.add)) delete row.add;
    delete row.px;
  }
  return rows;
};

const plain = (text: unknown) =>
  String(text ?? '')
    .toUpperCase()
    .replace(/[^A-Z0-9]/g, '');

/** The least surcharge of the options that name the model, or of all when none does. */
export const minAddFor = (
  rows: Partial<Pick<StockRow, 'opt' | 'size' | 'qty' | 'add'>>[] | unknown,
  key: string,
): number => {
  if (!Array.isArray(rows) || !rows.some(({ add }) => add > 0)) return 0;
  const wanted = plain(key);
  const named = wanted ? rows.filter(({ opt, size }) => plain(opt || size).includes(wanted)) : [];
  const chosen = named.length ? named : rows;
  const there = chosen.filter(({ qty }) => qty !== 0);
  return Math.min(...(there.length ? there : chosen).map(({ add }) => Math.max(add ?? 0, 0)));
};
