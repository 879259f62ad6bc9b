/** How many there are of each size at the mall: of the whole page, or of the one product of it that an item stands for. */
import type { AutoItem, LaneMarks, OptionRow, StockRow } from '../../contract/page.ts';
import { colorBreak, mergeBySize, rowsFromLabeled } from '../mall/index.ts';
import { CM29, isListOnly, recipeOf, srcKey, srcOf } from './malls.ts';
import type { Engine, Stock } from './parts.ts';

/** Shorter numbers stand in too many texts. */
const LEAST_LETTERS = 6;

const plain = (text: string | null | undefined): string =>
  (text ?? '').toUpperCase().replace(/[^A-Z0-9]/g, '');

/** The first of them that names the model. */
export const namingModel = <T extends { name: string }>(
  model: string | null | undefined,
  ones: T[] | undefined,
): T[] => {
  const wanted = plain(model);
  return wanted.length < LEAST_LETTERS ? [] : (ones ?? []).filter(({ name }) => plain(name).includes(wanted));
};

const ofColour = (colour: string, options: OptionRow[]) => options.filter(({ opt }) => opt.includes(colour));

/** Rows that name another model of the page. One number may be the beginning of another. */
const withoutOthers = ({ model_fix, model_no, model_set = [] }: AutoItem, rows: StockRow[]): StockRow[] => {
  const own = plain(model_fix ?? model_no);
  const others = model_set.map(plain).filter(model => model && model !== own);
  return rows.filter(({ size, opt }) => {
    const text = plain(`${size} ${opt ?? ''}`);
    const isPartOfOwn = (other: string) => own.includes(other) && text.includes(own);
    return !others.some(other => text.includes(other) && !isPartOfOwn(other));
  });
};

/** Where an item has a price of its own, what its cheapest size costs more is in it already. */
const beyondOwnPrice = ({ price_fix }: AutoItem, rows: StockRow[]): StockRow[] => {
  const least = price_fix ? Math.min(...rows.map(({ add = 0 }) => add)) : 0;
  if (!least) return rows;
  return rows.map(({ add = 0, ...row }) => ({ ...row, ...(add > least && { add: add - least }) }));
};

export const ownSizes: Stock['own'] = (item, rows = [], options = [], bundle) => {
  const member = item.model_fix ? namingModel(item.model_fix, bundle)[0] : undefined;
  if (member?.sizes.length) return member.sizes;
  if (item.model_color) {
    const named = ofColour(item.model_color, options);
    const wanted = named.length ? named : ofColour(item.model_color, rowsFromLabeled(rows));
    if (wanted.length) return beyondOwnPrice(item, mergeBySize(wanted));
  }
  return item.model_set ? beyondOwnPrice(item, withoutOthers(item, rows)) : rows;
};

/** Says of each size how many there are of its colours. */
const withColours = (
  { model_color }: AutoItem,
  rows: StockRow[],
  options: OptionRow[] | undefined,
): StockRow[] => {
  const counts = model_color ? null : colorBreak(options);
  if (!counts) return rows;
  return rows.map(row => (counts[row.size]?.length ? { ...row, colors: counts[row.size]! } : row));
};

export const makeStock = (engine: Engine): Stock => {
  const { cache, mall: readers } = engine.services;

  /** The user may have looked the product up himself: that keeps the options beside the sizes. */
  const held = (item: AutoItem, kind: 0 | 1): StockRow[] | null => {
    const stock = cache.get<StockRow[] | { sizes: StockRow[]; optRows?: OptionRow[] }>(
      'stock',
      `${srcKey(item)}:${kind}`,
    );
    return !stock || Array.isArray(stock) ? stock : withColours(item, stock.sizes, stock.optRows);
  };
  const known = (item: AutoItem, all: boolean) => held(item, 1) ?? (all ? null : held(item, 0));

  const fromPage = async (item: AutoItem): Promise<StockRow[] | null> => {
    const page = await engine.pages.read(item);
    if (!page) return null;
    const { sizes, optRows, bundleStock } = page.r;
    const rows = withColours(item, ownSizes(item, sizes, optRows, bundleStock), optRows);
    return rows.length ? rows : null;
  };

  const read: Stock['read'] = async (item, probe, all) => {
    const mall = srcOf(item);
    if (isListOnly(mall)) return null;
    const before = probe.length ? null : known(item, all);
    if (before) return before;
    if (recipeOf(mall)) return fromPage(item);

    const marks: LaneMarks = item.ln ?? {};
    marks.s = 0;
    const answer = await engine.pacing.srcStep(mall, async () => {
      const view = await engine.views.at(item);
      if (mall === CM29) return readers.cm29.readStock(view, item.no);
      return readers.musinsaStock.readStock(view, item.no, { probe, probeAll: all });
    });
    if (!('ok' in answer)) return null;
    marks.s = 1;
    if (!answer.sizes.length) return null;
    const rows = withColours(item, answer.sizes, answer.optRows);
    if (!probe.length) cache.put('stock', `${srcKey(item)}:${all ? 1 : 0}`, rows);
    return rows;
  };

  return { read, own: ownSizes };
};
