import { type SiteRecipe, siteFacts } from '../recipe.ts';
import { CAPTIONS, LEFT_RE, MODEL_CAPTIONS } from './shared.ts';

/** Gmarket and Auction are one house, and much of their product pages is the same. */
export const ITEM_PAGE = {
  card: 'div.box__item-container',
  title: 'h1.itemtit',
  price: '.price_innerwrap:not(.price_innerwrap-coupon) .price_real',
  seller: ['.text__seller .link__seller'],
  /** An option's text begins with its size. */
  size: '^\\s*([^\\s(]{1,12})',
};

export const GMARKET: SiteRecipe = {
  ...siteFacts('gmarket'),
  src: 'gmarket',
  key: '[?&]goods[cC]ode=(\\d{6,12})',
  card: ITEM_PAGE.card,
  page: '^/Item\\?(?:.*&)?goods[cC]ode=\\d+',
  auto: {
    url: 'https://item.gmarket.co.kr/Item?goodscode={id}',
    render: true,
    title: ITEM_PAGE.title,
    seller: ITEM_PAGE.seller,
  },
  detail: { labels: [...MODEL_CAPTIONS.sellers] },
  benefit: [{ label: CAPTIONS.withCoupon, sel: '.price_innerwrap-coupon .price_real' }],
  dealOpt: { sel: '.item_options li a.link', name: '.item_tit', price: '.item_price' },
  dpage: { title: ITEM_PAGE.title, price: ITEM_PAGE.price },
  stock: {
    sel: 'ul.select-itemoption-list:not(.type_minishop) li.list-item a.link',
    sizeRe: ITEM_PAGE.size,
    qtyRe: LEFT_RE,
    soldout: '품절',
    html: {
      // The order of the fields and the last of them: unseen.
      re: '"OptionValue2":"([^"]*)","OptionValue1":"([^"]*)"(?=(?:[^}]*?"OptionPrice":(\\d+))?)[^}]*?"InventoryCount":(\\d+)[^}]*?"IsUnlimited":(true|false)',
      size: [2, 1],
      last: true,
      add: 3,
      qty: 4,
      opt: [2, 1],
      unlim: [5, 'true'],
    },
  },
};
