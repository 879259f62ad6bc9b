/** What one look-up knows on its way, and what its branches leave behind. */
import { change } from '../../../contract/change.ts';
import type { BenefitBreakdown, SingleListItem } from '../../../contract/page.ts';
import { type MatchModelAnswer, type MatchModelBody, PATHS } from '../../../contract/server.ts';
import { today } from '../../core/clock.ts';
import { authedOnce } from '../../core/server-client.ts';
import * as store from '../../core/store.ts';
import { SAYS_LED_ON, type SiteRecipe } from '../../mall/index.ts';
import { isMallsOwn, type SourceKey, unprefixed } from '../product-keys.ts';

export interface Trip {
  item: SingleListItem;
  key: SourceKey | null;
  recipe: SiteRecipe | null;
  musinsaId: string | null;
  cm29Id: string | null;
  /** The working model number. */
  model: string;
  /** The user, or all users, have settled the model: what a page says doesn't change it. */
  isSettled: boolean;
  /** How each step went, for finding out later why a look-up failed. */
  debug: string[];
  /** What could not be read, for the user. */
  notes: string[];
  /** What he should do about his login. */
  warnings: string[];
  /** What the product's card has said that it costs. */
  card: number | null;
  /** The visitor of the mall is a member, as far as is known. */
  isMember: boolean;
}

/** Ends a look-up with a word to the user. */
export class Stop extends Error {}

export const MESSAGES = {
  noTitle: '(상품명 없음)',
  ended: '판매가 끝난 상품이에요. 다른 상품을 골라 주세요.',
  endedTitle: '(판매 종료된 상품)',
  blocked: '쇼핑몰이 접근을 제한했어요. 우회하지 않고 멈췄어요. 잠시 뒤 다시 시도해 주세요.',
  blockedNoModel: '쇼핑몰이 접근을 제한했어요. 우회하지 않고 멈췄어요. 모델번호를 직접 입력해 주세요.',
};

export const writeDiag = ({ debug }: Trip, shop: string) =>
  store.write('lookup-diag.json', { at: today().toISOString(), shop, debug });

export const stopEnded = (trip: Trip): never => {
  writeDiag(trip, trip.item.shop);
  change(trip.item, { title: MESSAGES.endedTitle, benefit_status: 'ended', search_query: '' });
  throw new Stop(MESSAGES.ended);
};

/** Nothing of what the mall has shown is the product's, and nobody gets it there for what its card has said. */
export const stopMoved = (trip: Trip): never => {
  writeDiag(trip, trip.item.shop);
  change(trip.item, { price: null, benefit: null, benefit_status: 'none' });
  throw new Stop(SAYS_LED_ON);
};

export const matchModel = (body: MatchModelBody) =>
  authedOnce<MatchModelAnswer>('POST', PATHS.matchModel, body);

/** What a page that sells several products has told of them. */
export type Parts = Pick<SingleListItem, 'deal_items' | 'model_choices' | 'model_colors'>;
export const partsOf = ({ deal_items, model_choices, model_colors }: Parts): Parts => ({
  ...(deal_items && { deal_items }),
  ...(model_choices && { model_choices }),
  ...(model_colors && { model_colors }),
});

/** A price of which something is missing holds for one look. */
export const isWhole = ({ benefit, benefit_status }: SingleListItem) =>
  benefit_status === 'ok' && !benefit?.partial;

/** What a product that was read is remembered with. */
export interface Known extends Parts {
  benefit: BenefitBreakdown | null;
  price: number | null;
  model_no: string | null;
  /** Read for somebody who was not logged in at the mall. */
  guest?: true;
  /** What its card said then; without a card, its page. */
  card?: number | null;
}

export const knownOf = ({ item, model, isMember, card }: Trip): Known => ({
  benefit: item.benefit,
  price: item.price,
  model_no: model || null,
  ...partsOf(item),
  ...(!isMember && { guest: true }),
  card: card ?? item.price,
});

/** A sale has begun or ended since. */
export const isOutdated = ({ card }: Known, says: number | null): boolean =>
  Boolean(card && says && card !== says);

/** A number that is the mall's own is none; what a guest would pay is not the price of whoever has logged in since. */
export const isUsable = (known: Known, { key, isMember, card }: Trip) =>
  !isMallsOwn(known.model_no, key) && !(known.guest && isMember) && !isOutdated(known, card);

/** A model that was read takes the place of one that nobody has settled. */
export const takeModel = (trip: Trip, model: string | null | undefined) => {
  if (model && (!trip.model || !trip.isSettled)) trip.model = model;
};

/** The server's number counts where there was none; else only as the same one without what stood before it. */
export const takeServerModel = (trip: Trip, model: string | null | undefined) => {
  if (!trip.model) trip.model = model ?? '';
  else if (!trip.isSettled) trip.model = unprefixed(trip.model, model);
};

export const facts = ({ title, brand }: SingleListItem) => ({
  name: title.slice(0, 300),
  brand_name: brand.slice(0, 60),
});

export const notesOf = (trip: Trip, ...steps: unknown[]) =>
  trip.debug.push(...steps.map(step => String(step)));
