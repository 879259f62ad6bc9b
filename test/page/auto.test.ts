/** The screen of auto sourcing while a run goes on: its list pages, its products, and what it says of trouble. */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import type { AutoItem, AutoItemGone, AutoPublicState } from '../../app/contract/page.ts';
import { PATHS } from '../../app/contract/server.ts';
import { isPartly, whyPassed } from '../../app/renderer/screens/auto/passed.ts';
import { isSoldOut } from '../../app/renderer/screens/auto/stock.ts';
import { startApp, until } from '../app.ts';
import { LISTS } from '../auto/an-engine.ts';
import { handsOn } from './hands.ts';

const app = await startApp({ login: true });
after(app.quit);
const { press, fill, textOf, valueIn, shown, key } = handsOn(app);
// These amounts are looked at again in the test about brands, which must not change the 15,000.
await app.api('feesSave', {
  grade: 'L1',
  poizonMin: 15_000,
  poizonRate: '10',
  poizonMax: 45_000,
  basis: 'avg30',
  vat: false,
});
await app.ui(`document.querySelector('.nav[data-page=auto]').click()`);

test('list pages are added, noted and put in order', async () => {
  // The malls in the order of their rows, by the names on their chips.
  const malls = () =>
    app.ui<string>(`[...urlRows.querySelectorAll('.chip')].map(mall => mall.innerText).join()`);
  // Waits for each row before the next address is typed, because the field is used again at once.
  for (const [at, url] of [LISTS.musinsa, LISTS.cm29].entries()) {
    await fill({ autoUrl: url });
    await press('btnAutoAdd');
    await until(`row ${at + 1}`, async () => (await textOf('urlCount')) === String(at + 1));
  }
  assert.equal(await malls(), '무신사,29CM');
  // A note is saved when its field loses the focus, hence the focus and the blur around the
  // change.
  await app.ui(
    `{ const memo = urlRows.querySelector('input'); memo.focus(); memo.value = '랭킹'; memo.blur(); }`,
  );
  await until('the note', async () => (await app.api('autoGet'))!.urls[0]!.memo === '랭킹');
  await app.ui(`urlRows.querySelector('button[title^=아래로]').click()`);
  await until('the other order', async () => (await malls()) === '29CM,무신사');
  // The note went down together with its list page and did not stay at the first place.
  assert.equal(await app.ui(`urlRows.querySelectorAll('input')[1].value`), '랭킹');
});

test('the mall that was opened by its name is added at once', async () => {
  const count = async () => (await app.api('autoGet'))!.urls.length;
  const before = await count();
  await app.ui(`autoUrl.focus()`);
  await fill({ autoUrl: 'ABC마트' });
  await app.ui(`autoBar.requestSubmit()`);
  // A real page has to load before its address is known, so this wait gets 20 seconds.
  await until('its address', async () => (await valueIn('autoUrl')).startsWith('https://abcmart'), 20_000);
  await press('btnAutoAdd');
  await until('its row', async () => (await count()) === before + 1);
  // The new row is the last one, so the count from before is its index. Taking it away leaves the
  // two rows on which the next tests count.
  await app.api('autoRemoveUrl', before);
});

test('words find the lists of the mall that they name, which are added from there', async () => {
  const { urls } = (await app.api('autoGet'))!;
  await press('btnDrawer');
  await fill({ autoUrl: '신발 무신사' });
  await app.ui(`autoBar.requestSubmit()`);
  // Runs a script in the view that shows the mall, not in the program's own page. The script is
  // passed along as an argument, since the function runs inside the program and can't see this
  // file's variables.
  const inMall = (expression: string) =>
    app.inside(({ views }, expression) => views.autoView()!.run(expression), expression);
  // The link under the first heading of the results. Other malls may have one of the same name
  // further down.
  const link = `[...document.querySelectorAll('h2:first-of-type + p a')].find(link => link.innerText === '신발')`;
  await until('the lists of the first mall', () => inMall(`Boolean(${link})`), 20_000);
  // The results lie over the drawer that was opened above, so its contents have to be hidden
  // meanwhile.
  await until('their page, which the results have covered', () => app.ui(`drawerBody.hidden`));
  await inMall(`${link}.click()`);
  const list = 'https://www.musinsa.com/category/';
  await until('the list', async () => (await valueIn('autoUrl')).startsWith(list), 20_000);
  // Following the link was enough to put its address into the field, and the button takes it from
  // there.
  await press('btnAutoAdd');
  const added = await until('its row', async () => (await app.api('autoGet'))!.urls[urls.length]);
  assert.ok(added.url.startsWith(list));
  await app.api('autoRemoveUrl', urls.length);
});

