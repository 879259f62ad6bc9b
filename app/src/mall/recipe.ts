/**
 * One mall's reading instructions, held as data: patterns are regular-expression text, selectors are CSS. Each reader
 * checks what it takes; a field that fails its check counts as absent for that reader alone. What a field is used for
 * stands beside it; each mall's values stand in its own file in `sites/`.
 */

import { SITES, type SiteId } from '../../contract/sites.ts';

/** Takes one value out of a list card. */
export interface RecipePick {
  /** The card itself or its nearest enclosing element when it matches, else the first inside it. None: the card. */
  sel?: string;
  /** `src` means the image's current address. None: the element's text. */
  attr?: string;
  /** Its first group, or the whole match without one, is the value. */
  re?: string;
}
export interface RecipeLink extends RecipePick {
  /** The product's address, `{id}` standing for the picked number. */
  url: string;
}

export interface RecipeAuto {
  /** The product's address, `{id}` standing for its number. */
  url?: string;
  /** Product pages are read in a view that runs their scripts. */
  render?: true;
  /** Product pages are read by navigating a view to them. */
  nav?: true;
  /** Products are judged from their list cards alone. */
  listOnly?: true;
  /** So long at most a list page's cards are waited for, in ms. */
  listWait?: number;
  title?: string;
  /** Taken out of the name that the page gives. */
  titleCut?: string;
  brand?: string;
  /** The line that begins with this caption holds the price, where nothing else does. */
  priceLabel?: string;
  seller?: string[];
  /** Values by pattern from the page's source. */
  raw?: { shown?: { label: string; re: string }[]; sale?: string; seller?: string };
  /** Ask the mall for the card discounts of the product. */
  prmo?: string;
  /** The products of bundle pages are listed. */
  deal?: true;
  /** The document's title is no product name. */
  cardName?: true;
}

/** The caption of a benefit price: its amount is at `sel`, is the smallest near it (`min`), or the first after it. */
export interface RecipeBenefit {
  label: string;
  sel?: string;
  min?: true;
}

export interface RecipePage {
  title?: string;
  brand?: string;
  price?: string;
  /** A selector, `@` and the attribute with the price; goes before `price`. */
  priceBase?: string;
  thumb?: string;
}

export interface RecipeCode {
  from: 'sku' | 'url' | 'og';
  re: string;
}

export interface RecipeDetail {
  /** Captions under which the page states the model number. */
  labels?: string[];
  /** The general captions are not used beside these. */
  only?: true;
  /** The `"sku"` of the page's source is the model number. */
  sku?: true;
  code?: RecipeCode | RecipeCode[];
  /** The shop sells this brand alone. */
  brand?: string;
  /** The number in the product's address is the model number. */
  idModel?: true;
}

export interface DealOptions {
  sel: string;
  name?: string;
  price?: string;
  /** Patterns for the page's source: the base price, and each option's text and what it costs more. */
  add?: { base: string; row: string };
}

/** A group of a pattern, 1 to 9. */
export type Group = number;

/** A pattern for the page's source whose matches are stock rows. */
export interface RecipeHtmlStock {
  re: string;
  size: Group[];
  /** Only the last text of the `size` groups is the size. */
  last?: true;
  qty: Group;
  opt?: Group | Group[];
  px?: Group;
  /** What the row costs on top of the product's price. */
  add?: Group;
  /** The row is sold out when this group matches. */
  sold?: { g: Group; re: string };
  /** The `qty` group only tells whether the size is there. */
  avail?: string;
  /** No count is needed while the group has this text. */
  unlim?: [Group, string];
}

export interface RecipeStock {
  /** The size options. */
  sel: string;
  /** Names the mall's own stock interface, which is asked first. */
  api?: string;
  /** `html` works on the page's source as it is fetched, without a view. */
  fetch?: true;
  html?: RecipeHtmlStock;
  /** The option's attributes with its size and its count. */
  attr?: { size: string; qty: string };
  /** Variables of the page: the options' ids and their counts. */
  qty?: { ids: string; qty: string };
  nameSel?: string;
  nameAttr?: string;
  sizeRe?: string;
  qtyRe?: string;
  soldout?: string;
  soldCls?: string;
  /** Counts stand in the page's `data-sku-data` and `data-product-options`. */
  skuData?: true;
  cafe24?: true;
  cafe24Api?: true;
}

export interface SiteRecipe {
  id: string;
  label: string;
  /** Without `www.`; all names below them belong to the mall too. */
  hosts: string[];
  /** How product keys name the mall. */
  src: string;
  /** Finds the product's number in its address: the first group. A second one is its colour, where that is apart. */
  key: string;
  card?: string;
  link?: RecipeLink;
  brand?: RecipePick;
  /** The attribute of a card with the product's name. */
  listName?: { sel: string; attr: string };
  model?: RecipePick;
  /** Path and query of product pages. */
  page?: string;
  /** List pages of the mall can be walked through. */
  auto?: RecipeAuto;
  benefit?: RecipeBenefit[];
  dpage?: RecipePage;
  detail?: RecipeDetail;
  /** The options of a bundle that are products of their own. */
  dealOpt?: string | DealOptions;
  stock?: RecipeStock;
  /** Where the page lists what paying in certain ways saves. */
  pay?: true | { from: string; to: string } | { sel: string };
}

/** What is known of a mall without its pages. */
export const siteFacts = (id: SiteId): Pick<SiteRecipe, 'id' | 'label' | 'hosts'> => {
  const { label, hosts } = SITES[id];
  return { id, label, hosts: [...hosts] };
};
