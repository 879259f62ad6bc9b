/**
 * The session with the maker's server. Every login makes one of its own. What a late answer brings goes to the session
 * that asked for it: it can neither revive one that is over nor mix two accounts.
 */
import type { AuthState } from '../../contract/page/types.ts';
import { CODES, PATHS, type RefreshBody, type TokenReply, type UserRecord } from '../../contract/server.ts';
import { now } from './clock.ts';
import { deviceId } from './device-id.ts';
import { like } from './outside.ts';
import { badAnswer, type Method, raw, rawOnce, rawSoon, ServerError, server } from './server-request.ts';
import { readSealed, remove, writeSealed } from './user-files.ts';

const TOKEN_FILE = 'auth.bin';
const LIFETIME = 900;
/** Seconds before its end at which an access token is renewed, and for which a new one is used in any case. */
const MARGIN = 30;
const VERSION_MOST = 40;

const USER: Required<UserRecord> = { email: '', terms: { needs_consent: true, version: '' } };
export type User = Pick<AuthState, 'email' | 'terms'>;

/** What the server says of the user. */
export const userIn = (answer: unknown): User => {
  const { email = null, terms } = like(USER, answer);
  const { needs_consent = false, version = '' } = terms ?? {};
  return { email, terms: terms ? { needs_consent, version: version.slice(0, VERSION_MOST) } : null };
};

export interface Session {
  access: string;
  /** When the access token is to be renewed. */
  accessExp: number;
  refresh: string;
  /** The refresh token is kept on disk too. */
  persist: boolean;
  user: User | null;
  renewal: Promise<void> | null;
}

let current: Session | null = null;
let notice: AuthState['notice'] = null;
/** Of logins that overlap only the last one counts, and none that a logout has followed. */
let lastLogin = 0;

const loggedOut = () => new ServerError(401, CODES.noSession, '로그인이 필요해요. 다시 로그인해 주세요.');

export const currentSession = (): Session => {
  if (!current) throw loggedOut();
  return current;
};

export const publicState = (): AuthState => {
  const { email = null, terms = null } = current?.user ?? {};
  return {
    loggedIn: current !== null,
    email,
    terms,
    notice: current ? null : notice,
    server: server.BASE,
  };
};

// ---- beginning and end ----------------------------------------------------------------------------------

const saveRefresh = ({ persist, refresh }: Session) => {
  if (!persist || !writeSealed(TOKEN_FILE, refresh)) forgetSaved();
};

export const forgetSaved = () => remove(TOKEN_FILE);

const takeTokens = (session: Session, reply: TokenReply | null) => {
  if (typeof reply?.access_token !== 'string' || typeof reply.refresh_token !== 'string') throw badAnswer();
  const lifetime = typeof reply.expires_in === 'number' ? reply.expires_in : LIFETIME;
  session.access = reply.access_token;
  session.accessExp = now() + Math.max(MARGIN, lifetime - MARGIN) * 1000;
  session.refresh = reply.refresh_token;
  saveRefresh(session);
};

const newSession = (persist: boolean, refresh = ''): Session => ({
  access: '',
  accessExp: 0,
  refresh,
  persist,
  user: null,
  renewal: null,
});

/** Begins a session with the answer that `ask` gets for it. */
export const begin = async (persist: boolean, ask: () => Promise<TokenReply>): Promise<AuthState> => {
  const login = ++lastLogin;
  const reply = await ask();
  if (login !== lastLogin)
    throw new ServerError(
      0,
      'OVERTAKEN',
      '그사이 다른 로그인이나 로그아웃이 있었어요. 다시 로그인해 주세요.',
    );
  const session = newSession(persist === true);
  takeTokens(session, reply);
  session.user = userIn(reply.user);
  current = session;
  notice = null;
  return publicState();
};

export const end = (session: Session | null, why: AuthState['notice'] = notice) => {
  if (session !== current) return;
  current = null;
  notice = why;
  forgetSaved();
};

let whenEnded = () => {};
/** Who is to hear at once that the server has ended the session. */
export const onEnded = (hear: () => void) => {
  whenEnded = hear;
};

const endByServer = (session: Session, why: AuthState['notice']) => {
  if (session !== current) return;
  end(session, why);
  whenEnded();
};

/** The user ends it himself, and a login that is still under way with it; gives the token that was in use. */
export const leave = (): string => {
  const token = current?.access ?? '';
  lastLogin++;
  end(current, null);
  return token;
};

/** The session of the last run, if it was kept. */
export const restored = (): Session | null => {
  const refresh = readSealed(TOKEN_FILE, String);
  if (refresh) current = newSession(true, refresh);
  return refresh ? current : null;
};

// ---- authorised calls -----------------------------------------------------------------------------------

const isRevoked = (error: unknown) => error instanceof ServerError && error.code === CODES.sessionRevoked;
const isUnauthorised = (error: unknown) => error instanceof ServerError && error.status === 401;

const renewNow = async (session: Session, ask: typeof raw) => {
  if (session !== current) throw loggedOut();
  const body: RefreshBody = { refresh_token: session.refresh, device_id: deviceId() };
  try {
    const reply = await ask<TokenReply>('POST', PATHS.refresh, body);
    if (session === current) takeTokens(session, reply);
  } catch (error) {
    if (isUnauthorised(error)) endByServer(session, isRevoked(error) ? 'revoked' : 'ended');
    throw error;
  }
};

/** All who need a new access token at the same time wait for one renewal. */
const renew = (session: Session, ask = raw): Promise<void> => {
  session.renewal ??= renewNow(session, ask).finally(() => {
    session.renewal = null;
  });
  return session.renewal;
};

const send = async <T>(
  session: Session,
  method: Method,
  path: string,
  body: unknown,
  ask: typeof raw,
): Promise<T> => {
  if (session !== current) throw loggedOut();
  try {
    return await ask<T>(method, path, body, session.access);
  } catch (error) {
    if (isRevoked(error)) endByServer(session, 'revoked');
    throw error;
  }
};

/** As `authed`, but never in another session than this one. */
export const authedIn = async <T>(
  session: Session,
  method: Method,
  path: string,
  body?: unknown,
  ask = raw,
): Promise<T> => {
  if (now() > session.accessExp) await renew(session, ask);
  const { access } = session;
  try {
    return await send<T>(session, method, path, body, ask);
  } catch (error) {
    if (!isUnauthorised(error) || isRevoked(error) || session !== current) throw error;
  }
  if (session.access === access) await renew(session, ask);
  return send<T>(session, method, path, body, ask);
};

/** The one call by which every feature talks to the maker's server in the user's name. */
export const authed = async <T = unknown>(method: Method, path: string, body?: unknown): Promise<T> =>
  authedIn<T>(currentSession(), method, path, body);

/** The same for what somebody has pressed for: he can press again, and hears soon that the server is away. */
export const authedSoon = async <T = unknown>(method: Method, path: string, body?: unknown): Promise<T> =>
  authedIn<T>(currentSession(), method, path, body, rawSoon);

/** The same for somebody who stands waiting: asks once, since he would rather hear that the server is away. */
export const authedOnce = async <T = unknown>(method: Method, path: string, body?: unknown): Promise<T> =>
  authedIn<T>(currentSession(), method, path, body, rawOnce);
