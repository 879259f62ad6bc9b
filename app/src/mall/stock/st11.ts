/** 11st has its options with their counts in the page; where there are two choices, the sizes of a first one are asked for. */
import type { Json } from '../page-access.ts';
import type { RawStockRow } from '../records.ts';
import { ST11_API } from '../sites/st11.ts';
import { API_MAX, apiDone, apiGet, apiPage, careful, lastPart } from '../stock-frame.ts';

const MOST = 80;
const FIRST_CHOICES = 4;

const ITEM = /<li[^>]*?data-optno="(1:\d{1,4})"[^>]*?data-dtloptnm="([^"]{1,80})"[^>]*>/g;

const numberIn = (item: string, attribute: string) =>
  Number(new RegExp(`${attribute}="(\\d{1,9})"`).exec(item)?.[1] ?? Number.NaN);

/** Many sellers number their options. */
const nameOf = (text: string) => lastPart(text.replace(/^\d+\./, ''));

const sizesBehind = async (page: string, optNo: string, before: string): Promise<RawStockRow[]> => {
  const headers = { Referer: page, 'X-Requested-With': 'XMLHttpRequest' };
  const answer = await apiGet(`${page}${ST11_API.behind}${encodeURIComponent(optNo)}`, headers);
  const list: Json[] = Array.isArray(answer?.[ST11_API.list]) ? answer[ST11_API.list] : [];
  return list
    .slice(0, API_MAX)
    .map(({ dtlOptNm, stckQty, addPrc }) => [
      `${before}${String(dtlOptNm ?? '').trim()}`,
      Number(stckQty),
      Number(addPrc ?? Number.NaN),
    ]);
};

export const st11Stock = careful(async url => {
  const id = /\/products\/(\d{5,15})/.exec(url)?.[1];
  if (!id) return null;
  const page = ST11_API.page.replace('{id}', id);
  const html = await apiPage(page);
  const choices = /selOptCnt:\s*(\d)/.exec(html)?.[1];
  const items = [...html.matchAll(ITEM)];

  if (choices === '1') {
    return apiDone(
      items
        .slice(0, MOST)
        .map(([item, , name = '']) => [
          nameOf(name),
          numberIn(item, 'data-stckqty'),
          numberIn(item, 'data-addprc'),
        ]),
    );
  }
  if (choices !== '2') return null;
  const rows: RawStockRow[] = [];
  for (const [, optNo = '', name = ''] of items.slice(0, FIRST_CHOICES)) {
    const before = items.length > 1 ? `${nameOf(name).split(/\s/)[0]!.slice(0, 10)} ` : '';
    rows.push(...(await sizesBehind(page, optNo, before)));
  }
  return apiDone(rows);
});
