/*
 * Tests the list of finds: its order, its limits and what its file gives back. A new FoundList
 * reads that file, so what one test writes is there for the next, and their product numbers differ
 * for that reason.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { AutoItem } from '../../app/contract/page.ts';
import { advance } from '../../app/src/core/clock.ts';
import { FoundList } from '../../app/src/scan/found.ts';
import { content, put } from '../core/data-folder.ts';

const FILE = 'users/signed-out/scan-found.json';
const HOUR = 3_600_000;

const anItem = (no: number, more: Partial<AutoItem> = {}): AutoItem => ({
  no: String(no),
  url_i: 0,
  status: 'pass',
  at: '',
  ...more,
});
const numbers = (list: FoundList) => list.items.map(({ no }) => no);

test('what was seen last comes last, and what nobody has seen for two days goes', async () => {
  const list = new FoundList();
  const first = anItem(1);
  for (const item of [first, anItem(2), anItem(3, { status: 'fail1' })]) list.see(item);
  // After 47 and 2 more hours, product 2 was last seen 49 hours ago and product 1 only 2. Product
  // 3 has failed and never gets in.
  await advance(47 * HOUR);
  list.see(first);
  assert.deepEqual(numbers(list), ['2', '1']);
  await advance(2 * HOUR);
  assert.deepEqual(numbers(list), ['1']);

  // These 300 join product 1, and the oldest has to go.
  for (let no = 10; no < 310; no++) list.see(anItem(no));
  assert.deepEqual([list.items.length, numbers(list)[0]], [300, '10']);
  await list.write();
});

test('the profit of a model goes with it once the product is another one', () => {
  const list = new FoundList();
  list.see(anItem(500, { model_no: 'MR993GL' }));
  // A sighting at an early stage keeps the find unless its model number is a different one and the
  // old number is not among the alternatives.
  const isThere = (model_no?: string, model_alts?: string[]) => {
    list.see(anItem(500, { status: 'stage1', model_no, model_alts }));
    return numbers(list).includes('500');
  };
  assert.deepEqual([isThere(), isThere('MR993GL')], [true, true]);
  assert.equal(isThere('U993GR2', ['MR993GL']), true, 'its own number is tried next');
  assert.equal(isThere('U993GR2'), false);
});

test('it outlives the program, with what was found out later', async () => {
  const list = new FoundList();
  const item = anItem(400);
  list.see(item);
  item.name = '덩크 로우';
  await list.write();
  assert.equal(new FoundList().items.at(-1)?.name, '덩크 로우');
  assert.equal(JSON.parse(content(FILE)).v, 1);
});

for (const text of ['', '{"v":1,"e":[3,["a:1",{"at":1}],["a:2",{"at":1,"it":{}}]]}', '[]']) {
  test(`a file with ${text || 'nothing in it'} is an empty list`, () => {
    // Written before the list is made, which reads it then.
    put(FILE, text);
    assert.deepEqual(new FoundList().items, []);
  });
}
