/** Auction shows a table of orders that grows at the press of a button; orders that were paid together share a sum. */
import { inPage } from '../../../core/page-script.ts';
import { press } from '../controls.ts';
import { type CollectFailure, collector, type Run } from '../frame.ts';
import { digits, type ErpOrderRow, orderLine, picture, text, won } from '../line-format.ts';
import { MOST_PAGES } from '../listing.ts';
import { paidTogether, UNREAD } from '../paid.ts';
import { stateIn } from '../states.ts';

const LIST_URL = 'https://escrow.auction.co.kr/Close/OrderProcessList.aspx';
const VIEW_URL = 'https://escrow.auction.co.kr/Close/OrderProcessDetailLayer.aspx?order_no=';
const MARKS = {
  table: 'table.order-list-table',
  row: 'tbody tr[id^="tr"]',
  /** Only the first order of a payment has these. */
  head: '.date-num',
  day: 'strong',
  pay: 'a span',
  total: '.total-charge .num',
  no: '.product-order-num button',
  name: '.product-name',
  option: '.product-order-option li',
  state: 'td.status .status-msg',
  otherState: 'td.status',
  picture: '.product-thumbnail img',
  left: '#hidMoreInvokeItemCnt',
  term: '#hidSearchTerm',
  count: '#hidTotalItemCnt',
  more: '#divBottomMoreBar a.load-more',
};
/**
 * What the page's hidden field holds once a year is chosen; `read` compares it to learn whether
 * the choice took effect.
 */
const YEAR = '1Y';
/** The page's own choice of a year; unseen. */
const YEAR_BUTTONS = { within: 'a, button, label', words: ['1년', '12개월'] };
/**
 * `paid` and `shipping` are sources of RegExps for the captions of that table, not selectors.
 */
const VIEW = {
  table: 'table.order-detail-table',
  paid: '결제\\s*금액',
  shipping: '배송비',
};
const DRAWN_MS = 15_000;
const GROWN_MS = 12_000;

/** In the page. */
const readTable = (stateOf: typeof stateIn, marks: typeof MARKS) => {
  const table = document.querySelector(marks.table);
  const textOf = (within: Element | null, mark: string) =>
    (within?.querySelector(mark)?.textContent ?? '').replace(/\s+/g, ' ').trim();
  const valueIn = (mark: string) => document.querySelector<HTMLInputElement>(mark)?.value ?? '';
  // Carried from row to row, since later orders of a payment don't repeat them. The rows must
  // therefore be visited in the order of the page.
  let [day, pay, total] = ['', '', ''];
  const rows = [...(table?.querySelectorAll(marks.row) ?? [])].map(row => {
    // All three are replaced together, even by empty text, so that no sum of the payment before is
    // left standing.
    const head = row.querySelector(marks.head);
    if (head) {
      [day, pay, total] = [textOf(head, marks.day), textOf(head, marks.pay), textOf(row, marks.total)];
    }
    return {
      day,
      pay,
      total,
      no: textOf(row, marks.no).replace(/\D/g, ''),
      name: textOf(row, marks.name),
      option: textOf(row, marks.option),
      state: textOf(row, marks.state) || stateOf(row.querySelectorAll(marks.otherState)),
      thumb: row.querySelector(marks.picture)?.getAttribute('src') ?? '',
    };
  });
  // A table in a document that is still loading doesn't count yet, as rows may be missing from it.
  return {
    rows,
    hasList: table !== null && document.readyState !== 'loading',
    /** Null where the page doesn't tell it. */
    more: valueIn(marks.left) ? Number(valueIn(marks.left)) : null,
    count: Number(valueIn(marks.count)) || 0,
    term: valueIn(marks.term),
  };
};
type Table = ReturnType<typeof readTable>;
type Row = Table['rows'][number];

/** `블랙 / 260 / 38,500원 / 2개`: the price is that of one piece. */
export const auPick = (row: Row): ErpOrderRow | null => {
  // In the example above the price is at index 2 and the quantity at 3. What stands before the
  // price is `블랙` and `260`; the last of these becomes the option, and the amount is 38,500 × 2 =
  // 77,000.
  const parts = row.option
    .split('/')
    .map(part => part.trim())
    .filter(Boolean);
  const qtyAt = parts.findIndex(part => /^\d+\s*개$/.test(part));
  const priceAt = parts.findIndex(part => /^[\d,]+\s*원$/.test(part));
  // Options end at the price, else at the quantity, else with the text. Index 0 is a valid place,
  // hence the comparison instead of a plain truth check.
  const end = [priceAt, qtyAt].find(at => at >= 0) ?? parts.length;
  // Bare labels such as `사이즈` are no choice and would otherwise be able to end up as the option.
  const options = parts.slice(0, end).filter(part => !/^(옵션|선택|사이즈|size)$/i.test(part));
  // Bracketed words at the start of the name are cut off, several in a row too: `[특가] (정품) 운동화`
  // becomes `운동화`.
  const line = orderLine({
    order_no: row.no,
    option_no: row.no,
    ordered_at: /^\d{4}-\d{2}-\d{2}$/.test(row.day) ? row.day : '',
    state_text: row.state,
    goods_name: text(row.name, 300).replace(/^(\[[^\]]*\]\s*|\([^)]*\)\s*)+/, ''),
    option: options.at(-1),
    qty: digits(parts[qtyAt]),
    thumb: picture(row.thumb),
  });
  // Set afterwards because it needs the quantity as `orderLine` settled it. Without a price in the
  // options, the payment's sum stands in.
  if (line) line.amount = priceAt < 0 ? (won(row.total) ?? 0) : (won(parts[priceAt]) ?? 0) * line.qty;
  return line;
};

