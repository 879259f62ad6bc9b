/** In the page: what a person would do with a list's own controls. */
import { inPage } from '../../core/page-script.ts';

/** Presses the first thing to be seen that says one of the words; earlier words come first. */
export const press = (within: string, words: string[]): boolean => {
  const shown = [...document.querySelectorAll<HTMLElement>(within)].filter(one => one.offsetParent);
  const wanted = words
    .map(word => shown.find(one => (one.innerText || one.title).trim() === word))
    .find(one => one);
  wanted?.click();
  return wanted !== undefined;
};

/** Writes into fields, by their selectors; false when one is missing. */
export const fillIn = (values: Record<string, string>): boolean => {
  const fields = Object.entries(values).map(([mark, value]) => ({
    field: document.querySelector<HTMLInputElement | HTMLSelectElement>(mark),
    value,
  }));
  if (fields.some(({ field }) => !field)) return false;
  for (const { field, value } of fields) {
    field!.value = value;
    for (const type of ['input', 'change']) field!.dispatchEvent(new Event(type, { bubbles: true }));
  }
  return true;
};

// ---- pagers -------------------------------------------------------------------------------------------------

/**
 * What leads to that page: its number or, behind the last number in sight, the arrow to the next ones. Nothing behind
 * the last page, and null where there is no pager.
 */
const wayTo = (numbers: string, page: number): HTMLElement | undefined | null => {
  const textOf = (one: HTMLElement) => one.innerText.trim();
  const shown = [...document.querySelectorAll<HTMLElement>(numbers)].filter(
    one => one.offsetParent && /^\d{1,4}$/.test(textOf(one)),
  );
  const wanted = shown.findLast(one => Number(textOf(one)) === page);
  if (wanted || !shown.length) return wanted ?? null;

  const isArrow = (one: HTMLElement) =>
    one.offsetParent !== null &&
    !one.matches(':disabled, [aria-disabled=true], .disabled') &&
    (/(^|[\s_-])next(\s|$)/i.test(one.className) ||
      [textOf(one), one.title, one.ariaLabel, one.querySelector('img')?.alt].some(name =>
        /^(다음|next|[>›▶→]$)/i.test(name?.trim() ?? ''),
      ));
  let box = shown.at(-1)!.parentElement;
  for (let level = 0; box && level < 3; level++) {
    const arrow = [...box.querySelectorAll<HTMLElement>('a, button')].find(isArrow);
    if (arrow) return arrow;
    box = box.parentElement;
  }
  return undefined;
};

const follow = (way: typeof wayTo, numbers: string, page: number) => {
  const found = way(numbers, page);
  found?.click();
  return Boolean(found);
};
const isBehindAll = (way: typeof wayTo, numbers: string, page: number) => {
  const found = way(numbers, page);
  return found === null ? undefined : !found;
};

/** Goes to that page of a list; false when nothing leads there. */
export const turnTo = (numbers: string, page: number) => inPage(follow, wayTo, numbers, page);
/** Whether its pager ends with that page; nothing where there is none. */
export const endsWith = (numbers: string, page: number) => inPage(isBehindAll, wayTo, numbers, page + 1);
