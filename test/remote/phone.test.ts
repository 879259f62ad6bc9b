/** The user at his phone, the program at home. */
import assert from 'node:assert/strict';
import path from 'node:path';
import { test } from 'node:test';
import { type LiveFrame, PATHS } from '../../app/contract/server.ts';
import type * as live from '../../app/src/remote/live/index.ts';
import { SPECIAL } from '../../practice/catalogue.ts';
import { listingsAt, peculiarAt } from '../../practice/listings.ts';
import { SITES } from '../../practice/sites/all.ts';
import { until } from '../app.ts';
import { logInAt, logInAtPoizon } from '../site-login.ts';
import { act, app, LIVE, phone } from './at-live-page.ts';

/**
 * The callback given to `app.inside` imports the probe itself, so it needs a path and not an
 * import made by this file.
 */
const PROBE = path.join(import.meta.dirname, '../../app/src/probes/dev-live-page.ts');
const DUNK = 'https://www.musinsa.com/products/4100371';

test('a product is looked up as at the computer, and stands there too', async () => {
  await logInAt(app, 'kream');
  // A price of 1 goes in and more than 50,000 must come out, so the answer can't simply hand back
  // the price it was asked with. Poizon still answers `login`, which must not keep `net.kream`
  // from being ready.
  const answer = await phone.ask('single', { url: DUNK, price: 1 });
  assert.ok(answer.ok, JSON.stringify(answer));
  const { title, model_no, price, kream, poizon, net, notes } = answer.result;
  assert.deepEqual([title, model_no, price! > 50_000], ['덩크 로우 레트로 화이트 블랙', 'DD1391-100', true]);
  assert.deepEqual([kream.status, poizon.status, net.kream?.ready], ['ok', 'login', true], notes.join());
  assert.ok(phone.progress.length > 0);
  const state = await app.api('state');
  assert.equal(state?.list[0]?.url, DUNK);

  // Another digit behind the model, as one mall has it.
  const fast = await phone.ask('single', { url: DUNK, model: 'DD1391-1009', price: 90_000 });
  assert.ok(fast.ok);
  assert.deepEqual(
    [fast.result.model_no, fast.result.kream.low, fast.result.fast],
    ['DD1391-100', kream.low, true],
  );

  // What both markets pay is known before the mall has told that only a dear size is left.
  const listing = listingsAt('cm29').find(({ good }) => good.model === model_no)!;
  const { no, name, price: cost } = listing;
  // `more` is what a size costs on top of the listed price: nothing for 260, 30,000 for 270. The
  // test expects `extra` to be 30,000, so 260 must not be the size that counts.
  const option = (title: string, more: number, state: number) => ({
    title,
    sellPrice: cost + more,
    optionStockStatus: state,
    list: [],
  });
  const data = {
    itemName: name,
    sellPrice: cost,
    itemImages: [],
    optionItems: { list: [option('260', 0, 5), option('270', 30_000, 1)] },
    itemDetailsList: [{ itemDetailsTitles: '모델', itemDetailsValue: model_no }],
  };
  app.practice.site('cm29').serve(`/api/v5/product-detail/${no}`, { body: { data }, delay: 500 });
  const dear = await phone.ask('single', { url: SITES.cm29.addressOf!(listing) });
  assert.ok(dear.ok, JSON.stringify(dear));
  const { benefit, extra } = (await app.api('state'))!.list[0]!;
  // The surcharge is added after the benefits and in full: if they bring the price down to 80,000,
  // `buy` is 110,000.
  assert.deepEqual([extra, dear.result.buy], [30_000, benefit!.total + 30_000]);

  await logInAtPoizon(app);
  const closed = await phone.ask('single', { url: DUNK, model: SPECIAL.noAsks.model, price: 90_000 });
  assert.ok(closed.ok);
  // An `avg30` above zero is no ground for a profit by itself, so `net.poizon` has to stay null.
  assert.deepEqual([closed.result.poizon.avg30! > 0, closed.result.net.poizon], [true, null]);

  const fees = { grade: 'L1', poizonMin: 15_000, poizonRate: '10', poizonMax: 45_000, vat: false } as const;
  const compareWith = (kream: boolean) =>
    app.api('feesSave', { ...fees, basis: 'avg30', use: { kream, poizon: true } });
  await compareWith(false);
  await app.clock.advance(2000);
  const without = await phone.ask('single', { url: DUNK });
  assert.ok(without.ok, JSON.stringify(without));
  const { net: left, kream: unused } = without.result;
  assert.deepEqual([unused.status, unused.low, left.kream, left.better], ['off', null, null, 'poizon']);
  // Later tests use the same app and look products up again, so KREAM is switched back on before
  // this one ends.
  await compareWith(true);
});

