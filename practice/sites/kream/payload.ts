/** The data that a Nuxt page carries along: one flat list, in which values stand for the places of others. */

/** A value that the page watches for changes; only the outermost level of it, if it is shallow. */
export class Watched {
  value: unknown;
  kind: 'Reactive' | 'ShallowReactive';
  constructor(value: unknown, kind: Watched['kind'] = 'ShallowReactive') {
    this.value = value;
    this.kind = kind;
  }
}

export const flat = (root: unknown) => {
  const list: unknown[] = [];
  const places = new Map<unknown, number>();
  const put = (value: unknown): number => {
    if (places.has(value)) return places.get(value)!;
    const place = list.push(null) - 1;
    places.set(value, place);
    list[place] = formOf(value);
    return place;
  };
  const formOf = (value: unknown): unknown => {
    if (value instanceof Watched) return [value.kind, put(value.value)];
    if (value instanceof Date) return ['Date', value.toISOString()];
    if (Array.isArray(value)) return value.map(put);
    if (typeof value !== 'object' || value === null) return value;
    return Object.fromEntries(Object.entries(value).map(([key, inner]) => [key, put(inner)]));
  };
  put(root);
  return list;
};
