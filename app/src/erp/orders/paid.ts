/** Some malls tell one sum for an order: what was paid for the goods in it. */
import { inPage } from '../../core/page-script.ts';
import type { Paid, Run } from './frame.ts';
import { type ErpOrderRow, won } from './line-format.ts';

export const GONE = /취소|반품|환불/;
const OVER = /(취소|반품|환불)\s*((완료|됨)(?!\s*[가-힣])|$)/;
/** It may still come to nothing, or turn out to be an exchange: only a plain end is one. */
export const isUnderWay = (state: string) => GONE.test(state) && !OVER.test(state);

/** More than that above the price of the goods no mall takes for bringing them. */
const MOST_SHIPPING = 10_000;
/** What a sum was paid for: the goods that were kept or, where it still counts what was cancelled, all of them. */
export const pricedAt = (sum: number, kept: number, all: number) => (sum > kept + MOST_SHIPPING ? all : kept);

/** The list alone tells the sum, since the order's page could not be read: the shipping may be in it. */
export const UNREAD = '배송비 미확인';
export const isGuess = ({ pay_info, state_text }: ErpOrderRow) =>
  pay_info === UNREAD && !GONE.test(state_text);

export const withoutShipping = (shipping: number) =>
  shipping ? `배송비 ${shipping.toLocaleString('ko-KR')}원 뺌` : '확인됨';

const sumOf = (lines: ErpOrderRow[]) => lines.reduce((sum, { amount }) => sum + amount, 0);

/** A sum for lines that were bought together, with the shipping in it. */
export const paidTogether = (lines: ErpOrderRow[], sum: number, shipping: number): Paid | null => {
  const kept = sumOf(lines.filter(({ state_text }) => !GONE.test(state_text)));
  if (!kept) return null;
  const paid = Math.max(0, sum - shipping);
  return {
    recv: pricedAt(paid, kept, sumOf(lines)),
    paid,
    pay: withoutShipping(shipping),
  };
};

export const goodsPaid = (lines: ErpOrderRow[], orderNo: string, sum: number, shipping: number) =>
  paidTogether(
    lines.filter(line => line.order_no === orderNo),
    sum,
    shipping,
  );

/** Where the list itself tells what was paid for each order: a total above that of the goods holds the shipping too. */
export const payTotals = (run: Run, totals: Map<string, number>) => {
  for (const [orderNo, total] of totals) {
    const goods = goodsPaid(run.lines, orderNo, total, 0);
    if (goods && total > 0 && total <= goods.recv) run.pay(orderNo, goods);
  }
};

// ---- on the page of an order --------------------------------------------------------------------------------

const SUMS = {
  paid: '결제\\s*금액\\s*([\\d,]+)',
  shipping: '배송비\\s*([\\d,]+)',
  /** The rest of its line or, behind a caption alone, the next one; other captions are none. */
  means: '결제\\s*(?:수단|방법)\\s*:?(?!\\s*결제)\\s*([^\\n]+)',
};

/** In the page: what stands behind the captions. */
const readSums = ({ paid, shipping, means }: typeof SUMS) => {
  const text = (document.body?.innerText ?? '').replace(/[^\S\n]+/g, ' ');
  const behind = (caption: string) => new RegExp(caption).exec(text)?.[1] ?? '';
  return behind(paid) ? { paid: behind(paid), shipping: behind(shipping), means: behind(means) } : null;
};

/** Opens an order whose page says in words what was paid and how, and how much of it for the shipping. */
export const paidOnPage = async (run: Run, url: string, orderNo: string) => {
  await run.open(url, 'body');
  const sums = await run.within(() => run.look(inPage(readSums, SUMS)), 6000);
  if (!sums) return run.withoutSum();
  const paid = goodsPaid(run.lines, orderNo, won(sums.paid) ?? 0, won(sums.shipping) ?? 0);
  return paid && { ...paid, pay: sums.means.trim() || '확인됨' };
};
