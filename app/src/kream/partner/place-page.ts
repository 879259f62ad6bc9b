/** What is looked up and pressed on the partner centre's page for a new ask. Each function runs in the page. */
import { inPage, withKit } from '../../core/page-script.ts';
import { LAYERS, PLACING } from '../marks/partner-dialogs.ts';
import { COUNTER } from '../marks/partner-storage.ts';
import { type CounterMarks, ROWS } from '../storage/counter.ts';
import { KIT } from './list-page.ts';

type Marks = typeof PLACING;

/** One piece of that size and of no other. */
const choose = (size: string, counter: CounterMarks) => {
  // The three ways out without a press differ for the caller: 'none' means rows are visible but
  // not this size, '' that no row is visible yet, and 'closed' that the row's button is missing or
  // disabled.
  const row = rowOf(size, counter);
  const field = row?.querySelector<HTMLInputElement>(counter.quantity);
  if (!field) return rowsIn(counter).some(one => one.checkVisibility()) ? 'none' : '';
  // An empty field counts as 0, since `Number('')` is 0.
  const number = Number(field.value.replace(/\D/g, ''));
  if (number === 1) return 'set';
  const button = buttonIn(row, number ? 0 : -1);
  if (!button || button.disabled) return 'closed';
  // The quantity isn't read again after the press. `choose` in place.ts calls this a second time
  // after a pause, and only a field that then reads 1 gives 'set'.
  button.click();
  return 'clicked';
};
const { rowOf, rowsIn, buttonIn } = ROWS;
export const chooseSize = (size: string) => withKit(ROWS, inPage(choose, size, COUNTER));

const { wordsOf, shown, buttonOf, layerOf } = KIT;
const next = (layers: string, marks: Marks) => {
  // The detached, empty element stands in when the dialog isn't open. No button can be found in
  // it, so a button with the same words elsewhere on the page isn't pressed.
  const button = buttonOf(marks.next, layerOf(layers, marks.modalTitle) ?? document.createElement('i'));
  button?.click();
  // True means that a button was found and clicked, not that the page reacted to it.
  return button !== undefined;
};
export const pressNext = withKit(KIT, inPage(next, LAYERS, PLACING));

// ---- the line -------------------------------------------------------------------------------------------

const fieldsOf = (words: string) =>
  shown('input').filter(one =>
    (one as HTMLInputElement).placeholder.replace(/\s+/g, '').includes(words),
  ) as HTMLInputElement[];
/** As much around the price as holds its mark too. */
const lineOf = (marks: Marks) => {
  // Climbs from the first price field to the nearest ancestor that contains the tick box. It ends
  // as null when there is no price field or no such ancestor.
  let around: HTMLElement | null = fieldsOf(marks.price)[0] ?? null;
  while (around && !around.querySelector(marks.tick)) around = around.parentElement;
  return around;
};
/**
 * The functions below call `fieldsOf` and `lineOf` besides those of `KIT`, so whatever is handed
 * to `withKit` for them has to hold both.
 */
const LINE = { ...KIT, fieldsOf, lineOf };

const focusPrice = (layers: string, marks: Marks) => {
  // While the size dialog is still open the price field isn't touched; '' tells the caller to keep
  // waiting.
  if (layerOf(layers, marks.modalTitle)) return '';
  const [field, ...others] = fieldsOf(marks.price);
  // With several price fields it can't be told which line is meant, so nothing is focused.
  if (others.length) return 'many';
  field?.focus();
  // Selects what is already there, so that the typed price replaces it instead of being added to
  // it.
  field?.select();
  // The price is typed into whatever has the focus, so 'ok' is given only when this field really
  // holds it.
  return field && document.activeElement === field ? 'ok' : '';
};
export const FOCUS_PRICE = withKit(LINE, inPage(focusPrice, LAYERS, PLACING));

const priceThere = (marks: Marks) => {
  const [field] = fieldsOf(marks.price);
  // Null means no field, while 0 is an empty one. Separators are dropped: `150,000` gives 150000.
  return field ? Number(field.value.replace(/\D/g, '')) : null;
};
export const PRICE = withKit(LINE, inPage(priceThere, PLACING));

