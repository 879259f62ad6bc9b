/** Which lines of his sheets a seller has placed: after a crash nobody else can tell him who loads the same sheet again. */
import { isRecord } from '../../../contract/page/convert.ts';
import type { AskRow, BidRow } from '../../../contract/page.ts';
import { now } from '../../core/clock.ts';
import { read, write, writeOrFail } from '../../core/store.ts';

type Line = Pick<AskRow, 'model' | 'size' | 'price'>;
type Offer = Pick<BidRow, keyof Line>;
interface Placed extends Line {
  at: number;
}

const FILE = 'kasks-placed.json';
const KEPT_MS = 7 * 86_400_000;

const nameOf = ({ model, size, price }: Offer) => JSON.stringify([model, size, price]);
const pairOf = ({ model, size }: Offer) => JSON.stringify([model, size]);
const offerOf = ({ size, price }: Offer) => JSON.stringify([size, price]);

/** One that lies ahead was noted while the computer's clock was wrong, and may be as new as any. */
const isKept = (one: unknown) =>
  isRecord(one) && typeof one.at === 'number' && Math.abs(now() - one.at) < KEPT_MS;

const kept = (): Placed[] => {
  const { lines } = read<{ lines?: unknown }>(FILE, {});
  return Array.isArray(lines) ? lines.filter(isKept) : [];
};

/**
 * The user has deleted these asks, and `left` stand. KREAM's list names no models: where nobody else does either, an ask
 * of the same size and price that still stands may be the one that was placed.
 */
export const forgetPlaced = (deleted: readonly Offer[], left: readonly Offer[]) => {
  const lines = kept();
  const standing = new Set(left.map(offerOf));
  for (const ask of deleted) {
    const ways = [nameOf, pairOf, ...(standing.has(offerOf(ask)) ? [] : [offerOf])];
    const at = ways.map(name => lines.findIndex(one => name(one) === name(ask))).find(at => at >= 0);
    if (at !== undefined) lines.splice(at, 1);
  }
  if (deleted.length) write(FILE, { lines });
};

/** Fails when the disk doesn't take it. Gives the way to take it back, for one that was not placed after all. */
export const notePlaced = ({ model, size, price }: Line): (() => void) => {
  const line = { model, size, price, at: now() };
  writeOrFail(FILE, { lines: [...kept(), line] });
  return () => {
    const lines = kept();
    const at = lines.findLastIndex(one => nameOf(one) === nameOf(line));
    if (at >= 0) write(FILE, { lines: lines.toSpliced(at, 1) });
  };
};

/**
 * Equal lines are so many pairs: no more of them count than were placed. One with another price than before may still be
 * the same pair, unless that has a line of its own.
 */
export const placedBefore = <T extends Line>(lines: readonly T[]): Set<T> => {
  const found = new Set<T>();
  let placed = kept();
  for (const name of [nameOf, pairOf]) {
    const left = Map.groupBy(placed, name);
    for (const line of lines) if (!found.has(line) && left.get(name(line))?.pop()) found.add(line);
    placed = [...left.values()].flat();
  }
  return found;
};
