/** The board of what sells: rankings of a day, a week or a month. */
import { seedOf } from '../../goods.ts';
import { articleOf, figuresOf, PRODUCTS, spuOf } from './market.ts';

const DAYS: Record<string, number> = { DAY: 1, WEEK: 7, MONTH: 30 };
const FIRST = 10;
const ALL = 30;

interface Asked {
  period?: string;
  /** `TRADE` or `SEARCH`. */
  board?: string;
  /** The board comes in two parts: its top, then all of it. */
  part?: number;
}

const brandsBy = (worth: (good: (typeof PRODUCTS)[number]) => number) => {
  const sums = new Map<string, number>();
  for (const good of PRODUCTS) sums.set(good.brandEnglish, (sums.get(good.brandEnglish) ?? 0) + worth(good));
  return [...sums].toSorted(([, one], [, other]) => other - one);
};

/** A board without `brands` shows its products alone: a test serves one in place of the page's own call. */
export const boardOf = ({ period = 'WEEK', board = 'TRADE', part = 1 }: Asked, now: number) => {
  const days = DAYS[period] ?? DAYS.WEEK!;
  const day = Math.floor(now / 86_400_000);
  const worth = ({ no, sales }: { no: string; sales: number }) =>
    Math.round((sales * days * (80 + (seedOf(`${no}${board}${day}`) % 41))) / 3_000);

  const products = PRODUCTS.toSorted((one, other) => worth(other) - worth(one))
    .slice(0, part === 1 ? FIRST : ALL)
    .map((good, index) => {
      const { average, exposed } = figuresOf(good, now);
      return {
        rank: index + 1,
        spuId: spuOf(good),
        articleNumber: articleOf(good),
        title: good.name,
        logoUrl: `https://cdn.poizon.com/pro-img/origin-img/${good.no}.jpg`,
        searchPv: worth(good) * 37,
        averagePrice: average,
        lowestPrice: exposed,
      };
    });
  const brands = brandsBy(worth).map(([brandName, count], index) => ({
    rank: index + 1,
    brandName,
    biddingCount: count * 3,
  }));
  return { brands: board === 'TRADE' ? brands : [], products };
};
