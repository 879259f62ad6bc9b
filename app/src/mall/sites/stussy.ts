/*
 * Describes the Korean Stussy shop as data, with a product known by the lower-case name in its
 * address.
 */
import { type SiteRecipe, siteFacts } from '../recipe.ts';
import { CARDS } from './shared.ts';

/**
 * The code is what stands before the first hyphen: `1234567-BLAC-M` gives 1234567, and a text
 * without hyphens is taken whole.
 */
export const STUSSY: SiteRecipe = {
  ...siteFacts('stussy'),
  src: 'stussy',
  key: '/products/([a-z0-9-]{4,100})',
  card: CARDS.product,
  page: '^/(?:collections/[^/]+/)?products/[a-z0-9-]+',
  auto: { url: 'https://kr.stussy.com/products/{id}', render: true, cardName: true },
  /** Style, colour and size with hyphens between; unseen. */
  detail: { brand: 'Stussy', code: { from: 'sku', re: '^([A-Z0-9]{5,10})(?:-|$)' } },
  dpage: { title: 'h1.product__title', price: '.product__price' },
  stock: { sel: 'button.variant-button', soldCls: 'is-disabled', soldout: '품절' }, // `sel`, `soldCls`: unseen
};
