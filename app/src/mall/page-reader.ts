/**
 * Reads products of malls that have no reader of their own, by their recipes: from the page's source, asked for by a
 * page of the same mall that is open, or by going to the page.
 */

import { TIMED_OUT } from '../../../shell/net-errors.ts';
import type { Page } from '../../../shell/types.ts';
import type { StockRow } from '../../contract/page/product.ts';
import { sleep, uptime } from '../core/clock.ts';
import { evalIn } from '../core/page-script.ts';
import { isOther } from './led-on.ts';
import { finishPx, pricesIn } from './option-price.ts';
import { isLedOn, isRefusal } from './page-access.ts';
import { itemUrl } from './page-reader/addresses.ts';
import { type OpenDocument, type PageRead, readingOf } from './page-reader/page-read.ts';
import { specOf } from './page-reader/spec.ts';
import type { SiteRecipe } from './recipe.ts';
import { RECIPES, recipeFor } from './recipes.ts';
import { BLOCKED, type Failure, FETCH_FAILED, MOVED, NOT_READ } from './records.ts';
import { gatherSizes, MOST_QTY } from './sizes.ts';

export { detailUrl, itemUrl } from './page-reader/addresses.ts';
export { listJs } from './page-reader/list-script.ts';
export { type PageRead, pageReadFast } from './page-reader/page-read.ts';
export { specOf } from './page-reader/spec.ts';

const TIMEOUT_MS = 15_000;
const NAV_TIMEOUT_MS = 45_000;
/** A page goes on building itself after its load. */
const SETTLE_MS = 1500;

// ---- recipes of malls whose lists can be walked through -------------------------------------------------

export const autoRecipes = () => RECIPES.filter(({ auto }) => auto);

export const autoRecipeOf = (url: string): SiteRecipe | null => {
  const recipe = recipeFor(url);
  return recipe?.auto ? recipe : null;
};

/** A copy, which its holder may change. */
export const byId = (id: string): SiteRecipe | null => {
  const found = autoRecipes().find(recipe => recipe.id === id);
  return found ? structuredClone(found) : null;
};

// ---- reading --------------------------------------------------------------------------------------------

/** Rows without a count that can be told are no sizes here. */
export const sizesFromRows = (rows: unknown): StockRow[] =>
  gatherSizes(rows, code => (code === null ? null : { source: 'page', cap: MOST_QTY })).map(
    ({ opt: _, ...size }) => size,
  );

const read = async (
  view: Page,
  recipe: SiteRecipe,
  url: string,
  dom: OpenDocument | null,
): Promise<PageRead | Failure> => {
  const started = uptime();
  const answer = await evalIn(view, readingOf(url, specOf(recipe), dom), TIMEOUT_MS);
  if (typeof answer === 'object') {
    if (!('ok' in answer)) return answer;
    if (isOther(url, answer.url)) return { error: MOVED, ms: answer.ms };
    const { rows, optRows } = answer;
    return {
      ...answer,
      sizes: sizesFromRows(rows),
      ...(optRows && { optRows: finishPx(optRows, pricesIn(rows)) }),
    };
  }
  if (uptime() - started < TIMEOUT_MS) return { error: NOT_READ };
  return { error: dom ? NOT_READ : FETCH_FAILED, timeout: true };
};

/** Asks for the page's source from within a page of the same site; nothing is navigated. */
export const readItem = async (
  view: Page | null,
  recipe: SiteRecipe,
  id: string,
  href?: string,
): Promise<PageRead | Failure> => {
  const target = itemUrl(recipe, id, href);
  if (!target || !view?.alive) return { error: NOT_READ };
  const [wanted, open] = [URL.parse(target), URL.parse(view.url)];
  if (!wanted || !open) return { error: FETCH_FAILED };
  if (wanted.origin !== open.origin) return { error: 'cross_origin' };
  return read(view, recipe, target, null);
};

/** Goes to the page with a view that is there for it. */
export const readItemNav = async (
  view: Page | null,
  recipe: SiteRecipe,
  id: string,
  href?: string,
): Promise<PageRead | Failure> => {
  const target = itemUrl(recipe, id, href);
  if (!target || !view?.alive) return { error: NOT_READ };
  const started = uptime();
  let status = 0;
  const unhear = view.on('navigated', seen => {
    status = seen.status || status;
  });
  const failure = await view.load(target, { timeout: NAV_TIMEOUT_MS }).then(
    () => null,
    error => error,
  );
  unhear();
  const ms = uptime() - started;
  if (failure && (await isLedOn(view, failure)) && isOther(target, view.url)) return { error: MOVED, ms };
  const isLate = failure?.code === TIMED_OUT || !view.alive;
  if (failure || isLate) return { error: NOT_READ, ...(isLate && { timeout: true }) };
  if (isRefusal(status)) return { error: BLOCKED, status, ms };
  // What a broken mall shows instead of the product is none.
  if (status >= 500) return { error: FETCH_FAILED, status, ms };
  await sleep(SETTLE_MS);
  return read(view, recipe, target, { ms });
};
