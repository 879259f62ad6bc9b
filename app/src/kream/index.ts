/**
 * The user's own selling on KREAM: joins the tools, which share one login there and so never work side by side.
 *
 *   The tools, a folder each                   What they share
 *   bids/     lists his asks, deletes them     work-window.ts   a hidden window at KREAM, and why it gets no further
 *   asks/     places new ones from a sheet     kept-window.ts   one that stays for the next job
 *   storage/  gets goods into the storage      growing-list.ts  lists that grow while they are scrolled
 *   sales/    what was sold and settled        final-press.ts   the last press, which must not happen twice
 *   price/    watches and changes prices       writes.ts        what a press has sent, and what KREAM said to it
 *   partner/  the partner centre, for both     run-switch.ts    hold a run, let it go on, end it
 *
 * `marks/` has all that KREAM may change tomorrow: addresses, selectors, words. A tool's `requests.ts` answers the page,
 * its `phone.ts` the phone.
 */
import type { Desktop } from '../../../shell/types.ts';
import { after } from '../core/clock.ts';
import { features } from '../features.ts';
import * as asks from './asks/index.ts';
import { answerAsks } from './asks/requests.ts';
import * as bids from './bids/index.ts';
import { answerBids } from './bids/requests.ts';
import * as partner from './partner/index.ts';
import { answerPhone } from './phone.ts';
import * as price from './price/index.ts';
import { type Logins, noteLeft } from './price/rest.ts';
import * as sales from './sales/index.ts';
import { partnerSales, renewPartnerSales } from './sales/partner.ts';
import { answerSales, NOT_ALL, renewSales, type Services, schedule, settledSales } from './sales/requests.ts';
import { partnerGap } from './sales/view.ts';
import { answerStorage, leaveSite } from './storage/requests.ts';
import * as storage from './storage/run.ts';
import { LOGGED_OUT } from './words.ts';
import { type Browser, closeAll, useBrowser } from './work-window.ts';

export const { soldList } = partner;

export const init = (
  browser: Browser,
  desktop: Pick<Desktop, 'openFile' | 'saveFile'>,
  phone: Parameters<typeof answerPhone>[0],
  { logins, ...others }: Omit<Services, 'desktop' | 'isTaken'> & { logins: Logins },
) => {
  useBrowser(browser);
  features.busy.kbids = bids.isBusy;
  features.busy.kasks = asks.isBusy;
  features.busy.kstore = storage.isBusy;
  features.leaveSite = site => {
    noteLeft(site);
    leaveSite(site);
    // Whatever is still to be placed would stand in the next account.
    if (site === 'kream') asks.control.halt(LOGGED_OUT);
  };
  answerBids();
  answerAsks(desktop);
  answerStorage();
  answerPhone(phone);
  services = { ...others, desktop, isTaken: () => Object.values(features.busy).some(isBusy => isBusy()) };
  answerSales(services);
  price.init({ areAtWork: () => services.isTaken() || sales.busy(), logins });
};

let services: Services;

/** What the books ask of the selling here. */
export const forLedger = {
  sales: () => sales.query({ start: '2000-01-01', end: '9999-12-31', kinds: ['normal', 'storage'] }),
  salesAt: sales.lastAt,
  renewSales: async () => {
    const fault = await renewSales(services);
    // Whoever gets no sales there gets no lists.
    if (fault && fault !== NOT_ALL) return fault;
    const lack = await price.renewListings();
    return [fault, lack].filter(Boolean).join(' · ');
  },
  settledSales: (range: Parameters<typeof settledSales>[1]) => settledSales(services, range),
  partnerSales,
  partnerGap,
  renewPartnerSales: () => renewPartnerSales(partner.soldList),
  listings: price.listings,
  renewPartnerListings: () => price.loadPartner(true, { listOnly: true, wait: true }),
};

const FIRST_SALES_MS = 45_000;
const FIRST_PRICES_MS = 60_000;
/** After each login. */
export const startBackground = () => {
  schedule(services, FIRST_SALES_MS);
  after(FIRST_PRICES_MS, price.startBackground, { idle: true });
};

/** The program ends. */
export const stopAll = () => {
  bids.stop();
  asks.stop();
  sales.stop();
  storage.stop();
  price.stop();
  partner.close();
  closeAll();
};
