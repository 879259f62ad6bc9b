/** What a KREAM product was sold for in the last month: the sheet of trades behind its page. */
import type { Page } from '../../../../shell/types.ts';
import { now, sleep, uptime } from '../../core/clock.ts';
import { amongScripts, evalIn, inPage, waitFor } from '../../core/page-script.ts';
import { checkBlocked } from '../pages.ts';
import { type Blocked, enqueue } from '../queue.ts';
import { setDiag } from '../records.ts';
import { ensureWindow } from '../slots.ts';
import { HISTORY, STORE } from './marks.ts';
import { productAt } from './store.ts';
import { textsIn, tradesAmong } from './trade-rows.ts';
import { kreamTradesJs, leavePage, openProduct } from './trades.ts';

export interface HistoryRow {
  size: string;
  price: number;
  /** As KREAM shows it: `3시간 전`, `26/03/02`. */
  when: string;
  /** It came by fast delivery. */
  fast: boolean;
}
/** The latest trade of a size. */
export type SizeLast = HistoryRow;

export interface HistoryOptions {
  urgent?: boolean;
  low?: boolean;
  /** How many times more rows are asked for. */
  maxLoads?: number;
  /** Also reads the last trade of each size that is not among the rows, for so long. */
  perSize?: boolean;
  budgetMs?: number;
  isStale?: () => boolean;
  /** Hears of the trades before the slow reading by size. */
  onRows?: (rows: HistoryRow[], ended: boolean) => void;
}

export type History =
  | {
      ok: true;
      /** Newest first. */
      rows: HistoryRow[];
      /** There are no older trades. */
      ended: boolean;
      loads: number;
      ms: number;
      last?: SizeLast[];
    }
  | { error: 'noread' | 'fail' | 'nohistory' | 'norows' }
  | Blocked;

// ---- in the page ----------------------------------------------------------------------------------------

/** In the page: what lies over it, and the sheet of trades among it. */
const seeSheet = (texts: typeof textsIn, tradesOf: typeof tradesAmong, marks: typeof HISTORY) => {
  const layers = [...document.querySelectorAll<HTMLElement>('body *')].filter(
    element => getComputedStyle(element).position === 'fixed' && element.checkVisibility(),
  );
  const sheet = layers.find(({ innerText }) => innerText.includes(marks.title));
  if (!sheet) return;

  const saying = (pattern: string, within: HTMLElement, or?: string) =>
    texts(within).flatMap(({ text, element }) =>
      (text === or || new RegExp(pattern).test(text)) && element.checkVisibility() ? [element] : [],
    );
  const says = (pattern: string) => saying(pattern, sheet).length > 0;
  const press = (pattern: string, or?: string) => {
    const [part] = saying(pattern, sheet, or);
    part?.click();
    return Boolean(part);
  };
  /** The entries beside one for all sizes: they are all of a kind. */
  const entriesBeside = (part: Element) => {
    let entry = part;
    while (entry.parentElement?.children.length === 1) entry = entry.parentElement;
    const entries = [...(entry.parentElement?.children ?? [])] as HTMLElement[];
    const alike = entries.every(
      ({ tagName, innerText }) => tagName === entry.tagName && /[\p{L}\p{N}]/u.test(innerText),
    );
    return alike ? entries : [];
  };
  const sizes = () => {
    const lists = layers.flatMap(layer => saying(marks.allSizes, layer)).map(entriesBeside);
    const [longest = []] = lists.sort((a, b) => b.length - a.length);
    return longest.map(entry => ({ size: texts(entry)[0]!.text, entry }));
  };
  const rows = () =>
    tradesOf(texts(sheet), marks).map(({ date, ...row }): HistoryRow => ({ ...row, when: date }));
  return { sheet, rows, sizes, says, press };
};
type Sheet = NonNullable<ReturnType<typeof seeSheet>>;

