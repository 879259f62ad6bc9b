/** Products of the POIZON portal by free words, where no model number leads to them. */
import { type Blocked, enqueue } from '../queue.ts';
import type { Diag } from '../records.ts';
import { ensureWindow } from '../slots.ts';
import { type ListedRow, readRows } from './rows.ts';
import { answerTo, ask, type Failed, hindrance, type LoggedOut, poizonSearchPage } from './search.ts';

/** `noread`: the page can't be used. */
type NamedProducts =
  { ok: true; candidates: ListedRow[] } | { error: 'noread' } | Blocked | Failed | LoggedOut;

/** What the portal lists for the words, for the user to choose from. */
export const poizonSearchByName = (words: string) =>
  enqueue('poizon', () => listFor(words), { urgent: true });

const listFor = async (words: string): Promise<NamedProducts> => {
  const page = ensureWindow('poizon');
  const diag: Diag = { steps: [] };
  const closed = await poizonSearchPage(page, diag);
  if (closed.error) return closed.error === 'fail' ? { error: 'noread' } : closed;
  // No product fits an empty key.
  const asked = await ask(page, words, () => readRows(page, '', ''), diag);
  const found = asked && (await answerTo(asked));
  const hindered = await hindrance(page, Boolean(found));
  if (hindered) return hindered;
  if (!asked) return { error: 'noread' };
  if (!found) return { error: 'fail' };
  return { ok: true, candidates: found.rows.filter(({ spu, id }) => spu && id) };
};
