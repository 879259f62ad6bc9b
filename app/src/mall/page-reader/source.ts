/** In the page: what its source holds, whether or not it was drawn. Part of the kit of `page-read.ts`. */
import { oneLine } from '../page-kit.ts';
import type { DetailMedia, RawStockRow } from '../records.ts';
import type { ReaderSpec } from './spec.ts';

/** The first group of a pattern in the source; a pattern that can't be read finds nothing. */
export const firstIn = (source: string, re: string | null | undefined): string => {
  try {
    return (re && new RegExp(re).exec(source)?.[1]) || '';
  } catch {
    return '';
  }
};

const joined = (found: RegExpMatchArray, groups: number[]) =>
  groups.map(group => (found[group] ?? '').trim()).filter(Boolean);

/** A count as stock rows say it: below 0 for a size that is there without one. */
const countIn = (found: RegExpMatchArray, stock: NonNullable<ReaderSpec['stock']>): number => {
  const { qty, avail, sold, unlim } = stock;
  if (avail) return new RegExp(avail).test(found[qty] ?? '') ? -1 : 0;
  if (sold && new RegExp(sold.re).test(found[sold.g] ?? '')) return 0;
  const count = found[qty] === undefined ? Number.NaN : Number(found[qty]);
  return count === 0 && unlim && found[unlim[0]] === unlim[1] ? 999 : count;
};

const optionIn = (found: RegExpMatchArray, opt: number | number[] | null): string => {
  if (opt === null) return '';
  const text = Array.isArray(opt) ? joined(found, opt).join('/') : (found[opt] ?? '');
  return text.slice(0, 60);
};

/** By an option's name what it costs more, as a page writes it: `280 (+10,000원)`, perhaps with marks before it. */
const surchargesIn = (source: string): Map<string, number> => {
  const found = new Map<string, number>();
  for (const { index, 1: more = '' } of source.matchAll(/\(\s*\+\s*([\d,]{3,})\s*원?\s*\)/g)) {
    const before = source.slice(Math.max(0, index - 300), index).replace(/^[^<]*>/, '');
    const lines = before.split(/<[^>]*>/).map(oneLine);
    const name = (lines.findLast(Boolean) ?? '').replace(/^(?:[[(][^\])]*[\])]\s*)+/, '');
    if (name && !found.has(name)) found.set(name, Number(more.replaceAll(',', '')));
  }
  return found;
};

/** Rows that say what an option costs on top: of the product's own price, though none may cost just that any more. */
export const onTop = (rows: RawStockRow[]): RawStockRow[] => [...rows, ['', 0, 0]];

/** Several colours have the size: its name alone doesn't say whose price stands beside it. */
export const isOfSeveral = (rows: RawStockRow[], [size, , , opt]: RawStockRow) =>
  rows.some(([other, , , its]) => other === size && its !== opt);

/**
 * Where a mall's data has no prices, its page may still say what its options cost more. `areOnTop`: prices that the data
 * has say just that.
 */
export const withSurcharges = (rows: RawStockRow[], source: string, areOnTop = false): RawStockRow[] => {
  if (!rows.length || (!areOnTop && rows.some(([, , price]) => Number.isFinite(price)))) return rows;
  const more = surchargesIn(source);
  const told = rows.map((row): RawStockRow => {
    const [size, left, price, opt = ''] = row;
    if (Number.isFinite(price)) return row;
    return [size, left, more.get(opt) ?? (isOfSeveral(rows, row) ? 0 : (more.get(size) ?? 0)), opt];
  });
  return told.some(([, , price]) => price) ? onTop(told) : rows;
};

export const rowsIn = (source: string, stock: ReaderSpec['stock']): RawStockRow[] => {
  const rows: RawStockRow[] = [];
  if (!stock) return rows;
  const priceGroup = stock.add ?? stock.px;
  try {
    for (const found of source.matchAll(new RegExp(stock.re, 'g'))) {
      const parts = joined(found, stock.size);
      const size = stock.last ? (parts.at(-1) ?? '') : parts.join(' ');
      const price = priceGroup === null ? Number.NaN : Number(found[priceGroup] ?? Number.NaN);
      rows.push([size, countIn(found, stock), price, optionIn(found, stock.opt)]);
      if (rows.length >= 200) break;
    }
  } catch {
    // The rows found so far are as good as before.
  }
  return withSurcharges(rows, source, stock.add !== null);
};

/** Addresses of the pictures and frames that show the product in detail. */
export const mediaIn = (doc: Document, base: string): DetailMedia => {
  const addresses = (elements: NodeListOf<Element>, names: string[]) => {
    const found = [...elements].map(element => {
      const address = names.map(name => element.getAttribute(name)).find(Boolean);
      return address ? (URL.parse(address, base)?.href ?? '') : '';
    });
    return [...new Set(found)].filter(address => address.startsWith('https:'));
  };
  const ornament =
    /logo|icon|btn|button|badge|sprite|blank|banner_|_banner|coupon|common_|spacer|\.gif(\?|$)/i;
  const images = addresses(doc.querySelectorAll('img'), ['data-src', 'data-original', 'src']);
  const frames = addresses(doc.querySelectorAll('iframe'), ['src']);
  return {
    imgs: images.filter(address => !ornament.test(address)).slice(-12),
    frames: frames.filter(address => /detail|desc|dscrp/i.test(address)).slice(0, 2),
  };
};

export const SOURCE_KIT = {
  oneLine,
  firstIn,
  joined,
  countIn,
  optionIn,
  surchargesIn,
  onTop,
  isOfSeveral,
  withSurcharges,
  rowsIn,
  mediaIn,
};
