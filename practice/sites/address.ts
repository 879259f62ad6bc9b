/**
 * Addresses as a site's row of facts gives them: without scheme, `{no}`, `{model}`, `{slug}` or `{word}` standing
 * for what changes, in the path or as a value of the query.
 */
export const https = (address: string) => `https://${address}`;

/** The key of the page's route: host and path. */
export const routeOf = (address: string) => address.replace(/\?.*/, '');

export const fill = (address: string, values: Record<string, string>) =>
  https(address.replace(/\{(\w+)\}/g, (_, name: string) => encodeURIComponent(values[name] ?? '')));

/** What stands in an address at the places that its form leaves open. */
export const valuesAt = (form: string, url: URL, inPath: Record<string, string>) => {
  const values = Object.fromEntries(
    Object.entries(inPath).map(([name, value]) => [name, decodeURIComponent(value)]),
  );
  for (const [key, value] of new URLSearchParams(form.replace(/^[^?]*/, ''))) {
    const name = /^\{(\w+)\}$/.exec(value)?.[1];
    if (name) values[name] = url.searchParams.get(key) ?? '';
  }
  return values;
};
