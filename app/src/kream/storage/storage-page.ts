/** What is looked up and pressed on KREAM's own storage page. Each function runs in the page. */
import { inPage, withKit } from '../../core/page-script.ts';
import { LOGIN } from '../marks/every-page.ts';
import { ABOUT, COUNTER, DEPOSIT, FORM, LABEL, pathOf } from '../marks/storage-page.ts';
import { type CounterMarks, ROWS, rowsIn, sizesIn } from './counter.ts';

/** In the page: the first amount of that form. */
export const amountIn = (text: string, amount: string) => {
  const found = new RegExp(amount).exec(text)?.[1];
  return found ? Number(found.replace(/\D/g, '')) : null;
};
const KIT = { ...ROWS, amountIn };

export type About =
  | { login: true }
  /** Why it can't be stored, in the page's words. */
  | { none: string }
  | { sizes: string[]; deposit: number | null; name: string; style: string; thumb: string };

const about = (login: string, path: string, marks: typeof ABOUT, counter: CounterMarks): About | null => {
  if (location.pathname.startsWith(login)) return { login: true };
  if (location.pathname !== path || document.readyState === 'loading') return null;
  const text = document.body.innerText;
  const sizes = sizesIn(counter);
  if (!sizes.length) {
    const none = text.split('\n').find(line => new RegExp(marks.refused).test(line));
    return none ? { none: none.trim().slice(0, 120) } : null;
  }
  const wordsOf = (selector: string) =>
    document.querySelector<HTMLElement>(selector)?.innerText.trim().slice(0, 200) ?? '';
  return {
    sizes,
    deposit: amountIn(text, marks.deposit),
    name: wordsOf(marks.name),
    style: wordsOf(marks.model),
    thumb: '',
  };
};
export const aboutStorage = (product: string) =>
  withKit(KIT, inPage(about, LOGIN, pathOf(product), ABOUT, COUNTER));

const ready = (login: string, path: string, counter: CounterMarks) => {
  if (location.pathname.startsWith(login)) return 'login';
  const isWhole = location.pathname === path && document.readyState !== 'loading';
  return isWhole && rowsIn(counter).length ? 'ready' : '';
};
export const isReady = (product: string) => withKit(ROWS, inPage(ready, LOGIN, pathOf(product), COUNTER));

const next = ({ next, off }: typeof FORM, press: boolean) => {
  const button = [...document.querySelectorAll<HTMLElement>(next)].find(one => one.checkVisibility());
  if (!button || new RegExp(off).test(button.className)) return false;
  if (press) button.click();
  return true;
};
export const canGoOn = inPage(next, FORM, false);
export const goOn = inPage(next, FORM, true);

const sum = ({ total }: typeof FORM, { amount }: typeof DEPOSIT) =>
  amountIn(document.querySelector<HTMLElement>(total)?.innerText ?? '', amount);
export const depositSum = withKit({ amountIn }, inPage(sum, FORM, DEPOSIT));

const answerLabel = async ({ sheet, about, box, yes }: typeof LABEL) => {
  const question = [...document.querySelectorAll<HTMLElement>(sheet)].find(
    one => one.checkVisibility() && new RegExp(about).test(one.innerText),
  );
  const button = [...(question?.querySelectorAll<HTMLButtonElement>(yes) ?? [])].at(-1);
  if (!question || !button) return false;
  // A second press would take the tick away again.
  if (button.disabled) for (const label of question.querySelectorAll<HTMLElement>(box)) label.click();
  await new Promise(done => setTimeout(done, 60));
  if (!button.disabled) button.click();
  return true;
};
export const confirmLabel = inPage(answerLabel, LABEL);

export interface Payment {
  amount: number | null;
  off: boolean;
}
const payButton = ({ button }: typeof DEPOSIT) =>
  [...document.querySelectorAll<HTMLButtonElement>(button)].find(one => one.checkVisibility());
const payment = (marks: typeof DEPOSIT): Payment | null => {
  const button = payButton(marks);
  if (!button) return null;
  return {
    amount: amountIn(button.innerText, marks.amount),
    off: button.disabled || !button.classList.contains(marks.usable),
  };
};
const pressPayment = (marks: typeof DEPOSIT) => {
  const button = payButton(marks);
  button?.click();
  return button !== undefined;
};
const PAY = { amountIn, payButton };
export const paymentOn = withKit(PAY, inPage(payment, DEPOSIT));
export const pressPay = withKit(PAY, inPage(pressPayment, DEPOSIT));

/** `paid`: the last button of the sheet was pressed. */
const sheet = async ({ box, last, usable }: typeof DEPOSIT) => {
  const button = [...document.querySelectorAll<HTMLButtonElement>(last)].find(one => one.checkVisibility());
  if (!button) return 'none';
  const isOff = () => button.disabled || !button.classList.contains(usable);
  if (isOff()) {
    const labels = [...document.querySelectorAll<HTMLElement>(box)].filter(one => one.checkVisibility());
    const open = labels.filter(label => !label.querySelector('input')?.checked);
    for (const label of open) label.click();
    await new Promise(done => setTimeout(done, 60));
  }
  if (isOff()) return 'open';
  button.click();
  return 'paid';
};
export const passSheet = inPage(sheet, DEPOSIT);

/** Where the page stands, without anything of the user's. */
const where = () => ({
  path: location.pathname,
  buttons: [...document.querySelectorAll<HTMLButtonElement>('button, a.btn')]
    .filter(one => one.checkVisibility())
    .map(one => `${one.innerText.trim().slice(0, 20)}${one.disabled ? '(off)' : ''}`)
    .slice(-10),
});
export const WHERE = inPage(where);
