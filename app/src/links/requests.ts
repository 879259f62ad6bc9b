/** What the page asks about the user's logins at malls and markets. */
import { refuse } from '../../contract/page.ts';
import { isProvider } from '../../contract/providers.ts';
import { SITES } from '../../contract/sites.ts';
import { sleep } from '../core/clock.ts';
import { handle, str } from '../core/requests.ts';
import * as store from '../core/store.ts';
import { isRunning, supported } from './auto-login.ts';
import { logIn as logInByChrome } from './chrome-login.ts';
import { fixAll, stopFixing } from './fix-all.ts';
import { favAll } from './icons.ts';
import { isKeeping, isLookedAt, keepLogins, runAuto, verifyLinks } from './keeping.ts';
import { forget, keep, NO_AUTO, NOT_FORGOTTEN, NOT_STORED, NOT_TYPED, USER } from './kept-accounts.ts';
import { stateOf, tell } from './link-states.ts';
import { dropBad, resetBad } from './login-guard.ts';
import { openInTurn } from './login-queue.ts';
import { loginBusy, WINDOW_OPEN } from './login-window.ts';
import { NOT_UNLINKED, unlink } from './unlink.ts';

const LOOK_MS = 1000;
const LOOKS = 120;
/** A login may lead through several sites. */
const LOGIN_LOOKS = 300;
const AT_MUSINSA =
  '29CM은 무신사에 로그인된 계정으로 들어가요. 먼저 무신사를 [연동 해제]하거나 무신사 계정을 바꿔 주세요.';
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

/** By site: the login that the user has deleted, and is still in with. */
const deleted = new Map<string, string>();
/** His id there, or the provider of the account that he gets in by. */
const loginAt = (id: string): string => {
  const { uid, social } = store.credInfo(id);
  return social || uid.toLowerCase() || (deleted.get(id) ?? '');
};

/** A site asks nobody whom it knows for a password: he would stay there with the account that he is in with. */
export const isInByAnother = (id: string, login: string) =>
  stateOf(id) === 'linked' && loginAt(id) !== '' && loginAt(id) !== login.toLowerCase();

/** 29CM lets in whoever is logged in at Musinsa, as whom he is there. An id and a mail address may be the same man's. */
const comesAsAnother = (id: string, user: string) => {
  const there = loginAt('musinsa');
  if (id !== 'cm29' || isProvider(there) || there.includes('@') !== user.includes('@')) return false;
  return isInByAnother('musinsa', user) && (stateOf(id) !== 'linked' || isInByAnother(id, user));
};

/** A password that the user does not want kept never reaches the disk. */
const logIn = async (id: string, user: string, typed: string, choice: Choice) => {
  const saved = store.getCred(id);
  const pw = typed || (saved?.user === user ? saved.pw : '');
  if (!user || !pw) return refuse(NOT_TYPED);
  if (comesAsAnother(id, user)) return refuse(AT_MUSINSA);
  if (isInByAnother(id, user)) {
    const left = await makeWay(id);
    if (!left.ok) return left;
  }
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

const until = async (isOver: () => boolean, most = LOOKS) => {
  for (let looks = 0; !isOver() && looks < most; looks++) await sleep(LOOK_MS);
  return isOver();
};

const logOut = async (id: string, { forAnother = false } = {}) => {
  // A login or a look that is under way would say in a moment that he is logged in.
  if (!(await until(() => !isRunning(id) && !isLookedAt(id), LOGIN_LOOKS))) return NOT_UNLINKED;
  if (forAnother && loginBusy()) return refuse(WINDOW_OPEN);
  const left = await unlink(id);
  if (left.ok) deleted.delete(id);
  return left;
};

/** For another login: where none can begin, he stays in with the one that he has. */
export const makeWay = (id: string) => logOut(id, { forAnother: true });

// ---- the requests ---------------------------------------------------------------------------------------

export const init = () => {
  handle('linkLogin', ids => {
    if (!ids.length) stopFixing();
    return openInTurn(ids.slice(0, Object.keys(SITES).length));
  });
  handle('linkChrome', logInByChrome);
  handle('linkFixAll', fixAll);
  handle('linkFavs', favAll);

  handle('verifyLinks', () => {
    verifyLinks(false);
    return { ok: true };
  });
  handle('checkAllLinks', async () => {
    await until(() => !isKeeping());
    await Promise.all([verifyLinks(true), keepLogins(true)]);
    return { ok: true };
  });

  handle('autoLogin', async id => ({ ok: true, result: await runAuto(id, { user: true }) }));
  handle('linkUnlink', async id => {
    const unlinked = await logOut(id);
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
  handle('clearCred', id => {
    if (stateOf(id) === 'linked') deleted.set(id, loginAt(id));
    return forget(id);
  });
  handle('linkModeId', async id => {
    const { uid, idpwKept } = store.credInfo(id);
    if (idpwKept && isInByAnother(id, uid)) {
      const left = await makeWay(id);
      if (!left.ok) return left;
    }
    if (!store.setModeId(id)) return refuse('저장된 아이디·비밀번호가 없어요.');
    tell();
    return { ok: true };
  });
};
