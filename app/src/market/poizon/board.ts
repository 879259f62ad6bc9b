/** What sells on POIZON: the rankings on the portal's board. */
import { isDeepStrictEqual } from 'node:util';
import type { Page } from '../../../../shell/types.ts';
import type { HomePoizon } from '../../../contract/server.ts';
import { sleep, uptime } from '../../core/clock.ts';
import { evalIn, inPage, waitFor } from '../../core/page-script.ts';
import { POIZON_RANK_URL } from '../addresses.ts';
import { isPoizonUrl } from '../choices.ts';
import { checkBlocked, navigate } from '../pages.ts';
import { type Blocked, enqueue } from '../queue.ts';
import { ensureWindow } from '../slots.ts';
import { qtyCell } from './figures.ts';
import { BOARD, BOARD_HEADS, ROW, SEARCH } from './marks.ts';
import { poizonSearchPage } from './search.ts';
import { wonCell } from './skus.ts';
import { type RawRow, type RawTable, readAllTables } from './table.ts';

type Brand = HomePoizon['brands'][number];
type Item = HomePoizon['items'][number] & Pick<HomePoizon['search'][number], 'pv'>;

/** What a board shows. It may have a ranking of brands, of products, or of both. */
export interface Rankings {
  brands: Brand[];
  items: Item[];
}

// ---- from tables to rankings ----------------------------------------------------------------------------

type Column = keyof typeof BOARD_HEADS;
const placeOf = ({ heads }: RawTable, column: Column) =>
  heads.findIndex(head => BOARD_HEADS[column].test(head));

/** The first places may have a medal in place of their number. */
const rankOf = (cell: string | undefined, index: number) => Number(cell) || index + 1;

const brandsIn = (table: RawTable): Brand[] =>
  table.rows.map(({ cells }, index) => ({
    rank: rankOf(cells[placeOf(table, 'rank')], index),
    text: cells[placeOf(table, 'brand')]!,
    spus: qtyCell(cells[placeOf(table, 'bids')] ?? null).n,
  }));

/** In one piece, with a digit: no name of a product is like that. */
const MODEL = /^(?=.*\d)[A-Z0-9][A-Z0-9\-_/.]{2,39}$/i;

const productIn = ({ record, thumb }: RawRow, cell: string) => {
  const lines = cell.split('\n').map(line => line.trim());
  const labelled = lines.find(line => ROW.model.test(line));
  const number = labelled ?? lines.find(line => MODEL.test(line));
  const model = (labelled && ROW.model.exec(labelled)?.[1]) || number || '';
  return {
    model: String(record.model ?? model).trim(),
    name: String(record.name ?? lines.find(line => line && line !== number) ?? ''),
    img: String(record.thumb ?? thumb),
  };
};

const itemsIn = (table: RawTable): Item[] =>
  table.rows.map((row, index) => {
    const cell = (column: Column) => row.cells[placeOf(table, column)] ?? null;
    return {
      rank: rankOf(cell('rank') ?? '', index),
      ...productIn(row, cell('product')!),
      pv: qtyCell(cell('searches')).n,
      avg: wonCell(cell('avg')),
      min: wonCell(cell('min')),
    };
  });

/** A ranking of products may name their brands in a column of its own. */
export const rankingsIn = (tables: RawTable[]): Rankings => {
  const products = tables.find(table => placeOf(table, 'product') >= 0);
  const brands = tables.find(table => table !== products && placeOf(table, 'brand') >= 0);
  return { brands: brands ? brandsIn(brands) : [], items: products ? itemsIn(products) : [] };
};

// ---- in the page ----------------------------------------------------------------------------------------

interface About {
  /** The portal wants a login instead. */
  login: boolean;
  /** What the rankings are of, in the page's own words. */
  period: string;
}

const readAbout = ({ choices, chosen, period }: typeof BOARD, login: string): About => {
  const shown = (element: Element) => element.checkVisibility({ visibilityProperty: true });
  const periods = [...document.querySelectorAll<HTMLElement>(choices)].filter(
    choice => shown(choice) && new RegExp(period).test(choice.innerText.trim()),
  );
  const own = periods.find(choice => choice.matches(chosen) || choice.querySelector(chosen));
  const only = periods.length === 1 ? periods[0] : undefined;
  return {
    login: [...document.querySelectorAll(login)].some(shown),
    period: (own ?? only)?.innerText.trim() ?? '',
  };
};
const POIZON_HOME = inPage(readAbout, BOARD, SEARCH.login);

