/** List pages of malls: which cards stand there, and what a card says of its product. */
import type { CardSummary } from '../../contract/page.ts';
import { inPage, type Script, withKit } from '../core/page-script.ts';
import {
  cardBox,
  cardLines,
  cardThumb,
  cm29,
  LIST_KIT,
  type ListCard,
  type ListPage,
  pageMeasures,
  pageReader,
} from '../mall/index.ts';
import { CM29, recipeOf } from './malls.ts';

// ---- in the page ----------------------------------------------------------------------------------------

const readList = (): ListPage => {
  const ids: string[] = [];
  const cards: ListPage['cards'] = {};
  const numbers = ['data-item-id', 'data-goods-no', 'data-goodsno'];
  const numbersOf = (element: HTMLElement) => [
    /\/(?:products|app\/goods|goods)\/(\d{1,12})(?:[/?#]|$)/.exec((element as HTMLAnchorElement).href)?.[1],
    ...numbers.map(name => element.getAttribute(name)),
  ];
  const brandIn = (box: HTMLElement) => {
    const named = 'a[href*="/brand/"],a[href*="/brands/"],[data-brand-name],[data-item-brand]';
    for (const element of box.querySelectorAll<HTMLElement>(named)) {
      const { brandName, itemBrand } = element.dataset;
      const brand = (brandName || itemBrand || element.innerText || '').trim();
      if (brand && brand.length <= 40 && !/판매|품절|원$/.test(brand)) return brand;
    }
    return '';
  };

  const wanted = ['a[href]', ...numbers.map(name => `[${name}]`)].join();
  for (const element of document.querySelectorAll<HTMLElement>(wanted)) {
    for (const id of numbersOf(element)) {
      if (!id || !/^\d{1,12}$/.test(id) || cards[id]) continue;
      const box = cardBox(element);
      ids.push(id);
      cards[id] = { brand: brandIn(box), thumb: cardThumb(box), lines: cardLines(box) };
      if (ids.length >= 3000) return { ids, cards, ...pageMeasures() };
    }
  }
  return { ids, cards, ...pageMeasures() };
};

const LIST_JS = withKit(LIST_KIT, inPage(readList)).text;

/** The script that reads the mall's list pages. */
const listJsFor = (mall: string): string => {
  if (mall === CM29) return cm29.LIST_JS;
  const recipe = recipeOf(mall);
  return recipe ? pageReader.listJs(recipe) : LIST_JS;
};

export const listScript = (mall: string): Script<ListPage> => ({ text: listJsFor(mall), among: false });

// ---- a card ---------------------------------------------------------------------------------------------

/** An amount beside such words is none that the product costs. */
const OTHER_MONEY =
  /배송|적립|포인트|쿠폰|캐시|머니|페이|할부|리뷰|후기|추가\s*할인|이상\s*(구매|결제|주문)|\d\s*원\s*(할인|적립|추가|이상|\+)/;
/** "129,000원~" is the price of another option, perhaps. */
const FROM = /부터|~/;
const LEAST_PRICE = 1000;

const amountIn = (line: string): number => {
  const found = /(\d[\d,]{2,})\s*원/.exec(line) ?? /₩\s*(\d[\d,]{2,})/.exec(line);
  return found ? Number(found[1]!.replaceAll(',', '')) : 0;
};

const isFromPrice = (line: string) => FROM.test(line) && /\d,\d{3}/.test(line) && !OTHER_MONEY.test(line);

/**
 * Some malls write the price without its currency, and behind it what it was before or how many people like it. Beside a
 * greater amount in won, or a price that is only the least, such a number is but a count.
 */
const bareAmount = (lines: string[]): number | null => {
  const found = lines.map(line => /^(?:\d+\s*%\s*)?(\d{1,3}(?:,\d{3})+)$/.exec(line)?.[1]).find(Boolean);
  if (!found || lines.some(isFromPrice)) return null;
  const amount = Number(found.replaceAll(',', ''));
  return lines.some(line => amountIn(line) > amount) ? null : amount;
};

/** What lies far below the rest is a discount. */
const priceIn = (lines: string[]): number | null => {
  const amounts = lines
    .filter(line => !OTHER_MONEY.test(line) && !FROM.test(line))
    .map(amountIn)
    .filter(amount => amount >= LEAST_PRICE);
  const least = Math.max(...amounts) / 4;
  const prices = amounts.filter(amount => amount >= least);
  return prices.length ? Math.min(...prices) : bareAmount(lines);
};

/** Lines that are neither a product's name nor its brand. */
const NO_NAME = [
  /out of\s*\d+\s*stars/,
  /^(undefined|null|[\s;])+$/,
  /^(상품명|판매가|할인가|정상가|쿠폰가|최대혜택가|판매자|브랜드|배송비|할인율|적립률|평점|별점)$/,
  /원|₩|%|쿠폰|무료배송|좋아요|후기|리뷰/,
  /^[\d,.]+\s*[천만]?$/,
  /^\([\d,.]+\+?\)$/,
  /^상품평\s*\(?[\d,]*\+?\)?$/,
  /^(new|best|just\s*in)$/,
  /^위시리스트/,
  /^[a-z]?\s*\d+\s*위$/,
  /^판매\s*\d/,
  /^(품절|일시\s*품절|단독|한정|빠른배송|오늘출발)/,
  /^무신사\s*(스탠다드|단독)$/,
  /^((현대|롯데|신세계|갤러리아|ak)\s*)?백화점/,
];
const SOLD_OUT = /^\s*(품절|일시\s*품절|sold\s*out|매진)/i;

const MOST_BRAND = 40;
const MOST_NAME = 120;

const longest = (lines: string[]) =>
  lines.reduce((best, line) => (line.length > best.length ? line : best), '');
const same = (one: string, other: string) => one.trim().toLowerCase() === other.trim().toLowerCase();

const nameOf = (card: ListCard, texts: string[]) => {
  if (card.name) return card.name;
  if (card.brand?.trim()) return longest(texts.filter(line => !same(line, card.brand)));
  return texts.length > 1 ? longest(texts.slice(1)) : (texts[0] ?? '');
};

const namesOf = (card: ListCard, texts: string[]) => {
  const name = nameOf(card, texts);
  const brand = card.brand || (texts.length > 1 ? texts[0]! : '');
  const isSwapped = !card.name && !card.brand && brand.length > 20 && name.length < 6;
  return isSwapped ? { name: brand, brand: '' } : { name, brand };
};

export const cardInfo = (card: ListCard | null | undefined): CardSummary | null => {
  if (!card) return null;
  const { thumb = '', lines = [] } = card;
  const texts = lines.filter(line => !NO_NAME.some(pattern => pattern.test(line.toLowerCase())));
  const { name, brand } = namesOf(card, texts);
  return {
    thumb,
    brand: brand.slice(0, MOST_BRAND),
    name: name.slice(0, MOST_NAME),
    price: priceIn(lines),
    ...(lines.some(line => SOLD_OUT.test(line)) && { soldOut: true }),
  };
};
