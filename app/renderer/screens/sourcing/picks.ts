/** Several listings of a market carry the product's model number: the user says which one it is. */
import type { ListingCandidate, Market } from '../../../contract/page.ts';
import { toast } from '../../frame/messages.ts';
import { $, api, el } from '../../frame/state.ts';
import { listingRow, pickButton, whileChosen } from '../../product/listing.ts';
import { findListing } from './find-listing.ts';
import { currentListing, type Item, NAMES, shownItem } from './item.ts';

/** For which candidates each list was made: one that the user has closed stays closed. */
const made: Partial<Record<Market, string>> = {};

export function bindPicks(): void {
  for (const market of ['kream', 'poizon'] as const) {
    $(`${market}Pick`).addEventListener('click', () => {
      const item = shownItem();
      if (!item) return;
      if (candidatesOf(item, market).length) openListings(market, !isShown(market));
      else findListing(market);
    });
  }
}

const isShown = (market: Market) => !$(`${market}Listings`).hidden;

const openListings = (market: Market, open: boolean) => {
  $(`${market}Listings`).hidden = !open;
  $(`${market}Pick`).ariaExpanded = String(open);
};

function candidatesOf(item: Item, market: Market): ListingCandidate[] {
  const state = item.market_status?.[market];
  return state === 'choose' || state === 'ok' ? (item.market_cands?.[market] ?? []) : [];
}

export function paintPick(market: Market, item: Item | null): void {
  const state = item?.market_status?.[market];
  const candidates = item ? candidatesOf(item, market) : [];
  const canFind =
    Boolean(item?.model_no) && !candidates.length && ['nomatch', 'ok', 'cache'].includes(state ?? '');
  const button = $(`${market}Pick`);
  button.hidden = !candidates.length && !canFind;
  const finds = state === 'nomatch' ? '직접 고르기' : '상품 바꾸기';
  button.textContent = canFind ? finds : '상품 선택';

  const key = candidates.length ? [item!.id, item!.model_no, candidates.length, state].join(':') : '';
  if (made[market] === key) return;
  made[market] = key;
  $(`${market}Listings`).replaceChildren(...(key ? listingsOf(market, item!, candidates) : []));
  openListings(market, state === 'choose' && key !== '');
}

function listingsOf(market: Market, item: Item, candidates: ListingCandidate[]): HTMLElement[] {
  const name = NAMES[market];
  const text = `같은 모델번호의 ${name} 상품이 ${candidates.length}개예요. 시세를 비교할 상품을 선택해 주세요.`;
  const rows = candidates.map((candidate, at) => {
    const isChosen = candidate.id !== '' && candidate.id === currentListing(item, market);
    return listingRow(
      { ...candidate, brand: candidate.brand || name, small: candidate.full || candidate.model, isChosen },
      ...(isChosen ? [] : [pickButton(button => pick(market, at, item.id, button))]),
    );
  });
  return [el('p', 'note', text), ...rows];
}

async function pick(market: Market, at: number, id: string, pressed: HTMLButtonElement): Promise<void> {
  const reply = await whileChosen($(`${market}Listings`), pressed, api.pickProduct(market, at, id));
  if (reply.ok) openListings(market, false);
  else toast(reply.message || '상품을 선택하지 못했어요.', 5000);
}
