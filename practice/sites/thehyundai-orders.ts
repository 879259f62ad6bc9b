/**
 * All orders of the member, ten at a time; more come when one scrolls to the end.
 *
 * Open: the page's address; the keys of the request; all names in its answer but `result`, `totalPages`, `ordNo` and
 * `imgPath`; that the amount of a line is what was paid for it.
 */
import type { Answer } from '../exchange.ts';
import { type Bought, dayOf, numberOf, type Order } from '../purchases.ts';
import type { Routes } from '../routes.ts';
import { https } from './address.ts';
import { type Mall, optionName } from './mall.ts';
import { offOf, ordersDesk, pageOf, STATES, toldBy } from './orders-desk.ts';
import type { Visit } from './site.ts';

const API = 'hi.thehyundai.com/proxy/v1/od/mypage/myOrderList';
const PICTURES = 'image.thehyundai.com/static/';
const SIZE = 8;

/** What the page's own program does; sent along as its text. */
const listing = (api: string, pictures: string) => {
  const list = document.querySelector('main ul')!;
  let [page, isWhole, isBusy] = [0, false, false];
  const more = async () => {
    if (isWhole || isBusy) return;
    isBusy = true;
    const answer = await fetch(`${api}?${new URLSearchParams({ page: String(page++) })}`);
    const { data } = await answer.json();
    for (const { slitmNm, imgPath } of data.orderList.result) {
      const line = Object.assign(document.createElement('li'), { textContent: slitmNm });
      line.prepend(Object.assign(document.createElement('img'), { src: pictures + imgPath, alt: '' }));
      line.style.minHeight = '60vh';
      list.append(line);
    }
    isWhole = data.orderList.paging.last;
    isBusy = false;
  };
  addEventListener('scroll', () => {
    if (scrollY + innerHeight > document.documentElement.scrollHeight - 300) more();
  });
  more();
};

export const thehyundaiOrders = (facts: Mall): Routes<Visit, Answer> => {
  const { ordersOf, pictureOf, show, members } = ordersDesk(facts);

  const lineOf = (order: Order, line: Bought, at: number) => {
    const { listing: product, option, price, qty, passage } = line;
    return {
      ordNo: numberOf(order, 6),
      ordPtcSeq: at + 1,
      ordDt: dayOf(order, ''),
      lastOrdStatGbcdNm: STATES[passage],
      brndNm: product.good.brand,
      slitmNm: `(백화점) ${product.name}`,
      uitmTotNm: optionName(option),
      ordQty: qty,
      stlmAmt: price * qty - offOf(order, line),
      sellPrc: price,
      imgPath: new URL(pictureOf(product)).pathname.replace('/static/', ''),
    };
  };

  return {
    [facts.orders!]: members(visit =>
      show(
        visit,
        '주문/배송조회',
        `<h1>주문/배송조회</h1><ul></ul><script>(${listing})(${JSON.stringify(https(API))},${JSON.stringify(https(PICTURES))})</script>`,
      ),
    ),
    [API]: (visit): Answer => {
      if (!visit.signedIn) return { status: 401, body: { message: 'Unauthorized' } };
      const orders = ordersOf(visit);
      const page = Number(visit.url.searchParams.get('page')) || 0;
      const result = pageOf(orders, page + 1, SIZE).flatMap(order =>
        order.lines.map((line, at) => lineOf(order, line, at)),
      );
      const pages = Math.ceil(orders.length / SIZE);
      const paging = { pageNumber: page, totalPages: toldBy(visit, pages), last: page + 1 >= pages };
      return { body: { code: '0000', data: { orderList: { result, paging } } } };
    },
  };
};
