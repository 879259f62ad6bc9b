/** All other malls: the page as it is shown, or at least the lines that state a model number. */
import { change } from '../../../contract/change.ts';
import type { MatchModelAnswer } from '../../../contract/server.ts';
import { siteView } from '../../core/embedded-views.ts';
import * as cache from '../../core/local-cache.ts';
import { assemble, MOVED, readPageLabels, readShown, type SiteRecipe } from '../../mall/index.ts';
import { show } from '../road.ts';
import { keepStock } from '../stock-hold.ts';
import { hasVariants, recogniseBundle } from './bundle.ts';
import {
  facts,
  isUsable,
  isWhole,
  type Known,
  knownOf,
  MESSAGES,
  matchModel,
  notesOf,
  partsOf,
  Stop,
  stopEnded,
  stopMoved,
  type Trip,
  takeModel,
  takeServerModel,
  writeDiag,
} from './trip.ts';

export const addressKey = (url: string) => `url:${url.slice(0, 300)}`;

const fromCache = (trip: Trip): boolean => {
  const { item } = trip;
  const entry = cache.get<Known>('lookup', addressKey(item.url));
  if (!entry || !isUsable(entry, trip)) return false;
  item.benefit = entry.benefit;
  item.benefit_status = 'ok';
  item.price = entry.price ?? item.price;
  takeModel(trip, entry.model_no);
  change(item, partsOf(entry));
  notesOf(trip, 'cache:url');
  return true;
};

const benefitOf = ({ benefit }: MatchModelAnswer) =>
  benefit ? assemble(benefit, { sale_price: benefit.sale_price }) : null;

export const fromShown = async (trip: Trip, recipe: SiteRecipe): Promise<void> => {
  const { item, key } = trip;
  if (fromCache(trip)) return;
  const read = await readShown(siteView(), item.url, recipe);
  if ('error' in read) {
    notesOf(trip, `shown:${read.error}`);
    if (read.error === 'ended') stopEnded(trip);
    if (read.error === MOVED) stopMoved(trip);
    if (read.error === 'blocked') {
      writeDiag(trip, item.shop);
      throw new Stop(MESSAGES.blocked);
    }
    item.benefit_status = 'fetch_failed';
    return;
  }
  const { shown, texts, login_needed, stock, stockOpt, sale, pays = [] } = read;
  notesOf(trip, `shown:${shown.length}/${texts.length}${login_needed ? '/login' : ''}`);
  if (stock?.length && key) keepStock(key, { sizes: stock, optRows: stockOpt });
  item.price = sale ?? item.price;
  // The login may have run out unnoticed.
  if (login_needed) trip.isMember = false;
  show(item);

  const all = (read.options ?? []).slice(0, 20).map(option => option.slice(0, 120));
  const options = all.length && (!trip.model || hasVariants(trip.model, all)) ? all : null;
  const answer = await matchModel({
    ...facts(item),
    texts: trip.model ? [] : texts.slice(0, 6),
    shown: shown.slice(0, 16),
    shown_login: login_needed === true,
    ...(item.price && { sale_price: item.price }),
    ...(recipe.src && { platform: recipe.src }),
    ...(pays.length && { pays: pays.slice(0, 12).map(line => line.slice(0, 160)) }),
    ...(options && { options }),
  });
  takeServerModel(trip, answer.model_no);
  item.search_query = answer.search_query?.slice(0, 40) || item.search_query;
  await recogniseBundle(trip, answer, read, options);
  item.brand ||= (answer.brand ?? '').slice(0, 60);
  item.benefit = benefitOf(answer) ?? item.benefit;
  item.benefit_status = answer.benefit_status;
  notesOf(
    trip,
    `status:${answer.benefit_status}`,
    `options:${all.length}/deals:${item.deal_items?.length ?? 0}/models:${answer.models?.length ?? 0}/model:${trip.model ? 'yes' : 'no'}`,
  );
  if (isWhole(item)) cache.put('lookup', addressKey(item.url), knownOf(trip));
};

export const fromLabels = async (trip: Trip): Promise<void> => {
  const { item, recipe } = trip;
  const read = await readPageLabels(siteView(), item.url, recipe);
  const labels = 'texts' in read ? read : null;
  const error = 'error' in read ? read.error : '';
  notesOf(trip, `labels:${error || labels!.texts.length}`);
  if (error === 'ended') stopEnded(trip);
  if (error === MOVED) stopMoved(trip);
  if (error === 'blocked' && !item.model_no) throw new Stop(MESSAGES.blockedNoModel);
  item.brand = labels?.brand || item.brand;
  if (trip.model && !(recipe?.src && item.price)) return;

  const answer = await matchModel({
    ...facts(item),
    texts: trip.model ? [] : (labels?.texts ?? []).slice(0, 6),
    ...(item.price && !error && { sale_price: item.price }),
    ...(recipe?.src && { platform: recipe.src }),
  });
  takeServerModel(trip, answer.model_no);
  item.brand ||= (answer.brand ?? '').slice(0, 60);
  if (error && !item.benefit) item.benefit_status = 'fetch_failed';
  if (answer.search_query && !trip.model) item.search_query = answer.search_query.slice(0, 40);
  if (answer.benefit && !item.benefit) {
    change(item, { benefit: benefitOf(answer), benefit_status: 'ok' });
  }
};