/** Says whether there was a ranking of searches to turn to. */
const turnToSearches = ({ choices, searched }: typeof BOARD) => {
  const tab = [...document.querySelectorAll<HTMLElement>(choices)].find(
    choice => choice.checkVisibility() && new RegExp(searched, 'i').test(choice.innerText),
  );
  tab?.click();
  return Boolean(tab);
};
const POIZON_SEARCH_TAB = inPage(turnToSearches, BOARD);

const POIZON_MENU = inPage(
  (path: string) => document.querySelector<HTMLAnchorElement>(`a[href*="${path}"]`)?.href,
  BOARD.path,
);

// ---- reading it -----------------------------------------------------------------------------------------

export type BoardRead =
  | ({ ok: true; ms: number } & Omit<HomePoizon, 'at'>)
  | Blocked
  /** `empty`: the board is there, and no ranking on it can be read. */
  | { error: 'blocked' | 'load' | 'not_logged_in' | 'empty' };
type Failure = Extract<BoardRead, { error: string }>;

const OPEN_MS = 30_000;
const MENU_MS = 3000;
const READ_MS = 5000;
const BOARD_MS = 15_000;
const BOARD_POLL_MS = 300;
const SETTLE_MS = 1200;
const SETTLE_READS = 5;
const TAB_MS = 12_000;
const TAB_POLL_MS = 400;

/** The menu of the portal leads there. */
const addressOf = async (page: Page): Promise<string | Failure> => {
  let linked = await evalIn(page, POIZON_MENU);
  if (!linked) {
    const { error } = await poizonSearchPage(page, { steps: [] });
    if (error) return { error: error === 'fail' ? 'load' : error };
    linked = await waitFor(page, POIZON_MENU, MENU_MS);
  }
  return isPoizonUrl(linked) ? linked : POIZON_RANK_URL;
};

const open = async (page: Page): Promise<Failure | null> => {
  const address = await addressOf(page);
  if (typeof address !== 'string') return address;
  if (!(await navigate(page, address, OPEN_MS))) return { error: 'load' };
  return (await checkBlocked('poizon', page)) ? { error: 'blocked' } : null;
};

type Board = About & Rankings;

const readBoard = async (page: Page): Promise<Board | null> => {
  const [about, tables] = await Promise.all([
    evalIn(page, POIZON_HOME, READ_MS),
    readAllTables(page, READ_MS),
  ]);
  const board = about && { ...about, ...rankingsIn(tables ?? []) };
  return board && (board.login || board.brands.length || board.items.length) ? board : null;
};

/** The first board of this kind that the page shows in time. */
const waitForBoard = async (page: Page, ms: number, pollMs: number, isWanted = (_: Board) => true) => {
  const end = uptime() + ms;
  while (page.alive && uptime() < end) {
    const board = await readBoard(page);
    if (board && isWanted(board)) return board;
    await sleep(pollMs);
  }
  return null;
};

/** The board fills up step by step. */
const settled = async (page: Page, first: Board): Promise<Board> => {
  let board = first;
  for (let reads = 0; reads < SETTLE_READS && !board.login; reads++) {
    await sleep(SETTLE_MS);
    const next = await readBoard(page);
    if (isDeepStrictEqual(next?.items, board.items)) break;
    if (next?.items.length) board = next;
  }
  return board;
};

/** The products that are searched most, where the board has such a ranking. */
const readSearches = async (page: Page, { items }: Board): Promise<HomePoizon['search']> => {
  if (!(await evalIn(page, POIZON_SEARCH_TAB, READ_MS))) return [];
  // The last ranking stands there until the next one has come.
  const isNext = (board: Board) => board.items.length > 0 && !isDeepStrictEqual(board.items, items);
  const searched = await waitForBoard(page, TAB_MS, TAB_POLL_MS, isNext);
  return searched?.items.map(({ min, ...item }) => item) ?? [];
};

const readHome = async (page: Page): Promise<BoardRead> => {
  const started = uptime();
  const failure = await open(page);
  if (failure) return failure;
  const first = await waitForBoard(page, BOARD_MS, BOARD_POLL_MS);
  if (!first) return { error: page.url.includes(BOARD.path) ? 'empty' : 'not_logged_in' };
  const board = await settled(page, first);
  if (board.login) return { error: 'not_logged_in' };
  const search = board.brands.length ? [] : await readSearches(page, board);
  const items = board.items.map(({ pv, ...item }) => item);
  return { ok: true, period: board.period, brands: board.brands, items, search, ms: uptime() - started };
};

export const homePoizon = (): Promise<BoardRead> =>
  enqueue('poizon', () => readHome(ensureWindow('poizon')), { urgent: true });
