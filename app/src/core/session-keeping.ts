/** What the program does when the user's session comes, goes, or may have gone unnoticed. */
import type { AuthState } from '../../contract/page/types.ts';
import { features } from '../features.ts';
import { accountChanged, userIs } from './account-change.ts';
import { every, uptime } from './clock.ts';
import { testsItself } from './modes.js';
import { hasPage, push } from './requests.ts';
import { checkSession, onEnded, publicState } from './server-client.ts';
import { owner, setUser } from './store.ts';

const SESSION_CHECK_MS = 60_000;
const SESSION_FOCUS_GAP_MS = 20_000;

let lastSessionCheck = Number.NEGATIVE_INFINITY;
/** Whether the page was last told that somebody is logged in. */
let shown = false;

/** Tells the page who is logged in. */
export const announce = (): AuthState => {
  const state = publicState();
  shown = state.loggedIn;
  push('onAuth', state);
  return state;
};

/** Turns to the files of whoever is logged in now; what belonged to the last one goes. */
export const useAccount = () => {
  const { loggedIn, email, notice } = publicState();
  if (loggedIn && !email) return;
  if (!setUser(email ?? '')) return;
  accountChanged();
  if (notice !== 'ended') userIs(owner());
  push('onAutoReset', null);
};

/**
 * Asks the server whether the session still holds. Any other call may have met its end before: what counts is what the
 * page was last told.
 */
export const sessionCheck = async () => {
  lastSessionCheck = uptime();
  const { loggedIn } = await checkSession();
  if (loggedIn === shown || !hasPage()) return;
  announce();
  if (loggedIn) return;
  features.closeMarkets();
  features.stopAuto();
  useAccount();
};

const checkQuietly = () => {
  sessionCheck().catch(error => console.error('session check:', error));
};

export const keepChecking = () => {
  onEnded(checkQuietly);
  return testsItself ? () => {} : every(SESSION_CHECK_MS, checkQuietly);
};

/** The user comes back to the window. */
export const checkOnFocus = () => {
  if (uptime() - lastSessionCheck > SESSION_FOCUS_GAP_MS) checkQuietly();
};
