/** What is looked up and pressed on KREAM's page of stored goods. Each function runs in the page and stands alone. */
import { inPage } from '../../core/page-script.ts';
import { DIALOG_YES } from '../marks/every-page.ts';
import { LINE, ORDER, TOAST } from '../marks/stored-goods.ts';

/** The piece that a press was made for. */
const MARK = 'data-jw-row';

/** Scrolled to its end the page brings more. */
const scrollOn = () => {
  const end = document.documentElement.scrollHeight;
  scrollTo(0, end - innerHeight * 2);
  scrollTo(0, end);
  return true;
};
export const showMore = inPage(scrollOn);

const countOrders = (anyOrder: string) =>
  new Set(document.body.innerText.match(new RegExp(anyOrder, 'g'))).size;
/** How many pieces the list has brought so far. */
export const countPieces = inPage(countOrders, ORDER);

/** The innermost part of the page that is about this piece alone and has one thing to press. */
const pressIts = (order: string, { action, price }: typeof LINE, anyOrder: string, mark: string) => {
  for (const old of document.querySelectorAll(`[${mark}]`)) old.removeAttribute(mark);
  const actions = (part: Element) =>
    [...part.querySelectorAll<HTMLElement>('a, button')].filter(({ innerText }) =>
      new RegExp(action).test(innerText.trim()),
    );
  const blocks = [...document.querySelectorAll<HTMLElement>('div')].filter(
    block =>
      block.textContent!.includes(order) &&
      actions(block).length + block.querySelectorAll(price).length === 1,
  );
  const block = blocks.findLast(one => !blocks.some(other => other !== one && one.contains(other)));
  if (!block) {
    const end = document.documentElement.scrollHeight;
    scrollTo(0, end - innerHeight * 2);
    scrollTo(0, end);
    return '';
  }
  const orders = block.innerText.match(new RegExp(anyOrder, 'g')) ?? [];
  if (orders.some(other => other !== order)) return 'many';
  block.setAttribute(mark, '1');
  if (block.querySelector(price)) return 'input';
  actions(block)[0]!.click();
  return 'clicked';
};
export const openPrice = (order: string) => inPage(pressIts, order, LINE, ORDER, MARK);

const focusPriceIn = (field: string) => {
  const input = document.querySelector<HTMLInputElement>(field);
  if (!input || input.disabled) return false;
  input.focus();
  input.select();
  return document.activeElement === input;
};
const FIELD = `[${MARK}] ${LINE.price}`;
export const focusPrice = inPage(focusPriceIn, FIELD);

const digitsOf = (field: string) =>
  document.querySelector<HTMLInputElement>(field)?.value.replace(/\D/g, '') ?? '';
export const priceThere = inPage(digitsOf, FIELD);

const pressNamed = (name: string, within: string) => {
  const places = within ? [...document.querySelectorAll<HTMLElement>(within)] : [document.body];
  const buttons = places.flatMap(place => [
    ...place.querySelectorAll<HTMLButtonElement>('a, button, [role=button]'),
  ]);
  const wanted = buttons.find(one => one.checkVisibility() && new RegExp(name).test(one.innerText.trim()));
  if (!wanted || wanted.disabled || /\bdisabled\b/.test(wanted.className)) return false;
  wanted.click();
  return true;
};
const canPress = (name: string) =>
  [...document.querySelectorAll<HTMLButtonElement>('a, button')].some(
    one => one.checkVisibility() && !one.disabled && new RegExp(name).test(one.innerText.trim()),
  );
export const canFinish = inPage(canPress, LINE.done);
export const pressDone = inPage(pressNamed, LINE.done, '');

/** Opens what there is to know of the piece; `other` when something else is open. */
const openIts = (order: string, { action, detail, drawer }: typeof LINE) => {
  const shown = [...document.querySelectorAll<HTMLElement>(drawer)].find(one => one.checkVisibility());
  if (shown) return shown.innerText.includes(order) ? 'open' : 'other';
  const blocks = [...document.querySelectorAll<HTMLElement>('div')].filter(block => {
    const presses = [...block.querySelectorAll<HTMLElement>('a, button')].filter(({ innerText }) =>
      new RegExp(action).test(innerText.trim()),
    );
    return block.textContent!.includes(order) && presses.length === 1;
  });
  const block = blocks.findLast(one => !blocks.some(other => other !== one && one.contains(other)));
  if (block) (block.querySelector<HTMLElement>(detail) ?? block).click();
  else {
    const end = document.documentElement.scrollHeight;
    scrollTo(0, end - innerHeight * 2);
    scrollTo(0, end);
  }
  return '';
};
export const openDetail = (order: string) => inPage(openIts, order, LINE);

export const pressRemove = inPage(pressNamed, LINE.remove, LINE.drawer);

const isShown = (selector: string) =>
  document.querySelector<HTMLElement>(selector)?.checkVisibility() === true;
export const isAsked = inPage(isShown, DIALOG_YES);
const sayYes = (yes: string) => {
  const button = [...document.querySelectorAll<HTMLElement>(yes)].find(one => one.checkVisibility());
  button?.click();
  return button !== undefined;
};
export const confirmRemoval = inPage(sayYes, DIALOG_YES);

const toastText = (toast: string) =>
  document.querySelector<HTMLElement>(toast)?.innerText.trim().slice(0, 80) ?? '';
export const toast = inPage(toastText, TOAST);
const toastSays = (toast: string, words: string) =>
  new RegExp(words).test(document.querySelector<HTMLElement>(toast)?.innerText ?? '');
export const hasSaid = (words: string) => inPage(toastSays, TOAST, words);
