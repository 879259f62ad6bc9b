/** Recommends prices for asks from nothing but what a request tells of them and their market. */
import type {
  PlannedBid,
  PlannedNew,
  PlannedStock,
  PricePlanAnswer,
  PricePlanBody,
} from '../../app/contract/server.ts';
import { feeOf } from '../sites/kream/selling/seller.ts';

type Ask = PlannedBid | PlannedStock;

const won = (price: number) => `${price.toLocaleString('ko-KR')}원`;
const lowestOf = (prices: number[]) => (prices.length ? Math.min(...prices) : null);

/** What others want at the least; null: nobody else is known. */
const rivalOf = (ask: Ask): number | null => {
  const { price, lowest } = ask;
  if ('mine' in ask) {
    if (lowest === null || !ask.mine.includes(lowest)) return lowest;
    const own = ask.mine.filter(mine => mine === lowest).length;
    return (ask.tie ?? 1) > own ? lowest : null;
  }
  if (!ask.asks) return lowest === price ? null : lowest;
  const others = [...ask.asks];
  const own = others.indexOf(price);
  if (own >= 0) others.splice(own, 1);
  return lowestOf(others);
};

/** What KREAM pays out; the fee that the program names may be that of an earlier price. */
const payoutAt = (price: number, fee: number | undefined) => (fee ? price - feeOf(price) : null);

const planOf = (ask: Ask): PricePlanAnswer['items'][number] => {
  const { id, price, floor, ceil, step, fee } = ask;
  const stay = (reason: string, status: string) => ({
    id,
    change: false,
    target: null,
    rec: null,
    label: '유지',
    reason,
    status,
    payout: payoutAt(price, fee),
  });
  const rival = rivalOf(ask);
  if (ask.lowest === null) return stay('시세를 알 수 없어 가격을 그대로 둬요.', 'none');
  if (rival === null) return stay('지금 최저가예요.', 'best');

  // A price at the floor still draws level with a rival who stands there.
  const wanted = Math.floor((rival - step) / 1_000) * 1_000;
  const rec = Math.min(Math.max(wanted, floor ?? 20_000), ceil ?? Number.POSITIVE_INFINITY);
  if (price < rival) return stay('지금 최저가예요.', 'best');
  if (rec > rival) return stay(`경쟁 최저가 ${won(rival)}이 하한가보다 낮아 기다려요.`, 'floor');
  if (rec >= price) return stay('하한가까지 내려와 있어요.', 'floor');
  return {
    id,
    change: true,
    target: rec,
    rec,
    label: '',
    status: 'beat',
    reason: `경쟁 최저가 ${won(rival)}보다 낮춰요.`,
    payout: payoutAt(price, fee),
    target_payout: payoutAt(rec, fee),
  };
};

/** A step below the others, as far as the floor lets. */
const newPlanOf = (ask: PlannedNew): PricePlanAnswer['items'][number] => {
  const { id, price, lowest, floor, ceil, step, fee = 0 } = ask;
  const wanted = lowest && Math.floor((lowest - step) / 1_000) * 1_000;
  const rec = wanted && Math.min(Math.max(wanted, floor ?? 20_000), ceil ?? Number.POSITIVE_INFINITY);
  const from = price || rec;
  return {
    id,
    change: false,
    target: null,
    rec,
    label: rec ? '' : '시세 없음',
    reason: lowest ? `지금 최저가는 ${won(lowest)}이에요.` : '이 사이즈의 시세를 알 수 없어요.',
    payout: from ? payoutAt(from, fee) : null,
  };
};

export const pricePlans = ({ bids }: PricePlanBody): PricePlanAnswer => ({
  items: bids.map(ask => ('new' in ask ? newPlanOf(ask) : planOf(ask))),
});
