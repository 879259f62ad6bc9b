/** What a page that means harm tries, and what comes of it. */
import assert from 'node:assert/strict';
import { once } from 'node:events';
import { connect } from 'node:net';
import { test } from 'node:test';
import { queryObjects } from 'node:v8';
import { Session } from '../../shell/connection.ts';
import type { Page, View } from '../../shell/types.ts';
import { until } from '../app.ts';
import { startShell } from './shell.ts';

const FRAME = `<script>setTimeout(() => { for (let i = 0; i < 3; i++) alert('frame') }, 50)</script>`;
const LENGTHENS = `<script>setTimeout(() => history.pushState(0, '', '/' + 'a'.repeat(1.9e6)))</script>`;
const PAGES: Record<string, string> = {
  '/alerts': `<script>setTimeout(() => { for (let i = 0; i < 20; i++) alert(i) })</script>`,
  '/frames': `<iframe src="/frame"></iframe><iframe src="https://other.example.kr/frame"></iframe>${FRAME}`,
  '/frame': FRAME,
  '/shop': '<iframe src="https://pay.example/pay" style="position:fixed;inset:0;width:100%;height:100%">',
  '/asks': `<script>setTimeout(() => confirm('frame'))</script>`,
  '/stays': `<script>onbeforeunload = () => false</script>`,
  '/slow': `<script>onbeforeunload = () => {
    setTimeout(() => { for (const end = Date.now() + 6000; Date.now() < end;); });
  }</script>`,
  '/long': `<iframe src="https://pay.example/lengthens"></iframe>${LENGTHENS}`,
  '/lengthens': LENGTHENS,
  '/pay': `<script>onclick = () => open('/', 'pay', 'width=300,height=200')</script>`,
};
const { app } = await startShell((request, response) => {
  response.setHeader('Content-Type', 'text/html');
  if (request.url === '/silent') return response.flushHeaders();
  response.end(`<!doctype html><title>mall</title>${PAGES[request.url!.replace(/\?.*/, '')] ?? ''}`);
});
const MALL = 'https://www.mall.example.kr';
const open = async (address: string, onOpen: Page['onOpen'] = null): Promise<View> => {
  const view = app.window.addView({ partition: 'persist:shop' });
  view.onOpen = onOpen;
  view.place({ x: 100, y: 100, width: 600, height: 400 });
  view.show(true);
  await view.load(address);
  return view;
};

test('no page keeps the user from leaving it, however many alerts it shows', async () => {
  const view = await open(MALL);
  view.onDialog = view.askUser;
  const asks = () => app.window.run<boolean>(`document.querySelectorAll('body ~ div').length > 0`);
  for (const page of ['/alerts', '/frames']) {
    for (const leave of [() => view.load(`${MALL}/else`), view.back]) {
      await view.load(MALL);
      // It does not end while the page asks.
      view.load(MALL + page).catch(() => {});
      await until('the first alert', asks);
      await leave();
      await until('the other page', () => !view.url.endsWith(page) && !view.loading);
      assert.equal(await asks(), false);
    }
  }
  view.run(`alert('still heard')`).catch(() => {});
  await until('an alert of the page that he sees now', asks);
  await view.close();
});

test('a frame that asks may be gone before anybody hears of it: the browser stays, and the user leaves', async () => {
  const view = await open(MALL);
  view.onDialog = view.askUser;
  const isAsked = () => app.window.run<boolean>(`document.querySelectorAll('body ~ div').length > 0`);
  for (let turn = 0; turn < 5; turn++) {
    await view.run(
      `void (globalThis.frame = document.createElement('iframe')).setAttribute('src', 'https://pay.example/asks')`,
    );
    await view.run(`void document.body.append(frame)`);
    await until('its question', isAsked);
    view.run('frame.remove()').catch(() => {});
    await view.load(`${MALL}/else?${turn}`);
  }
  await view.close();
});

test('a page that hangs is left after a moment, on every way', async () => {
  const ways = {
    load: (view: View) => view.load(`${MALL}/else`),
    reload: (view: View) => view.reload(),
    back: (view: View) => view.back(),
  };
  await Promise.all(
    Object.entries(ways).map(async ([name, leave]) => {
      const view = await open(`https://${name}.example/`);
      await view.load(`https://${name}.example/stays`);
      // Only a page that the user has touched may ask him.
      await view.run('void setTimeout(() => { for (;;); })', { gesture: true });
      const left = new Promise(done => view.once('navigated', done));
      leave(view).catch(() => {});
      await until(`the end of the page by ${name}`, () => Promise.race([left, false]));
      await view.close();
    }),
  );
});

test('a page that is only slow, or has hardly begun, is left, and the next one is whole', async () => {
  await Promise.all(
    ['slow', 'silent'].map(async name => {
      const view = await open(`https://${name}.example/`);
      const whole = view.load(`https://${name}.example/${name}`).catch(() => {});
      await until('the page', () => view.url.endsWith(name));
      if (name === 'slow') await whole;
      await view.load(`https://${name}.example/else`);
      assert.equal(view.url, `https://${name}.example/else`);
      await view.close();
    }),
  );
});

test('neither a page nor a frame in it gets an address so long that it keeps the program busy', async () => {
  const view = await open(`${MALL}/long`);
  await until('the frame', async () => (await view.frames()).length === 2);
  await new Promise(done => setTimeout(done, 300));
  for (const { url } of await view.frames()) assert.ok(url.length < 100, `${url.length}`);
  await view.run(`void history.pushState(0, '', '/short')`);
  await until('an address like any other', () => view.url === `${MALL}/short`);
  await view.close();
});

