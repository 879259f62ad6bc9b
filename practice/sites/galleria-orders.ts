/**
 * The member's orders of half a year at most, five to a page; the rows come as a piece of page.
 *
 * Open: the fields of the period; brand, name, count, price and picture of a line; that its own number stands only in the
 * link to its parcel.
 */
import type { Answer } from '../exchange.ts';
import { type Bought, between, dayOf, numberOf, type Order } from '../purchases.ts';
import type { Routes } from '../routes.ts';
import { type Mall, optionName } from './mall.ts';
import { daysBefore, inTens, ordersDesk, pageOf } from './orders-desk.ts';
import { digits } from './page.ts';
import { plain, type Visit } from './site.ts';

/**
 * Used for the route and handed to the page's script, so the address that is asked and the one
 * that answers cannot drift apart.
 */
const PIECE = '/mypage/getOrderList.action';
const SIZE = 5;
const USUAL_DAYS = 30;
/**
 * Six calendar months are never longer than this, as from 1 March to 1 September.
 */
const MOST_DAYS = 184;
const DAY = 86_400_000;
const STATES = {
  ordered: '상품준비중',
  sent: '배송중',
  arrived: '구매확정',
  cancelled: '취소완료',
  returned: '반품완료',
};

/** What the page's own script does; sent along as its text. */
const listing = (piece: string) => {
  // Nothing from outside may be used in this function, because only its text reaches the page; the
  // address comes in as `piece`.
  const byId = (id: string) => document.getElementById(id) as HTMLInputElement;
  const ask = async (page: number) => {
    const query = new URLSearchParams({
      page_idx: String(page),
      date_start: byId('date_start').value,
      date_end: byId('date_end').value,
    });
    const answer = await fetch(`${piece}?${query}`, { headers: { 'X-Requested-With': 'XMLHttpRequest' } });
    byId('orderList').innerHTML = await answer.text();
  };
  byId('search_btn').onclick = () => ask(1);
  // The handler sits on the container, not on the links, because each answer replaces the links
  // and the container stays.
  byId('orderList').onclick = ({ target }) => {
    const { value } = (target as HTMLElement).closest('a')?.dataset ?? {};
    // An arrow that leads to the page already shown carries an empty value, so pressing it asks
    // nothing.
    if (value) ask(Number(value));
  };
  // The page arrives with an empty list, so the first page is asked for at once, with the period
  // its fields hold.
  ask(1);
};

export const galleriaOrders = (facts: Mall): Routes<Visit, Answer> => {
  const { ordersOf, pictureOf, show, members } = ordersDesk(facts);
  const noOf = (order: Order) => numberOf(order, 7);

  const lineOf = (order: Order, { listing, option, price, qty, passage }: Bought, at: number) => {
    // The number of the order and that of the line, counted from 1, stand in this link's call.
    const parcel = `<a href="#none" onclick="deliInfoLayer('${noOf(order)}','${at + 1}','1')">배송조회</a>`;
    const isSent = passage === 'sent' || passage === 'arrived';
    // The price is that of the whole line: two pieces at 30000 show 60000.
    return `<tr name="goods_info" data-goods-no="${listing.no}"><td><img src="${pictureOf(listing).replace('.co.kr/', '.co.kr/cmd/RESIZE_100/src/')}" alt="" width="60"></td><td><p class="brd">${listing.good.brand}</p><p class="gd_name">[갤러리아] ${plain(listing.name)}</p><span class="opt">${optionName(option)}</span></td><td><span class="cdt">${qty}개</span></td><td><span class="prc"><b>${digits(price * qty)}</b>원</span></td><td><span class="state">${STATES[passage]}</span>${isSent ? parcel : ''}</td></tr>`;
  };
  const box = (order: Order) =>
    `<div class="odr_top"><span>${dayOf(order, '.')}</span> <span>주문번호 ${noOf(order)}</span></div><table><tbody>${order.lines.map((line, at) => lineOf(order, line, at)).join('')}</tbody></table>`;

  return {
    [facts.orders!]: members(visit => {
      // Counts back from the time of the visit, so the period first shown is the last 30 days up
      // to today.
      const field = (id: string, days: number) =>
        `<input id="${id}" value="${dayOf(daysBefore(visit, days))}">`;
      return show(
        visit,
        '주문/배송 조회',
        `<h1>주문/배송 조회</h1>${field('date_start', USUAL_DAYS)} ~ ${field('date_end', 0)}<button id="search_btn">조회</button><div id="orderList"></div><script>(${listing})('${PIECE}')</script>`,
      );
    }),
    [`www.galleria.co.kr${PIECE}`]: (visit): Answer => {
      // The piece checks the sign-in itself. A stranger gets `facts.closed`, the script that leads
      // to the login, in place of rows.
      if (!visit.signedIn) return { body: facts.closed };
      const { searchParams: query } = visit.url;
      const [from = '', to = ''] = ['date_start', 'date_end'].map(key => query.get(key) ?? '');
      // A longer period is refused, not cut. From 2025-01-01, an end on 2025-07-04 is 184 days
      // later and passes; one day more gets the message. A bound that is missing or is no date
      // makes the difference NaN, and the comparison lets it through.
      if (Date.parse(to) - Date.parse(from) > MOST_DAYS * DAY) {
        return { body: '<p>조회기간은 최대 6개월까지 가능합니다.</p>' };
      }
      const found = between(ordersOf(visit), from, to);
      const page = Number(query.get('page_idx')) || 1;
      // The `to` inside is the page a link leads to and hides the end of the period from above.
      const pages = inTens(page, Math.ceil(found.length / SIZE), true).map(({ name, to }) => {
        if (name === `${page}`) return `<strong>${page}</strong>`;
        // A name that is a number becomes a plain page link; the others are arrows, whose name
        // stands only in the `alt` of a picture.
        const [mark, text] = Number(name) ? ['num', name] : ['arrow', `<img alt="${name}">`];
        // The empty value for the current page is what the script's `if (value)` relies on.
        return `<a href="#none" class="${mark}" data-value="${to === page ? '' : to}">${text}</a>`;
      });
      const orders = pageOf(found, page, SIZE).map(box).join('');
      return {
        body: `${orders || '<p>주문 내역이 없습니다.</p>'}<div class="paging">${pages.join(' ')}</div>`,
      };
    },
  };
};
