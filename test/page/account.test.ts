/** The account screens in the real program. */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import { PATHS, PROVIDERS } from '../../app/contract/server.ts';
import { DEMO, startPractice } from '../../practice/world.ts';
import { startApp, until } from '../app.ts';
import '../bridge.ts';
import { handsOn } from './hands.ts';

/**
 * Loaded by a dynamic import, so that it comes after `bridge.ts` and the other imports above have
 * run.
 */
const { rejoinDay } = await import('../../app/renderer/screens/account/screen.ts');

const practice = await startPractice();
const { server, serverUrl } = practice;
/** Accounts with an address to verify. The program asks for this once, at its start. */
server.provider = PROVIDERS.identity;

const app = await startApp({ practice });
after(async () => {
  await app.quit();
  await practice.close();
});
const { press, fill, valueIn, textOf, shown } = handsOn(app);

const says = (id: string, text: string) => until(text, async () => (await textOf(id)).includes(text));
const NEWCOMER = { email: 'new@naver.com', password: 'newpass99' };

/**
 * Does not wait for the outcome. Each caller waits for what it expects: an error, a dialog or the
 * application.
 */
const logIn = async ({ email, password }: { email: string; password: string }) => {
  // The last login may still be waiting for its answer when its session is over already.
  await until('a free button', () => app.ui('!loginButton.ariaBusy'));
  await fill({ loginEmail: email, loginPw: password });
  await press('loginButton');
};

test('a sign-up asks for one thing after the other', async () => {
  await logIn({ email: 'typo@naver.com', password: 'wrong-password' });
  await says('loginError', '맞지 않아요.');
  // Makes the password readable. The logout in the next test has to undo this, which is checked
  // there by the type of the field.
  await app.ui(`document.querySelector('#viewLogin .pw-eye').click()`);
  await press('toSignup');
  // The fields add up: each step fills in one thing more, and the form names the first flaw that
  // is left. The address has blanks around it and is accepted all the same. The message is there
  // right after the press, so nothing is waited for.
  const steps: [fields: Record<string, string>, flaw: string][] = [
    [{}, '이메일을 입력해 주세요.'],
    [{ signupEmail: ` ${NEWCOMER.email} ` }, '비밀번호는 8자 이상으로 입력해 주세요.'],
    [{ signupPw: NEWCOMER.password }, '비밀번호 확인이 달라요. 다시 입력해 주세요.'],
    [{ signupPw2: NEWCOMER.password }, '이용약관과 개인정보처리방침에 동의해 주세요.'],
  ];
  for (const [fields, flaw] of steps) {
    await fill(fields);
    await press('signupButton');
    assert.equal(await textOf('signupError'), flaw);
  }
  await press('signupAgree');
  await press('signupButton');
  await says('signupError', '이름을 입력해 주세요.');
});

test('a newcomer verifies his address and is then logged in and shown to the settings', async () => {
  // The number is given with the country's prefix. Further down the account is found by
  // 010-2345-6789, so both forms have to mean the same number.
  await fill({ signupName: '김새롬', signupPhone: '+82 10-2345-6789' });
  await press('signupButton');
  await says('loginNotice', '메일함의 인증 링크를 누른 뒤');
  assert.equal(await textOf('vfEmail'), NEWCOMER.email);
  assert.equal(await shown('vfMail'), true);
  // Neither form keeps the password while the address waits to be verified, and the error of the
  // failed login before is gone.
  assert.deepEqual([await valueIn('signupPw'), await valueIn('loginPw')], ['', '']);
  assert.equal(await textOf('loginError'), '');

  // Pressed before the link was opened: the user's word is not enough, and the dialog stays.
  await press('vfDone');
  await says('vfNote', '아직 인증이 확인되지 않았어요.');
  await press('vfResend');
  await says('vfNote', '인증 메일을 다시 보냈어요.');

  // Follows the link as the user would in his mail. Only its path and query are used, at the
  // address where the practice server listens.
  const { pathname, search } = new URL(server.mails.at(-1)!.link);
  await fetch(serverUrl + pathname + search);
  await press('vfDone');
  await says('dlgTitle', '처음 사용을 환영합니다');
  assert.equal(await textOf('sideEmail'), NEWCOMER.email);
  assert.equal(await shown('verify'), false);
  await press('dlgOk');
  await until('the settings', () => shown('page-settings'));

  // The settings show the number as it was typed at the sign-up. After the logout the same field
  // has to be empty.
  assert.equal(await valueIn('signupPhone'), '+82 10-2345-6789');
  // Each of these texts begins with the same word and a blank, so that one search through all
  // fields finds whatever a logout has left for the next user.
  await fill({ repText: '내 제보', autoUrl: '내 주소', kbKw: '내 상품' });
  await app.ui(`document.querySelector('.nav[data-page=link]').click()`);
  await until('a mall', () => app.ui(`document.querySelectorAll('.link-row .pw > input').length`));
  await app.ui(`void (document.querySelector('.link-row .pw > input').value = '내 아이디')`);
  await press('logout');
  await until('the login view', () => shown('viewLogin'));
  // Looks at every field of the page and not just at those filled above, so a text that was copied
  // elsewhere would show up too.
  const typed = `[...document.querySelectorAll('input, textarea')].filter(field => field.value.includes('내 '))`;
  assert.equal(await app.ui(`${typed}.length`), 0);
  // What was typed for the sign-up belongs to the last user as well, and so does his consent.
  assert.deepEqual([await valueIn('signupPhone'), await app.ui('signupAgree.checked')], ['', false]);
  assert.equal(await textOf('loginNotice'), '');
  assert.equal(await app.ui('loginPw.type'), 'password');
  // The address was not saved, so it is typed first.
  await until('the empty address in hand', () =>
    app.ui(`loginEmail.value === '' && document.activeElement === loginEmail`),
  );
});

