/** What the user reads of a product that pays: between two other things, on a small screen. For the chat: noi18n. */
import { soldAsText } from '../../../contract/judging.ts';
import { type AutoItem, isGuessed, type Market } from '../../../contract/page.ts';
import type { SizeVerdict, VerdictSize } from '../../../contract/server.ts';
import { NO_SIZE, tradeSize } from '../../../contract/trade-size.ts';
import { cut, fullName, isSecure, MOST, oneLine, STAND_IN, signed, won } from './wording.ts';

/** Where the product and its markets' pages are, and who has found it. */
export interface AlertContext extends Record<Market, string | null> {
  src: string | null;
  shop: string;
  skip: Market[];
  via: 'auto' | 'scan';
}

const MOST_SIZES = 10;
const MOST_COLOURS = 6;
const MOST_TRADES = 5;
const MANY = 999;
const INSET = '      ';

const HEADS: Record<AlertContext['via'], string> = {
  auto: '💰 수익 상품 발견',
  scan: '⚡ 실시간 탐지 발견',
};
const TITLES: Record<Market, string> = { kream: 'KREAM', poizon: 'POIZON' };
const TRUST: Record<string, string> = {
  genuine: '정품 판매처',
  ok: '일반',
  check: '정품 확인 권장',
  warn: '주의(가품·가격 확인)',
};

const present = (lines: (string | false | null | undefined)[]) =>
  lines.filter(line => typeof line === 'string');

const count = (amount: number | null | undefined, text = '') => {
  if (text) return `${text}건`;
  return Number.isFinite(amount) ? `${amount!.toLocaleString('ko-KR')}건` : '—';
};

// ---- the product ----------------------------------------------------------------------------------------

const BENEFIT_BY = { card: '목록에 보인 가격', known: '같은 브랜드의 지난 혜택' };

const aboutProduct = (item: AutoItem, { shop, via }: AlertContext): string[] => {
  const { trust, buy_limit, benefit } = item;
  const price = item.price ?? item.card?.price;
  // Some malls name the user's own price first.
  const sale = benefit?.sale_price || price;
  const model = item.model_no?.replace(STAND_IN, '');
  const limit = buy_limit?.replace(/\s*구매\s*가능(합니다|해요)?[.\s]*$/, '');
  const why = trust && !trust.grey && trust.why.length ? ` (${trust.why.slice(0, 2).join(' · ')})` : '';
  return present([
    HEADS[via],
    `소싱처: [${shop || '쇼핑몰'}]`,
    `상품명: ${cut(oneLine(item.name), 120) || fullName(item.brand, '상품')}`,
    `품번: ${cut(oneLine(item.style_no_raw) || model || '—', 40)}`,
    `찾은 품번: ${model || '—'}`,
    `판매가: ${won(sale)}`,
    `예상할인가: ${won(item.buy ?? price)}`,
    limit && `구매 제한: ${limit}`,
    trust && TRUST[trust.level] && `판매자: ${TRUST[trust.level]}${why}`,
    trust?.grey && '⚠️ 해외직구·병행수입 표시가 있어요. 상세 화면을 확인해 주세요.',
    benefit?.est && `※ ${shop} 예상할인가는 ${BENEFIT_BY[benefit.est]}으로 어림한 값이에요.`,
  ]);
};

// ---- the markets ----------------------------------------------------------------------------------------

/** 260, 260.0 and KR 260 are the same. */
const sizeKey = (size: string) => {
  const number = /\d{2,3}(?:\.\d)?/.exec(size)?.[0];
  return number ? String(Number(number)) : size.trim().toLowerCase();
};

/** By size; what is no number is left out. */
const volumes = <T extends { size: string }>(rows: T[] | undefined, of: (row: T) => number | string) =>
  new Map((rows ?? []).flatMap(row => (of(row) || of(row) === 0 ? [[sizeKey(row.size), of(row)]] : [])));

