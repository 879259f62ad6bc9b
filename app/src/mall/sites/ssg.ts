/*
 * Describes SSG as data, for single products and for bundle pages, whose addresses differ only in
 * `itemView` or `dealItemView`.
 */
import { type SiteRecipe, siteFacts } from '../recipe.ts';
import { CAPTIONS, suffix } from './shared.ts';

const BRAND = '.brand_store_info_tit';

/**
 * `suffix` puts its argument into a pattern unescaped, hence the escaped dot. In the stock pattern
 * `[^}]*?` keeps a match within one object, so one option's name can't pair with another's count;
 * `sellprc` is optional, and without it group 4 is undefined.
 */
export const SSG: SiteRecipe = {
  ...siteFacts('ssg'),
  src: 'ssg',
  key: '[?&]itemId=(\\d{6,20})',
  page: '^/item/(?:item|dealItem)View\\.ssg\\?(?:.*&)?itemId=\\d+',
  auto: {
    listOnly: true,
    nav: true,
    listWait: 9000,
    url: 'https://www.ssg.com/item/itemView.ssg?itemId={id}',
    titleCut: suffix('SSG\\.COM'),
    brand: BRAND,
    priceLabel: CAPTIONS.price,
    seller: ['.mndtr_nm', '.cdtl_store_tit', BRAND, '.cdtl_seller_nm'], // unseen, but for the third
    deal: true,
  },
  benefit: [{ label: '최적가' }, { label: '카드혜택가' }], // the second: unseen
  dealOpt: 'option[data-tarea="상품"]',
  dpage: { price: '.cdtl_new_price .ssg_price' },
  stock: {
    sel: 'select#ordOpt1 option, select[name="ordOpt1"] option',
    html: {
      // How the script writes its objects: unseen.
      re: "uitemOptnNm1:'([^']*)'[^}]*?uitemOptnNm2:'([^']*)'[^}]*?usablInvQty:'(\\d+)'(?:[^}]*?sellprc:'(\\d+)')?",
      size: [1, 2],
      last: true,
      qty: 3,
      px: 4,
      opt: [1, 2],
    },
  },
};
