/**
 * Finds the one product on KREAM that carries a model number: where it was last time, else among the first results of
 * a search. What is not surely the right one is left to the user.
 */
import type { Page } from '../../../../shell/types.ts';
import { sleep } from '../../core/clock.ts';
import { evalIn } from '../../core/page-script.ts';
import { forgetKreamUrl } from '../choices.ts';
import { type Blocked, GAP_MS } from '../queue.ts';
import { type Diag, noteWhere } from '../records.ts';
import { openProduct, type ProductText, type Unread } from './product-page.ts';
import {
  codeIn,
  firstCode,
  isLongerCode,
  type MarketCandidate,
  modelFromLines,
  pageShows,
  parseCandidate,
  pradaParts,
  productNumber,
  type SearchCard,
  SPLIT,
} from './rules.ts';
import { KREAM_CARDS, searchFor } from './search.ts';
import { hasBuyPage, type KreamStore, readBuy } from './store.ts';
import { keptTrades } from './trades.ts';

/** One run of a lookup in the KREAM window. */
export interface Run {
  page: Page;
  model: string;
  /** Where the product is, as far as anybody knows. */
  known: string | null;
  /** The user has chosen that address: it needs no proof, and is not given up lightly. */
  chosen: boolean;
  /** The address stands for the model, which the page itself may not name. */
  trusted: boolean;
  /** The latest trades are wanted too. */
  trades: boolean;
  isStale: () => boolean;
  diag: Diag;
  /** The product that the window shows. */
  shown: string;
}

/** The product, and what it was recognised by: its buy page or its own page. */
export type Match = { card: SearchCard } & (
  | { store: KreamStore; text?: undefined }
  | { text: ProductText; store?: undefined }
);
/** The search alone has told its model number. */
interface Listed {
  card: SearchCard;
  text?: undefined;
  store?: undefined;
}

export type NotFound =
  | Blocked
  | { error: 'ambiguous'; candidates: MarketCandidate[] }
  /** `moved`: it is no longer at the known address, which is forgotten; a search may find it. */
  | { error: 'nomatch' | 'nocard' | 'noread' | 'stale' | 'moved' };

// ---- one card -------------------------------------------------------------------------------------------

/** The right product, another one with its number, or nothing that can be read. */
type Seen = Match | { other: string } | Unread;

/** A pause as long as a person needs to look. */
const CARD_GAP_MS = 500;

/** Whether buy pages told of their product, since the program started. */
const buyPath = { hit: 0, miss: 0 };
const buyPathOn = () => buyPath.hit > 0 || buyPath.miss < 2;

/** The shortest way to the product. Only its own page has its trades. */
const visit = async (run: Run, card: SearchCard): Promise<Seen> => {
  await sleep(buyPathOn() ? CARD_GAP_MS : GAP_MS.kream);
  const needsPage = run.trades && !keptTrades(card.href);
  if (!buyPathOn() || needsPage || !hasBuyPage(card.href)) return atProductPage(run, card);
  const seen = await atBuyPage(run, card);
  if (seen) return seen;
  buyPath.miss += 1;
  await sleep(GAP_MS.kream);
  return atProductPage(run, card);
};

/** The buy page has all prices at once, if it tells of its product. */
const atBuyPage = async (run: Run, card: SearchCard): Promise<Seen | undefined> => {
  const read = await readBuy(run.page, card.href, run.diag);
  if ('blocked' in read) return { error: 'blocked', reason: read.blocked };
  if (!read.r || !(read.r.style || run.trusted)) return;
  const { r, pn: store } = read;
  if (r.style) buyPath.hit += 1;
  run.shown = card.href;
  if (!run.trusted && !codeIn(r.style, run.model)) return { other: r.style };
  const { thumb, brand, name } = r.info;
  const text = card.text || [brand, name].filter(Boolean).join(SPLIT);
  return { card: { ...card, thumb: card.thumb || thumb, text }, store };
};

