import { type SiteRecipe, siteFacts } from '../recipe.ts';
import { CAPTIONS } from './shared.ts';

export const SSF: SiteRecipe = {
  ...siteFacts('ssf'),
  src: 'ssf',
  key: '/([A-Z]{2,5}\\d{10,16})/(?:good|view)',
  page: '^/(?:[^/]+|public/goods/detail)/[A-Z]{2,5}\\d{10,16}/(?:good|view)',
  auto: { render: true },
  benefit: [{ label: CAPTIONS.bestBenefit }], // unseen
  dpage: { price: '#godPrice' },
  stock: {
    api: 'ssf',
    sel: 'input[name="sizeItmNo"]',
    attr: { size: 'sizeitmnm', qty: 'onlineusefulinvqty' },
  },
  pay: true,
};

const DETAIL = 'https://www.ssfshop.com/public/goods/detail';

export const SSF_API = {
  options: `${DETAIL}/listOptionStock`, // unseen
  colourOnly: `${DETAIL}/selectOptionItem`, // unseen
  id: /\/([A-Z]{2,5}\d{10,16})\/good/,
  /** On a page that has its sizes in itself. */
  ownSizes: /name="sizeItmNo"/i,
  /** The form's fields. */
  fields: { product: 'godNo', first: 'optValCd1', second: 'optValCd2', third: 'optValCd3' },
  list: 'opt',
  option: {
    size: 'optValNm2',
    otherSize: 'optValNm1',
    name: 'itmNm',
    state: 'itmStatCd',
    left: 'onlineUsefulInvQty',
  },
  /** The only option of a colour, beside the fields of the others. */
  only: 'itm',
  onlyNo: 'itmNo',
  onSale: 'SALE_PROGRS',
  /** The link to a colour of the product `{id}`: its first group is the colour's code; `optvalcd1` is unseen. */
  colour: '<a[^<>]{0,2000}\\bgodno="{id}"[^<>]{0,2000}?\\boptvalcd1="([^"]{1,40})"',
} as const;