test('no page can close its view', async () => {
  const view = await open(MALL);
  await view.run('void close()');
  await new Promise(done => setTimeout(done, 300));
  await view.load(`${MALL}/else`);
  assert.equal(await view.run('document.title'), 'mall');
  await view.close();
});

test('no page can pass off its own window as a new one of the program', async () => {
  const mall = await open(MALL, () => ({ popup: { width: 100, height: 100, title: '' } }));
  const windows: Page[] = [];
  mall.on('popup', popup => windows.push(popup));
  const { nextId } = app;
  // Even if it knew the names to come.
  const names = Array.from({ length: 4 }, (_, at) => `p${at}`);
  for (const name of names) await mall.run(`void open('about:blank#${name}', '${name}')`, { gesture: true });
  await mall.run(`void setInterval(() => {
    for (const name of ${JSON.stringify(names)}) open('', name).document.title = Math.random();
  }, 20)`);
  app.nextId = () => names.pop() ?? nextId();
  const login = await open('https://login.example.kr/');
  app.nextId = nextId;
  assert.equal(await login.run('opener'), null);
  for (const page of [...windows, mall, login]) await page.close();
});

test('a mall gets a window for a click, one, over itself alone, and only as long as the user stays there', async () => {
  const mall = await open(MALL, () => ({ popup: { width: 900, height: 300, title: '새 창' } }));
  const windows: Page[] = [];
  mall.on('popup', popup => windows.push(popup));
  const openThree = `[1, 2, 3].forEach(() => void open('/', Math.random(), 'width=300,height=200'))`;
  const inSight = () =>
    app.window.run<number[][]>(`[...document.querySelectorAll('.shell-sheet:not([style*="clip-path"])')]
      .map(sheet => sheet.getBoundingClientRect()).map(({ x, y, width, height }) => [x, y, width, height])`);
  await mall.run(openThree);
  await mall.run(openThree, { gesture: true });
  await until('a window', async () => (await inSight()).length);
  await new Promise(done => setTimeout(done, 1000));
  assert.equal(windows.length, 1);
  assert.deepEqual(await inSight(), [[100, 132, 600, 336]]);
  mall.show(false);
  await until('nothing in sight', async () => !(await inSight()).length);
  mall.show(true);
  await until('the window again', async () => (await inSight()).length);
  await mall.load('https://member.mall.example.kr/');
  assert.ok(windows[0]!.alive);
  await mall.load('https://www.other.example/');
  await until('its end', () => !windows[0]!.alive);
  await mall.close();
});

test('a click in a frame of another site counts as well: so begins a payment', async () => {
  const mall = await open(`${MALL}/shop`, () => ({ popup: { width: 300, height: 200, title: '' } }));
  let windows = 0;
  mall.on('popup', () => windows++);
  const mouse = await mall.protocol();
  const point = { x: 50, y: 50, button: 'left', clickCount: 1 };
  // The browser may not know yet that this part of the page is the frame's.
  await until('the window', async () => {
    for (const type of ['mousePressed', 'mouseReleased']) {
      await mouse.send('Input.dispatchMouseEvent', { type, ...point });
    }
    return windows;
  });
  await mall.close();
});

test('a page can neither flood the program with its title nor with a connection that is not its own', async () => {
  const mall = await open(MALL);
  await mall.run(`void (document.title = 'a'.repeat(1e7))`);
  await until('the title', () => mall.title.startsWith('aa'));
  assert.equal(mall.title.length, 300);
  await mall.close();

  const { port, origin } = app.pageAddress;
  const mask = [1, 2, 3, 4];
  for (const frame of [
    [0x81, 0xff, 0, 0, 0, 0, 1, 0, 0, 0, ...mask], // the beginning of a text of 16 MB
    [0x01, 0x80, ...mask], // of one in pieces
    [0x89, 0x80, ...mask], // a question that wants an answer
  ]) {
    const socket = connect(port, '127.0.0.1');
    socket.write(
      `GET /wire HTTP/1.1\r\nHost: x\r\nOrigin: ${origin}\r\nConnection: Upgrade\r\nUpgrade: websocket\r\n\r\n`,
    );
    await once(socket, 'data');
    socket.write(Buffer.from(frame));
    await once(socket, 'close', { signal: AbortSignal.timeout(5000) });
  }
});

test('whoever hears of a page may fail at what it does: nothing ends, and all others hear it', async t => {
  const told = t.mock.method(console, 'error', () => {});
  const mall = await open(MALL);
  const line = await mall.protocol();
  const heard: string[] = [];
  // The browser tells of such an address, which is none.
  line.on<{ request: { url: string } }>('Network.requestWillBeSent', ({ request }) => new URL(request.url));
  line.on<{ request: { url: string } }>('Network.requestWillBeSent', ({ request }) =>
    heard.push(request.url),
  );
  mall.on('title', async title => {
    if (title) throw new Error('late');
  });
  await line.send('Network.enable');
  await mall.run(`void (new Image().src = 'https://a b/', document.title = 'other')`);
  await until('the request', () => heard.includes('https://a%20b/'));
  await until('both failures', () => told.mock.callCount() >= 2);
  await mall.close();
});

test('of the frames that a page has shown nothing stays', async () => {
  const view = await open(`${MALL}/shop`);
  const isWhole = async () => (await view.frames()).length === 2;
  await until('its frame', isWhole);
  const held = () => queryObjects(Session, { format: 'count' });
  const before = held();
  for (let turn = 0; turn < 5; turn++) {
    await view.load(`${MALL}/shop?${turn}`);
    await until('the next frame', isWhole);
  }
  await until('the end of the old frames', () => held() <= before, 5000);
  await view.close();
});
