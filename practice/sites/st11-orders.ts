/**
 * The member's orders of a period, fourteen lines to a page, in a frame of the page; behind the last page comes the last
 * one again.
 *
 * Open: where the option and the state of a line stand, and whether what the buyer may do shares the state's cell; the words
 * of an order's page, but for those of its sums.
 */
import type { Answer } from '../exchange.ts';
import { type Bought, between, charged, dayOf, goodsOf, numberOf, type Order } from '../purchases.ts';
import type { Routes } from '../routes.ts';
import { type Mall, optionName, withModel } from './mall.ts';
import { daysBefore, linesIn, linesPage, ordersDesk } from './orders-desk.ts';
import { digits, HEADERS, won } from './page.ts';
import { plain, type Visit } from './site.ts';

const MANAGER = '/my11st/order/BuyManager.tmall';
const TABLE = 'getCancelRequestListAjax';
const SIZE = 14;
const USUAL_DAYS = 30;
const STATES = {
  ordered: '결제완료',
  sent: '<a href="#trace">배송중</a>',
  arrived: '배송완료',
  cancelled: '취소완료',
  returned: '반품완료',
};
/** What the buyer may do about a line. */
const OFFERS = ['구매확정', '교환신청', '반품신청']
  .map(name => `<button type="button">${name}</button>`)
  .join(' ');

export const st11Orders = (facts: Mall): Routes<Visit, Answer> => {
  const { ordersOf, pictureOf, show, members } = ordersDesk(facts);
  const noOf = (order: Order) => numberOf(order, 9);

  const rowOf = ({ habits }: Visit, order: Order, line: Bought, at: number) => {
    const { listing, option, price, qty, passage } = line;
    const head = `<td class="first" rowspan="${order.lines.length}"><p class="odr_date">${dayOf(order)} (${noOf(order)})</p><a class="bt_detailview" href="javascript:goOrderDetail('${noOf(order)}')">상세보기</a></td>`;
    return `<tr>${at ? '' : head}<td><img src="${pictureOf(listing).replace('https:', '')}" alt="" width="60"><div class="cont"><p>슈즈스토어11</p><p><a href="https://www.11st.co.kr/products/${listing.no}">[${listing.good.brand}] ${plain(withModel(listing))}</a></p><p class="option">사이즈 : ${optionName(option)}</p></div></td><td><strong>${digits(price * qty)}</strong>원<p class="fnt_1">(${qty}개)</p></td><td><p class="fnt_2">${order.shipping ? won(order.shipping) : '무료'}</p></td><td>${STATES[passage]}${habits.has('one-cell') ? ' ' : '</td><td>'}${passage === 'sent' || passage === 'arrived' ? OFFERS : ''}</td></tr>`;
  };

  const table = (visit: Visit): Answer => {
    const { searchParams: query } = visit.url;
    const from = query.get('shDateFrom') || dayOf(daysBefore(visit, USUAL_DAYS));
    const found = between(ordersOf(visit), from, query.get('shDateTo'));
    const last = Math.max(1, Math.ceil(linesIn(found) / SIZE));
    const orders = linesPage(found, Math.min(last, Number(query.get('pageNumber')) || 1), SIZE);
    const rows = orders.flatMap(order => order.lines.map((line, at) => rowOf(visit, order, line, at)));
    const empty = '<tr><td colspan="6">조회된 주문 내역이 없습니다.</td></tr>';
    return {
      headers: HEADERS,
      body: `<!doctype html><meta charset="utf-8"><table><thead><tr><th>주문일자</th><th>상품정보</th><th>금액</th><th>배송비</th><th>상태</th><th>신청</th></tr></thead><tbody>${rows.join('') || empty}</tbody></table>`,
    };
  };

  const one = (visit: Visit): Answer => {
    const order = ordersOf(visit).find(known => noOf(known) === visit.url.searchParams.get('ordNo'));
    if (!order) return show(visit, '주문상세', '<p>없는 주문입니다.</p>');
    const shipping = goodsOf(order) ? order.shipping : 0;
    return show(
      visit,
      '주문상세',
      `<h1>주문상세</h1><h2>결제정보</h2><div>총 결제금액</div><div>${won(charged(order))}</div><div>상품금액</div><div>${won(goodsOf(order))}</div><div>배송비</div><div>${won(shipping)}</div><div>${order.card}</div>`,
    );
  };

  return {
    [facts.orders!]: members(visit => {
      const query = new URLSearchParams(visit.url.searchParams);
      query.set('method', TABLE);
      query.set('rows', String(SIZE));
      return show(
        visit,
        '주문/배송조회',
        `<h1>주문/배송조회</h1><iframe title="주문 목록" src="${plain(`${MANAGER}?${query}`)}" width="100%" height="900"></iframe>`,
      );
    }),
    [`buy.11st.co.kr${MANAGER}`]: members(visit =>
      visit.url.searchParams.get('method') === TABLE ? table(visit) : one(visit),
    ),
  };
};
