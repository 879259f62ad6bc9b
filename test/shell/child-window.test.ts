import assert from 'node:assert/strict';
import { test } from 'node:test';
import { BrowserWindow } from '../../shell/browser-window.ts';
import { until } from '../app.ts';
import { openDisplay } from '../display.ts';
import { newDataDir, startShell } from './shell.ts';

const DISPLAY = await openDisplay();
const skip = !DISPLAY && 'windows can only be tested with a display: install xvfb and openbox';

/** Counts its frames, which stand still where a browser takes a page for unseen; one that never changes may go on. */
const PAGE = `<body><script>
  let frames = 0;
  (function next() { document.body.textContent = ++frames; requestAnimationFrame(next) })();
</script>`;

test('a hidden window comes when it is wanted, and goes back to work unseen when the user puts it away', {
  skip,
}, async () => {
  process.env.DISPLAY = DISPLAY!;
  const { app } = await startShell(
    (_, response) => response.setHeader('content-type', 'text/html').end(PAGE),
    newDataDir(),
    false,
  );
  const page = app.openWindow({
    partition: 'persist:test',
    width: 600,
    height: 400,
    title: '시세',
    hidden: true,
  });
  await page.load('https://www.example.kr/');

  const { browser } = app.connection;
  const { targetInfos } = await browser.send<{ targetInfos: { targetId: string; url: string }[] }>(
    'Target.getTargets',
  );
  const { targetId } = targetInfos.find(({ url }) => url.includes('/window.html'))!;
  const around = await BrowserWindow.around(browser, targetId);
  const window = await browser.attach(targetId);
  const isSilent = async () => {
    const expression = `document.querySelector('controlledframe').isAudioMuted()`;
    const asked = { expression, awaitPromise: true, returnByValue: true };
    const { result } = await window.send<{ result: { value: unknown } }>('Runtime.evaluate', asked);
    return result.value;
  };

  const isAtWork = async () => {
    const before = await page.run<number>('frames');
    await until('more frames', async () => (await page.run<number>('frames')) > before + 5);
  };
  const isUnseen = async () => {
    await until('the hidden window', () => !page.inWindow);
    assert.equal(await around.isMinimized(), true);
    assert.deepEqual([...app.taskbar.hidden], ['시세']);
    await isAtWork();
    assert.deepEqual(await page.run('[document.hasFocus(), document.visibilityState]'), [true, 'visible']);
    assert.equal(await isSilent(), true);
  };
  await isUnseen();
  for (let turn = 0; turn < 2; turn++) {
    await page.reveal();
    assert.equal(page.inWindow, true);
    assert.equal((await around.bounds()).windowState, 'normal');
    assert.deepEqual([...app.taskbar.hidden], []);
    assert.equal(await isSilent(), false);
    // He has been in the page.
    await page.click(50, 50);
    await isAtWork();
    await around.set({ windowState: 'minimized' });
    await isUnseen();
  }
});

test('the next hidden page of a kind works in the window that the last one has left', { skip }, async () => {
  process.env.DISPLAY = DISPLAY!;
  const { app } = await startShell(
    (_, response) => response.setHeader('content-type', 'text/html').end(PAGE),
    newDataDir(),
    false,
  );
  const open = async (title: string) => {
    const page = app.openWindow({
      partition: `persist:${title}`,
      width: 600,
      height: 400,
      title,
      hidden: true,
    });
    await page.load('https://www.example.kr/');
    return page;
  };
  const windows = async () => {
    const { targetInfos } = await app.connection.browser.send<{ targetInfos: { url: string }[] }>(
      'Target.getTargets',
    );
    return targetInfos.map(({ url }) => url).filter(url => url.includes('/window.html'));
  };
  const areLeft = (count: number) => until('its windows', async () => (await windows()).length === count);

  // One that is closed before it is out of the way goes with its page.
  await until('a window that stays', async () => {
    await (await open('시세')).close();
    return app.resting.size;
  });
  await areLeft(1);
  const [left] = await windows();

  const next = await open('시세');
  assert.equal(app.resting.size, 0);
  await areLeft(1);
  assert.deepEqual(await windows(), [left]);
  const before = await next.run<number>('frames');
  await until('more frames', async () => (await next.run<number>('frames')) > before + 30);
  assert.deepEqual(await next.run('[document.hasFocus(), document.visibilityState]'), [true, 'visible']);

  // What the user has seen is closed with its page.
  await next.reveal();
  assert.equal(next.inWindow, true);
  await next.close();
  await areLeft(0);
  const wanted = { partition: 'persist:시세', width: 600, height: 400, title: '시세', hidden: true };
  const page = app.openWindow({ ...wanted, url: 'https://www.example.kr/' });
  await page.reveal();
  await page.close();
  await areLeft(0);
});
