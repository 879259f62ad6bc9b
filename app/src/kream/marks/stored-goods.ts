/** Goods that lie in KREAM's storage: those on sale, and those that wait. The words are KREAM's: noi18n. */

/** As KREAM's addresses name them. */
export const STATUSES = ['live', 'in_storage'] as const;
export type Status = (typeof STATUSES)[number];

export const pathOf = (status: Status) => `/my/inventory?tab=in_stock&status=${status}`;
export const API = /\/api\/seller\/inventory\/items\/in_stock\?/;
/** In that address. */
export const STATUS = 'status';

/** Paths within the answer and its items. The first that holds something counts. */
export const ANSWER = { items: 'items', next: 'next_cursor', total: 'total' };
export const ITEM = {
  id: ['id'],
  oid: ['oid'],
  pid: ['product_id', 'product.release.id'],
  key: ['product_option.key', 'option'],
  size: ['product_option.name_display', 'option'],
  price: ['price', 'price_breakdown.price'],
  payout: ['price_breakdown.total_payout'],
  fee: ['price_breakdown.processing_fee.value'],
  name: ['product.release.translated_name', 'product.release.name'],
  english: ['product.release.name'],
  style: ['product.release.style_code'],
  brand: ['product.brand.name'], // unseen
  category: ['product.release.category'], // unseen
  thumb: ['product.release.image_urls.0'],
  /** 95: second quality. */
  grade: ['grade', 'inspection_grade'], // unseen
  status: ['status_display', 'status'],
  /** For what the size was last sold, and whether that was more than before. */
  last: ['market.last_sale_price'], // unseen
  lastChange: ['market.last_sale_price_change'], // unseen
};

/** Every piece shows its order's number. */
export const ORDER = String.raw`I-[A-Z]{2}\d{5,}-\d+`;

export const LINE = {
  action: String.raw`^(입찰\s*변경|판매\s*입찰(하기)?|입찰하기)$`,
  price: 'input.input_code',
  done: String.raw`^입력\s*완료$`,
  /** Opens what there is to know of the piece. */
  detail: '.btn.detail',
  drawer: '.drawer__content',
  remove: String.raw`^입찰\s*지우기$`,
};

/** Paths of what the page sends. */
export const SENT = {
  review: /\/review_live\/?$/,
  live: /\/set_live\/?$/,
  any: /\/api\/seller\/inventor/,
};
/** Comes up over the page for a moment. */
export const TOAST = '#toast.toast.show';
export const CHANGED = '완료';
export const REMOVED = '지웠|삭제|완료|취소';
