/**
 * A record on the disk that grows by single entries. Each is written to the end of a list beside the file; now and
 * then the list is worked into the file, in small pieces, so that nobody waits for it. At every moment file and lists
 * together hold all that was written.
 */
import { appendFileSync, existsSync, readFileSync, renameSync, rmSync } from 'node:fs';
import { open, rename, rm } from 'node:fs/promises';
import { complain, file, read } from './user-files.ts';

/** So many entries become text at once. */
const PIECE = 20;

/** An entry, the key of one that is gone, or nothing at all: everything is gone. */
type Line<T> = [key?: string, value?: T];

const textOf = (entry: [string, unknown]) => entry.map(part => JSON.stringify(part)).join(':');

export class GrowingFile<T> {
  readonly #name: string;
  /** So many lines are worked into the file together. */
  readonly #most: number;
  #lines = 0;
  #isMerging = false;

  constructor(name: string, most: number) {
    this.#name = name;
    this.#most = most;
  }

  get #file() {
    const path = file(this.#name);
    return { path, fresh: `${path}.new`, added: `${path}.added`, merging: `${path}.merging` };
  }

  read(): Map<string, T> {
    const entries = new Map(Object.entries(read<Record<string, T>>(this.#name, {})));
    const { added, merging } = this.#file;
    const lines = [merging, added].flatMap(path => this.#linesOf(path));
    for (const [key, value] of lines) {
      if (key === undefined) entries.clear();
      else entries.delete(key);
      if (key !== undefined && value !== undefined) entries.set(key, value);
    }
    this.#lines = lines.length;
    return entries;
  }

  #linesOf(path: string): Line<T>[] {
    if (!existsSync(path)) return [];
    try {
      return readFileSync(path, 'utf8').split('\n').flatMap(this.#lineOf);
    } catch (error) {
      complain(path, 'read', error);
      return [];
    }
  }

  /** A computer that lost its power may have left half a line. */
  #lineOf = (text: string): Line<T>[] => {
    try {
      const line: unknown = JSON.parse(text);
      return Array.isArray(line) ? [line as Line<T>] : [];
    } catch {
      return [];
    }
  };

  /** Writes down the change that has just been made to `entries`. */
  add(line: Line<T>, entries: Map<string, T>) {
    const { added } = this.#file;
    try {
      appendFileSync(added, `\n${JSON.stringify(line)}`);
      this.#lines++;
    } catch (error) {
      complain(added, 'written', error);
    }
    const isDue = this.#lines > this.#most || !entries.size;
    if (isDue && !this.#isMerging) this.#merge([...entries]).catch(error => complain(added, 'merged', error));
  }

  async #merge(entries: [string, T][]) {
    const { path, fresh, merging } = this.#file;
    this.#isMerging = true;
    try {
      this.#setApart();
      const output = await open(fresh, 'w');
      try {
        await output.write('{');
        for (let at = 0; at < entries.length; at += PIECE) {
          const piece = entries
            .slice(at, at + PIECE)
            .map(textOf)
            .join();
          await output.write(at ? `,${piece}` : piece);
        }
        await output.write('}');
        await output.sync();
      } finally {
        await output.close();
      }
      await rename(fresh, path);
      await rm(merging, { force: true });
    } finally {
      this.#isMerging = false;
    }
  }

  /** What comes from now on begins a new list; the old one stays until the file has taken it up. */
  #setApart() {
    const { added, merging } = this.#file;
    if (existsSync(merging)) {
      appendFileSync(merging, readFileSync(added));
      rmSync(added);
    } else renameSync(added, merging);
    this.#lines = 0;
  }
}
