/** The user's account on the maker's server. */
import { flag, optText, record, recordOrNone, text, truthy } from './convert.ts';
import { ask, type Result } from './row.ts';
import type { AuthConfig, AuthState } from './types.ts';

/**
 * Spread into `REQUESTS`, so each key becomes a member of the page's bridge; the same key in a
 * group spread later would silently replace the row here. The converters in a row's last call
 * stand in the order of the handler's arguments, so moving one changes both sides. `authConfig`
 * and `logout` can answer null, which callers must check.
 */
export const ACCOUNT = {
  login: ask<Result<{ auth: AuthState }>>('auth:login')(
    text,
    text,
    record({ saveEmail: truthy, savePw: truthy, autoLogin: truthy }),
  ),
  openMail: ask('auth:openMail')(optText(100)),
  signup: ask<Result<{ verify?: boolean }>>('auth:signup')(
    text,
    text,
    flag,
    recordOrNone({ name: optText(40), phone: optText(20) }),
  ),
  authConfig: ask<AuthConfig | null>('auth:config', null)(),
  findId: ask<Result<{ email: string }>>('auth:findId', {
    ok: false,
    message: '이름과 휴대폰 번호를 입력해 주세요.',
  })(optText(40), optText(20)),
  resetPassword: ask<Result>('auth:resetPassword', { ok: false, message: '이메일 형식이 올바르지 않아요.' })(
    optText(200),
  ),
  logout: ask<AuthState | null>('auth:logout', null)(),
  termsAgree: ask('auth:termsAgree')(optText(40)),
  deleteAccount: ask<Result>('auth:delete', { ok: false, message: '비밀번호를 입력해 주세요.' })(
    optText(128),
  ),
};
