/*
 * Describes GS Shop as data: how to know a product's address, and which patterns pull prices,
 * seller and sizes out of the page's source.
 */
import { type SiteRecipe, siteFacts } from '../recipe.ts';
import { CAPTIONS, SIZE_OPTIONS, suffix } from './shared.ts';

const WITH_COUPON = '쿠폰 적용가';
/** Unseen: the fields of the page's data. */
const SALE = '"salePrc":"?(\\d{4,9})';

/**
 * Numbers under `stock.html` are groups of its `re`:
 * `"attrPrdNm":"블랙","attrVal":"270","ordPsblYn":"Y"` gives option 블랙 (1), size 270 (2) and Y (3),
 * which `avail` accepts while N fails it.
 */
export const GSSHOP: SiteRecipe = {
  ...siteFacts('gsshop'),
  src: 'gsshop',
  key: '[?&]prdid=(\\d{5,15})',
  card: 'a.prd-item',
  page: '^/prd/prd\\.gs\\?(?:.*&)?prdid=\\d+',
  auto: {
    url: 'https://www.gsshop.com/prd/prd.gs?prdid={id}',
    titleCut: suffix('GS SHOP'), // unseen
    raw: {
      shown: [
        { label: WITH_COUPON, re: '"cpnAplyPrc":"?(\\d{4,9})' },
        { label: CAPTIONS.price, re: SALE },
      ],
      sale: SALE,
      seller: '"supNm":"([^"]{1,60})"',
    },
  },
  benefit: [{ label: WITH_COUPON }],
  dpage: { title: 'p.product-title', price: '.price-definition-ins ins strong' },
  stock: {
    sel: SIZE_OPTIONS,
    fetch: true,
    html: {
      re: '"attrPrdNm":"([^"]{1,60})","attrVal":"([^"]{1,30})","ordPsblYn":"([YN])"', // unseen
      size: [2],
      qty: 3,
      opt: 1,
      avail: '^Y$',
    },
  },
};
