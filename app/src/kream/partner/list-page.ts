/** What is looked up and pressed in the partner centre's list of asks. Each function runs in the page. */
import { inPage, withKit } from '../../core/page-script.ts';
import { CANCEL, CONVERSION, EDIT, LAYERS, REMOVAL, ROW, SAID, YES } from '../marks/partner-dialogs.ts';

// ---- what all of them need ------------------------------------------------------------------------------

const wordsOf = (one: HTMLElement | undefined) => one?.innerText.replace(/\s+/g, '') ?? '';
/**
 * Keeps the order of the document. `layerOf` relies on it for the topmost layer, `inRow` for
 * matching buttons to numbers.
 */
const shown = (selector: string, within: ParentNode = document) =>
  [...within.querySelectorAll<HTMLElement>(selector)].filter(one => one.checkVisibility());
/** Only one that can be pressed. */
const buttonOf = (pattern: string, within?: ParentNode) =>
  shown('button,[role=button]', within).find(
    one =>
      new RegExp(pattern).test(wordsOf(one)) &&
      !(one as HTMLButtonElement).disabled &&
      one.ariaDisabled !== 'true',
  );
/** The last one is on top. */
const layerOf = (layers: string, title: string) =>
  shown(layers).findLast(one => new RegExp(title).test(wordsOf(one)));
/**
 * Functions that run in the page can't reach this module, so each helper they call has to be
 * handed over, here or beside `KIT` as with `numbersIn`.
 */
export const KIT = { wordsOf, shown, buttonOf, layerOf };

// ---- rows -----------------------------------------------------------------------------------------------

const LEAVES = 'a,span,p,div,td';
/**
 * Only innermost elements count, or a number in a span within a cell would be found twice. The
 * whole text has to be the number.
 */
const numbersIn = (number: string, leaves: string) =>
  shown(leaves).filter(
    one => !one.querySelector(leaves) && new RegExp(`^${number}$`).test(one.innerText.trim()),
  );

const isListed = (oid: string, number: string, leaves: string) =>
  numbersIn(number, leaves).some(one => one.innerText.trim() === oid);
export const listed = (oid: string) =>
  withKit({ ...KIT, numbersIn }, inPage(isListed, oid, ROW.number, LEAVES));

/**
 * The button of the row in which the number stands: the only one of its kind around that number alone. Where rows can't
 * be told apart like that, the one at the same place in the order, if there are as many buttons as numbers.
 */
const inRow = (oid: string, label: string, number: string, leaves: string) => {
  const numbers = numbersIn(number, leaves);
  const own = numbers.find(one => one.innerText.trim() === oid);
  // Without the number nothing is pressed.
  if (!own) return 'norow';
  const buttons = shown('button,[role=button],a').filter(one => new RegExp(label).test(wordsOf(one)));
  const press = (button: HTMLElement) => {
    button.click();
    return 'ok';
  };
  let around = own.parentElement;
  // Climbs from the number through at most 14 parents. A cell with the number and no button leads
  // on to its row; one button beside that one number is pressed.
  for (let step = 0; around && step < 14; step++, around = around.parentElement) {
    const row = around;
    const inside = buttons.filter(one => row.contains(one));
    // A set, since a row may show its own number more than once and that must not look like two
    // rows.
    const named = new Set(row.innerText.match(new RegExp(number, 'g')));
    // Has to come before the press: a single button in a box with two numbers could belong to
    // either ask.
    if (inside.length > 1 || named.size > 1) break;
    if (inside.length === 1) return press(inside[0]!);
  }
  const order = [...new Set(numbers.map(one => one.innerText.trim()))];
  // With five numbers and five buttons, the third number gets the third button. With only four
  // buttons the places no longer match, and nothing is pressed.
  return order.length === buttons.length ? press(buttons[order.indexOf(oid)]!) : 'nobtn';
};
/**
 * The label is matched against words without white space, so its pattern can't count on any.
 */
const pressInRow = (label: string) => (oid: string) =>
  withKit({ ...KIT, numbersIn }, inPage(inRow, oid, label, ROW.number, LEAVES));
export const openEdit = pressInRow(ROW.edit);
export const openRemoval = pressInRow(ROW.remove);
export const openConversion = pressInRow(ROW.conversion);

// ---- what lies over the list ----------------------------------------------------------------------------

/** A form is no message. */
const said = (selector: string) =>
  shown(selector)
    .filter(one => !one.querySelector('input'))
    .map(one =>
      one.innerText
        .replace(/\S+@\S+/g, '@')
        .replace(/\s+/g, ' ')
        .trim()
        .slice(0, 160),
    )
    .filter(Boolean)
    .slice(0, 6);
/**
 * At most six messages of 160 characters each, with mail addresses cut down to `@`.
 */
export const POPUPS = withKit(KIT, inPage(said, SAID));

/** For whoever has to find out why something wasn't as expected. */
const outline = (layers: string) => {
  const brief = (text: string, most: number) =>
    text
      .replace(/\S+@\S+/g, '@')
      .replace(/\s+/g, ' ')
      .slice(0, most);
  // Password fields are left out, as the values of the others are part of the outline.
  const inputs = shown('input:not([type=password]),[role=switch],[role=checkbox],[role=radio]');
  const fields = (inputs as HTMLInputElement[]).slice(0, 30).map(one => {
    const name = one.placeholder || one.name || one.role || one.type;
    const isOn = one.checked || one.ariaChecked === 'true';
    // A plus marks a field inside a layer. One that is ticked shows `true`, any other the first 20
    // characters of its value.
    return `${one.closest(layers) ? '+' : ''}${name}=${isOn || brief(one.value ?? '', 20)}`;
  });
  return { path: location.pathname, layers: shown(layers).map(one => brief(one.innerText, 200)), fields };
};
export const OUTLINE = withKit(KIT, inPage(outline, LAYERS));

