/**
 * Tables of pages and calls: `/products/{no}`, `POST member.one.musinsa.com/login`. Without a method it is GET,
 * without a host any.
 */
export type Routes<Visit, Reply = unknown> = Record<
  string,
  (visit: Visit, named: Record<string, string>) => Reply
>;

const pattern = (where: string) =>
  new RegExp(`^${where.replace(/[.*+?^$()|[\]\\]/g, '\\$&').replace(/\{(\w+)\}/g, '(?<$1>[^/]+)')}$`);

export const router = <Visit, Reply>(routes: Routes<Visit, Reply>) => {
  const rows = Object.entries(routes).map(([key, handle]) => {
    const [where = '', method = 'GET'] = key.split(' ').reverse();
    return { method, anyHost: where.startsWith('/'), pattern: pattern(where), handle };
  });
  return (method: string, host: string, path: string) => {
    for (const row of rows) {
      if (row.method !== method) continue;
      const found = row.pattern.exec(row.anyHost ? path : host + path);
      if (found) return (visit: Visit) => row.handle(visit, { ...found.groups });
    }
    return null;
  };
};
