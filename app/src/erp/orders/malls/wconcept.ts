/** W Concept's list of orders takes its period and page in the page; what was paid stands in each order. */
import { inPage } from '../../../core/page-script.ts';
import { type CollectFailure, collector, type Run } from '../frame.ts';
import { day, digits, type ErpOrderRow, linesByOrder, orderLine } from '../line-format.ts';
import { readPeriods } from '../listing.ts';
import { paidOnPage } from '../paid.ts';
import { yearsBack } from '../periods.ts';
import { openDrawn, setPeriodPage } from '../redrawn.ts';

/**
 * Reads the list period by period and then looks up what was paid on the pages of the orders. One
 * script, readList, serves for the list as it opens and for every period and page that
 * setPeriodPage brings up; wcPick turns its rows into order lines. The details have to come last,
 * because paidOnPage weighs the sum against the lines that the run already holds for that order.
 */
const LIST_URL = 'https://www.wconcept.co.kr/MyPage/MyOrderList';
const VIEW_URL = 'https://www.wconcept.co.kr/MyPage/MyOrderDetailView?orderno=';

/** How the period is chosen is unseen. */
const SEARCH = {
  list: '#orderListArea',
  start: '#sdate',
  end: '#edate',
  page: '#pageIndex',
  search: '#btnOrderSearch',
};
const MARKS = {
  list: '#orderListArea',
  table: 'table.tbl_order_list',
  head: '주문번호\\s*([\\w-]+)\\s*주문일\\s*([\\d.]+)',
  brand: 'p.brand', // unseen
  name: 'p.product_name',
  option: 'p.option',
  state: '[name=statusname]',
  qty: 'td.qty', // unseen
  price: 'td.price', // unseen
  total: '#orderTotalCount', // unseen
};
const YEARS = 3;

/** In the page: an order is a table under its heading. */
const readList = (marks: typeof MARKS) => {
  // A missing element reads as an empty text, so one absent field doesn't cost the whole row.
  const textOf = (element: Element | null | undefined) =>
    (element?.textContent ?? '').replace(/\s+/g, ' ').trim();
  const rows = [...document.querySelectorAll(marks.table)].flatMap(table => {
    // The caption is tried only where the element before the table has no text. If the heading
    // doesn't match, number and date are empty for all rows of that table.
    const [, no = '', date = ''] =
      new RegExp(marks.head).exec(
        textOf(table.previousElementSibling) || textOf(table.querySelector('caption')),
      ) ?? [];
    // Rows without a product name are dropped before `at` is counted, so it numbers the goods of
    // an order from 0, whatever other rows stand between them.
    return [...table.querySelectorAll<HTMLElement>('tbody tr')]
      .filter(line => line.querySelector(marks.name))
      .map((line, at) => ({
        no,
        date,
        at,
        id: line.dataset.itemcd ?? /\/Product\/(\d+)/i.exec(line.innerHTML)?.[1] ?? '',
        brand: textOf(line.querySelector(marks.brand)),
        name: textOf(line.querySelector(marks.name)),
        option: textOf(line.querySelector(marks.option)),
        state: textOf(line.querySelector(marks.state)),
        qty: textOf(line.querySelector(marks.qty)),
        price: textOf(line.querySelector(marks.price)),
        thumb: line.querySelector('img')?.getAttribute('src') ?? '',
      }));
  });
  // `hasList` tells a list without orders from a page that is something else. A password field
  // counts as a login too, whatever the address, and a total that can't be found is 0.
  return {
    rows,
    hasList: document.querySelector(marks.list) !== null,
    isLogin: /\/login/i.test(location.pathname) || document.querySelector('input[type=password]') !== null,
    total: Number(textOf(document.querySelector(marks.total)).replace(/\D/g, '')) || 0,
  };
};
type Row = ReturnType<typeof readList>['rows'][number];

/** `옵션 : SIZE 270` is 270. */
const wcPick = (row: Row, at = row.at): ErpOrderRow | null =>
  orderLine({
    order_no: row.no,
    option_no: `${row.no}-${row.id}-${at}`,
    ordered_at: day(row.date),
    state_text: row.state,
    brand: row.brand,
    goods_name: row.name,
    option: row.option.replace(/^옵션\s*:\s*/, '').replace(/^SIZE\s*/i, ''),
    qty: digits(row.qty),
    amount: row.price,
    thumb: row.thumb.replace(/^\/\//, 'https://'),
  });

const read = async (run: Run): Promise<CollectFailure | null> => {
  const linesOf = linesByOrder(wcPick);
  const script = inPage(readList, MARKS);
  await openDrawn(run, LIST_URL, MARKS.list);
  const opened = await run.look(script, 8000);
  // A page that was read but shows no list asks for the login; when the look itself gave nothing,
  // the login is not blamed.
  if (!opened || opened.isLogin || !opened.hasList) return run.nothing({ asksLogin: opened !== undefined });

  const failure = await readPeriods(run, yearsBack(YEARS), async ({ start, end }, page) => {
    // The same script reads the list once the period and page are set, so its result has the shape
    // of `opened`.
    let seen = await setPeriodPage(run, SEARCH, script, [start, end], page);
    // Only while no page has been taken: after that, the list as it stands could be one that was
    // already read, and the missing answer is passed on instead.
    if (seen === undefined && !run.pages) {
      run.partial = true;
      // The list as it opened is shorter than a year, but better than nothing.
      seen = await run.look(script);
    }
    // An undefined `seen` goes through unchanged, so that readPeriods can tell a page that failed
    // from one with no lines.
    return seen && { lines: linesOf(seen.rows), total: seen.total };
  });
  // Without a complete walk through the periods no order is opened for its sum.
  if (failure) return failure;

  // Each order costs a page of its own. Where its sums can't be read, paidOnPage answers with
  // `run.withoutSum()`, and the line keeps the price from the list until then.
  await run.details(orderNo => paidOnPage(run, VIEW_URL + encodeURIComponent(orderNo), orderNo), {
    eachMs: 1000,
  });
  return null;
};

export const collectWconcept = collector('wconcept', read);
