/** Listings of the markets that free words bring, for the user to choose from. */
import type { Candidate, Market } from '../../contract/page.ts';
import { poizonSearchByName, searchByName } from '../market/index.ts';
import { listingOf } from './item-markets.ts';
import { type FoundCandidate, pickValue } from './picks.ts';
import { hold, refusal, theItem } from './road.ts';

export type PoizonCandidate = FoundCandidate & { bidOk?: boolean };

const MOST_LETTERS = 60;
const MOST_AT_KREAM = 6;
const MOST_AT_POIZON = 8;

export const SAID = {
  gone: '후보를 찾지 못했어요. 다시 검색해 주세요.',
  kreamBlocked: 'KREAM이 접근을 제한했어요. 우회하지 않고 멈췄어요.',
  poizonLogin: 'POIZON 로그인이 필요해요.',
};

const standing = (market: Market, candidate: FoundCandidate) => {
  const item = theItem();
  const isCurrent = item?.market?.[market] && listingOf(item, market) === pickValue(market, candidate);
  // What he only looks at he may still want for good.
  return isCurrent && !item.picks[market]?.once ? { isCurrent: true as const } : {};
};

export const kreamView = (candidate: FoundCandidate): Candidate => ({
  brand: candidate.brand,
  name: candidate.name,
  price: candidate.price ?? null,
  thumb: candidate.thumb,
  ...(candidate.model && { model: candidate.model }),
  ...standing('kream', candidate),
});

export const poizonView = (candidate: PoizonCandidate): Candidate => ({
  brand: candidate.brand,
  name: candidate.name,
  sub: `${candidate.full || candidate.id}${candidate.bidOk === false ? ' · 입찰 불가' : ''}`,
  thumb: candidate.thumb,
  ...standing('poizon', candidate),
});

/** As typed, on one line. */
export const wordsIn = (typed: string) =>
  typed
    .replace(/[\u0000-\u001f]/g, ' ')
    .replace(/\s+/g, ' ')
    .trim()
    .slice(0, MOST_LETTERS);

/** Whoever asks has made sure that the road is free. */
export const onKream = async (query: string) => {
  const found = await hold(() => searchByName(query));
  if (!('error' in found)) return { ok: true as const, list: found.candidates.slice(0, MOST_AT_KREAM) };
  if (found.error === 'blocked') return refusal(found.reason || SAID.kreamBlocked);
  return refusal('KREAM 검색 결과를 읽지 못했어요. 잠시 뒤 다시 시도해 주세요.');
};

export const onPoizon = async (words: string) => {
  const found = await hold(() => poizonSearchByName(words.slice(0, MOST_LETTERS)));
  if ('ok' in found) return { ok: true as const, list: found.candidates.slice(0, MOST_AT_POIZON) };
  if (found.error === 'not_logged_in') return refusal(SAID.poizonLogin);
  if (found.error === 'blocked') return refusal('POIZON 접근 제한이 감지되어 멈췄어요.');
  return refusal('POIZON 검색 결과를 읽지 못했어요. 잠시 뒤 다시 시도해 주세요.');
};
