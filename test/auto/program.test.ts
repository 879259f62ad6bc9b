/** Auto sourcing in the running program, as its page sees it. */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import { DEMO, startPractice } from '../../practice/world.ts';
import { startApp, until } from '../app.ts';
import { LISTS } from './an-engine.ts';

const practice = await startPractice();
after(practice.close);

test('the list pages of an account outlive a killed program, and no other account sees them', async () => {
  const app = await startApp({ practice, login: true });
  assert.equal((await app.api('autoAddUrl', '무신사', '')).moved, true);
  for (const url of [LISTS.musinsa, LISTS.cm29]) assert.ok((await app.api('autoAddUrl', url, '메모')).ok);
  assert.match((await app.api('autoAddUrl', LISTS.cm29)).message!, /이미/);
  await app.kill();

  const next = await startApp({ practice, home: app.home, login: true });
  const urls = async () => (await next.api('autoGet'))?.urls.map(({ url }) => url);
  assert.deepEqual(await urls(), [LISTS.musinsa, LISTS.cm29]);
  await next.api('logout');
  await until('nobody’s job', async () => (await urls())?.length === 0);
  await next.api('login', DEMO.email, DEMO.password);
  await until('the own job', async () => (await urls())?.length === 2);
  assert.equal(await next.quit(), 0);
});
