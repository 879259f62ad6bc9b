import { type SiteRecipe, siteFacts } from '../recipe.ts';

const PRODUCT = 'https://www.thenorthfacekorea.co.kr/product/{id}';

export const NORTHFACE: SiteRecipe = {
  ...siteFacts('northface'),
  src: 'northface',
  key: '/product/([A-Z0-9]{6,12})',
  model: { sel: '[data-model]', attr: 'data-model', re: '^([A-Z0-9]{6,12})$' }, // `sel`, `attr`: unseen
  page: '^/product/[A-Z0-9]{6,12}',
  auto: { url: PRODUCT, render: true },
  detail: { sku: true },
  dpage: { price: '.price-box span.price' },
  stock: {
    api: 'tnf',
    /** How a size that is sold out is marked: unseen. */
    sel: 'a[data-friendly-name]:not(.disabled)',
    nameAttr: 'data-friendly-name',
    soldout: '품절',
  },
};

export const NORTHFACE_API = {
  page: PRODUCT,
  id: /\/product\/([A-Z0-9]{6,14})/,
  /** Attributes of the page that hold JSON. */
  skus: 'data-sku-data',
  options: 'data-product-options',
  sku: { chosen: 'selectedOptions', soldOut: 'isSoldOut', left: 'quantity' },
  /** The names of a choice's values, by their numbers. */
  option: { type: 'type', names: 'values' },
  colour: 'COLOR',
  size: 'SIZE',
} as const;
