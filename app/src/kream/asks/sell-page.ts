/** What is looked up and pressed on KREAM's selling page. Each function runs in the page. */
import { amongScripts, inPage, withKit } from '../../core/page-script.ts';
import { firstAt, valueAt } from '../../core/value-at.ts';
import { APP, LOGIN } from '../marks/every-page.ts';
import { FORM, LAST, LAST_OF_SALE, SALE, STORE } from '../marks/sell-page.ts';

type Form = typeof FORM;
type Last = typeof LAST;

/** A link that looks like a button can only look disabled. */
const isOff = (button: HTMLButtonElement) => button.disabled || /\bdisabled\b/.test(button.className);

/** Those that send it all, and can't be taken back. */
const lastButtons = ({ button, instant }: Last, within: ParentNode[]) =>
  within
    .flatMap(part => [...part.querySelectorAll<HTMLButtonElement>('button, a.btn')])
    .filter(
      one => one.checkVisibility() && one.innerText.includes(button) && !one.innerText.includes(instant),
    );

const KIT = { valueAt, firstAt, isOff, lastButtons };

// ---- the form -------------------------------------------------------------------------------------------

const ready = (product: string, size: string, login: string, { request, tab, bidTab }: Form) => {
  if (location.pathname.startsWith(login)) return 'login';
  const query = new URLSearchParams(location.search);
  if (location.pathname !== `/sell/${product}` || query.get('size') !== size || query.has(request)) return '';
  const tabs = [...document.querySelectorAll<HTMLElement>(tab)];
  return tabs.some(({ innerText }) => new RegExp(bidTab).test(innerText.trim())) ? 'ready' : '';
};
export const sellReady = (product: string, size: string) => inPage(ready, product, size, LOGIN, FORM);

/** A click on a page that is not awake yet is lost: whoever asks again presses again. */
const openTab = (tab: string, name: string) => {
  const tabs = [...document.querySelectorAll<HTMLElement>(tab)];
  const wanted = tabs.find(({ innerText }) => new RegExp(name).test(innerText.trim()));
  if (wanted?.ariaSelected === 'true') return true;
  (wanted?.querySelector('a') ?? wanted)?.click();
  return false;
};
export const openBidTab = inPage(openTab, FORM.tab, FORM.bidTab);
export const openSaleTab = inPage(openTab, FORM.tab, SALE.tab);

/** Presses the number of days; whether it holds then, or that there is no such number. */
const choose = async (count: number, { days, day, isOn }: Form, ms: number) => {
  const buttons = [...document.querySelectorAll<HTMLElement>(days)];
  const wanted = buttons.find(({ innerText }) => innerText.trim() === `${count}${day}`);
  if (!wanted) return 'none';
  wanted.click();
  for (const end = performance.now() + ms; performance.now() < end; ) {
    if (wanted.className.includes(isOn)) return 'on';
    await new Promise(done => setTimeout(done, 30));
  }
  return 'off';
};
export const chooseDays = (days: number, ms: number) => inPage(choose, days, FORM, ms);

const holds = (count: number, { days, day, isOn }: Form) =>
  [...document.querySelectorAll<HTMLElement>(days)].some(
    ({ innerText, className }) => innerText.trim() === `${count}${day}` && className.includes(isOn),
  );
export const areDays = (days: number) => inPage(holds, days, FORM);

/** What stands there already is selected, so that typing replaces it. */
const focusOn = (selector: string) => {
  const field = document.querySelector<HTMLInputElement>(selector);
  if (!field || field.disabled) return false;
  field.focus();
  field.select();
  return document.activeElement === field;
};
export const focusPrice = inPage(focusOn, FORM.price);

const leave = (selector: string) => {
  const field = document.querySelector<HTMLInputElement>(selector);
  if (!field) return '';
  const digits = field.value.replace(/\D/g, '');
  field.blur();
  field.dispatchEvent(new FocusEvent('focusout', { bubbles: true }));
  return digits;
};
export const leavePrice = inPage(leave, FORM.price);

