/** How a line of an order is written, whatever the mall calls it. */
import { MOST_PIECES } from '../../../contract/ledger.ts';
import type { ErpOrderRow } from '../../../contract/orders.ts';
import type { Json } from '../../mall/index.ts';

export type { ErpOrderRow };

/** A line as a mall's page or answer has it: any value may be missing or of another kind. */
export type RawLine = { [Field in keyof ErpOrderRow]?: unknown };

const MOST = {
  order_no: 40,
  option_no: 30,
  state_text: 40,
  brand: 60,
  goods_name: 300,
  option: 80,
  thumb: 500,
};
const SHORTEST_ORDER = 4;
const DAY = /^\d{4}-\d{2}-\d{2}/;

export const text = (value: unknown, most: number): string =>
  typeof value === 'string' || typeof value === 'number'
    ? String(value).replace(/\s+/g, ' ').trim().slice(0, most)
    : '';

/** Letters, digits and hyphens. */
export const key = (value: unknown, most = MOST.option_no): string =>
  text(value, 200)
    .replace(/[^A-Za-z\d-]/g, '')
    .slice(0, most);

export const digits = (value: unknown): string => text(value, 200).replace(/\D/g, '');

/** Won as pages write it: `129,000원`. Nothing where there is no number. */
export const won = (value: unknown): number | null => {
  if (typeof value === 'number') return Number.isFinite(value) ? Math.max(0, Math.round(value)) : null;
  const found = digits(value);
  return found ? Number(found) : null;
};

const pieces = (value: unknown): number => {
  const count = Number.parseInt(text(value, 20), 10) || 1;
  return Math.min(Math.max(count, 1), MOST_PIECES);
};

/** `2026.03.05`, `20260305` and `2026년 3월 5일` are 2026-03-05. Nothing where it is no day. */
export const day = (value: unknown): string => {
  const found = /(\d{4})\D{0,2}(\d{1,2})\D{0,2}(\d{1,2})/.exec(text(value, 60));
  if (!found) return '';
  const [, year, month = '', date = ''] = found;
  return `${year}-${month.padStart(2, '0')}-${date.padStart(2, '0')}`;
};

/** The day in Korea of a moment that is written with its time zone. */
export const dayInKorea = (moment: unknown): string => {
  const date = new Date(typeof moment === 'number' ? moment : text(moment, 40));
  return Number.isNaN(date.getTime()) ? '' : date.toLocaleDateString('sv-SE', { timeZone: 'Asia/Seoul' });
};

/** A whole address of a picture, with https however it came; nothing for any other. */
export const picture = (address: unknown): string => {
  const rest = /^(?:https?:)?\/\/(\S+)$/.exec(text(address, MOST.thumb))?.[1];
  return rest ? `https://${rest}` : '';
};

let lost = 0;
/** How many lines could not be told from others since this was last asked; a list that is not there counts as one. */
export const lostLines = (): number => {
  const count = lost;
  lost = 0;
  return count;
};

/** What an answer holds under a name that may be another by now. */
export const listIn = (value: unknown): Json[] => {
  if (value === undefined) lost++;
  return Array.isArray(value) ? value : [];
};

/** It was cancelled because the mall had no more of it, which the maker's server can't tell from these words. */
const SOLD_OUT = /^(상품\s*)?품절$/;

/** A line that can be told from all others, or none. */
export const orderLine = (raw: RawLine): ErpOrderRow | null => {
  const { qty, amount, ordered_at, order_no, option_no, model_hint, ...names } = raw;
  const line: ErpOrderRow = {
    order_no: key(order_no, MOST.order_no),
    option_no: key(option_no),
    ordered_at: text(ordered_at, 19),
    state_text: text(names.state_text, MOST.state_text).replace(SOLD_OUT, '주문취소완료'),
    brand: text(names.brand, MOST.brand),
    goods_name: text(names.goods_name, MOST.goods_name),
    option: text(names.option, MOST.option),
    qty: pieces(qty),
    amount: won(amount) ?? 0,
    thumb: text(names.thumb, MOST.thumb),
    ...(model_hint ? { model_hint: text(model_hint, 60) } : {}),
  };
  const isWhole =
    line.order_no.length >= SHORTEST_ORDER && /[^-]/.test(line.option_no) && DAY.test(line.ordered_at);
  if (isWhole) return line;
  lost++;
  return null;
};

/**
 * Within an order two lines may come with the same key, such as two sizes of one product. The first keeps it; the later
 * ones get a number behind it, by their place in the order, so that each has the same key in every reading.
 */
export const withOwnKeys = <Line extends ErpOrderRow>(order: Line[]): Line[] => {
  const seen = new Map<string, number>();
  return order.map(line => {
    const before = seen.get(line.option_no) ?? 0;
    seen.set(line.option_no, before + 1);
    if (!before) return line;
    const suffix = `-${before + 1}`;
    return { ...line, option_no: line.option_no.slice(0, MOST.option_no - suffix.length) + suffix };
  });
};

/** Those that are not known yet. A page that comes again fits in somewhere; lines that are alike may follow each other. */
const freshOf = <Known extends { says: string }>(known: { says: string }[], lines: Known[]): Known[] => {
  const at = known.findIndex((_, from) =>
    lines.every(({ says }, index) => (known[from + index]?.says ?? says) === says),
  );
  return at < 0 ? lines : lines.slice(known.length - at);
};

/**
 * Makes the lines of a list, page after page. A key may go by the line's place in its order, from 0, and a page may end
 * inside an order: `pick` is told the place where that is not the one on the page. The lines of before come along; what
 * comes twice is the same line.
 */
export const linesByOrder = <Row, Line extends ErpOrderRow>(pick: (row: Row, at?: number) => Line | null) => {
  const orders = new Map<string, { line: Line; says: string }[]>();
  return (rows: Row[]): Line[] => {
    const picked = rows.flatMap(row => {
      const line = pick(row, 0);
      // Pictures may come later than the rest.
      return line ? [{ row, no: line.order_no, says: JSON.stringify({ ...line, thumb: '' }) }] : [];
    });
    return [...Map.groupBy(picked, ({ no }) => no)].flatMap(([no, part]) => {
      const known = orders.get(no) ?? [];
      const placeOf = (at: number) => (known.length ? known.length + at : undefined);
      const fresh = freshOf(known, part).map(({ row, says }, at) => ({
        line: pick(row, placeOf(at))!,
        says,
      }));
      const order = [...known, ...fresh];
      orders.set(no, order);
      return withOwnKeys(order.map(({ line }) => line));
    });
  };
};
