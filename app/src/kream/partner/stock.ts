/** The user's goods in KREAM's storage that wait for a price at the partner centre. */
import { isRecord } from '../../../contract/page/convert.ts';
import { FLAWED, STOCK, STOCK_CALL, STOCK_OPTION, STOCK_PAGE } from '../marks/partner-centre.ts';
import { inCentre, type Json, visit } from './centre.ts';
import { count, isRefused, listIn, pick, picture, price, type Refused, text } from './fields.ts';

const MOST_GOODS = 300;
const MOST_SIZES = 60;
const NOT_READ = '판매자센터 판매대기 목록을 읽지 못했어요.';

/**
 * An item without a list of options is treated as its own single option, so `rowsOf` then reads
 * size and quantity from the item itself.
 */
const optionsOf = (item: Json): Json[] => {
  const options = pick(item, STOCK.options);
  return Array.isArray(options) ? options.slice(0, MOST_SIZES) : [item];
};

/**
 * Gives one row per option, each with a copy of the product's fields: an item with three sizes
 * becomes three rows.
 */
const rowsOf = (item: Json) => {
  const about = {
    pid: text(item, STOCK.pid, 20),
    name: text(item, STOCK.name, 200),
    model: text(item, STOCK.model, 40),
    brand: text(item, STOCK.brand, 60),
    thumb: picture(item, STOCK.thumb),
    category: text(item, STOCK.category, 30),
    q95: pick(item, STOCK.quality) === FLAWED,
  };
  return optionsOf(item).map(option => {
    // Prices come from the option if it has a market of its own, otherwise from the item that all
    // its options share.
    const market = option?.market ? option : item;
    const size = text(option, STOCK_OPTION.size, 40);
    return {
      ...about,
      size,
      sizeShow: text(option, STOCK_OPTION.sizeShow, 40) || size,
      qty: count(option, STOCK_OPTION.qty),
      normal: price(market, STOCK_OPTION.normal),
      fast: price(market, STOCK_OPTION.fast),
      f95: price(market, STOCK_OPTION.f95),
      bid: price(market, STOCK_OPTION.bid),
    };
  });
};
export type WaitingStock = ReturnType<typeof rowsOf>[number];

export interface WaitingStocks {
  ok: true;
  rows: WaitingStock[];
  /** As the centre sums them up. */
  counts: unknown;
  total: number;
}

/**
 * Gives field names only, and none for a value that isn't a record.
 */
const keysOf = (value: Json, most: number) => (isRecord(value) ? Object.keys(value).slice(0, most) : []);

/** What a piece is made of, without what stands there. */
const shapeOf = (item: Json) =>
  Object.fromEntries(
    keysOf(item, 40).map(key => {
      const value = item[key];
      // A list is logged as its length and the field names of its first entry: `[{ a: 1 }, { a: 2
      // }]` becomes `[2, 'a']`. Plain values below leave only their type.
      if (Array.isArray(value)) return [key, [value.length, ...keysOf(value[0], 25)]];
      return [key, isRecord(value) ? keysOf(value, 25) : typeof value];
    }),
  );

export const waitList = () =>
  inCentre(async (win): Promise<WaitingStocks | Refused> => {
    const answer = await visit(win, STOCK_PAGE, STOCK_CALL);
    const items = listIn(answer, 'items', NOT_READ);
    if (isRefused(items)) return items;
    // One item is enough to show the form of the answer, so only the first is logged.
    if (items.length) console.log('[kpartner] 판매대기', JSON.stringify(shapeOf(items[0])));
    const { body } = answer as { body: Json };
    // The limit counts items before they are split by size, so there can be more rows than
    // `MOST_GOODS`. Rows without a product number are dropped afterwards.
    const rows = items.slice(0, MOST_GOODS).flatMap(rowsOf);
    return {
      ok: true,
      rows: rows.filter(({ pid }) => pid),
      counts: body.status_count ?? null,
      total: count(body, ['total']) ?? rows.length,
    };
  });
