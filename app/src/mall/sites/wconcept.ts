import { type SiteRecipe, siteFacts } from '../recipe.ts';
import { CAPTIONS } from './shared.ts';

const PRODUCT = 'https://www.wconcept.co.kr/Product/{id}';

export const WCONCEPT: SiteRecipe = {
  ...siteFacts('wconcept'),
  src: 'wconcept',
  key: '/[Pp]roduct/(\\d{5,12})',
  card: '.product-item', // unseen
  /** Cards lead on by script: the picture's address holds the number, its description begins with the brand; unseen. */
  link: { sel: 'img', attr: 'src', re: '/(\\d{5,12})_', url: PRODUCT },
  brand: { sel: 'img', attr: 'alt', re: '^\\[([^\\]]{1,40})\\]' },
  auto: { url: PRODUCT, render: true },
  benefit: [{ label: CAPTIONS.bestBenefit, sel: '.max_benefit_price em' }], // unseen
  // Unseen.
  dpage: {
    title: '.h_product',
    brand: '.brand',
    price: '.price_wrap .sale',
    priceBase: '#hdnSalePrice@value',
  },
  stock: {
    sel: '#option1 option', // unseen
    soldout: '품절',
    qty: { ids: 'skuoptlist1', qty: 'skuqty' },
  },
  pay: { sel: '.max_benefit_detail li' },
};
