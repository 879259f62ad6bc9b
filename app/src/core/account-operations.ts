/** What the user does with his account on the maker's server. A failure carries the text that the user is to read. */
import type { AuthState } from '../../contract/page/types.ts';
import {
  CODES,
  type DeleteBody,
  type FindIdAnswer,
  type FindIdBody,
  IDENTITY,
  type IdentityLoginBody,
  type IdentitySignupBody,
  type LoginBody,
  type MeAnswer,
  PATHS,
  PROVIDERS,
  type SignupBody,
  type TokenReply,
} from '../../contract/server.ts';
import { deviceId } from './device-id.ts';
import { authConfig, fb } from './identity-service.ts';
import { raw, rawOnce, ServerError } from './server-request.ts';
import {
  authedIn,
  begin,
  currentSession,
  end,
  leave,
  publicState,
  restored,
  type Session,
  userIn,
} from './session.ts';

const credentials = (email: string, password: string) => ({ email, password, returnSecureToken: true });

const sendVerifyMail = (idToken: string) =>
  fb('sendOobCode', { requestType: IDENTITY.verifyMail, idToken }).catch(() => null);

// ---- logging in -----------------------------------------------------------------------------------------

/** At the server itself. */
export const login = (email: string, password: string, persist: boolean): Promise<AuthState> =>
  begin(persist, () => {
    const body: LoginBody = { email, password, device_id: deviceId() };
    return raw<TokenReply>('POST', PATHS.login, body);
  });

/** At the identity service, whose token the server takes for its own. */
export const fbLogin = (email: string, password: string, persist: boolean): Promise<AuthState> =>
  begin(persist, async () => {
    const { idToken } = await fb('signInWithPassword', credentials(email, password));
    const body: IdentityLoginBody = { id_token: idToken, device_id: deviceId() };
    try {
      return await raw<TokenReply>('POST', PATHS.identityLogin, body);
    } catch (error) {
      if (!(error instanceof ServerError) || error.code !== CODES.emailNotVerified) throw error;
      await sendVerifyMail(idToken);
      const message = '이메일 인증을 먼저 해 주세요. 인증 메일을 다시 보냈어요.';
      throw new ServerError(error.status, error.code, message);
    }
  });

// ---- signing up -----------------------------------------------------------------------------------------

export const signup = (email: string, password: string, termsVersion: string): Promise<unknown> => {
  const body: SignupBody = { email, password, agree_terms: true, terms_version: termsVersion };
  return raw('POST', PATHS.signup, body);
};

/** A new account at the identity service, or the one that this password already opens there. */
const identityAccount = async (email: string, password: string) => {
  try {
    return { ...(await fb('signUp', credentials(email, password))), isNew: true };
  } catch (error) {
    if (!(error instanceof ServerError) || error.code !== CODES.emailExists) throw error;
  }
  try {
    return { ...(await fb('signInWithPassword', credentials(email, password))), isNew: false };
  } catch {
    throw new ServerError(
      409,
      CODES.emailExists,
      '이미 가입된 이메일이에요. 로그인하거나 비밀번호 찾기를 이용해 주세요.',
    );
  }
};

export const fbSignup = async (given: {
  email: string;
  password: string;
  name: string;
  phone: string;
  termsVersion: string;
}): Promise<{ ok: true; verify: boolean }> => {
  const { email, password, name, phone, termsVersion } = given;
  const { idToken, isNew } = await identityAccount(email, password);
  const body: IdentitySignupBody = {
    id_token: idToken,
    name,
    phone,
    agree_terms: true,
    terms_version: termsVersion,
  };
  try {
    await raw('POST', PATHS.identitySignup, body);
  } catch (error) {
    // Else the address would be taken at the next try.
    if (isNew) await fb('delete', { idToken }).catch(() => null);
    throw error;
  }
  if (isNew) await sendVerifyMail(idToken);
  return { ok: true, verify: isNew };
};

// ---- help with a lost login -----------------------------------------------------------------------------

export const fbResetPassword = async (email: string): Promise<{ ok: true }> => {
  await fb('sendOobCode', { requestType: IDENTITY.resetMail, email });
  return { ok: true };
};

export const findId = (name: string, phone: string): Promise<FindIdAnswer> => {
  const body: FindIdBody = { name, phone };
  return raw('POST', PATHS.findId, body);
};

// ---- the running session --------------------------------------------------------------------------------

const readUser = async (session: Session) => {
  const answer = await authedIn<Partial<MeAnswer> | null>(session, 'GET', PATHS.me);
  const user = userIn(answer?.user ?? answer);
  if (user.email) session.user = user;
};

export const tryRestore = async (): Promise<AuthState> => {
  const session = restored();
  if (!session) return publicState();
  try {
    await readUser(session);
  } catch (error) {
    if (error instanceof ServerError && [401, 403].includes(error.status)) end(session);
  }
  return publicState();
};

/** Asks the server whether the session still holds; one that does not has ended when this answers. */
export const checkSession = async (): Promise<AuthState> => {
  if (publicState().loggedIn) await readUser(currentSession()).catch(() => null);
  return publicState();
};

/** The session is over at once; the answer comes when the server has been told, or could not be. */
export const logout = async (): Promise<AuthState> => {
  const token = leave();
  if (token) await rawOnce('POST', PATHS.logout, undefined, token).catch(() => null);
  return publicState();
};

const proofOf = async (session: Session, password: string): Promise<DeleteBody> => {
  const { provider } = await authConfig();
  if (provider !== PROVIDERS.identity) return { confirm: true, password };
  const email = session.user?.email;
  if (!email)
    throw new ServerError(0, 'NO_EMAIL', '계정 정보를 확인할 수 없어요. 다시 로그인한 뒤 시도해 주세요.');
  const { idToken } = await fb('signInWithPassword', credentials(email, password));
  return { confirm: true, id_token: idToken };
};

export const deleteAccount = async (password: string): Promise<AuthState> => {
  const session = currentSession();
  const proof = await proofOf(session, password);
  await authedIn(session, 'POST', PATHS.deleteAccount, proof);
  if ('id_token' in proof) await fb('delete', { idToken: proof.id_token }).catch(() => null);
  end(session);
  return publicState();
};
