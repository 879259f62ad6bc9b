/** What the page and the phone ask about sell bids. Only what the maker's server has chosen can be deleted. */
import { change } from '../../../contract/change.ts';
import type { BidDeletion, BidProgress, BidRow } from '../../../contract/page.ts';
import { type BidSelectBody, type BidSelection, PATHS } from '../../../contract/server.ts';
import { currentUser, onUserLeft } from '../../core/account-change.ts';
import { keepAwake } from '../../core/awake.ts';
import { embedHome, makeEmbed } from '../../core/embedded-views.ts';
import { handle, hasPage, push, str } from '../../core/requests.ts';
import { authedSoon, publicState } from '../../core/server-client.ts';
import { applySlot } from '../../core/slots.ts';
import { forget, syncList } from '../price/rows.ts';
import { LOGIN_FIRST, sharedReason } from '../words.ts';
import { NOT_A_BID, STOPPED } from './bid-page.ts';
import { deleteBids, forgetRows, loadList, pause, rows, stop } from './index.ts';

const NOT_CHOSEN = '지울 입찰을 먼저 골라 주세요.';

/** The phone looks at it too. */
export const state = { chosen: new Set<string>(), progress: null as BidProgress | null };

/** To whoever is here now, for as long as he is. */
const teller = () => {
  const isHere = currentUser();
  const tell = (progress: BidProgress) => {
    if (!isHere()) return;
    state.progress = progress;
    push('onKbids', progress);
  };
  return { isHere, tell };
};

export const load = async () => {
  if (!publicState().loggedIn) return { ok: false as const, message: LOGIN_FIRST };
  const { isHere, tell } = teller();
  const list = await loadList(tell);
  if (!isHere()) return { ok: false as const, message: LOGIN_FIRST };
  // Without another list the choice from the last one stands.
  if (!list.ok) return list;
  state.chosen = new Set();
  if (!list.partial) syncList(list.rows);
  return list;
};

const summaryOf = ({ thumb, ...summary }: BidRow) => summary;
const MOST_SIZES = 100;

export interface Filter extends Partial<Omit<BidSelectBody, 'rows' | 'expire_before'>> {
  expire_before?: string | null;
}

export const select = async (filter: Filter) => {
  const { sizes = [], price_min, price_max, expire_before } = filter;
  const amount = (value: number | null | undefined) => (Number(value) >= 0 ? (value ?? null) : null);
  const body: BidSelectBody = {
    rows: rows().map(summaryOf),
    keywords: str(filter.keywords, 1000),
    excludes: str(filter.excludes, 1000),
    models: str(filter.models, 2000),
    sizes: sizes
      .map(size => str(size, 40))
      .filter(Boolean)
      .slice(0, MOST_SIZES),
    price_min: amount(price_min),
    price_max: amount(price_max),
    expire_before: /^\d{4}-\d{2}-\d{2}$/.test(expire_before ?? '') ? expire_before! : null,
  };
  const selection = await authedSoon<BidSelection>('POST', PATHS.bidSelect, body);
  state.chosen = new Set(selection.ids);
  return { ...selection, ok: true as const };
};

/** A run that has deleted nothing says why. */
const whyNone = ({ stopReason, stopped, fails, skip }: BidDeletion) => {
  if (stopReason || stopped) return stopReason || STOPPED;
  return fails.length ? sharedReason(fails) : skip ? NOT_A_BID : undefined;
};

export const remove = async (ids: string[], workers: number) => {
  const wanted = ids.filter(id => state.chosen.has(id));
  if (!wanted.length) return { ok: false as const, message: NOT_CHOSEN };
  const view = hasPage() ? () => makeEmbed('kbids')[0] ?? null : undefined;
  const { isHere, tell } = teller();
  const result = await keepAwake(() => deleteBids(wanted, { workers, onProgress: tell, view }));
  embedHome('kbids');
  applySlot();
  if (result.ok === false) return result;
  forget(result.gone);
  if (!isHere()) return { ok: false as const, message: STOPPED };
  if (!result.ok) return { ...result, message: whyNone(result) };
  const open = new Set([...result.fails.map(({ id }) => id), ...result.notDone]);
  for (const id of wanted) if (!open.has(id)) state.chosen.delete(id);
  return result;
};

/** Whoever logs in next finds nothing of the last one. The bid in hand comes to its end, and no other is deleted. */
const leave = () => {
  stop();
  forgetRows();
  change(state, { chosen: new Set(), progress: null });
};

export const answerBids = () => {
  onUserLeft(leave);
  handle('kbidsLoad', load);
  handle('kbidsRows', rows);
  handle('kbidsSelect', select);
  handle('kbidsDelete', remove);
  handle('kbidsStop', stop);
  handle('kbidsPause', pause);
};
