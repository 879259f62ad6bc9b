import { type SiteRecipe, siteFacts } from '../recipe.ts';
import { MODEL_CAPTIONS } from './shared.ts';

const PRODUCT = 'https://www.11st.co.kr/products/{id}';
const TITLE = '.c_product_info_title h1.title, .c_product_info_title_coupon h1.title';

export const ST11: SiteRecipe = {
  ...siteFacts('st11'),
  src: 'st11',
  key: '/products/(\\d{5,15})',
  card: 'li.c-search-list__item, .c_slide_container li, li.c-search-ad__item',
  page: '^/products/\\d{5,15}',
  auto: {
    url: PRODUCT,
    render: true,
    title: TITLE,
    seller: ['.c_product_store_info .store_name', '.c_product_seller_title a'], // the second: unseen
  },
  detail: { labels: [...MODEL_CAPTIONS.sellers] },
  benefit: [{ label: '최대할인가', sel: '#maxDiscountResult .price .value' }], // `label`: unseen
  dpage: { title: TITLE, price: '#finalDscPrcArea .price .value' },
  stock: {
    api: 'st11',
    sel: 'li[data-optno][data-dtloptnm]',
    attr: { size: 'data-dtloptnm', qty: 'data-stckqty' },
    /** Many sellers number their options: `03.블랙/270`. */
    sizeRe: '^(?:\\d+\\.)?(?:.*/)?\\s*([^/]+)$',
  },
};

export const ST11_API = {
  page: PRODUCT,
  /** The sizes behind a first choice, whose number follows; asked under the product's own address. */
  behind: '?method=getProductDetailSubOptionList&optLvl=2&selOptCnt=2&isNewOption=true&optNoArr=', // unseen there
  id: /\/products\/(\d{5,15})/,
  /** In the page: how many choices one has, and an option's number and name. */
  choices: /selOptCnt:\s*(\d)/,
  option:
    /<li[^<>]{0,2000}?data-optno="(1:\d{1,4})"[^<>]{0,2000}?data-dtloptnm="([^"]{1,80})"[^<>]{0,2000}>/g,
  optionLeft: /data-stckqty="(\d{1,9})"/,
  optionMore: /data-addprc="(\d{1,9})"/,
  list: 'infoList',
  entry: { name: 'dtlOptNm', left: 'stckQty', more: 'addPrc' },
} as const;
