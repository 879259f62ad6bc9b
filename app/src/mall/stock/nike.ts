/** Nike's public product feed: name, prices and which sizes there are. Nobody is told how many are left. */
import type { MallInfo } from '../interfaces.ts';
import type { Json } from '../page-access.ts';
import type { StockResult } from '../records.ts';
import { NIKE_API } from '../sites/nike.ts';
import { apiDone, apiGet, listIn, named } from '../stock-frame.ts';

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

/** The first picture for lists, wherever the page's content has it. */
const pictureIn = (content: Json, depth = 0): string => {
  if (typeof content !== 'object' || content === null || depth > MOST_DEPTH) return '';
  const own = content[NIKE_API.picture];
  if (typeof own === 'string' && own.startsWith(NIKE_API.pictures)) return own.slice(0, 500);
  for (const inner of Object.values(content)) {
    const found = pictureIn(inner, depth + 1);
    if (found) return found;
  }
  return '';
};

const sizesOf = (product: Json): NikeInfo['sizes'] => {
  const stocks = listIn(product, NIKE_API.stocks).map(entry => named(entry, NIKE_API.stock));
  return listIn(product, NIKE_API.sizes)
    .slice(0, MOST_SIZES)
    .map(entry => {
      const size = named(entry, NIKE_API.size);
      const local = listIn(entry, NIKE_API.localSizes).map(one => one?.[NIKE_API.localSize]);
      const stock = stocks.find(({ id, otherId }) => (id ?? otherId) === size.id);
      return {
        size: String(local.find(Boolean) ?? size.name ?? '').trim(),
        available: stock?.available === true,
        level: String(stock?.level ?? ''),
      };
    })
    .filter(({ size }) => size);
};

export const nikeInfo = async (url: string): Promise<NikeInfo | null> => {
  const id = NIKE_API.styleCode.exec(url)?.[1];
  const answer = id && (await apiGet(`${NIKE_API.feed}${id})`).catch(() => null));
  const [entry] = listIn(answer, NIKE_API.entries);
  const products = listIn(entry, NIKE_API.products);
  const product = products.find(one => named(one, NIKE_API.product).style === id) ?? products[0];
  if (!id || !product) return null;
  const { name, full, current, status } = named(product, NIKE_API.product);
  return {
    id,
    name: String(name ?? '').slice(0, 300),
    thumb: pictureIn(entry[NIKE_API.content]),
    original: won(full),
    sale: won(current),
    status: String(status ?? ''),
    sizes: sizesOf(product),
  };
};

export const nikeStock = async (url: string): Promise<StockResult | null> => {
  const info = await nikeInfo(url);
  const done = info && apiDone(info.sizes.map(({ size, available }) => [size, available ? -1 : 0]));
  return done && { ...done, levels: Object.fromEntries(info.sizes.map(({ size, level }) => [size, level])) };
};