test('a part of a bundle whose price the mall does not tell has no price to pay, and leaves nothing', async () => {
  const bundle = peculiarAt('gmarket', 'bundle')!;
  const url = SITES.gmarket.addressOf!(bundle);
  const links = bundle.members.map(
    ({ name, good }) =>
      `<li><a class="link" href="#"><span class="item_tit">${name} ${good.model}</span></a></li>`,
  );
  const { pathname, search } = new URL(url);
  const body = `<h1 class="itemtit">${bundle.name}</h1>
    <div class="price_innerwrap"><strong class="price_real">${bundle.price}원</strong></div>
    <div class="item_options"><ul>${links.join('')}</ul></div>`;
  app.practice.site('gmarket').serve(pathname + search, { body });
  /** The sizes of its parts are looked for in vain, and patiently. */
  const ask = async () => {
    // Awaiting the lookup at once would leave nobody to move the clock. So the clock goes on by
    // 250 at a time until the flag is set; `finally` sets it on failure too, and awaiting `asked`
    // afterwards brings that failure out.
    let isOver = false;
    const asked = phone.ask('single', { url }).finally(() => {
      isOver = true;
    });
    await until('the answer', async () => {
      await app.clock.advance(250);
      return isOver;
    });
    const answer = await asked;
    assert.ok(answer.ok, JSON.stringify(answer));
    return answer.result;
  };
  assert.equal((await ask()).model_no, '');
  const { model } = bundle.members.at(-1)!.good;
  // `remap` is repeated until it answers ok, since the second lookup can tell a model only once
  // the choice has been accepted.
  await until('the road', async () => (await app.api('remap', model)).ok);
  const { model_no, price, buy, net, kream } = await ask();
  // `price` is the whole bundle's and doesn't say what the chosen part costs. Hence `buy` and
  // `net.kream` are null even though KREAM's lowest price is known: a profit worked out from the
  // bundle's price would be wrong.
  assert.deepEqual([model_no, price, buy, net.kream], [model, bundle.price, null, null]);
  assert.ok(kream.low);
});

test('a run is begun and ended, and the board follows', async () => {
  // There are two kinds of `ok`: the answer's own says that the question came through, the one in
  // its result whether the act was done. This helper checks the first and leaves the second to its
  // callers.
  const say = async (params: object) => {
    const answer = await phone.ask('auto', params);
    assert.ok(answer.ok);
    return answer.result;
  };
  phone.look('auto');
  const { urls, message } = await say({ act: 'add', mall: 'musinsa', q: '덩크', memo: '휴대폰' });
  assert.deepEqual([urls[0]?.pf, urls[0]?.memo, message], ['무신사', '휴대폰', '목록을 추가했어요.']);
  const started = await say({ act: 'start' });
  assert.deepEqual([started.ok, started.running], [true, true], started.message);
  await until('products on the board', () => phone.autoBoard?.running && phone.autoBoard.total > 0);
  assert.equal((await say({ act: 'stop' })).ok, true);
  // The answer to `stop` doesn't prove that the board has followed, so the board is waited for as
  // well. The strict comparison matters: without a board the expression is undefined, which must
  // not pass for an ended run.
  await until('the end on the board', () => phone.autoBoard?.running === false);
  phone.look();
});

// ---- a mall on the phone --------------------------------------------------------------------------------

const LIST = 'https://www.musinsa.com/main/musinsa/ranking';
const ON_SALE = 'https://www.musinsa.com/sale';
/**
 * With an advertisement that opens itself, a strip of pictures and one that only its own script moves, a search that
 * wants a window of its own, bars that stay in their place, and colours that tell how far down one is.
 */
