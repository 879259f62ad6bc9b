/** The market windows in this process, with a browser of their own in the practice world. */
import { after } from 'node:test';
import { stopAll, useBrowser } from '../../app/src/market/slots.ts';
import { app, world } from '../links/browser.ts';

export { world };

useBrowser(app);
// Without a browser no window can come back.
after(stopAll);