test('an unverified address is known by its login, and its inbox only where there is one', async () => {
  // Signed up past the form, with an address whose provider is not known: the dialog then has no
  // button that leads to the inbox, unlike the one for naver.com above.
  await app.api('signup', 'x@unknown.kr', NEWCOMER.password, true, { name: '이', phone: '01099998888' });
  await logIn({ email: 'x@unknown.kr', password: NEWCOMER.password });
  await until('the dialog', () => shown('verify'));
  assert.equal(await shown('vfMail'), false);
  await press('vfClose');
});

test('a lost e-mail address and a lost password are found again', async () => {
  await press('toFindId');
  await press('findIdButton');
  assert.equal(await textOf('findIdMsg'), '이름과 휴대폰 번호를 입력해 주세요.');
  await fill({ findName: '김새롬', findPhone: '010-0000-0000' });
  await press('findIdButton');
  await says('findIdMsg', '가입한 계정을 찾지 못했어요.');
  // The name is kept from the first try. Only the number was wrong, which shows that both have to
  // fit.
  await fill({ findPhone: '010-2345-6789' });
  await press('findIdButton');
  await says('findIdMsg', `가입한 아이디: ${NEWCOMER.email}`);

  // The address typed for the login is carried over into the form for the lost password, without
  // its blanks.
  await fill({ loginEmail: ` ${NEWCOMER.email} ` });
  await press('toFindPw');
  assert.equal(await valueIn('resetEmail'), NEWCOMER.email);
  await press('resetButton');
  await says('resetMsg', '비밀번호 재설정 메일을 보냈어요.');
  assert.deepEqual([server.mails.at(-1)!.kind, server.mails.at(-1)!.to], ['reset', NEWCOMER.email]);
  await app.ui(`document.querySelector('#viewFind [data-to-login]').click()`);
});

test('changed terms are put before anything else, and again when the answer was lost', async () => {
  // The newcomer agreed to other terms than these, so his next login has to ask him.
  server.termsVersion = '2027-01-01';
  // Fails once: his consent is sent, but never confirmed. He may stay logged in for now, and is
  // asked again at the next login.
  server.serve(`POST ${PATHS.termsAgree}`, { status: 500, body: {}, times: 1 });
  await logIn(NEWCOMER);
  await says('dlgTitle', '약관 변경 안내');
  await press('dlgOk');
  await says('toast', '서버에 문제가 생겼어요. 잠시 후 다시 시도해 주세요.');
  assert.equal((await app.api('state'))!.auth.loggedIn, true);

  await press('logout');
  await until('the login view', () => shown('viewLogin'));
  await logIn(NEWCOMER);
  await says('dlgTitle', '약관 변경 안내');
  // Whoever declines is logged out again, so nobody gets into the application past the new terms.
  await press('dlgCancel');
  await until('the login view', () => shown('viewLogin'));
});

test('a login elsewhere ends this one, and says so', async () => {
  await logIn(DEMO);
  await until('the application', () => shown('viewApp'));
  // A field half filled and an open dialog with a password: both have to be gone when the session
  // ends without the user's doing.
  await fill({ tgToken: 'half a token' });
  await press('openDel');
  await fill({ delPw: DEMO.password });
  // The server ends the session and the program is not told. It finds out by itself within the
  // minute that passes next.
  server.revoke(DEMO.email);
  await app.clock.advance(60_000);
  await says('loginNotice', '다른 기기에서 로그인되어 이 기기는 로그아웃되었어요.');
  assert.equal(await shown('del'), false);
  for (const id of ['delPw', 'loginPw', 'tgToken']) assert.equal(await valueIn(id), '', id);
  // An open dialog makes the page behind it inert. If that outlived the dialog, nobody could log
  // in again.
  assert.equal(await app.ui('viewLogin.inert'), false);
});

test('an account goes only with its password', async () => {
  await logIn(DEMO);
  await until('the application', () => shown('viewApp'));
  await press('openDel');
  await press('delOk');
  assert.equal(await textOf('delMsg'), '비밀번호를 입력해 주세요.');
  await fill({ delPw: 'wrong-password' });
  await press('delOk');
  await says('delMsg', '이메일 또는 비밀번호가 맞지 않아요.');
  await fill({ delPw: DEMO.password });
  await press('delOk');
  await says('dlgTitle', '탈퇴 완료');
  assert.equal(await shown('viewLogin'), true);
  await press('dlgOk');
  // The same password was right a moment ago; that it is refused shows that the account is gone at
  // the server and not only here.
  await logIn(DEMO);
  await says('loginError', '맞지 않아요.');
});

/**
 * From 31 January, 30 days lead to 2 March, or to 1 March in a leap year; from 5 December they
 * lead into the next year.
 */
const leaving: [year: number, month: number, day: number, back: string][] = [
  [2027, 1, 31, '2027-03-02'],
  [2028, 1, 31, '2028-03-01'],
  [2026, 12, 5, '2027-01-04'],
];
for (const [year, month, day, back] of leaving) {
  // `Date` counts months from 0. The time is a minute before midnight, since the day must come
  // from the date and not from the hours that have passed.
  test(`who leaves 30 days before ${back} may come back then`, () =>
    assert.equal(rejoinDay(new Date(year, month - 1, day, 23, 59)), back));
}
