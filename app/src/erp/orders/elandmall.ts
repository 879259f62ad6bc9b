/** E-Land mall shows half a year at most, ten orders to a page. */
import { inPage } from '../../core/page-script.ts';
import { type CollectFailure, collector, type Run } from './frame.ts';
import { digits, type ErpOrderRow, orderLine, withOwnKeys, won } from './lines.ts';
import { periodsOf } from './periods.ts';

const LIST_URL = 'https://www.elandmall.co.kr/m/order-list';
/** Dates are written `20260305`. */
const KEYS = { page: 'page', start: 'searchStartDate', end: 'searchEndDate' };
/** All of the list's marks are unseen. */
const MARKS = {
  list: '#orderList',
  order: '.order_item',
  head: '.order_info',
  line: 'li[data-item-seq]',
  brand: '.brand',
  name: '.name',
  option: '.option',
  qty: '.qty',
  price: '.price',
  discount: '.discount',
  state: '.state',
  start: '#searchStartDate',
  total: '#totalCount',
};
const HALF_YEARS = 6;
const MAX_PAGES = 30;
const PER_PAGE = 10;

/** In the page. */
const readList = (marks: typeof MARKS) => {
  const textOf = (within: ParentNode, mark: string) =>
    (within.querySelector(mark)?.textContent ?? '').replace(/\s+/g, ' ').trim();
  const rows = [...document.querySelectorAll(`${marks.list} ${marks.order}`)].flatMap(order => {
    const head = textOf(order, marks.head);
    return [...order.querySelectorAll<HTMLElement>(marks.line)].map(line => ({
      no: /주문번호\s*:?\s*([\w-]+)/.exec(head)?.[1] ?? '',
      det: line.dataset.ordDtlNo ?? '',
      item: line.dataset.itemSeq ?? '',
      day: /\d{4}-\d{2}-\d{2}/.exec(head)?.[0] ?? '',
      brand: textOf(line, marks.brand),
      name: textOf(line, marks.name),
      option: textOf(line, marks.option),
      qty: textOf(line, marks.qty),
      price: textOf(line, marks.price),
      dc: textOf(line, marks.discount),
      state: textOf(line, marks.state),
      thumb: line.querySelector('img')?.src ?? '',
    }));
  });
  return {
    rows,
    isLogin: location.pathname.includes('/login'),
    hasList: document.querySelector(marks.list) !== null,
    start: document.querySelector<HTMLInputElement>(marks.start)?.value ?? '',
    total: textOf(document, marks.total),
  };
};
type Row = ReturnType<typeof readList>['rows'][number];

export const elPick = (row: Row): ErpOrderRow | null => {
  const qty = Number(digits(row.qty)) || 1;
  return orderLine({
    order_no: row.no,
    option_no: row.det || `${row.no}-${row.item}`,
    ordered_at: row.day,
    state_text: row.state,
    brand: row.brand,
    goods_name: row.name,
    option: row.option,
    qty,
    amount: Math.max(0, (won(row.price) ?? 0) * qty - (won(row.dc) ?? 0)),
    thumb: row.thumb,
  });
};

const read = async (run: Run): Promise<CollectFailure | null> => {
  let empty = 0;
  for (const [at, { start, end, year }] of periodsOf(HALF_YEARS, 6).entries()) {
    let count = 0;
    let pages = 1;
    for (let page = 1; page <= Math.min(pages, MAX_PAGES); page++) {
      if (run.pages) await run.pause();
      const period = { [KEYS.page]: `${page}`, [KEYS.start]: digits(start), [KEYS.end]: digits(end) };
      await run.open(`${LIST_URL}?${new URLSearchParams(period)}`, MARKS.list);
      const seen = await run.look(inPage(readList, MARKS), 8000);
      if (!seen || seen.isLogin || (!run.pages && !seen.hasList)) {
        return run.nothing({ asksLogin: seen !== undefined });
      }
      // The mall has not taken the period: what it shows is some other one.
      if (digits(seen.start) !== digits(start)) {
        run.refuse(start, seen.start);
        break;
      }
      pages = Math.max(1, Math.ceil(Number(digits(seen.total)) / PER_PAGE));
      const orders = Object.values(Object.groupBy(seen.rows, ({ no }) => no));
      const lines = orders.flatMap(order => withOwnKeys(order!.map(elPick).filter(line => line !== null)));
      count += lines.length;
      run.take(lines);
      run.report(0, 0, {
        pct: Math.min(99, Math.round(((at + page / pages) / HALF_YEARS) * 100)),
        year,
      });
      if (await run.isDone()) return null;
      if (!lines.length) break;
    }
    empty = count ? 0 : empty + 1;
    if (empty === 2) return null;
  }
  return null;
};

export const collectEland = collector('elandmall', read);
