/** The product cards of a list page, each with its icon. */
import type { SiteCardDump } from '../contract/page/site.ts';
import { readCard, textsOf } from './card-facts.ts';
import { type Card, findCards } from './cards.ts';
import { detect } from './detect.ts';
import { type Icon, makeIcon, putOn } from './icon.ts';
import type { Recipe } from './recipe.ts';
import { calmly } from './rest.ts';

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
  const own: Marked = { card, look, icon: makeIcon(model => readCard(own.card, recipe, model)) };
  putOn(own.icon, card.image);
  marked.set(card.element, own);
  return own;
};

/** Cards that are new or show another product. The others keep their icon, also where the page has thrown it out. */
const markCards = async (recipe: Recipe | null) => {
  const fresh: Marked[] = [];
  for await (const card of calmly(found)) {
    const known = marked.get(card.element);
    const look = lookOf(card);
    if (known?.look === look) {
      known.card = card;
      if (!card.element.contains(known.icon.element)) putOn(known.icon, card.image);
    } else {
      known?.icon.remove();
      fresh.push(mark(card, look, recipe));
    }
  }
  return fresh;
};

/** `goesOn` is asked before each question to the server. */
export const scanList = async (recipe: Recipe | null, goesOn: () => boolean) => {
  found = await findCards(recipe);
  const fresh = await markCards(recipe);
  for (let from = 0; from < fresh.length && goesOn(); from += MOST_AT_ONCE) {
    const icons = new Map<string, Icon>();
    const items = [];
    for await (const { card, icon } of calmly(fresh.slice(from, from + MOST_AT_ONCE))) {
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