const agrees = (
  line: { price: number; size: string; days: number },
  { root, state }: typeof APP,
  names: typeof STORE,
) => {
  const store = valueAt(document.querySelector(root), state);
  if (String(firstAt(store, names.size) ?? '') !== line.size) return '';
  if (valueAt(store, names.instant) === true) return 'instant';
  if (Number(firstAt(store, names.price)) !== line.price) return 'price';
  return line.days && Number(firstAt(store, names.days)) !== line.days ? 'days' : 'ok';
};
/** Whether the page means to offer just this; nothing while it still has another size in mind. */
export const confirms = (price: number, size: string, days: number) =>
  withKit(KIT, amongScripts(agrees, { price, size, days }, APP, STORE));

const goOn = (next: string) => {
  const buttons = [...document.querySelectorAll<HTMLButtonElement>('button, a.btn')];
  const wanted = buttons.find(
    button => button.checkVisibility() && new RegExp(next).test(button.innerText.trim()),
  );
  if (!wanted || isOff(wanted)) return false;
  wanted.click();
  return true;
};
export const pressNext = withKit(KIT, inPage(goOn, FORM.next));
export const pressNextOfSale = withKit(KIT, inPage(goOn, SALE.next));

// ---- the last look --------------------------------------------------------------------------------------

const lastReady = (last: Last, { root, state }: typeof APP, isInstant: string) => {
  if (valueAt(document.querySelector(root), `${state}.${isInstant}`) === true) return 'instant';
  return lastButtons(last, [document]).length ? 'ready' : '';
};
export const isLastLook = withKit(KIT, amongScripts(lastReady, LAST, APP, STORE.instant));

/** Ticks what has to be agreed to, then presses. The page needs a moment to let itself be pressed. */
const submit = async (marks: Last) => {
  const boxes = [...document.querySelectorAll<HTMLInputElement>('input[type=checkbox]')];
  for (const box of boxes) {
    const label = box.closest('label') ?? document.querySelector<HTMLElement>(`label[for="${box.id}"]`);
    const shown = [label, box].find(element => element?.checkVisibility());
    if (shown && !box.checked) shown.click();
  }
  await new Promise(done => setTimeout(done, 60));
  const last = lastButtons(marks, [document]).findLast(button => !isOff(button));
  last?.click();
  return last !== undefined;
};
export const pressLast = withKit(KIT, inPage(submit, LAST));

const asks = (marks: Last, isSheetDone: boolean) => {
  const shown = (selector: string) =>
    [...document.querySelectorAll<HTMLElement>(selector)].filter(one => one.checkVisibility());
  if (shown(marks.dialog).some(({ innerText }) => new RegExp(marks.again).test(innerText))) return 'again';
  return !isSheetDone && lastButtons(marks, shown(marks.sheet)).length ? 'sheet' : '';
};
/** What the page wants to know before it sends the ask: whether the same shall be offered twice, or its rules. */
export const question = (isSheetDone: boolean) => withKit(KIT, inPage(asks, LAST, isSheetDone));

const sayAgain = ({ dialog, againYes }: Last) => {
  const buttons = [...document.querySelectorAll<HTMLElement>(dialog)].flatMap(one => [
    ...one.querySelectorAll<HTMLElement>('button, a'),
  ]);
  const yes = buttons.find(one => one.checkVisibility() && new RegExp(againYes).test(one.innerText.trim()));
  yes?.click();
  return yes !== undefined;
};
export const confirmAgain = inPage(sayAgain, LAST);

