/** Gets no goods into KREAM's storage: goes the whole way there and stops before the deposit is paid. */
import type { AccountMode } from '../../contract/page.ts';
import type { Goods } from '../kream/storage/attempt.ts';
import { search, sizes } from '../kream/storage/lookup.ts';
import { judge } from '../kream/storage/requests.ts';
import { run, stop } from '../kream/storage/run.ts';
import { answerOf } from './failures.ts';
import type { Tools } from './tools.ts';

type Say = Tools['say'];

interface Limits {
  /** So many characters are told of what was noted on the way, and of the result. */
  notes: number;
  result?: number;
}

/**
 * Puts a single item through the storage run with `dry` set. The verdict is said as soon as it
 * comes, the notes and the result only after `run` has returned.
 */
export const dryRun = async (say: Say, goods: Goods, seller: AccountMode, limits: Limits) => {
  const notes: object[] = [];
  const result = await run([{ ...goods, key: 'probe', stage: 'first', tries: 0 }], {
    seller,
    judge,
    dry: true,
    policy: { gap_min: 1, gap_max: 1 },
    // Only gathered here, so that the notes come out as one line after the run.
    onNote: note => notes.push(note),
    onProgress: progress => {
      // Other phases are passed over. The first that concerns the item holds the verdict, and
      // after it the run is told to stop.
      if (progress.phase !== 'item') return;
      say('판정', progress.kind, progress.message);
      stop();
    },
  });
  // Cut by characters, not by notes, so the line may end in the middle of an object and need not
  // parse as JSON.
  say('기록', JSON.stringify(notes).slice(0, limits.notes));
  // `items: undefined` makes JSON.stringify leave the items out. Without `limits.result` the slice
  // has no end and keeps the whole text.
  say('끝', JSON.stringify({ ...result, items: undefined }).slice(0, limits.result));
};

/** Product, size and quantity, joined by at signs. */
const dryRunFor =
  (seller: AccountMode, limits: Limits) =>
  ({ value, say }: Tools) => {
    // `123@270@2` becomes pid `123`, size `270` and quantity 2. A missing quantity would become
    // NaN; the patterns in `table.ts` demand all three parts.
    const [pid = '', size = '', qty] = value.split('@');
    return dryRun(say, { pid, size, qty: Number(qty) }, seller, limits);
  };
export const dryRunPersonal = dryRunFor('personal', { notes: 3000 });
export const dryRunPartner = dryRunFor('partner', { notes: 4000 });

// ---- by model number ------------------------------------------------------------------------------------

/** The product whose model number it is, else whatever the search names first. */
const productFor = async (say: Say, text: string) => {
  const found = await answerOf(search(text, 'personal'));
  const items = found.ok ? found.items : [];
  const shown = items.slice(0, 3).map(({ pid, style, name }) => ({ pid, style, name: name.slice(0, 30) }));
  say('검색', found.ok, found.ok ? '' : found.message, shown);
  // Letter case doesn't count, and a part of the model number is enough. With no items at all this
  // is undefined, and the caller goes no further.
  return items.find(({ style }) => style.toUpperCase().includes(text.toUpperCase())) ?? items[0];
};

/** In the first size that the product has. */
export const dryRunOfSearch = async ({ value, say }: Tools) => {
  const product = await productFor(say, value);
  if (!product) return;
  // The search only names products, so the sizes have to be asked for by the pid it found.
  const found = await answerOf(sizes(product.pid, 'personal'));
  const all = found.ok ? found.sizes : [];
  say('사이즈', found.ok, found.ok ? '' : found.message, all.slice(0, 12));
  const [size] = all;
  // An empty list of sizes leaves `size` undefined, and then no dry run begins.
  if (size) await dryRun(say, { pid: product.pid, size, qty: 1 }, 'personal', { notes: 2500, result: 600 });
};

// ---- looking up -----------------------------------------------------------------------------------------

const sizesOfFirst = async (say: Say, [first]: { pid: string }[], seller: AccountMode) => {
  // Takes only the first item found. When there was none, the closing line is still said.
  if (first) say('사이즈', await answerOf(sizes(first.pid, seller)));
  say('끝');
};

export const lookUpPersonal = async ({ value, say }: Tools) => {
  const found = await answerOf(search(value, 'personal'));
  const items = found.ok ? found.items : [];
  // Tells only whether there is a picture, not its address.
  const first = items.slice(0, 2).map(({ pid, name, thumb }) => ({ pid, name, thumb: Boolean(thumb) }));
  say({ ok: found.ok, message: found.ok ? '' : found.message, n: items.length, first });
  await sizesOfFirst(say, items, 'personal');
};

export const lookUpPartner = async ({ value, say }: Tools) => {
  const found = await answerOf(search(value, 'partner'));
  // A failed answer gets an empty list, so that `slice` and `sizesOfFirst` work either way. Its
  // own message then overrides the empty one said by default.
  const { items, ...failed } = found.ok ? found : { items: [], ...found };
  say({ message: '', ...failed, items: items.slice(0, 5) });
  await sizesOfFirst(say, items, 'partner');
};
