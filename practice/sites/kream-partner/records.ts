/** What the partner centre knows of a seller's asks, in the words of its interfaces. */
import type { MarketGood } from '../../catalogue.ts';
import { pricedRecord } from '../kream/records.ts';
import { crowdOf } from '../kream/selling/rivals.ts';
import { type Ask, feeOf, orderOf, untilOf } from '../kream/selling/seller.ts';
import type { Visit } from '../site.ts';
import { centreAt } from './account.ts';

/**
 * Gives the market figures of one size. A figure that is missing becomes null, because an
 * undefined field would vanish from the JSON.
 */
export const marketOf = (visit: Visit, good: MarketGood, size: string) => {
  const record = pricedRecord(good, visit.now, size, crowdOf(visit, good));
  // The record comes in more than one shape, hence the check for the field. It was asked for with
  // a single size, so the first option is the one read.
  const option = 'sales_options' in record ? record.sales_options?.[0] : undefined;
  return {
    lowest_ask: option?.lowest_ask ?? null,
    lowest_ask_normal: option?.lowest_normal ?? null,
    lowest_ask_inventory_100: option?.lowest_100 ?? null,
    lowest_ask_inventory_95: option?.lowest_95 ?? null,
    highest_bid: option?.highest_bid ?? null,
  };
};

/**
 * Release and brand come from the record without a size; the figures that depend on size and rival
 * sellers come through `marketOf`.
 */
export const productOf = (visit: Visit, good: MarketGood, size: string) => {
  const { release, brand } = pricedRecord(good, visit.now);
  return { release, brand, market: marketOf(visit, good, size) };
};
export const sizeRecord = (size: string) => ({ key: size, name: size, name_display: size });

export const askRecord = (visit: Visit, ask: Ask) => {
  const { stored, converts } = centreAt(visit.site);
  const { id, good, size, price, placed } = ask;
  const product = productOf(visit, good, size);
  // With no other normal ask to compare with, the ask's own price stands in, which gives it rank
  // 1. Against a lowest of 118,000 an ask at 120,000 gets rank 2, and one at 118,000 still gets 1.
  const lowest = product.market.lowest_ask_normal ?? price;
  // The fee is shown as a negative amount and also taken off the payout: if `feeOf` gives 5,000
  // for a price of 100,000, the value is -5,000 and the payout 95,000.
  return {
    id: Number(id),
    oid: orderOf(id, stored.has(id)),
    status: 'live',
    status_display: '입찰 중',
    is_inventory: stored.has(id),
    is_inventory_conversion: converts.has(id),
    product_id: Number(good.no),
    option: size,
    product_option: sizeRecord(size),
    price,
    live_rank: price <= lowest ? 1 : 2,
    date_created: new Date(placed).toISOString(),
    expires_at: new Date(untilOf(ask)).toISOString(),
    price_breakdown: { processing_fee: { value: -feeOf(price) }, total_payout: price - feeOf(price) },
    product,
  };
};
