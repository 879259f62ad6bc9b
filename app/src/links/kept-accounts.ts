/** Accounts that the user has typed or chosen once, under a site's id or the key of a provider. */
import type { Result } from '../../contract/page/row.ts';
import { refuse } from '../../contract/page.ts';
import { str } from '../core/requests.ts';
import * as store from '../core/store.ts';
import { tell } from './link-states.ts';
import { dropBad, resetBad } from './login-guard.ts';

export const USER = 100;
const PASSWORD = 200;

export const NO_AUTO = '이 판매처는 자동 로그인을 지원하지 않아요. 로그인 창에서 직접 로그인해 주세요.';
export const NOT_TYPED = '아이디와 비밀번호를 모두 입력해 주세요.';
export const NOT_STORED = '이 컴퓨터에서 안전하게 저장할 수 없어요(Windows 보안 저장소 사용 불가).';
export const NOT_FORGOTTEN = '저장된 계정을 지우지 못했어요. 잠시 뒤 다시 시도해 주세요.';

/** What spoke against the last account is forgotten. */
export const keep = (key: string, given: string, typed: string): Result => {
  const user = str(given, USER);
  const pw = typed.slice(0, PASSWORD);
  if (!user || !pw) return refuse(NOT_TYPED);
  if (!store.setCred(key, user, pw)) return refuse(NOT_STORED);
  resetBad(key);
  tell();
  return { ok: true };
};

export const forget = (key: string): Result => {
  if (!store.delCred(key)) return refuse(NOT_FORGOTTEN);
  dropBad(key);
  tell();
  return { ok: true };
};
