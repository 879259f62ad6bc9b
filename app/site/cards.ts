/** Finds the product cards of a list page. */
import type { Recipe } from './recipe.ts';
import { isTired, rest } from './rest.ts';
import { pricesIn } from './text.ts';

export interface Card {
  element: HTMLElement;
  image: HTMLImageElement;
}

/**
 * The shorter side must reach this, which keeps out small icons and flat banners; MOST_IMAGE
 * bounds the longer side.
 */
const LEAST_IMAGE = 90;
const MOST_IMAGE = 700;
const LEVELS = 8;

const queryAll = <E extends Element = HTMLElement>(root: ParentNode, selector: string): E[] => {
  try {
    return [...root.querySelectorAll<E>(selector)];
  } catch {
    // A recipe's selector that the browser can't parse finds no cards instead of ending the
    // search.
    return [];
  }
};

const isShown = (image: Element, most = Number.POSITIVE_INFINITY) => {
  const { width, height } = image.getBoundingClientRect();
  return (
    Math.min(width, height) >= LEAST_IMAGE &&
    Math.max(width, height) <= most &&
    image.checkVisibility({ opacityProperty: true, visibilityProperty: true })
  );
};

const fits = ({ offsetWidth, offsetHeight }: HTMLElement, width: number) =>
  offsetWidth <= width && offsetHeight <= 1100;

/**
 * Measuring a card and reading its text take long. So a card stays one as long as it holds its picture and the same
 * words: a box that later takes in more products is looked at anew.
 */
const read = new WeakMap<Element, { card: Card; text: string }>();
const knownBy = (part: Element): Card | null => {
  const known = read.get(part);
  // The page may have put another picture into the card; then the entry no longer holds.
  if (!known?.card.element.contains(known.card.image)) return null;
  return known.text === known.card.element.textContent ? known.card : null;
};

// ---- without a recipe -----------------------------------------------------------------------------------

export const addressOf = (link: HTMLAnchorElement | null): string => {
  // The attribute is read as written, because `href` would turn "#" into the page's full address
  // and make it look like a link to a product.
  const address = link?.getAttribute('href')?.trim() ?? '';
  return /^(#|javascript:|$)/i.test(address) ? '' : link!.href;
};

/** What links around pictures an element holds: one address, or `many`. */
const linksAround = async (images: HTMLImageElement[]) => {
  // A symbol can't be equal to any address.
  const many = Symbol();
  const held = new Map<Element, string | typeof many>();
  for (const image of images) {
    if (isTired()) await rest();
    const link = image.closest('a');
    const address = addressOf(link);
    if (!address) continue;
    for (let at = link!.parentElement; at; at = at.parentElement) {
      const known = held.get(at);
      // Whatever lies above an element with many links has many, too, so the climb can end here.
      if (known === many) break;
      // With links to /a and /b in one list, each product's box holds one address and the list,
      // reached from both, becomes `many`.
      held.set(at, known === undefined || known === address ? address : many);
    }
  }
  return { hasMany: (element: Element) => held.get(element) === many };
};

const around = (image: HTMLImageElement, hasMany: (element: Element) => boolean): HTMLElement => {
  // The picture's parent is the least that comes back, even if it is too large itself. From there
  // the card grows up to the last box that still holds links to one address only.
  let card = image.parentElement!;
  for (let at: HTMLElement | null = card, level = 0; at && level < LEVELS; at = at.parentElement, level++) {
    if (at === document.body || at === document.documentElement || hasMany(at) || !fits(at, 900)) break;
    card = at;
  }
  return card;
};

const byPictures = async (): Promise<Card[]> => {
  const products: { image: HTMLImageElement; known: Card | null }[] = [];
  const linking: HTMLImageElement[] = [];
  // `document.images` is live and the loop pauses, so it walks over a copy.
  for (const image of [...document.images]) {
    if (isTired()) await rest();
    const known = knownBy(image);
    // A picture of a known card is not measured again.
    const isProduct = known !== null || isShown(image, MOST_IMAGE);
    if (isProduct) products.push({ image, known });
    // One that is still to come has no size yet.
    if (isProduct || !image.complete) linking.push(image);
  }
  // With each card known, `around` is not called, so there is no need to gather the links.
  const isAllKnown = products.every(({ known }) => known);
  const { hasMany } = await linksAround(isAllKnown ? [] : linking);
  const found: Card[] = [];
  for (const { image, known } of products) {
    if (isTired()) await rest();
    found.push(known ?? { element: around(image, hasMany), image });
  }
  return found;
};

// ---- with one -------------------------------------------------------------------------------------------

const bySelector = async (selector: string): Promise<Card[]> => {
  const found: Card[] = [];
  for (const element of queryAll(document, selector)) {
    if (isTired()) await rest();
    const known = knownBy(element);
    // There is no upper bound on the size here, since the recipe has already told what a card is.
    const image = known?.image ?? [...element.querySelectorAll('img')].find(image => isShown(image));
    if (image) found.push(known ?? { element, image });
  }
  return found;
};

// ---- both -----------------------------------------------------------------------------------------------

export const findCards = async (recipe: Recipe | null): Promise<Card[]> => {
  const cards = new Map<HTMLElement, Card>();
  const widest = recipe?.card ? 1400 : 900;
  const found = recipe?.card ? await bySelector(recipe.card) : await byPictures();
  for (const card of found) {
    if (isTired()) await rest();
    const { element, image } = card;
    // Several pictures can lead to the same box; the first one stands for the card.
    if (cards.has(element)) continue;
    // A card that came from `read` has passed these tests before and skips them. A new one must
    // fit and show a price, or it is left out and tried again next time.
    if (read.get(element)?.card !== card) {
      if (!fits(element, widest) || !pricesIn(element.innerText).length) continue;
      const known = { card, text: element.textContent };
      // Kept under both, because bySelector asks by the box and byPictures by the picture.
      read.set(element, known);
      read.set(image, known);
    }
    cards.set(element, card);
  }
  return [...cards.values()];
};
