/**
 * Pictures for the ledger's products that have none. Nobody waits for them: the server gets what the program has seen of
 * sales and asks, and for some of the others KREAM is searched.
 */
import type { ThumbsAnswer, ThumbsBody } from '../../contract/ledger.ts';
import type { MatchProgress } from '../../contract/page.ts';
import { PATHS } from '../../contract/server.ts';
import { currentUser, onUserLeft } from '../core/account-change.ts';
import { push } from '../core/requests.ts';
import { authed, publicState } from '../core/server-client.ts';
import { readModel, searchByName } from '../market/index.ts';
import { authedResult } from './ledger.ts';

/** Something that was sold or is offered. */
export interface Pictured {
  model: string;
  thumb: string;
}

const MOST_SENT = 300;
const MOST_SEARCHED = 30;
const LONGEST_MODEL = 60;

const isPicture = (address: string) => address.length <= 500 && /^https:\/\/[^\s"'<>]+$/.test(address);

/** One for each model: the first. */
export const picturesOf = (products: Iterable<Pictured>): Pictured[] => {
  const pictures = new Map<string, string>();
  for (const { model, thumb } of products) {
    const number = model.trim().slice(0, LONGEST_MODEL);
    if (number && !pictures.has(number) && isPicture(thumb)) pictures.set(number, thumb);
  }
  return [...pictures].slice(0, MOST_SENT).map(([model, thumb]) => ({ model, thumb }));
};

const send = (thumbs: Pictured[]) =>
  authedResult<ThumbsAnswer>('POST', PATHS.ledgerThumbs, { thumbs } satisfies ThumbsBody, authed).catch(
    () => null,
  );

/** `failed`: no answer, which says nothing of the product. */
type Found = Pictured | null | 'blocked' | 'failed';

/** Kept under the number that KREAM's own page shows: the search may have found another product. */
const search = async (model: string): Promise<Found> => {
  const found = await searchByName(model, { low: true }).catch(() => null);
  if (!found || 'error' in found) return found?.error === 'blocked' ? 'blocked' : 'failed';
  const shown = found.candidates.find(({ thumb, href }) => href && isPicture(thumb));
  if (!shown) return null;
  const read = await readModel(shown.href!, { low: true }).catch(() => null);
  if (!read || 'error' in read) return read?.error === 'blocked' ? 'blocked' : 'failed';
  return read.model_no ? { model: read.model_no.slice(0, LONGEST_MODEL), thumb: shown.thumb } : null;
};

/** By the model that was searched, with what was found: KREAM is not asked the same again. */
const searched = new Map<string, Pictured | null>();
/** Those whose search has failed, the longest ago first. */
const unanswered = new Set<string>();
onUserLeft(() => {
  searched.clear();
  unanswered.clear();
});

const searchable = (need: string[]) => {
  const open = need.filter(model => !searched.has(model));
  const again = [...unanswered].filter(model => open.includes(model));
  return [...open.filter(model => !unanswered.has(model)), ...again].slice(0, MOST_SEARCHED);
};

const tell = (progress: MatchProgress) => push('onErpMatch', progress);

const fill = async (known: Pictured[]) => {
  const isHere = currentUser();
  const answer = await send(known);
  let filled = answer?.filled ?? 0;
  const need = answer?.need ?? [];
  const foundBefore = need.flatMap(model => searched.get(model) ?? []);
  const found: Pictured[] = [];
  for (const model of searchable(need)) {
    tell({ phase: 'thumbs', model, n: found.length });
    const picture = await search(model);
    // KREAM wants to be left alone.
    if (picture === 'blocked' || !isHere()) break;
    unanswered.delete(model);
    if (picture === 'failed') unanswered.add(model);
    else searched.set(model, picture);
    if (picture && picture !== 'failed') found.push(picture);
  }
  const all = picturesOf([...found, ...foundBefore]);
  if (all.length && isHere()) filled += (await send(all))?.filled ?? 0;
  tell({ phase: 'thumbs', done: true, filled });
};

let isBusy = false;

/** `known`: what the program has seen. */
export const fillErpThumbs = async (known: () => Iterable<Pictured>) => {
  if (isBusy || !publicState().loggedIn) return;
  isBusy = true;
  try {
    await fill(picturesOf(known()));
  } catch (error) {
    console.error('[ledger pictures]', error);
  } finally {
    isBusy = false;
  }
};
