/** Puts a model number on the looked-up product, or makes a product of a number alone. */

import { normModelIn } from '../../contract/model-number.ts';
import type { SingleListItem } from '../../contract/page.ts';
import { today } from '../core/clock.ts';
import { publicState } from '../core/server-client.ts';
import { isHttp } from '../core/web-address.ts';
import { rememberLocalModel } from '../market/index.ts';
import { attachMarket, runMarket } from './item-markets.ts';
import { MESSAGES } from './page-match/trip.ts';
import { sourcePath } from './picks.ts';
import { isModel, type SourceKey, srcKeyOf } from './product-keys.ts';
import { hold, isBusy, newId, refusal, theItem, WORDS } from './road.ts';
import { saveList } from './single-list.ts';
import { tellSoldOut } from './stock-hold.ts';

/** What a market's listing says of the product. */
export interface CardFacts {
  title: string;
  brand: string;
  thumb: string;
}

const fresh = (model_no: string, facts: CardFacts | null): SingleListItem => ({
  id: newId(),
  model_no,
  title: facts?.title.trim().slice(0, 200) || MESSAGES.noTitle,
  brand: facts?.brand.trim().slice(0, 60) ?? '',
  shop: '',
  url: '',
  price: null,
  thumb: facts && isHttp(facts.thumb) ? facts.thumb.slice(0, 1000) : '',
  added_at: today().toISOString(),
  benefit: null,
  benefit_status: 'none',
  market: null,
  picks: {},
  remappable: false,
  stockable: false,
  warnings: [],
});

/** Whether KREAM has the mall's product under its own number. */
export const isListed = ({ model_no, own_model, own_listed = false, market }: SingleListItem): boolean =>
  model_no === own_model ? Boolean(market?.kream) : own_listed;

/** Of another model nothing may stay that was read for the last one. */
const withModel = (item: SingleListItem, model_no: string): SingleListItem => {
  const { market_status: _s, market_cands: _c, market_pick: _p, market_reason: _r, ...kept } = item;
  const { stock, sold_out, extra, ...rest } = kept;
  const isSame = item.model_no === model_no;
  return {
    ...rest,
    model_no,
    market: null,
    own_listed: isListed(item),
    ...(isSame && { ...(stock && { stock }), ...(sold_out && { sold_out }), ...(extra && { extra }) }),
  };
};

/** Whoever calls has made sure that the road is free. */
export const applyModel = (model: string, facts: CardFacts | null = null, skipShared = false) =>
  hold(async () => {
    const current = theItem();
    const key = current && srcKeyOf(current.url);
    if (key && !current.picks.kream?.once) rememberLocalModel(...key, model);
    const item = current ? withModel(current, model) : fresh(model, facts);
    const attached = skipShared ? null : attachMarket(item);
    saveList([item]);
    if (key) void tellSoldOut(item, key);
    await attached;
    void runMarket(item.id);
    const isKnown = item.market?.kream || item.market?.poizon;
    const message = isKnown
      ? '모델번호를 반영했어요. 최근 시세를 먼저 보여 드려요.'
      : '모델번호를 반영했어요.';
    return { ok: true as const, message };
  });

/** What the user has typed. */
export const setModel = async (typed: string) => {
  const model = normModelIn(typed);
  if (!publicState().loggedIn) return refusal(WORDS.login);
  if (!isModel(model)) return refusal(WORDS.badModel);
  if (isBusy()) return refusal(WORDS.busy);
  const item = theItem();
  if (item && item.model_no !== model) item.picks = {};
  return applyModel(model, null, true);
};

export type RemapContext = { cur: SingleListItem; sk: SourceKey; path: string } | { error: string };

/** Where the server keeps the product's model. */
export const remapContext = (): RemapContext => {
  const cur = theItem();
  if (!cur) return { error: WORDS.noItem };
  const [sk, path] = [srcKeyOf(cur.url), sourcePath(cur.url)];
  return sk && path
    ? { cur, sk, path }
    : { error: '이 상품은 주소로 구분할 수 없어 모델번호를 바꿔 기억하지 못해요.' };
};
