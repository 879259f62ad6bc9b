/** ABC-Mart's orders stand on pages for a period; their goods' style codes stand in the pages of the goods. */
import { SITES } from '../../../../contract/sites.ts';
import { inPage } from '../../../core/page-script.ts';
import { read as readFile, write as writeFile } from '../../../core/store.ts';
import { type CollectFailure, collector, DETAIL_GAP_MS, type Run } from '../frame.ts';
import { day, type ErpOrderRow, linesByOrder, orderLine, picture } from '../line-format.ts';
import { readPeriods } from '../listing.ts';
import { findOrders } from '../menu.ts';
import { yearsBack } from '../periods.ts';

/** Dates are written `2026.03.05`; the first and the last are unseen. */
const KEYS = { start: 'fromDate', end: 'toDate', page: 'page' };
/**
 * All are selectors but `day`, which is the source of a RegExp and is matched against the text of
 * the whole order.
 */
const MARKS = {
  list: '#normalOrderPagingArea',
  start: 'input[name="fromDate"]', // unseen
  total: 'input[name="ordersCnt"]',
  order: '.tbl-wrap.tbl-prod',
  no: 'a[name="orderNo"]',
  day: '주문일시\\s*:?\\s*(\\d{4}\\.\\d{2}\\.\\d{2})',
  line: 'tbody tr',
  lineId: '[name="orderPrdtSeq"]', // unseen
  brand: '.prod-brand',
  name: 'a.prod-name',
  option: '.prod-option-value',
  otherOption: '.prod-option', // unseen
  paid: '.prod-cost .value',
  state: '.prod-status',
  picture: '.img-wrap img',
};
const PRODUCT = { url: `${SITES.abcmart.home}product?prdtNo=`, ready: 'a.btn-brand, .prod-name' };
/**
 * Sources of RegExps for the visible text of a product's page; the label and its colon must come
 * before the code.
 */
const CODES = {
  style: '스타일코드\\s*:?\\s*([A-Za-z\\d-]{3,20})',
  colour: '색상코드\\s*:?\\s*([A-Za-z\\d]{1,6})',
};
const YEARS = 3;
/** Its list comes later than others. */
const FILL_MS = 3000;

/** Model numbers by the mall's numbers of its goods; they never change. */
const MODELS = 'abcmart-models.json';
/**
 * Bounds how many product pages one reading opens. Those left over are still unknown next time and
 * get their turn then.
 */
const MAX_MODELS = 20;
const MODEL_MS = 6000;

/** In the page. */
const readList = (marks: typeof MARKS) => {
  const textOf = (within: Element, mark: string) =>
    (within.querySelector(mark)?.textContent ?? '').replace(/\s+/g, ' ').trim();
  // The attribute goes first, even when it is empty; the text counts only where there is no such
  // attribute. That way it serves inputs and links alike.
  const valueIn = (element: Element | null) =>
    element?.getAttribute('value') ?? element?.textContent?.trim() ?? '';
  // Gives a row for each line of goods, and repeats the order's number and day in it. Table rows
  // without a product link are dropped first, which is what the `!` on that link relies on.
  const rows = [...document.querySelectorAll(marks.order)].flatMap(order => {
    const head = (order.textContent ?? '').replace(/\s+/g, ' ');
    return [...order.querySelectorAll(marks.line)]
      .filter(line => line.querySelector(marks.name))
      .map(line => ({
        no: valueIn(order.querySelector(marks.no)),
        id: valueIn(line.querySelector(marks.lineId)),
        product: /prdtNo=(\d+)/.exec(line.querySelector(marks.name)!.getAttribute('href') ?? '')?.[1] ?? '',
        day: new RegExp(marks.day).exec(head)?.[1] ?? '',
        state: textOf(line, marks.state),
        brand: textOf(line, marks.brand),
        name: textOf(line, marks.name),
        option: textOf(line, marks.option),
        otherOption: textOf(line, marks.otherOption),
        paid: textOf(line, marks.paid),
        thumb: line.querySelector<HTMLImageElement>(marks.picture)?.src ?? '',
      }));
  });
  // `hasList` tells a period without orders from a page that isn't the list at all; `read` gives
  // up only on the latter.
  return {
    rows,
    hasList: document.querySelector(marks.list) !== null,
    total: Number(valueIn(document.querySelector(marks.total))) || 0,
    start: document.querySelector<HTMLInputElement>(marks.start)?.value ?? '',
  };
};
type Row = ReturnType<typeof readList>['rows'][number];

