/**
 * The partner centre's lists and what its interfaces answer. Fields are given by the paths where they may stand, the
 * likeliest first. The words are the centre's: noi18n.
 */
import { PARTNER } from './every-page.ts';

/** A request of a page, known by the end of its path and by values of its query, whatever those are called. */
export interface Call {
  path: RegExp;
  values?: readonly string[];
  /** Its period covers all that there is. */
  isWhole?: boolean;
}

export const START = `${PARTNER}/c2c`;

// ---- asks -----------------------------------------------------------------------------------------------

export const PER_PAGE = 100;
export const asksPage = (page: number, from: string, to: string) =>
  `${PARTNER}/business/asks?${new URLSearchParams({ page: `${page}`, perPage: `${PER_PAGE}`, startDate: from, endDate: to })}`;
export const asksCall = (page: number): Call => ({
  path: /\/market\/asks\/?$/,
  values: [`${page}`, `${PER_PAGE}`],
});

export const FLAWED = 'verified_95';

const RELEASE = {
  name: ['product.release.translated_name', 'product.release.name'],
  model: ['product.release.style_code'],
  brand: ['product.brand.name'],
  category: ['product.release.category'],
};
/** Of one size: below an ask's product, or in an option itself. */
const marketAt = (place: string) => ({
  normal: [`${place}lowest_ask_normal`],
  fast: [`${place}lowest_ask_inventory_100`],
  f95: [`${place}lowest_ask_inventory_95`],
  bid: [`${place}highest_bid`], // unseen
});

export const ASK = {
  live: 'live',
  ...RELEASE,
  ...marketAt('product.market.'),
  lowest: ['product.market.lowest_ask'],
  id: ['id'],
  oid: ['oid'],
  pid: ['product_id', 'product.release.id'],
  size: ['option', 'product_option.key'],
  sizeShow: ['option_display', 'product_option.name_display', 'product_option.name'], // unseen
  price: ['price'],
  payout: ['price_breakdown.total_payout'],
  cost: ['purchase_price'], // unseen
  stored: ['is_inventory'],
  quality: ['inspection.quality'], // unseen
  converts: ['is_inventory_conversion'], // unseen
  rank: ['live_rank'],
  thumb: ['image_url', 'product.release.image_urls.0'], // unseen
  count: ['product.market.asks_count'], // unseen
  last: ['product.market.last_sale_price'],
};

// ---- goods in KREAM's storage that wait for a price -----------------------------------------------------

export const STOCK_PAGE = `${PARTNER}/business/ask-sales`;
export const STOCK_CALL: Call = { path: /\/inventory\/asks\/products\/?$/ };

export const STOCK = {
  pid: ['product_id', 'product.release.id', 'release.id', 'product.id'],
  name: [...RELEASE.name, 'release.translated_name', 'release.name', 'name'],
  model: [...RELEASE.model, 'release.style_code', 'style_code'],
  brand: [...RELEASE.brand, 'brand.name'],
  category: [...RELEASE.category, 'release.category'],
  thumb: ['product.release.image_urls.0', 'release.image_urls.0', 'image_url'],
  quality: ['quality', 'inspection.quality'],
  options: ['options', 'product_options'],
};
/** What the option itself doesn't say of its market, the goods around it may. */
export const STOCK_OPTION = {
  size: ['option', 'product_option.key', 'key'],
  sizeShow: ['product_option.name_display', 'name_display'],
  qty: ['quantity', 'count'], // unseen
  ...marketAt('market.'),
};

// ---- a product, for a new ask ---------------------------------------------------------------------------

export const searchPage = (model: string) =>
  `${PARTNER}/business/products?page=1&perPage=10&keyword=${encodeURIComponent(model)}`;
export const SEARCH_CALL: Call = { path: /\/api\/v1\/products\/?$/ };
export const FOUND = {
  id: ['release.id', 'product.release.id', 'id'],
  model: ['release.style_code', 'product.release.style_code', 'style_code'],
};

export const placingPage = (product: string) => `${PARTNER}/asks/${product}/create`; // unseen
export const detailsCall = (product: string): Call => ({ path: new RegExp(`/${product}/details/?$`) });
export const PRODUCT = {
  name: ['release.translated_name', 'release.name'],
  model: ['release.style_code'],
  brand: ['brand.name'],
  category: ['release.category'],
  thumb: ['release.image_urls.0'],
};
export const OPTION = {
  size: ['option', 'product_option.key', 'key'],
  sizeShow: ['product_option.name_display', 'name_display'],
  ask: ['lowest_ask'],
  ...marketAt(''),
};

// ---- what was sold --------------------------------------------------------------------------------------

export const SOLD_PAGE = `${PARTNER}/business/asks/payout/order`;
const SOLD_PATH = /\/business\/payouts\/orders\/?$/;
export const SOLD_CALL: Call = { path: SOLD_PATH };
export const allSoldCall = (page: number): Call => ({ path: SOLD_PATH, values: [`${page}`], isWhole: true });
export const PERIOD = { all: '전체', search: '검색' };

export const SOLD = {
  oid: ['order_oid', 'oid'],
  stored: ['is_inventory'],
  type: ['order_type_display'],
  isStored: /보관/,
  model: ['model_number'],
  name: ['product_translated_name', 'product_name'],
  brand: ['brand_name'],
  size: ['option'],
  price: ['settlement_amount'],
  settle: ['payout_amount'],
  fee: ['processing_fee'],
  ordered: ['date_ordered'],
  settled: ['date_settled'],
  state: ['order_status_display'],
  settlement: ['settlement_type'],
  isCancelled: /취소|환불|반품/,
};

/** How the interfaces tell what they refuse. */
export const MESSAGE = ['message'];
