/** Where the user is typing in a page that the program shows him, nothing may be taken out of his hands. */
import type { Page } from '../../../shell/types.ts';
import { uptime } from '../core/clock.ts';
import { autoViews, siteView } from '../core/embedded-views.ts';
import { features } from '../features.ts';
import { readForm } from './form.ts';
import { LOGIN_PAGE } from './road.ts';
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

/** A login page in which he has typed longer ago was only left standing there. */
const BY_HAND_MS = 10 * 60_000;

interface Typing {
  /** In the page that the view shows, or in the login page before it. */
  where: 'here' | 'before';
  since: number;
}
const typedIn = new Map<Page, Typing>();

const heed = (page: Page, view: Page) =>
  page.run(untilTyped, { private: true, timeout: FOR_GOOD_MS }).then(
    () => void typedIn.set(view, { where: 'here', since: uptime() }),
    // The page has gone.
    () => {},
  );

/** Some malls ask for the id first, and for the password on a page of its own. Who has searched for shoes begins no login. */
const turnPage = (view: Page, left: string) => {
  const typed = typedIn.get(view);
  if (typed && LOGIN_PAGE.test(left)) typedIn.set(view, { ...typed, where: 'before' });
  else typedIn.delete(view);
};

/** Also on his phone. */
const isBeforeHim = (view: Page) =>
  [siteView(), ...autoViews()].some(shown => shown === view) || features.isOnPhone(view);
const pathOf = (url: string) => URL.parse(url)?.pathname;

/** For each new page. A window that a shown one has opened counts as a part of it: many logins lead through one. */
export const heedHands = (view: Page) => {
  const isShown = () => isBeforeHim(view);
  view.on('closed', () => typedIn.delete(view));
  let at = '';
  view.on('navigated', ({ url }) => {
    if (!isShown()) return;
    turnPage(view, at);
    at = url;
    heed(view, view);
  });
  // Some malls show all their pages in one document.
  view.on('navigated-within', ({ url }) => {
    if (!isShown() || pathOf(url) === pathOf(at)) return;
    const isHeard = typedIn.get(view)?.where === 'here';
    turnPage(view, at);
    at = url;
    if (isHeard) heed(view, view);
  });
  view.on('popup', popup => {
    if (isShown()) popup.on('navigated', () => heed(popup, view));
  });
};

const isLoginInHands = async (view: Page) =>
  typedIn.has(view) && ((await readForm(view))?.hasPassword ?? false);

export const isInHands = async (view: Page) => typedIn.get(view)?.where === 'here' || isLoginInHands(view);

/** He is about to log in there by himself, perhaps with another account than the saved one. */
export const logsInByHand = async (id: string): Promise<boolean> => {
  const there = [...typedIn]
    .filter(([, { since }]) => uptime() - since < BY_HAND_MS)
    .filter(([view]) => siteOfUrl(view.url)?.id === id && isBeforeHim(view));
  return (await Promise.all(there.map(([view]) => isLoginInHands(view)))).includes(true);
};