/** `250 / 1개` is one piece in 250. */
export const abPick = (row: Row): ErpOrderRow | null => {
  // The pattern ends at `개`, so only the last slash parts off the quantity: `블랙 / 250 / 1개` gives
  // `블랙 / 250` and 1. Without a match both are undefined, and the other option text stands in.
  const [, option, qty] = /^(.*?)\s*\/\s*(\d+)\s*개$/.exec(row.option) ?? [];
  // The product's number takes the place of a missing line id in the key. `read` and `addModels`
  // find a line's product by this same key.
  return orderLine({
    order_no: row.no,
    option_no: `${row.no}-${row.id || row.product}`,
    ordered_at: day(row.day),
    state_text: row.state,
    brand: row.brand,
    goods_name: row.name,
    option: option ?? row.otherOption,
    qty,
    amount: row.paid,
    thumb: picture(row.thumb.split('?')[0]),
  });
};

/**
 * Null until the text holds a style code, so that the caller can ask again while the page still
 * fills. A missing colour is no failure and comes back empty.
 */
const readCodes = ({ style, colour }: typeof CODES) => {
  const text = document.body?.innerText ?? '';
  const found = new RegExp(style).exec(text)?.[1];
  return found ? { style: found, colour: new RegExp(colour).exec(text)?.[1] ?? '' } : null;
};

/** A style code that lacks its colour gets it. */
export const modelOf = ({ style, colour }: { style: string; colour: string }): string =>
  (/\d/.test(colour) && !style.includes('-') ? `${style}-${colour}` : style).toUpperCase();

/** Looks up the model numbers that are not known yet, some in each reading. */
const addModels = async (run: Run, products: Map<string, string>) => {
  const known = new Map(Object.entries(readFile<Record<string, string>>(MODELS, {})));
  // The set keeps goods bought several times from being opened more than once; lines without a
  // product number are left out.
  const wanted = [...new Set(products.values())].filter(no => no && !known.has(no)).slice(0, MAX_MODELS);
  for (const [done, no] of wanted.entries()) {
    const total = wanted.length;
    run.report(0, 0, { phase: 'detail', done, total, pct: Math.round((done / total) * 100) });
    // `done` is the index, so there is no wait before the first page.
    if (done) await run.pause(DETAIL_GAP_MS);
    await run.open(PRODUCT.url + no, PRODUCT.ready);
    // Goods whose code doesn't show in time aren't stored, and so are tried again in a later
    // reading.
    const codes = await run.within(() => run.look(inPage(readCodes, CODES), 1500), MODEL_MS);
    if (codes) known.set(no, modelOf(codes));
  }
  if (wanted.length) writeFile(MODELS, Object.fromEntries(known));
  // Runs even when nothing was looked up, as models stored by earlier readings serve these lines
  // too.
  for (const line of run.lines) {
    const model = known.get(products.get(line.option_no) ?? '');
    if (model) line.model_hint = model;
  }
};

const dotted = (date: string) => date.replaceAll('-', '.');

/**
 * Finds the address of the order list, reads it period by period and page by page, and only then
 * opens the pages of the goods. A failure of the first two steps is handed on and skips the rest.
 */
const read = async (run: Run): Promise<CollectFailure | null> => {
  const list = await findOrders(run);
  if (typeof list !== 'string') return list;
  /** Of the lines, by their keys. */
  const products = new Map<string, string>();
  // The product's number isn't part of an order line. It travels along with the line only as far
  // as `products`, and is split off before the lines are handed over.
  const linesOf = linesByOrder((row: Row) => {
    const line = abPick(row);
    return line && { ...line, product: row.product };
  });

  const failure = await readPeriods(run, yearsBack(YEARS), async (period, page) => {
    // Built anew for each page; `set` replaces the dates and the page number and keeps whatever
    // else the address carries.
    const url = new URL(list);
    const query = {
      [KEYS.start]: dotted(period.start),
      [KEYS.end]: dotted(period.end),
      [KEYS.page]: `${page}`,
    };
    for (const [name, value] of Object.entries(query)) url.searchParams.set(name, value);
    // A password field ends the wait too, so a login page doesn't use up the whole time.
    await run.open(url.href, `${MARKS.list}, input[type=password]`);
    const seen = await run.list(inPage(readList, MARKS), FILL_MS);
    if (!seen?.hasList) return run.nothing();
    // The start date shown by the page is passed on, or the one asked for where none can be read.
    if (!run.takes(period, day(seen.start) || period.start)) return null;
    const lines = linesOf(seen.rows).map(({ product, ...line }) => {
      products.set(line.option_no, product);
      return line;
    });
    return { lines, total: seen.total };
  });
  if (failure) return failure;
  // Has to come after the periods: it leaves the list for other pages and needs `products` filled.
  await addModels(run, products);
  return null;
};

export const collectAbc = collector('abcmart', read);
