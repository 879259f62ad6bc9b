/** Accounts and sessions. An account is logged in on one device at a time. */
import { randomUUID } from 'node:crypto';
import {
  type AuthConfigAnswer,
  CODES,
  type FindIdAnswer,
  PATHS,
  PROVIDERS,
  type TokenReply,
  type UserRecord,
} from '../../app/contract/server.ts';
import { type Account, type Area, type Office, Refusal } from './call.ts';
import { API_KEY, type IdentityService } from './identity.ts';

export const DEMO = { email: 'demo@pelvane.example', password: 'demo1234' };
/** The maker's own: it may change the banner. */
export const ADMIN = { email: 'admin@pelvane.example', password: 'admin1234' };
const REJOIN_MS = 30 * 86_400_000;

interface Session {
  account: Account;
  device: string;
  refresh: string;
  /** The refresh token before, until the new tokens are used: their answer may have been lost. */
  before: string;
  newest: string;
  /** Access tokens and when each runs out. */
  access: Map<string, number>;
  revoked: boolean;
}

const digits = (phone: unknown) =>
  String(phone ?? '')
    .replace(/\D/g, '')
    .replace(/^82/, '0');

const over = () =>
  new Refusal(401, CODES.sessionRevoked, '다른 기기에서 로그인해 이 기기의 로그인이 끝났어요.');
const noSession = () => new Refusal(401, CODES.noSession, '로그인이 필요해요. 다시 로그인해 주세요.');
const refuseLogin = () => new Refusal(401, CODES.badLogin, '이메일 또는 비밀번호가 맞지 않아요.');

