/** What comes from outside is checked once, where it arrives. */
import { isRecord } from '../../contract/page/convert.ts';

type Part<T> = { [K in keyof T]?: T[K] extends string | number | boolean ? T[K] : Part<T[K]> };

/** Of a record from outside those fields that hold what they hold in the example; all others count as missing. */
export const like = <T extends object>(example: T, given: unknown): Part<T> => {
  if (!isRecord(given)) return {};
  const fields = Object.entries(example).flatMap(([name, kind]) => {
    const value = Object.hasOwn(given, name) ? given[name] : undefined;
    if (isRecord(kind)) return isRecord(value) ? [[name, like(kind, value)]] : [];
    return typeof value === typeof kind ? [[name, value]] : [];
  });
  return Object.fromEntries(fields);
};
