/** How the user puts a product of the list right: by typing its model, or by choosing what it is on the markets. */
import { type AutoItem, type Candidate, refuse } from '../../contract/page.ts';
import { handle } from '../core/requests.ts';
import { publicState } from '../core/server-client.ts';
import * as links from '../links/index.ts';
import { isPseudo, poizonSearchByName, readModel, rememberKreamUrl } from '../market/index.ts';
import * as listings from '../sourcing/index.ts';
import { modelIn } from './matching.ts';
import type { Choice, Engine } from './parts.ts';

/**
 * Refusals that more than one handler gives, or that are told apart by what is lacking. A refusal
 * for one case only stands in its handler.
 */
const SAID = {
  login: '먼저 로그인해 주세요.',
  busy: '다른 상품을 조회 중이에요.',
  gone: '후보를 찾지 못했어요. 다시 검색해 주세요.',
  noItem: '상품을 찾지 못했어요. 리스트에서 지워졌을 수 있어요.',
  noModel: '모델번호가 있어야 고를 수 있어요.',
  poizonLink: 'POIZON을 먼저 연동해 주세요.',
};
/**
 * Cuts only the list that withoutModel offers; autoFindPoizon keeps all that its search gives.
 */
const MOST_WITHOUT_MODEL = 6;
/**
 * matching.ts keeps up to 5 listings for each of the two markets, so 10 is the highest place a
 * choice there can name. matching.pick checks again against the real count.
 */
const MOST_CHOICE = 10;

/**
 * The query is kept beside the list because withoutModel searches POIZON with the same words.
 */
interface Named {
  query: string;
  list: listings.FoundCandidate[];
}
/**
 * "of" and "model" differ where KREAM has no number: "of" is what the item holds now, perhaps
 * nothing, while "model" is the KREAM-… name it would get.
 */
interface Offered {
  /** The product's model when they were looked for. */
  of: AutoItem['model_no'];
  /** The model that they are chosen for. */
  model: string;
  /** What it is on KREAM, where that has no model number either. */
  kreamId?: string;
  list: listings.PoizonCandidate[];
}

/**
 * The handlers work in pairs: one searches and keeps its list for the item, the other takes a
 * place in that list and hands the choice to matching. The lists hang on the item object itself,
 * so an item that has been replaced by another object has none, and the user is told to search
 * again.
 */
