/** The user's books: what he bought and sold, and the files and tax rules that go with it. */
import type { Desktop } from '../../../shell/types.ts';
import { features } from '../features.ts';
import * as ledger from './ledger.ts';
import * as slips from './slips.ts';
import * as tax from './tax.ts';

export const init = (desktop: Pick<Desktop, 'openFile' | 'saveFile'>) => {
  ledger.init(features);
  slips.init(desktop);
  tax.init();
};
