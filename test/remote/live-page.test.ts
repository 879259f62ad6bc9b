/** The phone shows all of a mall's page, also what comes late, opens over it or grows. */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { LiveCommand, LiveFrame } from '../../app/contract/server.ts';
import type * as live from '../../app/src/remote/live/index.ts';
import { until } from '../app.ts';
import { act, app, LIVE, open, part, phone, tapAt } from './at-live-page.ts';

/** What a tap brings comes long after it, beside a clock that never rests. */
const LATE = `<style>body{margin:0;height:3000px} button{width:200px;height:40px} #sizes{position:fixed;bottom:0;height:600px;width:100%;background:#fff}</style>
<button>옵션</button><button onclick="history.pushState(0, '', '/later')">다음</button><b id="clock"></b>
<p id="list">첫 상품</p><p id="below" style="position:absolute;top:2000px">첫 상품</p>
<div id="sizes" hidden><button onclick="document.title = '255'; sizes.hidden = true">255</button></div>
<script>
  setInterval(() => { clock.textContent = performance.now() }, 100);
  const bring = () => { sizes.hidden = false };
  const change = () => { list.textContent = below.textContent = '새 상품' };
</script>`;

test('what comes late reaches the phone', async () => {
  // Runs a script in the open page. The function is carried out inside the app, where this file's
  // variables don't exist, so the module's path and the script are handed over as arguments.
  const happens = (script: string) =>
    app.inside(
      async (_, module, script) => {
        const { liveNow }: typeof live = await import(module);
        await liveNow().window!.page.run(script);
      },
      LIVE,
      script,
    );
  const rest = () => new Promise(done => setTimeout(done, 1000));
  await open('late', LATE);
  // Hits the first button, which does nothing: what it brings is made to come later, after the
  // phone's picture has settled.
  await act(tapAt(50, 20));
  await rest();
  const first = part(0);
  await happens('bring()');
  // A part is 1600 high, so the box of 600 at the bottom begins at 1000 and its button reaches to
  // 1040. The tap waits for a new part, as before that there is nothing to press.
  await until('the sizes', async () => part(0) !== first && (await act(tapAt(50, 1020))) === '255');

  await act(tapAt(250, 20));
  // The address changes without a load, so the phone has to learn of it and still get the second
  // part.
  await until('the next page', () => part(0)?.url.endsWith('later') && part(1));
  await rest();
  // One product stands at the top and the other at 2000, inside the second part, which begins at
  // 1600. Both parts must be replaced, also the one further down.
  const parts = [part(0), part(1)];
  await happens('change()');
  await until('its own products', () => parts.every((old, seg) => part(seg) !== old));
});

/** Each of them leaves nothing else on the page to be pressed. */
const POPUPS = {
  modal: ['<dialog id="popup">', 'popup.showModal()'],
  inert: ['<div id="popup">', "page.inert = true; root.style = 'height:100%;overflow:hidden'"],
  deaf: ['<div id="popup">', "document.body.style.pointerEvents = 'none'"],
};
const STYLE = `<style>body{margin:0} #popup{position:fixed;inset:0;margin:auto;width:300px;height:300px;pointer-events:auto;background:red} p{height:100px;margin:0}</style>`;

test('a popup that takes the whole page is shown in each part, and takes taps', async () => {
  for (const [name, [popup, begin]] of Object.entries(POPUPS)) {
    // Forty rows of 100 make the page 4000 high, so that it takes more than one part.
    const page = `<div id="page">${Array.from({ length: 40 }, (_, at) => `<p><a href="#">${at}</a></p>`).join('')}</div>`;
    const close = `<button onclick="document.title = this.innerText" style="width:300px;height:300px">닫기</button>`;
    // When the root has got a height, as in the inert case, the body is locked as well, and the
    // page can't be scrolled any more.
    const script = `<script>const root = document.documentElement; ${begin};
      if (root.style.height) document.body.style = 'height:100%;overflow:hidden'</script>`;
    await open(
      name,
      `${STYLE}${page}${popup}${close}</${popup!.slice(1, 4) === 'dia' ? 'dialog' : 'div'}>${script}`,
    );
    // 2400 is 800 below the start of the second part, the middle of its height, where a centred
    // popup stands. The button puts its own text into the title, which tells that the tap arrived.
    assert.equal(await act(tapAt(215, 2400)), '닫기', name);
  }
});

/** Wide ones, and a row that is at its end. */
const WIDE = `<style>body{margin:0;height:3000px} button{width:100%;height:60px} div{width:300px;height:60px;overflow:auto} a{display:block;width:600px;height:50px}</style>
<button>결제하기</button><div id="row"><a href="#">신발</a></div>
<script>
  row.scrollLeft = 999;
  onclick = ({ target }) => { document.title = 'pressed ' + target.innerText };
</script>`;

test('a swipe presses nothing', async () => {
  await open('wide', WIDE);
  const swipe = (y: number): LiveCommand => ({ t: 'hscroll', page: phone.page!.page, x: 100, y, dx: 60 });
  // The first swipe starts on the button, the second on the row, which is at its end and can't
  // move further. A click from either would have changed the title.
  assert.equal(await act(swipe(30), swipe(90)), 'wide');
  // A tap at the height of the first swipe does press, so the title above stayed the same because
  // of the swipe and not because the page was deaf.
  assert.equal(await act(tapAt(100, 30)), 'pressed 결제하기');
});

/** An odd width, and a list that loads eight more whenever its end comes in sight, and takes its time for it. */
const GROWING = `<style>body{margin:0;width:531px} p{height:150px;margin:0}</style><main></main><footer id="end">끝</footer>
<script>
  const main = document.querySelector('main');
  let many = 0;
  const add = () => { for (let more = 0; more < 8 && many < 60; more++) main.insertAdjacentHTML('beforeend', '<p><a href="#">상품 ' + ++many + '</a></p>') };
  add();
  let isLoading = false;
  const look = () => {
    if (isLoading || end.getBoundingClientRect().top > innerHeight) return;
    isLoading = true;
    setTimeout(() => { isLoading = false; add(); look() }, 2000);
  };
  onscroll = look;
  look();
</script>`;

test('a list that grows at its end is shown without a gap', async () => {
  await open('growing', GROWING);
  const { page, cw } = phone.page as LiveFrame;
  assert.equal(cw, 531);
  // Sixty rows of 150 are 9000 high, and 9000 / 1600 is 5.6, so the last part has the number 5.
  const last = Math.floor((60 * 150) / 1600);
  for (let seg = 2; seg <= last; seg++) {
    // The first eight rows are just 1200 high, less than one part. Each part before the next must
    // have grown to its full height and lost its end mark, or the phone would show a gap there.
    await until(`what comes before part ${seg}`, () => part(seg - 1)?.sh === 1600 && !part(seg - 1)!.end);
    phone.command({ t: 'seg', page, seg });
  }
  // The footer comes below the 9000 of the rows, so the whole has to be higher than that.
  await until('the end', () => part(last)?.end && part(last)!.doc_h > 60 * 150);
});