const tick = (marks: Marks) => {
  const box = lineOf(marks)?.querySelector<HTMLInputElement>(marks.tick);
  if (box?.checked || box?.ariaChecked === 'true') return 'ok';
  // A press alone isn't success: '' is returned, and 'ok' comes only from a later call that finds
  // the box ticked.
  box?.click();
  return '';
};
export const TICK = withKit(LINE, inPage(tick, PLACING));

/** Gives the state it sees, and presses where that is not the wanted one. */
const convert = (isOn: boolean, marks: Marks) => {
  const toggle = lineOf(marks)?.querySelector<HTMLInputElement>(marks.toggle);
  if (!toggle) return '';
  // Read before the press, so the answer is the old state. With `isOn` true and the switch off,
  // this call presses and gives 'off'; the next one gives 'on' and presses nothing, provided the
  // switch has turned.
  const state = toggle.checked || toggle.ariaChecked === 'true';
  if (state !== isOn) toggle.click();
  return state ? 'on' : 'off';
};
export const convertLine = (isOn: boolean) => withKit(LINE, inPage(convert, isOn, PLACING));

const total = (layers: string, { total }: Marks) => {
  // Text inside dialogs is left out, so a number shown there isn't taken for the page's total.
  const texts = shown('p,div,span,strong,b,h2,h3').filter(one => !one.closest(layers));
  // Takes the first text whose pattern captures something. A captured '0' is a non-empty string,
  // so a total of zero is still found and differs from null.
  const found = texts.map(one => new RegExp(total).exec(wordsOf(one))?.[1]).find(Boolean);
  return found === undefined ? null : Number(found);
};
export const TOTAL = withKit(KIT, inPage(total, LAYERS, PLACING));

// ---- the last steps -------------------------------------------------------------------------------------

const go = ({ go }: Marks) => {
  const button = buttonOf(go);
  button?.click();
  return button !== undefined;
};
export const pressGo = withKit(KIT, inPage(go, PLACING));

/**
 * Looks for the button the same way as `confirm` but doesn't press it, so waiting for the question
 * can't answer it.
 */
const canConfirm = (layers: string, { question, yes }: Marks) =>
  buttonOf(yes, layerOf(layers, question) ?? document.createElement('i')) !== undefined;
export const IS_ASKED = withKit(KIT, inPage(canConfirm, LAYERS, PLACING));
const confirm = (layers: string, { question, yes }: Marks) => {
  const button = buttonOf(yes, layerOf(layers, question) ?? document.createElement('i'));
  button?.click();
  return button !== undefined;
};
export const pressYes = withKit(KIT, inPage(confirm, LAYERS, PLACING));

export interface Result {
  isDone: boolean;
  text: string;
}
const result = (layers: string, { question, result, done, failed }: Marks): Result | null => {
  // The question's dialog may match the result pattern too, so boxes with the question's words are
  // passed over. Of the rest the last one counts.
  const box = shown(layers).findLast(
    one => new RegExp(result).test(wordsOf(one)) && !new RegExp(question).test(wordsOf(one)),
  );
  if (!box) return null;
  const words = wordsOf(box);
  const success = new RegExp(done).exec(words);
  // Where the pattern captures no count, success is read as one ask. A captured '2' is not done,
  // because only one was to be placed.
  const isOne = success !== null && (success[1] ?? '1') === '1';
  const text = (box.querySelector<HTMLElement>('p') ?? box).innerText.replace(/\s+/g, ' ').trim();
  return { isDone: isOne && !new RegExp(failed).test(words), text: text.slice(0, 160) };
};
export const RESULT = withKit(KIT, inPage(result, LAYERS, PLACING));

const leave = (layers: string, { result, yes }: Marks) => {
  const button = buttonOf(yes, layerOf(layers, result) ?? document.createElement('i'));
  button?.click();
  return button !== undefined;
};
export const leaveResult = withKit(KIT, inPage(leave, LAYERS, PLACING));
