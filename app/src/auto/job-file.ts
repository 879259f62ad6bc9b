/**
 * The job and the memo on the disk. A large job would wear it out if it were written whole at every change: what has
 * changed is added beside it, and the whole file follows when there is much of that, and at the end of a run.
 */
import { isRecord } from '../../contract/page/convert.ts';
import type { AutoItem, AutoRank } from '../../contract/page.ts';
import { today } from '../core/clock.ts';
import { Journal } from '../core/journal.ts';
import { file, readAt } from '../core/store.ts';
import { blankJob, unread } from './job.ts';
import type { AutoJob, MemoEntry } from './parts.ts';
import { cleanMemo } from './url-list.ts';

/**
 * So many items become text at once, and so many entries of the memo. Larger texts cost little to write, but hold
 * everybody up when their memory is cleared.
 */
const ITEMS = 2;
const ENTRIES = 500;
/** So many changed items are written at once: nobody waits long for it. */
const CHANGED = 10;
/** So many characters of changes are worked into the file together. */
const MOST_CHANGES = 16_000_000;

function* listed<T>(entries: T[], piece: number) {
  for (let at = 0; at < entries.length; at += piece) {
    const text = entries
      .slice(at, at + piece)
      .map(entry => JSON.stringify(entry))
      .join();
    yield at ? `,${text}` : text;
  }
}

// ---- the job --------------------------------------------------------------------------------------------

type Head = Omit<AutoJob, 'items' | 'seen'>;

interface Change {
  /** Nothing of the job before counts any more. */
  fresh?: true;
  head: Partial<Head>;
  /** So many keys stay, and these come after them. */
  seen?: { keep: number; add: string[] };
  items?: AutoItem[];
  gone?: string[];
  /** One find shifts the ranks of hundreds, of which nothing else has changed. */
  ranks?: [no: string, rk: AutoRank | null][];
}

const applyTo = (job: AutoJob, items: Map<string, AutoItem>, change: Change): AutoJob => {
  if (change.fresh) {
    items.clear();
    job = blankJob();
  }
  Object.assign(job, change.head);
  if (change.seen) job.seen.splice(change.seen.keep, Number.POSITIVE_INFINITY, ...change.seen.add);
  for (const no of change.gone ?? []) items.delete(no);
  for (const item of change.items ?? []) items.set(item.no, item);
  for (const [no, rk] of change.ranks ?? []) {
    const item = items.get(no);
    if (rk && item) item.rk = rk;
    else delete item?.rk;
  }
  return job;
};

/** A new job with what of the stored one is of the kind that we know. */
const understood = (stored: unknown): AutoJob => {
  const job = blankJob();
  if (!isRecord(stored)) return job;
  if (stored.v !== job.v) {
    const urls = Array.isArray(stored.urls) ? stored.urls.filter(isRecord) : [];
    return blankJob(urls.map(({ url, memo }) => unread({ url: String(url), memo: cleanMemo(memo) })));
  }
  const isKnown = ([name, value]: [string, unknown]) => {
    const own = job[name as keyof AutoJob];
    if (own === undefined) return false;
    return own === null || (typeof own === typeof value && Array.isArray(own) === Array.isArray(value));
  };
  return Object.assign(job, Object.fromEntries(Object.entries(stored).filter(isKnown)));
};

export class JobFile {
  readonly #path: string;
  readonly #journal: Journal;
  /** What stands on the disk: the job that was written, its fields as text, and how much of `seen`. */
  #job: AutoJob | null = null;
  #head = new Map<string, string>();
  #seen = { list: [] as string[], count: 0 };
  readonly #changed = new Set<AutoItem>();
  readonly #gone = new Set<string>();
  readonly #ranked = new Set<AutoItem>();

  /** It stays where the files of the present account are. */
  constructor(name: string) {
    this.#path = file(name);
    this.#journal = new Journal(() => this.#path);
  }

  read(): AutoJob {
    // The changes first: the file may just now be taking them up, and they go once it has.
    const changes = this.#journal.read().filter(isRecord) as unknown as Change[];
    let job = understood(readAt(this.#path, {}));
    const items = new Map(job.items.map(item => [item.no, item]));
    for (const change of changes) job = applyTo(job, items, change);
    job.items = [...items.values()];
    this.#notice(job);
    return job;
  }

  #notice(job: AutoJob) {
    this.#job = job;
    this.#head = new Map(headOf(job));
    this.#seen = { list: job.seen, count: job.seen.length };
    this.#changed.clear();
    this.#gone.clear();
    this.#ranked.clear();
  }

  /** A run was broken off: the file doesn't hold all of it. */
  get isBehind() {
    return this.#journal.lines > 0;
  }

  changed(item: AutoItem) {
    this.#gone.delete(item.no);
    this.#changed.add(item);
  }

  ranked(items: AutoItem[]) {
    for (const item of items) this.#ranked.add(item);
  }

  gone(item: AutoItem) {
    this.#changed.delete(item);
    this.#ranked.delete(item);
    this.#gone.add(item.no);
  }

  #forgetOld({ items }: AutoJob) {
    this.#gone.clear();
    this.#ranked.clear();
    this.#changed.clear();
    for (const item of items) this.#changed.add(item);
  }

