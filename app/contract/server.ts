/**
 * The maker's server: every path, field and word, written once for the program and for whatever answers it.
 * JSON over HTTPS. A failure answers `{ error: { code, message } }` with its HTTP status.
 */

export const PATHS = {
  health: '/v1/health',
  authConfig: '/v1/auth/config',
  login: '/v1/auth/login',
  signup: '/v1/auth/signup',
  refresh: '/v1/auth/refresh',
  logout: '/v1/auth/logout',
  findId: '/v1/auth/find-id',
  identityLogin: '/v1/auth/fb/login',
  identitySignup: '/v1/auth/fb/signup',
  me: '/v1/me',
  deleteAccount: '/v1/me/delete',
  termsAgree: '/v1/me/terms-agree',
} as const;

/** Headers of every request besides `Content-Type`. */
export const VERSION_HEADER = 'X-JW-Ver';
export const bearer = (token: string) => `Bearer ${token}`;

/** Who checks e-mail and password. */
export const PROVIDERS = { own: 'own', identity: 'firebase' } as const;

/** Codes that the program tells apart. */
export const CODES = {
  sessionRevoked: 'SESSION_REVOKED',
  noSession: 'NO_SESSION',
  emailNotVerified: 'EMAIL_NOT_VERIFIED',
  emailExists: 'EMAIL_EXISTS',
  badLogin: 'BAD_LOGIN',
} as const;

export interface ServerFailure {
  error: { code: string; message: string };
}

export interface UserRecord {
  email: string;
  terms?: { needs_consent: boolean; version: string };
}

/** Every token reply replaces the refresh token held so far. `expires_in` is in seconds. */
export interface TokenReply {
  access_token: string;
  refresh_token: string;
  expires_in: number;
  user?: UserRecord;
}

export interface HealthAnswer {
  ok: true;
  version: string;
  terms_version: string;
  /** The oldest version of the program that still works with the server. */
  min_version: string;
}

export interface AuthConfigAnswer {
  provider: (typeof PROVIDERS)[keyof typeof PROVIDERS];
  terms_version: string;
  firebase?: { api_key: string };
}
