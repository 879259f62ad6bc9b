/**
 * What the user offers himself is no rival of his own, in whichever of his two accounts it stands. So before an ask
 * answers the market, the list of the other account has to be known, if only from the last run.
 */
import type { PriceKind } from '../../../contract/price.ts';
import { uptime } from '../../core/clock.ts';
import { type Account, isLinked } from './rest.ts';

const OWN_ASKS = '개인 계정 입찰을 못 읽어 가격을 그대로 둬요.';
const AT_CENTRE = '판매자센터 입찰을 못 읽어 가격을 그대로 둬요.';

/** Where the same goods may stand, too. */
const ELSEWHERE: Record<PriceKind, { account: Account; list: PriceKind; says: string }> = {
  ask: { account: 'kreampartner', list: 'pask', says: AT_CENTRE },
  inv: { account: 'kreampartner', list: 'pinv', says: AT_CENTRE },
  pask: { account: 'kream', list: 'ask', says: OWN_ASKS },
  pinv: { account: 'kream', list: 'inv', says: OWN_ASKS },
};

const known = new Set<PriceKind>();
/** The partner centre tells of both of its kinds at once. */
export const noteKnown = (kind: PriceKind) => {
  for (const one of kind === 'pask' || kind === 'pinv' ? (['pask', 'pinv'] as const) : [kind]) known.add(one);
};
export const isKnown = (kind: PriceKind) => known.has(kind);

/** Whoever has an account that can't be read at all would never compete again. */
const PATIENCE_MS = 3_600_000;
/** By list: since when it has held up a price. */
const heldSince = new Map<PriceKind, number>();

/** Why nothing is to answer the market yet; empty when it may. */
export const whyHeld = ({ kind }: { kind: PriceKind }): string => {
  const { account, list, says } = ELSEWHERE[kind];
  if (!isLinked(account) || known.has(list)) {
    heldSince.delete(list);
    return '';
  }
  const since = heldSince.get(list) ?? uptime();
  heldSince.set(list, since);
  return uptime() - since < PATIENCE_MS ? says : '';
};
