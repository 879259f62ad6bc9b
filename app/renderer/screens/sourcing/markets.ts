/** What both markets say of the product. */
import type { ItemPoizon, Market, MarketState } from '../../../contract/page.ts';
import { cnt, won } from '../../frame/format.ts';
import { $, el } from '../../frame/state.ts';
import { shortCnt } from '../../product/amounts.ts';
import { type Item, isSoldOut, type Known, knownOf } from './item.ts';

// ---- how the match stands ---------------------------------------------------------------------------------

type Tone = 'run' | 'warn' | 'bad' | 'ok' | '';

const SAID: Partial<Record<MarketState, [text: string, tone: Tone]>> = {
  loading: ['조회 중…', 'run'],
  nomatch: ['같은 상품을 찾지 못했어요', 'warn'],
  choose: ['상품이 2개 이상이에요 — 선택해 주세요', 'warn'],
  blocked: ['접근 제한으로 멈췄어요', 'bad'],
  fail: ['읽지 못했어요', 'bad'],
};
const LOGIN: Record<Market, string> = {
  kream: 'KREAM 로그인이 필요해요',
  poizon: 'POIZON 로그인 연동 해제 되었습니다. (플랫폼 로그인에서 다시 로그인)',
};
const SETTLED: Record<string, string> = { shared: '추천 매칭', confirmed: '확정 매칭 적용' };

function stateOf(item: Item, market: Market): [texts: string[], tone: Tone] {
  const { state, data } = knownOf(item, market);
  if (state === 'login') return [[LOGIN[market]], 'warn'];
  const said = state && SAID[state];
  if (said) {
    const [text, tone] = said;
    const reason = state === 'blocked' && item.market_reason;
    return [reason ? [text, ' (', reason, ')'] : [text], tone];
  }
  if (market === 'poizon' && (data as ItemPoizon | null)?.via_api) {
    return [['POIZON 화면을 못 읽어 공식 API 값으로 보여 줘요'], ''];
  }
  return [[SETTLED[item.market_pick?.[market] ?? ''] ?? ''], ''];
}

function paintState(item: Item | null, market: Market): void {
  const [texts, tone] = item ? stateOf(item, market) : [[], '' as const];
  const place = $(`${market}State`);
  place.replaceChildren(...texts);
  place.className = tone ? `tag ${tone}` : 'muted';
}

// ---- its figures ------------------------------------------------------------------------------------------

const isMissing = (value: unknown) => value === null || value === undefined || value === '';

function paintValue<Value>(
  id: string,
  { state, isRead }: Known<unknown>,
  value: Value | null | undefined,
  format: (value: Value) => (string | Node)[],
  none: string,
): void {
  const texts = () => {
    if (state === 'nomatch') return ['상품 없음'];
    if (isMissing(value)) return [isRead ? none : '—'];
    return format(value!);
  };
  const place = $(id);
  place.replaceChildren(...texts());
  place.classList.toggle('muted', state === 'nomatch' || isMissing(value));
}

const money = (id: string, known: Known<unknown>, price: number | null | undefined, before: string[] = []) =>
  paintValue(id, known, price, value => [...before, won(value)], '데이터 없음');

/** The market's own text, such as `1,000+`, says more than its number. */
const count = (id: string, known: Known<unknown>, number?: number | null, text?: string | null) =>
  paintValue<number | string>(
    id,
    known,
    text || number,
    value => (text ? [`${text}건`] : countTexts(value as number)),
    '0건',
  );

/** English has no word for ten thousand, and shows the whole number. */
const countTexts = (count: number) =>
  count < 10_000 ? [cnt(count)] : [el('span', 'in-10k', shortCnt(count)), el('span', 'in-full', cnt(count))];

export function paintMarkets(item: Item | null): void {
  paintState(item, 'kream');
  paintState(item, 'poizon');

  const kream = knownOf(item, 'kream');
  const { first_thumb_price, instant_sell_price, instant_sell_size, total_sales } = kream.data ?? {};
  money('kreamLowest', kream, first_thumb_price);
  const isGone = item !== null && Boolean(instant_sell_size) && isSoldOut(item, instant_sell_size!);
  const size = [`(${instant_sell_size}`, ...(isGone ? [' ', '품절'] : []), ') '];
  money('kreamInstant', kream, instant_sell_price, instant_sell_size ? size : []);
  count('kreamSold', kream, total_sales);

  const poizon = knownOf(item, 'poizon');
  const { data } = poizon;
  money('poizonChina', data?.unpriced ? { ...poizon, isRead: false } : poizon, data?.cn_price);
  // The server knows only the prices that buyers see: what else is missing nobody has read.
  const portal = (data as ItemPoizon | null)?.via_api ? { ...poizon, isRead: false } : poizon;
  money('poizonAverage', portal, data?.avg_30d);
  count('poizonSold', portal, data?.sales_30d_global, data?.sales_30d_global_text);
  count('poizonKorea', portal, data?.sales_30d_kr, data?.sales_30d_kr_text);
}
