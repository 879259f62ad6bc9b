/** What the page asks about the user's logins at malls and markets. */
import type { SocialProvider } from '../../contract/page/links.ts';
import type { Result } from '../../contract/page/row.ts';
import { sleep } from '../core/clock.ts';
import { handle, str } from '../core/requests.ts';
import * as store from '../core/store.ts';
import { supported } from './auto-login.ts';
import { fixAll, stopFixing } from './fix-all.ts';
import { favAll } from './icons.ts';
import { isKeeping, keepLogins, runAuto, verifyLinks } from './keeping.ts';
import { tell } from './link-states.ts';
import { dropBad, resetBad } from './login-guard.ts';
import { openInTurn } from './login-queue.ts';
import { unlink } from './unlink.ts';

const MOST_SITES = 30;
const KEEPING_LOOK_MS = 1000;
const KEEPING_LOOKS = 120;
const USER = 100;
const PASSWORD = 200;

const refuse = (message: string) => ({ ok: false as const, message });
const NO_AUTO = '이 판매처는 자동 로그인을 지원하지 않아요. 로그인 창에서 직접 로그인해 주세요.';
const NOT_TYPED = '아이디와 비밀번호를 모두 입력해 주세요.';
const NOT_STORED = '이 컴퓨터에서 안전하게 저장할 수 없어요(Windows 보안 저장소 사용 불가).';
const NOT_FORGOTTEN = '저장된 계정을 지우지 못했어요. 잠시 뒤 다시 시도해 주세요.';

/** With these accounts members log in to many sites. */
const PROVIDERS: SocialProvider[] = ['kakao', 'naver', 'apple'];
const keyOf = (provider: string) => `provider:${provider}`;
const isProvider = (provider: string) => PROVIDERS.some(known => known === provider);

// ---- saved accounts -------------------------------------------------------------------------------------

/** Keeps an account under a site's id or a provider's key; what spoke against the last one is forgotten. */
const keep = (key: string, given: string, typed: string): Result => {
  const user = str(given, USER);
  const pw = typed.slice(0, PASSWORD);
  if (!user || !pw) return refuse(NOT_TYPED);
  if (!store.setCred(key, user, pw)) return refuse(NOT_STORED);
  resetBad(key);
  tell();
  return { ok: true };
};

const forget = (key: string): Result => {
  if (!store.delCred(key)) return refuse(NOT_FORGOTTEN);
  dropBad(key);
  tell();
  return { ok: true };
};

interface Choice {
  saveId?: boolean;
  savePw?: boolean;
}

/** Of what is saved only what the user wants kept stays. */
const keepOnly = (id: string, { saveId, savePw }: Choice): boolean => {
  const saved = store.getCred(id);
  if (savePw === false && saved && !store.setUserOnly(id, saved.user)) return false;
  if (savePw === false) dropBad(id);
  return saveId !== false || store.getCred(id) !== null || store.delCred(id);
};

/** A password that the user does not want kept never reaches the disk. */
const logIn = async (id: string, user: string, typed: string, choice: Choice) => {
  const saved = store.getCred(id);
  const pw = typed || (saved?.user === user ? saved.pw : '');
  if (!user || !pw) return refuse(NOT_TYPED);
  if (choice.savePw !== false) {
    const kept = keep(id, user, pw);
    if (!kept.ok) return kept;
  } else {
    if (choice.saveId === false) store.delCred(id);
    else store.setUserOnly(id, user);
    resetBad(id);
    tell();
  }
  const result = await runAuto(id, { user: true, login: { user, pw } });
  return { ok: result === 'ok', result };
};

const masked = (user: string) => `${user.slice(0, 2)}***${/@.*/s.exec(user)?.[0] ?? ''}`;

// ---- the requests ---------------------------------------------------------------------------------------

export const init = () => {
  handle('linkLogin', ids => {
    if (!ids.length) stopFixing();
    return openInTurn(ids.slice(0, MOST_SITES));
  });
  handle('linkFixAll', fixAll);
  handle('linkFavs', favAll);

  handle('verifyLinks', () => {
    verifyLinks(false);
    return { ok: true };
  });
  handle('checkAllLinks', async () => {
    for (let looks = 0; isKeeping() && looks < KEEPING_LOOKS; looks++) await sleep(KEEPING_LOOK_MS);
    await Promise.all([verifyLinks(true), keepLogins(true)]);
    return { ok: true };
  });

  handle('autoLogin', async id => ({ ok: true, result: await runAuto(id, { user: true }) }));
  handle('linkUnlink', async id => {
    const unlinked = await unlink(id);
    return unlinked.ok ? forget(id) : unlinked;
  });

  handle('saveCred', (id, user, pw) => {
    if (!supported(id)) return refuse(NO_AUTO);
    const kept = keep(id, user, pw);
    if (kept.ok) runAuto(id, { user: true });
    return kept;
  });
  handle('linkAccount', async (id, { user: given, pw, auto, login, ...choice }) => {
    if (!supported(id)) return refuse(NO_AUTO);
    if (auto !== undefined && !store.setAuto(id, auto)) return refuse(NOT_STORED);
    const user = str(given, USER);
    if (login) return logIn(id, user, pw, choice);
    if (user && pw) {
      const kept = keep(id, user, pw);
      return kept.ok ? { ok: true, saved: true } : kept;
    }
    if (!keepOnly(id, choice)) return refuse(NOT_FORGOTTEN);
    tell();
    return { ok: true };
  });
  handle('clearCred', forget);
  handle('linkModeId', id => {
    if (!store.setModeId(id)) return refuse('저장된 아이디·비밀번호가 없어요.');
    tell();
    return { ok: true };
  });

  handle('providerInfo', () =>
    Object.fromEntries(
      PROVIDERS.map(provider => {
        const login = store.getCred(keyOf(provider));
        return [provider, login ? { saved: true, user: masked(login.user) } : { saved: false }];
      }),
    ),
  );
  handle('saveProvider', (provider, user, pw) =>
    isProvider(provider) ? keep(keyOf(provider), user, pw) : { ok: false },
  );
  handle('clearProvider', provider => (isProvider(provider) ? forget(keyOf(provider)) : { ok: false }));
};
