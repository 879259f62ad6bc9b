/** The page of one of the user's own asks: what it keeps in memory of the ask and its market. */

export const pathOf = (ask: string) => `/my/selling/${ask}`;

/** Where the ask stands among what the page keeps; the first place that has one counts. All unseen. */
export const PLACES = ['ask.response', 'order.response'];

/** Paths within the ask. The first that holds something counts. */
export const ASK = {
  id: ['id'],
  product: ['product_id', 'product.release.id'],
  size: ['product_option.key', 'option'],
  price: ['price', 'price_breakdown.price'],
  name: ['product.release.translated_name', 'product.release.name'],
  model: ['product.release.style_code'],
  brand: ['product.brand.name', 'brand.name'], // unseen
  category: ['product.release.category'],
  thumb: ['product.release.image_urls.0'],
  payout: ['price_breakdown.total_payout'],
  fee: ['price_breakdown.processing_fee.value'],
  /** The lowest asks of the size, by delivery, and the highest bid. */
  normal: ['market.lowest_normal'], // unseen
  fast: ['market.lowest_100'], // unseen
  f95: ['market.lowest_95'], // unseen
  abroad: ['market.lowest_overseas'], // unseen
  bid: ['market.highest_bid'], // unseen
  /** Is there as soon as the page tells of the market. */
  market: ['market'], // unseen
};

/** The selling page when it is to change an ask that stands. */
export const changePathOf = (
  ask: { id: string; pid: string; size: string; category: string },
  price: number,
): string => {
  const { id, pid, size, category } = ask;
  const query = new URLSearchParams({
    size,
    ask: id,
    from: 'changeBidding',
    method: 'bidding',
    type: 'ask',
    ...(category && { category }),
    price: String(price),
  });
  return `/sell/${pid}?${query}`;
};
