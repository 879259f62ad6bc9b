/** The product that the user has looked up: a list of one, or none. Every start begins without. */
import { writeFileSync } from 'node:fs';
import type { SingleListItem } from '../../contract/page.ts';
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

/** Follows every change, also one inside the item. */
export const saveList = (changed = list) => {
  list = changed;
  write();
  push('onList', list);
};

export const clear = () => saveList([]);
