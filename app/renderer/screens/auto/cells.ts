/** What a product's row says in each of its columns. */
import type { AutoItem, AutoItemStatus, AutoMatch } from '../../../contract/page.ts';
import { cnt, fmtNum, won } from '../../frame/format.ts';
import { mallName } from '../../frame/malls.ts';
import { signedWon, toneOf } from '../../product/amounts.ts';
import { isBusy, isLeft, mallOf } from './job.ts';
import { isSoldOn } from './net.ts';
import { offersOf } from './offers.ts';
import { rankText } from './order.ts';
import { isGone, isPartly, whyPassed } from './passed.ts';
import { sellerOf } from './seller.ts';
import { isSoldOut, payingSizes } from './stock.ts';
import { isTicked } from './ticks.ts';
import { type Kind, TITLES } from './under-row.ts';

export interface Cell {
  text: string;
  /** Classes of the cell. What others wrote has `noi18n`. */
  look?: string;
  title?: string;
  /** In place of the text. */
  picture?: string;
  /** The text opens the product's page: the classes of its link. */
  opens?: 'noi18n' | '';
  /** The state's mark before the text. */
  tone?: string;
  /** How long the rule under the margin is, of the longest in its column. */
  share?: number;
  /** Where the language has no word for ten thousand. */
  inFull?: string;
  /** Which table it opens under the row. */
  kind?: Kind;
  /** In small print under the text. */
  small?: string[];
  /** The mark before the small print. */
  heed?: 'warn' | 'bad';
  /** Whether the user has ticked it. */
  tick?: boolean;
  rank?: number;
  /** The malls that sell the product open at it. */
  isMall?: true;
}

/** The highest margins in sight, of which the others are parts. */
export type Highest = Record<'kream' | 'poizon', number>;

export type Say = (item: AutoItem, highest: Highest) => Cell;

const MUTED = 'muted';
const NONE = '상품 없음';
const NO_DATA = '데이터 없음';
const READING: AutoItemStatus[] = ['wait', 'reading', 'stage1'];

/** The market has not answered, or not yet. */
const missing = ({ status }: AutoItem): Cell => ({ text: READING.includes(status) ? '…' : '—', look: MUTED });

const money = (price: number | null | undefined, none = NO_DATA): Cell =>
  price == null ? { text: none, look: MUTED } : { text: won(price) };

const THOUSAND = 1000;

function kreamCount(count: number | null): Cell {
  if (count === null) return { text: '0건', look: MUTED };
  if (count < THOUSAND) return { text: cnt(count) };
  if (count < 10 * THOUSAND) return { text: fmtNum(count) };
  return { text: `${fmtNum(Math.trunc(count / THOUSAND) / 10)}만`, inFull: fmtNum(count) };
}

function poizonCount(count: number | null, text: string): Cell {
  if (text) return { text };
  return count === null ? { text: '0건', look: MUTED } : { text: cnt(count) };
}

export const marginOn =
  (market: keyof Highest): Say =>
  ({ profit }, highest) => {
    const amount = profit?.[market];
    if (amount === 'fee') return { text: '수수료 설정 필요', look: MUTED };
    if (amount == null) return { text: '—', look: MUTED };
    return {
      text: signedWon(amount),
      look: `bar ${toneOf(amount)}`,
      share: Math.min(1, Math.abs(amount) / (highest[market] || 1)),
    };
  };

/** Before benefits: some malls name the user's own price first, which has them taken off. */
export const saleOf = ({ benefit, price, card }: AutoItem): number | undefined =>
  benefit?.sale_price || (price ?? card?.price ?? undefined);

/** With benefits taken off. */
export function costOf({ benefit, buy, buy_basis }: AutoItem): number | null {
  if (Number.isInteger(benefit?.total)) return benefit!.total;
  return buy_basis === 'benefit' ? (buy ?? null) : null;
}

const MATCH: Partial<Record<AutoMatch['state'], string>> = {
  search: '매칭 후보 찾는 중',
  wait: '매칭 선택 대기',
  none: '매칭 후보 없음',
  nomatch: '맞는 상품 없음',
  fail: '매칭 실패',
};
const STATUS: Record<AutoItemStatus, [text: string, tone: string]> = {
  wait: ['대기', ''],
  reading: ['정보 읽는 중', 'run'],
  stage1: ['시세 확인 중', 'run'],
  fail1: ['기준 미달', ''],
  stage2: ['혜택가·재고 확인 중', 'run'],
  pass1: ['1차 통과', 'run'],
  pass: ['기준 통과', 'ok'],
  fail2: ['수익 미달', ''],
  no_model: ['모델번호 없음', ''],
  skip: ['제외', ''],
  error: ['오류', 'bad'],
};

