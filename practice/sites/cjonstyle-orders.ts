/**
 * The member's orders by calendar year, ten to a page; an order's page asks for it by its number.
 *
 * Open: the fields of a line beside its order, name and unit; the keys of the query; the sum in `paymentTuple`, which the
 * page shows; where the shipping stands; the buttons of the years and pages.
 */
import type { Answer } from '../exchange.ts';
import { type Bought, charged, dayOf, goodsOf, numberOf, type Order } from '../purchases.ts';
import type { Routes } from '../routes.ts';
import { https } from './address.ts';
import { type Mall, optionName } from './mall.ts';
import { inTens, ordersDesk, pageOf, STATES, toldBy } from './orders-desk.ts';
import type { Visit } from './site.ts';

/**
 * Has no scheme because it begins the route keys; https adds one where the browser needs a full
 * address.
 */
const REST = 'base.cjonstyle.com/c/rest/myzone';
/**
 * Goes to the page's script, which sends it back as pageSize, but list does not read that and cuts
 * by this constant.
 */
const SIZE = 10;

/** What the list's own program does; sent along as its text. */
const listing = (api: string, size: number, pagesOf: typeof inTens) => {
  // Runs in the browser, so what it needs from this module comes in as arguments, pagesOf among
  // them.
  const list = document.querySelector('main ul')!;
  // Taken by position: the first nav gets the years, the second the pages, so their order in the
  // page's markup matters.
  const [years, pager] = document.querySelectorAll('main nav') as unknown as [HTMLElement, HTMLElement];
  const now = new Date().getFullYear();
  // Shared by all buttons: a year's button changes it, and ask reads it each time, so the page
  // buttons stay within the chosen year.
  let year = String(now);
  const button = (name: string, press: () => void) => {
    const made = document.createElement('button');
    made.textContent = name;
    made.onclick = press;
    return made;
  };
  const ask = async (page: number) => {
    const query = new URLSearchParams({ searchYear: year, pageNum: String(page), pageSize: String(size) });
    const answer = await fetch(`${api}?${query}`, { credentials: 'include' });
    const { list: lines, paging } = await answer.json();
    // Replaces the old lines instead of adding to them, and sets names as text, so signs in them
    // are not read as markup.
    list.replaceChildren(
      ...lines.map(({ dispItemName }: Record<string, string>) =>
        Object.assign(document.createElement('li'), { textContent: dispItemName }),
      ),
    );
    pager.replaceChildren(
      ...pagesOf(page, paging.totalPages, true).map(({ name, to }) => button(name, () => ask(to))),
    );
  };
  // In 2025 this makes buttons for 2025 down to 2022.
  years.append(
    ...[0, 1, 2, 3].map(ago =>
      button(`${now - ago}년`, () => {
        // Pressing the year already shown asks for nothing; another year starts again at its first
        // page.
        if (year === String(now - ago)) return;
        year = String(now - ago);
        ask(1);
      }),
    ),
  );
  ask(1);
};

/**
 * Fills the empty dd of the order's page, which stands before the script there and so already
 * exists when this looks for it.
 */
const drawing = async (api: string) => {
  const answer = await fetch(api, { credentials: 'include' });
  const { payTotalAmt } = (await answer.json()).result.paymentTuple;
  const sum = Object.assign(document.createElement('strong'), { textContent: payTotalAmt.toLocaleString() });
  document.querySelector('.total_payment dd')!.append(sum, '원');
};

export const cjOrders = (facts: Mall): Routes<Visit, Answer> => {
  const { ordersOf, pictureOf, show, members } = ordersDesk(facts);
  // Used for the lines and for finding an order again, so an orderNo from the list works in the
  // detail address.
  const noOf = (order: Order) => numberOf(order, 6);

  // orderAmt is for the whole line: 30000 with a qty of 2 gives 60000. orderDSeq counts from one
  // in three digits, so the first line is 001.
  const lineOf = (order: Order, { listing, option, price, qty, passage }: Bought, at: number) => ({
    orderNo: noOf(order),
    orderKey: noOf(order),
    orderGSeq: '001',
    orderDSeq: String(at + 1).padStart(3, '0'),
    orderWSeq: '001',
    orderDate: `${dayOf(order, '')}120000`,
    orderStatusName: STATES[passage],
    dispItemName: `[${listing.good.brand}] ${listing.name} ${listing.good.model}`,
    unitName: optionName(option),
    orderQty: qty,
    orderAmt: price * qty,
    itemImageUrl: `${pictureOf(listing).replace('https:', '')}?w=300`,
  });

  const list = (visit: Visit): Answer => {
    // This route is not wrapped in members, so it checks for itself and answers a script with a
    // status.
    if (!visit.signedIn) return { status: 401, body: {} };
    const { searchParams: query } = visit.url;
    // An empty searchYear counts as missing too, and the year of the visit is used. The day's text
    // has to begin with the four digits of the year, here and in the filter below.
    const year = query.get('searchYear') || dayOf({ at: visit.now }).slice(0, 4);
    // Spreads orders into lines before paging, so pages count lines and an order may run over two
    // of them: 23 lines make 3 pages.
    const lines = ordersOf(visit)
      .filter(order => dayOf(order).startsWith(year))
      .flatMap(order => order.lines.map((line, at) => lineOf(order, line, at)));
    const page = Number(query.get('pageNum')) || 1;
    // totalCount passes through toldBy, while totalPages comes from the lines themselves; the
    // pager relies on the latter.
    const paging = {
      pageNum: page,
      totalCount: toldBy(visit, lines.length),
      totalPages: Math.ceil(lines.length / SIZE),
    };
    return { body: { list: pageOf(lines, page, SIZE), paging } };
  };

  const one = (visit: Visit, { no }: Record<string, string>): Answer => {
    // Gives false when signed out and undefined when no order has the number; both end in the same
    // 404.
    const order = visit.signedIn && ordersOf(visit).find(known => noOf(known) === no);
    if (!order) return { status: 404, body: {} };
    // No shipping is told when the goods come to nothing, and the list of fees is then empty
    // instead of holding a zero.
    const fee = goodsOf(order) ? order.shipping : 0;
    const fees = fee ? [{ deliveryFeeAmt: fee, deliveryName: 'CJ대한통운' }] : [];
    return {
      body: {
        result: {
          orderNo: no,
          paymentTuple: { payTotalAmt: charged(order), payDate: null },
          deliveryFeeList: fees,
        },
      },
    };
  };

  // The two pages go through members and hold only a frame; their scripts fetch the content from
  // the two data routes below.
  return {
    'base.cjonstyle.com/p/myzone/orderList': members(visit =>
      show(
        visit,
        '주문/배송조회',
        `<h1>주문/배송조회</h1><nav></nav><ul></ul><nav class="paging"></nav><script>(${listing})(${JSON.stringify(https(`${REST}/orderClaimList`))},${SIZE},${inTens})</script>`,
      ),
    ),
    'base.cjonstyle.com/p/myzone/orderInfo/{no}': members((visit, { no = '' }) =>
      show(
        visit,
        '주문상세',
        `<h1>주문상세</h1><dl class="total_payment"><dt>총 결제금액</dt><dd></dd></dl><script>(${drawing})(${JSON.stringify(`${https(REST)}/v2/orderInfo/${no}`)})</script>`,
      ),
    ),
    [`${REST}/orderClaimList`]: list,
    [`${REST}/v2/orderInfo/{no}`]: one,
  };
};
