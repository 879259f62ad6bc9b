/** Results of slow reads, kept for a while: per kind a lifetime, a largest number of entries and a file. */
import { isRecord } from '../../contract/page/convert.ts';
import { now } from './clock.ts';
import { read, write } from './user-files.ts';

interface CacheEntry {
  at: number;
  v: unknown;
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
};
export type Kind = keyof typeof KINDS;

/** Volumes of what sells fast are old sooner. */
const HOT_TTL = 20 * MINUTE;
const HOT_SAMPLE = 10;

/** The oldest entry first. */
const mem = new Map<Kind, Map<string, CacheEntry>>();

const known = (kind: string): kind is Kind => Object.hasOwn(KINDS, kind);

const isEntry = (entry: unknown): entry is CacheEntry => isRecord(entry) && typeof entry.at === 'number';

const load = (kind: Kind) => {
  let entries = mem.get(kind);
  if (!entries) {
    const stored = Object.entries<unknown>(read(KINDS[kind].file, {}));
    const sound = stored.filter((pair): pair is [string, CacheEntry] => isEntry(pair[1]));
    // A JSON object puts keys that are numbers first; the times bring back the order of writing.
    entries = new Map(sound.sort(([, a], [, b]) => a.at - b.at));
    mem.set(kind, entries);
  }
  return entries;
};

const save = (kind: Kind) => write(KINDS[kind].file, Object.fromEntries(load(kind)));

/** Volumes counted from a few trades of some recent days. */
const isHot = (value: unknown) =>
  isRecord(value) &&
  typeof value.span_days === 'number' &&
  typeof value.sample === 'number' &&
  value.span_days > 0 &&
  value.sample < HOT_SAMPLE;

export const get = <T = unknown>(kind: Kind, key: string): T | null => {
  const entry = known(kind) && key ? load(kind).get(key) : undefined;
  if (!entry) return null;
  const age = now() - entry.at;
  const fresh = age < KINDS[kind].ttl && !(kind === 'volume' && age > HOT_TTL && isHot(entry.v));
  return fresh ? (entry.v as T) : null;
};

export const put = (kind: Kind, key: string, value: unknown) => {
  if (!known(kind) || !key || value === null || value === undefined) return;
  const entries = load(kind);
  entries.delete(key);
  entries.set(key, { at: now(), v: value });
  for (const oldest of entries.keys()) {
    if (entries.size <= KINDS[kind].most) break;
    entries.delete(oldest);
  }
  save(kind);
};

export const drop = (kind: Kind, key: string) => {
  if (known(kind) && load(kind).delete(key)) save(kind);
};

export const clear = (kind: Kind) => {
  if (!known(kind)) return;
  mem.set(kind, new Map());
  save(kind);
};
