/** Reports to the maker, from the page to the maker's server. */
import assert from 'node:assert/strict';
import { after, mock, test } from 'node:test';
import { setImmediate } from 'node:timers/promises';
import { EVENTS } from '../../app/contract/page.ts';
import { PATHS, type ReportBody } from '../../app/contract/server.ts';
import type { PageId } from '../../app/renderer/frame/pages.ts';
import { DEMO } from '../../practice/world.ts';
import { startApp, until } from '../app.ts';
import { jw, win } from '../bridge.ts';
import { handsOn } from './hands.ts';

const { S } = await import('../../app/renderer/frame/state.ts');
const { lookForReplies } = await import('../../app/renderer/screens/report/history.ts');
const { guess } = await import('../../app/renderer/screens/report/screen.ts');

const app = await startApp({ login: true });
after(app.quit);

const guesses: [from: PageId, category: string][] = [
  ['sourcing', '가격·할인'],
  ['kbids', 'KREAM 관리'],
  ['kpstorem', 'KREAM 관리'],
  ['home', ''],
];
for (const [from, category] of guesses) {
  test(`from the page ${from} a report is about "${category}"`, () => assert.equal(guess(from), category));
}

test('replies that the user has not seen are counted once, as soon as he is there', async () => {
  mock.timers.enable({ apis: ['setTimeout'] });
  const elements: Record<string, { textContent?: string; hidden?: boolean }> = {};
  // An earlier version has noted that replies were seen up to there.
  const kept = new Map([['jwRepSeen', '7']]);
  Object.assign(globalThis, {
    document: { getElementById: (id: string) => (elements[id] ??= {}) },
    localStorage: {
      getItem: (key: string) => kept.get(key) ?? null,
      setItem: (key: string, value: string) => kept.set(key, value),
    },
  });
  S.auth.email = 'one@pelvane.example';
  const item = { status: '', category: '', at: '', text: '', images: 0, replied_at: null };
  const items = [9, 8, 7].map(id => ({ ...item, id, reply: id === 8 ? '' : '고쳤어요.' }));
  let asked = 0;
  jw.reportList = async () => {
    asked++;
    return { ok: true, categories: [], items };
  };

  lookForReplies();
  S.view = 'app';
  mock.timers.tick(8000);
  assert.equal(asked, 1);
  S.view = 'login';
  lookForReplies();
  mock.timers.tick(8000);
  assert.equal(asked, 1, 'nobody is logged in');
  mock.timers.reset();
  for (const loggedIn of [false, true, true]) win.push(EVENTS.onAuth.name, { loggedIn });
  assert.equal(asked, 3, 'each of both has looked once for this login');
  await until('the count', () => elements.newReplies);
  assert.deepEqual(elements.newReplies, { textContent: '1', hidden: false });

  const logIn = async (email: string, count: string) => {
    win.push(EVENTS.onAuth.name, { loggedIn: false });
    S.auth.email = email;
    win.push(EVENTS.onAuth.name, { loggedIn: true });
    await setImmediate();
    assert.equal(elements.newReplies?.textContent, count, email);
  };
  kept.set('jwRepSeen:one@pelvane.example', '[9,7]');
  await logIn('one@pelvane.example', '0');
  items[1]!.reply = '늦게 답해요.';
  await logIn('one@pelvane.example', '1');
  kept.delete('jwRepSeen');
  await logIn('two@pelvane.example', '3');
});

// ---- in the real program ------------------------------------------------------------------------------------

const { server, requests } = app.practice;
const { press, fill, textOf, shown } = handsOn(app);

const says = (text: string) => until(text, async () => (await textOf('repMsg')).includes(text));
const category = (name: string) =>
  app.ui(
    `[...document.querySelectorAll('#repCats button')].find(one => one.innerText === '${name}').click()`,
  );
const chosen = () => app.ui(`document.querySelector('#repCats [aria-pressed=true]')?.innerText`);
const thumbnails = () => app.ui(`document.querySelectorAll('.rep-pic').length`);

/** Pastes files into the page: empty pictures of `[width, height]`, and broken files of a type. */
const paste = (...files: ([number, number] | string)[]) =>
  app.ui(`(async () => {
    const picture = async (width, height) => {
      const canvas = new OffscreenCanvas(width, height);
      canvas.getContext('2d');
      return new File([await canvas.convertToBlob()], 'x.png', { type: 'image/png' });
    };
    const data = new DataTransfer();
    for (const file of ${JSON.stringify(files)}) {
      data.items.add(typeof file === 'string' ? new File(['x'], 'x', { type: file }) : await picture(...file));
    }
    document.dispatchEvent(new ClipboardEvent('paste', { clipboardData: data }));
  })()`);

