/**
 * The changes to a large file. Each is written to the end of a list beside it; now and then the file is written anew,
 * in small pieces, so that nobody waits for it. At every moment file and lists together hold all that was written.
 */
import { appendFileSync, existsSync, readFileSync, renameSync, rmSync } from 'node:fs';
import { open, rename, rm } from 'node:fs/promises';
import { complain, keepUnread } from './user-files.ts';

export class Journal {
  readonly #path: () => string;
  #size = 0;
  #writing: Promise<boolean> | null = null;

  constructor(path: () => string) {
    this.#path = path;
  }

  get #files() {
    const path = this.#path();
    return { path, fresh: `${path}.new`, added: `${path}.added`, merging: `${path}.merging` };
  }

  /** How much has been added since the file was last written, in lines and in characters. */
  lines = 0;
  get size() {
    return this.#size;
  }
  get isWriting() {
    return this.#writing !== null;
  }

  /** What the file doesn't hold yet, the oldest change first. */
  read(): unknown[] {
    const { added, merging } = this.#files;
    const lines = [merging, added].flatMap(linesOf);
    this.lines = lines.length;
    return lines;
  }

  add(line: unknown) {
    const { added } = this.#files;
    const text = `\n${JSON.stringify(line)}`;
    try {
      appendFileSync(added, text);
      this.lines++;
      this.#size += text.length;
    } catch (error) {
      complain(added, 'written', error);
    }
  }

  /**
   * Writes the file anew. `begin` is called when its turn has come: what it gives must hold every change made until
   * then, since those are forgotten. The pieces are asked for one by one: each may be as new as its moment. False where
   * the disk has refused them.
   */
  async write(begin: () => Iterable<string>): Promise<boolean> {
    const before = this.#writing;
    const own = (async () => {
      await before;
      return this.#write(begin).catch(error => {
        complain(this.#path(), 'written', error);
        return false;
      });
    })();
    this.#writing = own;
    const isWritten = await own;
    if (this.#writing === own) this.#writing = null;
    return isWritten;
  }

  async #write(begin: () => Iterable<string>): Promise<boolean> {
    const { path, fresh, merging } = this.#files;
    this.#setApart();
    const pieces = begin();
    const output = await open(fresh, 'w');
    try {
      for (const piece of pieces) await output.write(piece);
      await output.sync();
    } finally {
      await output.close();
    }
    keepUnread(path);
    await rename(fresh, path);
    await rm(merging, { force: true });
    return true;
  }

  /** What comes from now on begins a new list; the old one stays until the file has taken it up. */
  #setApart() {
    const { added, merging } = this.#files;
    if (existsSync(added)) {
      if (existsSync(merging)) {
        appendFileSync(merging, readFileSync(added));
        rmSync(added);
      } else renameSync(added, merging);
    }
    this.lines = 0;
    this.#size = 0;
  }
}

const linesOf = (path: string): unknown[] => {
  if (!existsSync(path)) return [];
  try {
    return readFileSync(path, 'utf8').split('\n').flatMap(lineOf);
  } catch (error) {
    complain(path, 'read', error);
    return [];
  }
};

/** A computer that lost its power may have left half a line. */
const lineOf = (text: string): unknown[] => {
  try {
    return text ? [JSON.parse(text)] : [];
  } catch {
    return [];
  }
};
