/** E-Land mall tells its options level by level, and what is left of each option by itself. */
import { sleep } from '../../core/clock.ts';
import { fetchHtml, getJson, type Json, refusalOf } from '../page-access.ts';
import { optionRowsOf, sizesFromRows } from '../product-reader/stock-rows.ts';
import { BLOCKED, FETCH_FAILED, NOT_READ, type RawStockRow, type StockResult } from '../records.ts';
import { ELAND_API } from '../sites/elandmall.ts';
import { listIn, named } from '../stock-frame.ts';
import { COLOR_WORD } from '../words.ts';

const GAP_MS = 150;
const MOST = { sizes: 30, colours: 50 };
const FIRST_LEVEL = { sizes: 3, colours: 8 };

interface Candidate {
  /** The numbers of all choices. */
  chosen: string[];
  name: string;
  colour: string;
  isGone: boolean;
  price: number;
}

const ask = async (url: string, query: Record<string, string>): Promise<Json> => {
  await sleep(GAP_MS);
  const headers = { 'X-Requested-With': 'XMLHttpRequest' };
  const { json, error } = await getJson(`${url}?${new URLSearchParams(query)}`, headers);
  if (error) throw new Error(error);
  return json?.data ?? {};
};

/** What the page says of the product. */
const productIn = (html: string, no: string) => {
  const seller = ELAND_API.seller.exec(html)?.[1] ?? '';
  const kind = ELAND_API.kind.exec(html)?.[1] || '10';
  const levels = html.match(ELAND_API.level)?.length ?? 0;
  return seller && levels <= 2 ? { no, seller, kind, levels } : null;
};
type Product = NonNullable<ReturnType<typeof productIn>>;

type Option = Record<keyof typeof ELAND_API.option, Json>;

const optionsOf = async (product: Product, first = ''): Promise<Option[]> => {
  const { query, chosen } = ELAND_API;
  const data = await ask(ELAND_API.options, {
    [query.no]: product.no,
    [query.seller]: product.seller,
    [query.kind]: product.kind,
    ...(first && { [chosen]: first }),
  });
  const options = listIn(data, ELAND_API.list).map(option => named(option, ELAND_API.option));
  const own = options.filter(
    ({ no, name, seller = product.seller }) =>
      /^\d{1,20}$/.test(no) && seller === product.seller && !ELAND_API.display.test(name),
  );
  return own.slice(0, 60);
};

const candidate = (option: Option, first: string[] = [], colour = ''): Candidate => ({
  chosen: [...first, String(option.no)],
  name: String(option.name ?? '').trim(),
  colour,
  isGone: option.soldOut === 'Y',
  price: Number(option.price ?? Number.NaN),
});

const candidatesOf = async (product: Product): Promise<Candidate[]> => {
  const firsts = await optionsOf(product);
  if (product.levels < 2) return firsts.slice(0, MOST.sizes).map(option => candidate(option));
  const kind = firsts.some(({ name }) => COLOR_WORD.test(name)) ? 'colours' : 'sizes';
  const all: Candidate[] = [];
  for (const { no, name } of firsts.slice(0, FIRST_LEVEL[kind])) {
    const colour = kind === 'colours' ? String(name).trim() : '';
    const options = await optionsOf(product, String(no));
    all.push(...options.map(option => candidate(option, [String(no)], colour)));
  }
  return all.slice(0, MOST[kind]);
};

const leftOf = async ({ no, seller }: Product, { chosen }: Candidate): Promise<number> => {
  const { query, chosen: choices } = ELAND_API;
  const wanted = { [query.no]: no, [query.seller]: seller, [choices]: chosen.join() };
  const data = await ask(ELAND_API.stock, wanted);
  return Number(data[ELAND_API.left] ?? Number.NaN);
};

const read = async (itemNo: string): Promise<StockResult> => {
  const source = await fetchHtml(null, ELAND_API.page.replace('{id}', itemNo));
  const refusal = refusalOf(source);
  if (refusal) return { error: refusal };
  const product = source.text ? productIn(source.text, itemNo) : null;
  if (!product) return { error: FETCH_FAILED };

  const rows: RawStockRow[] = [];
  for (const option of await candidatesOf(product)) {
    const { name, colour, isGone, price } = option;
    if (!name || (!colour && rows.some(([known]) => known === name))) continue;
    const opt = colour && `${colour}/${name}`.slice(0, 60);
    rows.push([name, isGone ? 0 : await leftOf(product, option), price, opt]);
  }
  const sizes = sizesFromRows(rows);
  const optRows = optionRowsOf(rows).map(row => ({ ...row, size: row.size.slice(0, 30) }));
  return sizes.length ? { ok: true, sizes, ...(optRows.length && { optRows }) } : { error: NOT_READ };
};

/** Its page says no more than this, so a failure is an answer too. */
export const elandStock = async (url: string): Promise<StockResult> => {
  const itemNo = ELAND_API.id.exec(url)?.[1];
  if (!itemNo) return { error: NOT_READ };
  return read(itemNo).catch(({ message }) => ({ error: message === BLOCKED ? BLOCKED : FETCH_FAILED }));
};
