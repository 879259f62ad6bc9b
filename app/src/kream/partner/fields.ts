/** Values out of what the partner centre's interfaces answer. */
import { isRecord } from '../../../contract/page/convert.ts';
import { valueAt } from '../../core/value-at.ts';
import { MESSAGE } from '../marks/partner-centre.ts';
import { PARTNER_LOGIN_GONE } from '../work-window.ts';
import type { Json, Visit } from './centre.ts';

/**
 * 0 and false count as something, so `pick` returns them instead of going on to the next place.
 */
const isThere = (value: unknown) => value !== undefined && value !== null && value !== '';

/** What stands at the first of the places that has anything. */
export const pick = (item: Json, paths: readonly string[]): Json =>
  paths.map(path => valueAt(item, path)).find(isThere);

/**
 * A record gives an empty string, as `String` would make `[object Object]` of it.
 */
export const text = (item: Json, paths: readonly string[], most: number) => {
  const value = pick(item, paths);
  return isRecord(value) ? '' : String(value ?? '').slice(0, most);
};

/**
 * Takes numbers and numeric strings and rounds them: `"12000.4"` becomes 12000. `"12,000"` is not
 * a number to `Number` and gives null.
 */
const number = (value: unknown) => {
  const found = typeof value === 'string' ? Number(value) : value;
  return typeof found === 'number' && Number.isFinite(found) ? Math.round(found) : null;
};
/** An amount that may be nothing or less. */
export const amount = (item: Json, paths: readonly string[]) => {
  const value = pick(item, paths);
  // An amount may come bare or as a record with a `value`: both -500 and `{ value: -500 }` give
  // -500.
  return number(isRecord(value) ? value.value : value);
};
export const price = (item: Json, paths: readonly string[]) => {
  const found = amount(item, paths);
  return found && found > 0 ? found : null;
};
/**
 * Stricter than the amounts: the string `"3"` gives null, while 0 stands.
 */
export const count = (item: Json, paths: readonly string[]): number | null => {
  const value = pick(item, paths);
  return Number.isInteger(value) ? value : null;
};
export const picture = (item: Json, paths: readonly string[]) => {
  const address = text(item, paths, 500);
  return address.startsWith('https://') ? address : '';
};

export interface Refused {
  ok: false;
  /** The centre wants a new login. */
  login?: true;
  message: string;
}

/** The list in an answer, or why there is none. */
export const listIn = (answer: Visit | undefined, field: string, notRead: string): Json[] | Refused => {
  // An empty `halt` passes on and ends below with `notRead`.
  if (answer && 'halt' in answer && answer.halt) {
    const message = answer.halt;
    return { ok: false, ...(message === PARTNER_LOGIN_GONE && { login: true }), message };
  }
  const { status = null, body = null } = answer && 'body' in answer ? answer : {};
  const list = body?.[field];
  // Without an answer both are null. `null < 300` would be true, but the array test has failed by
  // then.
  if (Array.isArray(list) && status! < 300) return list;
  // Only the names of the first eight fields are logged, not what they hold.
  const keys = isRecord(body) ? Object.keys(body).slice(0, 8) : null;
  console.log('[kpartner]', notRead, JSON.stringify({ status, body: keys, path: answer?.path }));
  return { ok: false, message: text(body, MESSAGE, 200) || notRead };
};
export const isRefused = (found: Json[] | Refused): found is Refused => !Array.isArray(found);
