/**
 * The member's orders: the page asks for fifteen at a time, and for more as it is scrolled.
 *
 * Open: the names of the period in the page's own address (here those of the interface); how the count is answered; the
 * name of the card.
 */
import type { Answer } from '../../exchange.ts';
import {
  type Bought,
  between,
  dayOf,
  goodsOf,
  numberOf,
  type Order,
  ordersAt,
  timeOf,
} from '../../purchases.ts';
import type { Routes } from '../../routes.ts';
import { https } from '../address.ts';
import { optionName, shelf } from '../mall.ts';
import { isGone, keepsPeriod, toldBy } from '../orders-desk.ts';
import { shopFront } from '../shop.ts';
import type { Visit } from '../site.ts';
import { FACTS, WEB } from './facts.ts';

const API = 'api.musinsa.com/api2/claim/store/mypage/integration/order';
const VIEW = `${WEB}/order-service/my/order/get_order_view`;
/** The page shows three months unless it is told otherwise. */
const USUAL_DAYS = 90;
const DAY = 86_400_000;

const { all: listings, pictureOf } = shelf(FACTS);
const { members } = shopFront(FACTS);
const ordersOf = ({ site }: Visit) => ordersAt(site, { id: 'musinsa', listings });
const noOf = (order: Order) => numberOf(order, 10);

const STATES = {
  ordered: '결제완료',
  sent: '배송중',
  arrived: '구매확정',
  cancelled: '주문취소',
  returned: '환불완료',
};

/** Points come off the first line that was kept. */
const pointsOff = ({ lines, points }: Order, at: number) =>
  at === lines.findIndex(line => !isGone(line)) ? points : 0;

const lineOf = (order: Order, { listing, option, price, qty, passage }: Bought, at: number) => ({
  orderOptionNo: Number(`${order.n}${at + 1}`) + 700_000_000,
  goodsNo: Number(listing.no),
  goodsName: listing.name,
  brandName: listing.good.brand,
  goodsOption: optionName(option),
  originGoodsOption: optionName(option),
  quantity: qty,
  receiveAmount: price * qty - pointsOff(order, at),
  orderStateText: STATES[passage],
  goodsImage: pictureOf(listing).replace('https:', ''),
});

const recordOf = (order: Order) => ({
  orderNo: noOf(order),
  orderDatetime: `${dayOf(order)} ${timeOf(order)}`,
  isOnline: true,
  orderOptionList: order.lines.map((line, at) => lineOf(order, line, at)),
});

const period = (visit: Visit) => {
  const { searchParams: query } = visit.url;
  const [from, to] = [query.get('startDate'), query.get('endDate')];
  return between(ordersOf(visit), from || dayOf({ at: visit.now - USUAL_DAYS * DAY }), to);
};

/** What the page's own script does; sent along as its text. */
const growing = (api: string, size: number, address: string) => {
  const list = document.querySelector('main ul')!;
  const own = new URLSearchParams(address);
  const ask = async (path: string, more: Record<string, string>) => {
    const query = new URLSearchParams({
      searchText: '',
      startDate: own.get('startDate') ?? '',
      endDate: own.get('endDate') ?? '',
      ...more,
    });
    const answer = await fetch(`${api}${path}?${query}`, { credentials: 'include' });
    return answer.json();
  };
  let [offset, isBusy, isWhole] = [0, false, false];
  const more = async () => {
    if (isBusy || isWhole) return;
    isBusy = true;
    const { data } = await ask('', { size: String(size), onlineOffset: String(offset) });
    for (const order of data) {
      const item = document.createElement('li');
      item.textContent = `${order.orderDatetime} · ${order.orderNo} · ${order.orderOptionList.map((line: { goodsName: string }) => line.goodsName).join(', ')}`;
      list.append(item);
    }
    offset += data.length;
    isWhole = data.length < size;
    isBusy = false;
  };
  ask('/count', {});
  more();
  addEventListener('scroll', () => {
    if (scrollY + innerHeight > document.documentElement.scrollHeight - 300) more();
  });
};

const SIZE = 15;
const FAILED: Answer = { status: 401, body: { meta: { result: 'FAIL', errorCode: 'UNAUTHORIZED' } } };

const list = (visit: Visit): Answer => {
  if (!visit.signedIn) return FAILED;
  const offset = Number(visit.url.searchParams.get('onlineOffset')) || 0;
  const data = period(visit)
    .slice(offset, offset + SIZE)
    .map(recordOf);
  return { body: { meta: { result: 'SUCCESS', onlineOffset: offset + data.length }, data } };
};

/** The latest orders it can always count. */
const count = (visit: Visit): Answer => {
  if (!visit.signedIn) return FAILED;
  const { length } = period(visit);
  const isLatest = visit.url.searchParams.get('endDate') === dayOf({ at: visit.now });
  return { body: { data: isLatest ? length : toldBy(visit, length) } };
};

const view = (visit: Visit, { no }: Record<string, string>): Answer => {
  if (!visit.signedIn) return { body: '<!doctype html><title>로그인</title>' };
  const order = ordersOf(visit).find(one => noOf(one) === no);
  if (!order) return { body: { result: 'INVALID_DATA' } };
  const goods = Math.max(0, goodsOf(order) - order.points);
  return {
    body: {
      result: 'SUCCESS',
      orderInfo: {
        recv_amt: goods,
        promotion_discount_amt: order.coupon,
        without_recv_amt_promotion_discount_amt: Math.max(0, goods - order.coupon),
        use_point_amt: order.points,
        pay_type_nm: order.card,
      },
      orderList: [{ orderDatetime: dayOf(order) }],
    },
  };
};

export const ORDERS: Routes<Visit, Answer> = {
  [`${WEB}/order/order-list`]: members(visit =>
    shopFront(FACTS).show(
      visit,
      '주문내역',
      `<h1>주문내역</h1><ul style="min-height:120vh"></ul><script>(${growing})(${JSON.stringify(https(API))},${SIZE},${keepsPeriod(visit) ? "''" : 'location.search'})</script>`,
    ),
  ),
  [API]: list,
  [`${API}/count`]: count,
  [`${VIEW}/{no}`]: view,
};
