/**
 * All orders of the member, ten at a time; more come when one scrolls to the end.
 *
 * Open: the keys of the request; in its answer the order's sums `totStlmAmt` and `stlmAmt` (what was paid, with the
 * shipping), and of a line `ordAmt`, `dlvcAmt` (its shipping), `rmndQty` (what was not cancelled) and `modlNm`.
 */
import type { Answer } from '../exchange.ts';
import { type Bought, charged, goodsOf, numberOf, type Order } from '../purchases.ts';
import type { Routes } from '../routes.ts';
import { https } from './address.ts';
import { type Mall, optionName } from './mall.ts';
import { isGone, ordersDesk, pageOf, STATES } from './orders-desk.ts';
import type { Visit } from './site.ts';

const API = 'api.hmall.com/api/hf/od/v1/mypage/shpg-inf/list';
const SIZE = 10;

/** What the page's own program does; sent along as its text. */
const listing = (api: string, size: number) => {
  const list = document.querySelector('main ul')!;
  let [page, isWhole, isBusy] = [0, false, false];
  const more = async () => {
    if (isWhole || isBusy) return;
    isBusy = true;
    const query = new URLSearchParams({ pageNo: String(++page), pageSize: String(size) });
    const answer = await fetch(`${api}?${query}`, { credentials: 'include' });
    const { respData } = await answer.json();
    const orders: Record<string, string>[] = respData.data.ordNoList;
    for (const { ordNo } of orders)
      list.append(Object.assign(document.createElement('li'), { textContent: ordNo }));
    isWhole = orders.length < size;
    isBusy = false;
  };
  addEventListener('scroll', () => {
    if (scrollY + innerHeight > document.documentElement.scrollHeight - 300) more();
  });
  more();
};

export const hmallOrders = (facts: Mall): Routes<Visit, Answer> => {
  const { ordersOf, show, members } = ordersDesk(facts);

  const itemOf = (order: Order, line: Bought, at: number) => {
    const { listing: product, option, price, qty, passage } = line;
    return {
      ordPtcSeq: at + 1,
      slitmNm: `[${product.good.brand}] ${product.name}`,
      uitmTotNm: optionName(option),
      modlNm: product.good.model,
      lastOrdStatGbcdNm: STATES[passage],
      ordQty: qty,
      rmndQty: isGone(line) ? 0 : qty,
      ordAmt: price * qty,
      dlvcAmt: at ? 0 : order.shipping,
    };
  };

  const list = (visit: Visit): Answer => {
    if (!visit.signedIn) return { status: 401, body: { respCode: '9401' } };
    const page = Number(visit.url.searchParams.get('pageNo')) || 1;
    const ordNoList = pageOf(ordersOf(visit), page, SIZE).map(order => ({
      ordNo: numberOf(order, 6),
      ordDtm: new Date(order.at).toISOString(),
      totStlmAmt: charged(order),
      stlmAmt: goodsOf(order) ? charged(order) : 0,
      ordItemList: order.lines.map((line, at) => itemOf(order, line, at)),
    }));
    return { body: { respCode: '0000', respData: { data: { ordNoList } } } };
  };

  return {
    [facts.orders!]: members(visit =>
      show(
        visit,
        '주문/배송 내역',
        `<h1>주문/배송 내역</h1><ul style="min-height:120vh"></ul><script>(${listing})(${JSON.stringify(https(API))},${SIZE})</script>`,
      ),
    ),
    [API]: list,
  };
};
