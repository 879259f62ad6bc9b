/**
 * Payments with their orders at both houses: Gmarket's page asks for five at a time, Auction's is a table that grows.
 *
 * Open at Gmarket: the price, brand and option values of an order; the sums in a payment's answer.
 * Open at Auction: the page's own choice of a period; the rows of an order's page; that the shipping is in a payment's sum.
 */
import type { Answer } from '../../exchange.ts';
import { type Bought, between, charged, dayOf, goodsOf, type Order } from '../../purchases.ts';
import type { Routes } from '../../routes.ts';
import { https } from '../address.ts';
import { type Mall, optionName, withModel } from '../mall.ts';
import { daysBefore, isGone, offOf, ordersDesk, pageOf, STATES, toldBy } from '../orders-desk.ts';
import { digits, won } from '../page.ts';
import { plain, type Visit } from '../site.ts';

/** A payment, and each line in it as an order of its own. */
const payOf = (order: Order) => 5_100_000_000 + order.n * 977;
/**
 * Adds the line's index as a last digit to the payment number: order 3 pays as 5,100,002,931, and
 * its second line is 51,000,029,311. indexOf compares by identity, so the line must be the very
 * object held in order.lines; a copy would give -1.
 */
const noOf = (order: Order, line: Bought) => payOf(order) * 10 + order.lines.indexOf(line);

// ---- Gmarket --------------------------------------------------------------------------------------------

const PAYS = 'my.gmarket.co.kr/api/pays/paging';
/**
 * Both the detail page's fetch and the route below append the payment number to this address.
 */
const ONE = 'my.gmarket.co.kr/api/pay-detail';
const SIZE = 5;
/**
 * Applies only when the query gives no readable start date.
 */
const USUAL_DAYS = 90;

/** What the list's own program does; sent along as its text. */
const asking = (api: string) => {
  // Once sent as text this function has lost its module, so the address must come in as an
  // argument and constants from above cannot be used.
  const list = document.querySelector('main ul')!;
  // The page's own query is passed on whole, so a page number or period in its address reaches the
  // API unchanged. Without a query the first page is asked for.
  fetch(`${api}${location.search || '?pageNo=1'}`)
    .then(answer => answer.json())
    .then(({ data }) => {
      for (const { payNo } of data.payBundleList)
        list.append(Object.assign(document.createElement('li'), { textContent: payNo }));
    });
};

/**
 * Serves two pages that hold almost nothing and two API addresses that their scripts call. The
 * pages go through members; the API handlers check signedIn themselves and answer with a 401 in
 * JSON.
 */
