/** Reads the page of the looked-up product as its mall allows, and has the server tell model and price. */
import { change } from '../../contract/change.ts';
import type { SingleListItem } from '../../contract/page.ts';
import * as cache from '../core/local-cache.ts';
import { addCard, fromCm29, fromMusinsa } from './page-match/own-malls.ts';
import { addressKey, fromLabels, fromShown } from './page-match/recipe-malls.ts';
import {
  isOutdated,
  isUsable,
  isWhole,
  type Known,
  knownOf,
  MESSAGES,
  notesOf,
  partsOf,
  type Trip,
  takeModel,
} from './page-match/trip.ts';
import { joined, type SourceKey, srcKeyOf } from './product-keys.ts';

interface Entry extends Known {
  title: string;
  brand: string;
  benefit_status: string;
}
const keyOf = (key: SourceKey) => `${joined(key)}:6`;

/** `price`: what the product's card says. */
export const isCached = (key: SourceKey | null, price: number | null): boolean => {
  const entry = key && cache.get<Entry>('lookup', keyOf(key));
  return entry !== null && !isOutdated(entry, price);
};

/** What no longer holds is known to nobody, even if the page can't be read now. */
const entryFor = (trip: Trip): Entry | null => {
  const entry = trip.key && cache.get<Entry>('lookup', keyOf(trip.key));
  if (!entry || isUsable(entry, trip)) return entry;
  dropLookup(trip.item);
  return null;
};

export const keepLookup = (trip: Trip) => {
  const { key, item } = trip;
  if (!key || !isWhole(item)) return;
  const { title, brand, benefit_status } = item;
  const entry: Entry = { title, brand, benefit_status, ...knownOf(trip) };
  cache.put('lookup', keyOf(key), entry);
};

const fromEntry = (trip: Trip, entry: Entry): void => {
  const { item, recipe, musinsaId, cm29Id } = trip;
  const ownId = musinsaId ?? cm29Id;
  // A product page calls itself by more than the product's name, which these malls have told.
  if (ownId || item.title === MESSAGES.noTitle) item.title = entry.title || item.title;
  item.brand ||= entry.brand;
  const isSurer = ownId || recipe?.dpage?.price;
  item.price = isSurer ? (entry.price ?? item.price) : (item.price ?? entry.price);
  item.benefit = entry.benefit;
  item.benefit_status = entry.benefit_status || 'ok';
  takeModel(trip, entry.model_no);
  if (ownId) void addCard(trip, ownId);
  change(item, partsOf(entry));
  notesOf(trip, 'cache:product');
};

/** Answers whether what was known already has spared the reading. */
export const readProduct = async (trip: Trip): Promise<boolean> => {
  const { item, recipe, musinsaId, cm29Id } = trip;
  const entry = entryFor(trip);
  if (entry) {
    fromEntry(trip, entry);
    return true;
  }
  if (musinsaId) await fromMusinsa(trip, musinsaId);
  else if (cm29Id) await fromCm29(trip, cm29Id);
  else if (item.url && recipe?.benefit) await fromShown(trip, recipe);
  else if (item.url && (!trip.model || !item.brand || (recipe && item.price))) await fromLabels(trip);
  return false;
};

/** The next look-up reads the page again. */
export const dropLookup = ({ url }: SingleListItem) => {
  const key = srcKeyOf(url);
  if (key) cache.drop('lookup', keyOf(key));
  if (url) cache.drop('lookup', addressKey(url));
};
