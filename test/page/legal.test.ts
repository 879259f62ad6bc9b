/** The dialog of the terms and the privacy policy in the running program. */
import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import { type RunningApp, startApp } from '../app.ts';

let app: RunningApp;
before(async () => {
  app = await startApp();
});
after(() => app?.quit());

/**
 * What was visible at the moment of opening. It is collected before the dialog is scrolled and
 * closed again.
 */
interface Shown {
  title: string;
  /** The chat buttons stand as a mark of their own. */
  text: string;
  version: string;
  scrolled: number;
}

/** Opens a document by its link in the sign-up view and tells what the user sees. */
const open = (link: 'signupTerms' | 'signupPrivacy', setUp = '') =>
  app.ui<Shown>(`(() => {
    ${setUp}
    document.getElementById('${link}').click();
    const body = document.getElementById('legalText');
    const shown = {
      title: document.getElementById('legalTitle').textContent,
      text: [...body.childNodes].map(node => (node.tagName === 'BUTTON' ? '<chat>' : node.textContent)).join(''),
      version: document.getElementById('legalVersion').textContent,
      scrolled: body.scrollTop,
    };
    body.scrollTop = 500;
    document.getElementById('legalOk').click();
    return shown;
  })()`);

// The opener leaves each document scrolled down to 500, so the 0 of the second one shows that
// opening goes back to the top.
test('each document opens from its top, with its own chat buttons', async () => {
  const privacy = await open('signupPrivacy');
  const terms = await open('signupTerms');
  // One mark divides the text into two pieces, so the number of chats is the pieces less one.
  const chats = ({ text }: Shown) => text.split('<chat>').length - 1;
  assert.deepEqual([privacy.title, chats(privacy)], ['개인정보처리방침', 2]);
  assert.deepEqual([terms.title, chats(terms), terms.scrolled], ['이용약관', 1, 0]);
  assert.match(terms.version, /^문서 버전 \d{4}-\d\d-\d\d$/);
  // A placeholder that was not filled in would still show its braces.
  assert.doesNotMatch(privacy.text + terms.text, /[{}]/, 'a particular of the operator is missing');
});

test('a text is shown as written, never as markup', async () => {
  // The placeholder must become a button while the tags stay visible. Had they been read as
  // markup, the text would lack them.
  const text = '{{KAKAO}}<b>굵게</b>\n\n  끝';
  const shown = await open('signupTerms', `JW_LEGAL = { terms: ${JSON.stringify(text)} }`);
  assert.deepEqual([shown.text, shown.version], ['<chat><b>굵게</b>\n\n  끝', '']);
});

test('without the texts the dialog says so', async () => {
  // The texts stay replaced in the page from the test before, so a test that needs the real ones
  // must run earlier.
  const shown = await open('signupPrivacy', 'JW_LEGAL = undefined');
  assert.deepEqual([shown.text, shown.version], ['문서를 불러오지 못했어요.', '']);
});
