/** The partner centre's list is looked at before a personal ask answers the market: what the user offers there is no rival. */
import { ago } from '../../core/clock.ts';
import { isBusy } from '../partner/index.ts';
import { joint } from './joint.ts';
import { isKnown, whyHeld } from './own-known.ts';
import { isLinked, rests } from './rest.ts';
import { state } from './rows.ts';

const FRESH_MS = 600_000;
/** So soon a list that nobody could read yet is tried again, while prices wait for it. */
const AGAIN_MS = 120_000;

/** There is no need, or no use, to look at it now. */
export const isCentreSeen = () => {
  if (!isLinked('kreampartner') || rests('kreampartner')) return true;
  return ago(state.centreAt) < (whyHeld({ kind: 'ask' }) ? AGAIN_MS : FRESH_MS);
};

/** For whoever has the turn. While others are at work there, an older list has to do: nobody could sell meanwhile. */
export const seeCentre = async () => {
  if (isCentreSeen() || (isBusy() && isKnown('pask'))) return;
  const { pAt } = state;
  await joint.readPartner();
  // The prices there still have their own turn.
  state.pAt = pAt;
};
