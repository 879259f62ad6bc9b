/** Goods that KREAM's storage waits for: the list from which an application can be taken back. The words are KREAM's: noi18n. */

export const PATH = '/my/inventory?tab=requested';
export const API = /\/api\/seller\/inventory\/items\/requested/;

/** Paths within the answer and its items. The first that holds something counts. */
export const ANSWER = { items: 'items', next: 'next_cursor' };
export const ITEM = {
  order: ['oid'],
  name: ['product.release.translated_name', 'product.release.name'],
  style: ['product.release.style_code'],
  size: ['product_option.name_display', 'option'],
  qty: ['quantity'], // unseen
  at: ['date_stock_requested'], // unseen
};

/** The rows stand in the order of the answers. */
export const LIST = {
  row: '.inventory_item',
  cancel: String.raw`^신청\s*취소$`, // unseen
};

export const SENT = /seller\/inventory\/.*cancel/i; // unseen