const SALE = `<!doctype html><title>sale</title><body style="margin:0">
${Array.from({ length: 40 }, (_, at) => `<div style="height:100px;background:rgb(0 ${at * 6} 0)"></div>`).join('')}
<div id="strip" style="position:absolute;top:200px;width:300px;height:80px;overflow:auto"><div style="width:3000px;height:50px">사진</div></div>
<div id="slides" style="position:absolute;top:300px;width:300px;height:80px;overflow:hidden"><a href="/dragged" style="display:block;width:3000px;height:80px">신발</a></div>
<form action="/search/goods" target="_blank" style="position:absolute;top:60px"><input name="keyword" autofocus></form>
<header style="position:fixed;top:0;height:40px;width:100%;background:red"></header>
<footer style="position:fixed;bottom:0;height:40px;width:100%;background:red"></footer>
<script>
setTimeout(() => open('https://login.stranger.example/member/login'), 50);
strip.onscroll = () => document.title = 'slid ' + strip.scrollLeft;
let from = 0;
slides.onmousedown = event => from = event.clientX;
slides.onmousemove = event => { if (from) document.title = 'dragged ' + Math.round(event.clientX - from) + ' ' + slides.scrollLeft };
slides.onclick = event => event.preventDefault();
</script>`;

/** The first part of the page as the phone shows it, once it is there whole. */
const shown = (url: string) => {
  // The beginning of the address is enough, so a caller may leave out the query. While nothing
  // fits, the result is null and `until` goes on waiting.
  const frame = phone.frames.find(({ seg }) => seg === 0);
  return frame?.replace && frame.url.startsWith(url) ? frame : null;
};
const open = (url: string) => {
  phone.command({ t: 'open', url });
  return until(`the picture of ${url}`, () => shown(url));
};

test('a mall is browsed: its products are on the picture, and a tap opens one', async () => {
  phone.look('live');
  const { kind, label, items, nav, page, doc_h, end } = await open(LIST);
  assert.deepEqual([kind, label, end, doc_h > 1600], ['list', '무신사', false, true]);
  const dunk = items.find(({ href }) => href === DUNK)!;
  assert.deepEqual([dunk.b, dunk.n, dunk.p! > 50_000], ['나이키', '덩크 로우 레트로 화이트 블랙', true]);
  assert.ok(nav!.some(({ t }) => t === '신발'));

  // Of these three taps only the last may count. The first names the page before this one and the
  // second has text for its `x`; had either been carried out, the third might no longer meet the
  // product.
  phone.command({ t: 'tap', page: page - 1, x: 1, y: 1 });
  phone.command({ t: 'tap', page, x: 'alert(1)' as never, y: dunk.y });
  phone.command({ t: 'tap', page, x: dunk.x + 9, y: dunk.y + 9 });
  const product = await until('the product', () => shown(DUNK));
  assert.deepEqual([product.kind, product.can_back], ['product', true]);
  const found = await phone.ask('single', { url: product.url });
  assert.ok(found.ok && found.result.model_no === 'DD1391-100', JSON.stringify(found));
});

/** The red and the green at these places of a picture, in the page's own pixels. */
const coloursAt = ({ img }: LiveFrame, ...places: [x: number, y: number][]) =>
  app.ui<number[][]>(`(async () => {
    const bytes = Uint8Array.from(atob('${img}'), letter => letter.charCodeAt(0));
    const picture = await createImageBitmap(new Blob([bytes]));
    const canvas = new OffscreenCanvas(picture.width, picture.height).getContext('2d');
    canvas.drawImage(picture, 0, 0);
    return ${JSON.stringify(places)}.map(([x, y]) => [...canvas.getImageData(x * 1.5, y * 1.5, 1, 1).data].slice(0, 2));
  })()`);

