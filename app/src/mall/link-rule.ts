/** How the products on a mall's list pages are recognised from outside: on the page that a phone shows. */
import { recipeFor } from './recipes.ts';

export interface LinkRule {
  /** The links to products, and the attribute with their address. */
  sel: string;
  attr: string;
  /** Finds the product's number in it; `{id}` in `url` stands for that. */
  re: string;
  url: string;
}

export const linkRuleOf = (address: string): LinkRule | null => {
  const { sel, attr = 'href', re, url } = recipeFor(address)?.link ?? {};
  if (!sel || !re || !url) return null;
  return { sel: sel.slice(0, 200), attr: attr.slice(0, 30), re: re.slice(0, 200), url: url.slice(0, 300) };
};
