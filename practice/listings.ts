/**
 * What a mall sells, as it lists it: most listings are one good in its sizes, a few are what makes prices and stock hard
 * to read. Pages show it in the mall's own form; tests compare with it what was read.
 */
import { SITES } from '../app/contract/sites.ts';
import { CATALOGUE } from './catalogue.ts';
import { GOODS, type Good, goodsAt, priceAt, seedOf, sizesOf, stockAt } from './goods.ts';

export interface Option {
  /** Empty where the listing has one colour. */
  colour: string;
  size: string;
  /** 0: sold out; null: enough, so that the mall names no number. */
  left: number | null;
  /** What it costs more than the listing's price. */
  extra: number;
}

export interface Listing {
  no: string;
  good: Good;
  name: string;
  /** What everybody pays. */
  price: number;
  options: Option[];
  /** A bundle: the products that can be bought on its page, each at its own price and with its own number. */
  members: Listing[];
  /** Its page says that it is no longer sold. */
  gone: boolean;
  /** Comes from abroad, as the page says. */
  imported: boolean;
  /** How many one buyer may have, where the mall limits that. */
  limit: number | null;
}

/** What a mall takes off the price for whom it is there for. */
export interface Offer {
  price: number;
  /** With all coupons that the visitor may use. */
  best: number;
  coupons: { name: string; off: number; membersOnly: boolean }[];
  /** Paying with this card takes so much more off. */
  card: { name: string; off: number };
}

const SECOND_COLOUR = '화이트';
const SURCHARGE = 10_000;
const BUNDLE = 3;

/** Malls that never say how many are left. */
const SILENT = ['nike', 'puma', 'crocs', 'stussy'];

/** GRAND STAGE is ABC-Mart under another name. */
const placeOf = (mall: string) => Object.keys(SITES).indexOf(mall === 'grandstage' ? 'abcmart' : mall) + 1;
/** Every mall numbers its goods itself; Musinsa's numbers are those of the goods. */
const numberAt = (mall: string, { no }: Good) =>
  mall === 'musinsa' ? no : no + String(placeOf(mall)).padStart(2, '0');

const plain = (mall: string, good: Good): Listing => ({
  no: numberAt(mall, good),
  good,
  name: good.name,
  price: priceAt(mall, good),
  options: stockAt(mall, good).map(({ size, left }) => ({
    colour: '',
    size,
    left: left && SILENT.includes(mall) ? null : left,
    extra: 0,
  })),
  members: [],
  gone: false,
  imported: seedOf(`${mall}${good.no}from`) % 9 === 0,
  limit: seedOf(`${mall}${good.no}limit`) % 7 === 0 ? 2 : null,
});

/** Brands' own shops ask the same for all sizes and colours. */
const ONE_PRICE = ['kolonmall', 'nike', 'northface', 'vans', 'puma', 'crocs', 'stussy', 'shoemarker'];

/** One listing of each kind stands at every mall that has room for them. */
const PECULIAR = {
  soldOut: (_mall, listing) => ({
    ...listing,
    options: listing.options.map(option => ({ ...option, left: 0 })),
  }),
  /** The last sizes cost more, and are there. */
  surcharge: (_mall, listing) => ({
    ...listing,
    options: listing.options.map((option, index, { length }) =>
      index >= length - 2
        ? { ...option, left: option.left || 7, extra: SURCHARGE }
        : { ...option, left: option.left ?? 7 },
    ),
  }),
  /** The second one costs more, and has sizes that the first has sold out. */
  twoColours: (mall, listing) => ({
    ...listing,
    options: ['블랙', SECOND_COLOUR].flatMap(colour =>
      listing.options.map(({ size }) => {
        const isSecond = colour === SECOND_COLOUR;
        const chance = (seedOf(mall + size) + (isSecond ? 4 : 0)) % 9;
        const extra = isSecond && !ONE_PRICE.includes(mall) ? SURCHARGE : 0;
        return { colour, size, left: chance < 3 ? 0 : chance, extra };
      }),
    ),
  }),
  gone: (_mall, listing) => ({ ...listing, gone: true, options: [] }),
  bundle: (mall, listing) => {
    const { brand, kind } = listing.good;
    const isOther = (good: Good) => Number(good.brand !== brand);
    const others = GOODS.filter(good => good.kind === kind && good !== listing.good);
    const members = [listing.good, ...others.toSorted((one, two) => isOther(one) - isOther(two))]
      .slice(0, BUNDLE)
      .map((good, index) => ({
        ...plain(mall, good),
        no: `${listing.no}${index + 1}`,
      }));
    return {
      ...listing,
      name: `${[...new Set(members.map(({ good }) => good.brand))].join('·')} ${members.length}종 택1`,
      price: Math.min(...members.map(({ price }) => price)),
      options: [],
      members,
    };
  },
} satisfies Record<string, (mall: string, listing: Listing) => Listing>;
export type Peculiarity = keyof typeof PECULIAR;

