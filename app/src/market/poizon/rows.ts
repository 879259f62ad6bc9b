/** Which of the products that the portal lists is the wanted one. */
import type { Page } from '../../../../shell/types.ts';
import { normModelIn } from '../../../contract/model-number.ts';
import { valueAt } from '../../core/value-at.ts';
import { type Control, MONEY, ROW } from './marks.ts';
import { cellOf, isOpen, type PlacedRow, press, type RawRow, type RawTable, readProducts } from './table.ts';

export interface ListedRow {
  /** The model number by which the portal finds it. */
  id: string;
  spu: string;
  /** All that the portal lists as its model. */
  full: string;
  name: string;
  brand: string;
  thumb: string;
  /** Whether bids are taken. */
  bidOk: boolean;
}

/**
 * Average trade price of 30 days, price that buyers in China see, sales of 30 days everywhere and by sellers in Korea;
 * null when neither the table nor what it was drawn from tells it.
 */
export type Values = [avg: string | null, cn: string | null, sales: string | null, local: string | null];

export interface Taken {
  state: 'ok';
  spu: string;
  vals: Values;
  bidOk: boolean;
  /** For its SPU, not for its model number. */
  chosen: boolean;
}

/** `many` fit, or `other` products are listed of which none fits. */
export type PoizonRows = { ids: string[]; rows: ListedRow[] } & (
  | Taken
  | { state: 'many'; matches: ListedRow[] }
  | { state: 'other' | 'empty' }
);

// ---- model numbers --------------------------------------------------------------------------------------

const numbersIn = (full: string) => full.split(/[/,;]/).map(number => number.trim());
const unhyphened = (model: string) => model.replaceAll('-', '');

/** Some write a number without its hyphens; where both have them, they must stand at the same places. */
const isSame = (one: string, other: string) =>
  one === other || (!(one.includes('-') && other.includes('-')) && unhyphened(one) === unhyphened(other));

/** A product may be sold under several numbers. */
export const fits = (full: string, key: string): boolean => {
  const wanted = normModelIn(key);
  return Boolean(wanted) && [full, ...numbersIn(full)].some(number => isSame(normModelIn(number), wanted));
};

/** Of the same style, in whatever colour. */
export const isOfStyle = ({ id }: ListedRow, key: string) =>
  normModelIn(id).startsWith(`${normModelIn(key)}-`);

// ---- rows -----------------------------------------------------------------------------------------------

const text = (value: unknown) => (value ? String(value).trim() : '');

const listed = (row: RawRow): ListedRow => {
  const { record, key, thumb } = row;
  const says = row.cells.join('\n');
  const given = text(record.model) || ROW.model.exec(says)?.[1]?.trim() || '';
  const full = given === '-' ? '' : given;
  const about = row.cells.find(cell => ROW.model.test(cell)) ?? '';
  const [name = '', brand = ''] = about
    .split('\n')
    .filter(line => line && !ROW.model.test(line) && !ROW.spu.test(line));
  return {
    id: numbersIn(full)[0]!,
    spu: text(record.spu) || ROW.spu.exec(says)?.[1] || (/^\d{4,20}$/.test(key) ? key : ''),
    full,
    name: text(record.name) || name,
    brand,
    thumb: text(record.thumb) || thumb,
    bidOk: isOpen(row),
  };
};

/** The place of each row that is meant: the one with this SPU, else those that fit the key. */
const meant = (rows: ListedRow[], key: string, hint: string) => {
  const chosen = hint ? rows.findIndex(({ spu }) => spu === hint) : -1;
  if (chosen >= 0) return { places: [chosen], chosen: true };
  return { places: [...rows.keys()].filter(place => fits(rows[place]!.full, key)), chosen: false };
};

/** Some goods have no model number, but the row says so. */
const namesModel = ({ record, cells }: RawRow) =>
  typeof record.model === 'string' || ROW.model.test(cells.join('\n'));

/** A price or a count, as the page was given it. */
const figureIn = (value: unknown): string | null => {
  if (typeof value !== 'object' || value === null) return text(value) || null;
  const amount = valueAt(value, MONEY.amount);
  return MONEY.texts.map(path => text(valueAt(value, path))).find(Boolean) ?? (amount ? `₩${amount}` : null);
};

/** Nothing when no row tells its model: that is no sign that the product is missing. */
export const judge = (table: RawTable, key: string, hint: string): PoizonRows | null => {
  if (table.rows.length && !table.rows.some(namesModel)) return null;
  const rows = table.rows.map(listed);
  const all = { ids: rows.map(({ id }) => id), rows };
  const { places, chosen } = meant(rows, key, hint);
  const [place] = places;
  if (place === undefined) return { ...all, state: rows.length ? 'other' : 'empty' };
  if (places.length > 1) return { ...all, state: 'many', matches: places.map(at => rows[at]!) };
  const { spu, bidOk } = rows[place]!;
  const row = table.rows[place]!;
  const vals = (['avg', 'cn', 'sales', 'local'] as const).map(
    name => cellOf(table, row, name) ?? figureIn(row.record[name]),
  );
  return { ...all, state: 'ok', spu, vals: vals as Values, bidOk, chosen };
};

const READ_MS = 4000;

/** What the table shows, with the wanted product picked out; nothing while it can't be read. */
export const readRows = async (
  page: Page,
  key: string,
  hint: string,
  ms = READ_MS,
): Promise<PoizonRows | null> => {
  const table = await readProducts(page, ms);
  return table ? judge(table, key, hint) : null;
};

/** Where the wanted product stands, if it is only one. */
export const placeOf = async (page: Page, key: string, hint: string): Promise<PlacedRow | null> => {
  const table = await readProducts(page, READ_MS);
  if (!table) return null;
  const [place, another] = meant(table.rows.map(listed), key, hint).places;
  return place === undefined || another !== undefined ? null : { place, row: table.rows[place]! };
};

/** Presses a control in the row of the wanted product: `clicked`, `norow`, `nocontrol`, or nothing. */
export const pressInRow = async (page: Page, key: string, hint: string, control: Control) => {
  const product = await placeOf(page, key, hint);
  return product ? press(page, product, control) : 'norow';
};
