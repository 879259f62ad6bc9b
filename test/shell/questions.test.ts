/*
 * Checks how askUser puts the alerts, confirms and prompts of pages before the user as forms in
 * the shell's own window, and how the pages go on meanwhile. The tests share one view and build on
 * each other: the first sets the onDialog that the later ones rely on. covers reads the texts of
 * the open forms, sees waits for an exact list of them, and press clicks a button. The browser
 * writes a log, which the last test searches.
 */
import assert from 'node:assert/strict';
import { readFileSync } from 'node:fs';
import path from 'node:path';
import { test } from 'node:test';
import { until } from '../app.ts';
import { newDataDir, startShell } from './shell.ts';

/**
 * Scripts for the pages by path. The first two tell the parent before they ask, and ask from a
 * timer, so that the message is out before the dialog can hold the frame up. The other two wait
 * for a message from the parent.
 */
const ASKING: Record<string, string> = {
  '/tells': `parent.postMessage('', '*'), setTimeout(() => alert('frame'))`,
  '/asks': `parent.postMessage('', '*'), setTimeout(() => confirm('frame'))`,
  '/later': `onmessage = () => confirm('later')`,
  '/parting': `onmessage = () => (alert('late'), confirm('later'))`,
};
/**
 * Delays of the answers in milliseconds. While a page is awaited the old one still runs, so a
 * timer of 100 ms there fires well before the 300 are over.
 */
const SLOW: Record<string, number> = { '/slow': 300, '/slower': 950 };
const dataDir = newDataDir();
const log = path.join(dataDir, 'browser.log');
const { app } = await startShell(
  ({ url }, response) => {
    const page = `<!doctype html><title>mall</title><script>${ASKING[url!] ?? ''}</script>`;
    setTimeout(() => response.end(page), SLOW[url!] ?? 0);
  },
  dataDir,
  true,
  ['--enable-logging', `--log-file=${log}`],
);
const view = app.window.addView({ partition: 'persist:shop', browserKeys: true });
view.place({ x: 100, y: 100, width: 600, height: 400 });
view.show(true);
await view.load('https://www.mall.example.kr/');

const covers = () =>
  app.window.run<string[]>(
    `[...document.querySelectorAll('div:has(> form)')].map(e => e.querySelector('p').innerText)`,
  );
/**
 * Called without a text it waits until no form is left, as an empty list turns into an empty
 * string.
 */
const sees = (...texts: string[]) =>
  until(`"${texts}"`, async () => String(await covers()) === String(texts));
/**
 * Throws if no such button is there, so wait with sees before pressing.
 */
const press = (text: string) =>
  app.window.run(
    `[...document.querySelectorAll('div > form button')].find(e => e.innerText === '${text}').click()`,
  );

test('a page that the user sees asks him, and goes on with his answer', async () => {
  // No handler is set yet, so confirm gives false without any form.
  assert.equal(await view.run(`confirm('담을까요?')`), false, 'nobody was asked');
  view.onDialog = view.askUser;
  for (const [script, button, answer] of [
    [`confirm('담을까요?')`, '확인', true],
    [`confirm('담을까요?')`, '취소', false],
    [`prompt('담을까요?', '네')`, '확인', '네'],
  ] as const) {
    // Not awaited: the script stands still inside confirm or prompt until a button is pressed
    // below.
    const asked = view.run(script);
    await sees('담을까요?');
    // The form has to name the host that asks, so that the user can tell a page's words from those
    // of the program.
    assert.match(
      await app.window.run('document.documentElement.innerText'),
      /www\.mall\.example\.kr의 메시지/,
    );
    await press(button);
    assert.equal(await asked, answer);
    assert.deepEqual(await covers(), []);
  }
});

/** The page may be gone before it has answered. */
const part = (page: typeof view, script: string) => page.run(script).catch(() => {});

