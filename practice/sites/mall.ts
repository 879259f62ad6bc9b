/**
 * A mall whose pages have a form of their own: lists, which grow as the real ones do, and the pages of what it sells.
 * Names that a mall's file calls open are those that nobody has seen on the real site.
 */
import type { Answer } from '../exchange.ts';
import type { Kind } from '../goods.ts';
import {
  isSoldOut,
  type Listing,
  listingAt,
  listingsAt,
  moved,
  type Offer,
  type Option,
  offerAt,
  rivalsOf,
} from '../listings.ts';
import type { Routes } from '../routes.ts';
import { fill, https, routeOf, valuesAt } from './address.ts';
import { drawing, type Growth, gliding, growing } from './client.ts';
import { isMeant, won } from './page.ts';
import { type Shop, shop, shopFront } from './shop.ts';
import { inScript, plain, type Site, type Visit } from './site.ts';

/** A habit of every mall: its prices and its stock are not those of before. */
export const MOVED = 'moved';

export interface Mall extends Shop {
  /** The page on which one chooses among the products of a bundle. */
  bundle?: string;
  /** Where a product is shown too. */
  productToo?: string[];
  /** Numbers that products had before. */
  before?: Record<string, string>;
  /** From pages whose path begins like this one goes on to the next product without a reload. */
  glides?: string;
  /** The product page comes without its product, which a script draws. */
  drawn?: true;
  /** What else its addresses name a product by, beside `no`, `code` and `slug`. */
  places?: (listing: Listing) => Record<string, string>;
  /** Address of a listing's picture. */
  picture: string;
  /** Lists beside the search, by what they are called; all pages with cards lead to them. */
  lists?: Record<string, string>;
  footer?: string;
  /** An open market: who searches it finds many sellers of the same. */
  open?: true;
  cards: {
    /** How many come at once. */
    size: number;
    /**
     * The next ones come when one scrolls down, with a button that says so, on pages of their own, or as the mall's
     * own script has it.
     */
    next: 'scroll' | 'pages' | 'own' | { button: string };
    /** The query key that holds the number of the page. */
    key: string;
    /** How that key has the number, where it is not written as it is. */
    page?: { encoded: (page: number) => string; decoded: (text: string) => number };
    /** Attributes of the list, and of the numbers of its pages. */
    attributes?: string;
    pager?: string;
    /** What the links to the ten pages before and behind say. */
    arrows?: [back: string, on: string];
    /** A script brings them when the page is there. */
    late?: true;
    /** No more than so many are in the page at once. */
    most?: number;
  };
}

/** A listing as a visitor sees it. */
export interface Shown {
  visit: Visit;
  listing: Listing;
  address: string;
  picture: string;
  offer: Offer;
  soldOut: boolean;
}

export interface ProductPage {
  /** The whole document title. */
  title: string;
  head?: string;
  /** The picture with what stands around it; without it, the picture alone. */
  gallery?: string;
  /** What stands beside the picture. */
  facts: string;
  /** Behind the long pictures. */
  more?: string;
}

/** All that a list holds, the part that stands on the page, and that page's number. */
export interface List {
  all: Listing[];
  part: Listing[];
  at: number;
}

export interface Look {
  /** The whole `li` of a list. */
  card: (shown: Shown) => string;
  /** What stands behind a list: data, scripts. */
  behind?: (list: List) => string;
  product: (shown: Shown) => ProductPage;
  /** What the page of a product says that is no longer sold. */
  gone: string;
  goneStatus?: number;
}

/** Shows these listings, in the mall's own way. */
export type ShowList = (visit: Visit, title: string, listings: Listing[]) => Answer;

const alphanumeric = (text: string) => text.replace(/[^a-z\d]/gi, '');

