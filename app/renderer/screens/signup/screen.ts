/** Making an account. */
import { showMsg } from '../../frame/messages.ts';
import { showView } from '../../frame/navigation.ts';
import { decoratePassword } from '../../frame/password.ts';
import type { Screen } from '../../frame/screen.ts';
import { $, api, atLogout } from '../../frame/state.ts';
import { whileBusy } from '../../frame/waiting.ts';
import { showLegal } from '../legal/screen.ts';
import { emptyPassword } from '../login/password-field.ts';
import { showNotice } from '../login/screen.ts';
import { vfOpen } from '../verify/screen.ts';

/**
 * The message in flaw() spells out the 8 as text, and that text is also a key in words.ts, so a
 * new limit has to change in all three places.
 */
const SHORTEST_PASSWORD = 8;

const field = (id: string) => $<HTMLInputElement>(id);

export const signup: Screen = {
  bind() {
    decoratePassword(field('signupPw'));
    decoratePassword(field('signupPw2'));
    $('toSignup').addEventListener('click', () => {
      showMsg('signupError');
      showView('signup');
    });
    $('signupTerms').addEventListener('click', () => showLegal('terms'));
    $('signupPrivacy').addEventListener('click', () => showLegal('privacy'));
    // Values typed for one account would otherwise still stand in the form after logout.
    atLogout(() => $<HTMLFormElement>('signupForm').reset());
    $('signupForm').addEventListener('submit', event => {
      // Without this the browser would submit the form itself and load a page over the running
      // one.
      event.preventDefault();
      doSignup();
    });
  },
};

/** What the user still has to put right, the first thing first. */
function flaw(email: string, password: string): string {
  // The first failing test wins, and '' means nothing is wrong. With an email given, "abc" typed
  // twice stops at the length test, since 3 < 8.
  if (!email) return '이메일을 입력해 주세요.';
  if (password.length < SHORTEST_PASSWORD) return '비밀번호는 8자 이상으로 입력해 주세요.';
  if (password !== field('signupPw2').value) return '비밀번호 확인이 달라요. 다시 입력해 주세요.';
  return field('signupAgree').checked ? '' : '이용약관과 개인정보처리방침에 동의해 주세요.';
}

async function doSignup(): Promise<void> {
  const email = field('signupEmail').value.trim();
  // Not trimmed, unlike the email: spaces are part of a password and count towards its length.
  const password = field('signupPw').value;
  const wrong = flaw(email, password);
  showMsg('signupError', wrong);
  if (wrong) return;

  const person = { name: field('signupName').value.trim(), phone: field('signupPhone').value.trim() };
  const reply = await whileBusy('signupButton', api.signup(email, password, true, person));
  // A reply that leaves out `verify` counts as no verification needed.
  if (reply.ok) welcome(email, password, reply.verify === true);
  else showMsg('signupError', reply.message || '가입에 실패했어요.');
}

/**
 * Both password fields are emptied, so the verify step gets the password as an argument and can't
 * read it from the form.
 */
function welcome(email: string, password: string, verify: boolean): void {
  field('signupPw').value = '';
  field('signupPw2').value = '';
  field('loginEmail').value = email;
  emptyPassword();
  showMsg('loginError');
  showNotice(
    verify
      ? '가입이 완료됐어요. 메일함의 인증 링크를 누른 뒤 로그인해 주세요.'
      : '가입이 완료됐어요. 로그인해 주세요.',
    { tone: 'ok', stays: true },
  );
  showView('login');
  if (verify) vfOpen(email, password);
}
