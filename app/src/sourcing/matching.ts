/** How the user puts a match right: another model for the mall's product, or the listing that is really meant. */
import { change } from '../../contract/change.ts';
import { normModelIn } from '../../contract/model-number.ts';
import type { Market, SingleListItem } from '../../contract/page.ts';
import { PATHS, type RemapAnswer, type RemapBody, type UnmapAnswer } from '../../contract/server.ts';
import { handle, str } from '../core/requests.ts';
import { authed, publicState } from '../core/server-client.ts';
import * as links from '../links/index.ts';
import {
  forgetChoice,
  isPseudo,
  nameOf,
  poizonSearchByName,
  readModel,
  rememberChoice,
  rememberKreamUrl,
  rememberLocalModel,
  rememberName,
  rememberPoizonKey,
  searchByName,
} from '../market/index.ts';
import { applyModel, type CardFacts, isListed, remapContext } from './apply-model.ts';
import {
  kreamView,
  onKream,
  onPoizon,
  type PoizonCandidate,
  poizonView,
  SAID as SAID_OF_LISTS,
  wordsIn,
} from './candidates.ts';
import { candidateAt, runMarket, withdrawChoice } from './item-markets.ts';
import { lookUpAnew } from './lookup.ts';
import { priceOfPart } from './page-match/bundle.ts';
import { dropLookup } from './page-match.ts';
import { canBeSettled, dropPick, type FoundCandidate, loadPicks, savePick, singlePick } from './picks.ts';
import { compact, isModel, type SourceKey, srcKeyOf } from './product-keys.ts';
import { hold, isBusy, refusal, show, theItem, WORDS } from './road.ts';
import { isOnlyCompared, saveList } from './single-list.ts';

const SAID = {
  ...SAID_OF_LISTS,
  other: '그 사이 다른 상품으로 바뀌었어요. 후보를 다시 불러와 주세요.',
};
const MOST_SHOWN = 80;

const isNumber = (value: string | undefined, most = 12) => new RegExp(`^\\d{1,${most}}$`).test(value ?? '');
const messageOf = (error: unknown, otherwise: string) =>
  ((error as Error).message || otherwise).slice(0, MOST_SHOWN);

/** Whose candidates these are, and under which model. A search without a product may still make one. */
interface Owner {
  id: string;
  of: string;
}
const ownerNow = (): Owner => ({ id: theItem()?.id ?? '', of: theItem()?.model_no ?? '' });
const isForNow = ({ id, of }: Owner, asked: string) => {
  const now = ownerNow();
  return id === now.id && of === now.of && (!asked || asked === id);
};

// ---- KREAM by name --------------------------------------------------------------------------------------

interface NameList extends Owner {
  query: string;
  /** The user looks once. */
  isOnce: boolean;
  list: FoundCandidate[];
}
let named: NameList = { id: '', of: '', query: '', isOnce: false, list: [] };

const searchName = async (text: string, id = '', isOnce = false) => {
  if (!publicState().loggedIn) return refusal(WORDS.login);
  const query = wordsIn(text);
  if (query.length < 2) return refusal('검색할 상품명을 2글자 이상 입력해 주세요.');
  const owner = ownerNow();
  if (id && id !== owner.id) return refusal(SAID.other);
  if (isBusy()) return refusal(WORDS.busy);
  const found = await onKream(query);
  if (!found.ok) return found;
  named = { ...owner, query, isOnce, list: found.list };
  return { ok: true as const, query, id: owner.id, candidates: named.list.map(kreamView) };
};

// ---- POIZON by name -------------------------------------------------------------------------------------

interface PoizonList extends Owner {
  /** The model for which a listing is chosen. */
  model: string;
  facts: CardFacts | null;
  list: PoizonCandidate[];
}
let offered: PoizonList = { id: '', of: '', model: '', facts: null, list: [] };

/** Which one it is on POIZON was said of KREAM's listing without a number, and goes with that. */
const dropPartner = async (item: SingleListItem) => {
  if (isPseudo(item.model_no) && item.picks.poizon) await dropPick(item, 'poizon');
};

/** Where KREAM has the product under its own number, one look by name at another model changes nothing for good. */
const pickOnKream = async (item: SingleListItem, number: string, model: string) => {
  await dropPartner(item);
  const isCompared = isOnlyCompared(item);
  // Behind another model, what was chosen for good counts again.
  const kept = { ...item };
  if (isCompared) await loadPicks(kept);
  const listing = singlePick(kept, 'kream');
  const keptModel = listing ? nameOf('kream', listing).model : item.own_model;
  const isOther = compact(model) !== compact(isCompared ? keptModel : item.model_no);
  const once = named.isOnce && isListed(item) && isOther;
  if (once && item.model_no !== model) item.picks = {};
  if (isCompared && !isOther) item.picks = kept.picks;
  return savePick(item, 'kream', number, { once });
};

