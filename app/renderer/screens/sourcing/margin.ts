/** What a sale of the product would leave, on each market. */
import { isUnpriced, type MarginQuestion, type Market } from '../../../contract/page.ts';
import type { FeesPreviewAnswer } from '../../../contract/server.ts';
import { won } from '../../frame/format.ts';
import { whenBack } from '../../frame/health.ts';
import { $, api, S } from '../../frame/state.ts';
import { signedWon, toneOf } from '../../product/amounts.ts';
import { type Item, knownOf, ownPrice } from './item.ts';

interface Question extends MarginQuestion {
  /** What the cheapest size that is left costs more than the product. */
  extra: number;
  /** KREAM has no ask: the highest bid stands for it. */
  isBid: boolean;
  /** Buyers in China see no price: the average stands for it. */
  isAverage: boolean;
}

function costOf(item: Item): number | null {
  const own = ownPrice(item);
  if (own !== null) return own;
  return isUnpriced(item) ? null : item.benefit?.total || item.price;
}

function questionOf(item: Item): Question | null {
  const cost = costOf(item);
  const kream = knownOf(item, 'kream').data;
  const { data: poizon, isRead } = knownOf(item, 'poizon');
  const ask = S.use.kream ? kream?.first_thumb_price || null : null;
  const bid = S.use.kream ? kream?.instant_sell_price || null : null;
  const shown = (S.basis === 'cn' && poizon?.cn_price) || null;
  // The average stands in for a price that there is not, not for one that may still come.
  const isOpen = S.basis === 'cn' && (!isRead || poizon?.unpriced === true);
  const average = (!isOpen && poizon?.avg_30d) || null;
  const onPoizon = S.use.poizon && !poizon?.bid_closed ? (shown ?? average) : null;
  if (!cost || !(ask || bid || onPoizon)) return null;
  const extra = ownPrice(item) === null ? (item.extra ?? 0) : 0;
  return {
    buy: cost + extra,
    kream: ask ?? bid,
    poizon: onPoizon,
    id: item.id,
    kTrades: kream?.total_sales ?? null,
    pSales: poizon?.sales_30d_global ?? null,
    extra,
    isBid: !ask && bid !== null,
    isAverage: S.basis === 'cn' && !shown && onPoizon !== null,
  };
}

// ---- asking -----------------------------------------------------------------------------------------------

/** What was asked last, and under which fees. */
let asked = '';
let feesThen = '';
let turn = 0;

/** By which figures each margin in sight was counted. */
let counted: Partial<Record<Market, string>> = {};
const MARKETS = ['kream', 'poizon'] as const;
const figuresOf = (market: Market, { id, buy, [market]: price }: Question) =>
  JSON.stringify([id, buy, price]);

/** A margin stands until one of its figures or the fees change. */
export async function paintProfit(item: Item | null): Promise<void> {
  const isClosed = knownOf(item, 'poizon').data?.bid_closed === true;
  $('poizonClosed').hidden = !isClosed;
  const question = item && questionOf(item);
  // How often it sells doesn't change what a sale leaves. A closed POIZON gives no price, but its sales are still sent:
  // the home page shows them.
  const figures = question ? JSON.stringify({ ...question, kTrades: 0, pSales: 0, isClosed }) : '';
  const fees = S.fees ? JSON.stringify(S.fees.settings) : '';
  const haveFeesChanged = feesThen !== '' && fees !== feesThen;
  feesThen = fees;
  if (figures === asked && !haveFeesChanged) return;
  if (haveFeesChanged) counted = {};
  asked = figures;
  const own = ++turn;
  if (!question) return paintAnswer(null);

  paintWaiting(question);
  const { extra, isBid, isAverage, ...plain } = question;
  const reply = await api.feesPreview(plain);
  // Something else was asked meanwhile, or the same under other fees.
  if (own !== turn) return;
  if (reply.ok) return paintAnswer(reply.result, question);
  // The next change of the product asks again.
  asked = '';
  paintAnswer(null);
  paintNote('kream', [reply.message ?? '']);
  whenBack(() => own === turn && paintProfit(item));
}

/** Only what is counted anew goes out of sight. */
function paintWaiting(question: Question): void {
  for (const market of MARKETS) {
    if (counted[market] === figuresOf(market, question)) continue;
    paintMargin(market, null);
    paintNote(market, []);
    if (question[market]) $(`${market}Profit`).textContent = '…';
  }
}

function paintAnswer(answer: FeesPreviewAnswer | null, question?: Question): void {
  for (const market of MARKETS) {
    paintMargin(market, answer);
    counted[market] = question && answer?.[market] ? figuresOf(market, question) : '';
  }
  paintNote('kream', question ? kreamNotes(question, answer) : []);
  paintNote(
    'poizon',
    question?.isAverage ? ['중국 구매자 페이지 노출가가 없어 최근 30일 평균 거래가로 계산했어요'] : [],
  );
}

function paintMargin(market: Market, answer: FeesPreviewAnswer | null): void {
  const place = $(`${market}Profit`);
  const margin = answer?.[market];
  place.className = 'sumtotal';
  if (!margin) place.textContent = '—';
  else if (!margin.ready) place.textContent = '수수료 설정 필요';
  else {
    place.textContent = signedWon(margin.net_margin);
    place.classList.add(toneOf(margin.net_margin));
  }
  place.classList.toggle('muted', !margin?.ready);
  place.classList.toggle('words', margin?.ready === false);
}

function kreamNotes({ isBid, extra, buy }: Question, answer: FeesPreviewAnswer | null): string[] {
  const notes: string[] = [];
  if (isBid && answer?.kream) notes.push('최저가가 없어 즉시판매가 기준');
  if (extra) notes.push(`옵션 추가 금액 +${won(extra)} 반영(매입 ${won(buy)})`);
  return notes;
}

function paintNote(market: Market, notes: string[]): void {
  const place = $(`${market}Note`);
  place.textContent = notes.join(' · ');
  place.hidden = !place.textContent;
}