/** Gives nothing while no sheet is open. */
const inSheet = <Args extends unknown[], T>(
  run: (sheet: Sheet, ...args: Args) => T | Promise<T>,
  ...args: Args
) =>
  inPage(
    (
      see: typeof seeSheet,
      texts: typeof textsIn,
      trades: typeof tradesAmong,
      marks: typeof HISTORY,
      then: typeof run,
      ...more: Args
    ) => {
      const sheet = see(texts, trades, marks);
      return sheet && then(sheet, ...more);
    },
    seeSheet,
    textsIn,
    tradesAmong,
    HISTORY,
    run,
    ...args,
  );

/** Before the page's scripts have taken over, its button does nothing. */
const OPEN_SHEET = amongScripts(
  (texts: typeof textsIn, app: string, button: string) => {
    const works = document.readyState === 'complete' || '__vue_app__' in (document.querySelector(app) ?? {});
    const more = texts(document.body).find(
      ({ text, element }) => new RegExp(button).test(text) && element.checkVisibility(),
    );
    if (works) more?.element.click();
    return works && Boolean(more);
  },
  textsIn,
  STORE.app,
  HISTORY.open,
);

const rowsBeyond = (count: number) =>
  inSheet((sheet, count) => {
    const rows = sheet.rows();
    return rows.length > count ? rows : undefined;
  }, count);

const IS_EMPTY = inSheet(({ says }, price) => !says(price), HISTORY.price);

/** Lists load more when they are scrolled to their end: those at the end already need a push. */
const LOAD_MORE = inSheet(async ({ sheet, press }, button) => {
  const lists = [sheet, ...sheet.querySelectorAll('*')].filter(
    list => list.scrollHeight > list.clientHeight && /auto|scroll/.test(getComputedStyle(list).overflowY),
  );
  for (const list of lists) list.scrollTop -= list.clientHeight;
  await new Promise(done => setTimeout(done, 50));
  for (const list of lists) list.scrollTop = list.scrollHeight;
  press(button);
}, HISTORY.more);

/** The filter's button shows the size that is chosen. */
const openSizes = (chosen: string) =>
  inSheet(({ press }, all, chosen) => press(all, chosen), HISTORY.allSizes, chosen);
const SIZES = inSheet(({ sizes }) => {
  const list = sizes().map(({ size }) => size);
  return list.length ? list : undefined;
});
const pickSize = (wanted: string) =>
  inSheet(({ sizes }, wanted) => {
    const found = sizes().find(({ size }) => size === wanted);
    found?.entry.click();
    return Boolean(found);
  }, wanted);
const lastOf = (size: string) =>
  inSheet(({ rows }, wanted) => {
    const [last, ...others] = rows();
    return [last, ...others].every(row => row?.size === wanted) ? last : undefined;
  }, size);

// ---- reading --------------------------------------------------------------------------------------------

const DAY = 86_400_000;
const DATE = /^(\d{2}|\d{4})[./-](\d{1,2})[./-](\d{1,2})$/;

/** The oldest row is more than a month old. */
export const reached30 = (rows: Pick<HistoryRow, 'when'>[]) => {
  const [, year, month, day] = DATE.exec(rows.at(-1)?.when ?? '') ?? [];
  if (!year) return false;
  const midnight = new Date(Number(year.padStart(4, '20')), Number(month) - 1, Number(day));
  return now() - midnight.getTime() > 31 * DAY;
};

const firstRows = async (page: Page) => {
  const rows = await waitFor(page, rowsBeyond(0), 5000, 250);
  if (rows) return rows;
  await evalIn(page, OPEN_SHEET, 3000);
  return waitFor(page, rowsBeyond(0), 6000, 250);
};

const moreRows = async (page: Page, count: number) => {
  for (const patience of [3500, 2500]) {
    await evalIn(page, LOAD_MORE, 3000);
    const rows = await waitFor(page, rowsBeyond(count), patience, 250);
    if (rows) return rows;
  }
  return;
};