export const gmarketOrders = (facts: Mall): Routes<Visit, Answer> => {
  const { ordersOf, show, members } = ordersDesk(facts);
  const refused: Answer = { status: 401, body: { resultCode: 401 } };

  // Used by both the list and the detail answer, so an order looks the same in each. Its
  // orderAmount is price times quantity, before discounts and shipping; the detail adds those sums
  // beside it.
  const orderOf = (order: Order, line: Bought) => {
    const { listing, option, price, qty, passage } = line;
    return {
      orderNo: noOf(order, line),
      displayOrderStatusName: STATES[passage],
      orderQuantity: qty,
      orderPrice: { orderAmount: price * qty },
      orderItem: {
        itemNo: listing.no,
        itemName: `(무료배송)${withModel(listing)}`,
        brandName: listing.good.brand,
        itemOptionList: [{ itemOptionName: '사이즈', itemOptionValue: optionName(option) }],
      },
    };
  };

  const list = (visit: Visit): Answer => {
    if (!visit.signedIn) return refused;
    const { searchParams: query } = visit.url;
    // Date.parse gives NaN for missing or unreadable text, and NaN is falsy, so the default start
    // takes over.
    const from = Date.parse(query.get('searchStartDate') ?? '') || daysBefore(visit, USUAL_DAYS).at;
    const to = Date.parse(query.get('searchEndDate') ?? '') || visit.now;
    // The start is included and the end is not: an order placed exactly at the end time is left
    // out.
    const found = ordersOf(visit).filter(({ at }) => at >= from && at < to);
    // A missing, zero or non-numeric page number becomes 1.
    const pageNo = Number(query.get('pageNo')) || 1;
    // SIZE counts payments, not lines, so a page may hold more than five orders when a payment has
    // several.
    const payBundleList = pageOf(found, pageNo, SIZE).map(order => ({
      payNo: payOf(order),
      payDate: new Date(order.at).toISOString(),
      orderList: order.lines.map(line => orderOf(order, line)),
    }));
    // Counts the payments of the whole period, not just those on this page.
    const totalCount = toldBy(visit, found.length);
    return { body: { data: { pageNo, pageSize: SIZE, totalCount, payBundleList } } };
  };

  /** The shipping is paid with the first order that was kept. */
  const one = (visit: Visit, { pay }: Record<string, string>): Answer => {
    if (!visit.signedIn) return refused;
    // The number from the address is text, so the computed one is turned into text before the
    // strict comparison.
    const order = ordersOf(visit).find(known => String(payOf(known)) === pay);
    if (!order) return { status: 404, body: {} };
    // Stays undefined when all lines are gone; then no line matches it and no shipping is charged.
    const first = order.lines.find(line => !isGone(line));
    const orderList = order.lines.map(line => {
      const deliveryFee = line === first ? order.shipping : 0;
      // Two pieces at 10,000 with 2,000 off and 3,000 shipping come to 20,000 - 2,000 + 3,000 =
      // 21,000. A line that is gone has no shipping in this sum, so its refund covers the goods
      // alone.
      const paymentAmount = line.price * line.qty - offOf(order, line) + deliveryFee;
      const refundAmount = isGone(line) ? paymentAmount : 0;
      return { ...orderOf(order, line), paymentAmount, deliveryFee, refundAmount };
    });
    return { body: { data: { payNo: payOf(order), orderList } } };
  };

  return {
    [facts.orders!]: members(visit =>
      show(
        visit,
        '전체 주문내역',
        `<h1>전체 주문내역</h1><ul></ul><script>(${asking})(${JSON.stringify(https(PAYS))})</script>`,
      ),
    ),
    'my.gmarket.co.kr/ko/pc/detail/basic/{pay}': members((visit, { pay = '' }) =>
      show(
        visit,
        '주문상세',
        `<h1>주문상세</h1><script>fetch(${JSON.stringify(`${https(ONE)}/${pay}`)}).then(answer=>answer.json())</script>`,
      ),
    ),
    [PAYS]: list,
    [`${ONE}/{pay}`]: one,
  };
};

// ---- Auction --------------------------------------------------------------------------------------------

const LIST = 'escrow.auction.co.kr/Close/OrderProcessList.aspx';
/**
 * Serves both as the number of payments shown at first and as the number each press of the button
 * adds.
 */
const AT_FIRST = 10;
/**
 * The keys are what the form posts and the names are what the links show.
 */
const TERMS: Record<string, { name: string; days: number }> = {
  '1M': { name: '1개월', days: 30 },
  '3M': { name: '3개월', days: 91 },
  '1Y': { name: '1년', days: 365 },
};

/** How the table grows; sent along as its text. */
const growing = (size: number) => {
  const left = document.getElementById('hidMoreInvokeItemCnt') as HTMLInputElement;
  // The templates are looked up afresh on each call, because those already shown have been
  // removed.
  const hidden = () => [...document.querySelectorAll<HTMLTemplateElement>('main template')];
  document.querySelector<HTMLElement>('#divBottomMoreBar a.load-more')!.onclick = () => {
    const body = document.querySelector('.order-list-table tbody')!;
    // slice works on a plain array, so removing templates inside the loop does not make it skip
    // one. With fewer than size left, it takes what there is.
    for (const payment of hidden().slice(0, size)) {
      // Appending a template's content moves its rows out and leaves it empty. The template has to
      // be removed too, or the next press would pick it again and the count would not fall.
      body.append(payment.content);
      payment.remove();
    }
    left.value = String(hidden().length);
  };
};

