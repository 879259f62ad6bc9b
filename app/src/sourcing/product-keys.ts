/** How a mall's product is named throughout the program, from its address alone. */
import { MODEL_RE } from '../../contract/model-number.ts';
import { isHttp } from '../core/web-address.ts';
import { cm29, musinsaItemId, numberIn, pageReader, patternOf, recipeFor } from '../mall/index.ts';

/** The mall's code and the product's number there. */
export type SourceKey = readonly [mall: string, product: string];
export const joined = ([mall, product]: SourceKey) => `${mall}:${product}`;

const LONG = 200;
const SHORT = 20;

/** A long number keeps its beginning; the rest becomes a few letters that are the same every time. */
const shortened = (id: string): string => {
  let hash = 0;
  for (const letter of id) hash = (Math.imul(hash, 31) + letter.charCodeAt(0)) >>> 0;
  return `${id.slice(0, 12)}-${hash.toString(36)}`;
};

export const srcKeyOf = (url: string): SourceKey | null => {
  const musinsa = musinsaItemId(url);
  if (musinsa) return ['musinsa', musinsa];
  const item = cm29.itemIdFromUrl(url);
  if (item) return ['cm29', `c${item}`];
  const [recipe, address] = [recipeFor(url), URL.parse(url)];
  if (!recipe?.src || !recipe.key || !address) return null;
  const id = numberIn(patternOf(recipe.key, LONG), address.pathname + address.search);
  if (!/^[A-Za-z0-9_-]{1,200}$/.test(id)) return null;
  return [recipe.src, id.length > SHORT ? shortened(id) : id];
};

/** By what the user's report of a wrong match names the product. Long numbers stand whole here. */
export const matchKeyOf = (platform: string, url: string): string | null => {
  if (platform === 'musinsa' || platform === 'cm29') {
    const digits = /\/products\/(\d{1,12})/.exec(url)?.[1];
    return digits ? `${platform === 'cm29' ? 'c' : ''}${digits}` : null;
  }
  const id = numberIn(patternOf(pageReader.byId(platform)?.key, LONG), url);
  return /^[A-Za-z0-9_-]{1,30}$/.test(id) ? id : null;
};

/** Where malls' advertising links name the page behind them; the first is unseen. */
const TARGETS = ['adUrl', 'url', 'returnUrl'];

/** The product behind an advertising link of the same mall. */
export const unwrapAd = (url: string): string => {
  const query = URL.parse(url)?.searchParams;
  const target = TARGETS.map(name => query?.get(name)).find(Boolean) ?? '';
  if (!isHttp(target)) return url;
  const [from, to] = [recipeFor(url), recipeFor(target)];
  return from && from.id === to?.id && srcKeyOf(target) ? target : url;
};

// ---- model numbers --------------------------------------------------------------------------------------

export const isModel = (value: unknown): value is string => MODEL_RE.test(String(value ?? ''));

/** Letters and digits alone. */
export const compact = (value: unknown): string =>
  String(value ?? '')
    .toUpperCase()
    .replace(/[^A-Z0-9]/g, '');

/** Whether a number is the mall's own and not the maker's. */
export const isMallsOwn = (model: unknown, key: SourceKey | null): boolean =>
  Boolean(model && key && compact(model) === compact(key[1]));

/** The server's number where the other is the same with something in front, such as the brand's code. */
export const unprefixed = (current: string, fromServer: string | null | undefined): string => {
  const bare = (value: string) => value.toUpperCase().replace(/[-_\s]/g, '');
  if (!current || !fromServer) return current;
  const [long, short] = [bare(current), bare(fromServer)];
  return short.length >= 5 && short !== long && long.endsWith(short) ? fromServer : current;
};
