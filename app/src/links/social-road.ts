/** The way through a site's login page with the user's account at Kakao, Naver or Apple. */
import type { Page } from '../../../shell/types.ts';
import type { SocialProvider } from '../../contract/page/links.ts';
import { isHttp } from '../core/web-address.ts';
import { blockedBy, inPage, press, readForm } from './form.ts';
import type { FormState } from './form-hands.ts';
import { load } from './hidden-page.ts';
import { MARKS } from './marks.ts';
import { guardDialogs } from './page-dialogs.ts';
import { settle } from './page-verdicts.ts';
import { asksMore, type Passage, passApple, passForm } from './provider-login.ts';
import { accountAt, BUTTONS, isProviderPage, KAKAO_CHOICE, MORE_WAYS } from './providers.ts';
import { type Road as AnyRoad, type End, KeptOut, LOGIN_PAGE, look, placeOf, turns } from './road.ts';
import { chooseKakaoAccount, pressProvider } from './social-hands.ts';

interface Road extends AnyRoad {
  provider: SocialProvider;
}

const POPUP = { width: 520, height: 740, title: '' };
const PASSING = /login|signin|oauth|callback|\/auth/i;
const REFUSED = [403, 429];

const PRESS_TURNS = 10;
const BUTTON_TURNS = 30;
/** From then on the button may be hidden behind another control. */
const SWITCH_TURN = 3;
/** So often the controls before it are pressed once more: a page that was still loading has not heard them. */
const AGAIN_TURNS = 8;
const WAY_TURNS = 30;
const WAY_MS = 1000;
/** So long a provider's page may stand still before the user is asked to look at it. */
const IDLE_TURNS = 8;

export const logInByProvider = async (road: Road): Promise<End> => {
  const { site, page, step } = road;
  const popups = watchPopups(page);
  let status = 0;
  page.on('navigated', answer => {
    status = answer.status;
  });
  const start = site.socialLogin;
  await load(page, start);
  for (const control of MARKS[site.id].login?.socialPre ?? []) await pressOnce(road, control);

  const before = page.url;
  if (await findButton(road)) {
    const end = await follow(road, popups, before);
    if (end) return end;
  } else if (REFUSED.includes(status)) {
    throw new KeptOut();
  } else if (isSamePlace(page.url, start) || LOGIN_PAGE.test(page.url)) {
    step(`no button at ${placeOf(page.url)}`);
    return { result: 'fail' };
  }
  await load(page, site.home);
  await settle(page);
  return { result: 'ok' };
};

const isSamePlace = (one: string, other: string) => {
  const place = (url: string) => one && `${URL.parse(url)?.origin}${URL.parse(url)?.pathname}`;
  return place(one) === place(other);
};

/** A site may open a window for its button; nobody sees it either. */
const watchPopups = (page: Page) => {
  const popups = new Set<Page>();
  page.onOpen = ({ url }) => (isHttp(url) || url === 'about:blank' ? { popup: POPUP } : 'deny');
  page.on('popup', popup => {
    popups.add(popup);
    guardDialogs(popup);
    popup.on('closed', () => popups.delete(popup));
  });
  return popups;
};

// ---- to the provider's button ---------------------------------------------------------------------------

const pressOnce = async (road: Road, control: string) => {
  for await (const _ of turns(road, PRESS_TURNS)) {
    if ((await look(road))?.hasPassword) return;
    if (!(await press(road.page, control))) continue;
    road.step(`pressed ${control}`);
    return;
  }
};

const findButton = async (road: Road): Promise<boolean> => {
  const { site, page, provider, step } = road;
  const { socialPre = [], buttons } = MARKS[site.id].login ?? {};
  const known = buttons?.[provider] ?? '';
  let isSwitched = false;
  for await (const turn of turns(road, BUTTON_TURNS)) {
    if (turn && turn % AGAIN_TURNS === 0) {
      for (const control of socialPre) if (await press(page, control)) step(`pressed ${control} again`);
    }
    await look(road);
    const pressed = await inPage(page, pressProvider, BUTTONS[provider], known);
    if (pressed !== null) {
      step(`social:clicked ${pressed}`);
      return true;
    }
    if (turn < SWITCH_TURN || isSwitched || !(await press(page, MORE_WAYS))) continue;
    isSwitched = true;
    step('social:switch');
  }
  return false;
};

// ---- by way of the provider -----------------------------------------------------------------------------

/** What was done about a provider's page, so that it is done only once. */
type Done = Set<'apple' | 'choice'>;

/** Nothing when the site has its visitor back. */
const follow = async (road: Road, popups: Set<Page>, start: string): Promise<End | undefined> => {
  const { page, provider, step } = road;
  const done: Done = new Set();
  let idle = 0;
  for await (const turn of turns(road, WAY_TURNS, WAY_MS)) {
    let isThere = false;
    let hasMoved = false;
    for (const each of [page, ...popups]) {
      const state = await readForm(each);
      if (!state || !isProviderPage(state.url, provider)) {
        if (await blockedBy(each)) throw new KeptOut();
        continue;
      }
      isThere = true;
      const passage = await passPage(road, each, state, done);
      if (!passage) continue;
      if (passage !== 'passed') return endOf(road, passage);
      hasMoved = true;
      break;
    }
    idle = isThere && !hasMoved ? idle + 1 : 0;
    if (idle === IDLE_TURNS) {
      step(
        `waits at ${placeOf([page, ...popups].find(each => isProviderPage(each.url, provider))?.url ?? '')}`,
      );
      return { result: 'needs_user', stuck: provider === 'apple' ? 'out' : 'consent' };
    }
    const isBack = page.url !== start && !isProviderPage(page.url, provider) && !isPassing(page.url);
    if (turn > 0 && !popups.size && isBack) return;
  }
  return popups.size ? { result: 'needs_user', stuck: 'consent' } : undefined;
};

const isPassing = (url: string) => {
  const address = URL.parse(url);
  return !address || address.hostname.startsWith('auth.') || PASSING.test(address.pathname);
};

/** Nothing when there is nothing to do but to wait. */
const passPage = async (
  { provider, step }: Road,
  page: Page,
  state: FormState,
  done: Done,
): Promise<Passage | undefined> => {
  if (provider === 'apple' && !done.has('apple')) {
    done.add('apple');
    const passage = await passApple(page, { step });
    // Apple may know its visitor already, and send him on.
    if (passage !== 'out' && passage !== 'filled') return passage;
  }
  if (await asksMore(page, state)) return 'approval';
  if (provider === 'kakao' && KAKAO_CHOICE.test(new URL(state.url).pathname) && !done.has('choice')) {
    done.add('choice');
    const choice = await inPage(page, chooseKakaoAccount, accountAt('kakao')?.user ?? '');
    step(`known accounts: ${choice}`);
    return choice === 'chosen' ? 'passed' : undefined;
  }
  return state.hasPassword ? passForm(page, provider, step) : undefined;
};

const endOf = ({ provider, step }: Road, passage: Exclude<Passage, 'passed'>): End => {
  if (passage === 'bad') return { result: 'bad' };
  const wanted = provider === 'apple' ? 'social:apple-2fa' : 'social:provider-extra';
  step(passage === 'approval' ? wanted : 'social:provider-login');
  return { result: 'needs_user', stuck: passage };
};
