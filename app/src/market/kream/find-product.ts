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
  /** The user has chosen that address, or the model has no number: it needs no proof, and is not given up lightly. */
  trusted: boolean;
  /** The latest trades are wanted too. */
  trades: boolean;
  isStale: () => boolean;
  diag: Diag;
  /** The product that the window shows. */
  shown: string;
}

/**
 * The product, and what it was recognised by: its buy page or its own page. `isUnsure`: another result, which could not
 * be read, may be the same model.
 */
export type Match = { card: SearchCard; isUnsure?: true } & (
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
  // A page that fails for once must not cost the user his choice, nor a closed window what is known; and no search
  // finds what has no number.
  const isFinal = run.trusted || !run.page.alive;
  if ('error' in seen && seen.error !== 'gone' && (seen.error === 'blocked' || isFinal)) return seen;
  forgetKreamUrl(run.model);
  run.diag.steps.push('known-url:stale');
  return { error: 'moved' };
};

// ---- by a search ----------------------------------------------------------------------------------------

/** Fewer results may still get company. */
const MANY = 3;

const search = async ({ page }: Run, query: string) => {
  const found = await searchFor(page, query, KREAM_CARDS, 200);
  if (!found || 'error' in found || found.state === 'empty' || found.total >= MANY) return found;
  await sleep(500);
  const later = await evalIn(page, KREAM_CARDS, 3000);
  return later && (later.state === 'empty' || later.total > found.total) ? later : found;
};

const bySearch = async (run: Run): Promise<Match | NotFound> => {
  let found = await search(run, run.model);
  const prada = pradaParts(run.model);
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
  return found.state === 'empty' ? { error: 'nomatch' } : among(run, found.cards);
};

/** So many listings are looked into, or offered for a choice. */
const MOST = 3;

const isNamed = ({ model = '' }: SearchCard) => firstCode(model) !== null;

/** Advertisements and the market's guesses stand between the results. */
const among = async (run: Run, cards: SearchCard[]): Promise<Match | NotFound> => {
  if (run.isStale()) return { error: 'stale' };
  const fitting = cards.filter(card => isNamed(card) && codeIn(card.model!, run.model));
  const [first, ...others] = fitting.slice(0, MOST).map(card => ({ card }));
  if (!first) return amongUnnamed(run, cards.filter(card => !isNamed(card)).slice(0, MOST));
  return others.length ? toChoose(run, [first, ...others]) : open(run, first.card);
};

const amongUnnamed = async (run: Run, cards: SearchCard[]): Promise<Match | NotFound> => {
  const matches: Match[] = [];
  let unread = false;
  for (const card of cards) {
    if (run.isStale()) return { error: 'stale' };
    const seen = await visit(run, card);
    if ('card' in seen) matches.push(seen);
    else if ('error' in seen) {
      if (seen.error === 'blocked') return seen;
      unread ||= seen.error === 'noread';
    }
  }
  const [match, second] = matches;
  if (second) return toChoose(run, matches);
  if (!match) return { error: unread ? 'noread' : 'nocard' };
  const found = match.store || run.shown === match.card.href ? match : await open(run, match.card);
  return 'card' in found && unread ? { ...found, isUnsure: true } : found;
};

const toChoose = ({ model }: Run, matches: (Match | Listed)[]): NotFound => ({
  error: 'ambiguous',
  candidates: matches.map(found => candidate(found, model)),
});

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
