/*
 * Describes Puma's Korean shop as data, with a product known by its style number and, where the
 * address tells it, its colour.
 */
import { type SiteRecipe, siteFacts } from '../recipe.ts';
import { CARDS, MODEL_CAPTIONS } from './shared.ts';

/**
 * `key` has two groups: `/pd/suede/123456.html?dwvar_123456_color=01` gives 123456 and 01. Without
 * the colour parameter it still matches, and the second group is undefined.
 */
export const PUMA: SiteRecipe = {
  ...siteFacts('puma'),
  src: 'puma',
  /** All colours of a style have one page. */
  key: '/pd/[^/]+/(\\d{5,7})\\.html(?:.*[?&]dwvar_\\d+_color=(\\w{1,4}))?',
  card: CARDS.numbered, // unseen
  page: '^/kr/ko/pd/[^/]+/\\d{5,7}\\.html',
  auto: { url: 'https://kr.puma.com/kr/ko/pd/puma/{id}.html', render: true, cardName: true },
  detail: {
    labels: [MODEL_CAPTIONS.style], // unseen
    brand: 'Puma',
    code: { from: 'og', re: '/global/(\\d{5,7})/(\\d{2})/' }, // unseen
  },
  // Unseen.
  dpage: {
    title: '[data-test-id="pdp-title"]',
    price: '[data-test-id="item-sale-price-pdp"], [data-test-id="item-price-pdp"]',
  },
  stock: {
    sel: 'label.size-option', // unseen
    sizeRe: '^\\s*(\\S{1,12})',
    soldCls: 'unavailable',
    soldout: '품절',
  },
};