const stockText = ({ stock_qty, in_stock }: VerdictSize) => {
  if (stock_qty === null) return in_stock === null ? '재고 확인 필요' : '수량 있음';
  return stock_qty >= MANY ? `재고 ${MANY}+` : `재고 ${stock_qty}`;
};

const colourLine = ({ stock }: AutoItem, key: string) => {
  const colours = stock
    ?.find(({ size }) => sizeKey(size) === key)
    ?.colors?.filter(({ c, q }) => c && q !== 0);
  if (!colours?.length) return null;
  const named = colours.slice(0, MOST_COLOURS).map(({ c, q }) => `${c} ${q ?? '있음'}`);
  const more = colours.length - named.length;
  return `${INSET}${named.join(' · ')}${more > 0 ? ` 외 ${more}색` : ''}`;
};

/** Of POIZON's names for a size, which come with a country and a remark. */
const bareSize = (name: string) =>
  name
    .replace(/^KR\s*/i, '')
    .replace(/\s*\([^)]*\)\s*$/, '')
    .trim();

/** What the user could buy and sell now, the best first. */
const payingSizes = ({ sizes }: SizeVerdict) =>
  sizes
    .filter(row => row.profitable === true && row.in_stock !== false && row.stock_qty !== 0)
    .filter(({ net_margin }) => Number.isFinite(net_margin))
    .sort((a, b) => b.net_margin - a.net_margin);

/** Before how many of a size were sold. */
const SOLD = ' · 30일 ';

const sizeRows = (item: AutoItem, market: Market): string[] => {
  const rows = payingSizes(item.stage2![market]!);
  const onPoizon = item.poizon?.vol;
  const sold =
    market === 'kream'
      ? volumes(item.kream?.vol?.sizes, ({ est_30d }) => est_30d ?? '')
      : volumes(
          onPoizon?.mode === 'sku' ? onPoizon.sizes : [],
          ({ global_text, kr_text }) => (global_text || kr_text) && soldAsText(global_text || kr_text),
        );
  const routes = new Map(item.poizon?.size_last?.map(({ size, route }) => [sizeKey(size), route]));
  const lines = rows.slice(0, MOST_SIZES).flatMap(row => {
    const named = row.size ?? row.label ?? '';
    const size = market === 'kream' ? named : bareSize(named);
    const key = sizeKey(size);
    const route = routes.get(key);
    const name =
      market === 'kream' ? `${row.fast ? '⚡' : '일반'} ${size}` : `· ${size}${route ? ` ${route}` : ''}`;
    const volume = sold.has(key) ? `${SOLD}${sold.get(key)}건` : '';
    // In one line it would break somewhere on a phone.
    const amounts = `  ${name} · ${won(row.sell)}/${signed(row.net_margin)}`;
    return present([
      amounts,
      `${INSET}${stockText(row)}${volume}`,
      colourLine(item, row.matched_mm ? sizeKey(String(row.matched_mm)) : key),
    ]);
  });
  const more = rows.length - MOST_SIZES;
  return more > 0 ? [...lines, `  · 외 ${more}개 사이즈`] : lines;
};

const WHY: Record<string, string> = {
  fail: '시세를 읽지 못함',
  fail1: '판매량 기준 미달',
  nosizes: '사이즈별 시세 없음',
  sizes_fail: '사이즈별 시세를 읽지 못함',
  nobuy: '매입가(예상할인가) 확인 못 함',
};

/** Null: sizes pay there, and the mall has them. */
const whyNot = (item: AutoItem, market: Market): string | null => {
  const verdict = item.stage2?.[market];
  if (verdict?.notify) return null;
  if (verdict?.stock_unread) return '수익 사이즈 재고 확인 못 함';
  if (verdict) return verdict.pass ? '수익 사이즈 모두 품절' : '조건 충족 사이즈 없음';
  if (item[market]?.none) return `${TITLES[market]}에 없는 상품`;
  if (market === 'poizon' && item.poizon?.bid_closed) return '입찰이 닫힌 상품';
  return WHY[item.ln?.[market] ?? ''] ?? '확인하지 못함';
};

