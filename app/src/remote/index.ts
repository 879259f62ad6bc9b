/** The user's phones, and what he does from there. */
import type { Desktop } from '../../../shell/types.ts';
import * as link from './link.ts';
import * as phones from './phones.ts';
import * as telegram from './telegram/index.ts';

export * as helperBridge from './helper-bridge.ts';
export { kreamTools } from './kream-tools.ts';
export { phoneInUse, phoneUse } from './phone-use.ts';
export * as telegram from './telegram/index.ts';

export const init = (desktop: Pick<Desktop, 'copyText'>) => {
  phones.init(desktop);
  telegram.init();
  link.start();
};
