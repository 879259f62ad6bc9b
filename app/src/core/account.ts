/** The page's requests about the user's account on the maker's server. */
import type { Desktop } from '../../../shell/types.ts';
import { refuse } from '../../contract/page.ts';
import { PATHS, PROVIDERS, type TermsAgreeAnswer, type TermsAgreeBody } from '../../contract/server.ts';
import { VF_MAIL } from '../../contract/web-mail.ts';
import { features } from '../features.ts';
import { SERVER_AWAY } from './failures.ts';
import { handle } from './requests.ts';
import * as client from './server-client.ts';
import { announce, useAccount } from './session-keeping.ts';
import * as store from './store.ts';

const EMAIL_RE = /^[^\s@]{1,64}@[^\s@]+\.[^\s@]{2,}$/;
/**
 * Matches bare digits only, with an optional plus: 01012345678 and +821012345678 pass, while
 * 010-1234-5678 fails until signup has stripped its hyphens. After 82 the leading 0 must be gone.
 */
const PHONE_RE = /^(\+?82|0)1[016789]\d{7,8}$/;
const EMAIL_MOST = 200;
const PASSWORD_LEAST = 8;
const PASSWORD_MOST = 128;
const MESSAGE_MOST = 160;

/**
 * Reduced to scheme, host and port, so that any page of a listed mail service can be opened, not
 * just the listed address.
 */
const INBOXES = new Set(Object.values(VF_MAIL).map(address => new URL(address).origin));

/** The answer to a request that failed: a server error speaks for itself, anything else belongs in the log. */
const failed = (error: unknown, otherwise: string) => {
  // The code travels with the message so that a handler can single out one failure, as
  // resetPassword does.
  if (error instanceof client.ServerError) return { ...refuse(error.message), code: error.code };
  console.error('account:', error);
  return { ...refuse(otherwise), code: '' };
};

/**
 * Login and signup both choose by this between the fb calls and the plain ones.
 */
const usesIdentity = ({ provider }: { provider: string }) => provider === PROVIDERS.identity;

// ---- logging in and out ---------------------------------------------------------------------------------

const savedPassword = (email: string) => {
  const { savePw, savedEmail } = store.getPrefs();
  // The stored password belongs to exactly one address. For any other, even one that differs only
  // in letter case, the user has to type it.
  return savePw && savedEmail === email ? store.loadSecret() : '';
};

const remember = (email: string, typed: string, choices: { saveEmail: boolean; savePw: boolean }) => {
  const { saveEmail, savePw } = choices;
  // Keeping the password keeps the address too, even with saveEmail off, because savedPassword
  // compares against it.
  store.setPrefs({ savedEmail: saveEmail || savePw ? email : '', savePw, autoLogin: false });
  // An empty typed password means the login used the stored one, which then stays as it is.
  if (!savePw) store.clearSecret();
  else if (typed) store.saveSecret(typed);
};

const forget = () => {
  store.clearSecret();
  store.setPrefs({ savedEmail: '', savePw: false, autoLogin: false });
};

// ---- signing up -----------------------------------------------------------------------------------------

const signupFlaw = (given: string, password: string, agreed: boolean) => {
  // The length is tested first and on the untrimmed text, so surrounding blanks count towards the
  // 200 and the pattern never runs on longer input.
  if (given.length > EMAIL_MOST || !EMAIL_RE.test(given.trim())) return '이메일 형식이 올바르지 않아요.';
  if (password.length < PASSWORD_LEAST || password.length > PASSWORD_MOST)
    return `비밀번호는 ${PASSWORD_LEAST}자 이상 ${PASSWORD_MOST}자 이하로 입력해 주세요.`;
  return agreed ? null : '이용약관과 개인정보처리방침에 동의해 주세요.';
};

/**
 * Expects a trimmed name and a phone number already stripped to digits and plus; null means
 * nothing is wrong.
 */
const personFlaw = (name: string, phone: string) => {
  if (!name) return '이름을 입력해 주세요.';
  return PHONE_RE.test(phone) ? null : '휴대폰 번호를 다시 확인해 주세요. (예: 010-1234-5678)';
};

// ---- the requests ---------------------------------------------------------------------------------------

