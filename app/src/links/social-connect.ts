/** Connects many sites at once with the user's account at Kakao or Naver. */
import type { OpenAnswer, OpenRequest, Page } from '../../../shell/types.ts';
import type { SocialConnection, SocialProvider, SocialWay } from '../../contract/page/links.ts';
import type { Result } from '../../contract/page/row.ts';
import { refuse } from '../../contract/page.ts';
import { isProvider, PROVIDERS, WAYS } from '../../contract/providers.ts';
import { after, sleep } from '../core/clock.ts';
import { guardLoginPopup, SHOP } from '../core/embedded-views.ts';
import { pool } from '../core/pool.ts';
import { push } from '../core/requests.ts';
import * as store from '../core/store.ts';
import { supported } from './auto-login.ts';
import { openWindow } from './browser.ts';
import { readForm, stayLoggedIn } from './form.ts';
import { runAuto } from './keeping.ts';
import { NOT_STORED } from './kept-accounts.ts';
import { stateOf, tell } from './link-states.ts';
import { dropVain, resetBad } from './login-guard.ts';
import { loginBusy, WINDOW_OPEN } from './login-window.ts';
import { guardDialogs } from './page-dialogs.ts';
import { keyOf } from './providers.ts';

/** Apple turns away whoever does not come with a browser of its own choice. */
const UNSUPPORTED: Partial<Record<SocialProvider, string>> = {
  apple: '애플 로그인은 앱 안에서 한 번에 연결할 수 없어요.',
};

const DONE_FILE = 'social-done.json';
const AT_ONCE = 2;
const STATE_MS = 20_000;
const LOOKS = 6;
const LOOK_MS = 800;
const POLL_MS = 1500;
const BOX_MS = [700, 2000];
const POPUP = { width: 520, height: 740 };

export type Connected = Result<SocialConnection>;

export const info = (): Record<SocialProvider, SocialWay> => {
  const rows = WAYS.map(way => {
    const { label, sites } = PROVIDERS[way];
    return [way, { label, sites: [...sites], unsupported: UNSUPPORTED[way] ?? '' }];
  });
  return Object.fromEntries(rows);
};

// ---- sites that were connected before -------------------------------------------------------------------

const readDone = () => store.read<Record<string, unknown>>(DONE_FILE, {});
const doneBy = (provider: SocialProvider): unknown[] => {
  const ids = readDone()[provider];
  return Array.isArray(ids) ? ids : [];
};

const markDone = (provider: SocialProvider, ids: string[]) => {
  if (ids.length)
    store.write(DONE_FILE, { ...readDone(), [provider]: [...new Set([...doneBy(provider), ...ids])] });
};

/** Where the provider will ask the user whether the site may know him. */
export const firstTime = (provider: SocialProvider, ids: string[]) => {
  const done = doneBy(provider);
  return ids.filter(
    id => !done.includes(id) && !(stateOf(id) === 'linked' && store.getSocial(id) === provider),
  );
};

// ---- the provider's own login ---------------------------------------------------------------------------

const isIn = (url: string, provider: SocialProvider) => {
  const account = URL.parse(PROVIDERS[provider].account!.page)!;
  const shown = URL.parse(url);
  return shown?.origin === account.origin && shown.pathname.startsWith(account.pathname);
};

/** Nothing when the page tells neither. */
const readState = async (page: Page, provider: SocialProvider): Promise<'in' | 'out' | null> => {
  const state = await readForm(page);
  if (!state) return null;
  if (state.hasPassword || /\/login(\/|\?|$)|nidlogin/i.test(state.url)) return 'out';
  return isIn(state.url, provider) ? 'in' : null;
};

const isLoggedIn = async (provider: SocialProvider): Promise<boolean> => {
  const page = openWindow({ partition: SHOP, width: 900, height: 700, hidden: true });
  guardDialogs(page);
  try {
    await page.load(PROVIDERS[provider].account!.page, { timeout: STATE_MS }).catch(() => {});
    for (let looks = 0; looks < LOOKS; looks++) {
      await sleep(LOOK_MS);
      const state = await readState(page, provider);
      if (state) return state === 'in';
    }
    return false;
  } finally {
    page.close().catch(() => {});
  }
};

