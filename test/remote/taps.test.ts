/** What the user does on his phone is done to what he sees there, or not at all. */
import assert from 'node:assert/strict';
import path from 'node:path';
import { test } from 'node:test';
import type { LiveCommand, LiveFrame } from '../../app/contract/server.ts';
import { advance } from '../../app/src/core/clock.ts';
import type * as hands from '../../app/src/links/users-hands.ts';
import { BELOW, EDGE, ROW_H } from '../../app/src/remote/live/choices.ts';
import { saysSame } from '../../app/src/remote/live/page/things.ts';
import { EYE_MS, Screen } from '../../app/src/remote/live/screen.ts';
import { until } from '../app.ts';
import { act, app, open, part, tapAt } from './at-live-page.ts';

const HANDS = path.join(import.meta.dirname, '../../app/src/links/users-hands.ts');

test('a clock that runs is no change', () => {
  // `passed` is in seconds. From one hour to 59분 57초 is 3600 − 3597 = 3, which fits; 09:00 to
  // 11:00 can't come of 5 seconds. Where 255 becomes 260, a clock beside it that runs as it should
  // must not hide the other change.
  const CASES: [before: string, now: string, passed: number, isSame: boolean][] = [
    ['구매 00:10:00 남음', '구매 00:09:58 남음', 2, true],
    ['구매 1시간 0분 0초', '구매 59분 57초', 3, true],
    ['구매 0 0 : 1 0 : 0 0', '구매 0 0 : 0 9 : 5 8', 2, true],
    ['구매 00 10 00', '구매 00 09 58', 2, true],
    ['09:00 도착', '11:00 도착', 5, false],
    ['구매 00:10:00 255', '구매 00:09:58 260', 2, false],
    ['주문 100234', '주문 100235', 5, false],
    ['255', '260', 9, false],
  ];
  for (const [before, now, passed, isSame] of CASES) assert.equal(saysSame(before, now, passed), isSame, now);
});

test('who taps sooner than he can see the next picture means the one before', async () => {
  const screen = new Screen();
  const leaves = (number: number) =>
    screen.hasLeft([{ frame: { page: screen.page } as LiveFrame, picture: { part: 0, number, noted: 0 } }]);
  const meant = () => screen.pictureAt(0)?.number;
  // The first picture counts at once, since there is none before it. Pictures 2 and 3 then leave
  // together, and until `EYE_MS` has gone by a tap still means 1; after that it means 3, the
  // latest.
  leaves(1);
  assert.equal(meant(), 1);
  await advance(EYE_MS);
  for (const number of [2, 3]) leaves(number);
  assert.equal(meant(), 1);
  await advance(EYE_MS);
  assert.equal(meant(), 3);
});

/** The list uses its buttons again for the next line; how many look at each of them changes all the time. */
const CART = `<style>body{margin:0;height:3000px} li{height:60px} button{width:200px;height:40px}</style><ul id="list"></ul>
<script>
  let lines = ['덩크', '에어포스', '조던', '삼바', '가젤', '스탠스미스'];
  const gone = [];
  const draw = () => {
    while (list.children.length > lines.length) list.lastChild.remove();
    while (list.children.length < lines.length) list.insertAdjacentHTML('beforeend', '<li><b></b><button class="trash"></button><i></i></li>');
    lines.forEach((line, at) => { list.children[at].firstChild.textContent = line });
  };
  list.onclick = ({ target }) => {
    if (target.localName !== 'button') return;
    gone.push(...lines.splice([...list.children].indexOf(target.parentElement), 1));
    document.title = gone.join();
    draw();
  };
  draw();
  let many = 90;
  setInterval(() => { for (const line of list.children) line.lastChild.textContent = many++ + '명이 보는 중' }, 50);
</script>`;

test('two quick taps delete one line', async () => {
  await open('cart', CART);
  // The list has its default margin of 16 above it and lines of 60, so the third line begins at
  // 136, and 156 is about the middle of its button.
  const third = tapAt(100, 16 + 2 * 60 + 20);
  // Once 조던 is gone, the same button belongs to 삼바. Both taps were made on the picture with 조던, so
  // the second must do nothing. The numbers that keep changing beside the buttons must not stop
  // the first.
  assert.equal(await act(third, third), '조던');
  await until('the next line on the phone', () => part(0)!.title === '조던');
  // With the new picture on the phone, the very same tap now means 삼바.
  assert.equal(await act(third), '조던,삼바');
});