/** `time` as the browser counts the presses of a double click. */
const pressAt = (element: string, time: number) =>
  app.ui(
    `${element}.dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true, detail: ${time} }))`,
  );

test('a double click on a list page’s 삭제 leaves the one that takes its place', async () => {
  const count = async () => (await app.api('autoGet'))!.urls.length;
  // Presses the third row's button, whichever row that is by then. After the first press the
  // fourth row has moved up under the pointer.
  const press = (time: number) => pressAt(`urlRows.querySelectorAll('[data-removes]')[2]`, time);
  for (const url of [LISTS.wconcept, LISTS.lfmall]) await app.api('autoAddUrl', url);
  await until('four rows', async () => (await textOf('urlCount')) === '4');
  await press(1);
  await until('three rows', async () => (await textOf('urlCount')) === '3');
  // The second half of a double click. It meets another row than the first half did and must be
  // ignored.
  await press(2);
  // A real wait: nothing is to happen here, so there is nothing to wait for, and a wrong deletion
  // needs time to show.
  await new Promise(done => setTimeout(done, 300));
  assert.equal(await count(), 3);
  // A press of its own counts again, so the row was not locked for good.
  await press(1);
  await until('two rows', async () => (await count()) === 2);
});

test('brands are saved under the address bar, and nothing with them that the settings hold unsaved', async () => {
  // The last request is taken, since the same path may have been written to before.
  const body = (path: string) =>
    app.practice.requests.findLast(request => request.method === 'PUT' && request.path === path)?.body;
  await app.ui(`document.querySelector('.nav[data-page=settings]').click()`);
  // Typed but not saved. It has to be neither sent along with the brands nor lost from its field.
  await fill({ pzMin: '12,345' });
  await app.ui(`document.querySelector('.nav[data-page=auto]').click()`);
  await press('btnUrlDrop');
  await press('btnBrand');
  // The fields are locked until the saved brands are in them; what was typed earlier could be
  // overwritten.
  await until('the fields', () => app.ui('!brInclude.disabled'));
  assert.deepEqual([await shown('brandPanel'), await shown('urlPanel')], [true, false]);
  // A line break and a comma both separate brands, and the comma at the end makes no empty one.
  await fill({ brInclude: '나이키\n아식스,', brExclude: '' });
  await press('brSave');
  await until('the end', async () => !(await shown('brandPanel')));
  assert.equal(await textOf('toast'), '브랜드 설정을 저장했어요.');
  assert.partialDeepStrictEqual(body(PATHS.sourcing), { include_brands: ['나이키', '아식스'] });
  // The fee last sent is the one saved at the start of the file, not the 12,345 that still waits
  // in the settings.
  assert.partialDeepStrictEqual(body(PATHS.fees), { poizon_min_fee: 15_000 });
  assert.equal(await valueIn('pzMin'), '12,345');

  await press('btnBrand');
  assert.equal(await valueIn('brInclude'), '나이키, 아식스');
  await press('btnUrlDrop');
  assert.equal(await shown('brandPanel'), false);
  await press('btnUrlDrop');
});

/** As the engine tells the page. */
const tell = (name: 'auto:update' | 'auto:item', payloads: object[]) =>
  app.inside(
    ({ app }, name, payloads) => {
      for (const payload of payloads) app.window.push(name, payload);
    },
    name,
    payloads,
  );
/**
 * A message carries the whole state of the run, so the changes are laid over what the program
 * itself holds now.
 */
const tellJob = async (more: Partial<AutoPublicState>) =>
  tell('auto:update', [{ ...(await app.api('autoGet')), ...more }]);
/**
 * A product that has passed and belongs to the first list page. What a test cares about is laid
 * over it.
 */
const itemOf = (no: number, more: Partial<AutoItem> = {}): AutoItem => ({
  no: `p${no}`,
  url_i: 0,
  status: 'pass',
  at: '',
  name: `상품 ${no}`,
  model_no: `M-${no}`,
  ...more,
});

