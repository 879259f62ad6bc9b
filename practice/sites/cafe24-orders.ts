/**
 * Orders in a shop built with Cafe24, ten to a page, three months unless told otherwise. An order's number and day stand
 * in its first line alone.
 */
import type { Answer } from '../exchange.ts';
import {
  type Bought,
  between,
  charged,
  dayOf,
  goodsOf,
  numberOf,
  type Order,
  ordersAt,
} from '../purchases.ts';
import type { Routes } from '../routes.ts';
import { type Mall, optionName, shelf } from './mall.ts';
import { inTens } from './orders-desk.ts';
import { won } from './page.ts';
import { shopFront } from './shop.ts';
import { plain, type Visit } from './site.ts';

/**
 * Counts orders, not table rows: an order with three lines fills three rows but one place.
 */
const SIZE = 10;
const USUAL_DAYS = 90;
const DAY = 86_400_000;
const STATES = {
  ordered: '상품준비중',
  sent: '배송중',
  arrived: '배송완료',
  cancelled: '취소완료',
  returned: '반품완료',
};

/**
 * Serves a list and a detail page for the signed-in member. Both get an order's number from noOf,
 * so the number in a list's link is the one the detail page looks for.
 */
export const cafe24Orders = (facts: Mall): Routes<Visit, Answer> => {
  const { all: listings, pictureOf } = shelf(facts);
  const { show, members } = shopFront(facts);
  // facts.home has to start with the host and carry no scheme, or the first part would be the
  // scheme.
  const [host] = facts.home.split('/');
  const ordersOf = ({ site }: Visit) => ordersAt(site, { id: facts.id, listings });
  // Sets a hyphen after the eighth character: 202501020000012 becomes 20250102-0000012.
  const noOf = (order: Order) => numberOf(order, 7).replace(/^(.{8})/, '$1-');

  // Only the first row of an order gets the cell with day and number, and that cell spans all the
  // order's rows. Repeating it would push the later rows one column to the right, so a reader must
  // carry the number down from the row above.
  const lineOf = (order: Order, { listing, option, price, qty, passage }: Bought, at: number) => {
    const address = `/product/${encodeURIComponent(listing.name.replaceAll(' ', '-'))}/${listing.no}/category/42/display/1/`;
    const head = `<td class="number" rowspan="${order.lines.length}"><span class="date">${dayOf(order)}</span><p><a class="line" href="detail.html?order_id=${noOf(order)}&page=1">[${noOf(order)}]</a></p></td>`;
    // Dropping the scheme leaves an image address that starts with two slashes, which takes the
    // scheme of the page.
    return `<tr class="xans-record-">${at ? '' : head}<td class="thumb"><a href="${address}"><img src="${pictureOf(listing).replace('https:', '')}" alt=""></a></td><td class="product left top"><strong class="name"><a href="${address}" class="ec-product-name">${plain(listing.name)} (${listing.good.model})</a></strong><div class="option">[옵션: ${optionName(option)}]</div></td><td class="quantity">${qty}</td><td title="판매가"><strong>${won(price)}</strong></td><td class="status"><span class="txtEm">${STATES[passage]}</span><a href="#none" class="displaynone">교환신청</a></td></tr>`;
  };

  const list = (visit: Visit) => {
    const { searchParams: query } = visit.url;
    // Only a missing parameter falls back to 90 days before the visit; an empty one is passed on
    // as it is.
    const from = query.get('history_start_date') ?? dayOf({ at: visit.now - USUAL_DAYS * DAY });
    const found = between(ordersOf(visit), from, query.get('history_end_date'));
    // A page that is missing, zero or not a number becomes the first.
    const page = Number(query.get('page')) || 1;
    // Cuts by orders before spreading them into lines, so an order is never split over two pages.
    // Page 2 takes the orders at 10 to 19.
    const rows = found
      .slice((page - 1) * SIZE, page * SIZE)
      .flatMap(order => order.lines.map((line, at) => lineOf(order, line, at)));
    // 23 orders make 3 pages. Each link copies the whole query and changes only the page, so the
    // chosen dates survive turning it.
    const pages = inTens(page, Math.ceil(found.length / SIZE)).map(({ name, to }) => {
      const next = new URLSearchParams(query);
      next.set('page', String(to));
      return `<a href="?${next}">${name}</a>`;
    });
    // Looks at the rows of this page, so a page past the end shows the message too.
    const empty = rows.length ? '' : '<p class="message">주문 내역이 없습니다.</p>';
    return show(
      visit,
      '주문조회',
      `<h1>주문조회</h1><form id="OrderHistoryForm" method="GET"><input id="history_start_date" name="history_start_date" value="${from}"><button id="order_search_btn">조회</button></form>
<div class="xans-element- xans-myshop xans-myshop-orderhistorylistitem"><table><thead><tr><th>주문일자<br>[주문번호]</th><th>이미지</th><th>상품정보</th><th>수량</th><th>상품구매금액</th><th>주문처리상태</th></tr></thead><tbody>${rows.join('')}</tbody></table>${empty}</div><div class="xans-myshop-orderhistorypaging">${pages.join(' ')}</div>`,
    );
  };

  const detail = (visit: Visit) => {
    const no = visit.url.searchParams.get('order_id');
    // Searches the member's own orders only. With no order_id the value is null, which equals no
    // number, and the alert below is the answer.
    const order = ordersOf(visit).find(one => noOf(one) === no);
    if (!order) return { body: '<script>alert("존재하지 않는 주문입니다.");history.back()</script>' };
    const row = (caption: string, value: string) =>
      `<tr><th scope="row">${caption}</th><td><strong class="txtEm">${value}</strong></td></tr>`;
    // The sums on the page are built from parts: goods plus shipping is the total before
    // discounts, coupon plus points is the discount, and what was paid comes from charged.
    const [goods, paid] = [goodsOf(order), charged(order)];
    // From here on no equals a number made by noOf, so it goes into the markup unescaped; the
    // fallback to an empty string is there for the type checker.
    return show(
      visit,
      '주문상세',
      `<div class="xans-element- xans-myshop xans-myshop-orderhistorydetail"><form id="detailForm"><input type="hidden" id="order_id" value="${no}"></form><table><tbody>${row('주문번호', no ?? '')}${row('주문일자', dayOf(order))}${row('총 주문금액', won(goods + order.shipping))}${row('총 할인금액', won(order.coupon + order.points))}${row('총 결제금액', won(paid))}${row('결제수단', order.card)}</tbody></table>
<table><tfoot><tr><td colspan="5">상품구매금액 <strong>${won(goods)}</strong> + 배송비 <span class="shipping">${won(order.shipping)}</span> = 합계 <strong>${won(goods + order.shipping)}</strong></td></tr></tfoot></table></div>`,
    );
  };

  return {
    [`${host}/myshop/order/list.html`]: members(list),
    [`${host}/myshop/order/detail.html`]: members(detail),
  };
};
