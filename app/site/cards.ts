/** Finds the product cards of a list page. */
import type { Recipe } from './recipe.ts';
import { calmly } from './rest.ts';
import { pricesIn } from './text.ts';

export interface Card {
  element: HTMLElement;
  image: HTMLImageElement;
}

const LEAST_IMAGE = 90;
const MOST_IMAGE = 700;
const LEVELS = 8;

export const queryAll = <E extends Element = HTMLElement>(root: ParentNode, selector: string): E[] => {
  try {
    return [...root.querySelectorAll<E>(selector)];
  } catch {
    return [];
  }
};

export const isShown = (image: Element, most = Number.POSITIVE_INFINITY) => {
  const { width, height } = image.getBoundingClientRect();
  return (
    Math.min(width, height) >= LEAST_IMAGE &&
    Math.max(width, height) <= most &&
    image.checkVisibility({ opacityProperty: true, visibilityProperty: true })
  );
};

const fits = ({ offsetWidth, offsetHeight }: HTMLElement, width: number) =>
  offsetWidth <= width && offsetHeight <= 1100;

/** Reading a card's whole text takes long: a card that has been read is known by what stands in it. */
const priced = new WeakMap<HTMLElement, { text: string; hasPrice: boolean }>();
const hasPrice = (card: HTMLElement) => {
  const text = card.textContent;
  const known = priced.get(card);
  if (known?.text === text) return known.hasPrice;
  const found = pricesIn(card.innerText).length > 0;
  priced.set(card, { text, hasPrice: found });
  return found;
};

// ---- without a recipe -----------------------------------------------------------------------------------

export const addressOf = (link: HTMLAnchorElement | null): string => {
  const address = link?.getAttribute('href')?.trim() ?? '';
  return /^(#|javascript:|$)/i.test(address) ? '' : link!.href;
};

/** What links around its images an element holds: one address, or `many`. */
const linksOf = (images: HTMLImageElement[]) => {
  const many = Symbol();
  const held = new Map<Element, string | typeof many>();
  for (const image of images) {
    const link = image.closest('a');
    const address = addressOf(link);
    if (!address) continue;
    for (let at = link!.parentElement; at; at = at.parentElement) {
      const known = held.get(at);
      if (known === many) break;
      held.set(at, known === undefined || known === address ? address : many);
    }
  }
  return { hasMany: (element: Element) => held.get(element) === many };
};

const around = (image: HTMLImageElement, hasMany: (element: Element) => boolean): HTMLElement => {
  let card = image.parentElement!;
  for (let at: HTMLElement | null = card, level = 0; at && level < LEVELS; at = at.parentElement, level++) {
    if (at === document.body || at === document.documentElement || hasMany(at) || !fits(at, 900)) break;
    card = at;
  }
  return card;
};

const byPictures = async (): Promise<Card[]> => {
  const images: HTMLImageElement[] = [];
  for await (const image of calmly([...document.images])) if (isShown(image, MOST_IMAGE)) images.push(image);
  const { hasMany } = linksOf(images);
  return images.map(image => ({ element: around(image, hasMany), image }));
};

// ---- with one -------------------------------------------------------------------------------------------

const bySelector = async (selector: string): Promise<Card[]> => {
  const found: Card[] = [];
  for await (const element of calmly(queryAll(document, selector))) {
    const image = [...element.querySelectorAll('img')].find(image => isShown(image));
    if (image) found.push({ element, image });
  }
  return found;
};

export const findCards = async (recipe: Recipe | null): Promise<Card[]> => {
  const cards = new Map<HTMLElement, Card>();
  const widest = recipe?.card ? 1400 : 900;
  const found = recipe?.card ? await bySelector(recipe.card) : await byPictures();
  for await (const card of calmly(found)) {
    const { element } = card;
    if (!cards.has(element) && fits(element, widest) && hasPrice(element)) cards.set(element, card);
  }
  return [...cards.values()];
};