test('products by the hundreds come and go, and the row that the user is at stays where it is', async () => {
  // 602 products are told, but 600 are counted: the one that failed and the one that is the double
  // of another get no row.
  await tell('auto:item', [
    ...Array.from({ length: 600 }, (_, no) => itemOf(no)),
    itemOf(600, { status: 'fail1' }),
    itemOf(601, { dup: 'p1' }),
  ]);
  await press('btnDrawer');
  await until('all rows', async () => (await textOf('rowCount')) === '600');
  const rows = () => app.ui<number>(`autoRows.rows.length`);
  // Only the rows near the visible part are laid out, however many are counted. A row that a test
  // wants to touch has to be scrolled to first.
  assert.ok((await rows()) < 80, `${await rows()} rows are laid out`);

  await app.ui(`drawerBody.scrollTop = 8000`);
  const at = 'autoRows.querySelector("[data-no=p300]")';
  await until('the row in the middle', () => app.ui(`Boolean(${at})`));
  // Rounded, since the browser may place a row at a fraction of a pixel.
  const top = () => app.ui<number>(`Math.round(${at}.getBoundingClientRect().top)`);
  const before = await top();
  const gone: AutoItemGone[] = [5, 6, 7].map(no => ({ no: `p${no}`, gone: true }));
  await tell('auto:item', gone);
  await until('fewer rows', async () => (await textOf('rowCount')) === '597');
  assert.equal(await top(), before);

  // While he is at a row, one that falls back keeps its place until he leaves.
  await app.ui(`${at}.querySelector('button').focus()`);
  // Product 299 is being read again and so no longer belongs among the passed ones. The count
  // shows that it stays: 597 and the new product make 598.
  await tell('auto:item', [itemOf(299, { status: 'reading' }), itemOf(700)]);
  await until('a new row', async () => (await textOf('rowCount')) === '598');
  assert.equal(await top(), before);
  assert.match(await app.ui(`autoRows.querySelector('[data-no=p299]').innerText`), /대기/);
  await app.ui(`document.activeElement.blur()`);
  // The row goes with an update that comes after the focus has left, so one more product is told.
  await tell('auto:item', [itemOf(701)]);
  await until('its leaving', () => app.ui(`!autoRows.querySelector('[data-no=p299]')`));
  await press('btnDrawer');
});

test('what the live scan finds meanwhile moves no row away from whoever is about to press one', async () => {
  const requests = new URL('../../app/src/core/requests.ts', import.meta.url).href;
  // Replaces the program's answer about what the live scan has found. The module goes along as a
  // full address, since a relative one would not be resolved from this file.
  const find = (count: number) =>
    app.inside(
      async (_, module, found) => {
        const { handle } = await import(module);
        handle('scanItems', () => found);
      },
      requests,
      Array.from({ length: count }, (_, no) => ({ ...itemOf(no), url: null })),
    );
  const listed = () => app.ui<string>(`[...scanFoundRows.rows].map(row => row.cells[4].innerText).join()`);
  // The list loads anew when the pointer leaves it, which is how this test gets an update whenever
  // it wants one.
  const load = () => app.ui(`scanFoundRows.dispatchEvent(new PointerEvent('pointerleave'))`);
  await find(2);
  await press('topAll');
  await until('both', async () => (await listed()) === 'M-1,M-0');
  // With the focus on a link in the list, the third product is added below, though the newest
  // otherwise stands on top. It moves there once the focus is gone.
  await app.ui(`scanFoundRows.querySelector('.link').focus()`);
  await find(3);
  await load();
  await until('the third', async () => (await listed()) === 'M-1,M-0,M-2');
  await app.ui(`document.activeElement.blur()`);
  await load();
  await until('its place', async () => (await listed()) === 'M-2,M-1,M-0');
  await press('scanFoundClose');
});

test('a double click on 초기화 asks, and deletes nothing', async () => {
  // The first press turns the button into a question, and the second half of the double click must
  // not answer it.
  for (const time of [1, 2]) await pressAt('btnAutoReset', time);
  assert.equal(await textOf('btnAutoReset'), '정말 지울까요?');
  const rows = await textOf('rowCount');
  assert.ok(Number(rows) > 0);
  // A separate press is the answer: only now the list is emptied, and the button has its first
  // name again.
  await pressAt('btnAutoReset', 1);
  await until('an empty list', async () => (await textOf('rowCount')) === '');
  assert.equal(await textOf('btnAutoReset'), '초기화');
});

