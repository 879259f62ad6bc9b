/** How lists of products are filtered: by a brand, and by words. */
import { el } from './state.ts';

/** Texts that differ only in case, blanks, hyphens, underscores or slashes become the same. */
export const normQ = (text: string) => text.toUpperCase().replace(/[\s\-_/]/g, '');

/** Stands among the brands for goods without one. */
export const NO_BRAND = '기타';

/** The chosen brand stays as long as it is there. */
export function fillBrandSel(list: HTMLSelectElement, brands: string[]): void {
  const chosen = list.value;
  const names = [...new Set(brands.map(brand => brand.trim()))].filter(Boolean);
  names.sort((a, b) => a.localeCompare(b, 'ko'));
  const options = names.map(name => {
    const option = el('option', name === NO_BRAND ? '' : 'noi18n', name);
    option.value = name;
    return option;
  });
  const all = el('option', '', '전체 브랜드');
  all.value = '';
  list.replaceChildren(all, ...options);
  list.value = names.includes(chosen) ? chosen : '';
}
