/** Short lines of a product page from which the maker's server tells the model number. */
import type { Page } from '../../../../shell/types.ts';
import { fetchHtml, refusalOf } from '../page-access.ts';
import { addLabelled, codeIn, labelLines } from '../page-kit.ts';
import type { RecipeCode, SiteRecipe } from '../recipe.ts';
import { BLOCKED, type Failure, FETCH_FAILED } from '../records.ts';
import {
  BLOCK_RE,
  BRAND_RES,
  CODE_PREFIX,
  ENDED_RE,
  LABEL_RE,
  LABEL_SEPARATOR,
  OG_IMG_RE,
  patternOf,
  SKU_RE,
} from '../words.ts';

const MOST = 6;
const TEXT = 200_000;
const CODE = /"sku"\s*:\s*"([A-Za-z0-9][A-Za-z0-9._-]{3,30})"/;

const labelsOf = (recipe: SiteRecipe | null): string[] =>
  (recipe?.detail?.labels ?? []).filter(label => typeof label === 'string' && label.length <= 20);

const ownLabelRe = (labels: string[]): RegExp => {
  const words = labels.map(label => label.replace(/[.*+?^${}()|[\]\\]/g, '\\$&').replace(/\s+/g, '\\s*'));
  const second = '(?:\\s*/\\s*[가-힣A-Za-z]{1,6})?';
  return new RegExp(`(${words.join('|')})${second}\\s*[:：]?\\s*([A-Za-z0-9][A-Za-z0-9._\\-/ ]{3,40})`, 'gi');
};

/** The patterns of captions: the mall's own first. */
const labelRes = (recipe: SiteRecipe | null): RegExp[] => {
  const labels = labelsOf(recipe);
  const own = labels.length ? [ownLabelRe(labels)] : [];
  return recipe?.detail?.only ? own : [...own, LABEL_RE];
};

export const fixedBrand = (recipe: SiteRecipe | null): string => (recipe?.detail?.brand ?? '').slice(0, 40);

/** The model number that stands in the page's sku, address or picture. */
export const codeText = (recipe: SiteRecipe | null, og: string, sku: string, url: string): string | null => {
  const rules = ([recipe?.detail?.code ?? []].flat() as RecipeCode[]).slice(0, 3);
  const code = codeIn(
    rules.filter(({ re }) => typeof re === 'string' && re.length <= 100),
    { sku, url, og },
  );
  return code ? CODE_PREFIX + code : null;
};

const addByPattern = (recipe: SiteRecipe | null, text: string, held: string[]) =>
  labelRes(recipe).reduce(
    (texts, caption) => addLabelled(texts, text.slice(0, TEXT), caption, LABEL_SEPARATOR),
    held,
  );

/** The lines of a page's visible text under the mall's own captions, else what stands behind any caption. */
export const statedTexts = (recipe: SiteRecipe | null, text: string): string[] => {
  const stated = labelLines(text.slice(0, TEXT).split('\n'), labelsOf(recipe));
  return stated.length ? stated : addByPattern(recipe, text, []);
};

export const pageTexts = (
  recipe: SiteRecipe | null,
  text: string,
  og: string,
  sku: string,
  url: string,
): string[] => {
  const code = codeText(recipe, og, sku, url);
  return [...new Set([...(code ? [code] : []), ...statedTexts(recipe, text)])].slice(0, MOST);
};

const brandIn = (html: string): string => {
  for (const pattern of BRAND_RES) {
    const brand = pattern.exec(html)?.[1]?.trim();
    if (brand) return brand;
  }
  return '';
};

/** The number in the page's sku, or in its address. */
const skuText = (recipe: SiteRecipe, html: string, url: string): string[] => {
  if (!recipe.detail?.sku) return [];
  const path = URL.parse(url)?.pathname ?? '';
  const inAddress = patternOf(recipe.key, 80)?.exec(path)?.[1] ?? '';
  const code = CODE.exec(html)?.[1] ?? (/^[A-Za-z0-9][A-Za-z0-9._-]{3,30}$/.test(inAddress) ? inAddress : '');
  return code ? [CODE_PREFIX + code] : [];
};

/** Blanks take the place of what the pattern finds. It is tried only as far as there is an end for it. */
const without = (text: string, thing: RegExp, end: RegExp): string => {
  let whole = 0;
  for (const { index, 0: found } of text.matchAll(end)) whole = index + found.length;
  return text.slice(0, whole).replace(thing, ' ') + text.slice(whole);
};

/** What a page's source says to its reader. */
const textIn = (html: string): string => {
  const noScripts = without(html, /<script\b[\s\S]*?<\/script\s*>/gi, /<\/script\s*>/gi);
  const noStyles = without(noScripts, /<style\b[\s\S]*?<\/style\s*>/gi, /<\/style\s*>/gi);
  return without(noStyles, /<[^>]*>/g, />/g)
    .replace(/&nbsp;/g, ' ')
    .replace(/\s+/g, ' ');
};

export interface PageLabels {
  texts: string[];
  brand: string;
}

/** From the page's source, without drawing it. */
export const readPageLabels = async (
  view: Page | null,
  url: string,
  recipe: SiteRecipe | null,
): Promise<PageLabels | Failure> => {
  const source = await fetchHtml(view, url);
  const refusal = refusalOf(source);
  if (refusal) return { error: refusal };
  const html = source.text;
  if (!html) return { error: FETCH_FAILED };
  const text = textIn(html);
  if (BLOCK_RE.test(text.slice(0, 3000))) return { error: BLOCKED };
  if (!/"sku"\s*:/.test(html) && ENDED_RE.test(text)) return { error: 'ended' };

  const [, first, second] = OG_IMG_RE.exec(html) ?? [];
  const code = codeText(recipe, first ?? second ?? '', SKU_RE.exec(html)?.[1] ?? '', url);
  const held = [...(recipe ? skuText(recipe, html, url) : []), ...(code ? [code] : [])];
  const texts = addByPattern(recipe, text, [...new Set(held)]);
  return { texts: texts.slice(0, MOST), brand: fixedBrand(recipe) || brandIn(html) };
};