const SUMMARY = '눌러서 사이즈별 종합 표 펼치기(재고·KREAM·POIZON·순수익·30일 거래량)';

export function state(item: AutoItem): Cell {
  const { status, match, note, rk, model_no } = item;
  const [text, tone] = STATUS[isLeft(item) ? 'wait' : status] ?? [status, ''];
  const waiting = status === 'no_model' && match && MATCH[match.state];
  // With a note it is settled, though a size may be open.
  const isStill = (tone === 'run' && (Boolean(note) || !isBusy())) || isGone(item);
  const why = status === 'pass' ? whyPassed(item) : null;
  return {
    text: waiting || (isPartly(item) ? '일부 통과' : text),
    tone: isStill ? '' : tone,
    title: [rk && rankText(rk), ...(why?.full ?? []), note, model_no && SUMMARY].filter(Boolean).join('\n'),
    rank: rk?.rank,
    small: why?.small ? [why.small] : [],
    heed: why?.heed,
    kind: model_no ? 'all' : undefined,
  };
}

/** Beside its rank a long state has no room. */
export function stateByRank(item: AutoItem): Cell {
  const cell = state(item);
  if (item.status !== 'stage2' || isLeft(item) || !cell.rank) return cell;
  return { ...cell, text: '확인 중', title: [cell.text, cell.title].join('\n') };
}

const OFFERS = '눌러서 소싱 플랫폼별 가격과 바로가기 보기';

export function mall(item: AutoItem): Cell {
  const seller = sellerOf(item);
  const offers = offersOf(item).length;
  return {
    text: mallName(mallOf(item)),
    isMall: true,
    small: [...(seller ? [seller.short] : []), ...(offers ? [`${offers}곳 중 최저`] : [])],
    heed: seller?.tone === 'warn' || seller?.tone === 'bad' ? seller.tone : undefined,
    title: [
      ...(seller ? [seller.title] : []),
      offers
        ? `같은 상품을 ${offers}곳에서 팔아요. 소싱처를 누르면 소싱 플랫폼별 가격과 바로가기가 떠요.`
        : OFFERS,
    ].join('\n'),
  };
}

const TRADES: Kind[] = ['trades', 'ptrades'];

/** The figure opens a table of its sizes where there can be one. */
const opening =
  (kind: Kind, can: (item: AutoItem) => boolean, say: Say): Say =>
  (item, highest) => {
    const cell = say(item, highest);
    if (!can(item)) return cell;
    const title = TRADES.includes(kind)
      ? `${TITLES[kind]} — 눌러서 표 펼치기`
      : `${TITLES[kind]} — 눌러서 사이즈별 표 펼치기`;
    return { ...cell, kind, title: cell.title ? `${cell.title}\n${title}` : title };
  };
const onKream = (item: AutoItem) => isSoldOn(item, 'kream') && !item.kream!.brand_skip;
const onPoizon = (item: AutoItem) => isSoldOn(item, 'poizon');

// ---- the product ----------------------------------------------------------------------------------------------

export const ticked: Say = item => ({
  text: '',
  tick: isTicked(item.no),
  title: item.model_no || item.name || item.no,
});

export const picture: Say = item => ({ text: '', picture: item.thumb || item.card?.thumb || '' });

/** What only the list page has shown so far is muted. */
export const brand: Say = ({ brand, card }) => {
  const text = brand || card?.brand;
  return text
    ? { text, look: brand ? 'noi18n' : `noi18n ${MUTED}`, title: text }
    : { text: '—', look: MUTED };
};

const OPENS = '눌러서 이 상품 페이지 열기';

export const model: Say = ({ model_no, status }) =>
  model_no
    ? { text: model_no, opens: 'noi18n', title: OPENS }
    : { text: status === 'no_model' ? '없음' : '…', look: MUTED, opens: '', title: OPENS };

