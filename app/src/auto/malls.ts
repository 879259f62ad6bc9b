/** Which mall an address or a product belongs to, and what auto sourcing knows of that mall. */
import type { AutoItem } from '../../contract/page.ts';
import { SITES, siteIdOf } from '../../contract/sites.ts';
import { cm29, hostIsMusinsa, pageReader, type SiteRecipe } from '../mall/index.ts';

export const MUSINSA = 'musinsa';
export const CM29 = 'cm29';

/** The mall of a list page or product, by the id that `AutoItem.platform` has; null: it can't be read. */
export const platformOf = (url: string): string | null => {
  if (hostIsMusinsa(url)) return MUSINSA;
  if (cm29.hostIs29cm(url)) return CM29;
  return pageReader.autoRecipeOf(url)?.id ?? null;
};

export const srcOf = ({ platform }: Pick<AutoItem, 'platform'>) => platform ?? MUSINSA;

/** Names a product throughout the program: in the memo and in the caches on the disk. */
export const srcKey = (item: Pick<AutoItem, 'platform' | 'no'>) => `${srcOf(item)}:${item.no}`;

/** Names a product in the job's `seen`. */
export const seenKey = (mall: string, no: string) => (mall === MUSINSA ? no : `${mall}:${no}`);

export const isMarket = (id: string) => id === 'kream' || id === 'poizon';

const recipes = new Map<string, SiteRecipe | null>();
/** Of malls that are read by a recipe; Musinsa and 29CM have readers of their own. */
export const recipeOf = (mall: string): SiteRecipe | null => {
  if (!recipes.has(mall)) recipes.set(mall, pageReader.byId(mall));
  return recipes.get(mall)!;
};

/** Its products are judged from the list's cards alone. */
export const isListOnly = (mall: string) => recipeOf(mall)?.auto?.listOnly === true;

/** Under which mall the server and the local memory keep the product's model. */
export const modelMallOf = (item: AutoItem) => recipeOf(srcOf(item))?.src ?? srcOf(item);

/** Under which site the mall's login is kept. */
export const loginSiteOf = (mall: string) => siteIdOf(mall) ?? mall;

const LABELS: Record<string, string> = {
  [MUSINSA]: '무신사',
  [CM29]: '29CM',
  kream: 'KREAM',
  poizon: 'POIZON',
};
export const labelOf = (id: string) => LABELS[id] ?? recipeOf(id)?.label ?? id;
export const mallLabels = () => [
  LABELS[MUSINSA]!,
  LABELS[CM29]!,
  ...pageReader.autoRecipes().map(({ label }) => label),
];

const productAt = (home: string, no: string) => new URL(`/products/${no}`, home).href;

/** The product's own page. */
export const itemUrl = (item: Pick<AutoItem, 'platform' | 'no' | 'href'>): string | null => {
  const mall = srcOf(item);
  if (mall === CM29) {
    return /^c\d{1,12}$/.test(item.no) ? productAt(SITES.cm29.home, cm29.bare(item.no)) : null;
  }
  const recipe = recipeOf(mall);
  if (recipe) return pageReader.itemUrl(recipe, item.no, item.href);
  return /^\d{1,12}$/.test(item.no) ? productAt(SITES.musinsa.home, item.no) : null;
};
