/** The user's own selling on KREAM: joins the tools, which share one login there and so never work side by side. */
import { features } from '../features.ts';
import * as bids from './bids/index.ts';
import { answerBids } from './bids/requests.ts';
import { type Browser, closeAll, useBrowser } from './work-window.ts';

export const init = (browser: Browser) => {
  useBrowser(browser);
  features.busy.kbids = bids.isBusy;
  answerBids();
};

/** The program ends. */
export const stopAll = () => {
  bids.stop();
  closeAll();
};
