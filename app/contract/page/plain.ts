/**
 * Arguments travel as JSON, which has no word for not-a-number, infinity and nothing at all. Each goes as a text
 * that begins with a mark; a real text that begins with the mark gets one more.
 */
const MARK = '\0';
const ODD: Record<string, number | undefined> = {
  NaN: Number.NaN,
  Infinity: Number.POSITIVE_INFINITY,
  '-Infinity': Number.NEGATIVE_INFINITY,
  undefined: undefined,
};

const within = (value: unknown, change: (part: unknown) => unknown): unknown => {
  if (typeof value !== 'object' || value === null) return value;
  if (Array.isArray(value)) return value.map(part => change(part));
  return Object.fromEntries(Object.entries(value).map(([name, part]) => [name, change(part)]));
};

export const toPlain = (value: unknown): unknown => {
  if (typeof value === 'string') return value.startsWith(MARK) ? MARK + value : value;
  if (value === undefined || (typeof value === 'number' && !Number.isFinite(value))) return MARK + value;
  return within(value, toPlain);
};

export const fromPlain = (value: unknown): unknown => {
  if (typeof value !== 'string') return within(value, fromPlain);
  if (!value.startsWith(MARK)) return value;
  const word = value.slice(1);
  return Object.hasOwn(ODD, word) ? ODD[word] : word;
};
