/** What the portal tells its sellers of a product. Every number follows from the product and the hour. */
import { goodsOn, type MarketGood } from '../../catalogue.ts';
import { seedOf } from '../../goods.ts';
import { quotesOf, tradesOf as tradesAt } from '../../quotes.ts';
import { peculiarityOf } from './peculiar.ts';

const MINUTE = 60_000;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;

const MANY_SIZES = Array.from({ length: 23 }, (_, step) => String(210 + step * 5));
export const PRODUCTS = goodsOn('poizon').map(good =>
  peculiarityOf(good.model).manySizes ? { ...good, sizes: MANY_SIZES } : good,
);

export const articleOf = ({ model }: MarketGood) => peculiarityOf(model).listedAs ?? model;
export const spuOf = ({ no }: MarketGood) => `110${no}`;
export const productOf = (spu: unknown) => PRODUCTS.find(good => spuOf(good) === String(spu));

/** A count as it is told to sellers. */
const told = (count: number) => {
  if (count === 0) return '-';
  if (count < 5) return '<5';
  return count < 5_000 ? count.toLocaleString('ko-KR') : `${Math.floor(count / 1_000)},000+`;
};

const KOREAN_SHARE = 0.07;
const salesOf = (count: number) => ({ sales: told(count), local: told(Math.round(count * KOREAN_SHARE)) });

const tradesOf = (good: MarketGood, now: number, count: number, size?: string) => {
  const { untraded = [] } = peculiarityOf(good.model);
  const sizes = good.sizes.filter(size => !untraded.includes(size));
  return size && !sizes.includes(size) ? [] : tradesAt('poizon', { ...good, sizes }, now, { count, size });
};

const averageOf = (good: MarketGood, now: number, count: number, size?: string) => {
  const hour = now - (now % HOUR);
  const prices = tradesOf(good, hour, count, size).map(({ price }) => price);
  if (!prices.length) return null;
  return Math.round(prices.reduce((sum, price) => sum + price, 0) / prices.length / 100) * 100;
};

// ---- sizes ----------------------------------------------------------------------------------------------

const THIRDS = ['', '⅓', '⅔'];
const european = (kr: number, brand: string) => {
  if (brand !== '아디다스') return String(Math.round((38 + (kr - 240) * 0.15) * 2) / 2);
  const thirds = 120 + ((kr - 250) / 5) * 2;
  return Math.floor(thirds / 3) + THIRDS[thirds % 3]!;
};

/** What a size is called in each size system. */
const namesOf = (size: string, brand: string): Record<string, string> => {
  const kr = Number(size);
  if (!kr) return { SIZE: size === 'ONE SIZE' ? 'FREE' : size };
  const us = (kr - 180) / 10;
  return {
    KR: size,
    JP: String(kr / 10),
    EU: european(kr, brand),
    US: String(us),
    'US Women': String(us + 1.5),
    UK: String(us - 1),
  };
};

/** `KR 270 (EU 42.5)`, `EU 42`, `M`. */
const labelOf = (names: Record<string, string>, good: MarketGood) => {
  const { system = 'KR', colourInSize } = peculiarityOf(good.model);
  if (names.SIZE) return names.SIZE;
  const size = system === 'KR' ? `KR ${names.KR} (EU ${names.EU})` : `${system} ${names[system]}`;
  return colourInSize ? `${good.name.split(' ').at(-1)} ${size}` : size;
};

const LESS = 5_000;
const recoloured = <Sku extends { id: string; label: string; exposed: number | null }>(
  sku: Sku,
  colour: string,
) => ({
  ...sku,
  id: `${sku.id}2`,
  label: sku.label.replace(/^\S+/, colour),
  exposed: sku.exposed && sku.exposed - LESS,
});

export const skusOf = (good: MarketGood, now: number) => {
  const { closed, secondColour } = peculiarityOf(good.model);
  const last = good.sizes.length - 1;
  /** The middle sizes are sold most. */
  const weight = (place: number) => (Math.min(place, last - place) + 0.5) / (last / 2 + 1) ** 2;
  const skus = quotesOf('poizon', good, now).map(({ size, normal }, place) => {
    const names = namesOf(size, good.brand);
    const average = averageOf(good, now, 5, size);
    return {
      id: `${spuOf(good)}${String(place + 1).padStart(2, '0')}`,
      size,
      names,
      label: labelOf(names, good),
      /** The price that buyers in China see, if they see one. */
      exposed: closed ? null : normal,
      average,
      ...salesOf(average ? Math.round(good.sales * (last ? weight(place) : 1)) : 0),
      open: !closed && seedOf(`${size}${good.no}`) % 11 > 0,
    };
  });
  return secondColour ? [...skus, ...skus.map(sku => recoloured(sku, secondColour))] : skus;
};
export type Sku = ReturnType<typeof skusOf>[number];

export const figuresOf = (good: MarketGood, now: number) => {
  const { closed } = peculiarityOf(good.model);
  const prices = closed ? [] : quotesOf('poizon', good, now).flatMap(({ normal }) => normal ?? []);
  return {
    average: averageOf(good, now, 20),
    exposed: prices.length ? Math.min(...prices) : null,
    ...salesOf(good.sales),
    open: !closed,
  };
};

// ---- trades ---------------------------------------------------------------------------------------------

const REGIONS = ['중국', '중국', '중국', '홍콩', '한국', '일본', '대만', '미국', '유럽'];
const SELLERS = ['한국 일반 판매자', '한국 일반 판매자', '중국 총판', '홍콩 일반 판매자', '일본 일반 판매자'];
const pick = (list: string[], what: string) => list[seedOf(what) % list.length]!;

const ago = (ms: number) => {
  if (ms < HOUR) return `${Math.max(1, Math.floor(ms / MINUTE))}분 전`;
  return ms < DAY ? `${Math.floor(ms / HOUR)}시간 전` : `${Math.floor(ms / DAY)}일 전`;
};

const KEPT = 90 * DAY;
const RENEWED = 10 * MINUTE;

/** The latest trades, of one size or of all. */
export const historyOf = (good: MarketGood, time: number, sku?: string) => {
  const now = time - (time % RENEWED);
  const skus = skusOf(good, now);
  const size = skus.find(({ id }) => id === sku)?.size;
  return tradesOf(good, now, 40, size)
    .filter(({ time }) => now - time < KEPT)
    .map(trade => ({
      price: trade.price,
      time: ago(now - trade.time),
      address: pick(REGIONS, `${trade.time}`),
      size: skus.find(({ size }) => size === trade.size)!.label,
      sellerType: pick(SELLERS, `${trade.time}/${good.no}`),
    }));
};
