/** SSF Shop tells the sizes of each colour by a form post. A page with one colour has them in itself. */
import type { Json } from '../page-access.ts';
import { optionRowsOf } from '../product-reader/stock-rows.ts';
import type { RawStockRow } from '../records.ts';
import { SSF_API } from '../sites/ssf.ts';
import { API_MAX, apiDone, apiPage, apiPostForm, careful } from '../stock-frame.ts';

const COLOURS = 8;
const MOST_COLOURS = 16;

const leftOf = ({ itmStatCd, onlineUsefulInvQty }: Json): number =>
  itmStatCd === SSF_API.onSale ? Number(onlineUsefulInvQty) : 0;

const sizesOf = (code: string, answer: Json): RawStockRow[] =>
  (Array.isArray(answer?.opt) ? answer.opt : []).slice(0, API_MAX).flatMap((entry: Json) => {
    const size = String(entry.optValNm2 || entry.optValNm1 || '').trim();
    const opt = String(entry.itmNm || `${code}/${size}`).slice(0, 60);
    return size ? [[size, leftOf(entry), null, opt]] : [];
  });

const onlyOption = (code: string, { itm }: Json): RawStockRow[] => {
  if (!itm?.itmNo) return [];
  const size = String(itm.itmNm || code).slice(0, 30);
  return [[size, leftOf(itm), null, size]];
};

export const ssfStock = careful(async url => {
  const godNo = /\/([A-Z]{2,5}\d{10,16})\/good/.exec(url)?.[1];
  if (!godNo) return null;
  const page = url.replace(/[?#].*/, '');
  const html = await apiPage(page);
  if (!html || /name="sizeItmNo"/i.test(html)) return null;
  const links = html.matchAll(new RegExp(SSF_API.colour.replace('{id}', godNo), 'gi'));
  const codes = [...new Set([...links].map(([, code = '']) => code))].slice(0, MOST_COLOURS);

  const ask = (path: string, optValCd1: string) =>
    apiPostForm(path, { optValCd1, optValCd2: '', optValCd3: '', godNo }, page);
  const rows: RawStockRow[] = [];
  for (const code of codes.slice(0, COLOURS)) rows.push(...sizesOf(code, await ask(SSF_API.options, code)));
  if (!rows.length) {
    for (const code of codes) rows.push(...onlyOption(code, (await ask(SSF_API.option, code)) ?? {}));
  }
  const done = apiDone(rows);
  return done && { ...done, optRows: optionRowsOf(rows.filter(([, left]) => Number.isFinite(left))) };
});
