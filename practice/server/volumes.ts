/** How much of a product was sold in 30 days, counted from the trades that a program has read. */
import type {
  KreamSizeVolume,
  KreamVolume,
  PoizonVolume,
  SizeVolumeBody,
} from '../../app/contract/server.ts';

const MINUTE = 60_000;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;
const MONTH = 30;

/**
 * The keys must match the units that AGO accepts, because momentOf looks a unit up here and takes
 * it for granted that it is found.
 */
const UNITS: Record<string, number> = { 초: 1000, 분: MINUTE, 시간: HOUR, 일: DAY, 주: 7 * DAY };
const AGO = /^(\d+)\s*(초|분|시간|일|주)\s*전$/;
const DATE = /^(\d{2}|\d{4})[./-](\d{1,2})[./-](\d{1,2})$/;

interface Moment {
  at: number;
  /** As the program shows it, in Korean time: `2026-03-02`, `2026-03-02T14:05`. */
  text: string;
}

/**
 * toISOString writes UTC, so the nine hours are added first and the result reads as a Korean
 * clock. Callers cut off the end, where the Z would be wrong.
 */
const inKorea = (at: number) => new Date(at + 9 * HOUR).toISOString();

/** `3시간 전`, `26/03/02` or a time in full; null for anything else. */
const momentOf = (when: string, now: number): Moment | null => {
  const [, count, unit = ''] = AGO.exec(when.trim()) ?? [];
  if (count) {
    const at = now - Number(count) * UNITS[unit]!;
    // Minutes are kept only for units below a day: `3시간 전` gives 16 characters with a time, `2일 전`
    // gives the 10 of the date.
    return { at, text: inKorea(at).slice(0, UNITS[unit]! < DAY ? 16 : 10) };
  }
  const [, year, month = '', day = ''] = DATE.exec(when.trim()) ?? [];
  if (year) {
    const text = [year.padStart(4, '20'), month.padStart(2, '0'), day.padStart(2, '0')].join('-');
    return { at: Date.parse(`${text}T00:00+09:00`), text };
  }
  const at = Date.parse(when);
  return Number.isNaN(at) ? null : { at, text: inKorea(at).slice(0, 16) };
};

/**
 * Both limits must hold: 60 trades within 5 days are `mid`, and 19 trades are `low` however long
 * the span.
 */
const confidenceIn = (days: number, trades: number) => {
  if (days >= 14 && trades >= 50) return 'high';
  return days >= 3 && trades >= 20 ? 'mid' : 'low';
};

type KreamRow = Extract<SizeVolumeBody['rows'][number], { price: number }>;

export const kreamVolume = (rows: KreamRow[], ended: boolean, now: number): KreamVolume => {
  // A row whose time can't be read is dropped here, so it counts neither as a trade nor towards
  // the span.
  const trades = rows.flatMap(row => {
    const moment = momentOf(row.when, now);
    return moment ? [{ ...row, ...moment }] : [];
  });
  const recent = trades.filter(({ at }) => now - at <= MONTH * DAY);
  if (!recent.length) return { mode: 'none', total_30d: 0, sizes: [] };

  // The span is taken from all dated trades, older ones too: one trade from 31 days ago proves
  // that the whole month was read.
  const span = (now - Math.min(...trades.map(({ at }) => at))) / DAY;
  const isWhole = ended || span >= MONTH;
  /** Trades of less than a month stand for those that were not read. */
  const scale = isWhole ? 1 : MONTH / Math.max(span, 1 / 24);
  // With 10 trades over 6 days the scale is 5, so a size with 4 of them is estimated at 20. A
  // single trade is too little to scale up and gives null, unless the month is whole.
  const sizes = [...Map.groupBy(recent, ({ size }) => size)].map(([size, own]): KreamSizeVolume => {
    const last = own.reduce((latest, trade) => (trade.at > latest.at ? trade : latest));
    return {
      size,
      count: own.length,
      est_30d: isWhole || own.length > 1 ? Math.round(own.length * scale) : null,
      last_at: last.text,
      last_price: last.price,
      last_fast: last.fast,
    };
  });
  const total_30d = Math.round(recent.length * scale);
  if (isWhole) return { mode: 'exact', total_30d, sizes };
  const confidence = confidenceIn(span, recent.length);
  const span_days = Math.max(1, Math.round(span));
  return { mode: 'estimated', total_30d, sizes, span_days, sample: recent.length, confidence };
};

type PoizonRow = Exclude<SizeVolumeBody['rows'][number], KreamRow>;

export const poizonVolume = (rows: PoizonRow[]): PoizonVolume => ({
  mode: rows.length ? 'sku' : 'none',
  sizes: rows.map(({ size, sales, local }) => ({ size, global_text: sales || '0', kr_text: local || '0' })),
});
