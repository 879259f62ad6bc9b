/** A product's prices by size in the form in which the maker's server judges them. */
import type { PoizonData, PricedSize, SizeOffers } from '../../contract/page/product.ts';

/** In won. What KREAM doesn't have for the size is left out. */
export interface KreamEntry {
  size: string;
  fast?: { price: number };
  normal?: { price: number };
  /** With a flaw. */
  grade95?: { price: number };
  overseas?: { price: number };
  instant_sell?: number;
}
export interface PoizonEntry {
  label: string;
  bid: number;
}

const KREAM_SIZE_OK = /^[0-9A-Za-z][0-9A-Za-z .()-]{0,15}$/;
const MOST_KREAM = 40;
const MOST_POIZON = 60;
const LABEL = 60;
/** Less is a placeholder. */
const LEAST_WON = 1000;

const isPrice = (won: number | null): won is number => won !== null && won >= LEAST_WON;
const offer = <K extends string>(name: K, price: number | null) =>
  (isPrice(price) ? { [name]: { price } } : {}) as { [N in K]?: { price: number } };

export const kreamEntries = (sizes: SizeOffers[]): KreamEntry[] =>
  sizes
    .filter(({ size, fast, normal }) => KREAM_SIZE_OK.test(size) && (isPrice(fast) || isPrice(normal)))
    .slice(0, MOST_KREAM)
    .map(({ size, fast, normal, f95, overseas, bid }) => ({
      size,
      ...offer('fast', fast),
      ...offer('normal', normal),
      ...offer('grade95', f95),
      ...offer('overseas', overseas),
      ...(isPrice(bid) && { instant_sell: bid }),
    }));

/** One listing may have a size in several colours: the cheapest stands for it. */
export const cheapest = <Row extends PricedSize>(rows: Row[]): Row[] => {
  const sizes = new Map<string, Row>();
  const worth = (row?: Row) => row?.price ?? Number.POSITIVE_INFINITY;
  for (const row of rows)
    if (!sizes.has(row.size) || worth(row) < worth(sizes.get(row.size))) sizes.set(row.size, row);
  return [...sizes.values()];
};

/** What the product costs itself, where nothing but its sizes has a price. */
export const leastPrice = (sizes: PricedSize[] | null = null): number | null => {
  const prices = (sizes ?? []).flatMap(({ price }) => price ?? []);
  return prices.length ? Math.min(...prices) : null;
};

type Unpriced = Partial<Pick<PoizonData, 'cn_price' | 'unpriced'>> & { cn_sizes?: PricedSize[] | null };

/** A price that POIZON was too busy to tell, once its sizes are read. */
export const fillPrice = (data: Unpriced) => {
  const price = data.unpriced ? leastPrice(data.cn_sizes) : null;
  if (price === null) return;
  data.cn_price = price;
  delete data.unpriced;
};

/** A bare number is a Korean size. */
const labelOf = (size: string) => (/^\d/.test(size) ? `KR ${size}` : size.slice(0, LABEL));

export const poizonEntries = (sizes: PricedSize[]): PoizonEntry[] => {
  const priced = sizes.flatMap(({ size, price }) =>
    price && price > 0 ? [{ size: labelOf(size), price }] : [],
  );
  return cheapest(priced.slice(0, MOST_POIZON)).map(({ size, price }) => ({ label: size, bid: price }));
};

/** The system in which the sizes are written, by the first of them. */
export const poizonSystem = ([first]: PoizonEntry[]): string =>
  /^(US Men|US Women|KR|JP|EU|US|UK|SIZE) /i.exec(first?.label ?? '')?.[1] ?? 'KR';