const salesOf = (item: AutoItem, market: Market) => {
  const { kream, poizon } = item;
  if (!item[market] || item[market].none) return '';
  if (market === 'kream') return `거래 ${count(kream?.total_sales)}`;
  const korea = poizon?.sales_kr_text || typeof poizon?.sales_kr === 'number';
  const atHome = korea ? ` · 한국 ${count(poizon!.sales_kr, poizon!.sales_kr_text)}` : '';
  return `30일 ${count(poizon?.sales_global, poizon?.sales_global_text)}${atHome}`;
};

const LEGENDS: Record<Market, string> = {
  kream: '배송 사이즈/판매가/수익/재고',
  poizon: '사이즈/판매가/수익/재고',
};

/** It names the sizes' sales only where they are known. */
const legendOf = (market: Market, rows: string[]) =>
  `  (${LEGENDS[market]}${rows.some(row => row.includes(SOLD)) ? '/30일거래' : ''})`;

const GUESSED = '  ⚠️ 매칭 확인 필요(같은 품번 상품이 여러 개예요)';

const aboutMarket = (item: AutoItem, market: Market): string[] => {
  const why = whyNot(item, market);
  const head = [TITLES[market], salesOf(item, market)].filter(Boolean).join(' · ');
  if (why) return ['', `➖ ${head} — ${why}`];
  const rows = sizeRows(item, market);
  const doubt = isGuessed(item, market) ? [GUESSED] : [];
  return ['', `✅ ${head}`, ...doubt, legendOf(market, rows), ...rows];
};

// ---- trades and links -----------------------------------------------------------------------------------

const ISO = /^\d{4}-\d\d-\d\dT.*(Z|[+-]\d\d:?\d\d)$/;
/** KREAM's times are those of Greenwich, or words such as `3일 전`. */
const shortTime = (time: string) =>
  (ISO.test(time) ? new Date(time).toLocaleString('sv-SE') : time).slice(0, 16);

interface Sold {
  size: string;
  price: number;
  time: string;
  fast?: boolean;
  market?: string;
}

const tradesOf = ({ kream, poizon }: AutoItem, market: Market): Sold[] =>
  market === 'kream'
    ? (kream?.trades ?? []).map(({ date, ...trade }) => ({ ...trade, time: date }))
    : (poizon?.trades ?? []).map(trade => ({ ...trade, size: tradeSize(trade) }));

const tradeLine = ({ size, price, time, fast, market = '' }: Sold, at: number) => {
  const sold = size && size !== NO_SIZE ? cut(size, 14) : '';
  const parts = [sold, won(price), shortTime(time), cut(market, 10)].filter(Boolean);
  return `  ${at + 1}) ${fast ? '⚡' : ''}${parts.join(' · ')}`;
};

const lastTrades = (item: AutoItem, market: Market): string[] => {
  const trades = tradesOf(item, market)
    .filter(({ price }) => price > 0)
    .slice(0, MOST_TRADES);
  return trades.length ? ['', `최근 ${TITLES[market]} 거래`, ...trades.map(tradeLine)] : [];
};

const linksOf = (item: AutoItem, about: AlertContext, markets: Market[]): string[] => {
  const paying = markets.filter(market => !whyNot(item, market));
  const pages = (paying.length ? paying : markets).map(market => [`${TITLES[market]} 보기`, about[market]]);
  return [['상품 보기', about.src], ...pages].flatMap(([label, url]) =>
    isSecure(url) ? `${label}: ${url}` : [],
  );
};

/** The links stay whole, however long the rest is. */
export const alertText = (item: AutoItem, about: AlertContext): string => {
  const markets = (['kream', 'poizon'] as const).filter(market => !about.skip.includes(market));
  const links = linksOf(item, about, markets);
  const end = links.length ? `\n\n${links.join('\n')}` : '';
  const lines = [
    ...aboutProduct(item, about),
    ...markets.flatMap(market => aboutMarket(item, market)),
    ...markets.flatMap(market => lastTrades(item, market)),
  ];
  return cut(lines.join('\n'), MOST - end.length) + end;
};
