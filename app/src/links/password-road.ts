/** The way through a site's login page with id and password, as a person would go it. */
import type { Page } from '../../../shell/types.ts';
import type { AutoLoginResult, LinkWord } from '../../contract/page/links.ts';
import { fillSiteLogin, type Login, press, readForm, sendId, submit } from './form.ts';
import { load } from './hidden-page.ts';
import { stateOf } from './link-states.ts';
import { LOCK_WARNING, LOCKED_LOGIN, WRONG_LOGIN } from './login-words.ts';
import { MARKS } from './marks.ts';
import { settle, shownBy } from './page-verdicts.ts';
import { type Road as AnyRoad, type End, LOGIN_PAGE, look, placeOf, turns } from './road.ts';

interface Road extends AnyRoad {
  login: Login;
  /** What the page has said in message boxes so far. */
  dialogs: string[];
  /** Takes note that the site gets the id, or the password. */
  sends: () => void;
}

/** Message boxes that tell of a success, and of an account that is locked. */
const DLG_OK = /로그인\s*(이\s*)?(되었|완료|성공)|환영합니다/;
const DLG_LOCK = /\d+\s*회.{0,15}(실패|오류|틀)|잠금|잠겼|잠김|비밀번호\s*(를\s*)?변경\s*후/;
const DLG_BAD = new RegExp(WRONG_LOGIN, 'i');
const DLG_LOCKED = new RegExp(LOCKED_LOGIN, 'i');
const DLG_WARNING = new RegExp(LOCK_WARNING);
/** Here a site asks for more than the password; elsewhere such words belong to some notice. */
const EXTRA_PLACE = /login|auth|member|cert|verify|otp|captcha|secure/i;
const PASSING = /\/(login|callback)/i;

const PRESS_TURNS = 10;
const PRESSED_TURNS = 6;
const FORM_TURNS = 30;
const SUBMIT_TURNS = 8;
const VERDICT_TURNS = 25;
const VERDICT_MS = 1000;
/** Until then a page may still be on its way to the next one. */
const SURE_TURN = 2;
const STILL_TURNS = 3;

export const logIn = async (road: Road): Promise<End> => {
  const { site, page, step } = road;
  // What was noted last may be long over.
  const wasIn = stateOf(site.id) === 'linked' && (await shownAtHome(road)) === 'linked';
  await load(page, site.login);
  if (await landsWithoutForm(road)) {
    step('outcome:ok');
    await shownAtHome(road);
    return { result: 'ok' };
  }
  if (!(await fill(road))) {
    if (!(await isPastLogin(page))) step('fill:none');
    else if ((await shownAtHome(road)) === 'linked') return { result: 'ok' };
    return { result: 'needs_user' };
  }
  step('fill:ok');
  const end = await judge(road, await send(road), wasIn);
  if (end.isOut) step('not let in');
  step(`outcome:${end.result}`);
  return end;
};

/** What the login page says is not the last word: the site's own page shows who was let in. */
const judge = async (road: Road, verdict: AutoLoginResult | undefined, wasIn: boolean): Promise<End> => {
  if (verdict === 'needs_user') return { result: verdict };
  if (verdict === 'bad' || verdict === 'locked') {
    // Whoever was logged in before is so still, with whatever password.
    if (wasIn) return { result: verdict };
    await waitForRest(road);
    if ((await shownAtHome(road, { strong: false })) !== 'linked') return { result: verdict };
    road.step(`${verdict}, but let in`);
    return { result: 'ok' };
  }
  if (verdict === 'ok') await waitForLanding(road);
  else road.step(`no verdict at ${placeOf(road.page.url)}`);
  const shown = await shownAtHome(road);
  const result = verdict === 'ok' || shown === 'linked' ? 'ok' : 'needs_user';
  return { result, isOut: shown === 'unlinked' };
};

const hasForm = async (road: Road) => (await look(road))?.hasPassword ?? false;

// ---- to the form ----------------------------------------------------------------------------------------

/** Presses what stands before the form. Whom the site knows already lands behind it at once. */
const landsWithoutForm = async (road: Road): Promise<boolean> => {
  const { pre = [] } = MARKS[road.site.id].login!;
  for (const control of pre) if (await leadsToForm(road, control, control === pre.at(-1))) return false;
  if (!pre.length) return false;
  for await (const turn of turns(road, FORM_TURNS)) {
    const state = await look(road);
    if (state?.hasPassword) return false;
    if (!state || turn < SURE_TURN || !hasLanded(road, state.url)) continue;
    road.step('landed');
    return true;
  }
  return false;
};

