/*
 * Describes Kolon Mall as data, with sizes and stock taken by one pattern from JSON.
 */
import { type SiteRecipe, siteFacts } from '../recipe.ts';
import { CAPTIONS } from './shared.ts';

/**
 * The stock pattern follows the exact order of the JSON fields. It captures the size, of at most
 * 12 characters, and `stockLevel`; `stockLevelStatus` is matched but not captured.
 */
export const KOLONMALL: SiteRecipe = {
  ...siteFacts('kolonmall'),
  src: 'kolon',
  key: '/Product/([A-Za-z0-9]{4,30})',
  page: '^/Product/[A-Za-z0-9]{4,30}',
  auto: { url: 'https://www.kolonmall.com/Product/{id}', render: true },
  /** The picture is named by the model number; unseen. */
  detail: { code: { from: 'og', re: '/([A-Za-z0-9-]{4,30})_LM\\d' } },
  benefit: [{ label: CAPTIONS.bestBenefit }], // unseen
  dpage: { title: '[class*="ProductInfo_name"]' }, // unseen
  stock: {
    sel: 'body',
    html: {
      re: '"qualifier":"size","name":"[^"]{0,20}","value":"([^"]{1,12})"[^{}]{0,80}\\}\\],"legacySize":"[^"]{0,20}","stock":\\{"__typename":"stock","stockLevelStatus":"\\w+","stockLevel":(\\d+)\\}',
      size: [1],
      qty: 2,
    },
  },
};