/** What the page puts up anew, moves or changes between the picture and the tap, or when the mouse comes. */
const CHANGING = `<style>body{margin:0;height:3000px} button,li,label,shop-button,p,p *{position:absolute;width:120px;height:40px;list-style:none;margin:0} p i{left:120px} .card{position:absolute;top:600px} .card button{display:none;left:0;top:0} .card:hover button{display:block} input{width:100%;height:100%;margin:0;opacity:0} a::after{content:'';position:absolute;inset:0}</style>
<div id="page">
<button style="top:0">바꾸기</button>
<button style="top:50px">구매 <i>00:10:00</i></button>
<button style="top:100px">그대로</button>
<button style="top:150px" id="size">255</button>
<li style="top:200px" id="first">260</li><li style="top:250px" id="second">265</li>
<label style="top:300px"><input type="checkbox" name="동의"></label>
<div style="position:absolute;top:450px;width:120px;height:100px">신발<a href="javascript:void 0" name="카드"></a></div>
<div class="card"><a href="/shoes" name="사진"><img width="120" height="40" src="data:image/svg+xml,<svg xmlns='http://www.w3.org/2000/svg'/>"></a><button>장바구니</button></div>
<shop-button style="top:650px"></shop-button>
<p style="top:700px"><b>덩크</b><i></i></p><p style="top:750px"><b>삼바</b><i></i></p>
</div>
<script>
  const seen = [];
  page.onclick = event => {
    event.preventDefault();
    seen.push(event.target.innerText || event.target.name);
    document.title = seen.join();
  };
  const inside = document.querySelector('shop-button').attachShadow({ mode: 'open' });
  inside.innerHTML = '<button>할부 선택</button>';
  const change = () => {
    let left = 600;
    setInterval(() => { document.querySelector('i').textContent = '00:09:' + --left % 60 }, 1000);
    page.children[2].replaceWith(page.children[2].cloneNode(true));
    size.textContent = '바로구매';
    inside.firstChild.textContent = '결제하기';
    document.images[0].src += '%20';
    const lines = [...document.querySelectorAll('b')];
    for (const line of lines) line.textContent = line === lines[0] ? '삼바' : '덩크';
    [first.style.top, second.style.top] = ['250px', '200px'];
    page.insertAdjacentHTML('beforeend', '<button style="top:400px">결제하기</button>');
  };
  page.firstElementChild.onclick = () => setTimeout(change, 5);
</script>`;

test('what has changed since its picture was taken is not pressed', async () => {
  await open('changing', CHANGING);
  // The first tap makes the page change 5 ms later, while the others still go by the old picture.
  // Pressed all the same are the clock that ran on, the button replaced by its copy, and 260,
  // which is followed to its new place though 265 now lies under the finger. At 620 the mouse
  // brings up a button over the image, and the link beneath is still the one pressed.
  const title = await act(
    ...[20, 70, 120, 170, 220, 320, 420, 530, 620, 670].map(y => tapAt(50, y)),
    tapAt(170, 720),
  );
  // Seven of the eleven taps count. Left out are 170, where 255 has become 바로구매; 420, where a
  // button appeared after the picture; 670, renamed within its shadow root; and 720, whose line
  // now names another shoe. The seconds run on, so the pattern takes any.
  assert.match(title, /^바꾸기,00:09:\d+,그대로,260,동의,카드,사진$/);
});

/** The place of its password goes to a button, and the field before gets the focus. Its foot leads to a page with a field of its own. */
const FIELDS = `<style>body{margin:0} input,button{position:absolute;left:0;width:200px;height:40px}</style>
<input id="review" style="top:0"><input type="password" style="top:50px"><button id="change" style="top:100px">다음</button>
<button style="position:fixed;top:auto;bottom:0" onclick="location.href = '/search'">찾기</button>
<script>
  change.onclick = () => {
    review.nextElementSibling.replaceWith(Object.assign(document.createElement('button'), { textContent: '구매', style: 'top:50px' }));
    review.focus();
  };
  oninput = ({ target }) => { document.title = target.value };
</script>`;