export const init = (engine: Engine) => {
  const { records, matching } = engine;
  /** What was shown for each product: a choice means a place in its own list. */
  const named = new WeakMap<AutoItem, Named>();
  const offered = new WeakMap<AutoItem, Offered>();

  // Null means go on; otherwise it is the refusal to return.
  const whyNot = () => {
    if (!publicState().loggedIn) return refuse(SAID.login);
    return listings.isBusy() ? refuse(SAID.busy) : null;
  };

  // ---- on KREAM -----------------------------------------------------------------------------------------

  handle('autoSearchName', async (no, typed) => {
    if (!publicState().loggedIn) return refuse(SAID.login);
    const query = listings.wordsIn(typed);
    if (query.length < 2) return refuse('검색할 상품명을 2글자 이상 입력해 주세요.');
    const item = records.item(no);
    if (!item) return refuse(SAID.noItem);
    if (listings.isBusy()) return refuse(SAID.busy);
    const found = await listings.onKream(query);
    if (!found.ok) return found;
    // Set only after a search that succeeded, so a failed one leaves the earlier list open to
    // choice.
    named.set(item, { query, list: found.list });
    return { ok: true, query, candidates: found.list.map(listings.kreamView) };
  });

  /** KREAM lists it without a model number: POIZON has to be told by name, too. */
  const withoutModel = async (item: AutoItem, { id, href, name }: listings.FoundCandidate) => {
    // The id stands in for the model: 12345 becomes KREAM-12345. isPseudo is what tells such names
    // from real models later.
    const model = `KREAM-${id}`;
    rememberKreamUrl(model, href!);
    const given = { of: item.model_no, model, kreamId: id };
    // Set before the search, with nothing in it, so that places of an older POIZON list can't be
    // chosen for this model. Until the new list comes, only a negative index is accepted.
    offered.set(item, { ...given, list: [] });
    // Without POIZON there is nothing more to ask, so the KREAM listing is saved at once.
    if (!links.isLinked('poizon')) {
      const answer = await matching.setPick(item.no, [{ market: 'kream', value: id, model }]);
      return { ...answer, model_no: model };
    }
    const found = await poizonSearchByName(named.get(item)?.query || name);
    const list = 'ok' in found ? found.candidates.slice(0, MOST_WITHOUT_MODEL) : [];
    offered.set(item, { ...given, list });
    const pick = 'KREAM 상품에 모델번호가 없어요. POIZON에서 같은 상품을 골라 주세요.';
    const why =
      'ok' in found ? 'POIZON 에서는 같은 이름의 상품을 찾지 못했어요.' : 'POIZON 검색을 읽지 못했어요.';
    const otherwise = `KREAM 상품에 모델번호가 없어 고른 상품으로 확인해요. ${why} [POIZON 에 없음]을 누르면 KREAM 만 확인해요.`;
    const candidates: Candidate[] = list.map(listings.poizonView);
    // Nothing is saved yet at this point. The KREAM choice waits in offered as kreamId and is
    // stored by autoPickPoizon together with the POIZON answer.
    return {
      ok: true as const,
      needPoizon: true,
      model_no: model,
      candidates,
      message: list.length ? pick : otherwise,
    };
  };

  handle('autoPickCandidate', async (no, index) => {
    const item = records.item(no);
    // An index outside the list gives undefined, which is refused like a missing search.
    const candidate = item && named.get(item)?.list[index];
    if (!item || !candidate) return refuse(SAID.gone);
    const why = whyNot();
    if (why) return why;
    const read = await listings.hold(() => readModel(candidate.href!));
    // Only a block stops here. Another error leaves the model null and goes on as for a page that
    // names none.
    if ('error' in read && read.error === 'blocked') return refuse(read.reason || listings.SAID.kreamBlocked);
    const model = 'ok' in read ? modelIn(read.model_no) : null;
    const hasNumber = /^\d{1,12}$/.test(candidate.id);
    if (!model) {
      if (hasNumber) return withoutModel(item, candidate);
      return refuse('이 상품의 모델번호를 읽지 못했어요. 직접 입력해 주세요.');
    }
    const choice: Choice = { market: 'kream', value: candidate.id, model };
    // Only an id of 1 to 12 digits can be saved as a KREAM listing. With any other id the model
    // alone is kept.
    const answer = await (hasNumber ? matching.setPick(no, [choice]) : matching.setModel(no, model));
    return { ...answer, model_no: model };
  });

  // ---- on POIZON ----------------------------------------------------------------------------------------

  handle('autoFindPoizon', async no => {
    if (!publicState().loggedIn) return refuse(SAID.login);
    if (!links.isLinked('poizon')) return refuse(SAID.poizonLink);
    const item = records.item(no);
    if (!item?.model_no) return refuse(item ? SAID.noModel : SAID.noItem);
    if (listings.isBusy()) return refuse(SAID.busy);
    const { model_no: model, name = '' } = item;
    // A KREAM-… name means nothing on POIZON, so the product's name is searched instead.
    const found = await listings.onPoizon(isPseudo(model) ? name : model);
    if (!found.ok) return found;
    offered.set(item, { of: model, model, list: found.list });
    return { ok: true, candidates: found.list.map(listings.poizonView) };
  });

  handle('autoPickPoizon', async (no, index) => {
    const item = records.item(no);
    const given = item && offered.get(item);
    // If the item's model has changed since the list was made, the list belongs to another product
    // and is refused.
    if (!given || given.of !== item.model_no) return refuse(SAID.gone);
    const { model, kreamId, list } = given;
    // Three outcomes: -1 gives null, the user's "not on POIZON"; 0 to 2 in a list of three give a
    // candidate; 3 gives undefined and is refused below.
    const candidate = index < 0 ? null : list[index];
    if (candidate === undefined || (candidate && !/^\d{1,20}$/.test(candidate.spu ?? ''))) {
      return refuse(SAID.gone);
    }
    // Null is saved as '0'. Under a pseudo model the candidate's id goes along as words, since
    // matching keeps those as the key to find it on POIZON again.
    const onPoizon: Choice = {
      market: 'poizon',
      value: candidate?.spu ?? '0',
      model,
      ...(candidate && isPseudo(model) && { words: candidate.id }),
    };
    // KREAM comes first, as matching takes the status it reports from the last choice.
    const onKream: Choice[] = kreamId ? [{ market: 'kream', value: kreamId, model }] : [];
    return { ...(await matching.setPick(no, [...onKream, onPoizon])), model_no: model };
  });

  // ---- what was found for him ---------------------------------------------------------------------------

  handle('autoPickMatch', async (no, choice) => {
    if (!publicState().loggedIn) return refuse(SAID.login);
    // 0 is valid and means that none of them fits.
    if (!Number.isInteger(choice) || choice < 0 || choice > MOST_CHOICE) return { ok: false as const };
    return matching.pick(no, choice, 'app');
  });

  handle('autoSetModel', async (no, typed) =>
    publicState().loggedIn ? matching.setModel(no, typed) : refuse(SAID.login),
  );
};
