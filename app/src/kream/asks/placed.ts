/** Which lines of his sheets a seller has placed: after a crash nobody else can tell him who loads the same sheet again. */
import { isRecord } from '../../../contract/page/convert.ts';
import type { AskRow } from '../../../contract/page.ts';
import { now } from '../../core/clock.ts';
import { read, write, writeOrFail } from '../../core/store.ts';

type Line = Pick<AskRow, 'model' | 'size' | 'price'>;
interface Placed extends Line {
  at: number;
}

const FILE = 'kasks-placed.json';
const KEPT_MS = 7 * 86_400_000;

const nameOf = ({ model, size, price }: Line) => JSON.stringify([model, size, price]);

/** One that lies ahead was noted while the computer's clock was wrong, and may be as new as any. */
const isKept = (one: unknown) =>
  isRecord(one) && typeof one.at === 'number' && Math.abs(now() - one.at) < KEPT_MS;

const kept = (): Placed[] => {
  const { lines } = read<{ lines?: unknown }>(FILE, {});
  return Array.isArray(lines) ? lines.filter(isKept) : [];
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

/** Equal lines are so many pairs: no more of them count than were placed. */
export const placedBefore = <T extends Line>(lines: readonly T[]): Set<T> => {
  const left = new Map<string, number>();
  for (const name of kept().map(nameOf)) left.set(name, (left.get(name) ?? 0) + 1);
  const found = lines.filter(line => {
    const name = nameOf(line);
    const count = left.get(name) ?? 0;
    left.set(name, count - 1);
    return count > 0;
  });
  return new Set(found);
};
