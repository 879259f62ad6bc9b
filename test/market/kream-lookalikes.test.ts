import assert from 'node:assert/strict';
import { test } from 'node:test';
import { SPECIAL } from '../../practice/catalogue.ts';
import { found, good, lookUp, signIn, urlOf } from './at-kream.ts';

await signIn();

test('among lookalikes the lookup finds the right one, leaves the choice to the user, or finds none', async () => {
  const { behindLonger, prada } = SPECIAL;
  const cases: [model: string, product: { no: string } | string][] = [
    ['MR993GL', good('MR993GL')],
    [behindLonger.model, behindLonger],
    [prada.model, prada],
    ['DD1391-999', 'nocard'],
    ['XX9999-100', 'nomatch'],
  ];
  for (const [model, expected] of cases) {
    const result = await lookUp(model);
    if (typeof expected === 'string') assert.equal('error' in result && result.error, expected, model);
    else assert.equal(found(result).product_url, urlOf(expected), model);
  }

  const twice = await lookUp(SPECIAL.adult.model);
  assert.ok('candidates' in twice);
  assert.deepEqual(
    twice.candidates.map(({ id, model }) => [id, model]),
    [SPECIAL.adult, SPECIAL.kids].map(({ no, model }) => [no, model]),
  );
});
