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

/** Sizes are known by their digits, which a model number before them would hide; nor is another size a colour. */
const NO_COLOUR = /\d|^\s*[SMLX]+\s*$/i;
const coloursIn = (parts: string[]) => parts.filter(part => !NO_COLOUR.test(part));

/** An option may be a colour and a size together. */
const rowOf = ([item, , text = '']: string[]): RawStockRow => {
  const name = nameOf(text);
  const size = lastPart(name);
  const colours = coloursIn(name.split('/').slice(0, -1));
  return [
    size,
    numberIn(item!, ST11_API.optionLeft),
    numberIn(item!, ST11_API.optionMore),
    colours.length ? [...colours, size].join('/').slice(0, 60) : '',
  ];
};

const wordsIn = (name: string) => {
  const parts = name.split('/');
  const colours = coloursIn(parts);
  return (colours.length ? colours : parts).join(' ').trim().split(/\s+/);
};

/** Of each first choice the word that tells it from most of the others, else all of its words. */
const shortNames = (names: string[]): string[] => {
  const all = names.map(wordsIn);
  const most = Math.max(...all.map(words => words.length));
  const ways = Array.from({ length: most }, (_, at) => all.map(words => words[at] ?? words[0]!));
  ways.push(
    names.map(name => lastPart(name).split(/\s/)[0]!),
    all.map(words => words.join(' ')),
  );
  const short = ways.map(way => way.map(name => name.slice(0, 10).trim()));
  return short.sort((one, other) => new Set(other).size - new Set(one).size)[0]!;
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
  const first = items.slice(0, FIRST_CHOICES);
  const names = shortNames(first.map(([, , name = '']) => nameOf(name)));
  const rows: RawStockRow[] = [];
  for (const [at, [, optNo = '']] of first.entries()) {
    rows.push(...(await sizesBehind(page, optNo, first.length > 1 ? `${names[at]} ` : '')));
  }
  return apiDone(onTop(rows));
});