/** A product's page with all that can lie over it. What is pressed stands in the title; red is what nobody wants to see. */
const CROWDED = `<!doctype html><title>there</title><style>
  body { margin: 0; height: 4000px; background: #fff }
  button { position: absolute; width: 200px; height: 40px }
  main { position: fixed; inset: 0; background: rgb(0 100 0) }
  .red { position: fixed; left: 0; width: 100%; background: red }
</style>
<button style="top:1550px">270</button><button style="top:1800px" onclick="later.hidden = false">280</button>
<button style="top:100px" onclick="sheet.hidden = false">옵션</button>
<button style="top:200px" onclick="setTimeout(scrolled, 1500); setTimeout(next, 2000)">다음</button>
<aside style="position:sticky;top:0;margin-left:300px;height:500px;background:rgb(0 200 0)">가격</aside>
<div class="red" style="bottom:0;height:80px"><button style="top:0">바로구매</button></div>
<nav class="red" style="top:200px;height:300px;visibility:hidden"><a href="/menu" style="display:block;height:60px">메뉴</a></nav>
<div class="red" id="later" style="top:90px;height:60px" hidden><button style="top:0">장바구니</button></div>
<div class="red" id="advert" style="top:0;height:100%" hidden><button style="top:150px">쿠폰</button></div>
<div id="sheet" style="position:fixed;bottom:0;left:0;width:100%;height:700px;background:rgb(0 100 0)" hidden>
  <button style="top:20px" onclick="sheet.hidden = true">검정</button></div>
<script>
  setTimeout(() => { advert.hidden = false }, 50);
  onclick = ({ target }) => { document.title = target.innerText };
  const scrolled = () => history.replaceState(0, '', '?at=2');
  const next = () => {
    history.pushState(0, '', '/products/4100999');
    document.body.innerHTML = '<main>' + '<p>신발</p>'.repeat(50) + '</main><div class="red" style="top:900px;height:600px">다음</div>';
  };
</script>`;

test('what the user taps on is what he sees', async () => {
  app.practice.site('musinsa').serve('/products/4100998', { body: CROWDED });
  const { page } = await open('https://www.musinsa.com/products/4100998');
  const part = (seg: number) => phone.frames.find(frame => frame.seg === seg)!;
  await until('the second part', () => part(1));
  const COLOURS = { red: [255, 0], white: [255, 255], price: [0, 200], sheet: [0, 100] };
  const seen = async (seg: number, ...places: [x: number, y: number][]) =>
    (await coloursAt(part(seg), ...places)).map(
      colour =>
        Object.entries(COLOURS).find(([, own]) =>
          own.every((share, at) => Math.abs(share - colour[at]!) < 9),
        )?.[0],
    );
  // A fixed bar 80 pixels high would make 1595 red, and the advertisement over the whole window
  // would do the same to 700. White at both means that neither is in the picture, while the sticky
  // price must stay in both parts.
  for (const seg of [0, 1]) {
    assert.deepEqual(await seen(seg, [400, 300], [100, 1595], [100, 700]), ['price', 'white', 'white']);
  }

  const tap = async (x: number, y: number, title: string) => {
    await act({ t: 'tap', page, x, y });
    // The title is read from the part that was tapped: 1810 lies in the second one, as 1810 / 1600
    // rounds down to 1.
    await until(title, () => part(Math.floor(y / 1600)).title === title);
  };
  // In a window 1600 pixels high the red bar at the foot covers 1520 to 1600 and has a button of
  // its own. Yet the tap must press 270, which the picture shows there.
  await tap(50, 1570, '270');
  await tap(50, 1810, '280');
  // Pressing 280 has put up another bar, from 90 to 150, right over this button. The tap must
  // reach 옵션 and not the 장바구니 on top of it.
  await tap(50, 120, '옵션');
  assert.deepEqual(await seen(0, [300, 1200], [100, 700]), ['sheet', 'white']);
  // The sheet is fixed like the bars, but it came up at the user's tap and so stays in the
  // picture. It is 700 high and begins at 900, which puts its button between 920 and 960.
  await tap(50, 930, '검정');
  assert.deepEqual(await seen(0, [300, 1200]), ['white']);

  // Its next page comes long after the tap, and without being loaded.
  phone.command({ t: 'tap', page, x: 50, y: 220 });
  const next = await until('the next page', () => shown('https://www.musinsa.com/products/4100999'));
  // The address changes twice: after 1500 only its query is replaced, after 2000 a new path is
  // pushed. The number rises by just one, so the first change must not count as another page.
  assert.equal(next.page, page + 1);
  assert.deepEqual(await seen(0, [300, 1200]), ['sheet'], 'the frame in which the page stands');
});

