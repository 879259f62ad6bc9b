/** What the buttons of Kakao, Naver and Apple in a site's row do. */
import type { LinkRow, SocialProvider } from '../../../contract/page.ts';
import { jwDialog } from '../../frame/dialog.ts';
import { toast } from '../../frame/messages.ts';
import { api } from '../../frame/state.ts';
import { openLogins, refuse, type Typed } from './logins.ts';
import { loadProviders, nameOf } from './providers.ts';

const MS = 8000;

/** With what was typed, the provider's own account is saved first. Answers whether the site is logged in to that way now. */
export async function logInByProvider(row: LinkRow, way: SocialProvider, typed: Typed): Promise<boolean> {
  const { id, label, social } = row;
  const name = nameOf(way);
  const brings = Boolean(typed.user && typed.pw);
  if (brings) {
    const { ok, message } = await api.saveProvider(way, typed.user, typed.pw);
    if (!ok) return refuse(message || `${name} 계정을 저장하지 못했어요.`);
    await loadProviders();
  }
  if (brings && social === way) {
    toast([`${name} 계정을 저장했어요.`, ' ', `${label} ${name} 로그인을 해 봐요.`], MS);
    await api.autoLogin(id);
    return true;
  }
  if (!brings && !(await mayChange(row, way))) return false;

  const isFirst = (await api.socialFirst(way, [id])).length > 0;
  const { ok, message } = await api.saveSocial(id, way);
  if (!ok) return refuse(message || '저장하지 못했어요.');
  if (!isFirst) {
    toast([label, ': ', `${name} 로그인 방식을 저장하고 로그인해 봐요.`], MS);
    return true;
  }
  toast(
    [
      label,
      ': ',
      `${name}로 처음 연결해요. 열린 창에서 ${name} 로그인(약관 동의)을 직접 해 주세요. 그 뒤로는 앱이 ${name} 버튼만 대신 눌러요.`,
    ],
    MS,
  );
  return openLogins([id]);
}

/** Another way is saved for the site: the user may not mean to give it up. */
async function mayChange({ label, social, pwSaved }: LinkRow, way: SocialProvider): Promise<boolean> {
  if (!pwSaved && (!social || social === way)) return true;
  const now = social ? `${nameOf(social)} 로그인` : '아이디·비밀번호 로그인';
  const question = [
    `${label}: 지금은 ${now}으로 저장돼 있어요.\n`,
    `${nameOf(way)} 로그인으로 바꿀까요?\n`,
    '(저장된 아이디·비밀번호는 지우지 않고 남겨 둬서 나중에 되돌릴 수 있어요)',
  ];
  return jwDialog('로그인 방식', question, { ok: '바꾸기', cancel: '취소' });
}
