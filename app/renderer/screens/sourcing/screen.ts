/** One product at a time: the user browses a mall, and the product chosen there is shown beside it. */
import type { SingleListItem } from '../../../contract/page.ts';
import { toast } from '../../frame/messages.ts';
import type { Screen } from '../../frame/screen.ts';
import { api, S } from '../../frame/state.ts';
import { ensureFees } from '../settings/fees.ts';

const WARNING_MS = 7000;

export const sourcing: Screen = {
  bind() {
    api.onList(renderList);
  },

  start: ({ list }) => keepList(list),

  // Every margin beside a product is counted by them.
  enter: () => void ensureFees(),
};

/** A list that has just got a new item, which may bring a warning. */
function renderList(list: SingleListItem[]): void {
  const newest = list[0];
  const isNew = newest && !S.list.some(item => item.id === newest.id);
  if (isNew && newest.warnings[0]) toast(newest.warnings[0], WARNING_MS);
  keepList(list);
}

function keepList(list: SingleListItem[]): void {
  S.list = list;
  S.sel = list[0]?.id ?? null;
}
