/** A foreigner at every screen: no Korean but names, sites' own words and what people wrote. */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import { startApp, until } from '../app.ts';

const app = await startApp({ login: true });
after(app.quit);

/** Everything in the page that could be read there, out of sight or not. */
const KOREAN = `(() => {
  const found = new Set();
  for (const element of document.body.querySelectorAll(':not(script, style, textarea)')) {
    if (element.closest('.noi18n')) continue;
    const texts = [...element.childNodes].filter(node => node.nodeType === Node.TEXT_NODE).map(({ data }) => data);
    const notes = ['title', 'placeholder', 'aria-label'].map(name => element.getAttribute(name) ?? '');
    for (const text of [...texts, ...notes]) if (/[가-힣]/.test(text)) found.add(text.trim());
  }
  return [...found];
})()`;

test('every page and every dialog speaks the chosen language', async () => {
  await app.ui(`jwI18n.setLang('en')`);
  const pages = await app.ui<string[]>(
    `[...document.querySelectorAll('.nav[data-page]')].map(({ dataset }) => dataset.page)`,
  );
  assert.ok(pages.length > 15);
  // The second time with what the first visit has fetched.
  for (const page of [...pages, ...pages]) {
    await app.ui(`document.querySelector('.nav[data-page=${page}]').click()`);
    await until(`${page} to be there`, () =>
      app.ui(`document.querySelector('.nav[data-page=${page}]').ariaCurrent === 'page'`),
    );
    assert.deepEqual(await app.ui(KOREAN), [], page);
  }
});
