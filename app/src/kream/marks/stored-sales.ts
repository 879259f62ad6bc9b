/** What was sold from KREAM's storage: the page brings it from an interface, twenty at a time. */

export const STORED = '/my/inventory?tab=finished&status=payout_completed';
export const STORAGE_API = /^https:\/\/api\.kream\.co\.kr\/api\/seller\/inventory\/items\/finished\?/;
/** The number of the page, in that address. */
export const CURSOR = 'cursor';
export const PAGE_SIZE = 20;

/** Names in the answer; a name with dots leads into an item. */
export const ITEM = {
  settled: 'payout_completed',
  id: 'id',
  status: 'status',
  price: 'price',
  paidPrice: 'price_breakdown.price',
  payout: 'price_breakdown.total_payout',
  name: 'product.release.translated_name',
  otherName: 'product.release.name',
  model: 'product.release.style_code',
  size: 'product_option.name_display',
  otherSize: 'option',
  soldAt: 'transaction.date_created',
  settledAt: 'date_paid',
  courier: 'tracking.courier.name', // unseen
  invoice: 'tracking.tracking_code', // unseen
  thumb: 'product.release.image_urls.0',
};
export const ANSWER = { items: 'items', total: 'total', next: 'next_cursor' };