test('no amount is cut, however high and in whichever language', async () => {
  const kream = { lowest: 1_888_888, instant: 888_888, total_sales: 668_000 } as AutoItem['kream'];
  const profit = { kream: -1_088_888, poizon: 888_888 } as AutoItem['profit'];
  // Amounts of up to eight digits, with a loss among them, need the widest cells.
  await tell('auto:item', [itemOf(800, { price: 12_888_888, buy: 1, kream, profit })]);
  await press('btnDrawer');
  await app.ui(`drawerBody.scrollTop = drawerBody.scrollHeight`);
  await until('its row', () => app.ui(`Boolean(autoRows.querySelector('[data-no=p800]'))`));
  // Korean comes last, so the following tests find the page in the language of their texts.
  for (const language of ['zh', 'en', 'ja', 'ko']) {
    await app.ui(`jwI18n.setLang('${language}')`);
    // A cell whose text is wider than the cell itself cuts it off. The texts of such cells are
    // joined, so a failure names them.
    const cut = `[...autoRows.querySelectorAll('[data-no=p800] .n')]
      .filter(cell => cell.scrollWidth > cell.clientWidth).map(cell => cell.innerText).join()`;
    await until(`the page in ${language}`, () =>
      app.ui(`document.documentElement.lang.startsWith('${language}')`),
    );
    assert.equal(await app.ui(cut), '', language);
    // Headings under a group come later in the document than they stand in the table, so they are
    // sorted by their left edge first. Then these edges must be the same, in the same order, as
    // those of the row's cells.
    const isStraight = `(() => {
      const places = heads => [...heads].map(head => Math.round(head.getBoundingClientRect().left)).join();
      const heads = [...autoTable.querySelectorAll('thead th:not(.grp)')];
      const byPlace = heads.toSorted((one, other) => one.getBoundingClientRect().left - other.getBoundingClientRect().left);
      return places(byPlace) === places(autoRows.querySelector('[data-no=p800]').cells);
    })()`;
    assert.ok(await app.ui(isStraight), `${language}: a heading for each cell`);
  }
  await press('btnDrawer');
});

test('Escape closes the list of malls, wherever the focus is', async () => {
  const isListed = () => app.ui(`Boolean(document.querySelector('.offers'))`);
  await press('btnDrawer');
  await app.ui(`drawerBody.scrollTop = 0`);
  await until('a row', () => app.ui(`Boolean(autoRows.querySelector('[data-mall]'))`));
  await app.ui(`autoRows.querySelector('[data-mall]').click()`);
  assert.equal(await isListed(), true);
  // The focus is taken from the list, so the key reaches no element of it and must be heard by the
  // page.
  await app.ui(`document.activeElement.blur()`);
  await key('Escape');
  assert.equal(await isListed(), false);
  // Lets the panel follow the run again.
  await press('foundLive');
  await press('btnDrawer');
});

test('which model of POIZON has a colour can be told by its colour and number', async () => {
  // Both candidates have the same name, no price and no picture, so only the colour and the full
  // number can tell them apart.
  const cands = ['010', '100'].map(colour => ({
    id: colour,
    full: `DD1391-${colour}`,
    brand: '',
    name: '덩크',
    price: null,
    thumb: '',
  }));
  const match = { q: 'DD1391', kind: 'poizon-color', color: '블랙', state: 'wait', cands, at: 1 } as const;
  await tell('auto:item', [itemOf(810, { status: 'no_model', model_no: null, match })]);
  await tellJob({ current: 'p810' });
  await until('the question', () => app.ui('!foundCands.hidden'));
  const question = await textOf('foundCands');
  // The question has several lines, and the flag `s` lets the dots run across them. Colour and
  // numbers are expected in this order.
  assert.match(question, /^POIZON .*색상: 블랙.*1\. POIZON.*DD1391-010.*DD1391-100/s);
  assert.doesNotMatch(question, /KREAM/);
});

test('the run goes on without taking a product away from whoever says which model it is', async () => {
  const runs = { running: true, busy: true, status: 'running' } as const;
  await tell('auto:item', [itemOf(1), itemOf(2)]);
  await tellJob({ ...runs, current: 'p1' });
  await until('the first', async () => (await textOf('foundTitle')) === '상품 1');
  // Whoever types a model is busy with this product. The panel must not change to the next one
  // under his hands, or his model would go to the wrong product.
  await app.ui(`foundModel.focus()`);
  await fill({ foundModel: 'DD1391' });
  await tellJob({ ...runs, current: 'p2', counts: { found: 2, checked: 2, stage1_pass: 0 } });
  // The progress shows that the news of the second product has arrived. Without this wait the next
  // check could succeed simply because it came too early.
  await until('the second', async () => /상품 2\/2 확인/.test(await textOf('autoProg')));
  assert.deepEqual([await textOf('foundTitle'), await valueIn('foundModel')], ['상품 1', 'DD1391']);
  // The button ends the holding back and shows the product at which the run is now.
  await press('foundLive');
  assert.equal(await textOf('foundTitle'), '상품 2');
  // Ends the pretended run, which the program itself knows nothing of.
  await tellJob({ status: 'stopped' });
});

