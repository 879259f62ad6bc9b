/** What the user's suppliers have sent him: price lists, each as its maker writes it. None of them is tidy. */
import { createRequire } from 'node:module';
import { CATALOGUE, type MarketGood } from '../catalogue.ts';
import type { Answer } from '../exchange.ts';
import { seedOf } from '../goods.ts';

type Row = (string | number)[];

const won = (amount: number) => amount.toLocaleString('ko-KR');
const shoes = CATALOGUE.filter(({ kind, model, onlyAt }) => kind === 'shoe' && model && !onlyAt);

/** A supplier's price: now and then it leaves something. */
const priceOf = ({ kream, no }: MarketGood, maker: string) =>
  Math.round((kream * (80 + (seedOf(no + maker) % 42))) / 100_000) * 1_000;

const linesOf = (maker: string, count: number, line: (good: MarketGood, size: string, at: number) => Row) => {
  const goods = shoes.toSorted((one, other) => seedOf(one.no + maker) - seedOf(other.no + maker));
  const all = goods.flatMap(good => good.sizes.map(size => ({ good, size })));
  return all.slice(0, count).map(({ good, size }, at) => line(good, size, at));
};

/** By the file's name. */
const LISTS: Record<string, () => Row[]> = {
  // Two prices, sums between the lines, and whatever a busy clerk types.
  '한강상사 12월 단가표.csv': () => [
    ['번호', '브랜드', '품번', '상품명', '소비자가격', '치수', '재고수량', '공급가(VAT포함)'],
    ...linesOf('hangang', 400, (good, size, at) => {
      const { brand, model, name, listPrice } = good;
      const price = priceOf(good, 'hangang');
      const pieces = 1 + (at % 5);
      return [
        ...[at + 1, brand, at % 61 === 60 ? '' : model, name, won(listPrice)],
        at % 4 ? size : `${size}mm`,
        at % 53 === 52 ? '입고예정' : at % 7 ? pieces : `${pieces}족`,
        at % 47 === 46 ? '문의' : at % 3 ? won(price) : price,
      ];
    }),
  ],
  'EASTLINE stock offer.xlsx': () => [
    ['Article', 'Description', 'Size', 'QTY', 'Unit price KRW', 'Remark'],
    ...linesOf('eastline', 90, (good, size, at) => [
      at % 5 ? good.model : good.model.toLowerCase(),
      good.nameEnglish.toUpperCase(),
      at % 2 ? size : `US${(Number(size) - 180) / 10}`,
      at % 9 ? 2 : '',
      at % 31 === 30 ? 'USD 72' : `₩${won(priceOf(good, 'eastline'))}`,
      at % 12 ? '' : 'box damaged',
    ]),
  ],
  // Nothing but the lines; most of them for all sizes.
  '성수창고.csv': () =>
    shoes
      .slice(20, 60)
      .map((good, at) => [
        good.model,
        at % 4 ? '' : '270',
        at % 3 ? '' : 3,
        `${priceOf(good, 'seongsu') / 10_000}만`,
      ]),
};

const bytesOf = (name: string, rows: Row[]) => {
  const { utils, write } = createRequire(import.meta.url)('@e965/xlsx') as typeof import('@e965/xlsx');
  const sheet = utils.aoa_to_sheet(rows);
  if (name.endsWith('.csv')) return Buffer.from(`\uFEFF${utils.sheet_to_csv(sheet)}`);
  const book = utils.book_new();
  utils.book_append_sheet(book, sheet, 'OFFER');
  return write(book, { type: 'buffer', bookType: 'xlsx' }) as Buffer;
};

export const PRICE_LISTS = Object.keys(LISTS);

/** As a file to keep. */
export const priceList = (name: string): Answer | null => {
  const rows = LISTS[name]?.();
  const headers = { 'Content-Disposition': `attachment; filename*=UTF-8''${encodeURIComponent(name)}` };
  return rows ? { headers, body: bytesOf(name, rows) } : null;
};