test('a page opens when the user wants it, and never by itself; each picture shows its own part of it', async () => {
  app.practice.site('musinsa').serve('/sale', { body: SALE });
  const { page } = await open(ON_SALE);
  phone.command({ t: 'seg', page, seg: 2 });
  phone.command({ t: 'hscroll', page, x: 50, y: 230, dx: 120 });
  await until('the strip to move', () => shown(ON_SALE)?.title === 'slid 120');
  // These slides have no scrolling of their own for the user; their script follows a pressed
  // mouse. Going 80 to the right therefore becomes a drag of 80 to the left, and the 0 in the
  // title shows that `scrollLeft` was left alone.
  phone.command({ t: 'hscroll', page, x: 50, y: 330, dx: 80 });
  await until('the slides to move', () => shown(ON_SALE)?.title === 'dragged -80 0');
  assert.equal(shown(ON_SALE)!.page, page, 'the advertisement has taken the place of the mall');

  const parts = [0, 1, 2].map(part => phone.frames.find(({ seg }) => seg === part)!);
  // The page is 40 stripes of 100 pixels, 4000 in all. After two parts of 1600, 800 remain for the
  // third, which is also the last.
  assert.deepEqual([parts[2]!.sh, parts[2]!.end], [800, true]);
  for (const [part, frame] of parts.entries()) {
    // The first part keeps its head.
    const heights = [part ? 20 : 150, 750];
    // At 420 the places lie to the right of the strip and the slides. The first part is looked at
    // from 150 and not from 20, where its red bar of 40 pixels still shows.
    const colours = await coloursAt(frame, ...heights.map((y): [number, number] => [420, y]));
    for (const [at, [red, green]] of colours.entries()) {
      // Each stripe is 6 greener than the one above it. In the second part, 750 down is 1600 + 750
      // = 2350 on the page: stripe 23, green 138. The picture of a neighbouring part would be 96
      // off.
      const expected = Math.floor((part * 1600 + heights[at]!) / 100) * 6;
      assert.ok(
        red! < 40 && Math.abs(green! - expected) < 5,
        `part ${part}: ${red} ${green}, not ${expected}`,
      );
    }
  }

  const look = (wanted: object) =>
    app.inside(async (_, module, wanted) => (await import(module)).run(() => {}, wanted), PROBE, wanted);
  const { commands, window } = await look({});
  assert.deepEqual([commands.length, commands.at(-1).t, window.url], [8, 'hscroll', ON_SALE]);
  assert.deepEqual(await look({ look: 'bars' }), { hidden: 2 });
  const [[, strip], beyond] = await look({ look: 'points', points: [[50, 210], [50, 3000], 'alert(1)'] });
  assert.deepEqual([strip.name, strip.scrollLeft, beyond], ['div#strip', 120, []]);

  // Nobody has tapped the search field; it has the focus from its `autofocus`. The form asks for a
  // new window, but the result must come up in the view that the phone already shows.
  phone.command({ t: 'type', s: '"<덩크>', enter: true });
  const search = `https://www.musinsa.com/search/goods?keyword=${encodeURIComponent('"<덩크>')}`;
  await until('the search', () => shown(search));
});

test('nothing stays open when the user has put his phone away, and a tap on what it still shows brings that back', async () => {
  // This relies on the test before, which has left the search open: `%22` is the quotation mark
  // typed there. The browser itself is asked, since the phone's last picture can't tell whether
  // the page still exists.
  const isOpen = () =>
    app.inside(async ({ app }) => {
      const ask = 'Target.getTargets';
      const { targetInfos } = await app.connection.browser.send<{ targetInfos: { url: string }[] }>(ask);
      return targetInfos.some(({ url }) => url.includes('keyword=%22'));
    });
  assert.equal(await isOpen(), true);
  phone.look();
  await until('its end', async () => {
    await app.clock.advance(5000);
    return !(await isOpen());
  });
  // Though the page is closed, its last picture stays with the phone, and the tap carries that
  // picture's page number. The same address is then opened anew and gets the next number.
  const { page, url } = shown('https://www.musinsa.com/search/goods')!;
  phone.look('live');
  phone.command({ t: 'tap', page, x: 9, y: 9 });
  await until('the page again', () => shown(url)?.page === page + 1);
});

test('the server need not say that the user has put his phone away', async () => {
  const isOver = () =>
    app.inside(async (_, module) => {
      const { liveNow }: typeof live = await import(module);
      return !liveNow().isRunning;
    }, LIVE);
  assert.equal(await isOver(), false);
  // The server's answers about the frames are empty from here on, so nothing in them tells that
  // the user has gone, and the live view has to end all the same.
  app.practice.server.serve(PATHS.phoneFrames, { body: {} });
  phone.look();
  await until('its end', async () => {
    await app.clock.advance(5000);
    return isOver();
  });
  app.practice.server.serve(PATHS.phoneFrames, { times: 0 });
});
