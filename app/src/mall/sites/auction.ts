import { type SiteRecipe, siteFacts } from '../recipe.ts';
import { ITEM_PAGE } from './gmarket.ts';
import { CAPTIONS, MODEL_CAPTIONS } from './shared.ts';

const OPTIONS = 'ul.select-itemoption-list a.option_info';

export const AUCTION: SiteRecipe = {
  ...siteFacts('auction'),
  src: 'auction',
  key: '[?&][iI]tem[nN]o=([A-Za-z0-9]{6,12})',
  card: ITEM_PAGE.card,
  page: 'DetailView\\.aspx\\?(?:.*&)?[Ii]tem[Nn]o=[A-Za-z0-9]{6,12}',
  auto: {
    url: 'https://itempage3.auction.co.kr/DetailView.aspx?itemno={id}',
    render: true,
    title: ITEM_PAGE.title,
    seller: ITEM_PAGE.seller,
  },
  detail: { labels: [...MODEL_CAPTIONS.sellers] },
  benefit: [{ label: CAPTIONS.withCoupon, sel: '.price_wrap .price_coupon' }],
  dealOpt: {
    sel: OPTIONS,
    name: '.item_tit', // unseen
    // The fields of both prices: unseen.
    add: { base: '"SellPrice":(\\d+)', row: '"OrderText":"([^"]{1,120})"[^}]*?"AddPrice":(-?\\d+)' },
  },
  dpage: { title: ITEM_PAGE.title, price: ITEM_PAGE.price },
  stock: {
    sel: OPTIONS,
    sizeRe: ITEM_PAGE.size,
    soldout: '품절',
    html: {
      re: '"OrderText":"([^"(]{1,30})[^"]*","OrderText2":(?:null|"([^"(]{1,20})[^"]*"),"StockQty":(\\d+)(?:[^}]*?"AddPrice":(\\d+))?',
      size: [1, 2],
      last: true,
      qty: 3,
      add: 4,
      opt: [1, 2],
    },
  },
};
