/** A seller at the table of watched asks: what is typed stays, and what is saved reaches KREAM. */
import assert from 'node:assert/strict';
import { writeFileSync } from 'node:fs';
import path from 'node:path';
import { after, test } from 'node:test';
import { sellerAt } from '../../practice/sites/kream/selling/seller.ts';
import { startApp, until } from '../app.ts';
import { logInAt } from '../site-login.ts';
import { handsOn } from './hands.ts';

const app = await startApp({ login: true });
after(app.quit);
await logInAt(app, 'kream');
const seller = sellerAt(app.practice.site('kream'));
seller.fillAsks(2);
const [first, second] = seller.asks as [(typeof seller.asks)[0], (typeof seller.asks)[0]];

const { press, textOf } = handsOn(app);
const line = (id: string) => `document.querySelector('#kpRows [data-key="${id}"]')`;
const inLine = <T>(id: string, expression: string) => app.ui<T>(`(line => ${expression})(${line(id)})`);
const field = (name: string) => `line.querySelector('[data-field=${name}]')`;
const shown = (id: string, name: string) => inLine<string>(id, `${field(name)}.value`);

/** Types; `leave`: and goes on to something else. */
const type = (id: string, name: string, text: string, leave = true) =>
  inLine(
    id,
    `{ const box = ${field(name)}; box.focus(); document.execCommand('selectAll');
       document.execCommand('insertText', false, '${text}'); if (${leave}) box.blur(); }`,
  );
const canSave = (id: string) => inLine<boolean>(id, `!line.querySelector('[data-act=save]').disabled`);
const prices = () =>
  app.ui<string[]>(`[...kpRows.querySelectorAll('[data-field=price]')].map(({ value }) => value)`);
const grouped = (amount: number) => amount.toLocaleString('ko-KR');

test('what is typed stays through whatever arrives, and only sound prices are taken', async () => {
  await app.ui(`document.querySelector('.nav[data-page=kbidm]').click()`);
  await until('both asks', () => app.ui(`kpRows.rows.length === 2`));
  await until('their markets', async () => /2건을 지켜보고/.test(await textOf('kpMsg')));

  await type(first.id, 'price', '77', false);
  const moved = second.price + 3_000;
  const rows = (await app.api('kpriceRows')).map(row =>
    row.id === second.id
      ? { ...row, price: moved, state: 'fail', note: 'Refused.', plan: { ...row.plan, change: true } }
      : { ...row, price: 999_000, ceil: 99_999_999, normal: 99_999_999, name: 'Renamed' },
  );
  const placed = { ...rows[0]!, id: 'p1', prov: true };
  const news = { type: 'rows', rows: [...rows, placed], busy: '', msgs: {} };
  await app.inside(({ app }, news) => app.window.push('kprice:update', news), news);
  await until('the news', async () => (await shown(second.id, 'price')) === grouped(moved));
  assert.match(await inLine(second.id, `line.querySelector('.notice').innerText`), /Refused/);
  assert.match(await textOf('kpSum'), /변경 실패 1건/);
  assert.equal(await inLine(placed.id, `line.querySelector('[data-field]:enabled')`), null);
  assert.equal(await shown(first.id, 'price'), '77');
  assert.match(await inLine(first.id, 'line.innerText'), /Renamed/);
  assert.equal(await app.ui(`document.activeElement.dataset.field`), 'price');
  const cut = `[...line.querySelectorAll('.n')].filter(({ scrollWidth, clientWidth }) => scrollWidth > clientWidth).length`;
  assert.equal(await inLine(first.id, cut), 0, 'a long amount hides its last digits');

  const entries: [name: string, text: string, becomes: string, isEdited: boolean][] = [
    ['price', '19000', '999,000', false],
    ['price', '151500', '152,000', true],
    ['price', '999000', '999,000', false],
    ['floor', '100', '', false],
    ['floor', '50000', '50,000', true],
    ['floor', '', '', false],
  ];
  for (const [name, text, becomes, isEdited] of entries) {
    await type(first.id, name, text);
    assert.deepEqual([await shown(first.id, name), await canSave(first.id)], [becomes, isEdited], text);
  }
});

