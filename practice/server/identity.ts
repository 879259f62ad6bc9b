/** The identity service: the published REST calls for accounts, and the mails it sends, in Korean to all: noi18n. */
import { randomUUID, scryptSync } from 'node:crypto';
import { IDENTITY } from '../../app/contract/server.ts';
import { type Area, type Call, type Mail, type Office, Refusal } from './call.ts';

export const API_KEY = 'practice-web-api-key';
const TOKEN_MS = 3_600_000;
const MAIL_PAGE = 'https://pelvane.firebaseapp.com/__/auth/action';

export interface IdentityUser {
  localId: string;
  email: string;
  /** Sealed: this world is kept on the disk, and somebody may have typed one that he uses elsewhere. */
  password: string;
  verified: boolean;
}

const seal = (password: unknown, { localId }: Pick<IdentityUser, 'localId'>) =>
  scryptSync(String(password), localId, 32, { N: 4096 }).toString('hex');

const refuse = (message: string) => {
  const error = { code: 400, message, errors: [{ message, domain: 'global', reason: 'invalid' }] };
  return new Refusal(400, '', message, { error });
};

const page = (title: string, content: string) =>
  `<!doctype html><html lang="ko"><meta charset="utf-8"><title>${title}</title><body style="font:16px/1.6 sans-serif;max-width:26rem;margin:4rem auto"><h1>${title}</h1>${content}`;

export const identityService = (office: Office) => {
  const { clock } = office;
  const { users } = office.record('identity', () => ({ users: new Map<string, IdentityUser>() }));
  const tokens = new Map<string, { user: IdentityUser; until: number }>();
  const codes = new Map<string, IdentityUser>();
  const mails: Mail[] = [];

  const add = (email: string, password: string, verified = false) => {
    const localId = randomUUID();
    const user = { localId, email, password: seal(password, { localId }), verified };
    users.set(email.toLowerCase(), user);
    return user;
  };

  const signedIn = (user: IdentityUser) => {
    const idToken = randomUUID();
    tokens.set(idToken, { user, until: clock.now() + TOKEN_MS });
    const { localId, email } = user;
    return { idToken, refreshToken: randomUUID(), expiresIn: String(TOKEN_MS / 1000), localId, email };
  };

  const userOf = (idToken: unknown) => {
    const found = tokens.get(String(idToken));
    if (!found) throw refuse('INVALID_ID_TOKEN');
    if (found.until < clock.now()) throw refuse('TOKEN_EXPIRED');
    if (!users.has(found.user.email.toLowerCase())) throw refuse('USER_NOT_FOUND');
    return found.user;
  };

  const mail = (user: IdentityUser, kind: Mail['kind']) => {
    const code = randomUUID();
    codes.set(code, user);
    const [mode, subject] =
      kind === 'verify'
        ? ['verifyEmail', 'Pelvane JW 이메일 인증']
        : ['resetPassword', 'Pelvane JW 비밀번호 재설정'];
    const link = `${MAIL_PAGE}?mode=${mode}&oobCode=${code}&apiKey=${API_KEY}&lang=ko`;
    const sent = { to: user.email, kind, subject, link, at: clock.now() };
    mails.push(sent);
    office.onMail?.(sent);
  };

  /** Any application may call; it names itself by its key. */
  const keyed = (answer: (body: Call['body']) => unknown) => (call: Call) => {
    if (call.query.get('key') !== API_KEY) throw refuse('API key not valid. Please pass a valid API key.');
    return answer(call.body ?? {});
  };

  const follow = ({ query, body }: Call) => {
    const code = query.get('oobCode') ?? '';
    const user = codes.get(code);
    if (!user) return page('링크를 쓸 수 없어요', '<p>이미 사용했거나 기한이 지난 링크예요.</p>');
    if (query.get('mode') === 'verifyEmail') {
      codes.delete(code);
      user.verified = true;
      return page('이메일 인증이 끝났어요', '<p>프로그램으로 돌아가 로그인해 주세요.</p>');
    }
    const password = new URLSearchParams(String(body ?? '')).get('password') ?? '';
    if (password.length < 6)
      return page(
        '비밀번호 재설정',
        '<form method="post"><input type="password" name="password" minlength="6" required> <button>저장</button></form>',
      );
    codes.delete(code);
    user.password = seal(password, user);
    return page('비밀번호를 바꿨어요', '<p>새 비밀번호로 로그인해 주세요.</p>');
  };

  const calls: Area = {
    open: {
      '/__/auth/action': follow,
      'POST /__/auth/action': follow,
      'POST /v1/accounts:signUp': keyed(({ email = '', password = '' }) => {
        if (!/^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(email)) throw refuse('INVALID_EMAIL');
        if (users.has(email.toLowerCase())) throw refuse('EMAIL_EXISTS');
        if (password.length < 6) throw refuse('WEAK_PASSWORD : Password should be at least 6 characters');
        return signedIn(add(email, password));
      }),
      'POST /v1/accounts:signInWithPassword': keyed(({ email = '', password }) => {
        const user = users.get(email.toLowerCase());
        if (!user || user.password !== seal(password, user)) throw refuse('INVALID_LOGIN_CREDENTIALS');
        return { ...signedIn(user), registered: true };
      }),
      'POST /v1/accounts:sendOobCode': keyed(({ requestType, idToken, email = '' }) => {
        if (requestType === IDENTITY.verifyMail) {
          const user = userOf(idToken);
          mail(user, 'verify');
          return { email: user.email };
        }
        if (requestType !== IDENTITY.resetMail) throw refuse('INVALID_REQ_TYPE');
        const user = users.get(email.toLowerCase());
        if (user) mail(user, 'reset');
        return { email };
      }),
      'POST /v1/accounts:lookup': keyed(({ idToken }) => {
        const { localId, email, verified } = userOf(idToken);
        return { users: [{ localId, email, emailVerified: verified, disabled: false }] };
      }),
      'POST /v1/accounts:delete': keyed(({ idToken }) => {
        users.delete(userOf(idToken).email.toLowerCase());
        return {};
      }),
    },
  };

  return { calls, add, userOf, mails };
};
export type IdentityService = ReturnType<typeof identityService>;
