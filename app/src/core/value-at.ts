/** What sites answer or keep in memory is named by paths, as in `market.asks.0.price`. */
export const valueAt = (from: unknown, path: string): unknown =>
  path.split('.').reduce((inner, key) => (inner as Record<string, unknown> | null | undefined)?.[key], from);

/** The first of the paths that holds something. In a page it needs `valueAt` beside it. */
export const firstAt = (from: unknown, paths: readonly string[]): unknown =>
  paths.map(path => valueAt(from, path)).find(Boolean);