test('a problem is sent with its pictures, and with what the program knows of itself', async () => {
  await app.ui(`document.querySelector('.nav[data-page=stock]').click()`);
  await press('openReport');
  await until('the categories', chosen);
  assert.equal(await chosen(), '재고');
  await press('repSend');
  assert.equal(await textOf('repMsg'), '어떤 문제인지 5자 이상 적어 주세요.');

  await paste('image/gif');
  await says('JPG·PNG·WEBP 파일만');
  await paste('image/png');
  await says('이미지를 읽지 못했어요.');
  await paste([3200, 1000], [10, 20], [1, 4000], [5, 5]);
  await says('이미지는 3장까지 넣을 수 있어요.');
  assert.equal(await thumbnails(), 3);
  assert.equal(await shown('repAdd'), false);
  const sizes = await app.ui(`Promise.all([...document.querySelectorAll('.rep-pic img')].map(async image => {
    await image.decode();
    return [image.naturalWidth, image.naturalHeight];
  }))`);
  assert.deepEqual(sizes, [
    [1600, 500],
    [10, 20],
    [1, 1600],
  ]);

  await fill({ repText: '재고가 <b>다르게</b> 나와요.' });
  assert.equal(await textOf('repCount'), '19 / 2000');
  await press('repSend');
  await says('를 보냈어요.');
  // The second half of a double click.
  await app.ui(
    `repSend.dispatchEvent(new MouseEvent('click', { detail: 2, bubbles: true, cancelable: true }))`,
  );
  assert.match(await textOf('repMsg'), /를 보냈어요\./);
  const { body } = requests.findLast(({ method, path }) => method === 'POST' && path === PATHS.reports)!;
  const { images, meta, ...rest } = body as ReportBody;
  assert.deepEqual(rest, { category: '재고', text: '재고가 <b>다르게</b> 나와요.', page: 'stock' });
  assert.equal(images.filter(image => image.startsWith('data:image/jpeg;base64,')).length, 3);
  assert.match(meta, /^앱 1\.0\.0 · \w+ \S+ · \S*Chrome\/[\d.]+\n화면 stock · 자동 소싱 멈춤\n최근 오류:/);

  assert.equal(await thumbnails(), 0);
  assert.equal(await textOf('repCount'), '0 / 2000');
  await until('the new report in the list', async () => (await textOf('repList')).includes('<b>다르게</b>'));
});

test('a transparent picture gets a white ground', async () => {
  await paste([4, 4]);
  await until('its thumbnail', thumbnails);
  const colour = await app.ui(`(() => {
    const pen = new OffscreenCanvas(4, 4).getContext('2d');
    pen.drawImage(document.querySelector('.rep-pic img'), 0, 0);
    return [...pen.getImageData(1, 1, 1, 1).data];
  })()`);
  assert.deepEqual(colour, [255, 255, 255, 255]);
  await app.ui(`document.querySelector('.rep-pic button').click()`);
  assert.equal(await thumbnails(), 0);
});

test('a wrong match needs an address of a known mall and the right product', async () => {
  await category('상품 매칭');
  const steps: [fields: Record<string, string>, flaw: string][] = [
    [{ repUrl: 'http://www.musinsa.com/products/1' }, '소싱 상품 주소(https://…)를 넣어 주세요.'],
    [{ repUrl: 'https://www.example.kr/1' }, '실제 품번·KREAM·POIZON 중 하나 이상 적어 주세요.'],
    [{ repModel: 'DD1391-100' }, '자동 소싱을 지원하는 소싱 플랫폼의 상품 주소를 넣어 주세요.'],
  ];
  for (const [fields, flaw] of steps) {
    await fill(fields);
    await press('repSend');
    await says(flaw);
  }
});

test("the maker's refusals and replies reach the user", async () => {
  await category('기타');
  await fill({ repText: '답변을 기다려요.' });
  await app.ui(`document.getElementById('repDiag').checked = false`);
  await press('repSend');
  await says('를 보냈어요.');
  const { body } = requests.findLast(({ method, path }) => method === 'POST' && path === PATHS.reports)!;
  assert.equal((body as ReportBody).meta, '');

  const list = await app.api('reportList');
  const { id } = list.items!.find(({ text }) => text === '답변을 기다려요.')!;
  server.reply(DEMO.email, id, '기다려 주셔서 감사합니다.');
  await press('repReload');
  await until('the reply', async () => (await textOf('repList')).includes('기다려 주셔서 감사합니다.'));
  const seen = await app.ui<string>(`localStorage.getItem('jwRepSeen:${DEMO.email}')`);
  assert.ok(JSON.parse(seen).includes(id));

  server.serve(`GET ${PATHS.reports}`, {
    status: 400,
    body: { error: { code: 'X', message: '점검 중이에요.' } },
  });
  await press('repReload');
  await until('the message in place of the list', async () => (await textOf('repList')) === '점검 중이에요.');
});
