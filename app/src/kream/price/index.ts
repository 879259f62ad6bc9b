/** Watches the user's asks against the market, and keeps their prices right: joins what does it. */
import { change } from '../../../contract/change.ts';
import { init as initCard } from './card/index.ts';
import { joint } from './joint.ts';
import { closeLookWindow } from './look.ts';
import { changePartner, loadPartner, readPartner, readPartnerSoon } from './partner-rows.ts';
import { remove, setConversion } from './removal.ts';
import { answerPrices } from './requests.ts';
import { type Logins, useLogins } from './rest.ts';
import { compete, schedule } from './scheduler.ts';
import { competes } from './settings.ts';
import { closeStockWindow } from './stock-change.ts';
import * as turn from './turn.ts';

export { listings, renewListings } from './listings.ts';
export { loadPartner } from './partner-rows.ts';

export const init = (others: { areAtWork: () => boolean; logins: Logins }) => {
  turn.others.areAtWork = others.areAtWork;
  useLogins(others.logins);
  initCard();
  change(joint, { loadPartner, readPartner, readPartnerSoon, changePartner, compete });
  change(joint, { remove, setConversion });
  answerPrices();
};

/** Only where something competes already; else the watch begins with its screen. */
export const startBackground = () => {
  if (competes(/./)) schedule();
};

/** The program ends: no further press begins. */
export const stop = () => {
  turn.close();
  closeLookWindow();
  closeStockWindow();
};
