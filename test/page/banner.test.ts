/** The banner of the home page: what an administrator makes of it, and what the next user sees. */
import assert from 'node:assert/strict';
import { writeFileSync } from 'node:fs';
import path from 'node:path';
import { after, test } from 'node:test';
import type { SavedSlide } from '../../app/contract/banner.ts';
import { type Box, type Corner, moved, resized } from '../../app/renderer/screens/banner/moves.ts';
import { flawIn } from '../../app/renderer/screens/banner/saved.ts';
import { ADMIN, DEMO } from '../../practice/world.ts';
import { startApp, until } from '../app.ts';
import { handsOn } from './hands.ts';

const app = await startApp();
after(app.quit);
const { press, textOf, shown, drag, key } = handsOn(app);
const logIn = async ({ email, password }: typeof DEMO) => {
  await app.ui(`localStorage.setItem('jwSetupGuide:${email}', '1')`);
  await app.api('login', email, password);
};
const slides = () => app.ui<number>(`document.querySelectorAll('#adDots button').length`);
const left = () => app.ui<string>(`document.querySelector('#dsStage .sel')?.style.left`);

test('a dragged piece snaps to the edges and the middle', () => {
  const cases: [x: number, w: number, ends: number][] = [
    [497, 200, 500],
    [4, 200, 0],
    [996, 200, 1000],
    [3, 1196, 4],
    [300, 200, 300],
    [-40, 200, -40],
  ];
  for (const [x, w, ends] of cases)
    assert.equal(moved({ x: 0, y: 60, w, h: 20 }, x, 0).x, ends, `${x}, ${w}`);
});

test('a piece pulled at a corner keeps the opposite one, and never gets too small to hold', () => {
  const start: Box = { x: 100, y: 50, w: 200, h: 40 };
  const cases: [Corner, dx: number, dy: number, Box][] = [
    ['se', 10, 5, { x: 100, y: 50, w: 210, h: 45 }],
    ['nw', 500, 500, { x: 292, y: 82, w: 8, h: 8 }],
    ['ne', -20, -10, { x: 100, y: 40, w: 180, h: 50 }],
  ];
  for (const [corner, dx, dy, ends] of cases) assert.deepEqual(resized(start, corner, dx, dy), ends);
});

test('what the server would keep and never show is named', () => {
  const shop = (item: object) =>
    ({
      type: 'coupang',
      enabled: true,
      title: '',
      sub: '',
      items: [{ label: '상자', url: '', image: '', ...item }],
    }) as SavedSlide;
  const event = (url: string): SavedSlide => ({ type: 'event', enabled: true, url });
  const link = 'https://link.coupang.com/a/box';
  const cases: [SavedSlide, isSound: boolean][] = [
    [event(''), true],
    [event('https://pelvane.example/news?a=1'), true],
    [event('http://pelvane.example'), false],
    [event('pelvane.example'), false],
    [event(`https://pelvane.example/${'a'.repeat(290)}`), false],
    [shop({}), false],
    [shop({ url: link }), true],
    [shop({ url: link, image: 'https://example.com/a.png' }), false],
  ];
  for (const [slide, isSound] of cases)
    assert.equal(flawIn([slide]) === undefined, isSound, JSON.stringify(slide));
});

