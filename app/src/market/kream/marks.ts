/**
 * What KREAM's pages say and how they are built. Whoever finds something changed on the real site mends it here. The
 * words are the site's: noi18n.
 */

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
  /** The page's own data has a text in JSON for every product. */
  data: { element: '#__NUXT_DATA__', id: 'product_id', model: 'product_style_code' },
};

/** The front page and its rankings. */
export const HOME = {
  /** What was bought most in the last week. */
  ranking: '?tab=home_ranking_v2&popular_filter=buy&date_range_filter=weekly',
  rankingBase: '최근 일주일',
  /** Stands over the popular search words; on some days only after a click into the search field. */
  words: /인기\s*검색어/,
  search: 'input[type=search], .btn_search, [class*="search"] input', // unseen
  base: /\d[\d월일시분초오전후.:/ ]*기준/,
  /** How far something has come up or down in its ranking. */
  move: /^([▲▼]\s*\d*|NEW|-)$/i,
};

/** In the text of a product page. */
export const PRODUCT = {
  /** One of its facts is there: the page is more than its frame. */
  facts: /모델\s*번호|발매가/,
  model: /^모델\s*번호\s*[:：]?\s*(.*)$/,
  releasePrice: /^발매가/,
  /** Stands before a price that has gone up or down. */
  change: /^\d+%\s*/,
  trades: /^거래\s*([\d.,]+\s*(?:만|천)?)$/,
};

/** The bar at the foot of a product page: what its buttons say. */
export const BAR = { label: /^(구매|판매)(\s|$)/, buy: '구매', sell: '판매' };

/** Where an entry of KREAM's interfaces names its size, the best first. */
const SIZE = ['product_option.name_display', 'product_option.name', 'option'];

/** What the pages keep in memory of their product. */
export const STORE = {
  app: '#__nuxt',
  product: '__vue_app__.config.globalProperties.$pinia.state.value.product.response',
  total: 'market.total_sales',
  style: 'release.style_code',
  thumb: 'release.image_urls.0',
  brand: 'brand.name',
  name: ['release.translated_name', 'release.name'],
  /** Missing for a product that was never resold. */
  sizes: 'sales_options',
  /** All sizes there are. Addresses name a size by its key. */
  options: 'product_options',
  option: 'product_options.0.key',
  optionKey: 'key',
  size: SIZE,
  /** In the entry of a size. */
  prices: {
    ask: 'lowest_ask',
    bid: 'highest_bid',
    normal: 'lowest_normal',
    fast: 'lowest_100',
    f95: 'lowest_95',
  },
  /** The size in an address, in the entry of a size. */
  key: 'product_option.key',
  /** Only the buy page's text tells the price from abroad: it stands under these words, before those of another delivery. */
  abroad: { label: String.raw`^해외\s*배송$`, other: String.raw`배송(\s*95점)?$`, price: `${PRICE.source}$` },
};

/** What a product page brings along for its own scripts: trades, offers and bids, each a list of `items`. */
export const PAGE_DATA = {
  element: '#__NUXT_DATA__',
  sales: 'sales.items',
  asks: 'asks.items',
  bids: 'bids.items',
  size: SIZE,
  /** The size in an address. */
  option: 'product_option.key',
  price: 'price',
  quantity: 'quantity',
  /** A time, or at least how the page words it. */
  date: ['date_created', 'date_created_display_text'],
  fast: 'is_immediate_delivery_item',
};

/** How a list of trades looks. `price`, `date` and `badge` are patterns. */
const TRADE = {
  price: `${PRICE.source}$`,
  date: String.raw`^(\d+\s*(초|분|시간|일|주|개월|달|년)\s*전|방금(\s*전)?|(\d{2}|\d{4})[./-]\d{1,2}[./-]\d{1,2})$`,
  badge: String.raw`^빠른\s*배송`,
};

/** The latest trades on the product page. */
export const TRADES = {
  ...TRADE,
  list: '.transaction_history_summary__content',
  none: '체결된 거래가 아직 없습니다', // unseen
};

/** The sheet with the trades of the last months, and its filter by size. All unseen but the button. */
export const HISTORY = {
  ...TRADE,
  open: String.raw`^체결\s*내역\s*더\s*보기$`,
  /** In the sheet's text. */
  title: '체결',
  more: String.raw`^더\s*보기$`,
  allSizes: String.raw`^(모든|전체)\s*(사이즈|옵션)$`,
  closeKey: 'Escape',
};
