/** Musinsa's own addresses; its pages are read through its interfaces. */

const MUSINSA_HOST = 'musinsa.com';

export const MUSINSA = {
  goods: 'https://goods-detail.musinsa.com/api2/goods/',
  coupons: 'https://api.musinsa.com/api2/coupon/coupons/getUsableCouponsByGoodsNo',
  cartCoupons: 'https://api.musinsa.com/api2/coupon/cart-coupons/goods-usable-list',
  pictures: 'https://image.msscdn.net',
} as const;

export const hostIsMusinsa = (url: string): boolean => {
  const host = URL.parse(url)?.hostname ?? '';
  return host === MUSINSA_HOST || host.endsWith(`.${MUSINSA_HOST}`);
};

/** The number of a product, from its address. */
export const musinsaItemId = (url: string): string | null =>
  /^https?:\/\/(?:[a-z0-9-]+\.)*musinsa\.com\/(?:products|app\/goods)\/(\d{1,12})(?:[/?#]|$)/i.exec(
    url,
  )?.[1] ?? null;