export const shelf = ({ id, brands, product, bundle = product, before, places, picture, open }: Mall) => {
  const all = listingsAt(id, brands);
  const rivals = open ? all.flatMap(rivalsOf) : [];
  /** The model number without its signs, where no other listing has the same. */
  const codeOf = ({ no, good: { model } }: Listing) => {
    const code = alphanumeric(model);
    const first = all.find(({ good }) => alphanumeric(good.model) === code);
    return code && first?.no === no ? code : `P${no}`;
  };
  const addressOf = (listing: Listing) => {
    const { no, good, members } = listing;
    return fill(members.length ? bundle : product, {
      no,
      code: codeOf(listing),
      slug: alphanumeric(good.brandEnglish),
      ...places?.(listing),
    });
  };
  /** What is written for people alone decides only between products that are named alike. */
  const findPlace = ({ slug, ...wanted }: Record<string, string>) => {
    const alike = all.filter(listing => {
      const own = places?.(listing) ?? {};
      return Object.entries(wanted).every(([name, value]) => !value || own[name] === value);
    });
    return alike.find(listing => places?.(listing).slug === slug) ?? alike[0];
  };
  const pictureOf = (listing: Listing) =>
    fill(picture, { no: listing.no, model: listing.good.model, ...places?.(listing) });
  return {
    all,
    find: (wanted: Record<string, string>) => {
      const { no, code } = wanted;
      if (places) return findPlace(wanted);
      if (code) return all.find(listing => codeOf(listing) === code);
      return listingAt(id, before?.[no!] ?? no, brands) ?? rivals.find(listing => listing.no === no);
    },
    search: (words: string) => matching([...all, ...rivals], words),
    addressOf,
    pictureOf,
    show: (visit: Visit, asked: Listing): Shown => {
      const listing = visit.habits.has(MOVED) ? moved(id, asked) : asked;
      return {
        visit,
        listing,
        address: addressOf(asked),
        picture: pictureOf(asked),
        offer: offerAt(id, listing, visit.signedIn),
        soldOut: isSoldOut(listing),
      };
    },
  };
};

/** Says to those who can't see a page what the next line is. */
export const unseen = (caption: string) =>
  `<span style="position:absolute;clip-path:inset(50%)">${caption}</span>`;

/** Meta elements as the share buttons of other sites read them. */
export const meta = (facts: Record<string, string | number>) =>
  Object.entries(facts)
    .map(([key, value]) => `<meta property="${key}" content="${plain(String(value))}">`)
    .join('');

