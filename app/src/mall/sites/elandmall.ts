import { type SiteRecipe, siteFacts } from '../recipe.ts';
import { CAPTIONS } from './shared.ts';

const WEB = 'https://www.elandmall.co.kr';
const PRODUCT = `${WEB}/i/item?itemNo={id}`;

export const ELANDMALL: SiteRecipe = {
  ...siteFacts('elandmall'),
  src: 'elandmall',
  key: 'itemNo=(\\d{1,20})',
  card: '.ui-item',
  brand: { sel: '.brand' },
  page: '^/i/item\\?(?:.*&)?itemNo=\\d+',
  auto: { url: PRODUCT, render: true },
  benefit: [{ label: CAPTIONS.bestBenefit }, { label: CAPTIONS.withCoupon }], // unseen
  dpage: { title: '.item_name', brand: '.brand', price: '.price_item .price_inner .dc' },
  stock: { sel: '#itemOption1 option', api: 'eland' }, // `sel`: unseen
};

export const ELAND_API = {
  page: PRODUCT,
  options: `${WEB}/v1/item/option/api`,
  stock: `${WEB}/v1/item/uitem/api`,
  id: /[?&]itemNo=(\d{1,20})/,
  /** In the page: the seller, the product's kind and each level of options. */
  seller: /"lowerVendNo"\s*:\s*"([A-Za-z0-9]{1,20})"/,
  kind: /"itemTcode"\s*:\s*"(\d{1,4})"/,
  level: /"itemOptionTypeInputNo"\s*:\s*"\d"/g,
  /** The product's number, seller and kind, as the interfaces are asked for it. */
  query: { no: 'itemNo', seller: 'lowerVendNo', kind: 'itemTcode' },
  list: 'itemOption',
  option: {
    no: 'itemOptionNo',
    name: 'itemOptionName',
    seller: 'lowerVendNo',
    soldOut: 'soldoutYn',
    price: 'sellPrice',
  },
  /** How many there are, in the answer's data; unseen. */
  left: 'stockQty',
  /** The number of each choice, by commas. */
  chosen: 'itemOptionNoList',
  /** An option that only stands for the product's main colour. */
  display: /^AA\s*대표/,
} as const;
