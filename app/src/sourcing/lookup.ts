/** From a product card to the product beside it: what it costs, which model it is, what it fetches on both markets. */
import type { SingleListItem } from '../../contract/page.ts';
import { today } from '../core/clock.ts';
import { siteView } from '../core/embedded-views.ts';
import { str } from '../core/requests.ts';
import { publicState, ServerError } from '../core/server-client.ts';
import { isHttp } from '../core/web-address.ts';
import { features } from '../features.ts';
import { siteOfUrl, stateOf, wasLinked } from '../links/index.ts';
import { cm29, musinsaItemId, patternOf, recipeFor, type SiteRecipe } from '../mall/index.ts';
import { isPseudo, localModelOf, nameOf, rememberPoizonKey } from '../market/index.ts';
import { attachMarket, runMarket } from './item-markets.ts';
import { priceOfPart } from './page-match/bundle.ts';
import {
  facts,
  MESSAGES,
  matchModel,
  notesOf,
  Stop,
  stopMoved,
  type Trip,
  writeDiag,
} from './page-match/trip.ts';
import { keepLookup, readProduct } from './page-match.ts';
import { loadPicks, singlePick } from './picks.ts';
import { compact, isMallsOwn, isModel, srcKeyOf, unwrapAd } from './product-keys.ts';
import { hold, isBusy, isTooSoon, itemWith, lookupBegan, newId, refusal, show, WORDS } from './road.ts';
import { saveList } from './single-list.ts';
import { holdStock } from './stock-hold.ts';

/** A product as a card in a mall shows it. */
export interface ProductCard {
  model_no?: string;
  title?: string;
  brand?: string;
  shop?: string;
  url?: string;
  price?: number | null;
  thumb?: string;
}

export type LookupReply =
  | { ok: true; message: string; notes?: string[]; warnings?: string[] }
  | { ok: false; message: string; again?: boolean };

const MOST_WON = 1_000_000_000;
const isWon = (value: unknown): value is number =>
  Number.isInteger(value) && (value as number) > 0 && (value as number) < MOST_WON;

const addressOf = ({ url }: ProductCard) => {
  const given = str(url, 3000);
  return isHttp(given) ? unwrapAd(given).slice(0, 1000) : '';
};

/** Without what the mall adds to the names of its products. */
const titleOf = ({ title }: ProductCard, recipe: SiteRecipe | null) => {
  const own = patternOf(recipe?.auto?.titleCut, 60);
  const whole = str(title, 200);
  return (own ? whole.replace(own, '') : whole).trim() || MESSAGES.noTitle;
};

const itemOf = (card: ProductCard, url: string, model: string): SingleListItem => ({
  id: newId(),
  model_no: model,
  title: titleOf(card, recipeFor(url)),
  brand: str(card.brand, 60).trim(),
  shop: str(card.shop, 100).trim(),
  url,
  price: isWon(card.price) ? card.price : null,
  thumb: isHttp(str(card.thumb, 1000)) ? str(card.thumb, 1000) : '',
  added_at: today().toISOString(),
  benefit: null,
  benefit_status: 'none',
  market: null,
  picks: {},
  remappable: srcKeyOf(url) !== null,
  stockable: Boolean(recipeFor(url)?.stock || musinsaItemId(url) || cm29.itemIdFromUrl(url)),
  warnings: [],
  reading: true,
});

// ---- what was settled before ----------------------------------------------------------------------------

interface Settled {
  /** A model that the user has set on this computer. */
  remap: string;
  /** One that the server keeps for the product. */
  picked: string;
  /** That of the KREAM listing which he has picked, if it is known. */
  listed: string;
  /** Names that listing where neither it nor the mall's page has a number. */
  standIn: string;
}

const settle = async (trip: Trip, remap: string): Promise<Settled> => {
  const { item } = trip;
  await loadPicks(item);
  const { model, q } = item.picks;
  const picked = !remap && model ? model.v : '';
  if (picked) {
    trip.model = picked;
    item.model_map = model!.s;
  }
  const listing = singlePick(item, 'kream') ?? '0';
  const listed = nameOf('kream', listing).model ?? '';
  const standIn = remap || (listing === '0' ? '' : `KREAM-${listing}`);
  if (q && isPseudo(standIn)) rememberPoizonKey(standIn, q.v);
  trip.isSettled = Boolean(remap || picked);
  item.model_no = remap || picked || listed || trip.model || standIn;
  return { remap, picked, listed, standIn };
};

const OF_A_MODEL = ['market_status', 'market_cands', 'market_pick', 'market_reason'] as const;

/** What others have read comes first. Meanwhile the mall's page is read. */
const startMarkets = async (item: SingleListItem): Promise<void> => {
  const { id, model_no: model } = item;
  for (const name of OF_A_MODEL) delete item[name];
  await attachMarket(item);
  if (itemWith(id, model)) await runMarket(id);
};

// ---- after the page -------------------------------------------------------------------------------------

const loginWarning = (url: string): string | null => {
  const site = siteOfUrl(url);
  if (!site || stateOf(site.id) === 'linked') return null;
  const isReleased = stateOf(site.id) === 'unlinked' && wasLinked(site.id);
  return isReleased
    ? `${site.label} 로그인이 풀렸어요. 다시 로그인하면 내 혜택가로 계산해요.`
    : `${site.label}에 로그인하면 쿠폰과 회원 할인까지 계산해요.`;
};

/** For the user; any other failure speaks to the developer. */
const sentenceOf = (error: unknown) =>
  error instanceof ServerError ? error.message : '상품 페이지를 읽지 못했어요.';

