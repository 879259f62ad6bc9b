/** A record on the disk that grows by single entries: the cost of one doesn't depend on how many there are. */
import { Journal } from './journal.ts';
import { file, read } from './user-files.ts';

/** So many entries become text at once. */
const PIECE = 20;

/** An entry, the key of one that is gone, or nothing at all: everything is gone. */
type Line<T> = [key?: string, value?: T];

const textOf = (entry: [string, unknown]) => entry.map(part => JSON.stringify(part)).join(':');

function* piecesOf(entries: [string, unknown][]) {
  yield '{';
  for (let at = 0; at < entries.length; at += PIECE) {
    const piece = entries
      .slice(at, at + PIECE)
      .map(textOf)
      .join();
    yield at ? `,${piece}` : piece;
  }
  yield '}';
}

export class GrowingFile<T> {
  readonly #name: string;
  /** So many changes are worked into the file together. */
  readonly #most: number;
  readonly #journal: Journal;

  constructor(name: string, most: number) {
    this.#name = name;
    this.#most = most;
    this.#journal = new Journal(() => file(name));
  }

  read(): Map<string, T> {
    const entries = new Map(Object.entries(read<Record<string, T>>(this.#name, {})));
    for (const line of this.#journal.read()) {
      if (!Array.isArray(line)) continue;
      const [key, value] = line as Line<T>;
      if (key === undefined) entries.clear();
      else entries.delete(key);
      if (key !== undefined && value !== undefined) entries.set(key, value);
    }
    return entries;
  }

  /** Writes down the change that has just been made to `entries`. */
  add(line: Line<T>, entries: Map<string, T>) {
    this.#journal.add(line);
    const isDue = this.#journal.lines > this.#most || !entries.size;
    if (isDue && !this.#journal.isWriting) void this.#journal.write(() => piecesOf([...entries]));
  }
}
