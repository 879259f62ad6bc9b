/** The script that gathers the products of a mall's list page by the mall's recipe. */
import { inPage, withKit } from '../../core/page-script.ts';
import { cardBox, cardLines, cardThumb, LIST_KIT, type ListPage, pageMeasures } from '../list-kit.ts';
import { numberIn } from '../page-kit.ts';
import type { SiteRecipe } from '../recipe.ts';

/**
 * Plain data that rulesOf makes and readList uses in the page. Patterns stay strings until they
 * are there; null stands for a rule that is missing or was refused.
 */
interface ListRules {
  key: string | null;
  link: { sel: string | null; attr: string; re: string | null } | null;
  card: string | null;
  brand: string | null;
  fixedBrand: string;
  name: { sel: string; attr: string } | null;
}

const ATTRIBUTE = /^[a-z][a-z0-9-]{0,40}$/;
const fits = (value: unknown, form: RegExp): value is string => typeof value === 'string' && form.test(value);

const linkOf = ({ link }: SiteRecipe): ListRules['link'] => {
  // The rule holds as a whole or not at all. Without it, numbers come from the addresses of links
  // alone.
  if (!link || !fits(link.sel, /^.{1,100}$/s) || !fits(link.attr, ATTRIBUTE)) return null;
  return { sel: link.sel, attr: link.attr, re: link.re ?? null };
};

const nameOf = ({ listName }: SiteRecipe): ListRules['name'] => {
  if (!fits(listName?.sel, /^[A-Za-z0-9_.#-]{1,60}$/) || !fits(listName?.attr, ATTRIBUTE)) return null;
  return { sel: listName!.sel, attr: listName!.attr };
};

const rulesOf = (recipe: SiteRecipe): ListRules => {
  const { key, card, brand, detail } = recipe;
  // readList takes just the text of the element it finds, so a brand rule that needs an attribute
  // or a pattern is left out here, as is any selector beyond a single tag, class or id.
  const isBare = brand && !brand.attr && !brand.re && fits(brand.sel, /^[.#]?[A-Za-z][\w-]{0,40}$/);
  return {
    key: key.length <= 80 ? key : null,
    link: linkOf(recipe),
    card: fits(card, /^[A-Za-z0-9_.#\s>:()-]{1,80}$/) ? card : null,
    brand: isBare ? brand.sel! : null,
    fixedBrand: (detail?.brand ?? '').slice(0, 40),
    name: nameOf(recipe),
  };
};

/** Runs in the page. A product's number stands where the link rule says, or in the address of a link to it. */
const readList = (rules: ListRules): ListPage => {
  const { key, link, card, brand, fixedBrand, name } = rules;
  const ids: string[] = [];
  const cards: ListPage['cards'] = {};
  const pattern = (re: string | null | undefined) => (re ? new RegExp(re) : null);
  const [keyRe, linkRe] = [pattern(key), pattern(link?.re)];

  // With the pattern `no=(\d+)` the value "x?no=123" gives "123". A pattern without a group gives
  // its whole match, and no pattern gives the value as it stands.
  const picked = (element: Element): string => {
    if (!link?.sel || !element.matches(link.sel)) return '';
    // The src property is the full address, whereas getAttribute gives what the page's source
    // wrote.
    const value =
      link.attr === 'src' ? (element as HTMLImageElement).src : (element.getAttribute(link.attr) ?? '');
    const found = linkRe ? linkRe.exec(value) : [value];
    return found?.[1] ?? found?.[0] ?? '';
  };
  // An element without href ends up as '' here. Host and fragment are left out, so digits in them
  // can't pass for a product's number.
  const addressed = (element: Element): string => {
    const { pathname, search } = URL.parse((element as HTMLAnchorElement).href ?? '') ?? {};
    return pathname ? numberIn(keyRe, pathname + search) : '';
  };
  const textIn = (box: Element, sel: string) => (box.querySelector<HTMLElement>(sel)?.innerText ?? '').trim();

  for (const element of document.querySelectorAll<HTMLElement>(`a[href]${link?.sel ? `,${link.sel}` : ''}`)) {
    const id = picked(element) || addressed(element);
    // The first element that yields a number makes its card; later links to the same product are
    // passed over, which keeps ids free of duplicates and in page order.
    if (!id || cards[id]) continue;
    const box = (card && element.closest<HTMLElement>(card)) || cardBox(element);
    // The element itself goes first, so its own link is preferred to others in the box. One found
    // by the link rule may be no anchor and is then dropped.
    const anchors = [element, ...box.querySelectorAll('a')].filter(one => one instanceof HTMLAnchorElement);
    // A box can hold links to other things; its link counts when its address gives this same
    // number.
    const own = anchors.find(one => addressed(one) === id);
    const named = name && box.querySelector(name.sel)?.getAttribute(name.attr)?.trim();
    ids.push(id);
    cards[id] = {
      brand: fixedBrand || (brand ? textIn(box, brand).slice(0, 40) : ''),
      thumb: cardThumb(box),
      lines: cardLines(box),
      ...(named && { name: named }),
      ...(own && { href: own.href }),
    };
    // A bound on the work and on the size of the result for very long lists.
    if (ids.length >= 3000) break;
  }
  return { ids, cards, ...pageMeasures() };
};

/**
 * The rules are checked out here, before they enter the page; the kit brings the functions that
 * readList calls by name.
 */
export const listJs = (recipe: SiteRecipe): string =>
  withKit({ ...LIST_KIT, numberIn }, inPage(readList, rulesOf(recipe))).text;
