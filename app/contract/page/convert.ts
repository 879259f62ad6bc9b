/**
 * How one argument of a page request is shaped before it leaves the page, and again before a handler sees it.
 * No conversion ever fails: a value of the wrong kind becomes the conversion's default.
 */
export type Convert<Out, In = unknown> = (value: In) => Out;

type Loose = string | number | boolean | null | undefined;

/** Untouched: the handler is the only guard. */
export const given =
  <In = unknown>(): Convert<unknown, In> =>
  value =>
    value;
export const text: Convert<string, string | number> = value => String(value);
export const flag: Convert<boolean, boolean | undefined> = value => value === true;
export const truthy: Convert<boolean, Loose> = value => Boolean(value);
export const number: Convert<number, Loose> = value => Number(value);

/** A missing, false, zero or empty value is the empty text. */
export const optText =
  (most = Number.POSITIVE_INFINITY): Convert<string, Loose> =>
  value =>
    value ? String(value).slice(0, most) : '';

export const numberElse =
  (fallback: number): Convert<number, Loose> =>
  value =>
    Number(value) || fallback;

export const wholeOrNone: Convert<number | null, number | null | undefined> = value =>
  Number.isInteger(value) ? (value as number) : null;

/** One of a few exact words, else the first of them. */
export const oneOf =
  <const W extends string>(...words: readonly [W, ...W[]]): Convert<W, string | undefined> =>
  value =>
    words.find(word => word === value) ?? words[0];

export const list =
  (most = Number.POSITIVE_INFINITY): Convert<unknown[], unknown[] | undefined> =>
  value =>
    Array.isArray(value) ? value.slice(0, most) : [];

/** The first `most` entries of a list, each converted. */
export const listOf =
  <Out, In>(entry: Convert<Out, In>, most = Number.POSITIVE_INFINITY): Convert<Out[], In[] | undefined> =>
  value =>
    Array.isArray(value) ? value.slice(0, most).map(item => entry(item)) : [];

export const texts = (most = Number.POSITIVE_INFINITY) => listOf(text, most);

/** Of a list only the entries that are one of these exact words. */
export const wordsOf =
  <const W extends string>(...words: W[]): Convert<W[], string[] | undefined> =>
  value =>
    list()(value).filter(entry => words.includes(entry as W)) as W[];

export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

export const anyRecord: Convert<Record<string, unknown>, object | null | undefined> = value =>
  isRecord(value) ? value : {};

// biome-ignore lint/suspicious/noExplicitAny: any conversion may stand in a field
type Fields = Record<string, Convert<any, any>>;
export type Made<F extends Fields> = { [K in keyof F]: ReturnType<F[K]> };
export type Taken<F extends Fields> = { [K in keyof F]?: Parameters<F[K]>[0] };

/** Exactly these fields, each converted; built even when nothing is given. What converts to nothing is left out. */
export const record =
  <F extends Fields>(fields: F): Convert<Made<F>, Taken<F> | null | undefined> =>
  value => {
    const from = anyRecord(value);
    const made: Record<string, unknown> = {};
    for (const [name, convert] of Object.entries(fields)) {
      const field = convert(from[name]);
      if (field !== undefined) made[name] = field;
    }
    return made as Made<F>;
  };

/** As `record`, but none when the value is not a record. */
export const recordOrNone =
  <F extends Fields>(fields: F): Convert<Made<F> | null, Taken<F> | null | undefined> =>
  value =>
    isRecord(value) ? record(fields)(value as Taken<F>) : null;

/** As `record`, but an empty one when the value is not a record. */
export const recordOrEmpty =
  <F extends Fields>(fields: F): Convert<Partial<Made<F>>, Taken<F> | null | undefined> =>
  value =>
    isRecord(value) ? record(fields)(value as Taken<F>) : {};

/** For a field of a patch: left out unless it is given. */
export const ifGiven =
  <Out, In>(convert: Convert<Out, In>): Convert<Out | undefined, In | undefined> =>
  value =>
    value === undefined ? undefined : convert(value);

/** For a field that only a real yes or no may change. */
export const yesNoOrLeftOut: Convert<boolean | undefined, boolean | undefined> = value =>
  typeof value === 'boolean' ? value : undefined;
