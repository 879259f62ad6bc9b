/**
 * Reads product pages of malls: joins what does it, and gives the rest of the program its share.
 *
 *   A reading                                              What readings have in common
 *   product-reader.ts  a page as its visitor sees it       page-access.ts  the ways to a mall's pages and interfaces
 *   page-reader.ts     a page's source, for many products  page-kit.ts     amounts and model numbers in a page's lines
 *   musinsa-read.ts    what a member pays at Musinsa       words.ts        patterns for the texts of all malls
 *   musinsa-stock.ts   what is left of each size there     records.ts      what is answered, failures too
 *   cm29-reader.ts     both at 29CM                        sizes.ts        sizes out of stock rows
 *   helper-read.ts     by the user's own browser           led-on.ts       the mall shows another product instead
 *   stock/             stock without a page
 *
 * `sites/` has each mall's recipe, in which all that the mall may change tomorrow stands as data (`recipe.ts`).
 */
import { features } from '../features.ts';
import { type Bridge, useBridge } from './helper-read.ts';
import { pageProbeMusinsa } from './musinsa-read.ts';
import { type Browser, type Elsewhere, useBrowser, useChrome } from './page-access.ts';

export * from './breakdown.ts';
export * from './card-ref.ts';
export * as cm29 from './cm29-reader.ts';
export * from './colours.ts';
export { type DetailPage, detailPage } from './detail-page.ts';
export * as helper from './helper-read.ts';
export { isOther, SAYS_LED_ON } from './led-on.ts';
export { type LinkRule, linkRuleOf } from './link-rule.ts';
export * from './list-kit.ts';
export * from './musinsa-read.ts';
export * as musinsaStock from './musinsa-stock.ts';
export * from './option-price.ts';
export {
  arrival,
  closeHidden,
  failureOf,
  type HiddenPage,
  isLedOn,
  isRefusal,
  type Json,
  openHidden,
} from './page-access.ts';
export { numberIn, oneLine } from './page-kit.ts';
export type { PageRead } from './page-reader/page-read.ts';
export * as pageReader from './page-reader.ts';
export { fixedBrand, pageTexts, readPageLabels } from './product-reader/labels.ts';
export { payLines } from './product-reader/lines.ts';
export { readStockPage } from './product-reader/stock.ts';
export * from './product-reader.ts';
export type { RecipePage, SiteRecipe } from './recipe.ts';
export { RECIPES, recipeFor } from './recipes.ts';
export * from './records.ts';
export { hostIs29cm } from './sites/cm29.ts';
export { hostIsMusinsa, musinsaItemId } from './sites/musinsa.ts';
export { MOST_QTY } from './sizes.ts';
export { type LfInfo, lfInfo } from './stock/lf.ts';
export { type BundleMember, lotteonBundleStock } from './stock/lotteon.ts';
export { type NikeInfo, nikeInfo } from './stock/nike.ts';
export { patternOf } from './words.ts';

export const init = (browser: Browser, bridge: Bridge, chrome: Elsewhere) => {
  useBrowser(browser);
  useBridge(bridge);
  useChrome(chrome);
  features.pageProbeMusinsa = pageProbeMusinsa;
};
