/** How far the price of each ask may go, as the user has set it: kept by the ask, not by its place in a list. */
import { isRecord } from '../../../contract/page/convert.ts';
import { type PriceKind, type PriceRow, type RowSettings, STEPS } from '../../../contract/price.ts';
import { now } from '../../core/clock.ts';
import { read, writeOrFail } from '../../core/store.ts';

const FILE = 'kprice-settings.json';
const MOST_WON = 1_000_000_000;
const [FIRST_STEP] = STEPS;
const DAY_MS = 86_400_000;
const MOST_AWAY_MS = 60 * DAY_MS;

/** `awaySince`: KREAM no longer lists the ask. */
export type Saved = Partial<Record<keyof RowSettings | 'awaySince', unknown>>;

let kept: Record<string, Saved> | null = null;

/** By key; whoever changes it calls `keep`. */
export const all = (): Record<string, Saved> => {
  if (!kept) {
    const found: unknown = read(FILE, {});
    kept = isRecord(found) ? (found as Record<string, Saved>) : {};
  }
  return kept;
};
/** False where the disk doesn't take them: they hold until the program ends, then the old ones are back. */
export const keep = (): boolean => {
  try {
    writeOrFail(FILE, all());
    return true;
  } catch (error) {
    console.error(`${FILE} could not be written (${(error as NodeJS.ErrnoException).code})`);
    return false;
  }
};

/** Won, or none. */
export const money = (value: unknown): number | null =>
  Number.isInteger(value) && (value as number) >= 0 && (value as number) <= MOST_WON
    ? (value as number)
    : null;

export const isStep = (value: unknown): value is (typeof STEPS)[number] =>
  (STEPS as readonly unknown[]).includes(value);

/** Asks of the personal account and of the partner centre under `bid:`, warehouse goods under `inv:`. */
export const ownKey = (kind: PriceKind, id: string) =>
  `${kind === 'inv' || kind === 'pinv' ? 'inv' : 'bid'}:${id}`;
export const sizeKey = (pid: string, size: string) => `${pid}:${size}`;
type Offer = Pick<PriceRow, 'pid' | 'size' | 'price'>;
/** For a new ask that has no number yet. Another one may be just like it. */
export const newKey = ({ pid, size, price }: Offer, id: string) => `new:${pid}:${size}:${id}:${price}`;
/** The keys of all new asks that are like this one, in the order in which they were placed. */
export const newKeys = ({ pid, size, price }: Offer) =>
  Object.keys(all()).filter(key => key.startsWith(`new:${pid}:${size}:`) && key.endsWith(`:${price}`));

type Keyed = Offer & Pick<PriceRow, 'id' | 'kind' | 'prov'>;
export const keyOf = ({ id, kind, pid, size, prov, price }: Keyed) => {
  if (prov) return newKey({ pid, size, price }, id);
  return id ? ownKey(kind, id) : sizeKey(pid, size);
};

/** What counts for the ask. Raising above the market has no effect any more. */
export const settingsOf = (row: Parameters<typeof keyOf>[0]): RowSettings => {
  const saved = all()[keyOf(row)];
  const { floor, ceil, step, auto }: Saved = isRecord(saved) ? saved : {};
  return {
    floor: money(floor),
    ceil: money(ceil),
    step: isStep(step) ? step : FIRST_STEP,
    raise: false,
    auto: auto === true,
  };
};

/** What the user has sold or taken off sale competes again when he says so, and not before. */
export const endCompetition = (rows: Parameters<typeof keyOf>[0][]) => {
  const competing = rows.flatMap(row => all()[keyOf(row)] ?? []).filter(({ auto }) => auto === true);
  for (const saved of competing) saved.auto = false;
  if (competing.length) keep();
};

/** KREAM takes only whole thousands. These lie within the limits, which stay as the user has typed them. */
export const inThousands = ({ floor, ceil }: Pick<RowSettings, 'floor' | 'ceil'>) => ({
  floor: floor && Math.ceil(floor / 1000) * 1000,
  ceil: ceil && Math.floor(ceil / 1000) * 1000,
});

/** What was set for a new ask goes with it to its number. */
export const moveTo = (key: string, from: string) => {
  const { [from]: placed } = all();
  if (!placed || all()[key]) return;
  all()[key] = placed;
  delete all()[from];
  keep();
};

/** Drops the entries of which `isGone` is true; tells how many went. */
export const prune = (isGone: (key: string) => boolean): number => {
  const gone = Object.keys(all()).filter(isGone);
  for (const key of gone) delete all()[key];
  if (gone.length) keep();
  return gone.length;
};

const awayMs = (saved?: Saved) => (saved?.awaySince ? Math.abs(now() - Number(saved.awaySince)) : 0);

/**
 * What a whole list lacks has been sold, or the user has logged in at KREAM with his other account, and finds his floors
 * again when he is back. What any other list lacks may be there all the same. Tells for how many that is new.
 */
export const noteAway = (kind: RegExp, listed: ReadonlySet<string>, isWhole = true): number => {
  let count = 0;
  for (const [key, saved] of Object.entries(all())) {
    if (!kind.test(key) || !isRecord(saved)) continue;
    const since = listed.has(key.slice(4)) ? undefined : (saved.awaySince ?? (isWhole ? now() : undefined));
    if (since === saved.awaySince) continue;
    saved.awaySince = since;
    count++;
  }
  if (count) keep();
  if (isWhole) prune(key => kind.test(key) && awayMs(all()[key]) > MOST_AWAY_MS);
  return count;
};

/** Whether an entry whose key begins like that takes part in the competition, or may be back for it soon. */
export const competes = (key: RegExp) =>
  Object.entries(all()).some(
    ([name, saved]) => key.test(name) && isRecord(saved) && saved.auto === true && awayMs(saved) < DAY_MS,
  );
