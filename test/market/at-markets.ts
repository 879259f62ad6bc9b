/** The market windows in this process, with a browser of their own in the practice world. */
import { after } from 'node:test';
import { init } from '../../app/src/links/link-states.ts';
import { stopAll, useBrowser } from '../../app/src/market/slots.ts';
import { app, world } from '../links/browser.ts';

export { world };

useBrowser(app);
init({
  getWin: () => null,
  notify() {},
  extra: () => ({}) as never,
  onExpired() {},
  onLoginClosed() {},
});
// Without a browser no window can come back.
after(stopAll);
