/** What a page that means harm tries, and what comes of it. */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Page, View } from '../../shell/types.ts';
import { until } from '../app.ts';
import { startShell } from './shell.ts';

const FRAME = `<script>setTimeout(() => { for (let i = 0; i < 3; i++) alert('frame') }, 50)</script>`;
const PAGES: Record<string, string> = {
  '/alerts': `<script>setTimeout(() => { for (let i = 0; i < 20; i++) alert(i) })</script>`,
  '/frames': `<iframe src="/frame"></iframe><iframe src="https://other.example.kr/frame"></iframe>${FRAME}`,
  '/frame': FRAME,
};
const { app } = await startShell((request, response) =>
  response.end(`<!doctype html><title>mall</title>${PAGES[request.url!] ?? ''}`),
);
const MALL = 'https://www.mall.example.kr';
const open = async (address: string): Promise<View> => {
  const view = app.window.addView({ partition: 'persist:shop' });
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

test('no page can pass off its own window as a new one of the program', async () => {
  const mall = await open(MALL);
  const windows: Page[] = [];
  mall.onOpen = () => ({ popup: { width: 100, height: 100, title: '' } });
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
