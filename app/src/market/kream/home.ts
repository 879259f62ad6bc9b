/** What KREAM's front page ranks: popular search words, and what is bought most. */
import type { Page } from '../../../../shell/types.ts';
import type { HomeKream, RankedWord } from '../../../contract/server.ts';
import { sleep, uptime } from '../../core/clock.ts';
import { evalIn, inPage, type Script, waitFor } from '../../core/page-script.ts';
import { HOMES } from '../addresses.ts';
import { checkBlocked, navigate } from '../pages.ts';
import { type Blocked, enqueue, GAP_MS } from '../queue.ts';
import { ensureWindow } from '../slots.ts';
import { CARD, HOME, PRICE } from './marks.ts';
import { productNumber, type SearchCard, SPLIT } from './rules.ts';
import { cardsScript } from './search.ts';

export type HomeWords = Pick<HomeKream, 'words' | 'wordsBase'>;
export type HomeItems = Pick<HomeKream, 'items' | 'itemsBase'>;
export type HomeRead =
  { ok: true; ms: number; words: HomeWords; items: HomeItems } | Blocked | { error: 'fail' };

// ---- from texts to rankings -----------------------------------------------------------------------------

/** A ranking as text: the rank, the word and, if it has moved, by how much, each on a line of its own. */
export const rankedWords = (lines: string[]): RankedWord[] => {
  const words: RankedWord[] = [];
  for (const line of lines) {
    const [, rank, text = ''] = /^(\d{1,2})(?:\s+(.+))?$/.exec(line) ?? [];
    const last = words.at(-1);
    if (Number(rank) === words.length + 1) words.push({ rank: Number(rank), text, move: '' });
    else if (last && HOME.move.test(line)) last.move = line;
    else if (last && !last.text) last.text = line;
    else if (last) break;
  }
  return words.filter(({ text }) => text);
};

type Item = HomeKream['items'][number];

/** The name is what is longest on a card, in Korean if it is there. */
const nameOf = (parts: string[]) => {
  const korean = parts.filter(part => /[가-힣]/.test(part));
  return (korean.length ? korean : parts).reduce(
    (name, part) => (part.length > name.length ? part : name),
    '',
  );
};

const NO_NAME = [/^\d+$/, HOME.move, PRICE, CARD.badge, CARD.discount];

const itemOf = ({ href, thumb, text }: SearchCard, index: number): Item => {
  const parts = text.split(SPLIT);
  return {
    rank: index + 1,
    id: productNumber(href),
    name: nameOf(parts.filter(part => !NO_NAME.some(mark => mark.test(part)))),
    img: thumb,
    price: parts.find(part => PRICE.test(part)) ?? '',
    trade: CARD.trades.exec(text)?.[1] ?? '',
    move: parts.find(part => part !== '-' && HOME.move.test(part)) ?? '',
  };
};

const ITEMS = 10;

/** The cards from the first place on; others may stand before them. */
const rankedItems = (cards: SearchCard[]): Item[] => {
  const first = cards.findIndex(({ text }) => text.split(SPLIT).includes('1'));
  return cards.slice(Math.max(0, first)).slice(0, ITEMS).map(itemOf);
};

// ---- in the page ----------------------------------------------------------------------------------------

interface WordsShown {
  /** Says when they were counted. */
  base: string;
  lines: string[];
}

/** Nothing while the page shows no popular words. */
const readWords = (title: string, base: string): WordsShown | null => {
  const lines = (document.body?.innerText ?? '').split('\n').map(line => line.trim());
  const at = lines.findIndex(line => new RegExp(title).test(line));
  if (at < 0) return null;
  const [heading = '', ...below] = lines.slice(at).filter(Boolean);
  return { base: new RegExp(base).exec(`${heading}\n${below[0]}`)?.[0] ?? '', lines: below.slice(0, 100) };
};
const KREAM_HOME_WORDS = inPage(readWords, HOME.words.source, HOME.base.source);

const KREAM_HOME_ITEMS = cardsScript(30);

/** Says whether there was a search field to click into. */
const openSearch = (field: string) => {
  const fields = [...document.querySelectorAll<HTMLElement>(field)];
  const shown = fields.find(element => element.checkVisibility());
  shown?.focus();
  shown?.click();
  return Boolean(shown);
};
const KREAM_OPEN_SEARCH = inPage(openSearch, HOME.search);

// ---- reading --------------------------------------------------------------------------------------------

const open = async (page: Page, path: string): Promise<Blocked | null> => {
  await navigate(page, HOMES.kream + path);
  const reason = await checkBlocked('kream', page);
  return reason ? { error: 'blocked', reason } : null;
};

const wordsOn = async (page: Page): Promise<HomeWords> => {
  let shown = await waitFor(page, KREAM_HOME_WORDS, 5000);
  if (!shown && (await evalIn(page, KREAM_OPEN_SEARCH))) shown = await waitFor(page, KREAM_HOME_WORDS, 3000);
  return { words: rankedWords(shown?.lines ?? []), wordsBase: shown?.base ?? '' };
};

type Progress = (part: 'items', items: HomeItems) => void;

const readHome = async (page: Page, progress: Progress): Promise<HomeRead> => {
  const started = uptime();
  const keptOut = await open(page, HOME.ranking);
  if (keptOut) return keptOut;
  const cards = await waitFor(page, KREAM_HOME_ITEMS, 12_000);
  const items: HomeItems = { items: rankedItems(cards?.cards ?? []), itemsBase: HOME.rankingBase };
  if (items.items.length) progress('items', items);

  await sleep(GAP_MS.kream);
  const keptOutNow = await open(page, '');
  if (keptOutNow) return keptOutNow;
  const words = await wordsOn(page);
  if (!items.items.length && !words.words.length) return { error: 'fail' };
  return { ok: true, ms: uptime() - started, words, items };
};

/** `progress` hears of the products before the search words are read. */
export const homeKream = (progress: Progress = () => {}): Promise<HomeRead> =>
  enqueue('kream', () => readHome(ensureWindow('kream'), progress), { label: 'kream-home' });

// ---- for developers -------------------------------------------------------------------------------------

/** What came of it, or how it failed. */
const recorded = <T>(attempt: Promise<T>): Promise<T | string> =>
  attempt.catch(error => `ERR ${String(error?.message ?? error).slice(0, 200)}`);

const tried = <T>(page: Page, { text, among }: Script<T>) =>
  recorded(page.run<T>(text, { private: !among, gesture: true }));

const boundsOf = async (page: Page) => {
  const protocol = await page.protocol();
  const window = await protocol
    .send<{ bounds: { windowState: string } }>('Browser.getWindowForTarget')
    .finally(() => protocol.detach());
  return window.bounds;
};

/** What of the popular search words the front page shows, before and after a click into its search field. */
export const probeKreamWords = () =>
  enqueue(
    'kream',
    async () => {
      const page = ensureWindow('kream');
      await navigate(page, HOMES.kream + HOME.ranking);
      await sleep(3000);
      const bounds = await recorded(boundsOf(page));
      const minimized = typeof bounds !== 'string' && bounds.windowState === 'minimized';
      const visible = await tried(
        page,
        inPage(() => document.visibilityState === 'visible'),
      );
      const words = await tried(page, KREAM_HOME_WORDS);
      const clicked = await tried(page, KREAM_OPEN_SEARCH);
      await sleep(3000);
      return { bounds, minimized, visible, words, clicked, afterClick: await tried(page, KREAM_HOME_WORDS) };
    },
    { urgent: true },
  );
