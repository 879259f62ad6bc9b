/** The malls whose orders can be collected, as this screen calls them. */
import { ORDER_MALLS, type OrderMall } from '../../../contract/page.ts';
import { SITES, siteIdOf } from '../../../contract/sites.ts';

const LABELS: Record<string, string> = {
  ...Object.fromEntries(ORDER_MALLS.map(mall => [mall, SITES[siteIdOf(mall)!].label])),
  grandstage: 'ABC-GRAND',
};

export const labelOf = (shop: string) => LABELS[shop] ?? shop;
export const isShop = (shop: string): shop is OrderMall | 'grandstage' => Object.hasOwn(LABELS, shop);
export const EB_ORD_SHOPS = Object.keys(LABELS);

/** The orders of GRAND STAGE stand in ABC-Mart's list. */
export const collectedAs = (shop: string) => (shop === 'grandstage' ? 'abcmart' : (shop as OrderMall));
