/*
 * Drives SecondBrowser with a real browser against a local door that answers for the sites. It
 * checks that a page works unseen, that the user can be shown a window, and that his login stays
 * in the profile. The first test runs two browsers in turn on the same profile, so the processes
 * of the first must have ended before the second starts. The other test names a program that does
 * not exist, and is not skipped where there is no display.
 */
import assert from 'node:assert/strict';
import path from 'node:path';
import { after, test } from 'node:test';
import { newCertificate } from '../../practice/certificate.ts';
import { openDoor } from '../../practice/door.ts';
import { browserFlags } from '../../practice/flags.js';
import { findBrowser } from '../../shell/browser.js';
import { SecondBrowser } from '../../shell/second-browser.ts';
import { until } from '../app.ts';
import { openDisplay } from '../display.ts';
import { isRunning } from '../processes.ts';
import { newDataDir } from './shell.ts';

const DISPLAY = await openDisplay();
/**
 * Either false or the reason for skipping, which the test runner prints.
 */
const skip = !DISPLAY && 'windows can only be tested with a display: install xvfb and openbox';

/**
 * The first page counts the frames drawn for it, the second asks at once and objects to being
 * left, the third sets a cookie. Any other path answers with the received cookies as its title, or
 * stranger if there are none.
 */
const PAGES: Record<string, string> = {
  '/frames': `<body><script>
    let frames = 0;
    (function next() { document.body.textContent = ++frames; requestAnimationFrame(next) })();
  </script>`,
  '/asks': '<title>asked</title><script>alert(1); confirm(2); onbeforeunload = () => false</script>',
  '/login': '<title>Login</title><script>document.cookie = "member=1; path=/; secure"</script>',
};

const certificate = newCertificate();
const door = await openDoor({
  certificate,
  answer: ({ url = '', headers }, response) => {
    response.setHeader('content-type', 'text/html');
    response.end(PAGES[url] ?? `<title>${headers.cookie ?? 'stranger'}</title>`);
  },
});
after(door.close);

let last = 0;
const open = (profile: string, file = findBrowser(process.env.BROWSER_BIN)!) => {
  const browser = new SecondBrowser(
    { file, profile, ...browserFlags({ port: door.port, spki: certificate.spki }) },
    { headless: false, nextId: () => `page${++last}`, hide: () => {} },
  );
  // Closes the browser also when a test fails halfway. Tests that have closed it themselves get a
  // second close, which must do no harm.
  after(browser.close);
  return browser;
};

test('a second browser works out of sight, shows the user a window, and keeps his login', {
  skip,
}, async () => {
  process.env.DISPLAY = DISPLAY!;
  const profile = path.join(newDataDir(), '사용자 크롬');
  const browser = open(profile);
  const page = browser.openPage();
  await page.load('https://www.example.kr/frames');
  const frames = () => page.run<number>('frames');
  const before = await frames();
  // Browsers stop animation frames for pages they take for hidden, so a count that rises by more
  // than five shows that this one is still drawn.
  await until('frames of a page that nobody sees', async () => (await frames()) > before + 5);
  assert.deepEqual(await page.run('[document.hasFocus(), document.visibilityState]'), [true, 'visible']);
  // Nobody answers this page's alert and confirm, yet the load must end. Its beforeunload must not
  // stop the load after next either.
  await page.load('https://www.example.kr/asks');
  await page.run("void open('/popup')", { gesture: true });
  await page.load('https://www.example.kr/');
  assert.equal(page.title, 'stranger');
  const anyUrl = () => true;
  // The popup opened above has to disappear by itself. The page from openPage is still open, so
  // look does not list it.
  await until('no other page', async () => !(await browser.look(anyUrl, () => location.href)).length);
  await browser.show('https://www.example.kr/login');
  // The filter leaves out pages that are not https, such as the browser's own.
  const titles = () =>
    browser.look(
      url => url.startsWith('https://'),
      () => document.title,
    );
  await until('the page that the user sees', async () => (await titles())[0] === 'Login');
  await browser.front();
  await browser.unshow();
  // Taking the window away must leave the working page alive, which is checked next.
  await until('no window any more', async () => !(await browser.inUse()));
  assert.equal(page.alive, true);
  await browser.close();
  assert.deepEqual([browser.alive, page.alive], [false, false]);
  // The object counts as closed before this, but processes may linger and still use the profile
  // that is opened again below.
  await until('the end of its last process', () => !isRunning(profile));

  const next = open(profile);
  const again = next.openPage();
  await again.load('https://www.example.kr/');
  // The cookie was set in the window shown to the user and has no expiry. The next browser's
  // hidden page must send it all the same.
  assert.equal(again.title, 'member=1');
  assert.equal(await next.inUse(), false);
  await next.close();
});

test('a browser that does not start leaves nobody waiting', async () => {
  const browser = open(newDataDir(), path.join(newDataDir(), 'none'));
  // Listens before the page is opened, since the failed start could otherwise be told before
  // anyone hears it.
  const ended = new Promise(done => browser.once('closed', done));
  const page = browser.openPage();
  await assert.rejects(page.load('https://www.example.kr/'));
  await ended;
  assert.deepEqual([browser.alive, page.alive], [false, false]);
  await browser.close();
});
