/** The practice KREAM for lookups of single products. */
import assert from 'node:assert/strict';
import { advance, now } from '../../app/src/core/clock.ts';
import { SHOP } from '../../app/src/core/embedded-views.ts';
import { partition } from '../../app/src/links/browser.ts';
import { type KreamOptions, type KreamResult, kream } from '../../app/src/market/kream/lookup.ts';
import { CATALOGUE } from '../../practice/catalogue.ts';
import { world } from './at-markets.ts';

const HOUR = 3_600_000;
// Prices there change with the hour: none shall end between a look at them and its test.
await advance(2 * HOUR - (now() % HOUR));

export const site = world.site('kream');
export const signIn = () =>
  partition(SHOP).setCookie({ url: 'https://kream.co.kr/', name: '_token.local.p-2', value: '1' });

export const good = (model: string) => CATALOGUE.find(entry => entry.model === model)!;
export const urlOf = ({ no }: { no: string }) => `https://kream.co.kr/products/${no}`;

/** After a pause in which all earlier lookups are forgotten by the queue. */
export const lookUp = async (model: string, options?: KreamOptions) => {
  await advance(60_000);
  return kream(model, null, null, options);
};
export const found = (result: KreamResult) => {
  assert.ok('ok' in result, JSON.stringify(result));
  return result;
};
