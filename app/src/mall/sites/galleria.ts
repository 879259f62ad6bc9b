import { type SiteRecipe, siteFacts } from '../recipe.ts';
import { CAPTIONS } from './shared.ts';

const WEB = 'https://www.galleria.co.kr';
const PRODUCT = `${WEB}/goods/initDetailGoods.action?goods_no={id}`;
const TITLE = '.gds_base .gd_name';

export const GALLERIA: SiteRecipe = {
  ...siteFacts('galleria'),
  src: 'galleria',
  key: '[?&]goods_no=(\\d{5,15})',
  card: 'li.gd_item', // unseen
  link: { sel: '[onclick*="goDetail"]', attr: 'onclick', re: "goDetail\\('?(\\d{5,15})", url: PRODUCT }, // unseen
  brand: { sel: '.brd' },
  page: '^/goods/initDetailGoods\\.action\\?(?:.*&)?goods_no=\\d+',
  auto: { url: PRODUCT, render: true, title: TITLE, seller: ['.gd_seller'] }, // `seller`: unseen
  detail: { labels: ['모델명'], only: true },
  benefit: [{ label: CAPTIONS.bestBenefit, sel: '.best_prc b' }], // `sel`: unseen
  dpage: { title: TITLE, price: '.gds_base .sale_prc b' }, // `price`: unseen
  stock: {
    api: 'galleria',
    /** The last of the choices. */
    sel: 'li[id^="opt_2_"], body:not(:has([id^="opt_2_"])) li[id^="opt_1_"]',
    sizeRe: '^\\s*\\(?(?:품절\\)\\s*)?(\\S{1,12}?)(?:\\s|\\(|선택|$)',
    soldout: '품절',
  },
};

export const GALLERIA_API = {
  page: PRODUCT,
  id: /[?&]goods_no=(\d{5,15})/,
  secondChoice: /<li\s+id="opt_2_/,
  kind: /goods_type_cd["']?\s*[:=]\s*["']?(\d{3})/,
  /** An option's number and name. */
  option:
    /<li\s+id="opt_1_\d+"[^<>]{0,2000}?data-item_no="(\d{1,10})"[^<>]{0,2000}?data-opt_val_nm="([^"]{1,40})"/g,
  /** Answers what is left of an option, as when one picks it; unseen, with its fields. */
  stock: `${WEB}/goods/getGoodsOptionStock.action`,
  /** The form's fields, and what it always sends. */
  fields: {
    product: 'goods_no',
    kind: 'goods_type_cd',
    option: 'item_no',
    name: 'opt_val_nm',
    firstName: 'opt_val_nm1',
  },
  sent: { opt_idx: '1', opt_type: 'top' },
  answer: { state: 'stock_stat_cd', left: 'stock_qty' },
  inStock: '10',
} as const;
