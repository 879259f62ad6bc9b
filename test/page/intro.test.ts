/*
 * Clicks the third dot of the intro and checks that slide and dot change state together.
 */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import { startApp } from '../app.ts';

const app = await startApp();
after(app.quit);

test('a dot brings its slide, for the eye and for the ear', async () => {
  const seen = () =>
    app.ui(`[...document.querySelectorAll('.intro-slide')].map((slide, at) =>
      [slide.classList.contains('on'), slide.ariaHidden, introDots.children[at].ariaSelected].join())`);
  // Each text is on, aria-hidden, aria-selected: 'true,false,true' is the slide in view, its
  // opposite the others.
  const [shown, hidden] = ['true,false,true', 'false,true,false'];
  assert.deepEqual(await seen(), [shown, hidden, hidden]);
  await app.ui('introDots.children[2].click()');
  assert.deepEqual(await seen(), [hidden, hidden, shown]);
});
