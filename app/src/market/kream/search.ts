/** KREAM's search page. */
import type { Page } from '../../../../shell/types.ts';
import { inPage, type Script, waitFor } from '../../core/page-script.ts';
import { cfg } from '../addresses.ts';
import { checkBlocked, navigate } from '../pages.ts';
import { type Blocked, enqueue } from '../queue.ts';
import { ensureWindow } from '../slots.ts';
import { SEARCH } from './marks.ts';
import { type MarketCandidate, parseCandidate, productNumber, type SearchCard, SPLIT } from './rules.ts';

export interface SearchPage {
  state: 'ok' | 'empty';
  cards: SearchCard[];
  /** Products on the page; `cards` holds the first of them. */
  total: number;
}

/** In the page: the model number of each product, by its number. */
const listedModels = ({ element, id, model }: typeof SEARCH.data): Record<string, string> => {
  try {
    const list: unknown[] = JSON.parse(document.querySelector(element)!.textContent!);
    const products = list.filter(entry => typeof entry === 'string' && entry.includes(`"${model}"`));
    return Object.fromEntries(
      products.map(text => {
        const product = JSON.parse(text as string);
        return [product[id], product[model]];
      }),
    );
  } catch {
    return {};
  }
};

/** In the page: what was found, or nothing while neither products nor their absence are shown. */
const readCards = (
  numberOf: typeof productNumber,
  modelsOf: typeof listedModels,
  data: typeof SEARCH.data,
  nothing: string,
  link: string,
  most: number,
  split: string,
): SearchPage | null => {
  if (new RegExp(nothing).test(document.body?.innerText ?? ''))
    return { state: 'empty', cards: [], total: 0 };
  const found = new Map<string, HTMLAnchorElement>();
  for (const anchor of document.querySelectorAll<HTMLAnchorElement>(link)) {
    const number = numberOf(anchor.pathname);
    if (number && anchor.hostname === location.hostname && !found.has(number)) found.set(number, anchor);
  }
  if (!found.size) return null;
  const models = modelsOf(data);
  const cards = [...found].slice(0, most).map(([number, anchor]) => {
    const image = anchor.querySelector('img')?.src ?? '';
    const lines = anchor.innerText.split('\n').map(line => line.trim());
    return {
      href: anchor.href,
      thumb: image.startsWith('https:') ? image.slice(0, 500) : '',
      text: lines.filter(Boolean).join(split).slice(0, 260),
      model: String(models[number] ?? ''),
    };
  });
  return { state: 'ok', cards, total: found.size };
};

/** The first products on a page. */
export const cardsScript = (most: number): Script<SearchPage | null> =>
  inPage(
    readCards,
    productNumber,
    listedModels,
    SEARCH.data,
    SEARCH.nothing.source,
    SEARCH.product,
    most,
    SPLIT,
  );

/** For the lookup of a model, which compares them all. */
export const KREAM_CARDS = cardsScript(100);
/** For the user's choice. */
const KREAM_CANDIDATES = cardsScript(20);

const SHOWN_MS = 12_000;

/** Opens the search and waits for what it finds. */
export const searchFor = async (
  page: Page,
  query: string,
  script: typeof KREAM_CARDS,
  pollMs?: number,
): Promise<SearchPage | Blocked | undefined> => {
  await navigate(page, cfg.kreamSearch(query));
  const reason = await checkBlocked('kream', page);
  if (reason) return { error: 'blocked', reason };
  return waitFor(page, script, SHOWN_MS, pollMs);
};

const candidateOf = (card: SearchCard): MarketCandidate => ({
  ...parseCandidate(card),
  ...(card.model && { model: card.model }),
});

export type NameSearch = { ok: true; candidates: MarketCandidate[] } | Blocked | { error: 'fail' };

/** Products by any words, for the user to choose from. `low`: nobody is waiting. */
export const searchByName = (query: string, { low = false } = {}): Promise<NameSearch> =>
  enqueue(
    'kream',
    async (): Promise<NameSearch> => {
      const found = await searchFor(ensureWindow('kream'), query, KREAM_CANDIDATES);
      if (!found) return { error: 'fail' };
      return 'error' in found ? found : { ok: true, candidates: found.cards.map(candidateOf) };
    },
    { urgent: !low, low },
  );
