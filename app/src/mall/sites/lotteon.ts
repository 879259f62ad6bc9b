import type { SiteRecipe } from '../recipe.ts';
import { CAPTIONS, LEFT_RE, suffix } from './shared.ts';

export const LOTTEON: SiteRecipe = {
  id: 'lotteon',
  label: '롯데ON',
  hosts: ['lotteon.com'],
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
  onSale: 'SALE',
  /** `stkMgtYn` of an option whose stock nobody counts; unseen. */
  uncounted: 'N',
} as const;
