/** All that the program says to the maker's server. */
import { initIdentity } from './identity-service.ts';
import { initServer } from './server-request.ts';

export {
  checkSession,
  deleteAccount,
  fbLogin,
  fbResetPassword,
  fbSignup,
  findId,
  login,
  logout,
  signup,
  tryRestore,
} from './account-operations.ts';
export { authConfig } from './identity-service.ts';
export {
  badAnswer,
  configuredServer,
  health,
  isAway,
  mayHaveArrived,
  ServerError,
  server,
} from './server-request.ts';
export { authed, authedOnce, authedSoon, forgetSaved, onEnded, publicState } from './session.ts';

/** Without an address the published ones are used. */
export const init = (given: { version: string; base?: string | null; identityUrl?: string }) => {
  initServer(given);
  initIdentity(given.identityUrl);
};
