/** The market windows in this process, with a browser of their own in the practice world. */
import { useBrowser } from '../../app/src/market/slots.ts';
import { app, world } from '../links/browser.ts';

export { world };

useBrowser(app);
