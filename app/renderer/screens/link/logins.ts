/** What the buttons of a site do. Each tells the user how it went. */
import type { LinkRow } from '../../../contract/page.ts';
import { logInByChrome } from '../../frame/link-status.ts';
import { CRED_ONLY } from '../../frame/links.ts';
import { toast } from '../../frame/messages.ts';
import { api } from '../../frame/state.ts';
import { isNoAccount } from './rules.ts';

const MS = 6000;

export interface Typed {
  user: string;
  pw: string;
  saveId: boolean;
  savePw: boolean;
}

/** Opens login windows, one after the other. */
export async function openLogins(ids: string[]): Promise<boolean> {
  const { ok, message } = await api.linkLogin(ids);
  return ok || refuse(message || '로그인 창을 열지 못했어요.');
}

/** The user logs in by himself. */
export async function logInDirectly(row: LinkRow): Promise<boolean> {
  return row.viaChrome ? logInByChrome(row) : openLogins([row.id]);
}

/** Logs in with what was typed or, if nothing was, with what is saved. Answers whether it worked, null if none began. */
export async function saveAndLogIn(row: LinkRow, typed: Typed): Promise<boolean | null> {
  const { id, uid, pwSaved, autoSupported, social, idpwKept } = row;
  if (typed.user && typed.pw && isNoAccount(id, typed.user)) {
    return refuse('이 사이트는 이메일 주소로 로그인해요. 아이디 칸에 이메일을 넣어 주세요.');
  }
  if (CRED_ONLY.has(id)) return prepareLogin(row, typed);
  if (social && !typed.pw && autoSupported) {
    // His own id stands there again: he wants to go back to it.
    if (idpwKept && typed.user === uid) {
      const back = await api.linkModeId(id);
      if (!back.ok) return tellEnd(row, back);
    }
    return tellEnd(row, await api.autoLogin(id));
  }
  const untouched = !typed.pw && typed.user === uid;
  if (row.viaChrome || !autoSupported || (untouched && !pwSaved)) return logInDirectly(row);
  if (untouched) return tellEnd(row, await api.autoLogin(id));
  if (!typed.user || !typed.pw) return refuse('아이디와 비밀번호를 입력해 주세요.');
  return tellEnd(row, await api.linkAccount(id, { ...typed, login: true }));
}

/** Here the site asks for a code, too: the window opens with the account filled in. */
async function prepareLogin({ id, label, uid }: LinkRow, { user, pw }: Typed): Promise<boolean> {
  if (user && pw) {
    const account = { user, pw, saveId: true, savePw: true, login: false };
    const { ok, message } = await api.linkAccount(id, account);
    if (!ok) return refuse(message || '계정을 저장하지 못했어요.');
  } else if (!uid) {
    return refuse('아이디와 비밀번호를 넣고 [로그인]을 눌러 주세요.');
  }
  if (!(await openLogins([id]))) return false;
  toast([label, ': ', '로그인 창에 아이디·비밀번호를 넣었어요. 보안코드만 직접 입력해 주세요.'], MS);
  return true;
}

export function refuse(why: string): false {
  toast(why);
  return false;
}

/** What follows the site's name. */
const ENDS: Record<string, string[]> = {
  ok: [' 로그인했어요.'],
  blocked: [
    '가 접속을 제한했어요. 우회하지 않고 멈췄어요. 잠시 뒤 창 아이콘(직접 로그인)으로 로그인해 주세요.',
  ],
  needs_user: [': ', '추가 확인(인증·캡차)이 필요해요. 창 아이콘(직접 로그인)으로 로그인해 주세요.'],
  bad: [': ', '아이디나 비밀번호가 맞지 않아요.'],
};
const UNFINISHED = [' 로그인을 끝내지 못했어요. 창 아이콘(직접 로그인)으로 로그인해 주세요.'];

function tellEnd(
  { label }: LinkRow,
  { result, message }: { result?: string; message?: string },
): boolean | null {
  const end = ENDS[result ?? ''];
  if (!end && message) toast(message, MS);
  else toast([label, ...(end ?? UNFINISHED)], MS);
  return result === undefined ? null : result === 'ok';
}
