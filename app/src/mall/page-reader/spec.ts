/** What the page reader takes of a recipe into the page: each value checked, so that a damaged one only rests. */
import { BLOCK_TEXT } from '../../core/block-pages.ts';
import type { RecipeAuto, RecipeBenefit, RecipeCode, RecipeHtmlStock, SiteRecipe } from '../recipe.ts';
import { CODE_PREFIX, ENDED_RE, LABEL_RE, LABEL_SEPARATOR, LOGIN_HINT_RE, MARK_RE, okG } from '../words.ts';

/**
 * Plain data that can travel into the page: patterns are strings, and null means that the rule is
 * missing or was refused, so the reader goes on to its next source or leaves the value empty.
 */
export interface ReaderSpec {
  items: RecipeBenefit[];
  labels: string[];
  only: boolean;
  sku: boolean;
  code: RecipeCode[];
  fixedBrand: string;
  title: string | null;
  titleCut: string | null;
  brand: string | null;
  thumb: string | null;
  price: string | null;
  priceLabel: string | null;
  stock: StockSpec | null;
  seller: string[];
  /** The page's text goes along, for the benefits of ways to pay. */
  pay: boolean;
  /**
   * Patterns for the page's source, not for its drawn text; the first group of each holds the
   * value.
   */
  raw: { shown: { label: string; re: string }[]; sale: string | null; seller: string | null } | null;
  prmo: 'hmall' | null;
  deal: boolean;
  words: typeof WORDS;
}

/** A pattern for stock rows, each field checked. */
export interface StockSpec {
  /**
   * The numbers in the fields below are groups of this pattern, which is matched again and again
   * through the source.
   */
  re: string;
  size: number[];
  qty: number;
  px: number | null;
  /**
   * Goes before `px` when both are set, and marks the prices as amounts on top of the product's
   * own.
   */
  add: number | null;
  opt: number | number[] | null;
  /**
   * Takes the last size group that isn't empty, instead of joining them all with spaces.
   */
  last: boolean;
  /**
   * When set, it alone decides on the `qty` group: a match gives -1, there without a count, and
   * anything else 0.
   */
  avail: string | null;
  sold: { g: number; re: string } | null;
  /**
   * A group and the value it must have for a count of 0 to mean unlimited, which is then told as
   * 999.
   */
  unlim: [number, string] | null;
}

/**
 * `.source` drops a pattern's flags, so the reader has to set those it needs when it builds the
 * pattern again.
 */
const WORDS = {
  label: LABEL_RE.source,
  separator: LABEL_SEPARATOR,
  code: CODE_PREFIX,
  loginHint: LOGIN_HINT_RE.source,
  block: BLOCK_TEXT,
  ended: ENDED_RE.source,
  mark: MARK_RE.source,
};

const SELECTOR = 240;
/**
 * A value that is too long is refused and not cut, because half a selector or pattern would mean
 * something else.
 */
const text = (value: unknown, most: number) =>
  typeof value === 'string' && value && value.length <= most ? value : null;
const selector = (value: unknown) => text(value, SELECTOR);
const listOf = <T>(value: T | T[] | undefined): T[] => (Array.isArray(value) ? value : value ? [value] : []);

const itemOf = ({ label, sel, min }: RecipeBenefit): RecipeBenefit | null => {
  // A selector that was given but refused becomes '', which finds nothing. Leaving it out would
  // turn the item into one without a selector, which is another kind of rule.
  if (sel !== undefined) return { label, sel: selector(sel) ?? '' };
  return min === true ? { label, min } : { label };
};

const optOf = (opt: unknown) => {
  if (okG(opt)) return opt;
  // One bad group refuses the whole list, as does an empty list or one of more than three.
  return Array.isArray(opt) && opt.length > 0 && opt.length <= 3 && opt.every(okG) ? [...opt] : null;
};

export const stockOf = (html: RecipeHtmlStock | undefined): StockSpec | null => {
  const re = text(html?.re, 300);
  if (!html || !re || !Array.isArray(html.size)) return null;
  return {
    re,
    size: html.size.slice(0, 3),
    qty: html.qty,
    px: Number.isInteger(html.px) ? html.px! : null,
    add: okG(html.add) ? html.add : null,
    opt: optOf(html.opt),
    last: html.last === true,
    avail: text(html.avail, 40),
    sold: html.sold ?? null,
    unlim: html.unlim ?? null,
  };
};

const rawSpec = (raw: RecipeAuto['raw']): ReaderSpec['raw'] => {
  if (typeof raw !== 'object' || raw === null) return null;
  // Damaged entries go before the cut to four, so they take no place from sound ones.
  const shown = listOf(raw.shown).filter(({ label, re }) => text(label, 20) && text(re, 120));
  return { shown: shown.slice(0, 4), sale: text(raw.sale, 120), seller: text(raw.seller, 120) };
};

export const specOf = (recipe: SiteRecipe): ReaderSpec => {
  // Each of these parts may be missing from a recipe; the empty defaults then lead to null, false
  // or an empty list below.
  const { auto = {}, benefit = [], detail = {}, dpage = {}, stock, pay } = recipe;
  const items = benefit.filter(({ label }) => text(label, 20)).map(itemOf);
  return {
    items: items.filter(item => item !== null).slice(0, 8),
    labels: (detail.labels ?? []).filter(label => text(label, 20)),
    only: detail.only === true,
    sku: detail.sku === true,
    code: listOf(detail.code)
      .filter(({ re }) => text(re, 100))
      .slice(0, 3),
    fixedBrand: (detail.brand ?? '').slice(0, 40),
    title: selector(auto.title) ?? selector(dpage.title),
    titleCut: text(auto.titleCut, 60),
    brand: selector(auto.brand) ?? selector(dpage.brand),
    thumb: selector(dpage.thumb),
    price: selector(dpage.price),
    priceLabel: text(auto.priceLabel, 10),
    stock: stockOf(stock?.html),
    seller: (auto.seller ?? [])
      .slice(0, 6)
      .map(selector)
      .filter(found => found !== null),
    pay: Boolean(pay),
    raw: rawSpec(auto.raw),
    prmo: auto.prmo === 'hmall' ? auto.prmo : null,
    deal: auto.deal === true,
    words: WORDS,
  };
};
