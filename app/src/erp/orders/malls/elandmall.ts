/** E-Land mall shows half a year at most, ten orders to a page. */
import { inPage } from '../../../core/page-script.ts';
import { netOn } from '../../fast-load.ts';
import { type CollectFailure, collector, type Run } from '../frame.ts';
import { day, digits, type ErpOrderRow, linesByOrder, orderLine, won } from '../line-format.ts';
import { readPeriods } from '../listing.ts';
import { periodsOf } from '../periods.ts';
import { stateIn } from '../states.ts';

const LIST_URL = 'https://www.elandmall.co.kr/m/order-list';
/** Dates are written `20260305`. */
const KEYS = { page: 'page', start: 'searchStartDate', end: 'searchEndDate' };
/**
 * Selectors and sources of regular expressions side by side: `state`, `qty`, `price` and `pages`
 * are expressions, the others selectors. The first three are anchored at both ends and so must fit
 * the whole text of an element.
 */
const MARKS = {
  order: '.order-item table',
  head: '.order-info__list',
  /** It names the order. */
  link: 'a[href*="ordNo="]',
  line: 'tr[data-cart-no]',
  /** The picture may have a link of its own, without words. */
  name: 'a[href*="itemNo="]',
  option: '.order_option',
  state: '^(결제|배송|취소|반품|교환|구매)\\S*(중|완료|확정)$',
  brand: '.brand', // unseen
  qty: '^(수량\\s*:?\\s*)?\\d+\\s*개$', // unseen
  price: '^[\\d,]+\\s*원$', // unseen
  discount: '.discount', // unseen
  start: '#searchStartDate', // unseen
  /** In one of the page's scripts. */
  pages: 'lastPage\\W+(\\d+)',
};
const HALF_YEARS = 6;

/** In the page. */
const readList = (stateOf: typeof stateIn, marks: typeof MARKS) => {
  const textOf = (element: Element | null | undefined) =>
    (element?.textContent ?? '').replace(/\s+/g, ' ').trim();
  const rows = [...document.querySelectorAll(marks.order)].flatMap(order => {
    // Day and number stand once per order, outside its lines, so they are read from the order and
    // repeated in each of its rows.
    const head = textOf(order.querySelector(marks.head));
    const link = order.querySelector<HTMLAnchorElement>(marks.link)?.href ?? '';
    return [...order.querySelectorAll<HTMLTableRowElement>(marks.line)].map(line => {
      // Just elements without children count. The text of a cell that holds several of them would
      // run together, and the anchored patterns would no longer fit.
      const leaves = [...line.querySelectorAll('*')].filter(one => !one.childElementCount).map(textOf);
      // Gives the first leaf in document order that fits: with `39,000원` and `2개` in a line, the
      // quantity's pattern finds `2개`. Without a match it is an empty string.
      const saying = (pattern: string) => leaves.find(text => new RegExp(pattern).test(text)) ?? '';
      return {
        no: /ordNo=([\w-]+)/.exec(link)?.[1] ?? '',
        item: line.dataset.cartNo ?? '',
        day: /\d{4}-\d{2}-\d{2}/.exec(head)?.[0] ?? '',
        brand: textOf(line.querySelector(marks.brand)),
        name: [...line.querySelectorAll(marks.name)].map(textOf).find(Boolean) ?? '',
        option: textOf(line.querySelector(marks.option)),
        qty: saying(marks.qty),
        price: saying(marks.price),
        dc: textOf(line.querySelector(marks.discount)),
        // Others, such as "품절", stand in the third cell, too.
        state: saying(marks.state) || stateOf([...line.cells].slice(2)),
        thumb: line.querySelector('img')?.src ?? '',
      };
    });
  });
  // `lastPage = "12"` in a script gives 12, as the pattern skips the signs between name and
  // number. The first script that fits is used.
  const pages = [...document.scripts].map(({ text }) => new RegExp(marks.pages).exec(text)).find(Boolean);
  // A period without orders has no rows, so the script's page count or the date field must prove
  // that this is the list. The login page is told by its path.
  return {
    rows,
    isLogin: location.pathname.includes('/login'),
    start: document.querySelector<HTMLInputElement>(marks.start)?.value ?? '',
    hasList: rows.length > 0 || pages !== undefined || document.querySelector(marks.start) !== null,
    /** 0 where the page doesn't tell it. */
    pages: Number(pages?.[1]) || 0,
  };
};
type Row = ReturnType<typeof readList>['rows'][number];

/** `옵션 : 블랙/270` is 블랙/270. A line's own number stands only with its parcel, which comes later; the cart's stays. */
const elPick = (row: Row): ErpOrderRow | null => {
  // Quantities that are missing or 0 count as one piece, or the amount below would become 0.
  const qty = Number(digits(row.qty)) || 1;
  // The price is that of one piece and the discount that of the line: 39,000 times 2 less 5,000
  // gives 73,000. A discount above the price gives 0, not a negative amount.
  return orderLine({
    order_no: row.no,
    option_no: `${row.no}-${row.item}`,
    ordered_at: row.day,
    state_text: row.state,
    brand: row.brand,
    goods_name: row.name,
    option: row.option.replace(/^옵션\s*:\s*/, ''),
    qty,
    amount: Math.max(0, (won(row.price) ?? 0) * qty - (won(row.dc) ?? 0)),
    thumb: row.thumb,
  });
};

const read = async (run: Run): Promise<CollectFailure | null> => {
  await netOn(run.page, false);
  // Shared by all periods and pages of the run, so it must not be made anew inside the callback.
  const linesOf = linesByOrder(elPick);
  return readPeriods(run, periodsOf(HALF_YEARS, 6), async (period, page) => {
    const { start, end } = period;
    const query = { [KEYS.page]: `${page}`, [KEYS.start]: digits(start), [KEYS.end]: digits(end) };
    await run.open(`${LIST_URL}?${new URLSearchParams(query)}`, 'body');
    const seen = await run.list(inPage(readList, stateIn, MARKS));
    // A page without any sign of a list ends the run only if it is the first one or the run is
    // broken. Later on it passes and simply gives no lines.
    if (!seen || seen.isLogin || (!seen.hasList && (!run.pages || run.isBroken))) return run.missing();
    // The page's own date field tells which period it shows. Where the field is missing or empty,
    // the start that was asked for stands in, so the check compares that date with its own period.
    if (!run.takes(period, day(seen.start) || start)) return null;
    const lines = linesOf(seen.rows);
    const { pages } = seen;
    // Page 3 of 4 gives a share of 0.75 and isn't the last. With an unknown count of 0 both are
    // left out, as every page would be the last and the division would fail.
    return pages ? { lines, isLast: page >= pages, share: Math.min(1, page / pages) } : { lines };
  });
};

export const collectEland = collector('elandmall', read);
