import { type SiteRecipe, siteFacts } from '../recipe.ts';
import { CAPTIONS, MODEL_CAPTIONS } from './shared.ts';

const WEB = 'https://abcmart.a-rt.com';

export const ABCMART: SiteRecipe = {
  ...siteFacts('abcmart'),
  id: 'artmall',
  src: 'artmall',
  key: '[?&]prdtNo=(\\d{1,20})',
  page: '^/product(?:/new)?\\?(?:.*&)?prdtNo=\\d+',
  auto: { url: `${WEB}/product?prdtNo={id}`, render: true },
  detail: { labels: [...MODEL_CAPTIONS.shoeShops], only: true },
  benefit: [{ label: CAPTIONS.bestBenefit }], // unseen
  dpage: { brand: 'a.btn-brand' },
  stock: {
    api: 'artmall',
    sel: 'ul.size-list li[data-product-type="option"]',
    attr: { size: 'data-product-option-name', qty: 'data-product-option-quantity' },
  },
};

export const ABCMART_API = {
  web: WEB,
  product: '/product?prdtNo=',
  options: '/product/info?prdtNo=',
  id: /[?&]prdtNo=(\d{1,20})/,
  list: 'productOption',
  option: {
    name: 'optnName',
    used: 'useYn',
    state: 'sellStatCode',
    left: 'orderPsbltQty',
    more: 'optionPrice.optnAddAmt',
    colour: 'optnColorName', // unseen
  },
  onSale: '10001',
} as const;