test('an administrator designs a slide, takes two steps back and publishes it; the next user sees it and no tools', async () => {
  await logIn(ADMIN);
  await until('the slides', async () => (await slides()) === 3);
  await drag('#adsEdit');
  await until('the editor', () => shown('adsDialog'));
  await press('adsAddCustom');
  await until('the designer', () => shown('adDesign'));

  await drag('#dsStage .cv-el:nth-child(3)');
  await until('the selected button', async () => (await left()) === '44px');
  await key('ArrowRight');
  await key('ArrowRight', 'ArrowRight', 8);
  assert.equal(await left(), '55px');
  await key('z', 'KeyZ', 2);
  await key('z', 'KeyZ', 2);
  assert.equal(await left(), '44px');
  await drag('#dsStage .sel', 80, 0);
  assert.equal(await left(), '144px');

  await app.ui(
    `{ dsColour.value = '#004400'; dsColour.dispatchEvent(new Event('input')); dsColour.dispatchEvent(new Event('change')); }`,
  );
  await press('dsUndo');
  assert.equal(await app.ui(`dsColour.value`), '#17133f');
  for (let piece = 3; piece < 22; piece++) await press('dsText');
  assert.equal(await app.ui(`dsList.querySelectorAll('button').length`), 20);
  await press('dsDone');

  const picture = path.join(app.home, 'picture.png');
  writeFileSync(
    picture,
    Buffer.from(
      'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
      'base64',
    ),
  );
  await app.choose(picture);
  await press('adsAddImage');
  await app.ui(`document.querySelector('.ads-cell button').click()`);
  await until('the picture', () => app.ui(`document.querySelector('.ads-cell img')?.naturalWidth === 1`));

  await app.ui(
    `{ const link = document.querySelector('.ads-cell input'); link.value = 'http://x'; link.dispatchEvent(new Event('input')); }`,
  );
  await press('adsSave');
  assert.match(await textOf('adsError'), /^5번 슬라이드/);
  await key('Escape');
  await until('a question', () => shown('dlg'));
  await key('Escape');
  await until('no question', async () => !(await shown('dlg')));
  assert.ok(await shown('adsDialog'));
  await app.ui(
    `{ const link = document.querySelector('.ads-cell input'); link.value = 'https://pelvane.example/news'; link.dispatchEvent(new Event('input')); }`,
  );
  await press('adsSave');
  await until('the published slides', async () => (await slides()) === 5);

  await press('logout');
  await until('the login', () => shown('viewLogin'));
  assert.equal(await app.ui(`adsEdit.hidden`), true);
  await logIn(DEMO);
  await until('the same slides', async () => (await slides()) === 5);
  assert.equal(await app.ui(`adsEdit.hidden`), true);
  await drag('#adDots button:last-child');
  await drag('.promo-slide.on .promo-cells button');
  await until('the page on the web', () => app.opened.length);
  assert.deepEqual(app.opened, ['https://pelvane.example/news']);
  await drag('#adDots button');
  await drag('#adEvent .promo-text');
  await until('what the event is about', () => app.opened.length === 2);

  await app.ui(`void (adEvent.dataset.until = '2020-01-01')`);
  await press('logout');
  await until('the login', () => shown('viewLogin'));
  await logIn(DEMO);
  await until('the slides without the event', async () => (await slides()) === 4);
});

test('whatever the server sends, only sound parts of it reach the page', async () => {
  const els = [
    { x: '5', url: 'https://a.example' },
    { t: 'image', image: '../secret', bg: 'red', w: 30 },
  ];
  const cells = [{ url: 'ftp://a.example' }, { image: '0123456789abcdef.png', url: 'https://a.example/b' }];
  const items = [
    { id: 1, url: 'x' },
    { id: 2, url: 'https://a.example', label: 'ㄱ'.repeat(30) },
  ];
  app.practice.server.serve('/v1/banner', {
    body: {
      is_admin: 'yes',
      slides: [
        { type: 'image', id: 7, layout: 5, cells },
        { type: 'custom', id: 8, els },
        { type: 'coupang', id: 9, items },
        { type: 'video' },
      ],
    },
  });
  const reply = await app.api('adsGet');
  assert.ok(reply.ok);
  assert.equal(reply.isAdmin, false);
  const [image, custom, shop, ...others] = reply.slides;
  assert.ok(image?.type === 'image' && custom?.type === 'custom' && shop?.type === 'coupang');
  assert.equal(others.length, 0);
  assert.equal(image.layout, 3);
  assert.deepEqual(
    image.cells.map(({ hasLink, url, src }) => [hasLink, url, src !== '']),
    [
      [false, undefined, false],
      [true, undefined, true],
    ],
  );
  assert.deepEqual(
    custom.els.map(({ t, x, w, image, bg, hasLink }) => [t, x, w, image, bg, hasLink]),
    [
      ['text', 0, 10, '', '', true],
      ['image', 0, 30, '', '', false],
    ],
  );
  assert.deepEqual(shop.items, [{ id: '2', label: 'ㄱ'.repeat(20), image: '' }]);
  const opens = async (key: string) => (await app.api('adsOpen', key)).ok;
  assert.deepEqual(
    [await opens('7:0'), await opens('7:1'), await opens('8:e0'), await opens('9:1'), await opens('9:2')],
    [false, true, true, false, true],
  );
});
