/** What the user offers on KREAM, for his books: they need the prices of now, and no market. */
import type { PriceRow } from '../../../contract/price.ts';
import { now } from '../../core/clock.ts';
import { loadInv } from './inventory.ts';
import { load } from './load.ts';
import { isKnown } from './own-known.ts';
import { ofKind, restore, rows, state } from './rows.ts';
import { soon } from './soon.ts';

/** Some jobs let nobody in, and take long. */
const PATIENCE_MS = 30_000;

/** Only its own page tells the model of a new ask: the books have it the next time. */
const readPagesSoon = soon(2000, () => load(false, { listOnly: true }), { gapMs: 1500, most: 80 });

/** When KREAM's own lists were last read for them. */
let listedAt = 0;

/** Answers why what is known may be old; else nothing. */
export const renewListings = async (): Promise<string> => {
  restore();
  const wanted = { listOnly: true, patienceMs: PATIENCE_MS };
  let fault = '';
  // Where none was ever known, the list alone would tell nothing that the books can use.
  if (ofKind('ask').length || isKnown('ask')) {
    fault = (await load(false, { ...wanted, pages: false })).message;
    if (!fault && !state.listAt) readPagesSoon();
  }
  const { message } = await loadInv(false, wanted);
  if (!fault && !message) listedAt = now();
  return fault || (ofKind('inv').length ? message : '');
};

export const listings = (): PriceRow[] => rows().map(row => ({ ...row, at: Math.max(row.at, listedAt) }));
