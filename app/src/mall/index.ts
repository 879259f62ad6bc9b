/** Reads product pages of malls: joins what does it, and gives the rest of the program its share. */
import { type Browser, useBrowser } from './page-access.ts';

export { RECIPES, recipeFor } from './recipes.ts';

export const init = (browser: Browser) => {
  useBrowser(browser);
};
