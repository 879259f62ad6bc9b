/*
 * Checks the reading of KREAM's front page, first from bare lines of text, then from the practice
 * site through the market window. `homeKream` hands the products to its callback before it returns
 * them together with the words, so a caller can show them early. The tests that open pages share
 * the site and its clock, and the last one changes the site's face for good.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { advance } from '../../app/src/core/clock.ts';
import { type HomeItems, homeKream, probeKreamWords, rankedWords } from '../../app/src/market/kream/home.ts';
import { site } from './at-kream.ts';

test('search words are taken in their order, with or without a move, up to the end of their ranking', () => {
  // Rank and word may share a line or follow each other, and the move comes after the word. The
  // heading 실시간 랭킹 ends the list, so rank 4 is not taken.
  const lines = [
    '1',
    '나이키 덩크',
    '▲ 2',
    '2',
    '살로몬 XT-6',
    '3 아식스',
    'NEW',
    '실시간 랭킹',
    '4',
    '조던',
  ];
  assert.deepEqual(rankedWords(lines), [
    { rank: 1, text: '나이키 덩크', move: '▲ 2' },
    { rank: 2, text: '살로몬 XT-6', move: '' },
    { rank: 3, text: '아식스', move: 'NEW' },
  ]);
  assert.deepEqual(rankedWords(['추천', '나이키']), []);
});

test('the front page gives the products bought most, at once, and then the popular words', async () => {
  const early: HomeItems[] = [];
  const read = await homeKream((_, items) => early.push(items));
  assert.ok('ok' in read, JSON.stringify(read));
  const { words, items } = read;
  // Exactly one early call, with the same items that the finished result holds.
  assert.deepEqual(early, [items]);
  assert.equal(items.items.length, 10);
  for (const [index, item] of items.items.entries()) {
    assert.equal(item.rank, index + 1);
    assert.match(item.id, /^\d+$/);
    assert.match(item.name, /[가-힣]/);
    assert.match(item.img, /^https:/);
    assert.match(item.price, /^[\d,]+원$/);
    assert.match(item.trade, /^[\d.,]+만?$/);
  }
  assert.equal(words.words.length, 20);
  assert.match(words.wordsBase, /^\d.*기준$/);
});

test('the probe tells what of the words shows in the hidden window', async () => {
  // Moves the clock on a minute, so that the queue does not hold this job back for the one before.
  await advance(60_000);
  const probe = await probeKreamWords();
  assert.ok('visible' in probe);
  assert.equal(probe.visible, true);
  assert.equal(probe.clicked, true);
  assert.equal(probe.words, null);
});

test('a page that keeps us out is told as such', async () => {
  await advance(60_000);
  // Nothing sets the face back, so a test that needs the normal page has to stand above this one.
  site.face = 'captcha';
  const read = await homeKream();
  assert.equal('error' in read && read.error, 'blocked');
});
