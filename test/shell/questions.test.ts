import assert from 'node:assert/strict';
import { test } from 'node:test';
import { until } from '../app.ts';
import { startShell } from './shell.ts';

const { app } = await startShell((_, response) => response.end('<!doctype html><title>mall</title>'));
const view = app.window.addView({ partition: 'persist:shop' });
view.place({ x: 100, y: 100, width: 600, height: 400 });
view.show(true);
await view.load('https://www.mall.example.kr/');

const covers = () =>
  app.window.run<string[]>(`[...document.querySelectorAll('body ~ div')].map(e => e.innerText)`);
const press = (text: string) =>
  app.window.run(
    `[...document.querySelectorAll('body ~ div button')].find(e => e.innerText === '${text}').click()`,
  );

test('a page that the user sees asks him, and goes on with his answer', async () => {
  assert.equal(await view.run(`confirm('담을까요?')`), false, 'nobody was asked');
  view.onDialog = view.askUser;
  for (const [script, button, answer] of [
    [`confirm('담을까요?')`, '확인', true],
    [`confirm('담을까요?')`, '취소', false],
    [`alert('담았어요.') ?? 'on'`, '확인', 'on'],
  ] as const) {
    const asked = view.run(script);
    const [text] = await until('the question', async () => {
      const all = await covers();
      return all.length ? all : null;
    });
    assert.match(text!, /^www\.mall\.example\.kr의 메시지\s+담/);
    await press(button);
    assert.equal(await asked, answer);
    assert.deepEqual(await covers(), []);
  }
});
