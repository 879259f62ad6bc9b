/** The product that the user has looked up: a list of one, or none. Every start begins without. */
import { writeFileSync } from 'node:fs';
import { isOtherModel, type ProfitCandidate, type SingleListItem } from '../../contract/page.ts';
import * as cache from '../core/local-cache.ts';
import { push } from '../core/requests.ts';
import { file } from '../core/store.ts';

let list: SingleListItem[] = [];
export const current = () => list;

/** The file only shows the list to whoever looks for it; the program never reads it, so a failure does no harm. */
const write = () => {
  try {
    writeFileSync(file('single-list.json'), JSON.stringify(list));
  } catch {}
};

export const loadList = () => {
  list = [];
  write();
};

/** As long as the home page shows a find. */
const modelOf = (url: string) => cache.get<string>('model', url);
export const keepModel = (url: string, model: string) => cache.put('model', url, model);

/** Nobody has said for good that this is what the mall sells. */
export const isOnlyCompared = (item: SingleListItem) =>
  item.picks.kream ? item.picks.kream.once === true : isOtherModel(item);

/** A page with several products has a model for each. */
const noteModel = (item: SingleListItem) => {
  const { url, own_model, deal_items = [], model_choices = [] } = item;
  if (!url || !own_model || deal_items.length >= 2 || model_choices.length >= 2) return;
  const model = isOnlyCompared(item) ? own_model : item.model_no;
  if (modelOf(url) !== model) keepModel(url, model);
};

/** The user may have put its model right since, or back: what it would bring as the other one is nobody's profit. */
export const isStill = ({ url, model_no }: Pick<ProfitCandidate, 'url' | 'model_no'>) =>
  (modelOf(url) ?? model_no) === model_no;

/** Follows every change, also one inside the item. */
export const saveList = (changed = list) => {
  list = changed;
  for (const item of list) noteModel(item);
  write();
  push('onList', list);
};

export const clear = () => saveList([]);
