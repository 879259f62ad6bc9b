/** The product cards of a list page, each with its icon. */
import type { SiteCardDump } from '../contract/page/site.ts';
import { readCard, textsOf } from './card-facts.ts';
import { type Card, findCards } from './cards.ts';
import { detect } from './detect.ts';
import { clearIcons, type Icon, makeIcon, putOn, type Spot, spotOn } from './icon.ts';
import type { Recipe } from './recipe.ts';
import { isTired, rest } from './rest.ts';

const MOST_AT_ONCE = 80;

interface Marked {
  card: Card;
  /** Changes when the card comes to show another product. */
  look: string;
  icon: Icon;
}
const marked = new WeakMap<HTMLElement, Marked>();
let found: Card[] = [];
let lastKey = 0;

const lookOf = ({ element, image }: Card) => `${image.currentSrc || image.src}|${element.textContent}`;

const mark = (card: Card, look: string, recipe: Recipe | null): Marked => {
  marked.get(card.element)?.icon.remove();
  clearIcons(card.element);
  const own: Marked = { card, look, icon: makeIcon(model => readCard(own.card, recipe, model)) };
  marked.set(card.element, own);
  return own;
};

/** Cards that are new or show another product. The others keep their icon, also where the page has thrown it out. */
const markCards = async (recipe: Recipe | null) => {
  const fresh: Marked[] = [];
  const bare: { own: Marked; spot: Spot }[] = [];
  for (const card of found) {
    if (isTired()) await rest();
    const known = marked.get(card.element);
    const look = lookOf(card);
    const own = known?.look === look ? known : mark(card, look, recipe);
    own.card = card;
    if (own !== known) fresh.push(own);
    if (!own.icon.element.isConnected) bare.push({ own, spot: spotOn(card.image) });
  }
  // Each look at a page that has just been changed would make the browser lay it out anew.
  for (const { own, spot } of bare) {
    if (isTired()) await rest();
    putOn(own.icon, spot);
    // Above all of its card, and below what the mall keeps above its cards.
    own.card.element.style.isolation = 'isolate';
  }
  return fresh;
};

/** `goesOn` is asked before each question to the server. */
export const scanList = async (recipe: Recipe | null, goesOn: () => boolean) => {
  found = await findCards(recipe);
  const fresh = await markCards(recipe);
  // The browser lays the page out with its icons before their cards are read.
  await rest();
  for (let from = 0; from < fresh.length && goesOn(); from += MOST_AT_ONCE) {
    const icons = new Map<string, Icon>();
    const items = [];
    for (const { card, icon } of fresh.slice(from, from + MOST_AT_ONCE)) {
      if (isTired()) await rest();
      const key = `c${++lastKey}`;
      icons.set(key, icon);
      items.push({ key, texts: textsOf(card, recipe) });
    }
    const models = await detect(items);
    for (const [key, icon] of icons) icon.model = models[key]?.model_no || null;
  }
};

export const forgetList = () => {
  found = [];
};

const standing = () => found.flatMap(({ element }) => marked.get(element) ?? []);
export const iconsOnCards = () => standing().flatMap(({ icon }) => (icon.element.isConnected ? icon : []));
export const countCards = () => ({ cards: standing().length, icons: iconsOnCards().length });

export const dumpCards = (recipe: Recipe | null): SiteCardDump[] =>
  standing()
    .slice(0, 400)
    .map(({ card, icon }) => {
      const { title, url, brand } = readCard(card, recipe, icon.model);
      const texts = textsOf(card, recipe).slice(0, 3);
      return {
        title: title.slice(0, 80),
        model: icon.model,
        icon: icon.element.isConnected,
        url: url.slice(0, 200),
        brand: brand.slice(0, 60),
        texts: texts.map(text => text.slice(0, 60)),
      };
    });