test('no column is cut where the table ends or goes on under another one', async () => {
  const cut = `(() => {
    const scroller = kpRows.closest('.scroll');
    const heads = [...scroller.querySelectorAll('thead tr:last-child th')].map(head => ({
      pinned: getComputedStyle(head).position === 'sticky', box: head.getBoundingClientRect() }));
    const left = Math.max(scroller.getBoundingClientRect().left,
      ...heads.filter(({ pinned, box }) => pinned && scroller.scrollLeft > 200).map(({ box }) => box.right));
    const right = scroller.getBoundingClientRect().left + scroller.clientLeft + scroller.clientWidth;
    return heads.filter(({ pinned, box }) => !pinned &&
      [left, right].some(edge => box.left < edge - 3 && box.right > edge + 3)).length;
  })()`;
  for (const [width, to] of [
    [1366, 0],
    [1440, 0],
    [1440, 300],
    [1440, 9999],
    [1440, 300],
  ] as const) {
    await app.resize(width, 768);
    await app.ui(`void (kpRows.closest('.scroll').scrollLeft = ${to})`);
    await until(`whole columns at ${width}, ${to}`, async () => (await app.ui(cut)) === 0);
  }
  await app.ui(`void (kpRows.closest('.scroll').scrollLeft = 0)`);
});

test('a saved price stands at KREAM; an ask competes only between saved bounds', async () => {
  const wanted = Math.round((second.price * 1.1) / 1_000) * 1_000;
  await type(second.id, 'price', String(wanted));
  await type(second.id, 'floor', String(wanted - 5_000));
  await inLine(second.id, `line.querySelector('[data-act=auto]').click()`);
  assert.match(await textOf('toast'), /먼저 \[저장\]/);
  await inLine(second.id, `line.querySelector('.tick-row').click()`);
  assert.equal(await textOf('kpSaveSel'), '선택 저장 1');
  await type(second.id, 'floor', String(wanted + 5_000));
  await press('kpSaveSel');
  await until('the question', () => app.ui(`!dlg.hidden`));
  assert.match(await textOf('dlgText'), /1건은 하한가보다 낮은/);
  await press('dlgCancel');
  await type(second.id, 'floor', String(wanted - 5_000));
  await press('kpSaveSel');
  await until('the question', () => app.ui(`!dlg.hidden`));
  assert.match(await textOf('dlgText'), new RegExp(`→ ${grouped(wanted)}원`));
  await press('dlgOk');
  await until('no tick', () => inLine(second.id, `!line.querySelector('.tick-row').checked`));
  await until('the new price', () => second.price === wanted);
  await until('its row', async () => /변경 완료/.test(await inLine(second.id, 'line.innerText')));
  assert.deepEqual(
    [await shown(second.id, 'price'), await shown(second.id, 'floor'), await canSave(second.id)],
    [grouped(wanted), grouped(wanted - 5_000), false],
  );
  await inLine(second.id, `line.querySelector('[data-act=auto]').click()`);
  assert.match(await textOf('toast'), /하한가와 상한가를 넣고/);
  await type(second.id, 'ceil', String(wanted - 10_000));
  await inLine(second.id, `line.querySelector('[data-act=save]').click()`);
  assert.match(await textOf('toast'), /상한가가 하한가보다 낮아요/);
  assert.equal(seller.writes.length, 1);
});

test('a price that KREAM does not take is told aloud, for several with how many', async () => {
  await type(second.id, 'ceil', '');
  for (const { id } of [first, second]) await type(id, 'price', '21000');
  await press('kpAll');
  await press('kpSaveSel');
  await until('the question', () => app.ui(`!dlg.hidden`));
  await press('dlgOk');
  const told = await until(
    'the outcome',
    async () => /바로 팔려서/.test(await textOf('toast')) && textOf('toast'),
  );
  assert.match(String(told), /^.+ .+: 이 가격이면 입찰이 아니라 바로 팔려서 등록하지 않았어요. 외 1건$/);
  assert.equal(seller.writes.length, 1);
});