/** KREAM lists the product without a model number: POIZON has to be told by name, too. */
const matchWithoutModel = async (candidate: FoundCandidate, facts: CardFacts) => {
  if (!isNumber(candidate.id)) return refusal('이 상품의 모델번호를 읽지 못했어요. 직접 입력해 주세요.');
  const model = `KREAM-${candidate.id}`;
  rememberKreamUrl(model, candidate.href!);
  const item = theItem();
  if (item) await pickOnKream(item, candidate.id, model);
  if (theItem() !== item) return refusal(SAID.other);
  if (!links.isLinked('poizon')) return { ...(await applyModel(model, facts, true)), model_no: model };

  const found = await poizonSearchByName(named.query || candidate.name);
  if (theItem() !== item) return refusal(SAID.other);
  const list = 'ok' in found ? found.candidates.slice(0, 6) : [];
  offered = { ...ownerNow(), model, facts, list };
  const none =
    'ok' in found
      ? 'KREAM 상품에 모델번호가 없어 고른 상품으로 바로 매칭해요. POIZON 에서는 같은 이름의 상품을 찾지 못했어요. [POIZON 에 없음]을 누르면 KREAM 만 확인해요.'
      : 'KREAM 상품에 모델번호가 없는데 POIZON 검색 결과를 읽지 못했어요. 잠시 뒤 다시 검색해 주세요. [POIZON 에 없음]을 누르면 KREAM 만 확인해요.';
  const message = list.length ? 'KREAM 상품에 모델번호가 없어요. POIZON에서 같은 상품을 골라 주세요.' : none;
  return {
    ok: true as const,
    needPoizon: true,
    model_no: model,
    id: offered.id,
    candidates: list.map(poizonView),
    message,
  };
};

const matchNamed = async (candidate: FoundCandidate) => {
  const item = theItem();
  const read = await readModel(candidate.href!);
  if ('error' in read && read.error === 'blocked') return refusal(read.reason || SAID.kreamBlocked);
  if (theItem() !== item) return refusal(SAID.other);
  const facts = { title: candidate.name, brand: candidate.brand, thumb: candidate.thumb };
  const model = 'ok' in read && isModel(read.model_no) ? read.model_no.toUpperCase() : '';
  if (!model) return matchWithoutModel(candidate, facts);
  rememberKreamUrl(model, candidate.href!);
  rememberName('kream', candidate.id, { ...facts, name: facts.title, model });
  const isSaved = item && isNumber(candidate.id) && (await pickOnKream(item, candidate.id, model));
  if (theItem() !== item) return refusal(SAID.other);
  if (!isSaved) rememberChoice('kream', model, candidate.href);
  const reply = await applyModel(model, facts);
  return { ...reply, model_no: model, message: `${model} 모델로 시세를 찾아요.` };
};

const pickCandidate = async (index: number, id = '') => {
  const candidate = named.list[index];
  if (!candidate) return refusal(SAID.gone);
  if (!isForNow(named, id)) return refusal(SAID.other);
  if (isBusy()) return refusal(WORDS.busy);
  return hold(() => matchNamed(candidate));
};

const matchOnPoizon = async ({ model, facts }: PoizonList, candidate: PoizonList['list'][number] | null) => {
  const item = theItem();
  const spu = candidate?.spu ?? '0';
  const key = candidate && isPseudo(model) ? candidate.id : '';
  if (key) rememberPoizonKey(model, key);
  const once = item?.picks.kream?.once;
  const isSaved = item && (await savePick(item, 'poizon', spu, { searchKey: key, once }));
  if (theItem() !== item) return refusal(SAID.other);
  if (!isSaved && candidate) rememberChoice('poizon', model, spu);
  // Nobody can keep for this product that it is not there: it holds as long as the product is shown.
  if (!isSaved && !candidate && item) item.picks = { ...item.picks, poizon: { v: spu, s: 'mine' } };
  const reply = await applyModel(model, facts, true);
  return { ...reply, model_no: model, message: '고른 상품으로 시세를 찾아요.' };
};

const pickPoizonName = async (index: number, id = '') => {
  if (!offered.model) return refusal(SAID.gone);
  if (!isForNow(offered, id)) return refusal(SAID.other);
  if (isBusy()) return refusal(WORDS.busy);
  const candidate = index < 0 ? null : offered.list[index];
  if (candidate === undefined || (candidate && !isNumber(candidate.spu, 20))) return refusal(SAID.gone);
  return hold(() => matchOnPoizon(offered, candidate));
};

