/** What a page that means harm tries, and what comes of it. */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Page } from '../../shell/types.ts';
import { startShell } from './shell.ts';

const { app } = await startShell((_, response) => response.end('<!doctype html><title>mall</title>'));
const open = async (address: string) => {
  const view = app.window.addView({ partition: 'persist:shop' });
  view.place({ x: 100, y: 100, width: 600, height: 400 });
  view.show(true);
  await view.load(address);
  return view;
};

test('no page can pass off its own window as a new one of the program', async () => {
  const mall = await open('https://www.mall.example.kr/');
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
