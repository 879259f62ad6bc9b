import { type SiteRecipe, siteFacts } from '../recipe.ts';
import { CAPTIONS, SIZE_OPTIONS } from './shared.ts';

const TITLE = '[class*="DetailTop_title"]';

export const THEHYUNDAI: SiteRecipe = {
  ...siteFacts('thehyundai'),
  src: 'thehyundai',
  key: '/product/([0-9A-Z]{6,14})',
  page: '^/product/[0-9A-Z]{6,14}',
  auto: {
    url: 'https://hi.thehyundai.com/product/{id}',
    render: true,
    listWait: 10_000,
    title: TITLE,
    seller: ['[class*="DetailTop_seller"]'], // unseen
  },
  benefit: [{ label: CAPTIONS.bestBenefit }], // unseen
  dpage: { title: TITLE, price: '[class*="DetailTop_price"]' }, // `price`: unseen
  stock: {
    sel: SIZE_OPTIONS,
    html: {
      // The data stands in the page as text within a text; what follows the name is unseen.
      re: 'uitmTotNm\\\\":\\\\"((?:[^"\\\\]*/)?([^"/\\\\]{1,30}))\\\\",\\\\"uitmCd\\\\":\\\\"\\d*\\\\",\\\\"sellGbcd\\\\":\\\\"(\\d+)\\\\",\\\\"uitmSellPrc\\\\":(\\d+),\\\\"stockCount\\\\":(\\d+)',
      size: [2],
      opt: 1,
      sold: { g: 3, re: '^(?!00$)' },
      px: 4,
      qty: 5,
    },
  },
};
