import { type SiteRecipe, siteFacts } from '../recipe.ts';
import { CAPTIONS } from './shared.ts';

const OPTIONS = '.opt_list li'; // unseen

export const CJONSTYLE: SiteRecipe = {
  ...siteFacts('cjonstyle'),
  src: 'cjon',
  key: '/item/(\\d{6,15})',
  page: '^/(?:p/)?item/\\d{6,15}',
  auto: { url: 'https://display.cjonstyle.com/p/item/{id}', render: true },
  benefit: [{ label: CAPTIONS.bestBenefit }, { label: CAPTIONS.withCoupon }, { label: '청구할인가' }],
  dealOpt: { sel: OPTIONS, name: '.opt_name', price: '.opt_price' }, // unseen
  dpage: { title: '.item_title', price: '.price_num' }, // unseen
  stock: {
    api: 'cj',
    sel: OPTIONS,
    sizeRe: '([^/(]+?)\\s*(?:\\(.*)?$',
    soldout: '품절',
  },
};

/** `{id}` is the product's number. */
const ITEM = 'https://display.cjonstyle.com/c/rest/item/{id}';
const CHANNEL = 'channelCode=30002002';
export const CJ_API = {
  units: `${ITEM}/options.json?${CHANNEL}&isEmployee=false&inflowCode=I0619&employeeDiscountRate=0`,
  stock: `${ITEM}/unitItemsStock.json?${CHANNEL}`,
  id: /\/item\/(\d{6,15})/,
  /** How many choices one has, in the answer with the units; unseen. */
  levels: 'result.optionDepth',
  list: 'result.unitItems',
  unit: {
    name: 'name',
    code: 'unitItemCode',
    price: 'customerPrice',
    otherPrice: 'price',
    /** The number of a first choice. */
    first: 'diffId1',
  },
  counts: 'result',
  count: { code: 'unitItemCode', left: 'stock' },
  /** Asks for what there is behind a first choice; unseen. */
  behind: '&diffId1=',
} as const;
