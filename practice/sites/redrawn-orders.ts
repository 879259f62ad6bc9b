/**
 * Order pages of W Concept and SSF: the list of a period comes as a piece of page with six lines, each time one searches
 * or goes to another page of it.
 *
 * Open at both: the fields of the period, the path of the piece; at SSF also the list's marks.
 */
import type { Answer } from '../exchange.ts';
import { type Bought, between, charged, dayOf, goodsOf, numberOf, type Order } from '../purchases.ts';
import type { Routes } from '../routes.ts';
import { type Mall, optionName } from './mall.ts';
import {
  daysBefore,
  inTens,
  linesIn,
  linesPage,
  type OrderPart,
  ordersDesk,
  STATES,
  toldBy,
} from './orders-desk.ts';
import { won } from './page.ts';
import { plain, type Visit } from './site.ts';

const SIZE = 6;
const USUAL_DAYS = 90;

interface Form {
  /** The page of the list, that of its piece, and that of an order with its `{no}`. */
  page: string;
  piece: string;
  one: string;
  fields: Record<'list' | 'start' | 'end' | 'page' | 'search', string>;
  /** How dates are written. */
  between: string;
  order: (order: OrderPart, pictureOf: (line: Bought) => string) => string;
  /** Behind the list. */
  foot: (count: number | undefined, page: number, pages: number) => string;
  noOf: (order: Order) => string;
}

/** What the page's own script does; sent along as its text. */
const searching = (piece: string, fields: Form['fields']) => {
  const byId = (id: string) => document.getElementById(id) as HTMLInputElement;
  const ask = async () => {
    const query = new URLSearchParams({
      start: byId(fields.start).value,
      end: byId(fields.end).value,
      page: byId(fields.page).value,
    });
    const answer = await fetch(`${piece}?${query}`, { headers: { 'X-Requested-With': 'XMLHttpRequest' } });
    byId(fields.list).innerHTML = await answer.text();
  };
  byId(fields.search).onclick = ask;
  ask();
};

const redrawn = (facts: Mall, form: Form): Routes<Visit, Answer> => {
  const { ordersOf, pictureOf, show, members } = ordersDesk(facts);
  const { fields } = form;

  const piece = (visit: Visit): Answer => {
    const { searchParams: query } = visit.url;
    const found = between(ordersOf(visit), query.get('start'), query.get('end'));
    const page = Number(query.get('page')) || 1;
    const orders = linesPage(found, page, SIZE).map(order =>
      form.order(order, ({ listing }) => pictureOf(listing)),
    );
    const count = linesIn(found);
    const body = orders.join('') || '<p>주문 내역이 없습니다.</p>';
    return { body: body + form.foot(toldBy(visit, count), page, Math.ceil(count / SIZE)) };
  };

  return {
    [form.page]: members(visit => {
      const date = (days: number) => dayOf(daysBefore(visit, days), form.between);
      const path = JSON.stringify(form.piece.slice(form.piece.indexOf('/')));
      return show(
        visit,
        '주문/배송조회',
        `<h1>주문/배송조회</h1><input id="${fields.start}" value="${date(USUAL_DAYS)}"> ~ <input id="${fields.end}" value="${date(0)}"><input type="hidden" id="${fields.page}" value="1"><button id="${fields.search}">조회</button><div id="${fields.list}"></div><script>(${searching})(${path},${JSON.stringify(fields)})</script>`,
      );
    }),
    [form.piece]: visit => (visit.signedIn ? piece(visit) : { status: 401 }),
    [form.one]: members((visit, named) => {
      const no = named.no ?? visit.url.searchParams.get('orderno');
      const order = ordersOf(visit).find(one => form.noOf(one) === no);
      const sums = order
        ? `<p>상품금액 ${won(goodsOf(order))}</p><p>배송비 ${won(goodsOf(order) && order.shipping)}</p><p>결제금액 ${won(charged(order))}</p><p>결제수단 ${order.card}</p>`
        : '<p>없는 주문입니다.</p>';
      return show(visit, '주문상세', `<h1>주문상세</h1>${sums}`);
    }),
  };
};

const wcNo = (order: Order) => `Z${numberOf(order, 6)}`;

export const wconceptOrders = (facts: Mall) =>
  redrawn(facts, {
    page: 'www.wconcept.co.kr/MyPage/MyOrderList',
    piece: 'www.wconcept.co.kr/MyPage/MyOrderListArea',
    one: 'www.wconcept.co.kr/MyPage/MyOrderDetailView',
    fields: {
      list: 'orderListArea',
      start: 'sdate',
      end: 'edate',
      page: 'pageIndex',
      search: 'btnOrderSearch',
    },
    between: '-',
    noOf: wcNo,
    order: (order, pictureOf) => {
      const lines = order.lines.map(line => {
        const { listing, option, price, qty, passage } = line;
        return `<tr><td><img src="${pictureOf(line).replace('https:', '')}" alt="" width="60"><a href="/Product/${listing.no}"><p class="brand">${listing.good.brand}</p><p class="product_name">${plain(listing.name)}</p></a><p class="option">옵션 : SIZE ${optionName(option)}</p></td><td class="qty">${qty}</td><td class="price">${won(price * qty)}</td><td class="delivery">무료</td><td><span name="statusname">${STATES[passage]}</span></td></tr>`;
      });
      return `<h3>주문번호 ${wcNo(order)} 주문일 ${dayOf(order, '.')}</h3><table class="tbl_order_list"><tbody>${lines.join('')}</tbody></table>`;
    },
    foot: count => (count === undefined ? '' : `<p>총 <b id="orderTotalCount">${count}</b>건</p>`),
  });

const ssfNo = (order: Order) => `OD${numberOf(order, 7)}`;

export const ssfOrders = (facts: Mall) =>
  redrawn(facts, {
    page: 'www.ssfshop.com/secured/mypage/listOrder',
    piece: 'www.ssfshop.com/secured/mypage/includeOrderList',
    one: 'www.ssfshop.com/secured/mypage/{no}/orderInfo',
    fields: { list: 'includeOrderList', start: 'startDt', end: 'endDt', page: 'pageNo', search: 'btnSearch' },
    between: '.',
    noOf: ssfNo,
    order: (order, pictureOf) => {
      const lines = order.lines.map((line, at) => {
        const { listing, option, price, qty, passage } = line;
        return `<li data-ord-line="${order.before + at + 1}"><img src="${pictureOf(line)}" alt="" width="60"><span class="brand">[공식] ${listing.good.brand}</span> <span class="name">${plain(listing.name)}</span><span class="option">${option.colour || '기본'}, ${option.size}</span><span class="qty">${qty}개</span><span class="price">${won(price * qty)}</span><em class="state">${STATES[passage]}</em></li>`;
      });
      return `<div class="order-list"><p>${dayOf(order, '.')} | 주문번호 ${ssfNo(order)}</p><ul>${lines.join('')}</ul></div>`;
    },
    foot: (_, page, pages) =>
      `<div class="paging">${inTens(page, pages)
        .map(({ name, to }) => (to === page ? `<strong>${page}</strong>` : `<a href="#">${name}</a>`))
        .join(' ')}</div>`,
  });
