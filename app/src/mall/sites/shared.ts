/** What several malls have in common, said once. */

/** Captions of benefit prices. */
export const CAPTIONS = {
  bestBenefit: '최대혜택가',
  withCoupon: '쿠폰적용가',
  price: '판매가',
} as const;

/** How many are left, in an option's text. */
export const LEFT_RE = '(\\d{1,5})개\\s*남음';

/** Size options where the page's source tells the stock, and these are what else is there. */
export const SIZE_OPTIONS = '#attrPrd option, [class*="OptionList"] li'; // unseen

/** What a mall adds to the names of its products. */
export const suffix = (mall: string) => `\\s*[-|]\\s*${mall}\\s*$`;

/** Captions of model numbers. */
const STYLE = '스타일';
export const MODEL_CAPTIONS = {
  /** Of the open markets' sellers. */
  sellers: ['모델명', '품번'], // the second: unseen
  shoeShops: ['스타일코드', '색상코드'],
  style: STYLE,
} as const;

/** Cards of brands' own shops that are made alike. */
export const CARDS = { product: 'div.product-card', numbered: '[data-product-id]' } as const;