/** The first kinds are there even where few goods are. */
const KINDS = Object.keys(PECULIAR) as Peculiarity[];
/** Malls on whose pages one chooses among products. */
const WITH_BUNDLES = ['ssg', 'lotteon', 'cjonstyle', 'gmarket', 'auction'];
/** Brands' own shops give every colour a page. */
const WITHOUT: Partial<Record<Peculiarity, string[]>> = {
  surcharge: ONE_PRICE,
  twoColours: ['kolonmall', 'nike', 'vans', 'puma', 'crocs', 'stussy', 'shoemarker'],
};
/** The first listings of every mall are ordinary ones: the program names them as examples. */
const FIRST = 2;

/** Behind the goods that everybody knows, what the markets have beside them: every mall has about half of it. */
const rangeOf = (mall: string, brands?: string[]): Good[] => {
  const known = new Set(GOODS.map(({ no }) => no));
  const more = CATALOGUE.filter(({ no, brand, onlyAt }) => {
    if (known.has(no) || onlyAt) return false;
    return brands ? brands.includes(brand) : seedOf(no + mall) % 2 === 0;
  });
  return [...goodsAt(mall, brands), ...more];
};

const made = new Map<string, { all: Listing[]; peculiar: Partial<Record<Peculiarity, Listing>> }>();
const make = (mall: string, brands?: string[]) => {
  const range = rangeOf(mall, brands);
  const withSizes = range.filter(good => sizesOf(good).length > 1).slice(FIRST);
  const kinds = KINDS.filter(
    kind => !WITHOUT[kind]?.includes(mall) && (kind !== 'bundle' || WITH_BUNDLES.includes(mall)),
  );
  const peculiar: Partial<Record<Peculiarity, Listing>> = {};
  const all = range.map(good => {
    // A brand's own shop neither imports nor limits.
    const listing = { ...plain(mall, good), ...(brands && { imported: false, limit: null }) };
    const kind = kinds[withSizes.indexOf(good)];
    return kind ? (peculiar[kind] = PECULIAR[kind](mall, listing)) : listing;
  });
  return { all, peculiar };
};

const madeAt = (mall: string, brands?: string[]) => {
  const key = `${mall} ${brands ?? ''}`;
  if (!made.has(key)) made.set(key, make(mall, brands));
  return made.get(key)!;
};

export const listingsAt = (mall: string, brands?: string[]) => madeAt(mall, brands).all;

/** By its number; a bundle's products have pages of their own. */
export const listingAt = (mall: string, no: string | undefined, brands?: string[]) =>
  listingsAt(mall, brands)
    .flatMap(listing => [listing, ...listing.members])
    .find(listing => listing.no === no);

export const isSoldOut = ({ options, members }: Listing): boolean =>
  members.length > 0 ? members.every(isSoldOut) : options.every(({ left }) => left === 0);

/** What a mall says that counts everything, where others name no number. */
export const PLENTY = 99;

/** The mall's listing with that peculiarity, if it has one. */
export const peculiarAt = (mall: string, kind: Peculiarity, brands?: string[]) =>
  madeAt(mall, brands).peculiar[kind] ?? null;

/** The mall moves its prices: of every three listings one is cheaper, of every seven one has sold out. */
export const moved = (mall: string, listing: Listing): Listing => {
  const chance = seedOf(`${mall}${listing.no}moved`);
  if (listing.members.length) return listing;
  return {
    ...listing,
    ...(chance % 3 === 0 && { price: rounded(listing.price * 0.8) }),
    ...(chance % 7 === 0 && { options: listing.options.map(option => ({ ...option, left: 0 })) }),
  };
};

const RIVALS: { price: number; name?: string; soldOut?: true }[] = [
  { price: 0.96 },
  { price: 1.04 },
  { price: 0.9, soldOut: true },
  { price: 0.62 },
  { price: 0.3 },
  { price: 0.07, name: '전용 신발끈 세트' },
];

/** On an open market others offer the same: cheaper, dearer, sold out, too cheap to be true; or something for it. */
export const rivalsOf = (listing: Listing): Listing[] => {
  const { no, good, name, price, options } = listing;
  if (listing.members.length || listing.gone || !GOODS.includes(good)) return [];
  return RIVALS.map((rival, at) => ({
    ...listing,
    no: `${no}0${at + 1}`,
    name: rival.name ? `${name} ${rival.name}` : name,
    price: rounded(price * rival.price),
    options: options.map(option => ({ ...option, left: rival.soldOut ? 0 : option.left || 3 })),
  }));
};

const rounded = (amount: number) => Math.round(amount / 100) * 100;

export const offerAt = (
  mall: string,
  { no, price }: Pick<Listing, 'no' | 'price'>,
  signedIn: boolean,
): Offer => {
  const seed = seedOf(`${mall}${no}offer`);
  const coupons = [
    { name: '상품 쿠폰', off: rounded((price * (3 + (seed % 5))) / 100), membersOnly: false },
    { name: '회원 감사 쿠폰', off: rounded((price * (2 + (seed % 4))) / 100), membersOnly: true },
  ];
  const usable = coupons.filter(({ membersOnly }) => signedIn || !membersOnly);
  const best = price - usable.reduce((sum, { off }) => sum + off, 0);
  return { price, best, coupons: usable, card: { name: '현대카드', off: rounded(best * 0.05) } };
};