/** The user logs in to the provider himself, in a window that nothing is typed into for him; false: he has closed it. */
const letUserLogIn = (provider: SocialProvider): Promise<boolean> => {
  const { label, account } = PROVIDERS[provider];
  const page = openWindow({
    partition: SHOP,
    width: 520,
    height: 760,
    title: `${label} 로그인 — 직접 로그인해 주세요 (아이디·비밀번호는 앱이 받지 않아요)`,
    browserKeys: true,
  });
  page.onDialog = page.askUser;
  page.onOpen = ({ url }: OpenRequest): OpenAnswer =>
    URL.parse(url)?.protocol === 'https:' ? { popup: { ...POPUP, title: label } } : 'deny';
  page.on('popup', guardLoginPopup);
  page.on('load-end', () => {
    for (const ms of BOX_MS) after(ms, () => stayLoggedIn(page));
  });

  return new Promise(done => {
    let stop = () => {};
    let hasLoggedIn = false;
    const poll = async () => {
      hasLoggedIn = (await readState(page, provider)) === 'in';
      if (hasLoggedIn) page.close().catch(() => {});
      else if (page.alive) stop = after(POLL_MS, poll);
    };
    stop = after(POLL_MS, poll);
    page.on('closed', () => {
      stop();
      done(hasLoggedIn);
    });
    page.load(account!.login).catch(() => {});
  });
};

// ---- connecting -----------------------------------------------------------------------------------------

let busy = false;

export const connect = async (name: string, ids: string[]): Promise<Connected> => {
  if (!isProvider(name)) return refuse('지원하지 않는 로그인 방식이에요.');
  const unsupported = UNSUPPORTED[name];
  if (unsupported) return { ...refuse(unsupported), unsupported: true };
  if (busy) return refuse('다른 연결을 진행하는 중이에요. 끝난 뒤 다시 눌러 주세요.');
  if (!store.canSeal()) return refuse(NOT_STORED);
  if (loginBusy()) return refuse(WINDOW_OPEN);
  busy = true;
  try {
    return await connectSites(name, ids);
  } finally {
    busy = false;
  }
};

const connectSites = async (provider: SocialProvider, chosen: string[]): Promise<Connected> => {
  const { label, sites } = PROVIDERS[provider];
  const say = (step: string, text: string, more = {}) => push('onLinkProgress', { step, text, ...more });

  say('checking', `${label} 로그인을 확인하고 있어요.`);
  if (!(await isLoggedIn(provider))) {
    say('provider', `열린 창에서 ${label}에 로그인해 주세요. 로그인하면 이어서 연결해요.`);
    if (!(await letUserLogIn(provider))) {
      const message = `${label} 로그인을 마치지 않아 연결을 멈췄어요.`;
      say('end', message);
      return refuse(message);
    }
    dropVain(keyOf(provider));
  }

  const ids = sites.filter(id => chosen.includes(id) && supported(id));
  const first = firstTime(provider, ids);
  const skip = ids.filter(id => stateOf(id) === 'linked');
  const todo = ids.filter(id => stateOf(id) !== 'linked');
  for (const id of ids) {
    if (store.hasLogin(id) && !todo.includes(id)) continue;
    if (!store.setSocial(id, provider)) return refuse(NOT_STORED);
    resetBad(id);
  }
  tell();

  let done = 0;
  const total = todo.length;
  const count = (last?: { id: string; r: string }) => {
    const text = total ? `${label}로 연결하고 있어요 (${done}/${total})` : '이미 모두 연결돼 있어요.';
    say('sites', text, { done, total, last });
  };
  count();
  await pool(todo, AT_ONCE, async id => {
    const r = await runAuto(id, { user: true, quiet: true });
    done++;
    count({ id, r });
  });

  const linked = todo.filter(id => stateOf(id) === 'linked');
  const need = todo.filter(id => stateOf(id) !== 'linked');
  markDone(provider, linked);
  const text = summary(label, ids.length, linked.length + skip.length, need.length);
  say('summary', text);
  return { ok: true, text, linked, need, skip, first };
};

const summary = (label: string, all: number, linked: number, left: number) =>
  left
    ? `${label} 간편로그인 ${all}곳 중 ${linked}곳이 연결됐어요. ${left}곳은 직접 로그인해 주세요.`
    : `${label} 간편로그인 ${all}곳 중 ${linked}곳이 연결됐어요.`;
