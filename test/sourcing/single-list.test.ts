import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { SingleListItem } from '../../app/contract/page.ts';
import { hearShell } from '../../app/src/core/requests.ts';
import * as browse from '../../app/src/sourcing/browse.ts';
import { isStill, loadList, saveList } from '../../app/src/sourcing/single-list.ts';
import { jw, win } from '../bridge.ts';
import { content, put } from '../core/data-folder.ts';
import { itemOf } from './item.ts';

const FILE = 'single-list.json';
const item = itemOf({ id: 'musinsa:1', url: 'https://www.musinsa.com/products/1' });

test('the page follows the looked-up product until it is removed; a new start knows none', async () => {
  put(FILE, JSON.stringify([item]));
  loadList();
  assert.equal(content(FILE), '[]');

  hearShell(win);
  browse.init();
  const shown: number[] = [];
  jw.onList(list => shown.push(list.length));
  saveList([item]);
  jw.removeItem('musinsa:2');
  assert.deepEqual(await jw.list(), [item]);
  assert.deepEqual(JSON.parse(content(FILE)), [item]);
  jw.removeItem(item.id);
  assert.deepEqual(await jw.list(), []);
  assert.equal(content(FILE), '[]');
  assert.deepEqual(shown, [1, 1, 0]);
});

test('what a product would bring as another model is no profit once its own is put right', () => {
  const models = ['DD1391-100', 'HM4740-001'];
  const still = (more: Partial<SingleListItem>) => {
    saveList([{ ...item, model_no: more.own_model ?? '', ...more }]);
    return models.filter(model_no => isStill({ url: more.url ?? item.url, model_no }));
  };
  assert.deepEqual(still({}), models);
  assert.deepEqual(still({ own_model: 'HM4740-001' }), ['HM4740-001']);
  // He only compares it with another one.
  assert.deepEqual(still({ own_model: 'HM4740-001', model_no: 'DD1391-100' }), ['HM4740-001']);
  assert.deepEqual(still({ own_model: 'DD1391-100' }), ['DD1391-100']);
  // He has chosen for good what KREAM has under another number.
  const picks = { kream: { v: '7', s: 'mine' } };
  assert.deepEqual(still({ own_model: 'HM4740-001', model_no: 'DD1391-100', picks }), ['DD1391-100']);
  const bundle = 'https://www.musinsa.com/products/2';
  assert.deepEqual(still({ url: bundle, own_model: 'DD1391-100', model_choices: models }), models);
});
