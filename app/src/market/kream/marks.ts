/** What KREAM's pages say and how they are built. Whoever finds something changed on the real site mends it here. */

/** An amount in won at the head of a line. */
export const PRICE = /^[\d,]{3,}\s*원/;

/** In the text of a search card. */
export const CARD = {
  /** Counters and badges of delivery. */
  badge: /^[·•]?\s*(관심|거래|리뷰|즉시|빠른배송|내일|무료배송|보관판매)/,
  discount: /^\d+%/,
  trades: /거래\s*([\d.,]+\s*(?:만|천)?)/,
};

/** On the search page. */
export const SEARCH = {
  nothing: /검색\s*결과가\s*없|결과가\s*없습니다|일치하는 (상품|결과)가 없/,
  product: 'a[href*="/products/"]',
};

/** In the text of a product page. */
export const PRODUCT = {
  /** One of its facts is there: the page is more than its frame. */
  facts: /모델\s*번호|발매가/,
  model: /^모델\s*번호\s*[:：]?\s*(.*)$/,
  releasePrice: /^발매가/,
  trades: /^거래\s*([\d.,]+\s*(?:만|천)?)$/,
};

/** The bar at the foot of a product page: what its buttons say. */
export const BAR = { label: /^(구매|판매)(\s|$)/, buy: '구매', sell: '판매' };

/** Where an entry of KREAM's interfaces names its size, the best first. */
const SIZE = ['product_option.name_display', 'product_option.name', 'option'];

/** What the pages keep in memory of their product. */
export const STORE = {
  product:
    "document.querySelector('#__nuxt')?.__vue_app__?.config.globalProperties.$pinia?.state.value.product?.response",
  total: 'market.total_sales',
  style: 'release.style_code',
  thumb: 'release.image_urls.0',
  brand: 'brand.name',
  name: ['release.translated_name', 'release.name'],
  /** Missing for a product that was never resold. */
  sizes: 'sales_options',
  size: SIZE,
  /** In the entry of a size. */
  prices: {
    ask: 'lowest_ask',
    bid: 'highest_bid',
    normal: 'lowest_normal',
    fast: 'lowest_100',
    f95: 'lowest_95',
    overseas: 'lowest_overseas', // unseen
  },
};

/** What a product page brings along for its own scripts: trades, offers and bids, each a list of `items`. */
export const PAGE_DATA = {
  element: '#__NUXT_DATA__',
  sales: 'sales.items',
  asks: 'asks.items',
  bids: 'bids.items',
  size: SIZE,
  price: 'price',
  /** A time, or at least how the page words it. */
  date: ['date_created', 'date_created_display_text'],
  fast: 'is_immediate_delivery_item',
};
