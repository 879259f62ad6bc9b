/** The user's account at Kakao, Naver or Apple, typed into that provider's own login form and nowhere else. */
import type { Page } from '../../../shell/types.ts';
import type { SocialProvider } from '../../contract/page/links.ts';
import { PROVIDERS } from '../../contract/providers.ts';
import { sleep } from '../core/clock.ts';
import { blockedBy, type FormPage, fillLogin, inPage, type Login, readForm, sendId, submit } from './form.ts';
import { type FormState, keepsLogin } from './form-hands.ts';
import * as guard from './login-guard.ts';
import {
  APPLE_FRAME,
  APPLE_NEXT,
  APPROVAL,
  accountAt,
  isProviderPage,
  keyOf,
  ROBOT_TEST,
} from './providers.ts';
import { findText } from './social-hands.ts';

/** `approval`: the provider wants more than the password. `out`: there was nothing to log in with. */
export type Passage = 'passed' | 'bad' | 'approval' | 'out';

/** The same account is not sent twice in a row. */
const GAP_MS = 20_000;
const LOOK_MS = 800;
const LOOKS = 12;
const APPLE_MS = 700;
const APPLE_LOOKS = 20;
const APPLE_FILLS = 2;

/** Many sites may want the account at once: one after the other gets it. */
let last: Promise<unknown> = Promise.resolve();
const inTurn = <T>(task: () => Promise<T>): Promise<T> => {
  const mine = last.then(task);
  last = mine.catch(() => {});
  return mine;
};

const isSpent = (provider: SocialProvider) => guard.sinceLastAttempt(keyOf(provider)) < GAP_MS;
/** Many sites may ask for it in one night, and the provider would lock it for all of them. */
const usableAccount = (provider: SocialProvider) => {
  const key = keyOf(provider);
  return guard.isHopeless(key) || guard.recentTries(key) >= guard.DAY_MAX ? null : accountAt(provider);
};

/** The account was sent, and has not let the user in: each time, its provider may write to his phone. */
const noteVain = (provider: SocialProvider, login: Login) => {
  guard.addTry(keyOf(provider));
  guard.noteVain(keyOf(provider), login);
};

/** The provider has not said what it makes of the account. True where its form still stands there. */
const noteSilence = async (provider: SocialProvider, form: FormPage, login: Login) => {
  const isOut = (await readForm(form))?.hasPassword ?? false;
  if (isOut) noteVain(provider, login);
  return isOut;
};

const passed = (provider: SocialProvider): Passage => {
  guard.dropVain(keyOf(provider));
  return 'passed';
};

const refuse = (provider: SocialProvider, login: Login): Passage => {
  if (guard.isSaved(keyOf(provider), login)) guard.markBad(keyOf(provider), false);
  return 'bad';
};

/** A question that is no password's business: an approval on the phone, a code, a robot test. */
export const asksMore = async (page: FormPage, { hasPassword }: FormState): Promise<boolean> => {
  const question = await inPage(page, findText, hasPassword ? ROBOT_TEST : APPROVAL);
  return Boolean(question || (await blockedBy(page)));
};

export const passForm = (page: Page, provider: SocialProvider, step: (line: string) => void) =>
  inTurn(() => fillForm(page, provider, step));

const fillForm = async (
  page: Page,
  provider: SocialProvider,
  step: (line: string) => void,
): Promise<Passage> => {
  const login = usableAccount(provider);
  if (!login) return 'out';
  // Another site's login may have opened the door a moment ago.
  if (isSpent(provider)) await page.reload().catch(() => {});
  const before = await readForm(page);
  if (!before?.hasPassword) return 'passed';
  if (isSpent(provider)) return 'out';
  if (await asksMore(page, before)) return 'approval';
  guard.noteAttempt(keyOf(provider));

  const filled = await fillLogin(page, login, PROVIDERS[provider].signIn);
  if (filled !== 'filled') {
    step(`provider:fill:${filled}`);
    return 'out';
  }
  await sleep(300);
  if (!(await submit(page))) await page.press('Enter');
  step('provider:submit');

  for (let looks = 0; looks < LOOKS; looks++) {
    await sleep(LOOK_MS);
    // Once the login is done, the window closes or is back at the site, whose own words ask for nothing more.
    if (!page.alive || !isProviderPage(page.url, provider)) return passed(provider);
    const state = await readForm(page);
    if (!state) continue;
    if (await asksMore(page, state)) {
      noteVain(provider, login);
      return 'approval';
    }
    // Behind the form, a page may only lead on to the question.
    if (!state.hasPassword) continue;
    if (state.errors.some(line => !before.errors.includes(line))) return refuse(provider, login);
  }
  return (await noteSilence(provider, page, login)) ? 'out' : passed(provider);
};

// ---- Apple ----------------------------------------------------------------------------------------------

/** Apple's form stands in a frame of its own, or is the page itself. */
const appleForm = async (page: Page): Promise<FormPage> => {
  const frames = await page.frames().catch(() => []);
  const found = frames.find(({ url }) => URL.parse(url)?.hostname === APPLE_FRAME);
  if (!found) return page;
  const run: Page['run'] = (script, options) => page.run(script, { ...options, frame: found.id });
  return { url: found.url, run };
};

interface AppleHow {
  /** Where it is false, the user sends the password himself. */
  submits?: boolean;
  step?: (line: string) => void;
  /** Nobody else has taken over meanwhile. */
  goesOn?: () => boolean;
}

/** Apple asks for the id first. */
export const passApple = async (
  page: Page,
  { submits = true, step = () => {}, goesOn = () => page.alive }: AppleHow = {},
): Promise<Passage | 'filled'> => {
  const login = submits ? usableAccount('apple') : accountAt('apple');
  if (!login || (submits && isSpent('apple'))) return 'out';
  if (submits) guard.noteAttempt(keyOf('apple'));

  let fills = 0;
  /** Apple has got the id, or the password, too. */
  let isSent = false;
  let usual: string[] | undefined;
  for (let looks = 0; looks < APPLE_LOOKS; looks++) {
    await sleep(APPLE_MS);
    if (!goesOn() || !isProviderPage(page.url, 'apple')) return fills ? passed('apple') : 'out';
    const form = await appleForm(page);
    const state = await readForm(form);
    if (!state) continue;
    if (await asksMore(form, state)) {
      if (submits && isSent) noteVain('apple', login);
      return 'approval';
    }
    usual ??= state.errors;
    if (fills && state.errors.some(line => !usual!.includes(line)))
      return submits ? refuse('apple', login) : 'bad';
    if (fills === APPLE_FILLS || (fills && (await inPage(form, keepsLogin)))) continue;

    const how = { idFirst: true, spares: submits ? undefined : ('touched' as const) };
    const filled = await fillLogin(form, login, PROVIDERS.apple.signIn, how);
    if (filled === 'taken') return 'out';
    if (filled === 'filled') {
      fills++;
      step('apple:pw');
      if (!submits) return 'filled';
    }
    const isNew = filled === 'filled' || (filled === 'id' && !isSent);
    if (isNew && (await sendId(form, APPLE_NEXT))) isSent = true;
  }
  if (fills) await noteSilence('apple', await appleForm(page), login);
  else if (submits && isSent) noteVain('apple', login);
  return fills ? 'passed' : 'out';
};
