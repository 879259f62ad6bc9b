/** What the whole program lives on: pages that work while the user is elsewhere, in a real window. */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import type { Page } from '../../shell/types.ts';
import { startApp, until } from '../app.ts';
import { openDisplay } from '../display.ts';

const DISPLAY = await openDisplay();
const skip = !DISPLAY && 'windows can only be tested with a display: install xvfb and openbox';
const MALL = 'https://www.musinsa.com';

const open = async () => {
  const app = await startApp({ login: true, env: { DISPLAY: DISPLAY! } });
  after(app.quit);
  await app.ui(`document.querySelector('.nav[data-page=sourcing]').click()`);
  await app.api('go', `${MALL}/`);
  await until('the mall', () => app.events('onSite').at(-1)?.url === `${MALL}/`);
  // Pages of every kind that work by themselves, and a field in each.
  await app.inside(async ({ app, views }, url) => {
    const [parked] = views.makeEmbed('kasks');
    const pages: Record<string, Page> = {
      mall: views.siteView()!,
      auto: views.autoView()!,
      parked: parked!,
      hidden: app.openWindow({ partition: views.SHOP, width: 900, height: 700, hidden: true }),
    };
    Object.assign(globalThis, { pages });
    for (const page of Object.values(pages)) {
      await page.load(url);
      await page.run(() => {
        const count = Object.assign(globalThis, { frames: 0, ticks: 0 });
        const frame = () => {
          // Only pages that change are slowed down.
          document.body.style.background = count.frames++ % 2 ? 'white' : 'ivory';
          requestAnimationFrame(frame);
        };
        frame();
        setInterval(() => count.ticks++, 20);
        document.body.innerHTML = '<textarea style="width: 600px; height: 300px"></textarea>';
        document.querySelector('textarea')!.focus();
      });
    }
  }, `${MALL}/products/1`);
  return app;
};
const app = skip ? null! : await open();

declare const pages: Record<string, Page>;

test('pages keep their speed while they are covered, parked, out of sight or minimised', {
  skip,
}, async () => {
  await app.busy('kasks', true);
  const speeds = () =>
    app.inside(async () => {
      const read = () =>
        Promise.all(
          Object.values(pages).map(page => page.run<number[]>('[frames, ticks, performance.now()]')),
        );
      const before = await read();
      await new Promise(done => setTimeout(done, 1500));
      const after = await read();
      return Object.keys(pages).map((name, at) => {
        const [frames, ticks, ms] = after[at]!.map((value, i) => value - before[at]![i]!) as [
          number,
          number,
          number,
        ];
        return { name, frames: (frames / ms) * 1000, ticks: (ticks / ms) * 1000 };
      });
    });

  const states: [state: string, enter: () => Promise<unknown>][] = [
    ['the window is in front', async () => {}],
    [
      'another page of the program is open',
      () => app.ui(`document.querySelector('.nav[data-page=home]').click()`),
    ],
    [
      'another window covers it',
      () =>
        app.inside(async ({ app, views }) => {
          const cover = app.openWindow({ partition: views.SHOP, width: 1600, height: 1000 });
          await cover.load('about:blank#cover');
        }),
    ],
    [
      'it is minimised',
      async () => {
        await app.inside(({ app }) => app.window.minimize());
        await until('a minimised window', () => app.inside(({ app }) => app.window.minimized));
      },
    ],
    [
      'it is back',
      async () => {
        await app.inside(({ app }) => app.window.focus());
        await until('the window', () => app.inside(({ app }) => !app.window.minimized));
      },
    ],
  ];
  for (const [state, enter] of states) {
    await enter();
    // Where a browser slows a page down, it gets no frames at all and one tick a second. A busy computer slows all.
    let slow: object[] = [];
    const allAtWork = async () => {
      slow = (await speeds()).filter(({ frames, ticks }) => frames < 2 || ticks < 5);
      return slow.length === 0;
    };
    await until(state, allAtWork, 30_000).catch(() => assert.deepEqual(slow, [], state));
  }
});

