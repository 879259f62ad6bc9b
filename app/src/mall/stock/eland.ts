/** E-Land mall tells its options level by level, and what is left of each option by itself. */
import { sleep } from '../../core/clock.ts';
import { fetchHtml, getJson, isRefusal, type Json } from '../page-access.ts';
import { optionRowsOf, sizesFromRows } from '../product-reader/stock-rows.ts';
import { BLOCKED, FETCH_FAILED, NOT_READ, type RawStockRow, type StockResult } from '../records.ts';
import { ELAND_API } from '../sites/elandmall.ts';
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

/** What the page says of the product, as the mall's interfaces want to hear it. */
const productIn = (html: string, itemNo: string) => {
  const field = (re: RegExp) => re.exec(html)?.[1] ?? '';
  const lowerVendNo = field(/"lowerVendNo"\s*:\s*"([A-Za-z0-9]{1,20})"/);
  const itemTcode = field(/"itemTcode"\s*:\s*"(\d{1,4})"/) || '10';
  const levels = html.match(/"itemOptionTypeInputNo"\s*:\s*"\d"/g)?.length ?? 0;
  return lowerVendNo && levels <= 2 ? { itemNo, lowerVendNo, itemTcode, levels } : null;
};
type Product = NonNullable<ReturnType<typeof productIn>>;

const optionsOf = async ({ levels: _, ...product }: Product, first = ''): Promise<Json[]> => {
  const { itemOption } = await ask(ELAND_API.options, {
    ...product,
    ...(first && { [ELAND_API.chosen]: first }),
  });
  const own = (Array.isArray(itemOption) ? itemOption : []).filter(
    ({ itemOptionNo, itemOptionName, lowerVendNo = product.lowerVendNo }) =>
      /^\d{1,20}$/.test(itemOptionNo) &&
      lowerVendNo === product.lowerVendNo &&
      !ELAND_API.display.test(itemOptionName),
  );
  return own.slice(0, 60);
};

const candidate = (option: Json, first: string[] = [], colour = ''): Candidate => ({
  chosen: [...first, String(option.itemOptionNo)],
  name: String(option.itemOptionName ?? '').trim(),
  colour,
  isGone: option.soldoutYn === 'Y',
  price: Number(option.sellPrice ?? Number.NaN),
});

const candidatesOf = async (product: Product): Promise<Candidate[]> => {
  const firsts = await optionsOf(product);
  if (product.levels < 2) return firsts.slice(0, MOST.sizes).map(option => candidate(option));
  const kind = firsts.some(({ itemOptionName }) => COLOR_WORD.test(itemOptionName)) ? 'colours' : 'sizes';
  const all: Candidate[] = [];
  for (const { itemOptionNo, itemOptionName } of firsts.slice(0, FIRST_LEVEL[kind])) {
    const colour = kind === 'colours' ? String(itemOptionName).trim() : '';
    const options = await optionsOf(product, String(itemOptionNo));
    all.push(...options.map(option => candidate(option, [String(itemOptionNo)], colour)));
  }
  return all.slice(0, MOST[kind]);
};

const leftOf = async ({ itemNo, lowerVendNo }: Product, { chosen }: Candidate): Promise<number> => {
  const data = await ask(ELAND_API.stock, { itemNo, lowerVendNo, [ELAND_API.chosen]: chosen.join() });
  return Number(data[ELAND_API.left] ?? Number.NaN);
};

const read = async (itemNo: string): Promise<StockResult> => {
  const { status, text } = await fetchHtml(null, ELAND_API.page.replace('{id}', itemNo));
  if (isRefusal(status)) return { error: BLOCKED };
  const product = text ? productIn(text, itemNo) : null;
  if (!product) return { error: FETCH_FAILED };

  const rows: RawStockRow[] = [];
  for (const option of await candidatesOf(product)) {
    const { name, colour, isGone, price } = option;
    if (!name || (!colour && rows.some(([known]) => known === name))) continue;
    const opt = colour && `${colour}/${name}`.slice(0, 60);
    rows.push([name, isGone ? 0 : await leftOf(product, option), isGone ? null : price, opt]);
  }
  const counted = rows.filter(([, left]) => Number.isFinite(left));
  const sizes = sizesFromRows(counted);
  const optRows = optionRowsOf(counted).map(row => ({ ...row, size: row.size.slice(0, 30) }));
  return sizes.length ? { ok: true, sizes, ...(optRows.length && { optRows }) } : { error: NOT_READ };
};

/** Its page says no more than this, so a failure is an answer too. */
export const elandStock = async (url: string): Promise<StockResult> => {
  const itemNo = /[?&]itemNo=(\d{1,20})/.exec(url)?.[1];
  if (!itemNo) return { error: NOT_READ };
  return read(itemNo).catch(({ message }) => ({ error: message === BLOCKED ? BLOCKED : FETCH_FAILED }));
};
