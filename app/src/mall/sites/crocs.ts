import { type SiteRecipe, siteFacts } from '../recipe.ts';

/** The group of colours of one price that holds the colour one looks at. */
const SHOWN = '.sf-product-swatch-group-wrapper:has(.sf-product_color-swatch--active)';

export const CROCS: SiteRecipe = {
  ...siteFacts('crocs'),
  src: 'crocs',
  /** All colours of a style have one page. */
  key: '/p/[^/]+/(\\d{5,7})\\.html(?:.*[?&](?:cid|color)=(\\w{1,4}))?',
  page: '^/p/[^/]+/\\d{5,7}\\.html',
  auto: { url: 'https://www.crocs.co.kr/p/crocs/{id}.html', render: true, cardName: true },
  detail: {
    brand: 'Crocs',
    code: [
      { from: 'url', re: '/(\\d{5,7})\\.html.*[?&](?:cid|color)=([A-Z0-9]{3})' },
      { from: 'og', re: '/products/(\\d{5,7})_([A-Z0-9]{3})' },
    ],
  },
  dpage: { title: 'h1', price: `${SHOWN} .sf-product_price:not(:has(s)), ${SHOWN} .sf-u-color-sale` },
  // Unseen.
  stock: {
    sel: 'li.sf-product_size',
    sizeRe: '^\\s*(\\S{1,12})',
    soldCls: 'sf-product_size--disabled',
    soldout: '품절',
  },
};
