import { type SiteRecipe, siteFacts } from '../recipe.ts';

const PRODUCT = 'https://www.shoemarker.co.kr/ASP/Product/ProductDetail.asp?ProductCode={id}';
const CODE = 'ProductCode=(\\d{1,10})';
const SIZES = 'ul.size-list input[name="chk-size"]';

export const SHOEMARKER: SiteRecipe = {
  ...siteFacts('shoemarker'),
  src: 'shoemarker',
  key: CODE,
  link: { sel: 'a[href*="ProductCode="]', attr: 'href', re: CODE, url: PRODUCT },
  brand: { sel: '.ns-type-bl-eb13x' },
  page: 'ProductDetail\\.asp\\?(?:.*&)?ProductCode=\\d+',
  auto: { url: PRODUCT, render: true },
  detail: { labels: ['스타일코드', '색상'], only: true }, // unseen
  dpage: { price: '.prd-price' }, // unseen
  stock: { api: 'shoemarker', sel: SIZES, soldout: '품절' },
};

export const SHOEMARKER_API = {
  page: PRODUCT,
  sizes: SIZES,
  /** Puts a size into the order, and answers how many there are. */
  add: '/ASP/Product/Ajax/ProductAdd.asp',
  id: /ProductCode=(\d{1,10})/,
  /** The form's fields; unseen, but for the first. */
  fields: {
    product: 'ProductCode',
    size: 'SizeCD',
    oldProduct: 'OProductCode',
    oldSize: 'OSizeCD',
    delivery: 'DelvType',
  },
  /** In the answer; unseen. */
  left: [
    /name=["']?RestQty["']?[^>]*value=["']?(\d{1,5})/i,
    /value=["']?(\d{1,5})["']?[^>]*name=["']?RestQty/i,
  ],
  /** The field of the page's own form that says how the product is delivered; unseen. */
  delivery: '[name="DelvType"]',
} as const;