test('the screen says in a sentence what holds a run up, and what to do', async () => {
  const off = { musinsa: '로그인 화면이 나와 멈췄어요. 플랫폼 로그인에서 직접 로그인해 주세요.' };
  const wait = { cm29: { until: 0, text: '잠시 쉬고 15:20에 이어서 해요.' } };
  const counts = { found: 12, checked: 7, stage1_pass: 3 };
  const runs = { running: true, busy: true, status: 'running', counts } as const;
  // One mall waits and goes on by itself, the other is off until the user logs in. The news names
  // both, the waiting one first, each with the name of its mall.
  await tellJob({ ...runs, off, wait, round: 2, src_lanes: ['cm29'] });
  await until('the news', async () => (await textOf('autoNews')) !== '');
  assert.equal(await textOf('autoNews'), `29CM ${wait.cm29.text}\n무신사 ${off.musinsa}`);
  assert.match(await textOf('autoProg'), /진행 중 · 2바퀴 · 읽는 중 29CM · 상품 7\/12 확인.* · 1차 통과 3/);
  assert.equal(await textOf('btnAutoStart'), '중지');

  // Without limits of its own the run names 30 minutes of rest in every 60.
  await tellJob({ ...runs, limits: null, rest_kind: 'break', rest_until: Date.now() + 60_000 });
  await until('the rest', async () => /쉬는 시간\(60분마다 30분, 계정 보호\)/.test(await textOf('autoProg')));

  const stop = { code: 'error', text: '서버에 연결할 수 없어요.' } as const;
  // The reason for the end and the advice to go on are joined into one text; the advice fits
  // because the run can be resumed.
  await tellJob({ status: 'stopped', stop, resumable: true });
  await until('the end', async () => (await textOf('btnAutoResume')) === '이어하기');
  assert.equal(await textOf('autoNews'), `${stop.text} 이어하기를 누르면 멈춘 곳부터 이어서 해요.`);
  assert.equal(await valueIn('btnAutoStart'), '시작');
});

test('a product that a stop has left half checked waits, and nothing says that somebody is at it', async () => {
  await press('btnDrawer');
  const profit = { kream: 5000, kream_basis: 'instant', poizon: null } as const;
  // The product has passed the first stage and hangs in the second, which reads prices and stock.
  await tell('auto:item', [itemOf(820, { status: 'stage2', profit })]);
  const runs = { running: true, busy: true, status: 'running', current: 'p820' } as const;
  await tellJob(runs);
  /** In the line above, in the row and in the panel, with their tooltips. */
  const checking = () =>
    app.ui<string>(`[...progText.children, ...autoRows.querySelectorAll('[data-no=p820] td'), foundState, foundCost, foundStockState]
      .flatMap(({ textContent, title }) => [textContent, title]).filter(text => /확인(하는)? 중/.test(text)).join()`);
  // Texts and tooltips of all these places in the order in which they are looked at. A place that
  // is added or falls silent changes this line.
  const all =
    '확인 중 1,1차는 통과했고 혜택가와 재고를 확인하는 중이에요.,확인 중…,혜택가·재고 확인 중,혜택가·재고 확인 중,확인 중…,확인 중…';
  await until('the check', async () => (await checking()) === all);
  // The product itself keeps its status; only the run ends. The places must therefore ask whether
  // anybody works on it, and not just how far it got.
  await tellJob({ ...runs, running: false, busy: false, status: 'stopped' });
  await until('the end', async () => (await checking()) === '');
  assert.match(await textOf('progText'), /대기 1$/);
  assert.match(await app.ui(`autoRows.querySelector('[data-no=p820]').innerText`), /대기$/);
  await app.ui(`autoRows.querySelector('[data-no=p820] [data-kind=all]').click()`);
  await until('its sizes', () => app.ui(`/사이즈 정보 없음/.test(autoRows.querySelector('.x').innerText)`));
  await press('btnDrawer');
  assert.equal(await textOf('foundState'), '대기');
  await app.ui(`jwI18n.setLang('en')`);
  // No Korean letter may be left in the note, so a sentence put together from parts has to be
  // translated as a whole.
  await until('all of its notes in English', async () => /^[^가-힣]+$/.test(await textOf('foundNetNote')));
  await app.ui(`jwI18n.setLang('ko')`);
});

