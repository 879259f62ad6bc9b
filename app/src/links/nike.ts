/** Nike lets nobody in but the user's everyday Chrome. Where the browser helper lives there, it tells of the login. */
import type { LinkWord } from '../../contract/page/links.ts';
import type { Result } from '../../contract/page/row.ts';
import { refuse } from '../../contract/page.ts';
import { after, sleep, uptime } from '../core/clock.ts';
import { publicState } from '../core/server-client.ts';
import { record, stateOf, tell } from './link-states.ts';
import { loginBusy } from './login-window.ts';
import { byId } from './sites.ts';

/** The extension in the user's Chrome, and the way to show him a page there. */
export interface Helper {
  /** It has been connected once, though that Chrome may not run now. */
  isPaired(): boolean;
  connected(): boolean;
  nikeLoginState(): Promise<'linked' | 'unlinked' | 'unknown'>;
  show(url: string): Promise<unknown>;
}

let helper: Helper;
export const init = (given: Helper) => {
  helper = given;
};

export const isByHelper = () => helper.isPaired();

// ---- looking --------------------------------------------------------------------------------------------

const AGAIN_MS = 15_000;
const ask = () => helper.nikeLoginState().catch(() => 'unknown' as const);

/** Who was logged in is logged out only when two looks say so. */
export const check = async (): Promise<LinkWord> => {
  let state = await ask();
  if (state === 'unlinked' && stateOf('nike') === 'linked') {
    await sleep(AGAIN_MS);
    state = await ask();
  }
  if (state !== 'unknown') record('nike', state, { chrome: true });
  return state;
};

const FIRST_CHECK_MS = 20_000;
const SURE_MS = 30 * 60_000;
const UNSURE_MS = 2 * 60_000;
const NOT_NOW_MS = 15_000;

/** Looks now and then, for as long as the program runs; ever less often where Nike's page tells nothing any more. */
export const keepChecking = (look: () => Promise<LinkWord>) => {
  let unsure = UNSURE_MS;
  const next = async () => {
    let wait = NOT_NOW_MS;
    try {
      if (publicState().loggedIn && !loginBusy() && helper.connected()) {
        const state = await look();
        wait = state === 'unknown' ? unsure : SURE_MS;
        unsure = state === 'unknown' ? Math.min(unsure * 2, SURE_MS) : UNSURE_MS;
      }
    } catch (error) {
      console.error('login check of nike:', error);
    }
    after(wait, next, { idle: true });
  };
  after(FIRST_CHECK_MS, next, { idle: true });
};

// ---- logging in -----------------------------------------------------------------------------------------

const LOOK_MS = 6000;
const GIVE_UP_MS = 10 * 60_000;

const NO_HELPER = refuse(
  '나이키는 브라우저 도우미(크롬 확장)가 연결돼 있어야 로그인할 수 있어요. 맨 위 [브라우저 도우미]에서 연결한 뒤 다시 눌러 주세요.',
);
const LOST = refuse(
  '브라우저 도우미와 연결이 끊겼어요. 맨 위 [브라우저 도우미]를 확인한 뒤 다시 눌러 주세요.',
);
const LATE = refuse('10분 안에 로그인을 마치지 못했어요. 다시 눌러 주세요.');

/** Since the page was shown last. */
let end = 0;
const watch = async (): Promise<Result> => {
  while (uptime() < end) {
    await sleep(LOOK_MS);
    if (!helper.connected()) return LOST;
    if ((await check()) === 'linked') return { ok: true, message: '로그인했어요. 이제 연동돼 있어요.' };
  }
  return LATE;
};

let login: Promise<Result> | null = null;
export const isLoggingIn = () => login !== null;

/** Whoever asks again has lost sight of the page. */
export const logIn = async (): Promise<Result> => {
  if (!helper.connected()) return NO_HELPER;
  await helper.show(byId('nike')!.login);
  end = uptime() + GIVE_UP_MS;
  login ??= watch().finally(() => {
    login = null;
    tell();
  });
  tell();
  return login;
};
