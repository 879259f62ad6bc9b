/** Reads in a page whether its visitor is logged in. */
import type { COMMON, PageMarks } from './marks.ts';

export interface Reading {
  loggedIn: boolean;
  loggedOut: boolean;
  /** What spoke for either. */
  hints: string[];
}

/** Runs in the page. Both may be true, or neither. */
export const readLogin = (marks: PageMarks, common: typeof COMMON): Reading => {
  const plain = (text: string) => text.replace(/\s+/g, '').toLowerCase();
  const shown = (element: Element) =>
    element.checkVisibility({ opacityProperty: true, visibilityProperty: true });
  const all = (selector: string) => [...document.querySelectorAll<HTMLElement>(selector)];

  const present = (selector: string) =>
    all(selector).some(element => (!marks.vis && !element.matches('[type=password]')) || shown(element));
  const text = plain(document.body?.innerText ?? '');
  const said = (word: string) => text.includes(plain(word));
  const onPath = (pattern: string) => new RegExp(pattern).test(location.pathname);
  const greets = ({ scope, re }: { scope: string; re: string }) =>
    all(scope).some(element => new RegExp(re).test(marks.vis ? element.innerText : element.textContent));

  /** A menu that opens under the mouse hides its links: they count when no shown one says anything. */
  const labels = () => {
    const controls = all('a, button, [role=button], input[type=submit], input[type=button]');
    const labelled = (elements: HTMLElement[]) => {
      const found = new Set(
        elements.map(element =>
          plain(element.textContent || element.ariaLabel || (element as HTMLInputElement).value || ''),
        ),
      );
      const among = (words: string[]) => words.filter(word => found.has(plain(word)));
      return { in: among(common.inLabels), out: among(common.outLabels) };
    };
    const open = labelled(controls.filter(shown));
    return open.in.length || open.out.length ? open : labelled(controls);
  };

  const own = {
    in: [
      ...(marks.in ?? []).filter(present),
      ...(marks.inWords ?? []).filter(said),
      ...[marks.inPath ?? []].flat().filter(onPath),
      ...[marks.inText ?? []]
        .flat()
        .filter(greets)
        .map(({ re }) => re),
    ],
    out: [
      ...(marks.out ?? []).filter(present),
      ...(marks.outWords ?? []).filter(said),
      ...[marks.outPath ?? []].flat().filter(onPath),
    ],
  };
  const usual = marks.only ? { in: [], out: [] } : labels();
  const form = marks.only ? [] : common.out.filter(present);
  const inside = [...own.in, ...usual.in];
  const outside = [...own.out, ...form, ...usual.out];
  return {
    loggedIn: inside.length > 0,
    loggedOut: outside.length > 0,
    hints: [...inside.map(mark => `in: ${mark}`), ...outside.map(mark => `out: ${mark}`)],
  };
};
