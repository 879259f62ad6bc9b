import type { SiteRecipe } from '../recipe.ts';
import { CAPTIONS } from './shared.ts';

export const SSF: SiteRecipe = {
  id: 'ssf',
  label: 'SSF',
  hosts: ['ssfshop.com'],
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
  option: `${DETAIL}/selectOptionItem`, // unseen
  onSale: 'SALE_PROGRS',
  /** The link to a colour of the product `{id}`: its first group is the colour's code; `optvalcd1` is unseen. */
  colour: '<a[^>]*\\bgodno="{id}"[^>]*?\\boptvalcd1="([^"]{1,40})"',
} as const;
