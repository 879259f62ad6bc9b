/*
 * Checks how a lookup decides between search results that resemble the wanted model. It settles on
 * one address, offers candidates, or reports an error, and it may remember an address only when no
 * rival was left unread. All tests use one practice site with a user signed in, so habits and
 * served pages carry over from one to the next.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { knownKreamUrl } from '../../app/src/market/choices.ts';
import { SPECIAL } from '../../practice/catalogue.ts';
import { found, good, lookUp, signIn, site, urlOf } from './at-kream.ts';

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
  site.habits.add('advertises');
  for (const [model, expected] of cases) {
    const result = await lookUp(model);
    // A product in the table stands for its address, a text for the expected error.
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

test('while another result can not be read, the one that fits holds for this look alone', async () => {
  const { adult, kids } = SPECIAL;
  const cards = [adult, kids].map(({ no }) => `<a href="/products/${no}">1203A383-100</a>`);
  site.serve('/search', { body: cards.join('') });
  // The rival's page leads away to the front page, so it can be neither confirmed nor ruled out.
  site.serve(`/products/${kids.no}`, { status: 302, headers: { Location: '/' } });
  const result = found(await lookUp(adult.model));
  assert.deepEqual([result.product_url, result.noShare], [urlOf(adult), true]);
  // Had the address been remembered, the lookup below would go straight to it and never offer the
  // choice.
  assert.equal(knownKreamUrl(adult.model), null);
  // Zero times ends the redirect: now both pages can be read, both fit, and the user has to
  // choose.
  site.serve(`/products/${kids.no}`, { times: 0 });
  assert.ok('candidates' in (await lookUp(adult.model)));
});
