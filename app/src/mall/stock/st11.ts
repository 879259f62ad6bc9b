/** 11st has its options with their counts in the page; where there are two choices, the sizes of a first one are asked for. */
import { onTop } from '../page-reader/source.ts';
import type { RawStockRow } from '../records.ts';
import { ST11_API } from '../sites/st11.ts';
import {
  API_MAX,
  apiDone,
  apiDoneWithOptions,
  apiGet,
  apiPage,
  careful,
  lastPart,
  listIn,
  named,
} from '../stock-frame.ts';

const MOST = 80;
const FIRST_CHOICES = 4;

const numberIn = (item: string, pattern: RegExp) => Number(pattern.exec(item)?.[1] ?? Number.NaN);

/** Many sellers number their options. */
const nameOf = (text: string) => text.replace(/^\d+\./, '').trim();

/** An option may be a colour and a size together. */
const rowOf = ([item, , text = '']: string[]): RawStockRow => {
  const name = nameOf(text);
  const size = lastPart(name);
  const left = numberIn(item!, ST11_API.optionLeft);
  return [size, left, numberIn(item!, ST11_API.optionMore), name === size ? '' : name.slice(0, 60)];
};

/** Sizes are known by their digits, which a model number beside the colour would hide. */
const firstWord = (name: string) => {
  const parts = name.split('/');
  const words = parts.filter(part => !/\d/.test(part));
  return (words.length ? words : parts).join('/').trim().split(/\s/)[0]!.slice(0, 10);
};

const sizesBehind = async (page: string, optNo: string, before: string): Promise<RawStockRow[]> => {
  const headers = { Referer: page, 'X-Requested-With': 'XMLHttpRequest' };
  const answer = await apiGet(`${page}${ST11_API.behind}${encodeURIComponent(optNo)}`, headers);
  return listIn(answer, ST11_API.list)
    .slice(0, API_MAX)
    .map(entry => {
      const { name, left, more } = named(entry, ST11_API.entry);
      return [`${before}${String(name ?? '').trim()}`, Number(left), Number(more ?? Number.NaN)];
    });
};

export const st11Stock = careful(async url => {
  const id = ST11_API.id.exec(url)?.[1];
  if (!id) return null;
  const page = ST11_API.page.replace('{id}', id);
  const html = await apiPage(page);
  const choices = ST11_API.choices.exec(html)?.[1];
  const items = [...html.matchAll(ST11_API.option)];

  if (choices === '1') {
    return apiDoneWithOptions(onTop(items.slice(0, MOST).map(rowOf)));
  }
  if (choices !== '2') return null;
  const rows: RawStockRow[] = [];
  for (const [, optNo = '', name = ''] of items.slice(0, FIRST_CHOICES)) {
    const before = items.length > 1 ? `${firstWord(nameOf(name))} ` : '';
    rows.push(...(await sizesBehind(page, optNo, before)));
  }
  return apiDone(onTop(rows));
});
