/** Which listing of a market was chosen for a product, and who has settled it. */
import type { AutoItem, Market } from '../../contract/page.ts';

/** Which listing it is, only this user has settled. */
export const MINE = 'mine';
/** Only the server's guess has. */
export const GUESSED = 'default';
/** Nobody has: another one may be meant, which could not be read. It holds for this one look. */
export const UNSURE = 'unsure';

/** The listing that was chosen for the item; `0`: the market doesn't have it. */
export const pickOf = ({ picks }: AutoItem, market: Market) => {
  const pick = picks?.[market];
  return pick && /^\d{1,20}$/.test(pick.v) ? pick : null;
};
