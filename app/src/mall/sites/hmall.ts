/*
 * Describes Hmall as data: product addresses, prices and stock are given as selectors and as
 * patterns over the page's source.
 */
import { SITES } from '../../../contract/sites.ts';
import { type SiteRecipe, siteFacts } from '../recipe.ts';
import { CAPTIONS } from './shared.ts';

const PRODUCT = 'https://www.hmall.com/md/pda/itemPtc?slitmCd={id}';
/** Unseen: where the page's source has the price with all coupons. */
const SALE = '"bbprc":"?(\\d{4,9})';

/**
 * `label` must follow the spread to replace any label from there. In `stock.html`, `블랙/270` as
 * `uitmTotNm` gives the whole text as group 1 and 270, after the last slash, as group 2. The
 * `sold` pattern matches each `sellGbcd` but exactly `00`, so a new group in `re` means
 * renumbering `g`, `qty` and `size`.
 */
export const HMALL: SiteRecipe = {
  ...siteFacts('hmall'),
  label: SITES.hmall.short!,
  src: 'hmall',
  key: '[?&]slitmCd=(\\d{6,14})',
  link: { sel: '[data-slitm-cd]', attr: 'data-slitm-cd', re: '^(\\d{6,14})$', url: PRODUCT },
  brand: { re: '^\\s*\\[([^\\]\\n]{1,30})\\]' },
  page: '^/m[do]/pda/itemPtc\\?(?:.*&)?slitmCd=\\d+',
  auto: {
    url: PRODUCT,
    titleCut: '\\s*-\\s*현대Hmall\\s*$',
    raw: {
      shown: [{ label: CAPTIONS.bestBenefit, re: SALE }],
      sale: SALE,
      seller: '"venNm":"([^"]{1,60})"', // unseen
    },
    prmo: 'hmall',
  },
  benefit: [{ label: CAPTIONS.bestBenefit, min: true }],
  dpage: { price: '[data-testid="sell-price"]' }, // unseen
  stock: {
    sel: '.option-list li, select[name="uitmCd"] option', // unseen
    fetch: true,
    html: {
      re: '"uitmTotNm":"((?:[^"]*/)?([^"/]{1,30}))","uitmCd":"[^"]*","sellGbcd":"(\\d+)","stockCount":(\\d+)',
      size: [2],
      qty: 4,
      opt: 1,
      sold: { g: 3, re: '^(?!00$)' },
    },
  },
  pay: { from: '결제혜택', to: '적립' }, // `from`: unseen
};
