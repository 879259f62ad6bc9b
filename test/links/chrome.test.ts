/** A mall that lets in nobody but the user's own Chrome, and one that wants the browser helper there. */
import assert from 'node:assert/strict';
import path from 'node:path';
import { after, test } from 'node:test';
import type * as chrome from '../../app/src/links/chrome.ts';
import type * as malls from '../../app/src/mall/index.ts';
import { peculiarAt } from '../../practice/listings.ts';
import { SITES } from '../../practice/sites/all.ts';
import { startPractice } from '../../practice/world.ts';
import { startApp, until } from '../app.ts';
import { freePort } from '../free-port.ts';
import { isRunning } from '../processes.ts';
import { startHelper } from '../remote/browser-helper.ts';
import { userLogin } from './user.ts';

const SRC = path.join(import.meta.dirname, '../../app/src');
const practice = await startPractice();
after(practice.close);
practice.site('ssf').habits.add('chrome-only');

const port = await freePort();
const start = (home?: string) =>
  startApp({ home, practice, login: true, chrome: true, env: { JW_SSG_BRIDGE_PORT: String(port) } });
let app = await start();
after(() => app.quit());

const rowOf = async (id: string) => (await app.api('links')).find(row => row.id === id)!;
const inRow = <T>(expression: string) =>
  app.ui<T>(`(row => ${expression})(document.getElementById('link-ssf').closest('.link-row'))`);

/** In the window that the user has open there. */
const inChrome = (script: string) =>
  app.inside(
    async (_, src, script) => {
      const { browserOf }: typeof chrome = await import(`${src}/links/chrome.ts`);
      const run = (text: string) => new Function(`return (${text})`)();
      const [answer] = await browserOf('ssf').look(url => url.startsWith('https:'), run, { args: [script] });
      return answer ?? false;
    },
    SRC,
    script,
  );
const soon = <T>(what: string, look: () => Promise<T>) =>
  until(what, async () => {
    await app.clock.advance(300);
    return look();
  });

const read = (url: string) =>
  app.inside(
    async ({ views }, src, url) => {
      // The user has opened it, too, and sees that he is kept out.
      await views.siteView()!.load(url);
      const { readShown, recipeFor }: typeof malls & typeof import('../../app/src/mall/recipes.ts') = {
        ...(await import(`${src}/mall/index.ts`)),
        ...(await import(`${src}/mall/recipes.ts`)),
      };
      return readShown(views.siteView(), url, recipeFor(url), { quick: true });
    },
    SRC,
    url,
  );

test('a login in Chrome is seen, and its window closes by itself', async () => {
  await app.ui(`document.querySelector('.nav[data-page=link]').click()`);
  const button = `row.querySelector('[data-part=save]')`;
  await until('the row', () => inRow(`${button}.textContent === '크롬으로 로그인'`));
  await inRow(`${button}.click()`);
  await until('the login page', () => inChrome(`document.querySelector('main form') !== null`));
  // Whoever has lost sight of the window gets it back.
  const isOpen = `row.querySelector('[data-part=state]').textContent === '로그인 중…'`;
  await until('the way back', () =>
    inRow(`${isOpen} && !${button}.disabled && ${button}.ariaBusy !== 'true'`),
  );
  await inRow(`${button}.click()`);
  const goOn = userLogin(inChrome);
  await soon('the login', async () => {
    await goOn();
    return (await rowOf('ssf')).state === 'linked';
  });
  await soon('the end of the window', async () => !(await inChrome('true')));
  await until('the row', () => inRow(`row.querySelector('[data-part=state]').textContent === '연동됨'`));
});

test('its products are read there, with the stock of each colour', async () => {
  const listing = peculiarAt('ssf', 'twoColours')!;
  const reading = read(SITES.ssf.addressOf!(listing));
  await soon('the product', () => Promise.race([reading, null]));
  const product = await reading;
  assert.ok(!('error' in product), JSON.stringify(product));
  assert.deepEqual([product.sale, product.login_needed], [listing.price, false]);
  assert.equal(product.stockOpt?.length, listing.options.length);
});

test('killed in the middle, the program leaves no browser behind, and finds the login again', async () => {
  const { home } = app;
  assert.equal(isRunning(path.join(home, 'chrome-profiles')), true);
  await app.kill();
  await until('the end of all its browsers', () => !isRunning(home));

  app = await start(home);
  assert.equal((await rowOf('ssf')).state, 'linked');
  const before = (await rowOf('ssf')).checkedAt;
  const checked = app.api('checkAllLinks');
  await soon('a fresh look', async () => (await rowOf('ssf')).checkedAt !== before);
  assert.equal((await rowOf('ssf')).state, 'linked');
  await soon('the end of the round', () => Promise.race([checked, null]));
  assert.deepEqual([app.events('onExpired'), app.events('onAuto')], [[], []]);
});

test('who unlinks the site is logged out there, too', async () => {
  await app.api('linkUnlink', 'ssf');
  assert.equal(isRunning(path.join(app.home, 'chrome-profiles')), false);
  const asked = app.api('linkChrome', 'ssf');
  await until('the login page', () => inChrome(`document.querySelector('main form') !== null`));
  await app.inside(async (_, src) => {
    const { browserOf }: typeof chrome = await import(`${src}/links/chrome.ts`);
    await browserOf('ssf').unshow();
  }, SRC);
  assert.match((await soon('an answer', () => Promise.race([asked, null]))).message!, /창이 닫혔어요/);
  assert.equal((await rowOf('ssf')).state, 'unlinked');
});

test('a look that meets the block page of the site’s security service ends there', async () => {
  const wall = { body: '<h1>This request was blocked by our security service</h1>' };
  practice.site('ssf').serve('/', wall);
  app.api('checkAllLinks');
  await soon('the verdict', async () => (await rowOf('ssf')).state === 'blocked');
});

test('Nike asks the browser helper, once there is one', async () => {
  assert.equal((await rowOf('nike')).viaChrome, false);
  await until('the bridge', async () => {
    await app.clock.advance(300);
    return (await app.api('helperConnect')).ok;
  });
  let isMember = false;
  const helper = await startHelper(port, () => ({ data: { loggedIn: isMember } }));
  after(helper.leave);
  assert.equal((await rowOf('nike')).viaChrome, true);
  const login = app.api('linkChrome', 'nike');
  await until('the login page', () => app.opened.some(url => url.startsWith('https://www.nike.com/kr')));
  isMember = true;
  assert.equal((await soon('an answer', () => Promise.race([login, null]))).ok, true);
  assert.equal((await rowOf('nike')).state, 'linked');
});
