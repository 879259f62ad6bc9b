/** Which products pay best: the maker's server compares what each would leave, and how fast it sells. */
import { soldIn30Days } from '../../contract/judging.ts';
import { type AutoItem, WITH_ROW } from '../../contract/page.ts';
import {
  type KreamRankPart,
  PATHS,
  type PoizonRankPart,
  type RankAnswer,
  type RankEntry,
  type VerdictSize,
} from '../../contract/server.ts';
import { after } from '../core/clock.ts';
import type { Engine, Ranking } from './parts.ts';

const SOON_MS = 2000;
/** Hundreds of products are a megabyte each time: they are compared less often in a run of hours. */
const MS_EACH = 15;
const MOST = 600;
const MOST_SIZES = 80;
const SIZE = 30;

// ---- the rules ------------------------------------------------------------------------------------------

const countOf = (value: unknown): number | null =>
  Number.isInteger(value) && (value as number) >= 0 ? (value as number) : null;

/** As the portal writes it: `<5`, `1,000+`. */
export const countIn = (text: string): number | null => {
  const digits = text.replace(/\D/g, '');
  return digits ? Number(digits) : null;
};

const sizesOf = (rows: VerdictSize[] = []) =>
  rows.slice(0, MOST_SIZES).flatMap(({ size, label, net_margin, in_stock }) => {
    const name = (size ?? label ?? '').slice(0, SIZE);
    return name ? { size: name, net: Math.round(net_margin), sold_out: in_stock === false } : [];
  });

const sold = <Row extends { size: string }, Counts>(rows: Row[], countsOf: (row: Row) => Counts) =>
  rows
    .slice(0, MOST_SIZES)
    .flatMap(row => (row.size ? { size: row.size.slice(0, SIZE), ...countsOf(row) } : []));

/** Null: there is nothing to compare it by. */
const marginsOf = ({ profit, net }: AutoItem, market: 'kream' | 'poizon') => {
  const average = profit?.[market];
  const part = {
    net: Number.isFinite(average) ? Math.round(average as number) : null,
    sizes_net: sizesOf(net?.[market]),
  };
  return part.net === null && !part.sizes_net.length ? null : part;
};

export const kreamPart = (item: AutoItem): KreamRankPart | null => {
  const margins = item.kream && !item.kream.none && marginsOf(item, 'kream');
  if (!margins) return null;
  const { total_sales, vol } = item.kream!;
  return {
    ...margins,
    total_sales: countOf(total_sales),
    ...(vol?.sizes &&
      vol.mode !== 'none' && {
        total_30d: countOf(vol.total_30d),
        sizes_vol: sold(vol.sizes, volume => ({ n: countOf(soldIn30Days(volume)) })),
      }),
  };
};

export const poizonPart = (item: AutoItem): PoizonRankPart | null => {
  const margins = item.poizon && !item.poizon.none && marginsOf(item, 'poizon');
  if (!margins) return null;
  const { sales_global, sales_kr, vol } = item.poizon!;
  return {
    ...margins,
    global_30d: countOf(sales_global),
    vol30_k: countOf(sales_kr),
    ...(vol?.sizes &&
      vol.mode === 'sku' && {
        sizes_vol: sold(vol.sizes, ({ global_text, kr_text }) => ({
          g: countIn(global_text),
          k: countIn(kr_text),
        })),
      }),
    ...(vol?.mode === 'sample' && {
      sizes_sample: sold(vol.sizes, ({ count }) => ({ g: countOf(count) })),
    }),
  };
};

const entryOf = (item: AutoItem): RankEntry | null => {
  const [kream, poizon] = [kreamPart(item), poizonPart(item)];
  return kream || poizon ? { no: item.no, ...(kream && { kream }), ...(poizon && { poizon }) } : null;
};

/** As the product's row shows it. */
const marginOf = ({ profit }: AutoItem) =>
  Math.max(...[profit?.kream, profit?.poizon].map(net => (typeof net === 'number' ? net : -Infinity)));

/** Places are few: they go to those that have a row, and of them to those that leave most, whenever they were found. */
const bestFirst = (items: AutoItem[]): AutoItem[] => {
  const isListed = ({ status }: AutoItem) => WITH_ROW.includes(status);
  const margins = new Map(items.filter(isListed).map(item => [item, marginOf(item)]));
  const listed = [...margins].sort(([, one], [, other]) => (one === other ? 0 : other - one));
  return [...listed.map(([item]) => item), ...items.filter(item => !margins.has(item))];
};

export const entriesOf = (items: AutoItem[], read = entryOf): RankEntry[] => {
  const entries: RankEntry[] = [];
  for (const item of bestFirst(items)) {
    if (entries.length === MOST) break;
    const entry = item.dup ? null : read(item);
    if (entry) entries.push(entry);
  }
  return entries;
};

// ---- the part -------------------------------------------------------------------------------------------

export const makeRanking = (engine: Engine): Ranking => {
  let isDue = false;
  let isAsking = false;
  /** What was compared last, and for which run. */
  let compared: { id: string; items: RankEntry[] } | null = null;

  /** Of most products nothing has changed since the last time: their entries are the same objects. */
  const known = new WeakMap<AutoItem, { entry: RankEntry | null; text: string; isOld: boolean }>();
  const entryFor = (item: AutoItem) => {
    const before = known.get(item);
    if (before && !before.isOld) return before.entry;
    const entry = entryOf(item);
    const text = JSON.stringify(entry);
    const same = before?.text === text ? before.entry : entry;
    known.set(item, { entry: same, text, isOld: false });
    return same;
  };
  const isSame = (id: string, items: RankEntry[]) =>
    compared?.id === id &&
    compared.items.length === items.length &&
    items.every((entry, at) => entry === compared!.items[at]);

  const apply = (answers: RankAnswer['items']) => {
    const byNo = new Map(answers.map(answer => [answer.no, answer]));
    const moved = engine.job.items.filter(item => {
      const { rank, tier, tops } = byNo.get(item.no) ?? {};
      if (!rank && !item.rk) return false;
      const next = rank ? { rank, tier: tier!, tops: tops ?? [] } : undefined;
      if (JSON.stringify(next) === JSON.stringify(item.rk)) return false;
      if (next) item.rk = next;
      else delete item.rk;
      return true;
    });
    engine.records.ranked(moved);
  };

  const rank = async () => {
    const items = entriesOf(engine.job.items, entryFor);
    const { id } = engine.job;
    if (isSame(id, items)) return;
    const answer = items.length
      ? await engine.services.ask<RankAnswer>('POST', PATHS.autoRank, { items })
      : { items: [] };
    // Another job has begun: its products may have the same numbers.
    if (engine.job.id !== id) return;
    compared = { id, items };
    apply(answer.items);
  };

  const soon = () => {
    if (isDue) return;
    isDue = true;
    after(Math.max(SOON_MS, (compared?.items.length ?? 0) * MS_EACH), async () => {
      isDue = false;
      // One at a time, or an old answer could replace a newer one.
      if (isAsking) return soon();
      isAsking = true;
      // The next change of any product asks again.
      await rank().catch(() => {});
      isAsking = false;
    });
  };

  return {
    soon,
    changed: item => {
      const entry = known.get(item);
      if (entry) entry.isOld = true;
    },
  };
};
