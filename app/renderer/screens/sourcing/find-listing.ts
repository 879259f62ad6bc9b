/** The model number has led to no listing of a market, or to a wrong one: the user looks for the right one. */
import type { Market } from '../../../contract/page.ts';
import { $, api } from '../../frame/state.ts';
import { whileBusy } from '../../frame/waiting.ts';
import { closeCandidates, isShowing, showCandidates } from './candidates.ts';
import { shownItem } from './item.ts';
import { say } from './messages.ts';
import { searchByName } from './name-search.ts';

/** Pressed again, the button closes what it has found. */
export async function findListing(market: Market): Promise<void> {
  if (isShowing(market)) {
    say('');
    return closeCandidates();
  }
  const text = $<HTMLInputElement>('itemModel').value.trim();
  await (market === 'kream' ? whileBusy('kreamPick', searchByName(text, { forGood: true })) : findOnPoizon());
  if (isShowing(market)) $('itemCands').querySelector('button')?.focus();
}

async function findOnPoizon(): Promise<void> {
  closeCandidates();
  say('POIZON 에서 같은 품번 상품을 찾는 중…', 'run');
  const reply = await whileBusy('poizonPick', api.findPoizon());
  if (!reply.ok) return say(reply.message || '검색하지 못했어요.', 'warn');
  const { id, candidates = [] } = reply;
  if (id !== shownItem()?.id) return;
  const isFound = candidates.length > 0;
  const found = 'POIZON 검색 결과예요. 같은 상품(색상)을 고르면 이 상품에 매칭해요.';
  say(isFound ? found : 'POIZON 검색 결과가 없어요.', isFound ? undefined : 'warn');
  showCandidates('poizon', id, candidates);
}
