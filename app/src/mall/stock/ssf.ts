/** SSF Shop tells the sizes of each colour by a form post. A page with one colour has them in itself. */
import type { Json } from '../page-access.ts';
import type { RawStockRow } from '../records.ts';
import { SSF_API } from '../sites/ssf.ts';
import { API_MAX, apiDoneWithOptions, apiPage, apiPostForm, careful, listIn, named } from '../stock-frame.ts';

const COLOURS = 8;
const MOST_COLOURS = 16;

type Option = Record<keyof typeof SSF_API.option, Json>;

const leftOf = ({ state, left }: Option): number => (state === SSF_API.onSale ? Number(left) : 0);

const sizesOf = (code: string, answer: Json): RawStockRow[] =>
  listIn(answer, SSF_API.list)
    .slice(0, API_MAX)
    .flatMap((entry): RawStockRow[] => {
      const option = named(entry, SSF_API.option);
      const size = String(option.size || option.otherSize || '').trim();
      const opt = String(option.name || `${code}/${size}`).slice(0, 60);
      return size ? [[size, leftOf(option), null, opt]] : [];
    });

const onlyOption = (code: string, answer: Json): RawStockRow[] => {
  const entry = answer?.[SSF_API.only];
  if (!entry?.[SSF_API.onlyNo]) return [];
  const option = named(entry, SSF_API.option);
  const size = String(option.name || code).slice(0, 30);
  return [[size, leftOf(option), null, size]];
};

export const ssfStock = careful(async url => {
  const id = SSF_API.id.exec(url)?.[1];
  if (!id) return null;
  const page = url.replace(/[?#].*/, '');
  const html = await apiPage(page);
  if (!html || SSF_API.ownSizes.test(html)) return null;
  const links = html.matchAll(new RegExp(SSF_API.colour.replace('{id}', id), 'gi'));
  const codes = [...new Set([...links].map(([, code = '']) => code))].slice(0, MOST_COLOURS);

  const { product, first, second, third } = SSF_API.fields;
  const ask = (path: string, code: string) =>
    apiPostForm(path, { [first]: code, [second]: '', [third]: '', [product]: id }, page);
  const rows: RawStockRow[] = [];
  for (const code of codes.slice(0, COLOURS)) rows.push(...sizesOf(code, await ask(SSF_API.options, code)));
  if (!rows.length) {
    for (const code of codes) rows.push(...onlyOption(code, await ask(SSF_API.colourOnly, code)));
  }
  return apiDoneWithOptions(rows);
});