export const auctionOrders = (facts: Mall): Routes<Visit, Answer> => {
  const { ordersOf, pictureOf, show, members } = ordersDesk(facts);

  // One table row per line. The date and total belong to the whole payment, so only the first row
  // has them, spanning the rest: with three lines the first row has four cells and the others two.
  // Leaving them in later rows would push the columns out of place.
  const rowsOf = (order: Order) =>
    order.lines
      .map((line, at) => {
        const { listing, option, price, qty, passage } = line;
        const rows = `rowspan="${order.lines.length}"`;
        const head = `<td class="date-num" ${rows}><strong>${dayOf(order)}</strong><a href="#"><span>${payOf(order)}</span></a></td>`;
        const total = `<td class="total-charge" ${rows}><span class="num">${digits(charged(order))}</span>원</td>`;
        // Dropping the scheme leaves an image address that begins with two slashes and follows the
        // page's own scheme.
        return `<tr id="tr${noOf(order, line)}">${at ? '' : head}<td><span class="product-thumbnail"><img src="${pictureOf(listing).replace('https:', '')}" alt="" width="60"></span><p class="product-order-num">주문번호 <button type="button">${noOf(order, line)}</button></p><p class="product-name">[${listing.good.brand}] ${plain(withModel(listing))}</p><ul class="product-order-option"><li>${optionName(option).replace('/', ' / ')} / ${won(price)} / ${qty}개</li></ul></td>${at ? '' : total}<td class="status"><span class="status-msg">${STATES[passage]}</span></td></tr>`;
      })
      .join('');

  const list = (visit: Visit) => {
    // A plain visit posts no term and gets three months. A term that is not in TERMS also falls
    // back to 91 days.
    const term = visit.form.get('term') ?? '3M';
    const found = between(ordersOf(visit), dayOf(daysBefore(visit, TERMS[term]?.days ?? 91)));
    const later = found.slice(AT_FIRST);
    const hidden = (id: string, value: string | number) =>
      `<input type="hidden" id="${id}" value="${value}">`;
    // The browser exposes the elements with ids term and period as globals; the link fills the
    // hidden field, submits the form by POST and returns false so that its own href is not
    // followed.
    const terms = Object.entries(TERMS).map(
      ([value, { name }]) =>
        `<a href="#" onclick="term.value='${value}';period.submit();return false">${name}</a>`,
    );
    // The two counts have different units: what is left to load is counted in payments, the total
    // in lines. Twelve payments of two lines each give 2 and 24.
    return show(
      visit,
      '전체 주문내역',
      `<h1>전체 주문내역</h1><form id="period" method="post"><input type="hidden" name="__VIEWSTATE" value="practice"><input type="hidden" id="term" name="term">${terms.join(' ')}</form>${hidden('hidSearchTerm', term)}${hidden('hidMoreInvokeItemCnt', later.length)}${hidden('hidTotalItemCnt', found.flatMap(({ lines }) => lines).length)}
<table class="order-list-table"><tbody>${found.slice(0, AT_FIRST).map(rowsOf).join('')}</tbody></table>${later.map(order => `<template>${rowsOf(order)}</template>`).join('')}<div id="divBottomMoreBar"><a class="load-more" href="#more">더보기</a></div><script>(${growing})(${AT_FIRST})</script>`,
    );
  };

  const one = (visit: Visit) => {
    const no = visit.url.searchParams.get('order_no');
    // The order is put together again from its parts, but lines is still the same array with the
    // same objects, so noOf finds each line by identity.
    const order = ordersOf(visit).find(({ lines, ...rest }) =>
      lines.some(line => String(noOf({ lines, ...rest }, line)) === no),
    );
    if (!order) return show(visit, '주문상세', '<p>없는 주문입니다.</p>');
    // When the goods sum to 0, the && yields that 0 in place of the shipping.
    const rows = {
      주문금액: won(goodsOf(order)),
      배송비: won(goodsOf(order) && order.shipping),
      '총 결제금액': won(charged(order)),
      결제수단: order.card,
    };
    return show(
      visit,
      '주문상세',
      `<div id="uxazip"><table class="order-detail-table"><tbody>${Object.entries(rows)
        .map(([name, value]) => `<tr><th>${name}</th><td>${value}</td></tr>`)
        .join('')}</tbody></table></div>`,
    );
  };

  // The list answers GET and POST alike, since the choice of a period posts back to the same
  // address.
  return {
    [LIST]: members(list),
    [`POST ${LIST}`]: members(list),
    'escrow.auction.co.kr/Close/OrderProcessDetailLayer.aspx': members(one),
  };
};
