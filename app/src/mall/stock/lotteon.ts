/** Lotte ON has one map of all options of a product; each product of a bundle has its own. */
import type { OptionRow, StockRow } from '../../../contract/page/product.ts';
import type { Json } from '../page-access.ts';
import type { RawStockRow, StockRead } from '../records.ts';
import { LOTTEON_API } from '../sites/lotteon.ts';
import { apiDone, apiGet, apiPage, careful, lastPart } from '../stock-frame.ts';
import { COLOR_WORD } from '../words.ts';

const OPTIONS = 80;
const MEMBERS = 16;

/** What names an item, in the page's data and in the mall's answers. */
interface Numbers {
  spdNo: string;
  sitmNo: string;
  trNo: string;
  trGrpCd: string;
  lrtrNo: string;
}

const optionsOf = ({ spdNo, sitmNo, ...seller }: Numbers, pdNo: string): Promise<Json> =>
  apiGet(`${LOTTEON_API.options}${spdNo}/${sitmNo}?${new URLSearchParams({ ...seller, pdNo })}`);

const leftOf = (item: Json): number | null => {
  if (item.sitmNoSlStatCd && item.sitmNoSlStatCd !== LOTTEON_API.onSale) return 0;
  return item.stkMgtYn === LOTTEON_API.uncounted ? null : Number(item.stkQty);
};

const namesIn = (lists: Json[]): Map<string, string> =>
  new Map(
    lists.flatMap(({ options = [] }) =>
      options.map(({ value, label }: Json) => [String(value), lastPart(label)]),
    ),
  );

/** The answer's options as sizes: what is no colour in an option's name is its size. */
export const lotteonSizes = (answer: Json): StockRead | null => {
  const { optionMappingInfo: map, optionList = [] } = answer?.data?.optionInfo ?? {};
  if (!map) return null;
  const names = namesIn(optionList);
  const rows: RawStockRow[] = [];
  const optRows: OptionRow[] = [];
  for (const [key, item] of Object.entries<Json>(map).slice(0, OPTIONS)) {
    const whole = names.get(key);
    const parts = whole
      ? [whole]
      : key
          .split(/[_,|]/)
          .map(piece => names.get(piece) ?? '')
          .filter(Boolean);
    if (!parts.length || !item) continue;
    const left = leftOf(item);
    const price = Number(item.fthFprdDvDcPrc ?? item.displayPrc ?? Number.NaN);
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
    optRows.push({ size: size.slice(0, 30), opt, qty, avail: left !== 0 });
  }
  const done = apiDone(rows);
  return done && { ...done, ...(optRows.length && { optRows }) };
};

export const lotteonStock = careful(async url => {
  const id = /\/product\/(?:bundle\/)?((?:PD|LO|LI)\d{5,15})/.exec(url)?.[1];
  if (!id) return null;
  const html = await apiPage(`${LOTTEON_API.page}${id}`);
  const field = (name: string) =>
    new RegExp(`"${name}"\\s*:\\s*"([A-Za-z0-9_]{1,40})"`).exec(html)?.[1] ?? '';
  const numbers: Numbers = {
    spdNo: field('spdNo'),
    sitmNo: field('sitmNo'),
    trNo: field('trNo'),
    trGrpCd: field('trGrpCd'),
    lrtrNo: field('lrtrNo'),
  };
  return numbers.spdNo && numbers.sitmNo ? lotteonSizes(await optionsOf(numbers, id)) : null;
});

// ---- bundles --------------------------------------------------------------------------------------------

export interface BundleMember {
  spd: string;
  name: string;
  sizes: StockRow[];
}

/** One row for each size, whatever else the options say. */
const bySize = (rows: StockRow[]): StockRow[] => {
  const sizes = new Map<string, StockRow>();
  for (const row of rows) {
    const size = row.size.split(' ').at(-1)!;
    const held = sizes.get(size);
    if (!held) sizes.set(size, { ...row, size });
    else if (row.avail) {
      const qty = held.qty === null || row.qty === null ? null : held.qty + row.qty;
      Object.assign(held, { avail: true, qty });
    }
  }
  return [...sizes.values()];
};

/** The products of a bundle page, each with its stock; nothing where one of them can't be read. */
export const lotteonBundleStock = async (url: string): Promise<BundleMember[] | null> => {
  const id = /((?:PD|LO|LI)\d{5,15})/.exec(url)?.[1];
  if (!id) return null;
  try {
    const answer = await apiGet(`${LOTTEON_API.bundle}${id}`);
    const members: BundleMember[] = [];
    for (const member of (answer?.data?.bundleList ?? []).slice(0, MEMBERS)) {
      const { spdNo, sitmNo, pdNm, trNo = '', trGrpCd = '', lrtrNo = '' } = member;
      if (!spdNo || !sitmNo) continue;
      const read = lotteonSizes(await optionsOf({ spdNo, sitmNo, trNo, trGrpCd, lrtrNo }, spdNo));
      members.push({
        spd: String(spdNo),
        name: String(pdNm ?? '').slice(0, 160),
        sizes: bySize(read?.sizes ?? []),
      });
    }
    return members.length ? members : null;
  } catch {
    return null;
  }
};
