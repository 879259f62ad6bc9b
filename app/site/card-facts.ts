/** What a product card tells of its product. */
import type { SiteOverlayCard } from '../contract/page/site.ts';
import { addressOf, type Card } from './cards.ts';
import type { Pick, Recipe } from './recipe.ts';
import { isWording, priceOf, tidy } from './text.ts';

export const NO_TITLE = '(상품명 없음)';

const MOST_TEXTS = 16;
const LONGEST_LINE = 200;
/**
 * Matches names such as `data-model-no` or `data-sku`, whatever stands before or after the word.
 */
const MODEL_ATTRIBUTE = /^data-[a-z-]*(model|style|sku|item-?code|product-?code|part-?no|article)[a-z-]*$/i;

const linkOf = ({ element, image }: Card): HTMLAnchorElement | null =>
  image.closest('a[href]') ?? element.querySelector('a[href]');

/**
 * `currentSrc` is the file the browser chose from a `srcset`; it is empty until one is chosen, and
 * then `src` serves.
 */
const pictureOf = (image: HTMLImageElement) => image.currentSrc || image.src;

// ---- what the recipe points at --------------------------------------------------------------------------

const placeOf = ({ element, image }: Card, sel: string): Element | null => {
  // An empty selector means the card itself, and 'img' the very picture by which the card was
  // found. Others are sought outwards first, then inside the card.
  if (!sel) return element;
  if (sel === 'img') return image;
  try {
    return element.closest(sel) ?? element.querySelector(sel);
  } catch {
    // A selector that the browser can't parse throws; it counts as one that finds nothing.
    return null;
  }
};

const valueIn = (place: Element, attr: string): string | null => {
  if (!attr) return (place as HTMLElement).innerText;
  if (attr !== 'src') return place.getAttribute(attr);
  return (place as HTMLImageElement).currentSrc || (place as HTMLImageElement).src;
};

const picked = (card: Card, pick: Pick | null | undefined): string => {
  const place = pick && placeOf(card, pick.sel);
  if (!place) return '';
  const value = (valueIn(place, pick.attr) ?? '').trim();
  const found = pick.re ? pick.re.exec(value) : [value];
  // The first group of the pattern wins, else its whole match: /No\. (\w+)/ on "No. AB12" gives
  // "AB12". Without a match the result is ''.
  return tidy(found?.[1] ?? found?.[0]).slice(0, 100);
};

// ---- texts ----------------------------------------------------------------------------------------------

const linesOf = ({ element }: Card) => element.innerText.split('\n').map(tidy).filter(isWording);

const codesOf = (element: Element | null) =>
  [...(element?.attributes ?? [])]
    .filter(({ name, value }) => MODEL_ATTRIBUTE.test(name) && value.length <= 60)
    .map(({ value }) => value);

/** By these the maker's server recognises the model. */
export const textsOf = (card: Card, recipe: Recipe | null): string[] => {
  const link = linkOf(card);
  const model = picked(card, recipe?.model);
  // The order matters, as only the first 16 different texts are kept: the recipe's model leads,
  // with a caption before it, and can't be cut off by a wordy card.
  const all = [
    model && `품번 : ${model}`,
    ...linesOf(card),
    card.image.alt,
    link?.title,
    link?.ariaLabel,
    ...codesOf(card.element),
    ...codesOf(link),
    picked(card, recipe?.brand),
  ];
  const texts = all.map(text => tidy(text).slice(0, LONGEST_LINE)).filter(Boolean);
  return [...new Set(texts)].slice(0, MOST_TEXTS);
};

const titleOf = (card: Card): string => {
  // Of lines equally long the first stays, as only a longer one replaces it.
  const longest = linesOf(card).reduce((best, line) => (line.length > best.length ? line : best), '');
  return (longest || tidy(card.image.alt) || NO_TITLE).slice(0, LONGEST_LINE);
};

// ---- the product ----------------------------------------------------------------------------------------

const bare = (address: string) => address.replace(/#.*/, '');

const productAddress = (card: Card, recipe: Recipe | null): string => {
  const id = recipe?.link?.url && picked(card, recipe.link);
  // The id is encoded, so that "A/1" becomes "A%2F1" and adds no step to the path.
  if (id) return recipe.link!.url.replace('{id}', encodeURIComponent(id));
  const address = addressOf(linkOf(card));
  // A link back to the list page itself, even with another #part, names no product and gives ''.
  return bare(address) === bare(location.href) ? '' : address;
};

/**
 * Reads the card anew at each call, so the result tells what the page shows at that moment. What
 * isn't found comes as '' or, for the title, as NO_TITLE.
 */
export const readCard = (card: Card, recipe: Recipe | null, model: string | null): SiteOverlayCard => ({
  model_no: model,
  title: titleOf(card),
  brand: picked(card, recipe?.brand).slice(0, 60),
  shop: location.hostname,
  url: productAddress(card, recipe),
  price: priceOf(card.element),
  thumb: pictureOf(card.image),
});