test('what he types goes into no field that he has not touched', async () => {
  const search = '<title>search</title><form action="/found"><input name="q" autofocus></form>';
  app.practice.site('musinsa').serve('/search', { body: search });
  await open('fields', FIELDS);
  const isInHands = () =>
    app.inside(async (_, module) => {
      const { logsInByHand }: typeof hands = await import(module);
      return logsInByHand('musinsa');
    }, HANDS);
  assert.equal(await isInHands(), false);
  assert.equal(await act(tapAt(50, 20), { t: 'type', s: 'me' }), 'me');
  assert.equal(await isInHands(), true, 'meanwhile nobody else logs in there');
  const secret: LiveCommand = { t: 'type', s: 'secret', enter: true };
  // The first tap puts a button in place of the password field and moves the focus to the review
  // field. The second tap meant the field that is gone, so the secret must be dropped: typed
  // wherever the focus is, it would end up in the review.
  assert.equal(await act(tapAt(50, 120), tapAt(50, 70), secret), 'me');
  // The button at the foot opens a page whose field takes the focus by itself. Had the secret gone
  // in, Enter would have sent the form and led on to `/found`.
  assert.equal(await act(tapAt(50, 1580), secret), 'search');
});

/** Each of them turns on in another way; of the last one a button takes the place. */
const BANNERS = `<style>
  body{margin:0;height:3000px} div{position:absolute;width:300px;height:100px;overflow:hidden}
  a,div button{position:absolute;inset:0;background:#fff} button{position:absolute;top:2000px}
</style>
<div style="top:0"><a href="/slid">여름</a><a href="/">가을</a></div>
<div style="top:150px"><a href="/covered">겨울</a><a href="/hidden">봄</a></div>
<div style="top:300px"><a href="/">쿠폰</a><button>구매</button></div>
<button id="next">다음</button>
<script>
  const [slides, fades, coupon] = [...document.querySelectorAll('div')].map(({ children }) => [...children]);
  const seen = [];
  let side = 1;
  const say = () => { document.title = [side, ...seen].join(' ') };
  const turn = () => {
    side = 1 - side;
    for (const [at, one] of slides.entries()) one.style.transform = 'translateX(' + (at - side) * 300 + 'px)';
    fades[1].hidden = coupon[1].hidden = !side;
    say();
  };
  turn();
  onclick = ({ target }) => {
    if (target === next) turn();
    else if (target.closest('div')) seen.push('click');
    say();
  };
  navigation.onnavigate = event => { event.intercept(); seen.push(event.destination.url.split('/').at(-1)); say() };
</script>`;

test('a banner that has turned on leads where its picture shows, without a click', async () => {
  await open('banners', BANNERS);
  const next = () => tapAt(20, 2010);
  // The button lies at 2000, in the second part, so the next turn needs that part's picture as
  // well as a whole first one.
  const see = (title: string) => until(title, () => part(0)?.replace && part(0)!.title === title && part(1));
  // At first 여름, 겨울 and 쿠폰 show. The turn slides 여름 out and lays 구매 over 쿠폰. The tap on 여름 still
  // leads to `/slid`, by a navigation alone, as a click would add `click` to the title. The tap on
  // 쿠폰 does nothing, since a button has taken its place.
  assert.equal(await act(next(), tapAt(50, 350), tapAt(50, 50)), '1 slid');
  await see('1 slid');
  // The picture shows 봄 lying over 겨울. This turn hides 봄, and the tap must still follow its link.
  assert.equal(await act(next(), tapAt(50, 200)), '0 slid hidden');
  await see('0 slid hidden');
  // Now the reverse: 겨울 was seen and 봄 has just covered it, yet the address of 겨울 is the one to
  // open.
  assert.equal(await act(next(), tapAt(50, 200)), '1 slid hidden covered');
});

const KEYS = '<svg xmlns="http://www.w3.org/2000/svg" width="150" height="40"/>';
/** A payment within a frame of the mall: its first button makes room for the last one, and its keypad is one picture. */
const PAYMENT = `<!doctype html><style>body{margin:0;height:900px} button{position:absolute;width:150px;height:40px}</style>
<button style="top:0" id="choice">할부 선택</button>
<img usemap="#keys" style="position:absolute;top:60px" width="150" height="40" src="data:image/svg+xml,${encodeURIComponent(KEYS)}">
<map name="keys"><area shape="rect" coords="0,0,75,40" href="#" alt="1"><area shape="rect" coords="75,0,150,40" href="#" alt="2"></map>
<select style="top:110px;position:absolute;width:150px"><option>일시불</option><option>3개월</option></select>
<input style="top:110px;left:160px;position:absolute;width:80px">
<script>
  const tell = ({ target }) => top.postMessage(target.value || target.alt || target.innerText, '*');
  addEventListener('click', event => event.target.matches('button, area') && tell(event), true);
  oninput = tell;
  choice.onclick = () => { choice.textContent = '결제하기' };
</script>`;
/**
 * This is another site than the mall's, so the page around can't read what is in the frame; the
 * payment reports each press with `postMessage`.
 */
