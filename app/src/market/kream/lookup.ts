/** What KREAM pays and asks for a model. */
import type { KreamData, ListingName } from '../../../contract/page/product.ts';
import { uptime } from '../../core/clock.ts';
import { stateOf } from '../../links/index.ts';
import { HOMES } from '../addresses.ts';
import { choiceOf, isPseudo, knownKreamUrl, rememberUrl } from '../choices.ts';
import { type Blocked, enqueue } from '../queue.ts';
import { type Diag, setDiag } from '../records.ts';
import { alone, type Callers, keepResult, once, recentResult } from '../shared-lookups.ts';
import { ensureWindow } from '../slots.ts';
import { findProduct, type Match, type NotFound, type Run } from './find-product.ts';
import { type EarlyData, fromBuyPage, fromProductPage } from './product-data.ts';
import { firstCode, modelFromLines, parseCandidate } from './rules.ts';
import { productAt } from './store.ts';

export interface KreamOptions {
  /** KREAM's number of the product that the user has picked for this model. */
  pick?: string;
  /** The latest trades too. */
  trades?: boolean;
  /** A user waits for it. */
  urgent?: boolean;
  /** Neither what was found lately nor what another caller is finding. */
  fresh?: boolean;
}

export interface KreamFound {
  ok: true;
  data: KreamData;
  product_url: string;
  card: { thumb: string; text: string };
  listing: ListingName;
  /** Others must not get it as the data of this model. */
  noShare: boolean;
  /** Another listing may be meant, which could not be read: it holds for this one look. */
  isUnsure?: true;
  diag: Diag;
  cached?: true;
}
export type KreamResult = KreamFound | (NotFound & { diag?: Diag });

type Early = [data: EarlyData, url: string];

/** Reads the product that carries the model; or says why there is none, or which ones the user may choose from. */
export const kream = (
  model: string,
  isStale: (() => boolean) | null = null,
  onEarly: ((...early: Early) => void) | null = null,
  options: KreamOptions = {},
): Promise<KreamResult> => {
  const caller = { isStale, onEarly, urgent: options.urgent };
  const pick = pickOf(options);
  const key = `kream:${model}${pick && `:${pick}`}${options.trades ? ':t' : ''}`;
  const lookUp = (callers: Callers<Early>) => kreamCore(key, model, callers, options);
  return options.fresh ? lookUp(alone(caller)) : once(key, caller, lookUp);
};

const kreamCore = async (
  key: string,
  model: string,
  callers: Callers<Early>,
  options: KreamOptions,
): Promise<KreamResult> => {
  const recent = options.fresh ? null : recentResult<KreamFound>(key);
  if (recent && !isOutdated(recent)) return recent;

  const started = uptime();
  const diag: Diag = { steps: [] };
  const run = (label: string, address: Address) =>
    enqueue('kream', () => kreamOnce(model, address, callers, options, diag), {
      urgent: callers.isUrgent,
      label,
    });
  const pick = pickOf(options);
  let result = await run('kream', addressOf(model, pick));
  if ('error' in result && result.error === 'moved') result = await run('kream-retry', NOWHERE);
  if (pick && 'ok' in result && productAt(result.product_url) !== pick) result = offered(result, model);

  if ('ok' in result && !result.isUnsure && !callers.wentStale) keepResult(key, result);
  if ('diag' in result)
    setDiag('kream', {
      model,
      result: 'ok' in result ? 'ok' : result.error,
      ms: uptime() - started,
      steps: diag.steps,
    });
  return result;
};

/** KREAM tells its users more than it told before the user had logged in. */
const isOutdated = ({ data }: KreamFound) => data.login_needed && stateOf('kream') === 'linked';

/** KREAM no longer has what the user picked. What it has for the model instead, he has to choose himself. */
const offered = ({ product_url, card, diag }: KreamFound, model: string): KreamResult => ({
  error: 'ambiguous',
  candidates: [{ ...parseCandidate({ href: product_url, ...card }), model }],
  diag,
});

// ---- where to look first --------------------------------------------------------------------------------

interface Address extends Pick<Run, 'known' | 'trusted'> {
  /** By the user. */
  chosen: boolean;
}
const NOWHERE: Address = { known: null, chosen: false, trusted: false };

const productUrl = (number: string) => `${HOMES.kream}products/${number}`;
const sound = (url: string | null) => (url && productAt(url) ? url : null);

const pickOf = ({ pick = '' }: KreamOptions) => (/^\d{1,12}$/.test(pick) ? pick : '');

const addressOf = (model: string, pick: string): Address => {
  const chosen = pick ? productUrl(pick) : sound(choiceOf('kream', model));
  const pseudo = isPseudo(model);
  const known = chosen ?? sound(knownKreamUrl(model)) ?? (pseudo ? productUrl(model.slice(6)) : null);
  return { known, chosen: chosen !== null, trusted: chosen !== null || pseudo };
};

/** The page's title ends with the market's name. */
const nameIn = ({ card, text, store }: Match): ListingName => {
  const { brand, name, thumb } = parseCandidate(card);
  const [title = ''] = text?.title.split(' | ') ?? [];
  const model = text ? modelFromLines(text.lines) : firstCode(store.style);
  return { brand, name: name || title.trim(), thumb, model: model ?? '' };
};

// ---- one run --------------------------------------------------------------------------------------------

const THUMB = 500;
const TEXT = 300;

const kreamOnce = async (
  model: string,
  { chosen, ...address }: Address,
  callers: Callers<Early>,
  { trades = false }: KreamOptions,
  diag: Diag,
): Promise<KreamResult> => {
  const page = ensureWindow('kream');
  const run: Run = { page, model, ...address, trades, isStale: () => callers.isStale(), diag, shown: '' };
  if (run.isStale()) return { error: 'stale', diag };
  const found = await findProduct(run);
  if ('error' in found) return { ...found, diag };

  const { href, thumb, text } = found.card;
  const data: KreamData | Blocked = found.store
    ? await fromBuyPage(run, found.card, found.store)
    : await fromProductPage(run, found.card, found.text, (...early) => callers.early(...early));
  if ('error' in data) return { ...data, diag };
  const { isUnsure } = found;
  // Whoever takes his choice back shall not be led there again.
  if (!chosen && !isUnsure) rememberUrl(model, href);
  return {
    ok: true,
    data,
    product_url: href,
    card: { thumb: thumb.slice(0, THUMB), text: text.slice(0, TEXT) },
    listing: nameIn(found),
    noShare: chosen || isUnsure === true,
    ...(isUnsure && { isUnsure }),
    diag,
  };
};
