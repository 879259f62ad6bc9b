/** The user's books: what he bought and sold, and the files and tax rules that go with it. */
import type { Desktop } from '../../../shell/types.ts';
import { features } from '../features.ts';
import * as collecting from './collecting.ts';
import * as ledger from './ledger.ts';
import * as orders from './orders/frame.ts';
import * as slips from './slips.ts';
import * as tax from './tax.ts';

export const init = (
  desktop: Pick<Desktop, 'openFile' | 'saveFile'>,
  logins: collecting.Logins & orders.Services,
) => {
  ledger.init(features);
  orders.init(logins);
  collecting.init({ ...logins, fillErpThumbs: () => features.fillErpThumbs() });
  slips.init(desktop);
  tax.init();
};