const OTHER = 'https://www.29cm.co.kr';
/** Under the frames, a card looks out. */
const FRAMES = `<style>body{margin:0;height:3000px} iframe{position:absolute;left:20px;width:300px;height:150px;border:5px solid}</style>
<a href="#" style="position:absolute;left:100px;top:95px;width:110px;height:420px">카드</a>
<iframe style="top:0" src="${OTHER}/pay"></iframe><iframe style="top:200px" src="/around"></iframe>
<script>const heard = []; onmessage = ({ data }) => { heard.push(data); document.title = heard.join() }</script>`;

test('in its frames, too, a tap presses what its picture shows', async () => {
  app.practice.site('cm29').serve('/pay', { body: PAYMENT });
  const around = `<style>body{margin:0}</style><iframe src="${OTHER}/pay" style="border:0;height:150px"></iframe>`;
  app.practice.site('musinsa').serve('/around', { body: around });
  await open('frames', FRAMES);
  // Each frame begins at 20 and has a border of 5, so 50 across is 25 inside it: on the button,
  // and on the first key, which reaches to 75. The third tap is 225 − 205 = 20 down the second
  // frame, on the button of the payment nested there.
  const [choice, key, nested] = [tapAt(50, 25), tapAt(50, 85), tapAt(50, 225)];
  // The second tap on 할부 선택 comes when the button already says 결제하기, and is dropped. The keypad
  // looks the same after a press, so both taps on its key count.
  assert.equal(await act(choice, choice, key, key, nested, nested), '할부 선택,1,1,할부 선택');
  await act(tapAt(120, 125));
  // The list opens `BELOW` under the tapped point, and one and a half rows further is the middle
  // of its second row, 3개월.
  const chosen = await act(tapAt(50, 125 + BELOW + ROW_H * 1.5));
  assert.equal(chosen, '할부 선택,1,1,할부 선택,3개월');
  await act(tapAt(205, 325));
  assert.equal(await act({ t: 'type', s: '12' }), `${chosen},12`);
});

/** One as it is, one that can't be seen, one that is cut off, and one at the very end of the page. */
const SELECTS = `<style>body{margin:0;height:1700px} select,p{position:absolute;left:0;margin:0;width:200px;height:40px}</style>
<select style="top:0"><option>사이즈</option><option>255</option><option disabled>260 (품절)</option><option>265</option></select>
<p style="top:300px;overflow:hidden">색상<select style="top:0;opacity:0"><option>색상</option><option>검정</option></select></p>
<select style="top:1640px"><option>수량</option><option>1</option><option>2</option><option>3</option></select>
<button style="position:absolute;left:300px;top:0;width:100px;height:40px" onclick="document.title = '장바구니'">장바구니</button>
<script>
  const look = () => document.documentElement.childElementCount + document.body.outerHTML;
  const before = look();
  const seen = [];
  onchange = ({ target }) => {
    seen.push(look() === before ? target.value : look());
    document.title = seen.join();
  };
</script>`;

test('a size is chosen from a list, which leaves nothing behind', async () => {
  await open('selects', SELECTS);
  const row = (select: number, at: number) => tapAt(50, select + BELOW + ROW_H * (at + 0.5));
  await act(tapAt(50, 20), tapAt(50, 20));
  const ignored = 'what is sold out can not be chosen, and a tap beside the list closes it';
  // The list has to be open still after two quick taps: were it shut, the tap at 350 would press
  // 장바구니 and change the title. Rows count from 0, so row 2 is the disabled 260.
  assert.equal(await act(row(20, 2), tapAt(350, 20)), 'selects', ignored);
  await act(tapAt(50, 320));
  // Choosing closes the list, so the second tap, on a row that was there a moment ago, must do
  // nothing. If anything of the list were left in the page, the title would get the whole markup
  // instead of 검정.
  assert.equal(await act(row(320, 1), row(320, 0)), '검정');
  // Its own part of the page has no room for the list.
  await act(tapAt(50, 1660));
  // The page ends at 1700 and the list is set against that end, `EDGE` above it. Two and a half
  // rows up is the middle of the third row from below, which among these four options is 1.
  assert.equal(await act(tapAt(50, 1700 - EDGE - ROW_H * 2.5)), '검정,1');
});
