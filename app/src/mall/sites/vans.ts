/*
 * Describes the Korean Vans shop as data, keyed by the capitals and digits after `/PRODUCT/`.
 */
import { type SiteRecipe, siteFacts } from '../recipe.ts';
import { CARDS, MODEL_CAPTIONS } from './shared.ts';

/**
 * `sel` leaves out disabled inputs, and `$="SIZE"` accepts an attribute name with anything before
 * that ending.
 */
export const VANS: SiteRecipe = {
  ...siteFacts('vans'),
  src: 'vans',
  key: '/PRODUCT/([A-Z0-9]{5,20})',
  card: CARDS.numbered,
  page: '^/PRODUCT/[A-Z0-9]+',
  auto: { url: 'https://www.vans.co.kr/PRODUCT/{id}', render: true, cardName: true },
  detail: { labels: [MODEL_CAPTIONS.style], brand: 'Vans', idModel: true },
  dpage: { title: 'h1[data-name]', price: 'strong[data-price]' },
  stock: {
    /** How a size that is sold out is marked: unseen. */
    sel: 'input[data-attributename$="SIZE"]:not(:disabled)',
    nameAttr: 'data-value',
    soldout: '품절',
    skuData: true,
  },
};
