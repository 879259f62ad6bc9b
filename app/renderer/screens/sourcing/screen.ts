/** One product at a time: the user browses a mall, and the product chosen there is shown beside it. */
import type { SingleListItem } from '../../../contract/page.ts';
import { toast } from '../../frame/messages.ts';
import type { Screen } from '../../frame/screen.ts';
import { api, S } from '../../frame/state.ts';
import { ensureFees } from '../settings/fees.ts';
import { bindLists } from './lists.ts';
import { bindModelTools } from './model-tools.ts';
import { renderDetail } from './panel.ts';
import { bindPicks } from './picks.ts';
import { bindPrice } from './price.ts';
import { bindReveal } from './reveal.ts';
import { bindTrades } from './trades.ts';

const WARNING_MS = 7000;

export const sourcing: Screen = {
  bind() {
    bindModelTools();
    bindPrice();
    bindLists();
    bindTrades();
    bindPicks();
    bindReveal();
    api.onList(renderList);
  },

  start: ({ list }) => keepList(list),

  enter() {
    // Every margin beside a product is counted by them.
    ensureFees();
    // What the settings say of markets and fees may have changed.
    renderDetail();
  },
};

/** A warning may come after its product: the page is read first. */
function renderList(list: SingleListItem[]): void {
  const [newest] = list;
  const told = S.list.find(({ id }) => id === newest?.id)?.warnings ?? [];
  const warning = newest?.warnings.find(text => !told.includes(text));
  if (warning) toast(warning, WARNING_MS);
  keepList(list);
}

function keepList(list: SingleListItem[]): void {
  S.list = list;
  S.sel = list[0]?.id ?? null;
  renderDetail();
}
