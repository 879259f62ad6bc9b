/** The identity service, which holds the e-mail accounts when the maker's server says so. */
import { isRecord } from '../../contract/page/convert.ts';
import { type AuthConfigAnswer, CODES, IDENTITY, PATHS, PROVIDERS } from '../../contract/server.ts';
import { uptime } from './clock.ts';
import { like } from './outside.ts';
import { exchange, raw, ServerError } from './server-request.ts';

const CONFIG_MS = 10 * 60_000;

let identityUrl: string = IDENTITY.url;
/**
 * Forgets the kept configuration too, so the next `authConfig` asks the server again.
 */
export const initIdentity = (url: string = IDENTITY.url) => {
  identityUrl = url;
  config = null;
};

// ---- who holds the accounts -----------------------------------------------------------------------------

const CONFIG = {
  provider: '',
  terms_version: '',
  firebase: { api_key: '' },
  demo: { email: '', password: '' },
};
type AuthConfig = Pick<AuthConfigAnswer, 'provider'> & Partial<AuthConfigAnswer>;

/**
 * `at` is by `uptime`, so its age doesn't depend on the computer's clock being set right.
 */
let config: { answer: AuthConfig; at: number } | null = null;

/** While the server can't be asked, its own accounts are assumed. */
export const authConfig = async (): Promise<AuthConfig> => {
  // An answer taken at 60,000 ms serves until just before 660,000; from then on the server is
  // asked again.
  if (config && uptime() - config.at < CONFIG_MS) return config.answer;
  const given = await raw('GET', PATHS.authConfig).catch(() => null);
  // This assumption is not kept: the next call asks the server again instead of holding to it for
  // CONFIG_MS. An expired answer isn't used in its place either.
  if (!isRecord(given)) return { provider: PROVIDERS.own };
  // The server's own accounts come first in the spread, so a provider taken from the answer
  // replaces them.
  const answer = { provider: PROVIDERS.own, ...like(CONFIG, given) } as AuthConfig;
  config = { answer, at: uptime() };
  return answer;
};

// ---- its calls ------------------------------------------------------------------------------------------

const WRONG_LOGIN = '이메일 또는 비밀번호가 맞지 않아요.';

const FAILED = '회원 처리에 실패했어요. 잠시 후 다시 시도해 주세요.';

/**
 * Three codes share one text, so the user isn't told whether the e-mail or the password was wrong.
 */
const FB_ERR: Record<string, string> = {
  [CODES.emailExists]: '이미 가입된 이메일이에요.',
  EMAIL_NOT_FOUND: WRONG_LOGIN,
  INVALID_PASSWORD: WRONG_LOGIN,
  INVALID_LOGIN_CREDENTIALS: WRONG_LOGIN,
  USER_DISABLED: '사용할 수 없는 계정입니다.',
  INVALID_EMAIL: '이메일 형식이 올바르지 않아요.',
  TOO_MANY_ATTEMPTS_TRY_LATER: '시도가 너무 많아 잠시 막혔어요. 조금 뒤 다시 해 주세요.',
  WEAK_PASSWORD: '비밀번호가 너무 쉬워요. 더 어려운 비밀번호로 정해 주세요.',
  OPERATION_NOT_ALLOWED: '이 방식의 로그인은 지금 사용할 수 없어요. 관리자에게 문의해 주세요.',
};

interface IdentityAnswer {
  idToken: string;
}

/** The code is the message's first word, at times followed by a colon and an explanation. */
const codeOf = (answer: unknown) => {
  const { error } = isRecord(answer) ? answer : {};
  const text = isRecord(error) && typeof error.message === 'string' ? error.message : '';
  // `WEAK_PASSWORD : too short` gives `WEAK_PASSWORD`. Without a readable message the split leaves
  // an empty string, which becomes `ERROR`.
  return text.split(/[\s:]/, 1)[0] || 'ERROR';
};

/**
 * Every failure of the call itself arrives as a ServerError with a text for the user. Status 0
 * means that the service gave no answer: there was no key to ask with, or the exchange failed.
 */
export const fb = async (
  method: Parameters<typeof IDENTITY.call>[0],
  body: Record<string, unknown>,
): Promise<IdentityAnswer> => {
  // May ask the maker's server first. When `authConfig` falls back to the server's own accounts
  // there is no `firebase` part, and the call ends here before anything is sent.
  const key = (await authConfig()).firebase?.api_key;
  if (!key)
    throw new ServerError(0, 'NO_IDENTITY_KEY', '회원 서버 설정이 아직 없어요. 관리자에게 문의해 주세요.');
  const url = identityUrl + IDENTITY.call(method) + encodeURIComponent(key);
  const { ok, status, answer } = await exchange(url, { method: 'POST', body }).catch(cause => {
    throw new ServerError(0, 'NETWORK', '회원 서버에 연결할 수 없어요. 인터넷 연결을 확인해 주세요.', {
      cause,
    });
  });
  if (ok) return (answer ?? {}) as IdentityAnswer;
  const code = codeOf(answer);
  // Only codes without a text of their own are logged, by method, status and code; the address is
  // left out, since it contains the key.
  if (!FB_ERR[code]) console.error(`identity service: ${method} answers ${status} ${code}`);
  throw new ServerError(status, code, FB_ERR[code] ?? FAILED);
};
