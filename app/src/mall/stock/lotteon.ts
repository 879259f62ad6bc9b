/** Lotte ON has one map of all options of a product; each product of a bundle has its own. */
import type { OptionRow, StockRow } from '../../../contract/page/product.ts';
import { mergeRows } from '../colours.ts';
import { finishPx, pricesIn } from '../option-price.ts';
import type { Json } from '../page-access.ts';
import type { RawStockRow, StockRead } from '../records.ts';
import { LOTTEON_API } from '../sites/lotteon.ts';
import { apiDone, apiGet, apiPage, careful, lastPart, listIn, named } from '../stock-frame.ts';
import { COLOR_WORD } from '../words.ts';

const OPTIONS = 80;
const MEMBERS = 16;

type Numbers = Record<keyof typeof LOTTEON_API.item, string>;

const optionsOf = ({ product, no, ...seller }: Numbers, id: string): Promise<Json> => {
  const { item, options, whole } = LOTTEON_API;
  const query = new URLSearchParams({ [whole]: id });
  for (const [name, value] of Object.entries(seller)) query.set(item[name as keyof typeof seller], value);
  return apiGet(`${options}${product}/${no}?${query}`);
};

type Option = Record<keyof typeof LOTTEON_API.option, Json>;

const leftOf = ({ state, counted, left }: Option): number | null => {
  if (state && state !== LOTTEON_API.onSale) return 0;
  return counted === LOTTEON_API.uncounted ? null : Number(left);
};

const namesIn = (answer: Json): Map<string, string> =>
  new Map(
    listIn(answer, LOTTEON_API.choices)
      .flatMap(choice => listIn(choice, LOTTEON_API.values))
      .map(entry => {
        const { code, name } = named(entry, LOTTEON_API.value);
        return [String(code), lastPart(name)];
      }),
  );

/** The answer's options as sizes: what is no colour in an option's name is its size. */
export const lotteonSizes = (answer: Json): StockRead | null => {
  const { map } = named(answer, { map: LOTTEON_API.map });
  if (!map) return null;
  const names = namesIn(answer);
  const rows: RawStockRow[] = [];
  const optRows: OptionRow[] = [];
  for (const [key, entry] of Object.entries<Json>(map).slice(0, OPTIONS)) {
    const whole = names.get(key);
    const parts = whole
      ? [whole]
      : key
          .split(/[_,|]/)
          .map(piece => names.get(piece) ?? '')
          .filter(Boolean);
    if (!parts.length || !entry) continue;
    const option = named(entry, LOTTEON_API.option);
    const left = leftOf(option);
    const price = Number(option.price ?? option.otherPrice ?? Number.NaN);
    const colours = parts.filter(part => COLOR_WORD.test(part));
    const others = parts.filter(part => !COLOR_WORD.test(part));
    if (!colours.length || !others.length) {
      rows.push([parts.join(' '), left, price]);
      continue;
    }
    const size = others.join(' ');
    const opt = [...colours, ...others].join('/').slice(0, 60);
    rows.push([size, left, price, opt]);
    const qty = Number.isFinite(left) ? left : null;
    optRows.push({ size: size.slice(0, 30), opt, qty, avail: left !== 0, px: price });
  }
  const done = apiDone(rows);
  return done && { ...done, ...(optRows.length && { optRows: finishPx(optRows, pricesIn(rows)) }) };
};

export const lotteonStock = careful(async url => {
  const id = LOTTEON_API.id.exec(url)?.[1];
  if (!id) return null;
  const html = await apiPage(`${LOTTEON_API.page}${id}`);
  const numbers = Object.fromEntries(
    Object.entries(LOTTEON_API.item).map(([own, name]) => [
      own,
      new RegExp(`"${name}"\\s*:\\s*"([A-Za-z0-9_]{1,40})"`).exec(html)?.[1] ?? '',
    ]),
  ) as Numbers;
  return numbers.product && numbers.no ? lotteonSizes(await optionsOf(numbers, id)) : null;
});

// ---- bundles --------------------------------------------------------------------------------------------

export interface BundleMember {
  spd: string;
  name: string;
  sizes: StockRow[];
}

/** One row for each size, whatever else the options say. */
const bySize = (rows: StockRow[]) => mergeRows(rows, ({ size }) => size.split(' ').at(-1)!);

/** The products of a bundle page, each with its stock; nothing where one of them can't be read. */
export const lotteonBundleStock = async (url: string): Promise<BundleMember[] | null> => {
  const id = /((?:PD|LO|LI)\d{5,15})/.exec(url)?.[1];
  if (!id) return null;
  try {
    const answer = await apiGet(`${LOTTEON_API.bundle}${id}`);
    const members: BundleMember[] = [];
    for (const entry of listIn(answer, LOTTEON_API.members).slice(0, MEMBERS)) {
      const { seller = '', sellerGroup = '', lowerSeller = '', ...member } = named(entry, LOTTEON_API.item);
      const { name } = named(entry, { name: LOTTEON_API.memberName });
      if (!member.product || !member.no) continue;
      const numbers = { ...member, seller, sellerGroup, lowerSeller };
      const read = lotteonSizes(await optionsOf(numbers, member.product));
      members.push({
        spd: String(member.product),
        name: String(name ?? '').slice(0, 160),
        sizes: bySize(read?.sizes ?? []),
      });
    }
    return members.length ? members : null;
  } catch {
    return null;
  }
};
