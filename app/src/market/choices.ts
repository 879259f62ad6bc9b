/**
 * What the user chose, and what earlier lookups found: it tells the next one where to go at once. Every call looks at
 * the disk as it is.
 */

import { normModelIn } from '../../contract/model-number.ts';
import { isBelow, SITES } from '../../contract/sites.ts';
import { read, readMap, write, writeMap } from '../core/store.ts';
import { cappedMap, setCapped } from './capped-map.ts';
import { forgetResults } from './shared-lookups.ts';

export type Market = 'kream' | 'poizon';

const isAt = (url: unknown, market: Market): url is string => {
  const address = URL.parse(String(url ?? ''));
  return address?.protocol === 'https:' && isBelow(address.hostname, SITES[market].hosts);
};
/** Only these are opened where the user is logged in to the market. */
export const isKreamUrl = (url: unknown): url is string => isAt(url, 'kream');
export const isPoizonUrl = (url: unknown): url is string => isAt(url, 'poizon');

// ---- the user's choice among listings -------------------------------------------------------------------

/** Of a market, by model: the KREAM address or the POIZON SPU. */
const CHOICES = 'market-choice.json';
const CHOICES_MOST = 300;
const CHOICE = 300;

type MarketChoice = Map<string, Map<string, unknown>>;
const choices = () => readMap(CHOICES) as MarketChoice;
const ofMarket = (all: MarketChoice, market: Market) => {
  const chosen = all.get(market);
  return chosen instanceof Map ? chosen : new Map<string, unknown>();
};

export const choiceOf = (market: Market, model: string): string | null => {
  const value = ofMarket(choices(), market).get(model);
  return typeof value === 'string' ? value : null;
};

export const rememberChoice = (market: Market, model: string, value: unknown) => {
  const all = choices();
  const chosen = ofMarket(all, market);
  setCapped(chosen, model, String(value ?? '').slice(0, CHOICE), CHOICES_MOST);
  writeMap(CHOICES, all.set(market, chosen));
  forgetResults(market, model);
};

export const forgetChoice = (market: Market, model: string) => {
  const all = choices();
  if (ofMarket(all, market).delete(model)) writeMap(CHOICES, all);
  // Where it was found by name, its address is known, too.
  if (market === 'kream') kreamUrls.delete(model);
  forgetResults(market, model);
};

// ---- where KREAM has a model ----------------------------------------------------------------------------

const kreamUrls = cappedMap('kream-urls.json', 500);

/** Found by an earlier lookup. */
export const knownKreamUrl = (model: string) => kreamUrls.get(model);
export const kreamUrlOf = (model: string) => choiceOf('kream', model) ?? knownKreamUrl(model);
export const rememberUrl = (model: string, url: string) => kreamUrls.set(model, url);
export const rememberKreamUrl = (model: string, url: string) => rememberUrl(normModelIn(model), url);

/** By KREAM's number of a product one of its sizes: without any, nobody gets to the page where it is bought. */
export const kreamSizes = cappedMap('kream-sizes.json', 500);

/** The address shows something else by now, or nothing: chosen or found, it is no longer believed. */
export const forgetKreamUrl = (model: string) => {
  kreamUrls.delete(model);
  const all = choices();
  if (ofMarket(all, 'kream').delete(model)) writeMap(CHOICES, all);
};

// ---- products without a model number --------------------------------------------------------------------

/** Stands for a KREAM product that names no model number. */
export const isPseudo = (model: unknown) => /^KREAM-\d{1,12}$/i.test(String(model ?? ''));

const localModels = cappedMap('local-models.json', 3000);
const itemKey = (site: string, item: string) => `${site}:${item}`;

export const localModelOf = (site: string, item: string) =>
  item ? localModels.get(itemKey(site, item)) : null;

/** Keeps only a pseudo model: a real one comes from the maker's server each time. */
export const rememberLocalModel = (site: string, item: string, model: unknown) => {
  if (!item) return;
  if (isPseudo(model)) localModels.set(itemKey(site, item), normModelIn(model));
  else localModels.delete(itemKey(site, item));
};

const aliases = cappedMap('poizon-aliases.json', 300);
const ALIAS = 40;

/** What POIZON is searched for. */
export const poizonKey = (model: string) => (isPseudo(model) && aliases.get(normModelIn(model))) || model;

export const rememberPoizonKey = (model: string, key: string) => {
  aliases.set(normModelIn(model), normModelIn(key).slice(0, ALIAS));
  forgetResults('poizon', normModelIn(model));
};

// ---- the product by which a login at Musinsa is tried ---------------------------------------------------

const PROBE = 'musinsa-probe.json';
const isItem = (value: unknown) => /^\d{1,12}$/.test(String(value ?? ''));

export const probeId = (): string | null => {
  const { musinsaId } = read<{ musinsaId?: unknown }>(PROBE, {});
  return isItem(musinsaId) ? String(musinsaId) : null;
};
export const rememberProbeId = (item: unknown) => {
  if (isItem(item)) write(PROBE, { musinsaId: String(item) });
};
