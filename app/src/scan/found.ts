/** What the live scan has found in the last two days, over all its rounds: the product that was seen last at the end. */
import { isRecord } from '../../contract/page/convert.ts';
import { type AutoItem, WITH_ROW } from '../../contract/page.ts';
import { srcKey } from '../auto/index.ts';
import { after, now } from '../core/clock.ts';
import { Journal } from '../core/journal.ts';
import { file, readAt } from '../core/store.ts';

const FILE = 'scan-found.json';
const MOST = 300;
const LIFE_MS = 48 * 60 * 60_000;
const SAVE_MS = 20_000;

interface Found {
  at: number;
  /** The engine's own: what it still finds out of the product shows here, too. */
  it: AutoItem;
}

const isEntry = (value: unknown): value is [string, Found] =>
  Array.isArray(value) &&
  typeof value[0] === 'string' &&
  isRecord(value[1]) &&
  typeof value[1].at === 'number' &&
  isRecord(value[1].it) &&
  typeof value[1].it.no === 'string';

/** One product at a time becomes text: nobody waits for the whole list. */
function* piecesOf(entries: [string, Found][]) {
  yield '{"v":1,"e":[';
  for (const [at, entry] of entries.entries()) yield (at ? ',' : '') + JSON.stringify(entry);
  yield ']}';
}

export class FoundList {
  /** It stays where the files of the present account are. */
  readonly #path = file(FILE);
  readonly #journal = new Journal(() => this.#path);
  readonly #entries: Map<string, Found>;
  #due: (() => void) | null = null;
  #writing: Promise<unknown> = Promise.resolve();

  constructor() {
    const { e = [] } = readAt<{ e?: unknown }>(this.#path, {});
    this.#entries = new Map(Array.isArray(e) ? e.filter(isEntry) : []);
  }

  /** The engine has something new of the product. */
  see(item: AutoItem) {
    const key = srcKey(item);
    const hasRow = WITH_ROW.includes(item.status);
    const known = this.#entries.get(key)?.it;
    // The user may have put its model right since: what the last one would bring is not its profit.
    const models = [item.model_no, ...(item.model_alts ?? [])];
    const isSame = !known || !item.model_no || models.includes(known.model_no);
    if (!hasRow && isSame) return;
    this.#entries.delete(key);
    if (hasRow) this.#entries.set(key, { at: now(), it: item });
    this.#forgetOld();
    this.writeSoon();
  }

  writeSoon() {
    this.#due ??= after(SAVE_MS, () => void this.write());
  }

  #forgetOld() {
    for (const [key, { at }] of this.#entries) {
      if (this.#entries.size > MOST || Math.abs(now() - at) > LIFE_MS) this.#entries.delete(key);
    }
  }

  get items(): AutoItem[] {
    this.#forgetOld();
    return [...this.#entries.values()].map(({ it }) => it);
  }

  /** Ends when all that has changed is on the disk. */
  async write() {
    if (this.#due) {
      this.#due();
      this.#due = null;
      this.#writing = this.#journal.write(() => piecesOf([...this.#entries]));
    }
    await this.#writing;
  }
}
