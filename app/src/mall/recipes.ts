/** All malls' recipes, in the order in which an address is looked up. */
import type { SiteRecipe } from './recipe.ts';
import { ABCMART } from './sites/abcmart.ts';
import { AUCTION } from './sites/auction.ts';
import { CAFE24_SHOPS } from './sites/cafe24.ts';
import { CJONSTYLE } from './sites/cjonstyle.ts';
import { CONVERSE } from './sites/converse.ts';
import { CROCS } from './sites/crocs.ts';
import { ELANDMALL } from './sites/elandmall.ts';
import { GALLERIA } from './sites/galleria.ts';
import { GMARKET } from './sites/gmarket.ts';
import { GSSHOP } from './sites/gsshop.ts';
import { HMALL } from './sites/hmall.ts';
import { KOLONMALL } from './sites/kolonmall.ts';
import { LFMALL } from './sites/lfmall.ts';
import { LOTTEON } from './sites/lotteon.ts';
import { NIKE } from './sites/nike.ts';
import { NORTHFACE } from './sites/northface.ts';
import { PUMA } from './sites/puma.ts';
import { SHOEMARKER } from './sites/shoemarker.ts';
import { SSF } from './sites/ssf.ts';
import { SSG } from './sites/ssg.ts';
import { ST11 } from './sites/st11.ts';
import { STUSSY } from './sites/stussy.ts';
import { THEHYUNDAI } from './sites/thehyundai.ts';
import { VANS } from './sites/vans.ts';
import { WCONCEPT } from './sites/wconcept.ts';

export const RECIPES: readonly SiteRecipe[] = [
  HMALL,
  LFMALL,
  WCONCEPT,
  SHOEMARKER,
  ELANDMALL,
  NORTHFACE,
  ABCMART,
  SSG,
  CJONSTYLE,
  KOLONMALL,
  GSSHOP,
  SSF,
  LOTTEON,
  ST11,
  GMARKET,
  AUCTION,
  GALLERIA,
  THEHYUNDAI,
  CROCS,
  STUSSY,
  CONVERSE,
  NIKE,
  VANS,
  PUMA,
  ...CAFE24_SHOPS,
];

const hostOf = (address: string) => URL.parse(address)?.hostname ?? '';

/** The recipe for an address: a copy, which its holder may change. */
export const recipeFor = (address: string): SiteRecipe | null => {
  const host = hostOf(address);
  if (!host) return null;
  const found = RECIPES.find(({ hosts }) => hosts.some(own => host === own || host.endsWith(`.${own}`)));
  return found ? structuredClone(found) : null;
};
