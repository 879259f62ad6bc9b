/**
 * What the user offers at the partner centre is no rival of his personal asks. So its list has to be known before one of
 * them answers the market, whether anything competes there or not. The other way round the same holds.
 */
import { ago } from '../../core/clock.ts';
import { isBusy } from '../partner/index.ts';
import { joint } from './joint.ts';
import { isLinked, rests } from './rest.ts';
import { type Row, state } from './rows.ts';

const FRESH_MS = 600_000;

export const isCentreKnown = () =>
  !isLinked('kreampartner') || rests('kreampartner') || ago(state.centreAt) < FRESH_MS;

/** For whoever has the turn. While others are at work there, an older list has to do: nobody could sell meanwhile. */
export const knowCentre = async () => {
  if (isCentreKnown() || (isBusy() && state.known.has('pask'))) return;
  const { pAt } = state;
  await joint.readPartner();
  // The prices there still have their own turn.
  state.pAt = pAt;
};

/** Whether his own account's are known to an offer there. The first time that takes minutes: nobody waits for it. */
export const areOwnKnown = ({ kind }: Row) =>
  kind === 'ask' ||
  kind === 'inv' ||
  !isLinked('kream') ||
  rests('kream') ||
  state.known.has(kind === 'pask' ? 'ask' : 'inv');
