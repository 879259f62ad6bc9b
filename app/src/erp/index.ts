/** The user's books: what he bought and sold, and the files and tax rules that go with it. */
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