const pressMore = (mark: string) => {
  const button = document.querySelector<HTMLElement>(mark);
  // A missing button and one that isn't displayed both mean that nothing can be pressed, and the
  // caller stops asking for more.
  if (!button?.offsetParent) return false;
  button.click();
  return true;
};

/** In the page of an order: what its payment came to, and the shipping in that. */
const readView = ({ table, paid, shipping }: typeof VIEW) => {
  const captions = [...document.querySelectorAll(`${table} th`)];
  const valueIn = (caption: string) => {
    const found = captions.find(({ textContent }) => new RegExp(caption).test(textContent ?? ''));
    return found?.nextElementSibling?.textContent ?? '';
  };
  // The sum paid serves only as a sign that the table is filled: without a digit there the answer
  // is null and the page is asked again. A missing shipping row gives empty text.
  return /\d/.test(valueIn(paid)) ? { shipping: valueIn(shipping) } : null;
};

/** What was paid together. */
interface Payment {
  /**
   * 0 where the list showed no readable sum; `paidFor` then gives null instead of sharing out
   * nothing.
   */
  total: number;
  lines: ErpOrderRow[];
  /** Stands on the pages of its orders alone. */
  shipping?: number;
}

/**
 * Opens the list, switches it to a year, and presses for more until it stops growing. The rows are
 * then grouped by payment and handed over, and last the pages of orders tell the shipping needed
 * to share out each sum.
 */
const read = async (run: Run): Promise<CollectFailure | null> => {
  const script = inPage(readTable, stateIn, MARKS);
  await run.open(LIST_URL, MARKS.table);
  const opened = await run.look(script, 8000);
  // An answer without a list is taken for a login page; no answer at all is not.
  if (!opened?.hasList) return run.nothing({ asksLogin: opened !== undefined });
  let seen: Table = opened;

  if (seen.term !== YEAR) {
    await run.pause();
    await run.look(inPage(press, YEAR_BUTTONS.within, YEAR_BUTTONS.words), 3000);
    const ofYear = await run.within(async () => {
      const now = await run.look(script, 8000);
      return now?.hasList && now.term === YEAR ? now : null;
    }, DRAWN_MS);
    // If the year doesn't show in time, the table is read once more. With a list there, the
    // reading goes on and is marked short; without one it is marked partial, and the table from
    // the opening is kept.
    const asOpened = ofYear ? undefined : await run.look(script, 5000);
    if (asOpened?.hasList) run.isShort = true;
    else if (!ofYear) run.partial = true;
    seen = ofYear ?? asOpened ?? seen;
  }
  let pages = 1;
  // Only 0 ends this early: null means that the page didn't tell, and then the button is tried.
  for (; pages <= MOST_PAGES && seen.more !== 0; pages++) {
    const { length } = seen.rows;
    await run.pause();
    const isPressed = await run.look(inPage(pressMore, MARKS.more), 3000);
    const grown =
      isPressed &&
      (await run.within(async () => {
        const now = await run.look(script, 5000);
        return now && now.rows.length > length ? now : null;
      }, GROWN_MS));
    if (!grown) break;
    seen = grown;
    // 30 rows of 120 give 25 percent. An unknown count is divided by as 1, which the cap at 95
    // absorbs.
    const pct = Math.min(95, Math.round((seen.rows.length / Math.max(1, seen.count)) * 100));
    run.report(0, 0, { orders: seen.rows.length, pct });
  }
  // `pages` passes the limit only when the loop ran out, not when it broke off. If it broke off
  // with a number still left, the page named more orders than it gave.
  if (pages > MOST_PAGES) run.partial = true;
  else if (seen.more) run.lacksNamed = true;

  /** By their numbers. */
  const payments = new Map<string, Payment>();
  for (const row of seen.rows) {
    const line = auPick(row);
    if (!line) continue;
    // An order without a payment number is treated as a payment of its own.
    const pay = digits(row.pay) || line.order_no;
    const payment = payments.get(pay) ?? { total: won(row.total) ?? 0, lines: [] };
    payment.lines.push(line);
    payments.set(pay, payment);
  }
  run.take([...payments.values()].flatMap(({ lines }) => lines));
  run.pages = pages;
  run.term = seen.term;

  const paymentOf = (orderNo: string) =>
    [...payments.values()].find(({ lines }) => lines.some(({ order_no }) => order_no === orderNo));
  const paidFor = ({ total, lines, shipping = 0 }: Payment) =>
    total ? paidTogether(lines, total, shipping) : null;
  // Answers from the list alone. Shipping not read yet counts as 0 here, so the result is marked
  // `UNREAD`.
  const toldFor = (orderNo: string) => {
    const payment = paymentOf(orderNo);
    const paid = payment ? paidFor(payment) : null;
    return paid && { ...paid, pay: UNREAD };
  };
  await run.details(
    async orderNo => {
      const payment = paymentOf(orderNo);
      if (!payment) return null;
      // Undefined means that no page of this payment was read; 0 is a result. The first order that
      // gets through thus spares the others their page.
      if (payment.shipping === undefined) {
        await run.open(VIEW_URL + payment.lines[0]!.order_no, VIEW.table);
        const view = await run.within(() => run.look(inPage(readView, VIEW), 3000), 6000);
        // Shipping stays undefined here, so another order of the same payment can still try.
        if (!view) return run.withoutSum();
        payment.shipping = won(view.shipping) ?? 0;
      }
      const paid = paidFor(payment);
      // The sum is shared among all orders of the payment, so each of them gets it noted, not just
      // the one asked for.
      if (paid) for (const { order_no } of payment.lines) run.pay(order_no, paid);
      return paid;
    },
    { eachMs: 1000, told: toldFor, paymentOf: orderNo => paymentOf(orderNo)?.lines[0]?.order_no },
  );
  return null;
};

export const collectAuction = collector('auction', read);
