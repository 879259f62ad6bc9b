/** Listings that a search has found on a market: the user says which of them is the product. */
import type { Candidate, Market } from '../../../contract/page.ts';
import { toast } from '../../frame/messages.ts';
import { $, api, el } from '../../frame/state.ts';
import {
  ABSENT,
  absentButton,
  candidateRow,
  pickButton,
  refill,
  whileChosen,
} from '../../product/listing.ts';
import { type Item, keyOf, shownItem } from './item.ts';
import { say } from './messages.ts';

const box = () => $('itemCands');

/** Whose they are, and of which market. */
let owner = '';
let shownMarket: Market | null = null;

export const isShowing = (market: Market) => shownMarket === market;

/** `id`: the product that they were searched for, as the program has answered. */
export function showCandidates(market: Market, id: string, candidates: Candidate[]): void {
  const rows = candidates.map((candidate, at) =>
    candidateRow(
      market,
      candidate,
      ...(candidate.isCurrent ? [] : [pickButton(button => choose(market, at, id, button))]),
    ),
  );
  if (market === 'poizon') {
    rows.unshift(el('p', 'note', 'POIZON 후보 — 같은 상품을 골라 주세요'));
    rows.push(absentButton(button => choose('poizon', ABSENT, id, button)));
  }
  if (!rows.length) {
    closeCandidates();
    return;
  }
  owner = keyOf(shownItem());
  shownMarket = market;
  box().hidden = false;
  refill(box(), rows);
}

export function closeCandidates(): void {
  const hadFocus = box().contains(document.activeElement);
  shownMarket = null;
  box().hidden = true;
  box().replaceChildren();
  if (hadFocus) $('itemFind').focus();
}

/** A choice for another product, or for the model before, would be refused. */
export function paintCandidates(item: Item | null): void {
  if (shownMarket && owner !== keyOf(item)) closeCandidates();
}

async function choose(market: Market, at: number, id: string, pressed: HTMLButtonElement): Promise<void> {
  const isKream = market === 'kream';
  say(isKream ? '선택한 상품의 모델번호를 읽는 중…' : '고른 상품으로 조회해요…', 'run');
  const answer: ReturnType<typeof api.pickCandidate> = isKream
    ? api.pickCandidate(at, id)
    : api.pickPoizonName(at, id);
  const reply = await whileChosen(box(), pressed, answer);
  if (id && id !== shownItem()?.id) return;
  if (!reply.ok) return say(reply.message || '모델번호를 읽지 못했어요.', 'warn');

  if (reply.needPoizon) {
    say(reply.message ?? '');
    $<HTMLInputElement>('itemModel').value = reply.model_no ?? '';
    return showCandidates('poizon', reply.id ?? '', reply.candidates ?? []);
  }
  closeCandidates();
  say('');
  toast(reply.message || '조회했어요.');
}
