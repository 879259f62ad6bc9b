/*
 * Holds what is particular to LF Mall in two tables: selectors and patterns for its pages, and
 * addresses and field paths for its interfaces. Both take the product's number from the same part
 * of an address, 6 to 20 letters or digits after `/product/`, so their patterns have to change
 * together.
 */
import { type SiteRecipe, siteFacts } from '../recipe.ts';
import { CAPTIONS, LEFT_RE } from './shared.ts';

const PRODUCT = 'https://www.lfmall.co.kr/app/product/{id}';

/**
 * `sizeRe` takes the size from either end: in `블랙/270` the part up to the last slash is skipped,
 * leaving 270. In `270/블랙` the lookahead sees a number before a slash and stops that skipping,
 * which would otherwise yield 블랙.
 */
export const LFMALL: SiteRecipe = {
  ...siteFacts('lfmall'),
  src: 'lfmall',
  key: '/product/([A-Za-z0-9]{6,20})',
  link: { sel: 'input#item_id_gtm', attr: 'value', re: '^([A-Za-z0-9]{6,20})$', url: PRODUCT },
  brand: { sel: 'input#item_brand_gtm', attr: 'value' }, // unseen
  listName: { sel: 'input#item_name_gtm', attr: 'value' }, // unseen
  page: '^/app/product/[A-Za-z0-9]{6,20}',
  auto: { url: PRODUCT, render: true, cardName: true },
  detail: { labels: ['품번'], only: true },
  benefit: [{ label: CAPTIONS.bestBenefit }],
  dpage: {
    title: '[class*="ProductInfo_productName"]', // unseen
    price: '[class*="ProductPrice_salePrice"]', // unseen
  },
  pay: { from: '카드 즉시할인', to: '카드사별 할부 혜택' }, // `from`: unseen
  stock: {
    api: 'lf',
    sel: 'button[class*="ProductSelection_chk"], li[class*="ProductSizeChips"]',
    nameSel: '[class*="ProductSelection_optionName"], li[class*="ProductSizeChips"] > label',
    sizeRe: '^(?:(?=\\d{2,3}(?:\\.\\d)?/)|.*/|)([^/]+?)(?:/[^/]*)?$',
    qtyRe: LEFT_RE,
    soldout: '품절',
  },
};

/**
 * Paths in `LF_API` that begin with `body` start at the top of an answer, the others within one
 * entry of a list.
 */
const API = 'https://nxapi.lfmall.co.kr';

/** `{id}` is the product's number. */
export const LF_API = {
  detail: `${API}/product/v1/basic/detail/{id}`,
  price: `${API}/product/v1/price/{id}`,
  options: `${API}/product/detail/v1/options/{id}?stockCheckYn=N`,
  id: /\/product\/([A-Za-z0-9]{6,20})/,
  product: { name: 'body.productBasicDTO.productName', brand: 'body.brandDTO.brandName' },
  prices: {
    original: 'body.productPriceDTO.originalPrice',
    sale: 'body.productPriceDTO.salePrice',
    discount: 'body.productPriceDTO.discountRate',
  },
  coupons: 'body.couponDTOList',
  coupon: { name: 'couponName', amount: 'discountPrice', rate: 'discountRate' },
  items: 'body.productOptionDTO.productOptionItemDTOList',
  /** An item may be a colour that has sizes of its own. */
  sizes: 'productDetailOptionItemDTOList',
  item: { name: 'optionValue', soldOut: 'soldOutYn', count: 'stockQuantity', price: 'salePrice' },
} as const;
