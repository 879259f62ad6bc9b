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

/** Chooses the longest period that the page offers; unseen. */
export const chooseLongest = inPage(press, 'button, a, label', [
  ...['3년', '2년', '1년', '12개월', '6개월', '3개월'],
]);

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

/** Only its number promises a page: an arrow may stay behind the last one. False where there was nothing to press. */
export type Pressed = boolean | 'arrow';

/**
 * What leads on to that page: its number or, behind the last number in sight, the arrow to the next ones. Nothing behind
 * the last page, and null where there is no pager: a row of numbers, with no word in between, that has the page before.
 */
const wayTo = (numbers: string, page: number): HTMLElement | undefined | null => {
  const textOf = (one: HTMLElement) => one.innerText.trim();
  const isSeen = ({ parentElement: box }: Text) =>
    box!.checkVisibility() && box!.offsetWidth > 1 && box!.offsetHeight > 1;
  const rows: Text[][] = [[]];
  const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
  while (texts.nextNode()) {
    const text = texts.currentNode as Text;
    if (!/[\p{L}\d]/u.test(text.data) || !isSeen(text)) continue;
    if (/^\s*\d{1,4}\s*$/.test(text.data)) rows.at(-1)!.push(text);
    else rows.push([]);
  }
  const around = rows.filter(row => row.some(({ data }) => Number(data) === page - 1)).flat();
  const shown = [...document.querySelectorAll<HTMLElement>(numbers)].filter(
    one => one.offsetParent && /^\d{1,4}$/.test(textOf(one)) && around.some(text => one.contains(text)),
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
  for (const number of shown.toReversed()) {
    let box = number.parentElement;
    for (let level = 0; box && level < 3; level++) {
      const arrow = [...box.querySelectorAll<HTMLElement>('a, button')].find(isArrow);
      if (arrow) return arrow;
      box = box.parentElement;
    }
  }
  return undefined;
};

const follow = (way: typeof wayTo, numbers: string, page: number): Pressed => {
  const found = way(numbers, page);
  if (!found) return false;
  const isNumber = Number(found.innerText) === page;
  found.click();
  return isNumber || 'arrow';
};
const isBehindAll = (way: typeof wayTo, numbers: string, page: number) => {
  const found = way(numbers, page);
  if (found) return Number(found.innerText) === page ? false : undefined;
  return found === null ? undefined : true;
};

/** Goes on to that page of a list. */
export const turnTo = (numbers: string, page: number) => inPage(follow, wayTo, numbers, page);
/** Whether its pager ends with that page; nothing where it doesn't say. */
export const endsWith = (numbers: string, page: number) => inPage(isBehindAll, wayTo, numbers, page + 1);
