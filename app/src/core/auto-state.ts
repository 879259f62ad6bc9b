/** What the program does when a run of auto sourcing begins, moves on or ends. */
import type { AutoPublicState } from '../../contract/page.ts';
import { holdAwake } from './awake.ts';
import { push } from './requests.ts';
import { applySlot, showAuto } from './slots.ts';

/** Lets the computer sleep again; there is one exactly while a run is under way. */
let release: (() => void) | null = null;

let wasBusy = false;

/** Auto sourcing tells each change of its job here. */
export const autoChanged = (state: AutoPublicState) => {
  if (state.running) release ??= holdAwake();
  else if (release) {
    release();
    release = null;
    showAuto(0);
  }
  // Views at work go on painting where nobody sees them.
  if (state.busy !== wasBusy) {
    wasBusy = state.busy;
    applySlot();
  }
  push('onAutoJob', state);
};
