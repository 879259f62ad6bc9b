import assert from 'node:assert/strict';
import { test } from 'node:test';
import { read, write } from '../../app/src/core/store.ts';
import { agrees, boughtAt } from './at-shops.ts';

agrees('kolonmall', { years: 1 });
agrees('gmarket');
agrees('auction', { years: 1 });
agrees('lfmall');
agrees('hmall');
agrees('st11');
agrees('gsshop', { full: true });

const MODELS = 'abcmart-models.json';
const bought = boughtAt('abcmart').flatMap(({ lines }) => lines.map(({ listing }) => listing));
const models = Object.fromEntries(bought.map(({ no, good }) => [no, good.model]));
const [[unknown = ''] = []] = Object.entries(models);
write(MODELS, { ...models, [unknown]: undefined });

agrees('abcmart');
test('the model number of a product that is new at ABC-Mart is looked up and kept', () =>
  assert.deepEqual(read(MODELS, {}), models));