const findPoizon = async () => {
  if (!links.isLinked('poizon')) return refusal(SAID.poizonLogin);
  const item = theItem();
  if (!item?.model_no) return refusal('모델번호가 있어야 고를 수 있어요.');
  if (isBusy()) return refusal(WORDS.busy);
  const found = await onPoizon(isPseudo(item.model_no) ? item.title : item.model_no);
  if (!found.ok) return found;
  const { id, model_no: model } = item;
  offered = { id, of: model, model, facts: null, list: found.list };
  return { ok: true as const, id, candidates: found.list.map(poizonView) };
};

// ---- one of several listings ----------------------------------------------------------------------------

const VALUES: Record<Market, RegExp> = {
  kream: /^https:\/\/(?:[a-z0-9-]+\.)*kream\.co\.kr\/products\/(\d+)/i,
  poizon: /^(\d{1,20})$/,
};

const pickProduct = async (market: unknown, index: unknown, id = '') => {
  if (market !== 'kream' && market !== 'poizon') return { ok: false as const };
  const item = theItem();
  const value = item?.model_no && Number.isInteger(index) ? candidateAt(market, item, index as number) : null;
  if (!item || !value || (id && id !== item.id)) return refusal(SAID.gone);
  const number = VALUES[market].exec(value)?.[1];
  if (!number) return refusal('이 후보는 고를 수 없어요. 다시 조회해 주세요.');
  rememberChoice(market, item.model_no, value);
  rememberName(market, number, item.market_cands?.[market]?.[index as number]);
  if (canBeSettled(item.model_no)) {
    const path = PATHS.sharedPick + encodeURIComponent(item.model_no);
    authed('PUT', path, { platform: market, value: number }).catch(() => {});
  }
  // The product's own choice goes before the model's: it would lead back to the last listing.
  if (singlePick(item, market)) {
    item.picks = { ...item.picks, [market]: { v: number, s: 'mine' } };
    void savePick(item, market, number);
  }
  item.market = { ...item.market!, [market]: null };
  withdrawChoice(item, market);
  if (market === 'poizon' && !links.isLinked('poizon')) {
    item.market_status = { ...item.market_status, poizon: 'login' };
    show(item);
  } else void runMarket(item.id);
  return { ok: true as const };
};

/** The model number leads to the listing again: the product's own, where the listing has brought another one. */
const unpick = async (market: unknown) => {
  if (market !== 'kream' && market !== 'poizon') return { ok: false as const };
  const item = theItem();
  if (!item?.model_no) return refusal(WORDS.noItem);
  if (isBusy()) return refusal(WORDS.busy);
  if (market === 'kream' && item.picks.kream?.once) return ownModel();
  const { model_no, own_model } = item;
  const isBrought =
    market === 'kream' &&
    (isPseudo(model_no) || nameOf(market, singlePick(item, market) ?? '').model === model_no);
  await hold(async () => {
    if (market === 'kream') await dropPartner(item);
    await dropPick(item, market);
  });
  forgetChoice(market, model_no);
  if (theItem() !== item) return refusal(SAID.other);
  if (isBrought && own_model !== model_no) {
    return own_model ? applyModel(own_model, null, true) : findAnew(item);
  }
  item.market = { ...item.market!, [market]: null };
  withdrawChoice(item, market);
  void runMarket(item.id);
  return { ok: true as const };
};

/** Listings that were chosen under the other model go with it; those of the product's own count again. */
const ownModel = async () => {
  const item = theItem();
  if (!item?.own_model) return refusal(WORDS.noItem);
  if (isBusy()) return refusal(WORDS.busy);
  const isOther = item.model_no !== item.own_model;
  return hold(async () => {
    for (const market of ['kream', 'poizon'] as const)
      if (isOther && item.picks[market]) await dropPick(item, market);
    await loadPicks(item);
    // A listing that he has chosen for good brings its model, as it does at the next look-up.
    const listed = !item.picks.model && nameOf('kream', singlePick(item, 'kream') ?? '').model;
    return theItem() === item ? applyModel(listed || item.own_model!) : refusal(SAID.other);
  });
};

// ---- another model for the mall's product ---------------------------------------------------------------

interface Wanted {
  model: string;
  cur: SingleListItem;
  sk: SourceKey;
  path: string;
}

/** Why a model can't be set, or for what and where. */
const wantedFor = (typed: string | null): Wanted | { message: string } => {
  if (!publicState().loggedIn) return { message: WORDS.login };
  const model = typed === null ? '' : normModelIn(typed);
  if (typed !== null && !isModel(model)) return { message: WORDS.badModel };
  const context = remapContext();
  return 'error' in context ? { message: context.error } : { ...context, model };
};

