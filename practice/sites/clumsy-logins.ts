/** Login pages on which a saved login can go astray. A test puts them in the place of a mall's own. */
import type { Answer } from '../exchange.ts';
import { redirect } from './site.ts';
import { STRANGER_PAGE } from './stranger.ts';

const page = (body: string): Answer => ({
  body: `<!doctype html><html lang="ko"><meta charset="utf-8"><title>로그인</title>${body}`,
});

const FORM =
  '<form method="post"><input name="id" placeholder="아이디"><input type="password" name="password" placeholder="비밀번호"><button>로그인</button></form>';
const FRAME = `<iframe src="${STRANGER_PAGE}" width="600" height="400"></iframe>`;

export const CLUMSY_LOGINS = {
  /** Sends its visitors to a stranger. */
  elsewhere: redirect(STRANGER_PAGE),
  /** Shows its own form, and gives way to a stranger's in the same moment. */
  leaving: page(`${FORM}<script>location.href = '${STRANGER_PAGE}'</script>`),
  /** Holds a stranger's form, and none of its own. */
  framing: page(`<h1>로그인</h1>${FRAME}`),
  /** Holds both. */
  framingBeside: page(`${FRAME}${FORM}`),
  /** Has a form for guests who look up an order, and one for new passwords, but none to log in. */
  otherForms: page(`
<form method="post"><input name="order_name" placeholder="주문자명"><input name="order_id" placeholder="주문번호"><input type="password" name="order_password" placeholder="비회원 주문 비밀번호"><button>조회</button></form>
<form method="post"><input name="id"><input type="password" name="new1"><input type="password" name="new2"><button>변경</button></form>`),
  /** Have one with an id and a password that does something else, as only its heading or its button says. */
  signingUp: page(
    `<header><a href="/app/login">로그인</a></header><h2>회원가입</h2>${FORM.replace('>로그인<', '>다음<')}`,
  ),
  signingUpHere: page(
    FORM.replace(
      '<button>로그인</button>',
      '<button type="button">가입하기</button><button type="button">로그인</button><a href="/app/login">로그인</a>',
    ),
  ),
  quitting: page(
    `<h1><img alt="회원 탈퇴" width="90" height="20"></h1><h2>본인 확인</h2>${FORM.replace('>로그인<', '>확인<')}`,
  ),
  quittingPlainly: page(
    `<div><i></i>회원<b>탈퇴</b></div>${FORM.replace('>로그인<', '>확인<').replace('</form>', '<button type="button">다른 아이디로 로그인</button></form>')}`,
  ),
  lookingUp: page(FORM.replace('>로그인<', '>비회원 주문조회<')),
  changing: page(`<h3>비밀번호 변경</h3>${FORM.replace('>로그인<', '>확인<')}`),
  /** Has one to log in, with much around it that speaks of other things. */
  advertising: page(
    `<h2>신규 회원가입 쿠폰 3만원</h2>${FORM.replace('</form>', '<button type="button">회원가입</button></form>')}<h2>비회원 주문조회</h2>`,
  ),
  /** Tells those who have left the mall that they can't log in. */
  barring: page(`<p>탈퇴한 회원은 30일 동안 로그인할 수 없습니다.</p>${FORM}<a href="/quit">회원탈퇴</a>`),
  /** Have a form of their own that nobody sees. */
  transparent: page(`<div style="opacity:.01">${FORM}</div>`),
  clipped: page(`<div style="clip-path:inset(50%)">${FORM}</div>`),
  flat: page(`<div style="height:0;overflow:hidden">${FORM}</div>`),
  covered: page(`${FORM}<div style="position:fixed;inset:0;background:#fff">특가</div>`),
  /** Have one that sends what is typed to a stranger. */
  sendingAway: page(FORM.replace('<form', `<form action="${STRANGER_PAGE}"`)),
  buttonSendingAway: page(FORM.replace('<button', `<button formaction="${STRANGER_PAGE}"`)),
  /** Empties its fields once, after somebody has begun to type. */
  emptying: page(`${FORM}<script>
addEventListener('input', () => setTimeout(() => document.forms[0].reset()), { once: true })</script>`),
  /** Until its script begins, the browser would put the password into the address. */
  late: page(`${FORM.replace('method="post"', '')}<script>
function begin() {
  document.forms[0].onsubmit = ({ target }) => { target.method = 'post'; target.submit(); return false }
}</script>`),
  /** Answers nobody while it sends the login. */
  thinking: page(`${FORM}<script>
let sent = 0;
document.forms[0].onsubmit = () => {
  document.title = ++sent;
  for (const end = performance.now() + 500; performance.now() < end; );
  return false;
}</script>`),
} satisfies Record<string, Answer>;
