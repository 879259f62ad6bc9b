/** The sizes on a page with their numbers, as both KREAM and its partner centre show them. In the page. */
import { inPage, withKit } from '../../core/page-script.ts';
import type { Count, Counter } from './attempt.ts';

/**
 * Both are selectors: `row` is looked up in the whole document, `quantity` inside each row found,
 * where it must match the input that holds the number.
 */
export interface CounterMarks {
  row: string;
  quantity: string;
}

/** The first words of the row that are on no button. */
const labelIn = (row: HTMLElement) => {
  // Takes the first element in document order that has no children and isn't blank, so a wrapper's
  // joined text is never taken for a size.
  const words = [...row.querySelectorAll<HTMLElement>('*')].find(
    one => !one.children.length && !one.closest('button') && one.textContent.trim(),
  );
  return words?.textContent.trim() ?? '';
};
export const rowsIn = ({ row, quantity }: CounterMarks) =>
  [...document.querySelectorAll<HTMLElement>(row)].filter(one => one.querySelector(quantity));
/**
 * The label must be the same to the letter, and hidden rows are passed over. `sizesIn` does list
 * hidden rows, so a size whose row is hidden reads as null here without counting as lacking.
 */
const rowOf = (size: string, marks: CounterMarks) =>
  rowsIn(marks).find(row => row.checkVisibility() && labelIn(row) === size);
const buttonIn = (row: HTMLElement | undefined, place: 0 | -1) =>
  [...(row?.querySelectorAll('button') ?? [])].at(place);

export const sizesIn = (marks: CounterMarks) => rowsIn(marks).map(labelIn).filter(Boolean);

/** For scripts that look at the rows. */
export const ROWS = { labelIn, rowsIn, rowOf, buttonIn, sizesIn };

/**
 * An empty field counts as 0, and separators are dropped: "1,200" gives 1200. Null means there is
 * no visible row for the size.
 */
const read = (size: string, marks: CounterMarks): Count | null => {
  const row = rowOf(size, marks);
  const field = row?.querySelector<HTMLInputElement>(marks.quantity);
  if (!field) return null;
  const qty = Number(field.value.replace(/\D/g, ''));
  // At 0 with the last button disabled nothing can be added, so the size is closed. At 5 the same
  // disabled button is only an upper limit, and the size stays open.
  return { qty, closed: field.disabled || (qty === 0 && buttonIn(row, -1)?.disabled === true) };
};

const lacksSize = (size: string, marks: CounterMarks) => {
  const sizes = sizesIn(marks);
  // No sizes at all may mean the rows haven't come yet, so that is no proof that the size is
  // lacking.
  return sizes.length > 0 && !sizes.includes(size);
};

/**
 * Place -1 is the row's last button, which adds a piece, and 0 the first, which takes one away.
 * False tells the caller that nothing was clicked.
 */
const press = (size: string, marks: CounterMarks, place: 0 | -1) => {
  const button = buttonIn(rowOf(size, marks), place);
  if (!button || button.disabled) return false;
  button.click();
  return true;
};

const focus = (size: string, marks: CounterMarks) => {
  const field = rowOf(size, marks)?.querySelector<HTMLInputElement>(marks.quantity);
  field?.focus();
  // With the old number selected, what is typed next replaces it instead of being added to it.
  field?.select();
  return field !== undefined && field !== null && document.activeElement === field;
};

const leave = () => {
  (document.activeElement as HTMLElement | null)?.blur();
};

/**
 * The scripts call the row helpers by name in the page, so each brings `ROWS` along; `leave` uses
 * none of them and goes without.
 */
export const counterOf = (size: string, marks: CounterMarks): Counter => ({
  read: withKit(ROWS, inPage(read, size, marks)),
  lacksSize: withKit(ROWS, inPage(lacksSize, size, marks)),
  more: withKit(ROWS, inPage(press, size, marks, -1 as const)),
  less: withKit(ROWS, inPage(press, size, marks, 0 as const)),
  focus: withKit(ROWS, inPage(focus, size, marks)),
  leave: inPage(leave),
});