const remapCheck = async (typed: string) => {
  const wanted = wantedFor(typed);
  if ('message' in wanted) return refusal(wanted.message);
  const { model, cur } = wanted;
  // One that is only tried isn't kept yet.
  if (cur.model_no === model && cur.own_model === model)
    return refusal('이미 이 모델번호로 매칭되어 있어요. 마켓의 상품이 다르면 [상품 바꾸기]로 골라 주세요.');
  if (isBusy()) return refusal(WORDS.busy);
  const found = await hold(() => searchByName(model));
  if ('error' in found) {
    if (found.error === 'blocked') return refusal(found.reason || SAID.kreamBlocked);
    return refusal('KREAM 검색 결과를 읽지 못했어요. 잠시 뒤 다시 시도해 주세요.');
  }
  return { ok: true as const, model, candidates: found.candidates.slice(0, 3).map(kreamView) };
};

/** The user has gone on meanwhile: what he looks at now stays as it is. */
const forNextTime = (product: SourceKey, model: string) => {
  rememberLocalModel(...product, model);
  return { ok: true as const, message: '저장했어요. 그 상품을 다시 조회하면 반영돼요.' };
};

const remap = async (typed: string) => {
  const wanted = wantedFor(typed);
  if ('message' in wanted) return refusal(wanted.message);
  if (isBusy()) return refusal(WORDS.busy);
  const { cur, sk, path } = wanted;
  let answer: RemapAnswer;
  try {
    const body: RemapBody = { model_no: wanted.model };
    answer = await authed<RemapAnswer>('PUT', path, body);
  } catch (error) {
    return refusal(messageOf(error, '모델번호를 저장하지 못했어요.'));
  }
  const model = (answer.model_no || wanted.model).toUpperCase();
  const status = answer.status === 'confirmed' ? answer.status : 'mine';
  const detected = cur.model_map ? (cur.model_detected ?? '') : (cur.own_model ?? cur.model_no);
  dropLookup(cur);
  if (theItem() !== cur) return forNextTime(sk, model);
  cur.picks = { model: { v: model, s: status } };
  const { ok } = await applyModel(model, null, true);
  const item = theItem();
  if (item?.id === cur.id) {
    change(item, { own_model: model, model_map: status, model_detected: detected, remappable: true });
    priceOfPart(item);
    saveList([item]);
  }
  const known = status === 'confirmed' ? '모두에게 확인된 매칭이에요.' : '다음에도 이 번호로 찾아요.';
  return { ok, message: `${model}(으)로 바꿨어요. ${known}` };
};

const AS_FOUND = '페이지에서 찾은 모델번호로 되돌렸어요.';

/** Nobody remembers what the page has said. */
const findAnew = async (item: SingleListItem) => {
  const key = srcKeyOf(item.url);
  if (key) rememberLocalModel(...key, null);
  await lookUpAnew(item);
  const none = '모델번호를 지웠어요. 다시 입력하거나 이름으로 찾을 수 있어요.';
  return { ok: true as const, message: theItem()?.model_no ? AS_FOUND : none };
};

const remapUndo = async () => {
  const wanted = wantedFor(null);
  if ('message' in wanted) return refusal(wanted.message);
  if (isBusy()) return refusal(WORDS.busy);
  const { cur, sk, path } = wanted;
  let answer: UnmapAnswer | null;
  try {
    answer = await authed<UnmapAnswer | null>('DELETE', path);
  } catch (error) {
    return refusal(messageOf(error, '되돌리지 못했어요.'));
  }
  dropLookup(cur);
  const value = answer?.model?.value;
  const kept = isModel(value) ? value.toUpperCase() : '';
  const detected = cur.model_detected ?? '';
  const target = kept || detected;
  if (theItem() !== cur) return forNextTime(sk, target);
  // What was chosen on the markets was chosen for the other model.
  cur.picks = {};
  if (!target) return findAnew(cur);
  const { ok } = await applyModel(target, null, true);
  const item = theItem();
  if (item?.id === cur.id) {
    change(item, {
      own_model: target,
      model_map: kept ? 'confirmed' : null,
      model_detected: kept ? detected : '',
    });
    saveList([item]);
  }
  return { ok, message: kept ? `${kept}(으)로 찾아요.` : AS_FOUND };
};

export const init = () => {
  handle('searchName', (text, id, isOnce) => searchName(str(text, 1000), id, isOnce));
  handle('pickCandidate', pickCandidate);
  handle('pickPoizonName', pickPoizonName);
  handle('findPoizon', findPoizon);
  handle('pickProduct', pickProduct);
  handle('unpick', unpick);
  handle('ownModel', ownModel);
  handle('remapCheck', remapCheck);
  handle('remap', remap);
  handle('remapUndo', remapUndo);
};
