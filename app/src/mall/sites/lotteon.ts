import { type SiteRecipe, siteFacts } from '../recipe.ts';
import { CAPTIONS, LEFT_RE, suffix } from './shared.ts';

export const LOTTEON: SiteRecipe = {
  ...siteFacts('lotteon'),
  src: 'lotteon',
  key: '/product/(?:bundle/)?((?:PD|LO|LI|LE)\\d{5,15})',
  page: '^/p/product/(?:bundle/)?(?:PD|LO|LI|LE)\\d+',
  auto: {
    url: 'https://www.lotteon.com/p/product/{id}',
    render: true,
    titleCut: suffix('롯데ON'),
    seller: ['.sellerName'], // unseen
  },
  /** The first is shown to members alone; unseen. */
  benefit: [{ label: '나의 혜택가' }, { label: CAPTIONS.bestBenefit }],
  dealOpt: { sel: '.bundleItem', name: '.itemName', price: '.salePrice' }, // unseen, but for the last
  dpage: { price: '.priceFinal' }, // unseen
  stock: {
    api: 'lotteon',
    sel: '.optionList li', // unseen
    nameSel: '.optionName', // unseen
    sizeRe: '([^/]+)$',
    qtyRe: LEFT_RE,
    soldout: '품절',
  },
};

const API = 'https://pbf.lotteon.com/product/v2/detail';

export const LOTTEON_API = {
  page: 'https://www.lotteon.com/p/product/',
  options: `${API}/option/mapping/`,
  bundle: `${API}/bundle/`,
  id: /\/product\/(?:bundle\/)?((?:PD|LO|LI)\d{5,15})/,
  /** What names an item, in the page's data, in the mall's answers and in its addresses. */
  item: { product: 'spdNo', no: 'sitmNo', seller: 'trNo', sellerGroup: 'trGrpCd', lowerSeller: 'lrtrNo' },
  /** The whole product, beside the item's numbers. */
  whole: 'pdNo',
  choices: 'data.optionInfo.optionList',
  values: 'options',
  value: { code: 'value', name: 'label' },
  /** Options by the codes of their values. */
  map: 'data.optionInfo.optionMappingInfo',
  option: {
    state: 'sitmNoSlStatCd',
    counted: 'stkMgtYn',
    left: 'stkQty',
    price: 'fthFprdDvDcPrc',
    otherPrice: 'displayPrc',
  },
  onSale: 'SALE',
  /** Of an option whose stock nobody counts; unseen. */
  uncounted: 'N',
  members: 'data.bundleList',
  memberName: 'pdNm',
} as const;
