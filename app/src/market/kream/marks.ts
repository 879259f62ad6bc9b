/** What KREAM's pages say and how they are built. Whoever finds something changed on the real site mends it here. */

/** An amount in won at the head of a line. */
export const PRICE = /^[\d,]{3,}\s*원/;

/** In the text of a search card. */
export const CARD = {
  /** Counters and badges of delivery. */
  badge: /^[·•]?\s*(관심|거래|리뷰|즉시|빠른배송|내일|무료배송|보관판매)/,
  discount: /^\d+%/,
};

/** In the text of a product page. */
export const PRODUCT = {
  model: /^모델\s*번호\s*[:：]?\s*(.*)$/,
};

/** The bar at the foot of a product page: what its buttons say. */
export const BAR = { label: /^(구매|판매)(\s|$)/, buy: '구매' };

/** What the pages keep in memory of their product. */
export const STORE = {
  product:
    "document.querySelector('#__nuxt')?.__vue_app__?.config.globalProperties.$pinia?.state.value.product?.response",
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