test('a text holds no page up, and is there until the user has read it', async () => {
  await part(view, `alert('하나'), alert('둘'), void setTimeout(() => (location = '/next'))`);
  // The page has moved on before anybody pressed a button, so neither alert held it up. Both texts
  // then come one after the other, in the order of the calls.
  await until('the next page', () => view.url.endsWith('/next') && !view.loading);
  for (const text of ['하나', '둘']) {
    await sees(text);
    await press('확인');
  }
  assert.deepEqual(await covers(), []);

  // Opens the address in the same view and denies the new window. The load is not awaited, so its
  // failure is swallowed here; otherwise it would be an unhandled rejection.
  view.onOpen = ({ url }) => {
    view.load(url).catch(() => {});
    return 'deny';
  };
  await view.run(`alert('새 창'), void open('/new')`, { gesture: true });
  await until('the new page in the same place', () => view.url.endsWith('/new') && !view.loading);
  await sees('새 창');
  // Unlike the load from within onOpen just before, this one takes the unread text away.
  await view.load('https://www.mall.example.kr/');
  assert.deepEqual(await covers(), [], 'the user has gone elsewhere');

  view.onOpen = () => ({ popup: { width: 300, height: 200, title: '' } });
  // The listener is set before the script runs, because an event that came earlier would be
  // missed.
  const opened = new Promise<typeof view>(done => view.once('popup', popup => done(popup as typeof view)));
  await view.run(`void open('/popup', 'popup', 'width=300,height=200')`, { gesture: true });
  const popup = await opened;
  popup.onDialog = popup.askUser;
  await until('its page', () => popup.url.endsWith('/popup') && !popup.loading);
  // The popup closes itself right after its alert, yet the text must still appear and wait for the
  // button.
  await part(popup, `alert('끝'), close()`);
  await sees('끝');
  await press('확인');
  await until('its end', () => !popup.alive);
});

test('a question goes with the page or the frame that asks it, and all goes on', async () => {
  const frame = (url: string) =>
    `const frame = document.body.appendChild(Object.assign(document.createElement('iframe'), { src: 'https://pay.example${url}' }));`;
  // Removes the frame half a second after its message, which leaves its dialog time to appear
  // first.
  const removed = 'onmessage = () => setTimeout(() => frame.remove(), 500)';
  // Each row holds a script, the texts that must appear, and whether the user has to press a
  // button. An alert outlives its frame or page and is read; a confirm vanishes with whoever
  // asked, as nobody is left to take the answer. In the last row the page is already leaving when
  // it asks, so nothing is shown.
  for (const [script, seen, isRead] of [
    [`${frame('/tells')} ${removed}`, ['frame'], true],
    [`${frame('/asks')} ${removed}`, ['frame'], false],
    [
      `${frame('/parting')} frame.onload = () => {
        location = 'https://login.example/slower';
        setTimeout(() => frame.contentWindow.postMessage('', '*'), 100);
      }`,
      ['late'],
      true,
    ],
    [`location = 'https://login.example/slow'; setTimeout(() => alert('late'), 100)`, ['late'], true],
    [`location = '/slow'; setTimeout(() => alert('late'), 100)`, ['late'], true],
    [`location = 'https://login.example/slow'; setTimeout(() => confirm('late'), 100)`, [], false],
  ] as const) {
    await view.load('https://www.mall.example.kr/');
    await view.run(`{ ${script} }`, { gesture: true });
    await sees(...seen);
    // Waits for the new page before pressing, so the text is proved to outlast the page that it
    // came from.
    if (/slow/.test(script)) await until('the slow page', () => /slow/.test(view.url) && !view.loading);
    if (isRead) await press('확인');
    await sees();
    // A dialog left open inside the browser would hold the page up, so one more navigation and a
    // script show that all goes on.
    await view.run(`void (location = '/next')`);
    await until('the next page', () => view.url.endsWith('/next') && !view.loading);
    assert.equal(await view.run('document.title'), 'mall');
  }
});

test('two frames may ask at the same time: the user answers one after the other', async () => {
  await view.load('https://www.mall.example.kr/');
  await view.run(`for (const name of ['one', 'two'])
    document.body.append(Object.assign(document.createElement('iframe'), { src: 'https://' + name + '.example/later' }))`);
  // Both frames must be at their address first, as a message posted to an empty frame would reach
  // no listener.
  await until(
    'both',
    async () => (await view.frames()).filter(({ url }) => url.endsWith('later')).length === 2,
  );
  await view.run(`frames[0].postMessage('', '*')`);
  await sees('later');
  await view.run(`frames[1].postMessage('', '*')`);
  await press('확인');
  // The second frame asked while the first form was open. Both have the same text, so seeing it
  // again after the press means that the second question had waited its turn.
  await sees('later');
  await press('확인');
  await sees();
  // A later browser may end where this one only complains.
  assert.equal(readFileSync(log, 'utf8').match(/.*pending_dialog_.*/), null);
});
