/** The home page in the real program, as somebody finds it who has just signed up. */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import { type HomeKream, PATHS } from '../../app/contract/server.ts';
import { startApp, until } from '../app.ts';
import { handsOn } from './hands.ts';

const NEWCOMER = { email: 'new@naver.com', password: 'newpass99' };

const app = await startApp();
after(app.quit);
const { press, textOf, shown } = handsOn(app);
// The key ends in the account's address and is set before the login, so whatever asks for it finds
// it from the first moment. The account itself must exist before it can log in, hence signup
// first.
await app.ui(`localStorage.setItem('jwSetupGuide:${NEWCOMER.email}', '1')`);
await app.api('signup', NEWCOMER.email, NEWCOMER.password, true, { name: '김새롬', phone: '01023456789' });
await app.api('login', NEWCOMER.email, NEWCOMER.password);

/** What the button that stands out leads to. */
const next = () => app.ui<string>(`document.querySelector('#firstSteps .pri')?.dataset.page ?? ''`);
/**
 * Goes by the navigation as a user would, so each call also sets off what the program does when a
 * page is entered.
 */
const open = (page: string) => app.ui(`document.querySelector('.nav[data-page=${page}]').click()`);

test('a newcomer is led from one step to the next, until nothing is left to do', async () => {
  await until('the first steps', () => shown('firstSteps'));
  assert.equal(await next(), 'link');

  // The module's address is handed over as an argument, because it is worked out here while the
  // import() happens inside the program.
  const states = new URL('../../app/src/links/link-states.ts', import.meta.url).href;
  // Recording the login directly spares the test a real one: the step 'link' is done, and the
  // button must move on to 'settings'.
  await app.inside(async (_, module) => (await import(module)).record('kream', 'linked'), states);
  await until('the next step', async () => (await next()) === 'settings');

  await app.ui(`document.querySelector('#firstSteps .pri').click()`);
  // Both conditions count: a button that is shown but still disabled would swallow the press, and
  // the saved message would never come.
  await until('the fees', async () => (await shown('feeSave')) && app.ui(`!feeSave.disabled`));
  await press('feeSave');
  await until('the saved fees', async () => (await textOf('toast')) === '설정을 저장했어요.');
  await open('home');
  await until('no more steps', async () => !(await shown('firstSteps')));
});

test('a reload that comes too soon says when the next one may', async () => {
  // The time appears once a first read is over. Only then is the reload below one that comes too
  // soon.
  await until('the time', async () => /^마지막 갱신 \d\d:\d\d$/.test(await textOf('homeRead')));
  await press('homeReload');
  await until('how long', async () => /^방금 읽었어요. \d분 뒤에/.test(await textOf('toast')));
  assert.equal(await textOf('homeSrv'), '서버 연결됨');
});

const rows = (list: string) => app.ui<number>(`document.querySelectorAll('#${list} .rank-row').length`);
/**
 * The practice server logs every request, so the filter gives exactly the uploads of what was read
 * here.
 */
const shared = () =>
  app.practice.requests.filter(({ method, path }) => method === 'PUT' && path === PATHS.homeShared);

