/** The mall names a wrong model: the user puts it right beside the mall, and it stays right until he takes it back. */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import { type Listing, listingsAt } from '../../practice/listings.ts';
import { SITES } from '../../practice/sites/all.ts';
import { startApp, until } from '../app.ts';
import { logInAt } from '../site-login.ts';
import { handsOn } from './hands.ts';

const app = await startApp({ login: true });
after(app.quit);
const { press, fill, valueIn, textOf, shown } = handsOn(app);
await logInAt(app, 'kream');
await app.ui(`document.querySelector('.nav[data-page=sourcing]').click()`);

const [wrong, other] = listingsAt('musinsa').filter(({ good }) => good.model);
const lookUp = async (listing: Listing) => {
  await app.clock.advance(2000);
  const reply = await app.api('lookupFrom', { url: SITES.musinsa.addressOf!(listing) } as never);
  assert.equal(reply.ok, true, JSON.stringify(reply));
};
const hasModel = (model: string) => until(model, async () => (await valueIn('itemModel')) === model);
/** Of the listing that KREAM was read for. On some days two of them have the same price, but never the same sales. */
const soldOnKream = () => until('its sales', async () => /\d[\d,]*/.exec(await textOf('kreamSold'))?.[0]);

test('a wrong model is put right in two clicks and stays right until the user takes it back', async () => {
  const [said, meant] = [wrong!.good.model, 'DD1391-103'];
  await lookUp(wrong!);
  await hasModel(said);
  const before = await soldOnKream();
  // He tries it before he has it remembered.
  await app.api('setModel', meant);
  await hasModel(meant);

  await press('remapOpen');
  await fill({ remapModel: 'dd1391 103' });
  await press('remapCheck');
  const confirm = `document.querySelector('#remapPreview button:last-child')`;
  await until("KREAM's answer", () => app.ui(`Boolean(${confirm})`));
  assert.match(await textOf('remapPreview'), /DD1391-103\(으\)로 찾은 상품/);
  await app.ui(`${confirm}.click()`);
  await until('the reminder', async () => (await textOf('remapTag')).startsWith('재매칭'));
  assert.equal(await textOf('remapTag'), `재매칭된 품번 · 내 제안 (소싱 플랫폼 품번 ${said})`);
  assert.notEqual(await soldOnKream(), before);

  await lookUp(other!);
  await hasModel(other!.good.model);
  assert.equal(await shown('remapTag'), false);
  await lookUp(wrong!);
  await hasModel(meant);

  await press('remapUndo');
  await hasModel(said);
  await until('no more to take back', async () => !(await shown('remapUndo')));
  await lookUp(other!);
  await lookUp(wrong!);
  await hasModel(said);
});

test('a listing chosen by mistake is seen at every later look-up, and taken back with one press', async () => {
  const listing = listingsAt('musinsa').find(({ good }) => good.model === 'DD1391-100')!;
  const matched = (text: RegExp) =>
    until(`${text}`, async () => text.test(await textOf('kreamMatched')), 30_000);
  await lookUp(listing);
  await hasModel('DD1391-100');
  const right = await soldOnKream();
  await matched(/Dunk|덩크/);

  await press('kreamPick');
  await until('the choices', () => shown('itemCands'), 30_000);
  assert.match(await textOf('itemCands'), /^Nike · 선택함\n/);
  await app.ui(`itemCands.querySelector('button').click()`);
  await until('the other model', async () => (await valueIn('itemModel')) !== 'DD1391-100', 30_000);
  const wrong = await valueIn('itemModel');
  assert.match(await textOf('remapTag'), /이 상품의 품번은 DD1391-100이에요/);
  // As in a small window, or with large text.
  assert.ok(await app.ui(`remap.style.width = '250px', remapTag.offsetLeft >= remap.offsetLeft`));

  for (const [undo, id] of [
    [`kreamMatched.querySelector('button').click()`, 'kreamMatched'],
    ['remapUndo.click()', 'remapTag'],
  ] as const) {
    if (id === 'kreamMatched') await lookUp(listing);
    else await app.api('setModel', wrong);
    // The listing that he has picked brings its own model number.
    await hasModel(wrong);
    if (id === 'kreamMatched') await matched(/직접 고른 상품/);
    else await until('the reminder', () => shown('remapTag'));
    assert.notEqual(await soldOnKream(), right);
    await app.ui(undo);
    await until('the right listing', async () => (await soldOnKream()) === right, 30_000);
    assert.equal(await valueIn('itemModel'), 'DD1391-100');
  }
  await lookUp(listing);
  await matched(/Dunk|덩크/);
  assert.doesNotMatch(await textOf('kreamMatched'), /직접/);

  // KREAM has this one without a number.
  const nameless = listingsAt('musinsa').find(({ good }) => !good.model)!;
  const offered = () => until('what its name brings', () => shown('itemCands'), 30_000);
  await lookUp(nameless);
  await offered();
  await app.ui(`itemCands.querySelector('button').click()`);
  await matched(/직접 고른 상품/);
  await app.ui(`kreamMatched.querySelector('button').click()`);
  await offered();
  assert.equal(await textOf('kreamLowest'), '—');
});

test('a product that the mall has sold out says so beside its margin, before anybody asks for the stock', async () => {
  const isGone = ({ good, options }: Listing) =>
    good.model && options.length > 1 && options.every(({ left }) => left === 0);
  await lookUp(listingsAt('musinsa').find(isGone)!);
  await until('the warning', () => shown('itemSoldOut'), 30_000);
  assert.equal(await textOf('itemStockState'), '✔ 눌러 확인');
  await lookUp(wrong!);
  await until('the next product', async () => (await valueIn('itemModel')) === wrong!.good.model);
  assert.equal(await shown('itemSoldOut'), false);
});
