/** All malls' recipes, in the order in which an address is looked up. */
import type { SiteRecipe } from './recipe.ts';
import { HMALL } from './sites/hmall.ts';

export const RECIPES: readonly SiteRecipe[] = [HMALL];

export const hostOf = (address: string) => URL.parse(address)?.hostname ?? '';

/** The recipe for an address: a copy, which its holder may change. */
export const recipeFor = (address: string): SiteRecipe | null => {
  const host = hostOf(address);
  if (!host) return null;
  const found = RECIPES.find(({ hosts }) => hosts.some(own => host === own || host.endsWith(`.${own}`)));
  return found ? structuredClone(found) : null;
};