const readSizeLast = async (page: Page, seen: Set<string>, budgetMs: number): Promise<SizeLast[]> => {
  const end = uptime() + budgetMs;
  const last: SizeLast[] = [];
  if (!(await evalIn(page, openSizes(''), 3000))) return last;
  const list = await waitFor(page, SIZES, 2500, 150);
  const all = list?.find(size => new RegExp(HISTORY.allSizes).test(size));
  if (!list || !all) return last;

  let chosen = all;
  let open = true;
  const reopen = async (ms: number) => {
    await evalIn(page, openSizes(chosen), 3000);
    open = Boolean(await waitFor(page, SIZES, ms, 120));
    return open;
  };
  for (const size of list) {
    if (size === all || seen.has(size)) continue;
    if (uptime() >= end || !(open || (await reopen(2000)))) break;
    if (!(await evalIn(page, pickSize(size), 2000))) continue;
    chosen = size;
    open = false;
    const row = await waitFor(page, lastOf(size), 1400, 120);
    if (row) last.push(row);
  }
  const restored = (open || (await reopen(1500))) && (await evalIn(page, pickSize(all), 2000));
  if (!restored) leavePage();
  return last;
};

const PER_PAGE = 50;
const LABEL = 'kream-history';

const readSheet = async (page: Page, options: HistoryOptions): Promise<History> => {
  const { maxLoads = 8, perSize, budgetMs = 15_000, isStale, onRows } = options;
  const started = uptime();
  let rows = await firstRows(page);
  if (!rows) {
    // Where the page itself lists trades, an empty sheet has only failed to load.
    const onPage = await evalIn(page, kreamTradesJs(true), 3000);
    if (onPage?.rows.length || !(await evalIn(page, IS_EMPTY, 3000))) return { error: 'norows' };
    onRows?.([], true);
    return { ok: true, rows: [], ended: true, loads: 0, ms: uptime() - started };
  }
  let loads = 0;
  let ended = false;
  while (loads < maxLoads && !reached30(rows) && !isStale?.()) {
    await sleep(600);
    const more = await moreRows(page, rows.length);
    if (!more) {
      // After a full page the next one may just have failed to come.
      ended = rows.length % PER_PAGE !== 0;
      break;
    }
    rows = more;
    loads += 1;
  }
  const reason = await checkBlocked('ktrade', page);
  if (reason) return { error: 'blocked', reason };
  onRows?.(rows, ended);
  const seen = new Set(rows.map(({ size }) => size));
  const last = perSize && !isStale?.() ? await readSizeLast(page, seen, budgetMs) : undefined;
  return { ok: true, rows, ended, loads, ms: uptime() - started, ...(last && { last }) };
};

const readHistory = async (page: Page, url: string, options: HistoryOptions): Promise<History> => {
  const refused = await openProduct(page, url, true);
  if (refused) return refused;
  const lacks = (error: 'nohistory' | 'norows') =>
    setDiag(LABEL, { error, path: URL.parse(page.url)?.pathname });
  if (!(await waitFor(page, OPEN_SHEET, 10_000))) {
    lacks('nohistory');
    return { error: 'nohistory' };
  }
  const history = await readSheet(page, options);
  await page.press(HISTORY.closeKey).catch(() => {});
  if ('ok' in history) {
    const { rows, last, ok, ...more } = history;
    setDiag(LABEL, { ...more, n: rows.length, last: last?.length ?? null });
  } else if (history.error === 'norows') lacks(history.error);
  return history;
};

/** Reaches back a month, or as far as `maxLoads` allows. */
export const kreamHistory = async (url: string, options: HistoryOptions = {}): Promise<History> => {
  if (!productAt(url)) return { error: 'noread' };
  const { urgent = true, low = false } = options;
  const read = () => readHistory(ensureWindow('ktrade'), url, options);
  return enqueue('ktrade', read, { urgent, low, label: LABEL });
};