/** The data that search machines read. */
export const productData = ({ listing, address, picture, soldOut }: Shown, more: object = {}) =>
  `<script type="application/ld+json">${inScript({
    '@context': 'https://schema.org',
    '@type': 'Product',
    name: listing.name,
    image: [picture],
    brand: { '@type': 'Brand', name: listing.good.brand },
    offers: {
      '@type': 'Offer',
      url: address,
      priceCurrency: 'KRW',
      price: listing.price,
      availability: `https://schema.org/${soldOut ? 'OutOfStock' : 'InStock'}`,
    },
    ...more,
  })}</script>`;

/** Data that a page's own program is started with. */
export const embedded = (id: string, data: object) =>
  `<script type="application/json" id="${id}">${inScript(data)}</script>`;

export const pairs = (all: [name: string, value: string][]) =>
  `<dl>${all.map(([name, value]) => `<dt>${name}</dt><dd>${value}</dd>`).join('')}</dl>`;

export const couponPairs = ({ coupons }: Offer) =>
  coupons.map(({ name, off }): [string, string] => [name, `-${won(off)}`]);

/** Names carry the model number where nothing else states it. */
export const withModel = ({ name, good, members }: Listing) =>
  members.length ? name : `${name} ${good.model}`.trim();

export const optionName = ({ colour, size }: Option) => [colour, size].filter(Boolean).join('/');

/** Percent off the list price, as all malls write it. */
export const percentOff = ({ good, price, members }: Listing) =>
  members.length ? 0 : Math.max(0, Math.round((1 - price / good.listPrice) * 100));

export const discount = (listing: Listing) => {
  const percent = percentOff(listing);
  return percent ? `<em>${percent}%</em>` : '';
};

/** What the price comes to with the coupons that the visitor may use. */
export const benefits = (caption: string, offer: Offer) =>
  pairs([[caption, won(offer.best)], ...couponPairs(offer)]);

export const buyButton = (soldOut: boolean, [buy, out] = ['바로구매', '일시품절']) =>
  `<p><button type="button"${soldOut ? ' disabled' : ''}>${soldOut ? out : buy}</button></p>`;

export const importNote = ({ imported }: Listing) =>
  imported ? '<p>해외직구 상품 · 개인통관고유부호가 필요합니다.</p>' : '';

export const limitNote = ({ limit }: Listing) =>
  limit
    ? `<div data-testid="purchase-limit-info"><p>1인당 최대 ${limit}개까지 구매 가능합니다.</p></div>`
    : '';

const KINDS: Record<Kind, string> = {
  shoe: '스니커즈',
  high: '스니커즈',
  clog: '샌들',
  top: '상의',
  coat: '아우터',
  bag: '가방',
  socks: '양말',
};

const DETAILS = ['detail_1', 'detail_2', 'detail_3'];
const NEIGHBOURS = 4;

/** Who searches for this finds no name, but what has become much cheaper. */
const SALE = '세일';
const SALE_PERCENT = 25;

const matching = (listings: Listing[], words: string) => {
  if (words === SALE) return listings.filter(listing => percentOff(listing) >= SALE_PERCENT);
  return listings.filter(({ name, good }) => isMeant(words, good, name));
};

/** What a list holds can be told from its name. */
const NAMED_KINDS: [name: RegExp, kinds: Kind[]][] = [
  [/신발|슈즈|스니커즈/, ['shoe', 'high', 'clog']],
  [/의류/, ['top', 'coat']],
  [/상의/, ['top']],
  [/아우터/, ['coat']],
  [/가방/, ['bag']],
];
export const kindsIn = (name: string) => NAMED_KINDS.find(([word]) => word.test(name))?.[1];
export const partOf = (listings: Listing[], name: string) => {
  const kinds = kindsIn(name);
  return kinds ? listings.filter(({ good }) => kinds.includes(good.kind)) : listings;
};

const PLAIN_PAGE = { encoded: String, decoded: (text: string) => Number(text) || 1 };

const NUMBERS = 10;

/** Ten numbers, and what leads on to the next ones. */
const pager = (url: URL, cards: Mall['cards'], at: number, pages: number) => {
  const { key, page = PLAIN_PAGE, pager = '', arrows: [back, on] = ['이전', '다음'] } = cards;
  const first = at - ((at - 1) % NUMBERS);
  const last = Math.min(first + NUMBERS - 1, pages);
  const link = (to: number, text: string | number) => {
    const next = new URL(url);
    next.searchParams.set(key, page.encoded(to));
    return `<a href="${plain(next.href)}">${text}</a>`;
  };
  const numbers = Array.from({ length: last - first + 1 }, (_, index) => first + index);
  const links = [
    first > 1 ? link(first - 1, back) : '',
    ...numbers.map(number => (number === at ? `<b>${at}</b>` : link(number, number))),
    last < pages ? link(last + 1, on) : '',
  ];
  return pages > 1 ? `<nav ${pager}>${links.join('')}</nav>` : '';
};

/** Asked for by a script of the mall's own page. */
const isPiece = ({ headers }: Visit) => 'x-requested-with' in headers;

export const mall = (
  facts: Mall,
  look: Look,
  ownPages: Routes<Visit, Answer> | ((list: ShowList) => Routes<Visit, Answer>) = {},
): Site => {
  const { all, find, search, addressOf, show } = shelf(facts);
  const { show: frame } = shopFront(facts);
  const { size, next, key, late = false, most, attributes = '', page = PLAIN_PAGE } = facts.cards;
  const links = Object.entries(facts.lists ?? {}).map(
    ([name, address]) => `<a href="${plain(https(address))}">${name}</a>`,
  );
  const menu = links.length ? `<p>${links.join(' · ')}</p>` : '';
  const cards = (visit: Visit, listings: Listing[], attributes = '') =>
    `<ul ${attributes}>${listings.map(listing => look.card(show(visit, listing))).join('')}</ul>`;

  const list: ShowList = (visit, title, listings) => {
    const pages = Math.ceil(listings.length / size);
    const at = page.decoded(visit.url.searchParams.get(key) ?? '');
    const isLate = late && !isPiece(visit);
    const heading = `${menu}<h1>${plain(title)} <small>${listings.length}개</small></h1>`;
    if (!listings.length) return frame(visit, title, `${heading}<p>검색 결과가 없습니다.</p>`);

    const growth: Growth = {
      key,
      shown: isLate ? at - 1 : at,
      last: ['pages', 'own'].includes(String(next)) ? at : pages,
      late: isLate,
      most,
    };
    const button = typeof next === 'object' && pages > 1 ? `<p><button>${next.button}</button></p>` : '';
    const part = listings.slice((at - 1) * size, at * size);
    const main = [
      heading,
      cards(visit, isLate ? [] : part, attributes),
      look.behind?.({ all: listings, part, at }),
      next === 'pages' ? pager(visit.url, facts.cards, at, pages) : button,
      growth.shown < growth.last ? `<script>(${growing})(${JSON.stringify(growth)})</script>` : '',
    ];
    return frame(visit, title, main.join(''), { footer: facts.footer });
  };

  const gone = (visit: Visit): Answer => ({
    ...frame(visit, facts.name, look.gone),
    status: look.goneStatus,
  });

  const product = (form: string) => (visit: Visit, named: Record<string, string>) => {
    const listing = find(valuesAt(form, visit.url, named));
    if (!listing || listing.gone) return gone(visit);
    const shown = show(visit, listing);
    const { title, head = '', gallery, facts: about, more = '' } = look.product(shown);
    const { kind, brand } = listing.good;
    const crumbs = ['홈', '패션', KINDS[kind]].map(text => `<li>${text}</li>`).join('');
    const pictures = DETAILS.map(
      detail => `<img src="${shown.picture.replace(/(?=\.\w+$)/, `_${detail}`)}" alt="">`,
    );
    const others = all.filter(each => each.good.brand === brand && each !== listing && !each.gone);
    const main = [
      `<ol>${crumbs}</ol><article>${gallery ?? `<img src="${shown.picture}" alt="">`}<div>${about}</div></article>`,
      `<section>${pictures.join('')}</section>${more}`,
      `<h2>함께 본 상품</h2>${cards(visit, others.slice(0, NEIGHBOURS))}`,
    ];
    const glides = facts.glides && visit.url.pathname.startsWith(facts.glides);
    const isShell = facts.drawn && !isPiece(visit);
    const own = [glides && gliding, isShell && drawing].filter(Boolean).map(run => `(${run})()`);
    const scripts = own.length ? `<script type="module">${own.join(';')}</script>` : '';
    return frame(visit, title, isShell ? '' : main.join(''), { head: head + scripts, whole: true });
  };
  const products = [facts.product, facts.bundle ?? facts.product, ...(facts.productToo ?? [])].map(form => [
    routeOf(form),
    product(form),
  ]);

  const searched = (visit: Visit, named: Record<string, string>) => {
    const { word = '' } = valuesAt(facts.search, visit.url, named);
    return list(visit, word ? `‘${word}’ 검색 결과` : '전체 상품', word ? search(word) : all);
  };
  const lists = Object.entries(facts.lists ?? {}).map(([title, address]) => [
    routeOf(address),
    (visit: Visit) => list(visit, title, partOf(all, title)),
  ]);

  return {
    ...shop(facts, {
      [routeOf(facts.home)]: visit => list(visit, '추천 상품', all),
      [routeOf(facts.search)]: searched,
      ...Object.fromEntries([...products, ...lists]),
      ...(typeof ownPages === 'function' ? ownPages(list) : ownPages),
    }),
    listings: all,
    addressOf,
    search: facts.search,
    lists: facts.lists,
    sale: fill(facts.search, { word: SALE }),
    paid: facts.paid,
  };
};
