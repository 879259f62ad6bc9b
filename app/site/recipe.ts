/** How the mall of this page is read, made ready for use. */
import type { RecipePage, RecipePick, SiteRecipe } from '../src/mall/recipe.ts';
import { patternOf } from '../src/mall/words.ts';

export interface Pick {
  sel: string;
  attr: string;
  re: RegExp | null;
  url: string;
}

export interface Recipe {
  /** The product cards of list pages. */
  card: string;
  link: Pick | null;
  brand: Pick | null;
  model: Pick | null;
  /** Path and query of product pages. */
  page: RegExp | null;
  dpage: RecipePage | null;
  captions: Captions | null;
}

/** The mall's own captions of model numbers. */
export interface Captions {
  /** The general ones don't hold here. */
  only: boolean;
  alone: RegExp;
  /** Groups: the caption, its value. */
  withValue: RegExp;
}

const LONGEST = 200;
const LONGEST_CAPTION = 20;
/** `품번/색상`: some malls put a word behind the caption. */
const MORE = '(?:\\s*/\\s*\\S{1,6})?';

const text = (value: unknown) => (typeof value === 'string' ? value : '');

const pickOf = (pick: (RecipePick & { url?: string }) | undefined): Pick | null =>
  pick
    ? { sel: text(pick.sel), attr: text(pick.attr), re: patternOf(pick.re, LONGEST), url: text(pick.url) }
    : null;

const captionsOf = (detail: SiteRecipe['detail']): Captions | null => {
  const labels = (detail?.labels ?? []).filter(label => label && label.length <= LONGEST_CAPTION);
  if (!labels.length) return null;
  const any = labels
    .map(label => label.replace(/[\\^$.*+?()[\]{}|/]/g, '\\$&').replace(/\s+/g, '\\s*'))
    .join('|');
  const alone = patternOf(`^(?:${any})${MORE}$`, LONGEST, 'i');
  const withValue = patternOf(`^((?:${any})${MORE})\\s*[:：]?\\s*(\\S.{2,60})$`, LONGEST, 'i');
  return alone && withValue && { only: detail!.only === true, alone, withValue };
};

export const compileRecipe = (recipe: SiteRecipe): Recipe => ({
  card: text(recipe.card),
  link: pickOf(recipe.link),
  brand: pickOf(recipe.brand),
  model: pickOf(recipe.model),
  page: patternOf(recipe.page, LONGEST, 'i'),
  dpage: recipe.dpage ?? null,
  captions: captionsOf(recipe.detail),
});
