/** Shops on the Cafe24 platform. */
import type { SiteId } from '../../../contract/sites.ts';
import { type SiteRecipe, siteFacts } from '../recipe.ts';

/** What they all have from the platform. */
export const CAFE24 = {
  key: '(?:[?&]product_no=|/product/[^/]+/)(\\d{1,10})',
  page: '^/product/(?:[^/]+/\\d{1,10}|detail\\.html)',
  product: '/product/detail.html?product_no={id}',
  title: '.headingArea h1, .headingArea h2', // unseen
  price: '#span_product_price_text',
  options: 'select#product_option_id1 option',
} as const;

const shop = (id: SiteId): SiteRecipe => {
  const facts = siteFacts(id);
  return {
    ...facts,
    src: id,
    key: CAFE24.key,
    page: CAFE24.page,
    auto: { url: `https://${facts.hosts[0]}${CAFE24.product}`, render: true, cardName: true },
    dpage: { title: CAFE24.title, price: CAFE24.price },
    stock: { sel: CAFE24.options, cafe24: true, sizeRe: '(?:^|-)([^-_]+)(?:_[^-]*)?$' },
  };
};

export const CAFE24_SHOPS = [shop('yconcepts'), shop('brickmansion')];
