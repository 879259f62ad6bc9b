/**
 * The member's orders, fourteen lines to a page, three months unless a period is given.
 *
 * Open: all classes of the order layer; that nothing tells a line from the others of its order.
 */
import type { Answer } from '../exchange.ts';
import { type Bought, between, charged, dayOf, numberOf, type Order, ordersAt } from '../purchases.ts';
import type { Routes } from '../routes.ts';
import { type Mall, optionName, shelf } from './mall.ts';
import { inTens, linesIn, linesPage } from './orders-desk.ts';
import { won } from './page.ts';
import { shopFront } from './shop.ts';
import { plain, type Visit } from './site.ts';

const SIZE = 14;
const USUAL_DAYS = 90;
const DAY = 86_400_000;
const STATES = {
  ordered: '결제완료',
  sent: '배송중',
  arrived: '배송완료',
  cancelled: '주문취소완료',
  returned: '반품완료',
};
/** Whoever ordered the last one in vain finds this instead. */
const SOLD_OUT = '상품품절';

export const ssgOrders = (facts: Mall): Routes<Visit, Answer> => {
  const { all: listings, pictureOf } = shelf(facts);
  const { show, members } = shopFront(facts);
  const noOf = (order: Order) => numberOf(order, 6).replace(/^(.{8})/, '$1-');

  const lineOf = ({ listing, option, price, qty, passage }: Bought, _: number, { length }: Bought[]) =>
    `<li class="myodr_unit"><img src="${pictureOf(listing)}" alt="" width="60"><strong class="tx_brand">${listing.good.brand}</strong> <span class="tx_name">${plain(listing.name)}</span><span class="tx_option">옵션 : ${optionName(option)}</span><span class="tx_qty">수량 ${qty}개</span><em class="tx_price">${won(price * qty)}</em><span class="tx_state">${passage === 'cancelled' && length === 1 ? SOLD_OUT : STATES[passage]}</span></li>`;
  const box = (order: Order) =>
    `<div class="myodr_tbl_order"><p class="myodr_order_info">${dayOf(order, '.')} 주문번호 ${noOf(order)} <a href="/myssg/orderInfoDetail.ssg?orordNo=${noOf(order).replace('-', '')}&viewType=Ssg">상세보기</a></p><ul>${order.lines.map(lineOf).join('')}</ul></div>`;

  const list = (visit: Visit) => {
    const { searchParams: query } = visit.url;
    const from = query.get('startDate') ?? dayOf({ at: visit.now - USUAL_DAYS * DAY }, '.');
    const to = query.get('endDate') ?? dayOf({ at: visit.now }, '.');
    const found = between(ordersAt(visit.site, { id: facts.id, listings }), from, to);
    const page = Number(query.get('page')) || 1;
    const pages = inTens(page, Math.ceil(linesIn(found) / SIZE), true).map(({ name, to }) => {
      const next = new URLSearchParams(query);
      next.set('page', String(to));
      return name === `${page}` ? `<strong>${page}</strong>` : `<a href="?${next}">${name}</a>`;
    });
    const boxes = linesPage(found, page, SIZE).map(box);
    return show(
      visit,
      '주문/배송조회',
      `<h1>주문/배송조회</h1><p>조회기간 ${from} ~ ${to}</p>${boxes.join('') || '<p>주문 내역이 없습니다.</p>'}<div class="com_paginate">${pages.join(' ')}</div>`,
    );
  };

  const detail = (visit: Visit) => {
    const no = visit.url.searchParams.get('orordNo');
    const order = ordersAt(visit.site, { id: facts.id, listings }).find(
      one => noOf(one).replace('-', '') === no,
    );
    return show(
      visit,
      '주문상세',
      order ? `${box(order)}<p>총 결제금액 ${won(charged(order))}</p>` : '<p>없는 주문입니다.</p>',
    );
  };

  return {
    'pay.ssg.com/myssg/orderInfo.ssg': members(list),
    'pay.ssg.com/myssg/orderInfoDetail.ssg': members(detail),
  };
};
