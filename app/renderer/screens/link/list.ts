/** The sites: the markets, then the malls by category. */
import type { LinkRow, SiteIcons } from '../../../contract/page.ts';
import { linkProb } from '../../frame/links.ts';
import { $, el, S } from '../../frame/state.ts';
import { count, countAny } from './count.ts';
import { isAtWork, linkRank } from './rules.ts';
import { SiteRow } from './site-row.ts';

interface Category {
  element: HTMLDetailsElement;
  summary: HTMLElement;
  rows: HTMLElement;
  /** One of its sites needs the user; he has been shown it. */
  troubled: boolean;
}

const sites = new Map<string, SiteRow>();
const categories = new Map<string, Category>();
const icons: SiteIcons = {};

const markets = () => S.links.filter(({ group }) => group === 'resell');
const malls = () =>
  Map.groupBy(
    S.links.filter(({ group }) => group === 'shop'),
    ({ cat }) => cat || '기타',
  );

/** Puts what needs the user first, whenever he opens the page. While he looks at it, every site keeps its place. */
export function arrangeList(): void {
  $('linkMarkets').replaceChildren(...ranked(markets()));
  const isTroubled = (rows: LinkRow[]) => Number(rows.some(linkProb));
  const groups = [...malls()].toSorted(([, a], [, b]) => isTroubled(b) - isTroubled(a));
  $('linkMalls').replaceChildren(...groups.map(([name, rows]) => arrangeCategory(name, rows)));
  paintList();
}

export function paintList(): void {
  const isNew = ({ id }: LinkRow) => !sites.has(id);
  if (S.links.some(isNew)) {
    arrangeList();
    return;
  }
  for (const row of S.links) sites.get(row.id)!.update(row);
  for (const [name, rows] of malls()) paintCategory(categories.get(name)!, rows);
}

export function showIcons(found: SiteIcons): void {
  Object.assign(icons, found);
  for (const [id, address] of Object.entries(found)) sites.get(id)?.showIcon(address);
}

const ranked = (rows: LinkRow[]) =>
  rows.toSorted((a, b) => linkRank(a) - linkRank(b)).map(row => siteOf(row).element);

function siteOf(row: LinkRow): SiteRow {
  const known = sites.get(row.id);
  if (known) return known;
  const site = new SiteRow(row);
  if (icons[row.id]) site.showIcon(icons[row.id]!);
  sites.set(row.id, site);
  return site;
}

// ---- categories -------------------------------------------------------------------------------------------

function arrangeCategory(name: string, rows: LinkRow[]): HTMLElement {
  const category = categories.get(name) ?? newCategory(name, rows);
  category.rows.replaceChildren(...ranked(rows));
  category.troubled = false;
  return category.element;
}

function newCategory(name: string, rows: LinkRow[]): Category {
  const [element, title, summary, list] = [el('details', 'link-cat'), el('summary'), el('span'), el('div')];
  element.open = rows.some(({ state, expired }) => state === 'linked' || expired);
  title.append(el('i', 'i i-down'), el('b', '', name), summary);
  element.append(title, list);
  const category = { element, summary, rows: list, troubled: false };
  categories.set(name, category);
  return category;
}

/** Opens by itself when something in it begins to need the user. */
function paintCategory(category: Category, rows: LinkRow[]): void {
  const troubled = rows.some(linkProb);
  if (troubled && !category.troubled) category.element.open = true;
  category.troubled = troubled;

  const linked = rows.filter(({ state }) => state === 'linked').length;
  category.summary.replaceChildren(
    el('span', 'note', `${rows.length}곳`),
    count('연동', linked, linked ? 'ok' : 'off'),
    ...countAny('확인 중', rows.filter(isAtWork).length, 'run'),
    ...(rows.some(needsLook) ? [el('span', 'tag bad', '확인 필요')] : []),
  );
}

const needsLook = ({ state, expired }: LinkRow) => expired || state === 'blocked';
