/** Reads in a page whether its visitor is logged in. */
import type { COMMON, PageMarks } from './marks.ts';

export interface Reading {
  loggedIn: boolean;
  loggedOut: boolean;
  /** What spoke for either. */
  hints: string[];
}

/** Runs in the page. Both answers may be true, or neither. */
export const readLogin = (marks: PageMarks, common: typeof COMMON): Reading => {
  const plain = (text: string) => text.replace(/\s+/g, '').toLowerCase();
  const all = (selector: string) => [...document.querySelectorAll<HTMLElement>(selector)];
  const shown = (element: HTMLElement) =>
    element.checkVisibility({ opacityProperty: true, visibilityProperty: true });
  const labelOf = (element: HTMLElement) =>
    plain(element.textContent || element.ariaLabel || (element as HTMLInputElement).value || '');

  const look = (counts: (element: HTMLElement) => boolean) => {
    const present = (selector: string) => all(selector).some(counts);
    const controls = marks.only
      ? []
      : all('a, button, [role=button], input[type=submit], input[type=button]');
    const labels = new Set(controls.filter(counts).map(labelOf));
    const labelled = (words: string[]) => words.filter(word => labels.has(plain(word)));
    return {
      in: [...(marks.in ?? []).filter(present), ...labelled(common.inLabels)],
      out: [...[...(marks.out ?? []), common.form].filter(present), ...labelled(common.outLabels)],
    };
  };
  /** A menu that opens under the mouse hides its links: they count when nothing in sight says anything. */
  const inSight = look(shown);
  const silent = !inSight.in.length && !inSight.out.length;
  const found = silent && !marks.vis ? look(element => !element.matches(common.form)) : inSight;

  const fitting = (patterns: readonly string[] = [], subject = '') =>
    patterns.filter(pattern => new RegExp(pattern, 'i').test(subject));
  const text = document.body?.innerText;
  const { pathname } = location;
  const inside = [...found.in, ...fitting(marks.inText, text), ...fitting(marks.inPath, pathname)];
  const outside = [...found.out, ...fitting(marks.outText, text), ...fitting(marks.outPath, pathname)];
  const [visit] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[];
  const status = visit?.responseStatus ?? 0;
  /** Some sites show everybody their errors in the frame that strangers see; 401 and 403 may be for strangers alone. */
  const isForAll = status >= 400 && ![401, 403].includes(status) && !inside.length;
  return {
    loggedIn: inside.length > 0,
    loggedOut: outside.length > 0 && !isForAll,
    hints: [...inside.map(mark => `in: ${mark}`), ...outside.map(mark => `out: ${mark}`)],
  };
};