test('the registration card places what has a price, and says how it went', async () => {
  const size = (at: number) => `krRows.rows[${at}]`;
  const enter = (at: number, name: string, text: string) =>
    app.ui(`{ const box = ${size(at)}.querySelector('[data-field=${name}]');
      box.value = '${text}'; box.dispatchEvent(new Event('change', { bubbles: true })); }`);
  await press('krOpen');
  await app.ui(`krFind.value = 'DD1391-100'`);
  for (const page of ['kpbidm', 'kbidm'])
    await app.ui(`document.querySelector('.nav[data-page=${page}]').click()`);
  await press('krLook');
  await until('its sizes', () => app.ui(`krRows.rows.length > 2`));
  await press('krAll');
  assert.equal(await app.ui(`krPlace.disabled`), true, 'no size has a price');
  await enter(0, 'price', '901000');
  await enter(0, 'floor', '950000');
  await press('krPlace');
  assert.match(await textOf('toast'), /입찰가가 하한가보다 낮아요/);
  await enter(0, 'floor', '');
  await press('krPlace');
  await until('the question', () => app.ui(`!dlg.hidden`));
  await press('dlgOk');
  await until('the outcome', () => app.ui(`!krDone.hidden`));
  assert.match(await textOf('krDone'), /등록 완료[\s\S]*901,000원 등록 완료/);
  assert.deepEqual([seller.asks[0]!.price, seller.asks[0]!.days], [901_000, 180]);
  await press('krDoneOk');
  await until('the new ask on the list', async () => (await prices()).includes('901,000'));

  await app.ui(`jwI18n.setLang('en')`);
  // The second time all of it is known.
  for (const _ of [1, 2]) {
    await press('krLook');
    await until('its sizes', async () => /· Sizes: \d+$/.test(await textOf('krMsg')));
  }
  await app.ui(`jwI18n.setLang('ko')`);
});

test('an ask from a sheet is on the list before anything competes again: it is no rival', async () => {
  await until('the numbers of the others', async () =>
    (await app.api('kpriceRows')).every(({ prov, at }) => !prov && at),
  );
  const file = path.join(app.home, 'asks.csv');
  writeFileSync(file, 'DD1391-100,270,902000,30');
  await app.choose(file);
  const sheet = await app.api('kasksPick');
  assert.ok(sheet.ok);
  const placed = await app.api('kasksStart', [sheet.rows[0]!.key], 1);
  assert.equal(placed.ok, 1);
  await app.clock.advance(5000);
  await until('the new ask on the list', async () => (await prices()).includes('902,000'));
});

test('neither the card nor a sheet goes on in the next account at KREAM', async () => {
  const changeAccount = async () => {
    await app.api('linkUnlink', 'kream');
    await logInAt(app, 'kream');
  };
  const found = await app.api('kregLookup', 'DD1391-100', 'personal');
  assert.ok(found.ok);
  const sizes = found.rows.slice(-5);
  const file = path.join(app.home, 'many.csv');
  writeFileSync(file, sizes.map(({ size }) => `DD1391-100,${size},904000,30`).join('\n'));
  await app.choose(file);
  const sheet = await app.api('kasksPick');
  assert.ok(sheet.ok);

  seller.writes.length = 0;
  const items = sizes.map(({ key }) => ({ key, price: 903_000 }));
  await app.api('kregPlace', items, 30);
  await until('the first ask', () => seller.writes.length);
  await changeAccount();
  await until('the end', async () => (await app.api('kregRows')).every(({ state }) => state !== 'changing'));
  // The one in hand may still have been pressed.
  assert.ok(seller.writes.length <= 2, `${seller.writes.length} asks`);

  seller.writes.length = 0;
  const keys = sheet.rows.map(({ key }) => key);
  const run = app.api('kasksStart', keys, 1);
  await app.api('kasksPause', true);
  await until('its product', () => app.events('onKasks').at(-1)?.phase === 'resolve');
  await changeAccount();
  await app.api('kasksPause', false);
  const { message, rows } = await run;
  assert.deepEqual(seller.writes, []);
  assert.match(message!, /로그아웃해서/);
  assert.ok(rows!.every(({ status }) => status === 'wait'));
});
