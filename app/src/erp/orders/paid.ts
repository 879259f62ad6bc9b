/** Some malls tell one sum for an order: what was paid for the goods in it. */
import type { Paid } from './frame.ts';
import type { ErpOrderRow } from './lines.ts';

const GONE = /취소|반품|환불/;

/** The mall's total leaves out what was cancelled, and counts the shipping. */
export const goodsPaid = (
  lines: ErpOrderRow[],
  orderNo: string,
  paid: number,
  shipping: number,
): Paid | null => {
  const kept = lines.filter(line => line.order_no === orderNo && !GONE.test(line.state_text));
  const recv = kept.reduce((sum, { amount }) => sum + amount, 0);
  if (!recv) return null;
  return {
    recv,
    paid: Math.max(0, paid - shipping),
    pay: shipping ? `배송비 ${shipping.toLocaleString('ko-KR')}원 제외` : '확인됨',
  };
};