const press = (layers: string, title: string, button: string) => {
  // The empty element matters: with `undefined`, `shown` would fall back to the whole document,
  // and a button of the same name outside the dialog could be pressed.
  const found = buttonOf(button, layerOf(layers, title) ?? document.createElement('i'));
  found?.click();
  return found !== undefined;
};
const pressIn = (title: string, button: string) => withKit(KIT, inPage(press, LAYERS, title, button));
const isOpen = (layers: string, title: string) => layerOf(layers, title) !== undefined;

// ---- the price ------------------------------------------------------------------------------------------

const focusPrice = (oid: string, layers: string, marks: typeof EDIT) => {
  const layer = layerOf(layers, marks.title);
  // The window must name this ask. One that is still open for another gives false, and nothing is
  // focused.
  const field = wordsOf(layer).includes(oid) && layer?.querySelector<HTMLInputElement>(marks.price);
  if (!field) return false;
  field.focus();
  field.select();
  return document.activeElement === field;
};
export const editing = (oid: string) => withKit(KIT, inPage(focusPrice, oid, LAYERS, EDIT));

const priceIn = (layers: string, marks: typeof EDIT) => {
  const field = layerOf(layers, marks.title)?.querySelector<HTMLInputElement>(marks.price);
  // Keeps the digits alone: `129,000` gives 129000. An empty field gives 0, and null means that
  // there is no field.
  return field ? Number(field.value.replace(/\D/g, '')) : null;
};
export const PRICE = withKit(KIT, inPage(priceIn, LAYERS, EDIT));

/** Only while the window is still about this ask and this price. */
const save = (oid: string, price: number, layers: string, marks: typeof EDIT) => {
  const layer = layerOf(layers, marks.title);
  const button = layer && buttonOf(marks.save, layer);
  // All of it is checked in the same run as the click, so the page's own scripts can't change the
  // form in between.
  if (!button || !wordsOf(layer).includes(oid) || priceIn(layers, marks) !== price) return false;
  button.click();
  return true;
};
export const saveEdit = (oid: string, price: number) =>
  withKit({ ...KIT, priceIn }, inPage(save, oid, price, LAYERS, EDIT));
/**
 * The empty element keeps the search from spreading to the whole document when the window is gone.
 */
const canSave = (layers: string, marks: typeof EDIT) =>
  buttonOf(marks.save, layerOf(layers, marks.title) ?? document.createElement('i')) !== undefined;
export const CAN_SAVE = withKit(KIT, inPage(canSave, LAYERS, EDIT));
/**
 * The reverse of `isOpen`, because `waitFor` needs something that becomes true.
 */
const isClosed = (layers: string, title: string) => layerOf(layers, title) === undefined;
export const EDIT_CLOSED = withKit(KIT, inPage(isClosed, LAYERS, EDIT.title));

// ---- removal --------------------------------------------------------------------------------------------

/** Empty while nothing has come, or only a layer without words. */
const question = (layers: string, title: string, yes: string) => {
  const layer = layerOf(layers, title);
  // The title alone isn't enough: until its button can be pressed, the question counts as not yet
  // come.
  if (layer && buttonOf(yes, layer)) return 'ready';
  // `other` needs a layer with words and none with the right title. It tells `remove` that
  // something else is in the way.
  return !layer && shown(layers).some(one => wordsOf(one)) ? 'other' : '';
};
export const REMOVAL_ASKED = withKit(KIT, inPage(question, LAYERS, REMOVAL.title, YES));
export const confirmRemoval = pressIn(REMOVAL.title, YES);
export const cancelRemoval = pressIn(REMOVAL.title, CANCEL);

// ---- conversion -----------------------------------------------------------------------------------------

const choose = (isOn: boolean, layers: string, marks: typeof CONVERSION) => {
  const layer = layerOf(layers, marks.title);
  // A choice is known by the words of its label or, where it has none, of its parent.
  const label = (one: HTMLElement) => wordsOf(one.closest('label') ?? (one.parentElement as HTMLElement));
  const choices = layer ? [...layer.querySelectorAll<HTMLInputElement>(marks.choice)] : [];
  const wanted = choices.find(one => new RegExp(isOn ? marks.on : marks.off).test(label(one)));
  if (!wanted) return '';
  // Looked at before the click, since clicking a checkbox that is already on would turn it off.
  if (wanted.checked || wanted.ariaChecked === 'true') return 'set';
  wanted.click();
  // Says only that it clicked. Whether the choice took is seen by calling this again, which then
  // gives `set`.
  return 'clicked';
};
export const chooseConversion = (isOn: boolean) => withKit(KIT, inPage(choose, isOn, LAYERS, CONVERSION));
export const confirmConversion = pressIn(CONVERSION.title, YES);
export const cancelConversion = pressIn(CONVERSION.title, CANCEL);
/**
 * Lets the caller cancel only a dialog that is really still there.
 */
export const CONVERSION_OPEN = withKit(KIT, inPage(isOpen, LAYERS, CONVERSION.title));