/**
 * One size that is sold out and one that is left, with which the cases below are built.
 */
const stock = [
  { size: '270(27)', qty: 0, avail: false },
  { size: 'M', qty: 2, avail: true },
];
/**
 * What the second stage says of a single size that pays. `matched_mm` is its length in millimetres
 * where the label alone does not tell, and `in_stock` is what the check itself found.
 */
const paying = (label: string, matched_mm: number | null = null, in_stock: boolean | null = null) => ({
  kream: { sizes: [{ label, matched_mm, profitable: true, net_margin: 1, stock_qty: null, in_stock }] },
});
test('sold out is what has no size left that pays', () => {
  // Without a second stage any size left is enough. With one, the size that pays counts: 'US 9' is
  // found as 270 by its millimetres, ' m' in spite of its blank and case. '블랙 M' is not the same
  // as 'M', so `in_stock` decides there, but it does not save 260, which the stock does not list.
  // Where no size pays, the stock as a whole counts again.
  const cases: [item: object, isSoldOut: boolean][] = [
    [{ stock }, false],
    [{ stock: stock.slice(0, 1) }, true],
    [{ stock, stage2: paying('270') }, true],
    [{ stock, stage2: paying('US 9', 270) }, true],
    [{ stock, stage2: paying(' m') }, false],
    [{ stock: [{ ...stock[1], size: '블랙 M' }], stage2: paying('M', null, true) }, false],
    [{ stock: [{ ...stock[1], size: '블랙 M' }], stage2: paying('M', null, false) }, true],
    [{ stock, stage2: paying('260', 260, true) }, true],
    [{ stock, stage2: { kream: { sizes: [{ label: '270', profitable: false }] } } }, false],
  ];
  for (const [item, expected] of cases) {
    assert.equal(isSoldOut(item as AutoItem), expected, JSON.stringify(item));
  }
});

test('a product that has passed says by which sizes, or that they are sold out', () => {
  const size = (label: string, in_stock: boolean, profitable = true) => ({
    label,
    in_stock,
    profitable,
    matched_mm: Number(label),
    stock_qty: null,
    net_margin: 1,
  });
  const verdict = (...sizes: ReturnType<typeof size>[]) => ({ pass: true, notify: true, sizes });
  // At KREAM only 260 is left: 250 is not in stock and 270 does not pay. With 260 and 280 at
  // POIZON that makes two different sizes, not three, since 260 counts once.
  const stage2 = {
    kream: verdict(size('250', false), size('260', true), size('270', true, false)),
    poizon: verdict(size('260', true), size('280', true)),
  };
  // Gives all three sizes the same count, so that 0 sells out the whole product whatever the
  // second stage has found before.
  const stocked = (qty: number) => ['250', '260', '280'].map(label => ({ size: label, qty, avail: qty > 0 }));
  const passed = whyPassed(itemOf(1, { stage2, stock: stocked(1) }));
  assert.equal(passed.small, '사이즈 2개');
  assert.deepEqual(passed.full.slice(1), ['KREAM 260', 'POIZON 260, 280']);
  assert.equal(whyPassed(itemOf(1, { stage2, stock: stocked(0) })).small, '지금은 품절');
  // A match that was only assumed goes before the sizes: while the product may be the wrong one,
  // they prove nothing.
  const kream = { match: 'default' } as AutoItem['kream'];
  assert.equal(whyPassed(itemOf(1, { stage2, stock: stocked(1), kream })).small, '매칭 확인 필요');
  // Dearer sizes nearly always leave more than the row says.
  for (const size of stage2.kream.sizes) size.net_margin = 200_000;
  // The limits are 10,000 at KREAM and 30,000 at POIZON, and one profit stands for both unless a
  // second is given. 9,999 misses both. 20,000 is enough at KREAM alone, and 0 at KREAM does no
  // harm where POIZON reaches exactly 30,000.
  const isPartlyAt = (kream: number, poizon: number | null = null) =>
    isPartly(
      itemOf(1, { stage2, profit: { kream, kream_basis: 'lowest', poizon: poizon ?? kream } }),
      market => (market === 'kream' ? 10_000 : 30_000),
    );
  assert.deepEqual(
    [isPartlyAt(-31_094), isPartlyAt(9999), isPartlyAt(149_802), isPartlyAt(20_000), isPartlyAt(0, 30_000)],
    [true, true, false, false, false],
  );
});
