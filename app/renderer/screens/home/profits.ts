/** The looked-up products that would pay the user best. */
import type { ProfitCandidate } from '../../../contract/page.ts';
import { between, cnt } from '../../frame/format.ts';
import { whenBack } from '../../frame/health.ts';
import { mallName } from '../../frame/malls.ts';
import { go } from '../../frame/navigation.ts';
import { openSite } from '../../frame/site-view.ts';
import { $, api, el, S } from '../../frame/state.ts';
import { signedWon, toneOf, xWon } from '../../product/amounts.ts';
import { pictureOf } from '../../product/listing.ts';
import { frameOf } from './rank-row.ts';

const NONE = '아직 후보가 없어요. 개별 상품 소싱에서 조회한 상품 중 순수익이 나는 상품이 여기에 모여요.';
/**
 * The two counts cover different spans, all time against 30 days, so they can't be compared with
 * each other. The tooltip of each row says so.
 */
const SALES = 'KREAM: 상품 화면의 총 거래량(전체 기간) · POIZON: 최근 30일 글로벌 판매량';

export async function loadProfitTop(): Promise<void> {
  // Kept from before the request. If another account has logged in by the time the answer comes,
  // it is dropped, so nobody sees another's profits.
  const { email } = S.auth;
  // Only an empty list says that it is loading. On a later call the old rows stay until the new
  // ones replace them.
  if (!$('topRows').hasChildNodes()) say('불러오는 중…');
  const reply = await api.profitTop();
  if (S.auth.email !== email) return;
  if (!reply.ok) {
    const why = reply.message || '수익 후보를 불러오지 못했어요.';
    // What was there before is better than nothing.
    if ($('topRows').querySelector('.rank-row')) $('topNote').textContent = why;
    else say(why);
    // Hands over this same function, so another attempt takes the account of that moment and goes
    // through the same checks.
    whenBack(loadProfitTop);
    return;
  }
  // Written on every success, which also removes the reason that an earlier failure may have left
  // here.
  $('topNote').textContent = reply.fees_default
    ? '수수료 미설정: 기본 수수료로 계산'
    : '내 수수료 설정으로 계산 · 최근 24시간';
  // The order is the one the answer came in; nothing is sorted here, and rowOf takes the rank from
  // the position.
  if (reply.items.length) $('topRows').replaceChildren(...reply.items.map(rowOf));
  else sayNone();
}

/** They were another account's. */
export function forgetProfits(): void {
  $('topNote').textContent = '';
  // Emptied completely, so the next load finds no child nodes and shows its loading text.
  $('topRows').replaceChildren();
}

/**
 * The paragraph is no .rank-row. That is how loadProfitTop tells a mere message, which a failure
 * may overwrite, from real rows, which it keeps.
 */
const say = (text: string) => $('topRows').replaceChildren(el('p', 'not-yet', text));

function sayNone(): void {
  const lookUp = el('button', 'btn', '개별 상품 소싱 열기');
  lookUp.type = 'button';
  lookUp.addEventListener('click', () => go('sourcing'));
  const empty = el('div', 'empty');
  empty.append(el('p', '', NONE), lookUp);
  $('topRows').replaceChildren(empty);
}

function rowOf(item: ProfitCandidate, at: number): HTMLElement {
  const { url, thumb, model_no, name, shop, buy_price, best_margin, best, kream_trades, poizon_sales } = item;
  // Positions count from 0 and ranks from 1. A product without an address gets no press handler.
  const row = frameOf(at + 1, url ? () => openTop(url) : undefined);
  // Empty parts are dropped before joining, so a product with no model number shows its name
  // alone, without a stray separator.
  const product = [model_no, name].filter(Boolean).join(' · ');
  const title = el('span', 'clip name noi18n', product);
  title.title = product;
  const margin = el('span');
  // Only 'kream' is tested for, so any other value of best is labelled as a sale on POIZON.
  margin.append(
    el('b', toneOf(best_margin), signedWon(best_margin)),
    ' ',
    el('small', '', best === 'kream' ? 'KREAM 판매 시' : 'POIZON 판매 시'),
  );

  const buy = el('span', 'buy muted');
  buy.append(`매입 ${shop ? mallName(shop) : '쇼핑몰'}`, ' ', xWon(buy_price));
  // Null means that the count isn't known and shows as a dash. A count of 0 is a real answer and
  // goes through cnt like other numbers.
  const counted = (count: number | null) => (count === null ? '-' : cnt(count));
  // Kept as separate pieces because they are used twice: joined into one string for the tooltip,
  // and passed through between() for the visible line.
  const sold = [`KREAM 총 판매 ${counted(kream_trades)}`, `POIZON 30일 판매 ${counted(poizon_sales)}`];
  const sales = el('small', 'clip');
  sales.title = `${sold.join(' · ')}\n${SALES}`;
  sales.append(...between(sold, ' · '));

  const lines = el('span', 'lines');
  lines.append(lineOf(title, margin), lineOf(buy, sales));
  row.append(pictureOf(thumb, 'm'), lines);
  return row;
}

/** What is left has the room that what is right leaves. */
function lineOf(left: HTMLElement, right: HTMLElement): HTMLElement {
  const line = el('span');
  line.append(left, right);
  return line;
}

function openTop(url: string): void {
  go('sourcing');
  openSite(url);
}
