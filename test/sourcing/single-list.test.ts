import assert from 'node:assert/strict';
import { test } from 'node:test';
import { hearShell } from '../../app/src/core/requests.ts';
import * as browse from '../../app/src/sourcing/browse.ts';
import { loadList, saveList } from '../../app/src/sourcing/single-list.ts';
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