const atProductPage = async (run: Run, card: SearchCard): Promise<Seen> => {
  const text = await openProduct(run.page, card.href);
  if ('error' in text) {
    run.diag.steps.push(`card:${text.error}`);
    noteWhere(run.diag, run.page);
    return text;
  }
  run.shown = card.href;
  const right = run.trusted || pageShows(text.lines, run.model);
  run.diag.steps.push(`card:${productNumber(card.href)}:${right}`);
  return right ? { card, text } : { other: modelFromLines(text.lines) ?? '' };
};

// ---- at the known address -------------------------------------------------------------------------------

const atKnown = async (run: Run, href: string): Promise<Match | NotFound> => {
  const seen = await visit(run, { href, thumb: '', text: '' });
  if ('card' in seen) return seen;
  // A page that fails for once must not cost the user his choice, nor a closed window what is known.
  const isFinal = run.chosen || !run.page.alive;
  if ('error' in seen && seen.error !== 'gone' && (seen.error === 'blocked' || isFinal)) return seen;
  forgetKreamUrl(run.model);
  run.diag.steps.push('known-url:stale');
  return { error: 'moved' };
};

// ---- by a search ----------------------------------------------------------------------------------------

/** So many results are the market's guesses: behind one that is wrong come no right ones. */
const MANY = 3;

const search = async ({ page }: Run, query: string) => {
  const found = await searchFor(page, query, KREAM_CARDS, 200);
  if (!found || 'error' in found || found.state === 'empty' || found.total >= MANY) return found;
  // The page may still be adding to them.
  await sleep(500);
  const later = await evalIn(page, KREAM_CARDS, 3000);
  return later && (later.state === 'empty' || later.total > found.total) ? later : found;
};

const bySearch = async (run: Run): Promise<Match | NotFound> => {
  const prada = pradaParts(run.model);
  let found = await search(run, run.model);
  if (prada && found && 'state' in found && found.state === 'empty') {
    await sleep(GAP_MS.kream);
    found = (await search(run, prada.style)) ?? found;
  }
  if (!found) {
    run.diag.steps.push('search:unread');
    noteWhere(run.diag, run.page);
    return { error: 'noread' };
  }
  if ('error' in found) return found;
  run.diag.steps.push(`search:${found.total}`);
  if (found.state === 'empty') return { error: 'nomatch' };
  return among(run, found.cards, found.total >= MANY && !prada);
};

const asListed = ({ model }: Run, card: SearchCard): Listed | { other: string } | null => {
  if (!card.model || !firstCode(card.model)) return null;
  return codeIn(card.model, model) ? { card } : { other: card.model };
};

const among = async (run: Run, cards: SearchCard[], guesses: boolean): Promise<Match | NotFound> => {
  const matches: (Match | Listed)[] = [];
  let unread = false;
  for (const card of cards) {
    if (run.isStale()) return { error: 'stale' };
    const seen = asListed(run, card) ?? (await visit(run, card));
    if ('card' in seen) matches.push(seen);
    else if ('error' in seen) {
      if (seen.error === 'blocked') return seen;
      unread = true;
    } else if (guesses && (matches.length || !isLongerCode(seen.other, run.model))) break;
  }
  const [match, second] = matches;
  if (second) return { error: 'ambiguous', candidates: matches.map(found => candidate(found, run.model)) };
  if (!match) return { error: unread ? 'noread' : 'nocard' };
  return match.store || (match.text && run.shown === match.card.href) ? match : open(run, match.card);
};

const candidate = ({ card, text, store }: Match | Listed, model: string): MarketCandidate => ({
  ...parseCandidate(card),
  model: (text ? modelFromLines(text.lines) : firstCode(store?.style ?? card.model ?? '')) ?? model,
});

/** The page of the right product was not needed so far, or was left for those of other cards. */
const open = async (run: Run, card: SearchCard): Promise<Match | NotFound> => {
  const seen = await visit(run, card);
  if ('card' in seen) return seen;
  if ('other' in seen) return { error: 'nocard' };
  return seen.error === 'blocked' ? seen : { error: 'noread' };
};

export const findProduct = (run: Run): Promise<Match | NotFound> =>
  run.known ? atKnown(run, run.known) : bySearch(run);