test('what pages type by themselves never lands where the user types', { skip }, async () => {
  const typed = '사용자가 치는 글 in the address field';
  /** Keys as the keyboard sends them: to whatever has the focus in the window. */
  const typeAsUser = () =>
    app.inside(async ({ app }, text) => {
      const { browser } = app.connection;
      const { targetInfos } = await browser.send<{ targetInfos: { targetId: string; url: string }[] }>(
        'Target.getTargets',
      );
      const page = await browser.attach(targetInfos.find(({ url }) => url.endsWith('/index.html'))!.targetId);
      for (const letter of text) {
        await page.send('Input.dispatchKeyEvent', { type: 'char', text: letter });
        await new Promise(done => setTimeout(done, 10));
      }
    }, typed);
  const typeUnattended = () =>
    app.inside(async ({ app }) => {
      let lost = 0;
      const off = app.window.on('blur', () => lost++);
      await Promise.all(
        Object.entries(pages).map(async ([name, page]) => {
          for (let line = 0; line < 5; line++) {
            await page.click(500, 200);
            await page.type(`${name} `);
            await page.press('Backspace');
            await page.press('Tab');
            await page.run('void focus()', { gesture: true });
          }
        }),
      );
      off();
      const texts = await Promise.all(
        Object.entries(pages).map(async ([name, page]) => [
          name,
          await page.run<string>(`document.querySelector('textarea').value`),
        ]),
      );
      return { lost, texts };
    });

  await app.ui(`document.querySelector('.nav[data-page=sourcing]').click()`);
  await app.inside(({ app }) => app.window.focus());
  await app.ui(`(field => { field.value = ''; field.focus(); })(document.getElementById('siteUrl'))`);
  const [, unattended] = await Promise.all([typeAsUser(), typeUnattended()]);
  assert.equal(await app.ui(`document.getElementById('siteUrl').value`), typed);
  assert.equal(unattended.lost, 0, 'the window has kept the focus');
  assert.deepEqual(
    unattended.texts,
    Object.keys({ mall: 0, auto: 0, parked: 0, hidden: 0 }).map(name => [name, name.repeat(5)]),
  );
});

test('the program knows whether the user looks at it', { skip }, async () => {
  const focused = (wanted: boolean) =>
    until(`the window ${wanted ? 'in' : 'out of'} use`, () =>
      app.inside(({ app }, wanted) => app.window.focused === wanted, wanted),
    );
  await focused(true);
  await app.inside(({ app, views }) => {
    const other = app.openWindow({ partition: views.SHOP, width: 500, height: 400 });
    Object.assign(globalThis, { other });
  });
  await focused(false);
  await app.inside(({ app }) => app.window.focus());
  await focused(true);
});

test('a window that was larger than the screen keeps its buttons in reach', { skip }, async () => {
  const fits = () => app.ui<boolean>('outerWidth <= screen.availWidth && outerHeight <= screen.availHeight');
  // A window manager that is still busy with the last change forgets the next one.
  await until('a window that is too large', async () => {
    await app.inside(({ app }) => app.window.setSize(2000, 1200));
    return !(await fits());
  });
  await app.inside(({ app }) => app.window.maximize());
  await until('the maximised window', fits);
  await app.inside(async ({ app }) => {
    await app.window.restore();
    await new Promise(done => setTimeout(done, 500));
  });
  assert.ok(await fits());
});

test('closing the window ends auto sourcing and the program in order', { skip }, async () => {
  await app.inside(({ app, features }) => {
    features.endAuto = () => console.log('auto sourcing stops');
    app.window.close();
  });
  assert.equal(await app.ended, 0);
  // On a slow computer the first sales are being read by now, and say how far they have got.
  const said = app.output.join('');
  assert.match(said, /^auto sourcing stops$/m);
  assert.doesNotMatch(said, /^quitting:/m);
});