  /** Adds what has changed since the last time; true when some of it is left for the next. */
  write(job: AutoJob): boolean {
    const fresh = job !== this.#job;
    if (fresh) this.#forgetOld(job);
    const head = headOf(job).filter(([name, text]) => fresh || this.#head.get(name) !== text);
    const { list, count } = this.#seen;
    const isSame = !head.length && job.seen === list && job.seen.length === count;
    if (isSame && !this.#changed.size && !this.#gone.size && !this.#ranked.size) return false;
    job.updated_at = today().toISOString();
    const keep = !fresh && job.seen === list && job.seen.length >= count ? count : 0;
    // The file may hold keys of the last list that were never added here: a new list is told even when it is empty.
    const hasSeen = job.seen !== list || job.seen.length > keep || keep !== count;
    const items = [...this.#changed].slice(0, CHANGED);
    const change: Change = {
      ...(fresh && { fresh }),
      head: { ...Object.fromEntries(head.map(([name]) => [name, job[name]])), updated_at: job.updated_at },
      ...(hasSeen && { seen: { keep, add: job.seen.slice(keep) } }),
      items,
      gone: [...this.#gone],
      ...(this.#ranked.size && { ranks: [...this.#ranked].map(({ no, rk = null }) => [no, rk]) }),
    };
    this.#journal.add(change);
    for (const [name, text] of head) this.#head.set(name, text);
    this.#job = job;
    this.#seen = { list: job.seen, count: job.seen.length };
    for (const item of items) this.#changed.delete(item);
    this.#gone.clear();
    this.#ranked.clear();
    if (this.#journal.size > MOST_CHANGES) void this.writeWhole(job);
    return this.#changed.size > 0;
  }

  async writeWhole(job: AutoJob): Promise<void> {
    await this.#journal.write(() => piecesOf(job));
  }
}

const headOf = (job: AutoJob) => {
  const { items: _, seen: __, updated_at: ___, ...head } = job;
  return Object.entries(head).map(([name, value]) => [name as keyof Head, JSON.stringify(value)] as const);
};

function* piecesOf({ items, ...head }: AutoJob) {
  yield `${JSON.stringify(head).slice(0, -1)},"items":[`;
  yield* listed([...items], ITEMS);
  yield ']}';
}

// ---- the memo -------------------------------------------------------------------------------------------

const isEntry = (value: unknown): value is [string, MemoEntry] =>
  Array.isArray(value) && typeof value[0] === 'string' && isRecord(value[1]);

/** Products that were judged, the one judged last at the end. */
export class Memo {
  readonly #path: string;
  readonly #most: number;
  readonly #journal: Journal;
  #entries: Map<string, MemoEntry> | null = null;
  #added: [key: string, entry: MemoEntry][] = [];

  constructor(name: string, most: number) {
    this.#path = file(name);
    this.#most = most;
    this.#journal = new Journal(() => this.#path);
  }

  /** Read when it is first needed. */
  get #all() {
    if (!this.#entries) {
      const changes = this.#journal.read();
      const { e = [] } = readAt<{ e?: unknown }>(this.#path, {});
      this.#entries = new Map(Array.isArray(e) ? e.filter(isEntry) : []);
      for (const line of changes) {
        if (!Array.isArray(line)) continue;
        if (!line.length) this.#entries.clear();
        for (const [key, entry] of line.filter(isEntry)) this.#put(key, entry);
      }
    }
    return this.#entries;
  }

  #put(key: string, entry: MemoEntry) {
    const all = this.#entries!;
    all.delete(key);
    all.set(key, entry);
    for (const oldest of all.keys()) {
      if (all.size <= this.#most) break;
      all.delete(oldest);
    }
  }

  get(key: string) {
    return this.#all.get(key);
  }

  set(key: string, entry: MemoEntry) {
    void this.#all;
    this.#put(key, entry);
    this.#added.push([key, entry]);
  }

  clear() {
    this.#entries = new Map();
    this.#added = [];
    this.#journal.add([]);
    void this.writeWhole();
  }

  /** Adds what has changed since the last time. */
  write() {
    if (!this.#added.length) return;
    this.#journal.add(this.#added);
    this.#added = [];
    if (this.#journal.size > MOST_CHANGES) void this.writeWhole();
  }

  async writeWhole(): Promise<void> {
    if (!this.#entries) return;
    await this.#journal.write(() => memoPieces([...this.#all]));
  }
}

function* memoPieces(entries: [string, MemoEntry][]) {
  yield '{"v":1,"e":[';
  yield* listed(entries, ENTRIES);
  yield ']}';
}