export const accountOffice = (office: Office, identity: IdentityService) => {
  const { accounts, gone } = office.record('accounts', () => ({
    accounts: new Map<string, Account>(),
    /** When each deleted account went. */
    gone: new Map<string, number>(),
  }));
  const sessions = new Set<Session>();

  const add = (given: Partial<Account> & { email: string }) => {
    const blank = { password: null, name: '', phone: '', terms: office.termsVersion, admin: false };
    const account = { ...blank, records: {}, ...given };
    accounts.set(account.email.toLowerCase(), account);
    return account;
  };
  for (const person of [
    { ...DEMO, name: '김연습', phone: '01011112222' }, // noi18n
    { ...ADMIN, name: '박관리', phone: '01098765432', admin: true }, // noi18n
  ]) {
    // The login page names their passwords.
    identity.add(person.email, person.password, true);
    if (!accounts.has(person.email)) add(person);
  }

  const recordOf = ({ email, terms }: Account): UserRecord => ({
    email,
    terms: { needs_consent: terms !== office.termsVersion, version: office.termsVersion },
  });

  const tokens = (session: Session): TokenReply => {
    const access = randomUUID();
    session.access.set(access, office.clock.now() + office.tokenSeconds * 1000);
    session.newest = access;
    session.refresh = randomUUID();
    return {
      access_token: access,
      refresh_token: session.refresh,
      expires_in: office.tokenSeconds,
      user: recordOf(session.account),
    };
  };

  const logIn = (account: Account, device: unknown) => {
    const session = {
      account,
      device: String(device),
      refresh: '',
      before: '',
      newest: '',
      access: new Map(),
      revoked: false,
    };
    for (const other of sessions)
      if (other.account === account) {
        if (other.device === session.device) sessions.delete(other);
        else other.revoked = true;
      }
    sessions.add(session);
    return tokens(session);
  };

  const sessionOf = (token: string) => {
    const session = [...sessions].find(({ access }) => access.has(token));
    if (!session) throw noSession();
    if (session.revoked) throw over();
    if (token === session.newest) session.before = '';
    if (session.access.get(token)! <= office.clock.now())
      throw new Refusal(401, 'TOKEN_EXPIRED', '로그인 시간이 지났어요. 다시 로그인해 주세요.');
    return session;
  };

  const mayJoin = (email: string, agreed: unknown) => {
    if (agreed !== true) throw new Refusal(400, 'TERMS', '이용약관에 동의해 주세요.');
    if (accounts.has(email.toLowerCase()))
      throw new Refusal(409, CODES.emailExists, '이미 가입한 이메일이에요.');
    if ((gone.get(email.toLowerCase()) ?? -REJOIN_MS) + REJOIN_MS > office.clock.now())
      throw new Refusal(403, 'REJOIN_WAIT', '탈퇴한 뒤 30일 동안은 다시 가입할 수 없어요.');
  };

  const identified = (token: unknown) => {
    try {
      return identity.userOf(token);
    } catch {
      throw refuseLogin();
    }
  };

  const proves = (account: Account, { password, id_token }: { password?: string; id_token?: string }) =>
    account.password === null || id_token
      ? identified(id_token).email.toLowerCase() === account.email.toLowerCase()
      : account.password === password;

  const calls: Area = {
    open: {
      [PATHS.authConfig]: (): AuthConfigAnswer => ({
        provider: office.provider as AuthConfigAnswer['provider'],
        terms_version: office.termsVersion,
        ...(office.provider === PROVIDERS.identity && { firebase: { api_key: API_KEY } }),
        demo: DEMO,
      }),
      [`POST ${PATHS.login}`]: ({ body }) => {
        const account = accounts.get(String(body?.email).toLowerCase());
        if (!account || account.password === null || account.password !== body.password) throw refuseLogin();
        return logIn(account, body.device_id);
      },
      [`POST ${PATHS.signup}`]: ({ body }) => {
        mayJoin(body.email, body.agree_terms);
        add({ email: body.email, password: body.password, terms: body.terms_version });
        return { ok: true };
      },
      [`POST ${PATHS.identityLogin}`]: ({ body }) => {
        const user = identified(body.id_token);
        if (!user.verified) throw new Refusal(403, CODES.emailNotVerified, '이메일 인증을 먼저 해 주세요.');
        const account = accounts.get(user.email.toLowerCase());
        if (!account)
          throw new Refusal(404, 'NO_ACCOUNT', '가입한 계정이 없어요. 회원가입을 먼저 해 주세요.');
        return logIn(account, body.device_id);
      },
      [`POST ${PATHS.identitySignup}`]: ({ body }) => {
        const { email } = identified(body.id_token);
        mayJoin(email, body.agree_terms);
        const phone = digits(body.phone);
        if ([...accounts.values()].some(other => other.phone === phone))
          throw new Refusal(409, 'PHONE_EXISTS', '이미 가입에 쓴 휴대폰 번호예요.');
        add({ email, name: body.name, phone, terms: body.terms_version });
        return { ok: true };
      },
      [`POST ${PATHS.refresh}`]: ({ body }) => {
        const given = String(body?.refresh_token);
        const session = [...sessions].find(({ refresh, before }) => [refresh, before].includes(given));
        if (!given || !session || session.device !== String(body.device_id)) throw noSession();
        if (session.revoked) throw over();
        session.before = given;
        return tokens(session);
      },
      [`POST ${PATHS.findId}`]: ({ body }): FindIdAnswer => {
        const phone = digits(body.phone);
        const found = [...accounts.values()].find(
          ({ name, ...own }) => name === body.name && own.phone === phone,
        );
        return found && phone ? { found: true, email: found.email } : { found: false };
      },
    },
    own: {
      [PATHS.me]: ({ account }) => ({ user: recordOf(account) }),
      [`POST ${PATHS.logout}`]: ({ token }) => {
        sessions.delete(sessionOf(token));
        return { ok: true };
      },
      [`POST ${PATHS.termsAgree}`]: ({ account, body }) => {
        account.terms = String(body.terms_version);
        return { ok: true };
      },
      [`POST ${PATHS.deleteAccount}`]: ({ account, body }) => {
        if (body.confirm !== true || !proves(account, body)) throw refuseLogin();
        for (const session of sessions) if (session.account === account) sessions.delete(session);
        accounts.delete(account.email.toLowerCase());
        gone.set(account.email.toLowerCase(), office.clock.now());
        return { ok: true };
      },
    },
  };

  return {
    calls,
    add,
    accountOf: (token: string) => sessionOf(token).account,
    named: (email: string) => {
      const account = accounts.get(email.toLowerCase());
      if (!account) throw new Error(`no practice account ${email}`);
      return account;
    },
    /** As if the account had been logged in on another device. */
    revoke: (email: string) => {
      for (const session of sessions) if (session.account.email === email) session.revoked = true;
    },
    /** Every access token given out so far stops counting; renewal goes on working. */
    expireTokens: () => {
      for (const { access } of sessions) for (const token of access.keys()) access.set(token, 0);
    },
  };
};
