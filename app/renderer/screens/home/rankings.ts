/** What both markets rank, in four cards, and when it was read. */
import type { HomeData } from '../../../contract/page.ts';
import { fmtNum, fmtTime, won } from '../../frame/format.ts';
import { $, el } from '../../frame/state.ts';
import { type Place, rankRow } from './rank-row.ts';

/**
 * Codes that a market's error field may carry. A code not listed here falls back in whyEmpty to
 * the card's own failed text, so an unknown code still gets a readable line.
 */
const HOME_ERR: Record<string, string> = {
  blocked: '접근 제한이 감지되어 멈췄어요(우회하지 않아요).',
  not_logged_in: 'POIZON 로그인이 필요해요. 플랫폼 로그인에서 로그인해 주세요.',
  not_linked: 'POIZON을 플랫폼 로그인에서 연동하면 보여요.',
};
/** POIZON names the beginning, we the span. */
const PERIODS: Record<string, string> = {
  '하루 전': '최근 하루',
  '일주일 전': '최근 일주일',
  '한 달 전': '최근 한 달',
};
const WORDS = 10;

/**
 * Null, undefined, zero and negative amounts all become '-', so a missing price is never shown as
 * 0.
 */
const homeWon = (amount?: number | null) => (amount && amount > 0 ? won(amount) : '-');

// ---- the cards ----------------------------------------------------------------------------------------------

type Market = 'kream' | 'poizon';

/**
 * The id in list is used twice: for the element that holds the rows and, with 'Note' appended, for
 * the line that holds the note. Both must exist in the page.
 */
interface Card {
  list: string;
  market: Market;
  /** Where nothing says why it could not be read. */
  failed: string;
  places(data: HomeData): Place[];
  note(data: HomeData): string;
}

/**
 * An empty part is dropped before joining, so a row without a model shows just the name and no
 * stray separator.
 */
const named = (model: string, name: string) => [model, name].filter(Boolean).join(' · ');
/**
 * Without a model there is nothing to look up. The undefined makes rankRow build a plain row
 * instead of a button.
 */
const product = (model: string): Place['opens'] => (model ? ['poizonItem', model] : undefined);

/**
 * A period that PERIODS does not know is shown as it came: '하루 전' gives '최근 하루 기준', another text
 * just gains '기준'. No period gives an empty note, which clears the old one.
 */
function poizonPeriod({ poizon }: HomeData): string {
  const period = poizon?.period;
  return period ? `${PERIODS[period] ?? period} 기준` : '';
}

/**
 * One card serves two lists: searched products if there are any, otherwise brands. Brand rows
 * leave img out, so rankRow puts an empty span where the picture would be.
 */
function searched({ poizon }: HomeData): Place[] {
  if (poizon?.search?.length) {
    return poizon.search.map(({ rank, model, name, img, pv, avg }) => ({
      rank,
      img,
      name: named(model, name),
      notes: [...(pv ? [`검색 ${fmtNum(pv)}`] : []), `평균 ${homeWon(avg)}`],
      opens: product(model),
    }));
  }
  return (poizon?.brands ?? []).map(({ rank, text, spus }) => ({
    rank,
    name: text,
    notes: spus ? [`입찰 ${fmtNum(spus)}`] : [],
    opens: ['poizonBrand', text],
  }));
}

const CARDS: Card[] = [
  {
    list: 'kreamWords',
    market: 'kream',
    failed: 'KREAM 인기 검색어를 읽지 못했어요.',
    note: ({ kream }) => kream?.wordsBase ?? '',
    // At most ten words are kept, in the order they were read. The rank comes from the data, not
    // from the position in the list.
    places: ({ kream }) =>
      (kream?.words ?? [])
        .slice(0, WORDS)
        .map(({ rank, text, move }) => ({ rank, name: text, move, opens: ['kreamWord', text] })),
  },
  {
    list: 'kreamItems',
    market: 'kream',
    failed: 'KREAM 인기 상품을 읽지 못했어요.',
    note: ({ kream }) => kream?.itemsBase ?? '',
    places: ({ kream }) =>
      (kream?.items ?? []).map(({ rank, id, name, img, price, trade, move }) => ({
        rank,
        img,
        name,
        notes: [...(price ? [price] : []), ...(trade ? [`거래 ${trade}`] : [])],
        move,
        opens: ['kreamItem', id],
      })),
  },
  {
    list: 'poizonSearched',
    market: 'poizon',
    failed: 'POIZON 랭킹을 읽지 못했어요.',
    note: poizonPeriod,
    places: searched,
  },
  {
    list: 'poizonItems',
    market: 'poizon',
    failed: 'POIZON 랭킹을 읽지 못했어요.',
    note: poizonPeriod,
    places: ({ poizon }) =>
      (poizon?.items ?? []).map(({ rank, model, name, img, avg, min }) => ({
        rank,
        img,
        name: named(model, name),
        notes: [`평균 ${homeWon(avg)}`, `최저 ${homeWon(min)}`],
        opens: product(model),
      })),
  },
];

/**
 * Being busy wins over an error left from an earlier read. The error field is looked up by market,
 * so both cards of one market give the same reason for a known code.
 */
function whyEmpty({ market, failed }: Card, data: HomeData): string {
  if (data.busy) return '읽는 중이에요…';
  const error = data[`${market}Error`];
  return error ? (HOME_ERR[error] ?? failed) : '아직 읽은 값이 없어요.';
}

/** What each card was made from: one that stays the same keeps its pictures, its focus and its place. */
const shown = new Map<Card, string>();

function paintCard(card: Card, data: HomeData): void {
  const places = card.places(data);
  // The reason is worked out only for an empty list and is part of the comparison below, so a card
  // without rows is still redrawn when 'reading' turns into an error.
  const empty = places.length ? '' : whyEmpty(card, data);
  const says = JSON.stringify([places, empty]);
  if (shown.get(card) === says) return;
  shown.set(card, says);
  $(card.list).replaceChildren(...(empty ? [el('p', 'not-yet', empty)] : places.map(rankRow)));
}

export function renderHome(data: HomeData | null): void {
  // Null stands for nothing read yet: the cards say so and the reload button stays usable.
  const known = data ?? { busy: false };
  for (const card of CARDS) {
    paintCard(card, known);
    // The note is set outside paintCard's comparison, so a new period shows even where the rows
    // stayed the same.
    $(`${card.list}Note`).textContent = card.note(known);
  }
  $('homeRead').textContent = known.busy ? '읽는 중…' : readAt(known);
  $<HTMLButtonElement>('homeReload').disabled = known.busy;
}

// ---- when ---------------------------------------------------------------------------------------------------

function readAt({ kream, poizon }: HomeData): string {
  // The later of the two readings counts, and a market never read counts as 0. With 0 and 500 the
  // line tells of 500; with 0 and 0 it says nothing was read.
  const at = Math.max(kream?.at ?? 0, poizon?.at ?? 0);
  return at ? `마지막 갱신 ${momentOf(at)}` : '아직 읽지 않았어요';
}

/** Today needs no name. */
function momentOf(at: number): string {
  // The local calendar day decides, not the last 24 hours: a reading from 23:50 already carries
  // its date at 00:10. The fifth of March becomes '03.05' before the time.
  const date = new Date(at);
  if (date.toDateString() === new Date().toDateString()) return fmtTime(at);
  const day = [date.getMonth() + 1, date.getDate()].map(part => String(part).padStart(2, '0')).join('.');
  return `${day} ${fmtTime(at)}`;
}