export const name: Say = ({ name, card, no }) => {
  const text = name || card?.name;
  if (!text) return { text: `상품 ${no}`, opens: '', title: OPENS };
  return { text, look: name ? '' : MUTED, opens: 'noi18n', title: `${text} — ${OPENS}` };
};

// ---- at the mall ----------------------------------------------------------------------------------------------

export const sale: Say = item => ({ ...money(saleOf(item), '—'), look: item.price == null ? MUTED : '' });

export const cost = opening(
  'offers',
  item => offersOf(item).length > 0,
  item => {
    const known = costOf(item);
    if (known !== null) return { text: won(known) };
    if (item.status === 'stage2' && !isLeft(item)) return { text: '확인 중…', look: MUTED };
    const [cheapest, other] = item.offers ?? [];
    return other ? money(cheapest!.price) : { text: '—', look: MUTED };
  },
);

export const stock = opening(
  'stock',
  () => true,
  item => {
    if (!item.stock) return { text: '—', look: MUTED };
    if (!isSoldOut(item)) return { text: '재고 있음' };
    if (!payingSizes(item).length) return { text: '품절', look: MUTED };
    return { text: '수익 품절', look: MUTED, title: '순수익 기준을 넘는 사이즈가 모두 품절이에요.' };
  },
);

// ---- on the markets -------------------------------------------------------------------------------------------

export const lowest = opening('low', onKream, item => {
  const { kream } = item;
  if (!kream) return missing(item);
  if (kream.brand_skip) return { text: '리셀 브랜드 아님', look: MUTED };
  return kream.none ? { text: NONE, look: MUTED } : money(kream.lowest);
});

export const instant = opening('inst', onKream, item => {
  const { kream } = item;
  if (!kream) return missing(item);
  if (kream.brand_skip) return { text: '—', look: MUTED };
  return kream.none ? { text: NONE, look: MUTED } : money(kream.instant);
});

export const soldOnKream = opening('trades', onKream, item =>
  item.kream ? kreamCount(item.kream.total_sales) : missing(item),
);

export const average: Say = item => {
  if (!item.poizon) return missing(item);
  return item.poizon.none ? { text: NONE, look: MUTED } : money(item.poizon.avg_30d);
};

export const shown = opening(
  'cn',
  item => onPoizon(item) && !item.poizon!.bid_closed,
  item => {
    if (!item.poizon) return missing(item);
    const { none, cn_price, bid_closed, unpriced } = item.poizon;
    if (none) return { text: NONE, look: MUTED };
    return money(cn_price, bid_closed ? '입찰 불가' : unpriced ? '—' : NO_DATA);
  },
);

export const soldOnPoizon = opening('ptrades', onPoizon, item =>
  item.poizon ? poizonCount(item.poizon.sales_global, item.poizon.sales_global_text) : missing(item),
);

export const soldInKorea: Say = item =>
  item.poizon ? poizonCount(item.poizon.sales_kr, item.poizon.sales_kr_text) : missing(item);

// ---- all of them ----------------------------------------------------------------------------------------------

export const highestOf = (items: Iterable<AutoItem>): Highest => {
  const highest: Highest = { kream: 0, poizon: 0 };
  for (const { profit } of items) {
    for (const market of ['kream', 'poizon'] as const) {
      const amount = profit?.[market];
      if (typeof amount === 'number') highest[market] = Math.max(highest[market], Math.abs(amount));
    }
  }
  return highest;
};

/** The room that the longest price and the longest margin take, in digits: a comma is half as wide. */
export function roomOf(items: Iterable<AutoItem>, { kream, poizon }: Highest) {
  let highest = 0;
  for (const item of items) {
    const { kream: onKream, poizon: onPoizon } = item;
    highest = Math.max(
      highest,
      saleOf(item) ?? 0,
      onKream?.lowest ?? 0,
      onKream?.instant ?? 0,
      onPoizon?.avg_30d ?? 0,
      onPoizon?.cn_price ?? 0,
    );
  }
  return { won: digitsOf(highest), net: digitsOf(Math.max(kream, poizon)) };
}

const LEAST_DIGITS = 6.5;
const digitsOf = (amount: number) =>
  Math.max(
    LEAST_DIGITS,
    fmtNum(amount).replace(/,/g, '').length + fmtNum(amount).split(',').length / 2 - 0.5,
  );
