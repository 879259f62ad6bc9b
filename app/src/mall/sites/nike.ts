import { type SiteRecipe, siteFacts } from '../recipe.ts';
import { CARDS, MODEL_CAPTIONS } from './shared.ts';

export const NIKE: SiteRecipe = {
  ...siteFacts('nike'),
  src: 'nike',
  key: '/([A-Z0-9]{6}-\\d{3})(?:[/?#]|$)',
  card: CARDS.product, // unseen
  page: '^/kr/t/[^/]+/[A-Z0-9]{6}-\\d{3}',
  auto: { url: 'https://www.nike.com/kr/t/{id}', render: true, cardName: true }, // `url`: unseen without a name
  detail: { labels: [MODEL_CAPTIONS.style, '제품 번호'], brand: 'Nike', idModel: true }, // `labels`: unseen
  // Unseen.
  dpage: { title: '[data-testid="product_title"]', price: '[data-testid="currentPrice-container"]' },
  stock: {
    api: 'nike',
    // Unseen.
    sel: '.pdp-grid-selector-item',
    sizeRe: '^(?:KR\\s*)?(\\S{1,12})',
    soldCls: 'disabled',
    soldout: '품절',
  },
};

const FILTERS = [
  'marketplace(KR)',
  'language(ko)',
  'channelId(d9a5bc42-4b9c-4976-858a-f159cf99c647)',
  'exclusiveAccess(true,false)',
];

export const NIKE_API = {
  /** The product's style code and a closing bracket follow. */
  feed: `https://api.nike.com/product_feed/threads/v2?${FILTERS.map(filter => `filter=${filter}&`).join('')}filter=productInfo.merchProduct.styleColor(`,
  pictures: 'https://static.nike.com/',
  styleCode: /\/([A-Z0-9]{6}-\d{3})(?:[/?#]|$)/,
  /** The only entry, and in it the products of all colours. */
  entries: 'objects',
  products: 'productInfo',
  content: 'publishedContent',
  /** A square picture, anywhere in the content. */
  picture: 'squarishURL',
  product: {
    style: 'merchProduct.styleColor',
    status: 'merchProduct.status',
    name: 'productContent.fullTitle',
    full: 'merchPrice.fullPrice',
    current: 'merchPrice.currentPrice',
  },
  sizes: 'skus',
  size: { id: 'id', name: 'nikeSize' },
  localSizes: 'countrySpecifications',
  localSize: 'localizedSize',
  stocks: 'availableSkus',
  stock: { id: 'skuId', otherId: 'id', available: 'available', level: 'level' },
} as const;
