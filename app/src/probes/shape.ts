/** Of an outside answer only how it is built: names and kinds, nothing that could be somebody's. */
const DEPTH = 6;

export const formOf = (value: unknown, depth = DEPTH): unknown => {
  if (value === null || typeof value !== 'object') return value === null ? 'null' : typeof value;
  if (!depth) return '…';
  if (Array.isArray(value)) return value.length ? [formOf(value[0], depth - 1)] : [];
  return Object.fromEntries(Object.entries(value).map(([name, inner]) => [name, formOf(inner, depth - 1)]));
};