/** Ticks every box of the sheet and presses its button, once the page lets itself be pressed. */
const agree = async (marks: Last) => {
  const shown = [...document.querySelectorAll<HTMLElement>(marks.sheet)].filter(one => one.checkVisibility());
  const [wanted] = lastButtons(marks, shown);
  if (!wanted) return 'none';
  const within = shown.find(one => one.contains(wanted))!;
  const boxes = [...within.querySelectorAll<HTMLInputElement>('input[type=checkbox]')];
  for (const box of boxes) {
    const label = box.closest('label') ?? within.querySelector<HTMLElement>(`label[for="${box.id}"]`);
    if (!box.checked) (label ?? box).click();
  }
  for (let look = 0; look < 10; look++) {
    await new Promise(done => setTimeout(done, 50));
    if (!boxes.every(({ checked }) => checked)) continue;
    if (isOff(wanted)) continue;
    wanted.click();
    return 'clicked';
  }
  return boxes.every(({ checked }) => checked) ? 'none' : 'unticked';
};
export const agreeToSheet = withKit(KIT, inPage(agree, LAST));

const saysDone = ({ done }: Last) => new RegExp(done).test(document.body.innerText);
export const isDone = inPage(saysDone, LAST);

/** For the log: where the page stands, without anything of the user's. */
const where = () => ({
  path: location.pathname,
  query: [...new URLSearchParams(location.search).keys()].join(),
  buttons: [...document.querySelectorAll<HTMLButtonElement>('button, a.btn')]
    .filter(one => one.checkVisibility())
    .map(one => `${one.innerText.trim().slice(0, 20)}${one.disabled ? '(off)' : ''}`)
    .slice(-8),
});
export const whereItStands = inPage(where);

/** For the log: what has to be answered on a sheet that lies over the page. */
const shape = (sheet: string) =>
  [...document.querySelectorAll<HTMLElement>(sheet)]
    .filter(one => one.checkVisibility())
    .map(one => ({
      kind: one.className.slice(0, 60),
      boxes: [...one.querySelectorAll<HTMLInputElement>('input[type=checkbox]')].map(
        ({ checked }) => checked,
      ),
      buttons: [...one.querySelectorAll<HTMLElement>('button, a.btn')].map(({ innerText }) =>
        innerText.trim().slice(0, 20),
      ),
    }));
export const sheetShape = inPage(shape, LAST.sheet);

// ---- selling at once ------------------------------------------------------------------------------------

const sells = (size: string, price: number, { root, state }: typeof APP, names: typeof STORE) => {
  const store = valueAt(document.querySelector(root), state);
  if (String(firstAt(store, names.size) ?? '') !== size || valueAt(store, names.instant) !== true) return;
  const seen = Number(String(firstAt(store, names.price) ?? '').replace(/\D/g, ''));
  return { price: seen && seen !== price ? seen : price };
};
/** Whether the page would sell just this at once, and for how much; a page that names no amount says so at its last look. */
export const sellsAtOnce = (size: string, price: number) =>
  withKit(KIT, amongScripts(sells, size, price, APP, STORE));

const lastOfSale = (last: Last, request: string, { root, state }: typeof APP, isInstant: string) => {
  if (!new URLSearchParams(location.search).has(request)) return '';
  if (valueAt(document.querySelector(root), `${state}.${isInstant}`) === false) return 'bid';
  return lastButtons(last, [document]).length ? 'ready' : '';
};
export const isLastLookOfSale = withKit(
  KIT,
  amongScripts(lastOfSale, LAST_OF_SALE, FORM.request, APP, STORE.instant),
);

/** Not as the end of a larger amount. */
const names = (amount: string) => new RegExp(`(^|[^\\d,])${amount}\\s*원`, 'm').test(document.body.innerText);
export const showsAmount = (price: number) => inPage(names, price.toLocaleString('ko-KR'));

export const pressSale = withKit(KIT, inPage(submit, LAST_OF_SALE));
export const questionOfSale = (isSheetDone: boolean) => withKit(KIT, inPage(asks, LAST_OF_SALE, isSheetDone));
export const agreeToSale = withKit(KIT, inPage(agree, LAST_OF_SALE));
export const isSold = inPage(saysDone, LAST_OF_SALE);
