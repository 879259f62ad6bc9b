/** What the page asks about the user's accounts at Kakao, Naver and Apple. */
import type { SocialProvider } from '../../contract/page/links.ts';
import { refuse } from '../../contract/page.ts';
import { isProvider, PROVIDERS, WAYS } from '../../contract/providers.ts';
import { handle } from '../core/requests.ts';
import * as store from '../core/store.ts';
import { supported } from './auto-login.ts';
import { runAuto } from './keeping.ts';
import { forget, keep, NO_AUTO, NOT_STORED } from './kept-accounts.ts';
import { stateOf, tell } from './link-states.ts';
import { dropBad, resetBad } from './login-guard.ts';
import { openLogins } from './login-queue.ts';
import { accountAt, keyOf, sitesOf } from './providers.ts';
import { isInByAnother, makeWay } from './requests.ts';
import { connect, firstTime, info } from './social-connect.ts';

const MOST_SITES = 40;
const UNKNOWN = '지원하지 않는 로그인 방식이에요.';

const masked = (user: string) => `${user.slice(0, 2)}***${/@.*/s.exec(user)?.[0] ?? ''}`;

/** What a site has turned down was the account that is no longer saved. */
const forgive = (provider: SocialProvider) => {
  for (const id of sitesOf(provider)) dropBad(id);
  tell();
};

/** One site after the other, so that the account is typed only once. */
const logInEverywhere = async (provider: SocialProvider) => {
  for (const id of sitesOf(provider)) {
    if (stateOf(id) !== 'linked') await runAuto(id, { user: true, quiet: true });
  }
};

export const init = () => {
  handle('providerInfo', () =>
    Object.fromEntries(
      WAYS.map(way => {
        const login = accountAt(way);
        return [way, login ? { saved: true, user: masked(login.user) } : { saved: false }];
      }),
    ),
  );
  handle('saveProvider', (provider, user, pw) => {
    if (!isProvider(provider)) return refuse(UNKNOWN);
    const kept = keep(keyOf(provider), user, pw);
    if (!kept.ok) return kept;
    forgive(provider);
    logInEverywhere(provider);
    return kept;
  });
  handle('clearProvider', provider => {
    if (!isProvider(provider)) return refuse(UNKNOWN);
    const forgotten = forget(keyOf(provider));
    if (forgotten.ok) forgive(provider);
    return forgotten;
  });

  handle('socialInfo', info);
  handle('socialFirst', (provider, ids) => {
    if (!isProvider(provider)) return [];
    const { sites } = PROVIDERS[provider];
    const known = ids.filter(id => sites.some(site => site === id));
    return firstTime(provider, known.slice(0, MOST_SITES));
  });
  handle('saveSocial', async (id, provider) => {
    if (!supported(id)) return refuse(NO_AUTO);
    if (!isProvider(provider)) return refuse(UNKNOWN);
    if (isInByAnother(id, provider)) {
      const left = await makeWay(id);
      if (!left.ok) return left;
    }
    if (!store.setSocial(id, provider)) return refuse(NOT_STORED);
    resetBad(id);
    tell();
    runAuto(id, { user: true });
    return { ok: true };
  });
  handle('socialConnect', async (provider, ids) => {
    const connected = await connect(provider, ids.slice(0, MOST_SITES));
    tell();
    return connected.ok && connected.need.length
      ? { ...connected, opened: openLogins(connected.need) }
      : connected;
  });
};
