/**
 * Whose long runs the screens show. When a session runs out by itself they go on, and their user finds them when he logs
 * in again. Once he logs out, or somebody else logs in, nothing of them stays.
 */
import type { AuthState } from '../../contract/page.ts';

let user = '';
let partings = 0;
const endings: (() => void)[] = [];

/** Runs each time a user has left. */
export const onUserLeft = (forget: () => void) => void endings.push(forget);

/** From now on tells whether the user of this moment is still here: what a run answers is for him alone. */
export const currentUser = () => {
  const before = partings;
  return () => partings === before;
};

export function userIs({ loggedIn, email, notice }: AuthState): void {
  if (!loggedIn && notice === 'ended') return;
  const now = (loggedIn && email) || '';
  const hasLeft = user !== '' && user !== now;
  user = now;
  if (!hasLeft) return;
  partings++;
  for (const forget of endings) forget();
}
