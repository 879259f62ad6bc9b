/** Where the user is typing in a page that the program shows him, nothing may be taken out of his hands. */
import type { Page } from '../../../shell/types.ts';
import { autoViews, siteView } from '../core/embedded-views.ts';
import { readForm } from './form.ts';
import { siteOfUrl } from './sites.ts';

/** Some pages stand for days. */
const FOR_GOOD_MS = 2 ** 31 - 1;

/** Runs in the page, until its visitor types: neither a mere focus nor what the page writes by itself is that. */
const untilTyped = () =>
  new Promise<void>(done => {
    const hear = (event: Event) => {
      if (event.isTrusted && event instanceof InputEvent) done();
    };
    addEventListener('input', hear, true);
  });

/** By view: he has typed in the page that it shows, or in the one before. */
const typedIn = new WeakMap<Page, 'here' | 'before'>();

const heed = (page: Page, view: Page) =>
  page.run(untilTyped, { private: true, timeout: FOR_GOOD_MS }).then(
    () => void typedIn.set(view, 'here'),
    // The page has gone.
    () => {},
  );

const shownViews = () => [siteView(), ...autoViews()].filter(view => view !== null);

/** For each new page. A window that a shown one has opened counts as a part of it: many logins lead through one. */
export const heedHands = (view: Page) => {
  const isShown = () => shownViews().some(shown => shown === view);
  view.on('navigated', () => {
    if (!isShown()) return;
    if (typedIn.get(view) === 'here') typedIn.set(view, 'before');
    else typedIn.delete(view);
    heed(view, view);
  });
  view.on('popup', popup => {
    if (isShown()) popup.on('navigated', () => heed(popup, view));
  });
};

/** Some login pages ask for the id first, and for the password on a page of its own. */
const isLoginInHands = async (view: Page) =>
  typedIn.has(view) && ((await readForm(view))?.hasPassword ?? false);

export const isInHands = async (view: Page) => typedIn.get(view) === 'here' || isLoginInHands(view);

/** He is about to log in there by himself, perhaps with another account than the saved one. */
export const logsInByHand = async (id: string): Promise<boolean> => {
  const there = shownViews().filter(({ url }) => siteOfUrl(url)?.id === id);
  return (await Promise.all(there.map(isLoginInHands))).includes(true);
};