/** With the title alone, when nothing else has told the model. */
const lastTry = async ({ item, recipe, ...trip }: Trip): Promise<string> => {
  if (trip.model || trip.isSettled || item.search_query || item.title === MESSAGES.noTitle) return trip.model;
  const answer = await matchModel({ ...facts(item), ...(recipe?.src && { platform: recipe.src }) }).catch(
    error => {
      item.unread ??= sentenceOf(error);
      return null;
    },
  );
  if (!answer?.model_no && answer?.search_query) item.search_query = answer.search_query.slice(0, 40);
  return answer?.model_no ?? '';
};

const replyOf = ({ item, notes }: Trip): LookupReply => {
  const { model_no, deal_items = [], model_choices = [], search_query, warnings, unread } = item;
  if (!model_no && deal_items.length >= 2) {
    const message = `묶음 상품이에요(${deal_items.length}개). 아래 목록에서 확인할 상품을 골라 주세요.`;
    return { ok: true, message };
  }
  if (!model_no && model_choices.length >= 2) {
    const first = `${model_choices.slice(0, 4).join(', ')}${model_choices.length > 4 ? ' …' : ''}`;
    const message = `모델 ${model_choices.length}개를 고르는 묶음 상품이에요(${first}). 확인할 모델번호를 입력해 주세요.`;
    return { ok: true, message };
  }
  const said = () => {
    if (model_no) return '선택한 상품 상세에 표시했어요.';
    if (search_query) return `모델번호가 없어 ‘${search_query}’(으)로 찾고 있어요.`;
    return unread ?? '모델번호를 찾지 못했어요. 상세에서 직접 입력할 수 있어요.';
  };
  return { ok: true, message: said(), notes, warnings };
};

// ---- the road -------------------------------------------------------------------------------------------

/** Whether the page that was opened for the product has led on to another one. */
type IsLedOn = () => Promise<boolean>;

const travel = async (card: ProductCard, isLedOn: IsLedOn = async () => false): Promise<LookupReply> => {
  const url = addressOf(card);
  const key = srcKeyOf(url);
  const given = isModel(card.model_no) ? card.model_no.toUpperCase() : '';
  const remap = key ? (localModelOf(...key) ?? '') : '';
  const item = itemOf(card, url, remap || (isMallsOwn(given, key) ? '' : given));
  const site = siteOfUrl(url);
  const trip: Trip = {
    item,
    key,
    recipe: recipeFor(url),
    musinsaId: musinsaItemId(url),
    cm29Id: cm29.itemIdFromUrl(url),
    model: item.model_no,
    isSettled: remap !== '',
    debug: [],
    notes: [],
    warnings: [],
    card: item.price,
    isMember: false,
  };
  const isHere = () => itemWith(item.id) !== null;

  // The user sees his product at once, whatever the server has to say of it.
  saveList([item]);
  lookupBegan();
  const view = siteView();
  const seeLogin = site && view ? features.observeVisible(view).catch(() => false) : null;
  const [{ picked, listed, standIn }] = await Promise.all([settle(trip, remap), seeLogin]);
  const firstModel = item.model_no;
  void startMarkets(item);
  show(item);

  trip.isMember = site !== null && stateOf(site.id) === 'linked';
  let wasKnown = false;
  try {
    wasKnown = await readProduct(trip);
    // Who reads a page as it is shown has seen that for himself; what stands in its source is still the product's.
    const isUnseen = trip.recipe && (wasKnown || !trip.recipe.benefit);
    if (isUnseen && (await isLedOn())) stopMoved(trip);
  } catch (error) {
    if (error instanceof Stop) {
      delete item.reading;
      item.unread = error.message;
      show(item);
      return refusal(error.message);
    }
    const { message } = error as Error;
    notesOf(trip, message.slice(0, 60));
    trip.notes.push(message.slice(0, 80) || '상품 페이지를 읽지 못했어요.');
    item.unread = sentenceOf(error);
  }

  if (key && isHere()) holdStock(item, key);
  if (!wasKnown) keepLookup(trip);
  writeDiag(trip, trip.musinsaId ? 'musinsa' : trip.cm29Id ? 'cm29' : item.shop);
  const warning = trip.warnings.length ? null : loginWarning(url);
  item.warnings = warning ? [warning] : trip.warnings;

  const found = listed ? trip.model : await lastTry(trip);
  if (picked && found && found !== picked) item.model_detected = found;
  // KREAM writes some numbers without their hyphens.
  const own = remap || picked || (compact(found) === compact(listed) ? listed : found);
  item.model_no = remap || picked || listed || found || standIn;
  priceOfPart(item);
  if (!isPseudo(own)) item.own_model = own;
  delete item.reading;
  if (!isHere()) return replyOf(trip);
  if (item.model_no !== firstModel) void startMarkets(item);
  show(item);
  return replyOf(trip);
};

/** For whoever has made sure that the road is free. */
export const lookUpAnew = (item: SingleListItem) => hold(() => travel({ ...item, model_no: '' }));

export const lookupProduct = async (
  card: ProductCard | null | undefined,
  isLedOn?: IsLedOn,
): Promise<LookupReply> => {
  if (!publicState().loggedIn) return refusal(WORDS.login);
  if (isBusy()) return refusal(WORDS.busy);
  if (isTooSoon()) return refusal(WORDS.soon);
  if (typeof card !== 'object' || card === null) return refusal(WORDS.bad);
  return hold(() => travel(card, isLedOn));
};
