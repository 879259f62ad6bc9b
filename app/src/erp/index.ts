/**
 * The user's books: what he bought and sold, and the files and tax rules that go with it.
 *
 *   Orders at the malls                                Ledger, sales and taxes
 *   collecting.ts        a collection, and its saving  ledger.ts          the ledger, which the server keeps
 *   erp-orders.ts        who reads which mall          slips.ts           purchases from a file of his
 *   orders/malls/        what is peculiar to each      erp-sheet.ts       what its columns and lines mean
 *   orders/              what they have in common      typed.ts           purchases not in the ledger yet
 *   fast-load.ts         pages that nobody sees        pictures.ts        pictures for the ledger
 *   earlier-readings.ts  what need not be read again   matching.ts        ledger, sales and asks are paired
 *   gone-from-list.ts    what was cancelled since      match-records.ts   in which form they are
 *   unfinished.ts        what is still to be read      match-requests.ts  so many at a time
 *   order-calls.ts       what the server is asked      poizon-sales.ts    what he sells on POIZON
 *   orders-on-disk.ts    what all these remember       poizon-portal.ts   how that is read
 *                                                      poizon-answers.ts  what it answers
 *                                                      poizon-orders.ts   what is kept of it
 *                                                      hometax-rcpt.ts    cash receipts, and when they are due
 *                                                      hometax/           a run at the tax site
 *                                                      notice-bot.ts      reminders of them
 *                                                      cash-receipt.ts    all workbooks that are written
 *                                                      tax.ts             as what he pays VAT
 *
 * A collection: the page asks `collecting.ts` for one mall after the other. `earlier-readings.ts` says how far back to go,
 * and the mall's own file reads its list in a `Run` (`orders/frame.ts`), page by page (`orders/listing.ts`), until all that
 * is older is known; then it opens those orders whose paid amount the ledger lacks. Where the login is lost, that is renewed
 * and the mall read once more. Of what came the server says what is new: that is on offer until the user has looked it
 * through and saves it.
 */
import type { Desktop } from '../../../shell/types.ts';
import * as receipts from './cash-receipt.ts';
import * as collecting from './collecting.ts';
import * as hometax from './hometax-rcpt.ts';
import * as ledger from './ledger.ts';
import * as matching from './matching.ts';
import * as noticeBot from './notice-bot.ts';
import * as orders from './orders/frame.ts';
import { fillErpThumbs } from './pictures.ts';
import { latest } from './poizon-sales.ts';
import * as slips from './slips.ts';
import * as tax from './tax.ts';
import * as typed from './typed.ts';

/** What others write for the user, in files of his books. */
export const workbooks = {
  writeSales: receipts.writeSales,
  writeReceipts: receipts.writeReceipts,
  writeAoa: receipts.writeAoa,
  hasReceiptLine: (sale: receipts.Sale) => receipts.receiptLines([sale]).lines.length > 0,
  noteManual: hometax.noteManual,
  withReceipt: hometax.withReceipt,
};

export const { startBackground } = hometax;

type Receipts = hometax.Services;

export const init = (
  app: Receipts['app'],
  desktop: Pick<Desktop, 'openFile' | 'saveFile' | 'openExternal' | 'notify'>,
  logins: collecting.Logins & orders.Services,
  selling: Omit<matching.Services, 'fillErpThumbs'> & Pick<Receipts, 'settledSales'>,
) => {
  const seen = () => [...selling.sales(), ...selling.listings(), ...latest().listings];
  const pictures = { fillErpThumbs: () => void fillErpThumbs(seen) };
  ledger.init(pictures);
  orders.init(logins);
  collecting.init({ ...logins, ...pictures });
  matching.init({ ...selling, ...pictures });
  slips.init(desktop);
  tax.init();
  typed.init();
  hometax.start({ app, desktop, settledSales: selling.settledSales });
  noticeBot.init(desktop, hometax.report);
};
