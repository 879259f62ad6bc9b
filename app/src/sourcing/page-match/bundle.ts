/** A page may sell several models: in several colours, as variants of one, or as a bundle of products. */
import { change } from '../../../contract/change.ts';
import type { DealItem, SingleListItem } from '../../../contract/page.ts';
import { type MatchModelAnswer, type ModelsByNameAnswer, PATHS } from '../../../contract/server.ts';
import { authedOnce } from '../../core/server-client.ts';
import type { ProductRead } from '../../mall/index.ts';
import { compact } from '../product-keys.ts';
import type { Trip } from './trip.ts';

const MOST = 8;
const MODEL = 25;
const COLOUR_LABEL = '색상';

const upper = (text: string) => text.toUpperCase();

/** Whether the page sells several variants of the model. */
export const hasVariants = (model: string, options: string[]): boolean => {
  const of = options.map(option => upper(option).replace(/\s/g, ''));
  const named = of.filter(
    option => option.includes(`${compact(model)}-`) || option.startsWith(`${upper(model)}-`),
  );
  return named.length >= 2;
};

const choose = (trip: Trip, models: string[], deals: DealItem[]) => {
  change(trip.item, { model_choices: models, deal_items: deals, search_query: '' });
  trip.model = '';
};

const byColour = ({ item }: Trip, colours: Record<string, string>, models: string[]): DealItem[] => {
  const entries = Object.entries(colours).filter(([, colour]) => typeof colour === 'string');
  item.model_colors = Object.fromEntries(
    entries.slice(0, MOST).map(([model, colour]) => [upper(model.slice(0, MODEL)), colour.slice(0, 12)]),
  );
  return models.map(model => ({
    name: `${item.model_colors![upper(model)] ?? ''} ${COLOUR_LABEL}`.trim(),
    price: item.price,
    model,
  }));
};

const byOption = ({ item }: Trip, options: string[], models: string[]): DealItem[] =>
  models.map(model => {
    const option = options.find(text => upper(text).includes(upper(model)));
    const price = Number(/\(([\d,]+)원\)/.exec(option ?? '')?.[1]?.replaceAll(',', ''));
    const name = (option ?? model)
      .split('\n')[0]!
      .replace(/\s*\([\d,]+원\)/g, '')
      .replace(/\(일시품절\)/g, '(품절)')
      .trim();
    return { name: name.slice(0, 60), price: price || item.price, model };
  });

/** The models of a bundle's products, by their names. */
const byName = async ({ item }: Trip, deals: NonNullable<ProductRead['deal_items']>): Promise<DealItem[]> => {
  const names = deals.slice(0, 50).map(({ name }) => name.slice(0, 200));
  if (names.length < 2) return [];
  const body = { brand_name: item.brand.slice(0, 60), names };
  const answer = await authedOnce<ModelsByNameAnswer>('POST', PATHS.modelsByName, body).catch(() => null);
  return deals.slice(0, 50).flatMap(({ name, price }, at) => {
    const model = answer?.models?.[at];
    return typeof model === 'string' && model ? [{ name: name.slice(0, 120), price, model }] : [];
  });
};

/** Which product of the bundle he means was settled before: the page's price is that of the cheapest. */
export const priceOfPart = (item: SingleListItem): void => {
  const { model_no, price, deal_items = [] } = item;
  const part = deal_items.find(({ model }) => upper(model) === upper(model_no));
  const isOnePrice = deal_items.every(other => other.price === price);
  if (part?.price && !isOnePrice) item.price_manual = part.price;
};

/** Where the page sells several, the user chooses. */
export const recogniseBundle = async (
  trip: Trip,
  { models = [], model_colors }: MatchModelAnswer,
  read: ProductRead,
  sentOptions: string[] | null,
): Promise<void> => {
  if (models.length >= 2) {
    const choices = models.slice(0, MOST).map(model => String(model).slice(0, MODEL));
    if (model_colors) return choose(trip, choices, byColour(trip, model_colors, choices));
    const stem = upper(trip.model).replace(/-.*/, '');
    if (trip.model && sentOptions && choices.every(model => upper(model).startsWith(stem)))
      return choose(trip, choices, byOption(trip, sentOptions, choices));
    if (!trip.model) trip.item.model_choices = choices;
  }
  if (trip.model && !trip.isSettled) return;
  // Some malls list the products of a bundle where the server sees no model: it is asked for each by its name.
  const deals = await byName(trip, read.deal_items ?? []);
  if (deals.length >= 2) change(trip.item, { deal_items: deals, search_query: '' });
};
