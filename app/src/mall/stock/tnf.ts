/** The North Face keeps its options and their stock in the page, as JSON in two attributes. */
import type { Json } from '../page-access.ts';
import type { RawStockRow } from '../records.ts';
import { NORTHFACE_API } from '../sites/northface.ts';
import { apiDone, apiPage, careful, named } from '../stock-frame.ts';

const MOST = 80;

/** `&` comes last, so that nothing is read twice. */
const SIGNS = [
  [/&quot;/g, '"'],
  [/&#39;|&#x27;/g, "'"],
  [/&lt;/g, '<'],
  [/&gt;/g, '>'],
  [/&amp;/g, '&'],
] as const;

const listOf = (html: string, attribute: string): Json[] | null => {
  const text = new RegExp(`\\b${attribute}="([^"]*)"`).exec(html)?.[1] ?? '';
  try {
    const value = JSON.parse(SIGNS.reduce((plain, [coded, sign]) => plain.replace(coded, sign), text));
    return Array.isArray(value) ? value : null;
  } catch {
    return null;
  }
};

interface Value {
  type: string;
  name: string;
}

const valuesOf = (options: Json[]): Map<string, Value> => {
  const values = new Map<string, Value>();
  for (const option of options) {
    const { type, names } = named(option, NORTHFACE_API.option);
    if (typeof names !== 'object' || names === null) continue;
    for (const [id, name] of Object.entries(names))
      values.set(id, { type, name: String(name).trim().slice(0, 30) });
  }
  return values;
};

export const tnfStock = careful(async url => {
  const id = NORTHFACE_API.id.exec(url)?.[1];
  if (!id) return null;
  const html = await apiPage(NORTHFACE_API.page.replace('{id}', id));
  const [skus, options] = [listOf(html, NORTHFACE_API.skus), listOf(html, NORTHFACE_API.options)];
  if (!skus?.length || !options) return null;

  const values = valuesOf(options);
  const hasColours = [...values.values()].filter(({ type }) => type === NORTHFACE_API.colour).length > 1;
  const rows = skus.slice(0, MOST).flatMap((sku): RawStockRow[] => {
    const { chosen, soldOut, left } = named(sku, NORTHFACE_API.sku);
    const picked = [chosen ?? []].flat().map(value => values.get(String(value)));
    const nameOf = (wanted: string) =>
      picked
        .filter(value => value?.type === wanted)
        .map(value => value!.name)
        .join(' ');
    const [colour, size] = [nameOf(NORTHFACE_API.colour), nameOf(NORTHFACE_API.size)];
    const label = hasColours && colour ? `${colour} ${size}` : size;
    return size ? [[label, soldOut ? 0 : Number(left ?? Number.NaN)]] : [];
  });
  return apiDone(rows);
});
