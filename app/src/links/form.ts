/** Login forms of outside pages: filling, sending, reading what came of it. No password leaves this way but into its form. */
import type { Page } from '../../../shell/types.ts';
import { BLOCK_DOM, BLOCK_TEXT, seenBlock } from '../core/block-pages.ts';
import { sleep } from '../core/clock.ts';
import * as hands from './form-hands.ts';
import { LOCKED_LOGIN, WRONG_LOGIN } from './login-words.ts';
import { MARKS } from './marks.ts';
import { mayType, type SiteRecord } from './sites.ts';

/** A page, or one frame of it. */
export type FormPage = Pick<Page, 'url' | 'run'>;

export interface Login {
  user: string;
  pw: string;
}

/** `emptied`: the page didn't keep what was typed. `no answer`: it could not be asked, or is gone. */
export type Filled = hands.Typed | 'emptied' | 'no answer';

const ANSWER_MS = 6000;
const KEPT_MS = 300;
const TRIES = 3;
const NEXT_MS = 400;
const NEXT_TRIES = 10;

/** Nothing when the page fails: errors of outside pages could carry what was typed there. */
export const inPage = <T, A extends unknown[]>(
  page: FormPage,
  hand: (eyes: ReturnType<typeof hands.eyes>, ...args: A) => T,
  ...args: A
): Promise<T | null> =>
  page
    .run<T>(`(${hand})(${[`(${hands.eyes})()`, ...args.map(arg => JSON.stringify(arg))].join()})`, {
      private: true,
      gesture: true,
      timeout: ANSWER_MS,
    })
    .catch(() => null);

/**
 * Types a login into the form that the page shows, if the page lies on one of these hosts and the form is sent to one.
 * The page itself makes sure of both in the moment of typing.
 */
export const fillLogin = async (
  page: FormPage,
  { user, pw }: Login,
  hosts: readonly string[],
  how: hands.How = {},
): Promise<Filled> => {
  for (let turn = 0; turn < TRIES; turn++) {
    // No other page's process ever holds the password.
    if (!mayType(page.url, { signIn: hosts })) return 'elsewhere';
    const typed = await inPage(page, hands.typeLogin, hosts, user, pw, how);
    if (typed !== 'filled') return typed ?? 'no answer';
    await sleep(KEPT_MS);
    if (!(await inPage(page, hands.keepsLogin))) continue;
    await stayLoggedIn(page);
    return 'filled';
  }
  return 'emptied';
};

/** The same with what is known of the site: where its members type their password, and whether the id is asked first. */
export const fillSiteLogin = (
  page: FormPage,
  login: Login,
  site: SiteRecord,
  how: hands.How = {},
): Promise<Filled> =>
  fillLogin(page, login, site.signIn, { ...how, idFirst: Boolean(MARKS[site.id].login?.next) });

export const stayLoggedIn = (page: FormPage) => inPage(page, hands.tickStayLoggedIn);

/** A page that gives no answer is busy with what was pressed, or gone with it: pressing again could send it twice. */
export const press = async (page: FormPage, what: string) =>
  (await inPage(page, hands.pressControl, what)) ?? true;

/** Leads on from the typed id to the password, once its button works. */
export const sendId = async (page: FormPage, next: string) => {
  for (let turn = 0; turn < NEXT_TRIES; turn++) {
    await sleep(NEXT_MS);
    if (await press(page, next)) return true;
  }
  return false;
};

export const submit = async (page: FormPage) => (await inPage(page, hands.submitLogin)) ?? true;

/** Why the page keeps its visitor out, or nothing. */
export const blockedBy = (page: FormPage) =>
  page.run(seenBlock, { args: [BLOCK_TEXT, BLOCK_DOM], private: true, timeout: ANSWER_MS }).catch(() => '');

export const readForm = (page: FormPage) => inPage(page, hands.readFormState, WRONG_LOGIN, LOCKED_LOGIN);
