/** Results of slow reads, kept for a while: per kind a lifetime, a largest number of entries and a file. */
import { isRecord } from '../../contract/page/convert.ts';
import { ago, now, uptime } from './clock.ts';
import { GrowingFile } from './growing-file.ts';
import { owner } from './user-files.ts';

interface CacheEntry {
  at: number;
  v: unknown;
  /** Whose it is, in an `OWN` kind. */
  of?: string;
}

const MINUTE = 60_000;
const HOUR = 60 * MINUTE;

const KINDS = {
  basic: { file: 'cache-basic.json', ttl: Number.POSITIVE_INFINITY, most: 5000 },
  benefit: { file: 'cache-benefit.json', ttl: HOUR, most: 2000 },
  stock: { file: 'cache-stock.json', ttl: HOUR, most: 2000 },
  trades: { file: 'cache-trades.json', ttl: 20 * MINUTE, most: 2000 },
  lookup: { file: 'cache-lookup.json', ttl: HOUR, most: 1000 },
  volume: { file: 'cache-volume.json', ttl: 6 * HOUR, most: 2000 },
  model: { file: 'cache-model.json', ttl: 24 * HOUR, most: 1000 },
};
export type Kind = keyof typeof KINDS;
/** What a product costs is counted as the account's settings say, and which model it is, as its user does. */
const OWN: Kind[] = ['benefit', 'lookup', 'model'];

/** Volumes of what sells fast are old sooner. */
const HOT_TTL = 20 * MINUTE;
const HOT_DAYS = 10;

interface Kept {
  file: GrowingFile<CacheEntry>;
  /** The oldest entry first. */
  entries: Map<string, CacheEntry>;
}
const mem = new Map<Kind, Kept>();

const known = (kind: string): kind is Kind => Object.hasOwn(KINDS, kind);

const isEntry = (entry: unknown): entry is CacheEntry => isRecord(entry) && typeof entry.at === 'number';

/** One that was written while the clock was ahead would seem new when its time comes: it counts as the oldest. */
const dated = ({ at, ...entry }: CacheEntry): CacheEntry => ({
  at: Number.isFinite(ago(at)) ? at : 0,
  ...entry,
});

const load = (kind: Kind): Kept => {
  const known = mem.get(kind);
  if (known) return known;
  const file = new GrowingFile<CacheEntry>(KINDS[kind].file, KINDS[kind].most);
  const sound = [...file.read()].filter(([, entry]) => isEntry(entry));
  const stored = sound.map(([key, entry]): [string, CacheEntry] => [key, dated(entry)]);
  // A JSON object puts keys that are numbers first; the times bring back the order of writing.
  const kept = { file, entries: new Map(stored.sort(([, a], [, b]) => a.at - b.at)) };
  mem.set(kind, kept);
  makeRoom(kind, kept.entries);
  return kept;
};

const makeRoom = (kind: Kind, entries: Map<string, CacheEntry>) => {
  for (const oldest of entries.keys()) {
    if (entries.size <= KINDS[kind].most) break;
    entries.delete(oldest);
  }
};

/** The trades that it was counted from were made within a few days. */
const isHot = (value: unknown) =>
  isRecord(value) && typeof value.span_days === 'number' && value.span_days > 0 && value.span_days < HOT_DAYS;

export const get = <T = unknown>(kind: Kind, key: string): T | null => {
  const entry = known(kind) && key ? load(kind).entries.get(key) : undefined;
  if (!entry || (OWN.includes(kind) && entry.of !== owner())) return null;
  const { ttl } = KINDS[kind];
  const age = ago(entry.at);
  const isFresh = age < ttl || ttl === Number.POSITIVE_INFINITY;
  const isOldVolume = kind === 'volume' && age > HOT_TTL && isHot(entry.v);
  return isFresh && !isOldVolume ? (entry.v as T) : null;
};

export const put = (kind: Kind, key: string, value: unknown) => {
  if (!known(kind) || !key || value === null || value === undefined) return;
  const { file, entries } = load(kind);
  const entry = { at: now(), v: value, ...(OWN.includes(kind) && { of: owner() }) };
  entries.delete(key);
  entries.set(key, entry);
  makeRoom(kind, entries);
  file.add([key, entry], entries);
};

export const drop = (kind: Kind, key: string) => {
  if (!known(kind)) return;
  const { file, entries } = load(kind);
  if (entries.delete(key)) file.add([key], entries);
};

const cleared = new Map<Kind, number>();
/** By `uptime`. What others keep of the same and is older holds no more either. */
export const clearedAt = (kind: Kind) => cleared.get(kind) ?? Number.NEGATIVE_INFINITY;

export const clear = (kind: Kind) => {
  if (!known(kind)) return;
  const { file, entries } = load(kind);
  entries.clear();
  cleared.set(kind, uptime());
  file.add([], entries);
};