test('a market that the server asks for is read here and sent back; without a server home keeps its figures', async () => {
  const { server } = app.practice;
  // With times: 1 only one answer asks for kream. The later refresh is not asked, which is why one
  // upload is still the right count at the end.
  server.serve(PATHS.homeRank, { body: { read: ['kream'] }, times: 1 });
  // 400,000 ms are 6 minutes 40 seconds, enough to get past the wait that the previous test was
  // told of.
  await app.clock.advance(400_000);
  await press('homeReload');
  // An empty array is truthy and would end the wait at once, so null stands for "nothing yet".
  const [sent] = await until('what was read', () => (shared().length ? shared() : null));
  const { kream } = sent!.body as { kream: HomeKream };
  assert.equal(kream.items.length, 10);
  await until('it on the page', () => app.ui(`kreamItems.textContent.includes('${kream.items[0]!.name}')`));

  // From here no path gets an answer. The refresh under way is left to finish first, or its end
  // could be taken for that of the next try.
  server.serve('*', { status: 0 });
  await until('the end of the refresh', () => app.ui(`!homeReload.disabled`));
  await open('link');
  // The time passes while another page is open, so that coming back to home is what starts the
  // next read.
  await app.clock.advance(400_000);
  await open('home');
  await until('the next try', () =>
    app.ui(`!homeReload.disabled && homeRead.textContent.startsWith('마지막')`),
  );
  // The ten rows of the first read are still there after the failed one, and nothing was sent a
  // second time.
  assert.equal(await rows('kreamItems'), 10);
  assert.equal(shared().length, 1);
  // The tests below use the same program, so the rule for all paths must not stay in force.
  server.serve('*', { times: 0 });
});

test('an advertisement opens only for a person', async () => {
  // This click must open nothing. As it comes first, an address of its own would stand in the list
  // that is compared below.
  await app.ui(`document.querySelector('#adProducts button').click()`);
  await app.ui(`document.querySelector('#ads [data-help=kakaoPartner]').click()`);
  await until('the chat', () => app.opened.length);
  assert.deepEqual(
    app.opened.map(address => new URL(address).pathname),
    ['/chat/partner'],
  );
});

test('a page on the web that no browser could open is not passed over', async () => {
  const requests = new URL('../../app/src/core/requests.ts', import.meta.url).href;
  // Replaces the answer to 'openHelp' with a failure, so the page has to tell the user instead of
  // staying silent.
  await app.inside(
    async (_, module) => (await import(module)).handle('openHelp', () => ({ ok: false })),
    requests,
  );
  await app.ui(`document.querySelector('.topbar [data-help=guide]').click()`);
  await until('the reason', async () => (await textOf('toast')).startsWith('브라우저를 열지 못했어요.'));
});

test('in English, too, the figures of the finds and the rankings are whole at 1280 x 720', async () => {
  const good = { name: '1996 에코 눕시 재킷', model: 'NJ1DP75A', img: '' };
  const find = { url: '', thumb: '', name: good.name, model_no: good.model, shop: 'shoemarker' };
  const sold = { best: 'poizon', best_margin: 103_524, kream_trades: 121_340, poizon_sales: 14_870 };
  // Ten equal finds with long figures put every row to the same test of width.
  const items = Array(10).fill({ ...find, ...sold, buy_price: 1_137_676 });
  app.practice.server.serve(PATHS.profitTop, { body: { fees_default: false, items } });
  const places = [{ ...good, rank: 1, pv: 226_440, avg: 241_000, min: 219_000 }];
  const poizon = { at: Date.now(), period: '', brands: [], items: places, search: places };
  await app.resize(1280, 720);
  await app.ui(`jwI18n.setLang('en')`);
  await open('link');
  await open('home');
  await until('the finds', () => app.ui(`/POIZON 30-day sales 14,870/.test(topRows.textContent)`));
  await app.inside(({ app }, data) => app.window.push('home:update', data), { busy: false, poizon });
  await until('the rankings', () => app.ui(`/lowest ₩219,000/.test(poizonItems.textContent)`));
  // A text is cut when its content is wider than its box. Names marked noi18n are left out, and
  // the cut texts are joined so that a failure shows which they are. It is read only after both
  // lists have arrived, since empty lists would pass too.
  const cut = `[...document.querySelectorAll('#page-home .rank-row .clip:not(.noi18n)')]
    .filter(text => text.scrollWidth > text.clientWidth).map(text => text.innerText).join()`;
  assert.equal(await app.ui(cut), '');
  assert.match(
    await app.ui(`topRows.querySelector('small.clip').title`),
    /^KREAM total sales 121,340 · POIZON/,
  );
});
