/** Malls lead on from a product that is sold out or replaced: what their page then says is of another one. */
import { recipeFor } from './recipes.ts';
import { itemIdFromUrl } from './sites/cm29.ts';
import { musinsaItemId } from './sites/musinsa.ts';
import { patternOf } from './words.ts';

export const SAYS_LED_ON = '쇼핑몰이 다른 상품을 열었어요. 상품 주소를 확인해 주세요.';

/** The mall, the product's number there and its colour, as far as the address tells them. */
const namesIn = (url: string): string[] => {
  const [musinsa, cm29] = [musinsaItemId(url), itemIdFromUrl(url)];
  if (musinsa || cm29) return musinsa ? ['musinsa', musinsa] : ['cm29', cm29!];
  const [recipe, address] = [recipeFor(url), URL.parse(url)];
  const key = patternOf(recipe?.key, 200);
  const found = address && key?.exec(address.pathname + address.search);
  return found ? [recipe!.src, ...found.slice(1)].map(name => (name ?? '').toUpperCase()) : [];
};

/** Only what both addresses name tells products apart: many lead to the same page, and some name none. */
export const isOther = (asked: string, shown: string): boolean => {
  const [wanted, seen] = [namesIn(asked), namesIn(shown)];
  return wanted.some((name, at) => Boolean(name && seen[at] && name !== seen[at]));
};