export const init = ({ openExternal }: Pick<Desktop, 'openExternal'>) => {
  handle('authConfig', client.authConfig);

  handle('login', async (given, typed, choices) => {
    const email = given.trim();
    const password = typed || savedPassword(email);
    // Only presence and upper limits count here. The minimum of 8 and the address pattern apply at
    // signup, so a shorter password still goes to the server.
    const isWhole = email && given.length <= EMAIL_MOST && password && password.length <= PASSWORD_MOST;
    if (!isWhole) return refuse('이메일과 비밀번호를 입력해 주세요.');
    // Nobody should have to wait through every retry to hear it.
    if (!(await client.health())) return refuse(SERVER_AWAY);
    try {
      const logIn = usesIdentity(await client.authConfig()) ? client.fbLogin : client.login;
      await logIn(email, password, false);
    } catch (error) {
      return failed(error, '로그인에 실패했어요. 잠시 뒤 다시 시도해 주세요.');
    }
    useAccount();
    // Reached only after a successful login, so a mistyped password never replaces the stored one.
    remember(email, typed, choices);
    const auth = announce();
    features.pollSite();
    features.startBackground();
    return { ok: true, auth };
  });

  handle('signup', async (given, password, agreed, person) => {
    const flaw = signupFlaw(given, password, agreed);
    if (flaw) return refuse(flaw);
    const email = given.trim();
    // Serves twice: it shows that the server answers, and it brings the terms version used below.
    const health = await client.health();
    if (!health) return refuse(SERVER_AWAY);
    try {
      const config = await client.authConfig();
      if (!usesIdentity(config)) {
        await client.signup(email, password, health.terms_version ?? '');
        return { ok: true };
      }
      const name = person?.name.trim() ?? '';
      // Turns 010-1234-5678 into 01012345678. Without a person both fields become empty, and
      // personFlaw refuses for the missing name.
      const phone = person?.phone.replaceAll(/[^\d+]/g, '') ?? '';
      const missing = personFlaw(name, phone);
      if (missing) return refuse(missing);
      const termsVersion = config.terms_version || health.terms_version || '';
      // Awaited here so that a rejection still lands in the catch below; resetPassword does the
      // same.
      return await client.fbSignup({ email, password, name, phone, termsVersion });
    } catch (error) {
      return failed(error, '가입에 실패했어요. 잠시 뒤 다시 시도해 주세요.');
    }
  });

  handle('openMail', async address => {
    // The slash matters: a bare prefix test would also accept a longer host name that merely
    // begins with an inbox's origin.
    const isInbox = [...INBOXES].some(inbox => address === inbox || address.startsWith(`${inbox}/`));
    return { ok: isInbox && (await openExternal(address)) };
  });

  handle('findId', async (name, phone) => {
    if (!name.trim() || !phone.trim()) return refuse('이름과 휴대폰 번호를 입력해 주세요.');
    try {
      const answer = await client.findId(name.trim(), phone.trim());
      if (answer.found) return { ok: true, email: answer.email };
      return refuse('입력하신 정보로 가입한 계정을 찾지 못했어요.');
    } catch (error) {
      return failed(error, '확인하지 못했어요. 잠시 뒤 다시 시도해 주세요.');
    }
  });

  handle('resetPassword', async given => {
    const email = given.trim();
    if (!EMAIL_RE.test(email)) return refuse('이메일 형식이 올바르지 않아요.');
    try {
      return await client.fbResetPassword(email);
    } catch (error) {
      const answer = failed(error, '보내지 못했어요. 잠시 뒤 다시 시도해 주세요.');
      // The general text speaks of a password, which nobody has typed here.
      return answer.code === 'EMAIL_NOT_FOUND'
        ? refuse('가입되지 않은 이메일이에요. 다시 확인해 주세요.')
        : answer;
    }
  });

  handle('termsAgree', async version => {
    try {
      const body: TermsAgreeBody = { terms_version: version };
      const answer = await client.authed<TermsAgreeAnswer | null>('POST', PATHS.termsAgree, body);
      await client.checkSession();
      announce();
      // The answer may be null, which counts as not agreed.
      return { ok: Boolean(answer?.ok) };
    } catch (error) {
      const { message } = failed(error, '동의를 저장하지 못했어요. 잠시 뒤 다시 시도해 주세요.');
      return refuse(message.slice(0, MESSAGE_MOST));
    }
  });

  handle('logout', () => {
    features.stopAuto();
    // Whoever logs out does not wait for the server.
    client.logout();
    features.closeMarkets();
    useAccount();
    return announce();
  });

  handle('deleteAccount', async password => {
    if (!password) return refuse('비밀번호를 입력해 주세요.');
    features.stopAuto();
    // Noted before the request, because afterwards the state may describe nobody or another user.
    const { email } = client.publicState();
    try {
      await client.deleteAccount(password);
    } catch (error) {
      return failed(error, '탈퇴하지 못했어요. 잠시 뒤 다시 시도해 주세요.');
    }
    // Somebody else may have logged in while the server took its time.
    if (!client.publicState().loggedIn) {
      features.closeMarkets();
      forget();
      useAccount();
      announce();
    }
    // Runs even if another user has logged in meanwhile: it goes by the address noted at the
    // start, while the block above is skipped to leave that user's session and saved login alone.
    store.removeUser(email ?? '');
    return { ok: true };
  });
};
