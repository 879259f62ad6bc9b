/** What the program's script in the mall view reports and asks. Its page is a mall's: everything from there is judged. */
import { SITE_EVENTS, type SiteViewState } from '../../contract/page.ts';
import { type DetectAnswer, PATHS } from '../../contract/server.ts';
import { setSiteStatus, siteView } from '../core/embedded-views.ts';
import { say } from '../core/look.ts';
import { handle, str } from '../core/requests.ts';
import { authed, publicState } from '../core/server-client.ts';
import { features } from '../features.ts';
import { recipeFor } from '../mall/index.ts';
import { lookupProduct, type ProductCard } from './lookup.ts';
import { refusal, WORDS } from './road.ts';

/**
 * A string, NaN or 2.5 from the page becomes 0; a negative integer passes as it is.
 */
const whole = (value: unknown) => (Number.isInteger(value) ? (value as number) : 0);
const STATES: SiteViewState['state'][] = ['ok', 'login', 'blocked'];

/**
 * Also the length at which a whole request is refused, not cut: 81 cards get no answer for the
 * first 80.
 */
const MOST_CARDS = 80;
const MOST_TEXTS = 20;
const KEY_RE = /^[A-Za-z0-9_\-:.]{1,40}$/;

interface Card {
  key: string;
  texts: string[];
}

/** One bad card spoils all: none of them is from our script. */
const cardsIn = (given: unknown): Card[] | null => {
  const cards: Card[] = [];
  for (const card of given as Partial<Card>[]) {
    if (typeof card?.key !== 'string' || !KEY_RE.test(card.key) || !Array.isArray(card.texts)) return null;
    // A text that isn't a string is only dropped, unlike a bad key, which refuses the whole
    // request. At most 16 texts of 200 characters go on to the server.
    const texts = card.texts.filter(text => typeof text === 'string');
    cards.push({ key: card.key, texts: texts.slice(0, 16).map(text => text.slice(0, 200)) });
  }
  return cards;
};

const detect = async (given: unknown) => {
  if (!publicState().loggedIn) return refusal('로그인이 필요해요.');
  if (!Array.isArray(given) || !given.length || given.length > MOST_CARDS)
    return refusal('한 번에 80개까지 확인할 수 있어요.');
  const cards = cardsIn(given);
  if (!cards) return refusal(WORDS.bad);
  // The mall is taken from the view's own address, not from what the script sent. Without a recipe
  // the field is left out of the body.
  const platform = recipeFor(siteView()?.url ?? '')?.src;
  try {
    const body = { cards, ...(platform && { platform }) };
    const { results } = await authed<DetectAnswer>('POST', PATHS.detectModels, body);
    return { ok: true as const, results };
  } catch (error) {
    // A failed request becomes an answer with the error's own words, so the script gets a reply of
    // the same shape either way.
    return refusal((error as Error).message);
  }
};

export const init = () => {
  handle('siteStatus', given => {
    const { cards, icons, state, reason, error } = given as Record<string, unknown>;
    const words = str(error, 100);
    setSiteStatus({
      cards: whole(cards),
      icons: whole(icons),
      state: STATES.find(known => known === state) ?? 'ok',
      reason: str(reason, 40),
      ...(words && { error: words }),
    });
  });
  handle('siteRecipe', () => recipeFor(siteView()?.url ?? ''));
  handle('siteDetect', detect);
  handle('siteLookup', async card => {
    const reply = await lookupProduct(card as ProductCard);
    // Only the message goes through say; the other fields of the reply stay as lookupProduct gave
    // them.
    return { ...reply, message: await say(reply.message) };
  });
  // The answers keep the order of the texts, and those after the twentieth get none. Anything but
  // a list gives an empty list.
  handle('siteWords', async texts =>
    Array.isArray(texts) ? Promise.all(texts.slice(0, MOST_TEXTS).map(text => say(str(text, 100)))) : [],
  );
  /** Asks the script to look at its page again. */
  features.pollSite = () => siteView()?.push(SITE_EVENTS.poll.name, null);
};
