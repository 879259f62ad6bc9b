/** Where the market windows go. Whoever finds an address changed on the real site mends it here. */
import { SITES } from '../../contract/sites.ts';

export const cfg = {
  /** No warm-up at the start and no extras from the network: for trials without markets. */
  offline: false,
  kreamSearch: (query: string) => `${HOMES.kream}search?keyword=${encodeURIComponent(query)}&tab=products`,
  /** The product search of the seller portal. */
  poizonUrl: 'https://seller.poizon.com/main/goods/search',
  /** Pages that only members see. */
  authProbe: {
    musinsa: 'https://www.musinsa.com/mypage',
    cm29: 'https://www.29cm.co.kr/order/my-order/list',
    kream: 'https://kream.co.kr/my',
  },
};

/** The portal's board of what sells, for when its menu doesn't lead there. */
export const POIZON_RANK_URL = 'https://seller.poizon.com/main/merchantRankBoard'; // unseen

export const HOMES = {
  musinsa: SITES.musinsa.home,
  cm29: SITES.cm29.home,
  kream: SITES.kream.home,
};
