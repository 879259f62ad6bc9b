/**
 * The member's orders of a period, ten to a page; its fields and buttons only choose it, and "조회" asks.
 *
 * Open: the page's address; the fields; the keys of the request; all names in its answer but `orderDateString`,
 * `optionDisplayTextList` and `orderDetailStatusName`.
 */
import type { Answer } from '../exchange.ts';
import { type Bought, between, dayOf, numberOf, type Order } from '../purchases.ts';
import type { Routes } from '../routes.ts';
import { https } from './address.ts';
import { type Mall, optionName } from './mall.ts';
import { inTens, keepsPeriod, offOf, ordersDesk, pageOf, STATES, toldBy } from './orders-desk.ts';
import type { Visit } from './site.ts';

/**
 * The order page goes out as a bare frame with `listing` written into it as source text, and
 * `list` answers the requests this script makes. The script fills the two date fields, turns them
 * into a query and asks for one page. `list` keeps the orders between the dates, cuts out ten and
 * names the last page, from which the script redraws its pager. Each pager button asks again with
 * the dates then in the fields.
 */
const API = 'nxapi.lfmall.co.kr/claim/v1/order-list';
const SIZE = 10;

/** What the page's own program does; sent along as its text. */
const listing = (api: string, pagesOf: typeof inTens, keepsPeriod: boolean) => {
  const list = document.querySelector('main ul')!;
  // The order of the markup counts here: the first `nav` takes the period buttons, the second the
  // pager, and the first input is the start date.
  const [periods, pager] = document.querySelectorAll('main nav') as unknown as [HTMLElement, HTMLElement];
  const [start, end] = document.querySelectorAll('main input') as unknown as [
    HTMLInputElement,
    HTMLInputElement,
  ];
  const button = (textContent: string, onclick: () => void) =>
    Object.assign(document.createElement('button'), { textContent, onclick });
  const ago = (months: number) => {
    const date = new Date();
    date.setMonth(date.getMonth() - months);
    // The Swedish locale writes a local date as 2024-05-07, which becomes 2024.05.07 in the field;
    // `ask` strips the dots again.
    return date.toLocaleDateString('sv-SE').replaceAll('-', '.');
  };
  const choose = (months: number) => {
    start.value = ago(months);
    end.value = ago(0);
  };
  const ask = async (page: number) => {
    // With `keepsPeriod` set, the fields go back to the last month before each request, so a
    // chosen period never reaches the query.
    if (keepsPeriod) choose(1);
    const [startDate, endDate] = [start, end].map(({ value }) => value.replaceAll('.', ''));
    const query = new URLSearchParams({ startDate: startDate!, endDate: endDate!, page: String(page) });
    // The interface is on another host than the page, so the session cookie goes along only with
    // `include`; without it `list` answers 401.
    const answer = await fetch(`${api}?${query}`, { credentials: 'include' });
    const { body } = await answer.json();
    list.replaceChildren(
      ...body.orderList.map(({ orderNo }: Record<string, string>) =>
        Object.assign(document.createElement('li'), { textContent: orderNo }),
      ),
    );
    pager.replaceChildren(
      ...pagesOf(page, body.pagination.lastPage).map(({ name, to }) => button(name, () => ask(to))),
    );
  };
  periods.append(
    ...Object.entries({ '1개월': 1, '3개월': 3, '6개월': 6, '1년': 12 }).map(([name, months]) =>
      button(name, () => choose(months)),
    ),
    button('조회', () => ask(1)),
  );
  // The fields start empty, so they must be filled before the first request reads them.
  choose(1);
  ask(1);
};

export const lfOrders = (facts: Mall): Routes<Visit, Answer> => {
  const { ordersOf, pictureOf, show, members } = ordersDesk(facts);

  // `paymentPrice` is for the whole line, not for one piece: two at 50,000 with 3,000 off give
  // 97,000.
  const lineOf = (order: Order, line: Bought, at: number) => {
    const { listing: product, option, price, qty, passage } = line;
    return {
      orderDetailSeq: at + 1,
      orderDetailStatusName: STATES[passage],
      brandName: product.good.brand,
      productName: product.name,
      optionDisplayTextList: [[optionName(option), `${qty}개`]],
      orderQuantity: qty,
      paymentPrice: price * qty - offOf(order, line),
      imageUrl: pictureOf(product),
    };
  };

  const list = (visit: Visit): Answer => {
    // This route is not wrapped in `members` as the page is, so it checks the login itself and
    // answers in JSON.
    if (!visit.signedIn) return { status: 401, body: { header: { resultCode: 'Fail' } } };
    const { searchParams: query } = visit.url;
    const found = between(ordersOf(visit), query.get('startDate'), query.get('endDate'));
    const orderList = pageOf(found, Number(query.get('page')) || 1, SIZE).map(order => ({
      orderNo: numberOf(order, 7),
      orderDateString: dayOf(order, ''),
      orderDetailList: order.lines.map((line, at) => lineOf(order, line, at)),
    }));
    // 23 orders make 3 pages; none still make 1, so the pager has a page to show.
    const lastPage = Math.max(1, Math.ceil(found.length / SIZE));
    // The page's script reads `lastPage` alone; `totalPages` goes through `toldBy` first.
    const pagination = { totalPages: toldBy(visit, lastPage), lastPage };
    return { body: { header: { resultCode: 'Success' }, body: { pagination, orderList } } };
  };

  // Functions put into the template become their source text and run in the browser, so `listing`
  // and `inTens` can use only their arguments and what the browser has.
  return {
    [facts.orders!]: members(visit =>
      show(
        visit,
        '주문/배송조회',
        `<h1>주문/배송조회</h1><nav></nav><p><input name="startDate"> ~ <input name="endDate"></p><ul></ul><nav></nav><p>장바구니 <a href="#none">1</a> 관심 상품 <a href="#none">2</a></p><script>(${listing})(${JSON.stringify(https(API))},${inTens},${keepsPeriod(visit)})</script>`,
      ),
    ),
    [API]: list,
  };
};