/** The last control is pressed until the form is there. */
const leadsToForm = async (road: Road, control: string, isLast: boolean): Promise<boolean> => {
  for await (const _ of turns(road, PRESS_TURNS)) {
    if (await hasForm(road)) return true;
    if (!(await press(road.page, control))) continue;
    road.step(`pressed ${control}`);
    for await (const _ of turns(road, PRESSED_TURNS)) if (await hasForm(road)) return true;
    if (!isLast) return false;
  }
  road.step(`no form behind ${control}`);
  return false;
};

const hasLanded = ({ site }: Road, url: string) => {
  const address = URL.parse(url);
  return address?.hostname === MARKS[site.id].login?.back && !PASSING.test(address?.pathname ?? '');
};

/** A login that leads through another site ends where it began. */
const waitForLanding = async (road: Road) => {
  if (!MARKS[road.site.id].login?.back) return;
  for await (const turn of turns(road, FORM_TURNS)) {
    const state = await look(road);
    if (state && turn >= SURE_TURN && hasLanded(road, state.url)) return;
  }
};

/** A message box may come while its reader is being led on: whoever left now would not be logged in. */
const waitForRest = async (road: Road) => {
  const { page } = road;
  let still = 0;
  let last = '';
  for await (const _ of turns(road, VERDICT_TURNS, VERDICT_MS)) {
    still = page.url === last && !page.loading ? still + 1 : 0;
    last = page.url;
    if (still === STILL_TURNS) return;
  }
};

// ---- through the form -----------------------------------------------------------------------------------

const fill = async (road: Road): Promise<boolean> => {
  const { site, login, page, step } = road;
  let isIdSent = false;
  for await (const _ of turns(road, FORM_TURNS)) {
    await look(road);
    const filled = await fillSiteLogin(page, login, site);
    if (filled === 'filled') return true;
    if (filled !== 'id' || isIdSent) continue;
    isIdSent = await sendId(page, MARKS[site.id].login!.next!);
    if (!isIdSent) continue;
    road.sends();
    step('fill:id');
  }
  return false;
};

const send = async (road: Road): Promise<AutoLoginResult | undefined> => {
  const { page, dialogs, step } = road;
  /** Some login pages always speak of wrong passwords, or of locked accounts. */
  const before = await readForm(page);
  const isNew = (line: string) => !before?.errors.includes(line) && !before?.locks.includes(line);
  const heard = dialogs.length;
  road.sends();
  step(`submit:${await pressSubmit(road)}`);

  for await (const turn of turns(road, VERDICT_TURNS, VERDICT_MS)) {
    // Whoever is let in may hear of coupons, or of an old password.
    const said = dialogs.slice(heard).filter(text => !DLG_OK.test(text));
    const refusal = refusalIn(said);
    if (refusal) return refusal;
    const state = await look(road);
    if (!state) continue;
    if (state.hasPassword) {
      if (state.locks.some(isNew)) return 'locked';
      if (state.heldBack || state.errors.some(isNew)) return 'bad';
    } else if (state.extra) {
      const where = placeOf(state.url);
      step(`asks for ${state.extra} at ${where}`);
      return EXTRA_PLACE.test(where) ? 'needs_user' : undefined;
    } else if (turn > 0) return 'ok';
  }
  return;
};

/** Where a login is called wrong, or the failures are counted, many warn of the lock that may follow. */
const refusalIn = (said: string[]) => {
  const warns = (text: string) => DLG_LOCK.test(text) && DLG_WARNING.test(text);
  const isBad = said.some(text => DLG_BAD.test(text) || warns(text));
  const lock = isBad ? DLG_LOCKED : DLG_LOCK;
  if (said.some(text => lock.test(text))) return 'locked';
  return isBad ? 'bad' : undefined;
};

const pressSubmit = async (road: Road) => {
  for await (const _ of turns(road, SUBMIT_TURNS)) if (await submit(road.page)) return 'button';
  await road.page.press('Enter');
  return 'enter';
};

// ---- behind the form ------------------------------------------------------------------------------------

const isPastLogin = async (page: Page) =>
  !LOGIN_PAGE.test(page.url) && !((await readForm(page))?.hasPassword ?? false);

const shownAtHome = async ({ site, page }: Road, { strong = true } = {}): Promise<LinkWord> => {
  // A site that doesn't answer would leave the login page standing, which always looks like a stranger's.
  await page.load('about:blank').catch(() => {});
  await load(page, site.home);
  await settle(page, { strong });
  return shownBy(page);
};
