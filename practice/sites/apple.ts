/**
 * Apple accounts, by which visitors log in to other sites. Id and password are typed into a frame from another host, one
 * after the other. Habits: `code`, the password alone is not enough.
 */
import type { Answer } from '../exchange.ts';
import { DEMO } from '../server/accounts.ts';
import { sessionCookies } from './login.ts';
import { page } from './page.ts';
import { sendBack } from './provider.ts';
import type { Site, Visit } from './site.ts';

/**
 * One address serves as the frame's source and as the key of both routes, so the form posts back
 * to where it was loaded from.
 */
const SIGN_IN = 'idmsa.apple.com/appleauth/auth/authorize/signin';
/**
 * The cookie set at login must be the one by which the site knows its session, so both take it
 * from here.
 */
const IDENTITY = { domains: ['apple.com'], session: ['myacinfo'] };

const frame = (main: string, headers = {}): Answer => ({
  headers,
  body: `<!doctype html><html lang="ko"><meta charset="utf-8"><title>로그인</title><style>[hidden]{display:none}form{display:grid;gap:8px}input,button{font:inherit;padding:10px}</style>${main}`,
});

const HINT = `<small>연습용 로그인이에요. 비밀번호는 ${DEMO.password}이에요.</small>`;
/**
 * The first submit only uncovers the password field, and only if an account name is filled in; the
 * handler returns false and nothing is sent. With the field visible the next submit goes through.
 */
const form = (said = '') =>
  frame(`<form method="post"><input type="text" id="account_name_text_field" name="accountName" placeholder="이메일 또는 전화번호">
<input type="password" id="password_text_field" name="password" placeholder="암호" hidden>${said}
<label><input type="checkbox" id="remember-me"> 로그인 상태 유지</label><button type="submit" id="sign-in" aria-label="계속">→</button>${HINT}</form>
<script>document.forms[0].onsubmit = ({ target }) => {
  const { password, accountName } = target;
  if (!password.hidden) return true;
  password.hidden = !accountName.value;
  return false;
}</script>`);

const BOXES = '<input class="form-security-code-input" maxlength="1" size="1">'.repeat(6);

const logIn = ({ form: sent, habits }: Visit): Answer => {
  if (sent.get('password') !== DEMO.password) {
    return form('<p id="errMsg">Apple 계정 또는 암호가 올바르지 않습니다.</p>');
  }
  // This stops before a cookie is set, so the visitor stays signed out.
  if (habits.has('code')) {
    return frame(`<h1>이중 인증</h1><p>다른 기기에 표시된 확인 코드를 입력하십시오.</p>${BOXES}`);
  }
  // The cookie comes with the same answer as the message, so it is there when the outer page
  // reloads.
  return frame(`<script>parent.postMessage('done', 'https://appleid.apple.com')</script>`, {
    'Set-Cookie': sessionCookies(IDENTITY),
  });
};

/**
 * Only a message from the frame's host reloads the page, which then finds the visitor signed in
 * and sends him back.
 */
const frameHolder = `<iframe id="aid-auth-widget-iFrame" src="https://${SIGN_IN}" width="460" height="400" style="border:0"></iframe>
<script>addEventListener('message', ({ origin }) => origin === 'https://idmsa.apple.com' && location.reload())</script>`;

export const APPLE: Site = {
  id: 'apple',
  ...IDENTITY,
  pages: {
    'appleid.apple.com/auth/authorize': visit =>
      visit.signedIn
        ? sendBack(visit)
        : page({
            title: 'Apple 계정으로 로그인',
            colour: '#1d1d1f',
            main: `<h1>Apple 계정</h1>${frameHolder}`,
          }),
    [SIGN_IN]: () => form(),
    [`POST ${SIGN_IN}`]: logIn,
  },
};
