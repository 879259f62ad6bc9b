/** 29CM's own addresses; its pages are read through its interfaces. */

const HOST = '29cm.co.kr';

export const CM29 = {
  product: 'https://bff-api.29cm.co.kr/api/v5/product-detail/',
  /** Unseen: which host answers this path. */
  me: 'https://apihub.29cm.co.kr/api/v4/users/me',
  discount: 'https://promotion-api.29cm.co.kr/api/v5/best-discount/',
  pictures: 'https://img.29cm.co.kr',
} as const;

export const hostIs29cm = (url: string): boolean => {
  const host = URL.parse(url)?.hostname ?? '';
  return host === HOST || host.endsWith(`.${HOST}`);
};

/** The number of a product, from its address. */
export const itemIdFromUrl = (url: string): string | null =>
  hostIs29cm(url)
    ? (/\/(?:products|catalog)\/(\d{1,12})(?:[/?#]|$)/.exec(URL.parse(url)!.pathname)?.[1] ?? null)
    : null;
