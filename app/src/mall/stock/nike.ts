/** Nike's public product feed: name, prices and which sizes there are. Nobody is told how many are left. */
import type { MallInfo } from '../interfaces.ts';
import type { Json } from '../page-access.ts';
import type { StockResult } from '../records.ts';
import { NIKE_API } from '../sites/nike.ts';
import { apiDone, apiGet } from '../stock-frame.ts';

export interface NikeInfo extends MallInfo {
  /** The style code. */
  id: string;
  thumb: string;
  /** The list price. */
  original: number | null;
  status: string;
  /** `level`: the mall's own word for how many there are. */
  sizes: { size: string; available: boolean; level: string }[];
}

const MOST_SIZES = 60;
const MOST_DEPTH = 8;

const won = (value: unknown): number | null => (Number(value) > 0 ? Math.round(Number(value)) : null);
const listOf = (value: unknown): Json[] => (Array.isArray(value) ? value : []);

/** The first picture for lists, wherever the page's content has it. */
const pictureIn = (content: Json, depth = 0): string => {
  if (typeof content !== 'object' || content === null || depth > MOST_DEPTH) return '';
  const own = content.squarishURL;
  if (typeof own === 'string' && own.startsWith(NIKE_API.pictures)) return own.slice(0, 500);
  for (const inner of Object.values(content)) {
    const found = pictureIn(inner, depth + 1);
    if (found) return found;
  }
  return '';
};

const sizesOf = ({ skus, availableSkus }: Json): NikeInfo['sizes'] =>
  listOf(skus)
    .slice(0, MOST_SIZES)
    .map(({ id, nikeSize, countrySpecifications }) => {
      const local = listOf(countrySpecifications).find(({ localizedSize }) => localizedSize);
      const stock = listOf(availableSkus).find(one => (one.skuId ?? one.id) === id);
      return {
        size: String(local?.localizedSize ?? nikeSize ?? '').trim(),
        available: stock?.available === true,
        level: String(stock?.level ?? ''),
      };
    })
    .filter(({ size }) => size);

const styleIn = (url: string) => /\/([A-Z0-9]{6}-\d{3})(?:[/?#]|$)/.exec(url)?.[1];

export const nikeInfo = async (url: string): Promise<NikeInfo | null> => {
  const id = styleIn(url);
  const answer = id && (await apiGet(`${NIKE_API.feed}${id})`).catch(() => null));
  const [entry] = listOf(answer?.objects);
  const products = listOf(entry?.productInfo);
  const product = products.find(({ merchProduct }) => merchProduct?.styleColor === id) ?? products[0];
  if (!id || !product) return null;
  return {
    id,
    name: String(product.productContent?.fullTitle ?? '').slice(0, 300),
    thumb: pictureIn(entry.publishedContent),
    original: won(product.merchPrice?.fullPrice),
    sale: won(product.merchPrice?.currentPrice),
    status: String(product.merchProduct?.status ?? ''),
    sizes: sizesOf(product),
  };
};

export const nikeStock = async (url: string): Promise<StockResult | null> => {
  const info = await nikeInfo(url);
  const done = info && apiDone(info.sizes.map(({ size, available }) => [size, available ? -1 : 0]));
  return done && { ...done, levels: Object.fromEntries(info.sizes.map(({ size, level }) => [size, level])) };
};
