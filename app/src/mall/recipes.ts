/** All malls' recipes, in the order in which an address is looked up. */
import type { SiteRecipe } from './recipe.ts';
import { CJONSTYLE } from './sites/cjonstyle.ts';
import { ELANDMALL } from './sites/elandmall.ts';
import { GALLERIA } from './sites/galleria.ts';
import { GSSHOP } from './sites/gsshop.ts';
import { HMALL } from './sites/hmall.ts';
import { KOLONMALL } from './sites/kolonmall.ts';
import { LFMALL } from './sites/lfmall.ts';
import { LOTTEON } from './sites/lotteon.ts';
import { SSF } from './sites/ssf.ts';
import { SSG } from './sites/ssg.ts';
import { THEHYUNDAI } from './sites/thehyundai.ts';
import { WCONCEPT } from './sites/wconcept.ts';

export const RECIPES: readonly SiteRecipe[] = [
  HMALL,
  LFMALL,
  WCONCEPT,
  ELANDMALL,
  SSG,
  CJONSTYLE,
  KOLONMALL,
  GSSHOP,
  SSF,
  LOTTEON,
  GALLERIA,
  THEHYUNDAI,
];

export const hostOf = (address: string) => URL.parse(address)?.hostname ?? '';

/** The recipe for an address: a copy, which its holder may change. */
export const recipeFor = (address: string): SiteRecipe | null => {
  const host = hostOf(address);
  if (!host) return null;
  const found = RECIPES.find(({ hosts }) => hosts.some(own => host === own || host.endsWith(`.${own}`)));
  return found ? structuredClone(found) : null;
};
