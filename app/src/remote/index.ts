/** The user's phones, his Telegram bot and his browser helper. */
import type { Desktop } from '../../../shell/types.ts';
import { testsItself } from '../core/modes.js';
import * as helperBridge from './helper-bridge.ts';
import { type HelperChrome, isOn, openVisible } from './helper-chrome.ts';
import * as helperRequests from './helper-requests.ts';
import * as link from './link.ts';
import type { Browser } from './live/window.ts';
import * as phones from './phones.ts';
import * as telegram from './telegram/index.ts';

export { type KreamRequest, kreamTools } from './kream-tools.ts';
export { phoneInUse } from './phone-use.ts';
export * as telegram from './telegram/index.ts';
export { helperBridge };

export interface Services {
  app: Browser;
  desktop: Pick<Desktop, 'copyText' | 'openExternal'>;
  /** Where the helper may live. */
  helper: HelperChrome & { store?: string };
}

let services: Services;
export const init = (given: Services) => {
  services = given;
  phones.init(given.desktop);
  telegram.init();
  if (!testsItself) link.start(given.app);
  helperRequests.init(given.desktop, given.helper);
};

/** For whoever needs the Chrome in which the browser helper lives. */
export const helper = {
  connected: helperBridge.connected,
  read: helperBridge.read,
  isPaired: () => helperBridge.status().paired,
  /** Shows the user a page there. */
  show: async (url: string) =>
    isOn() ? openVisible(url) : services.desktop.openExternal(url, services.helper.chrome),
};
