/** What is looked up and pressed on the storage pages of KREAM's partner centre. Each function runs in the page. */
import type { StorageCard } from '../../../contract/page.ts';
import { inPage, withKit } from '../../core/page-script.ts';
import { PARTNER_LOGIN } from '../marks/every-page.ts';
import { ABOUT, aboutOf, COUNTER, FOUND, formOf, STEPS } from '../marks/partner-storage.ts';
import { type CounterMarks, ROWS, rowsIn, sizesIn } from './counter.ts';
import { type About, amountIn } from './storage-page.ts';

/** The picture of a card or page, wherever it keeps its address. */
const pictureIn = (element: ParentNode) => {
  const image = element.querySelector('img');
  // The first address that isn't empty wins: what the browser has chosen, the plain source, the
  // one kept for late loading, then the first entry of the set. Only without any of these is a
  // painted background used.
  const named = image?.currentSrc || image?.src || image?.dataset.src || image?.srcset.split(/[\s,]/)[0];
  const painted = element.querySelector<HTMLElement>('[style*="url("]')?.style.cssText;
  const address = named || /url\(["']?([^"')]+)/.exec(painted ?? '')?.[1] || '';
  const whole = address && URL.parse(address, location.href)?.href;
  // A relative address has been made whole by now. Anything not on https, such as a picture held
  // inside the page as data, gives an empty string.
  return whole?.startsWith('https:') ? whole.slice(0, 500) : '';
};

/**
 * A list may be empty, which means the search found nothing. Null means the page has not answered
 * yet, so the caller goes on waiting.
 */
type Found = { login: true } | { items: StorageCard[] };
const cards = (login: string, marks: typeof FOUND): Found | null => {
  if (location.pathname.startsWith(login)) return { login: true };
  const found = new Map<string, StorageCard>();
  for (const link of document.querySelectorAll<HTMLAnchorElement>(marks.link)) {
    const pid = /\/products\/(\d{1,12})/.exec(link.pathname)?.[1];
    const card = link.closest<HTMLElement>(marks.card) ?? link;
    // A card may hold several links to its product; the first one fills the entry, and the page's
    // order is kept.
    if (!pid || found.has(pid)) continue;
    const style = card.querySelector<HTMLElement>(marks.model)?.innerText.trim() ?? '';
    const lines = card.innerText.split('\n').map(line => line.trim());
    // The model number and the link's own text are taken out first, so neither can pass for a
    // name. Of what is left, the first line with Korean letters is the name, and the first other
    // line with Latin letters the English one.
    const names = lines.filter(line => line && line !== style && line !== link.innerText.trim());
    const name = names.find(line => /[가-힣]/.test(line)) ?? '';
    const en = names.find(line => line !== name && /[A-Za-z]/.test(line)) ?? '';
    found.set(pid, { pid, name, en, style, thumb: pictureIn(card), trades: null, buyOnly: false });
  }
  const isNothing = new RegExp(marks.nothing).test(document.body.innerText);
  // An empty list is given only when the page says in words that there is nothing; no cards
  // without those words is null.
  return found.size || isNothing ? { items: [...found.values()] } : null;
};
export const FOUND_CARDS = withKit({ pictureIn }, inPage(cards, PARTNER_LOGIN, FOUND));

/**
 * Gives null as long as the page can't be judged, `login` when the centre has sent the window to
 * its login page, `none` with the centre's reason for a refusal, and otherwise the sizes.
 */
const about = (login: string, path: string, marks: typeof ABOUT, counter: CounterMarks): About | null => {
  if (location.pathname.startsWith(login)) return { login: true };
  // The path must be exactly that of the product asked for, so sizes of a page shown before can't
  // be taken for this one's.
  if (location.pathname !== path || document.readyState === 'loading') return null;
  const sizes = sizesIn(counter);
  // A refusal is looked for only where no size is shown. Its whole line, cut at 120 characters,
  // becomes the reason.
  if (!sizes.length) {
    const lines = document.body.innerText.split('\n');
    const none = lines.find(line => new RegExp(marks.refused).test(line));
    return none ? { none: none.trim().slice(0, 120) } : null;
  }
  const wordsOf = (selector: string) =>
    document.querySelector<HTMLElement>(selector)?.innerText.trim().slice(0, 200) ?? '';
  const main = document.querySelector('main') ?? document.body;
  return {
    sizes,
    deposit: null,
    name: wordsOf(marks.name),
    style: wordsOf(marks.model),
    thumb: pictureIn(main),
  };
};
/**
 * `sizesIn` itself calls `rowsIn` and `labelIn`, so the whole of `ROWS` has to go along, not only
 * the one function named in `about`.
 */
export const aboutPartner = (product: string) =>
  withKit({ ...ROWS, pictureIn }, inPage(about, PARTNER_LOGIN, aboutOf(product), ABOUT, COUNTER));

// ---- the steps ------------------------------------------------------------------------------------------

/** The last one is on top. */
const shownAt = (selector: string) =>
  [...document.querySelectorAll<HTMLElement>(selector)].findLast(one => one.checkVisibility());
/** Only one that can be pressed. */
const buttonOf = (words: string, within: ParentNode | undefined) =>
  [...(within?.querySelectorAll<HTMLButtonElement>('button') ?? [])].find(
    one =>
      one.checkVisibility() &&
      !one.disabled &&
      one.ariaDisabled !== 'true' &&
      one.innerText.replace(/\s+/g, '') === words,
  );
/**
 * Shared by the scripts of all steps. A helper that one of them newly calls has to be added here,
 * or its name is unknown in the page.
 */
const KIT = { ...ROWS, amountIn, shownAt, buttonOf };

/**
 * Looks for the login first, since a login page never has the form's path. The empty string means
 * not open yet; one visible row is enough for `ready`.
 */
const ready = (login: string, path: string, counter: CounterMarks) => {
  if (location.pathname.startsWith(login)) return 'login';
  const rows = location.pathname === path ? rowsIn(counter) : [];
  return rows.some(row => row.checkVisibility()) ? 'ready' : '';
};
export const isOpen = (product: string) =>
  withKit(KIT, inPage(ready, PARTNER_LOGIN, formOf(product), COUNTER));

/** The page's own count of all pieces; null where it shows none. */
const total = ({ modal, count }: typeof STEPS) => amountIn(shownAt(modal)?.innerText ?? '', count);
export const TOTAL = withKit(KIT, inPage(total, STEPS));

/**
 * An empty `layer` searches the whole document. A layer that isn't shown gives no button, rather
 * than one from the page behind it. The words must be given without spaces, because `buttonOf`
 * strips them from the button's text before comparing.
 */
const press = (words: string, layer: string) => {
  const button = buttonOf(words, layer ? shownAt(layer) : document);
  button?.click();
  return button !== undefined;
};
export const pressNext = withKit(KIT, inPage(press, STEPS.next, STEPS.modal));
export const pressRequest = withKit(KIT, inPage(press, STEPS.request, ''));
export const pressYes = withKit(KIT, inPage(press, STEPS.yes, STEPS.dialog));

/**
 * Presses nothing: that the request button can be pressed is the sign that the first step has
 * passed.
 */
const isThrough = ({ request }: typeof STEPS) => buttonOf(request, document) !== undefined;
export const IS_THROUGH = withKit(KIT, inPage(isThrough, STEPS));

const deposit = ({ deposit }: typeof STEPS) => amountIn(document.body.innerText, deposit);
export const DEPOSIT_SUM = withKit(KIT, inPage(deposit, STEPS));

/**
 * The count is null where the dialog shows none; the caller then has nothing to compare.
 */
export interface LastQuestion {
  count: number | null;
  amount: number | null;
}
/** Only the one about the money, and only when it can be answered. */
const question = ({ dialog, dialogCount, dialogAmount, yes }: typeof STEPS): LastQuestion | null => {
  const shown = shownAt(dialog);
  const text = shown?.innerText ?? '';
  const amount = amountIn(text, dialogAmount);
  // An amount of 0 is still a question about money; only a missing amount rules the dialog out. It
  // also waits until the yes button can be pressed.
  if (amount === null || !buttonOf(yes, shown)) return null;
  return { count: amountIn(text, dialogCount), amount };
};
export const LAST_QUESTION = withKit(KIT, inPage(question, STEPS));
