/** Auto sourcing in the running program, as its page sees it. */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import { DEMO, startPractice } from '../../practice/world.ts';
import { startApp, until } from '../app.ts';
import { logInAt } from '../site-login.ts';
import { LISTS } from './an-engine.ts';

/**
 * Both tests use this one practice world, so it is closed after the last of them.
 */
const practice = await startPractice();
after(practice.close);

test('the list pages of an account outlive a killed program, and no other account sees them', async () => {
  const app = await startApp({ practice, login: true });
  // A bare mall name is not added as a list: the reply says moved, and the lists read after the
  // restart are just the two real addresses.
  assert.equal((await app.api('autoAddUrl', '무신사', '')).moved, true);
  for (const url of [LISTS.musinsa, LISTS.cm29]) assert.ok((await app.api('autoAddUrl', url, '메모')).ok);
  assert.match((await app.api('autoAddUrl', LISTS.cm29)).message!, /이미/);
  // A kill gives the program no chance to save on its way out, so the lists must be on disk by
  // now. The next start finds them through the same home.
  await app.kill();

  const next = await startApp({ practice, home: app.home, login: true });
  const urls = async () => (await next.api('autoGet'))?.urls.map(({ url }) => url);
  assert.deepEqual(await urls(), [LISTS.musinsa, LISTS.cm29]);
  await next.api('logout');
  // Logging out hides the lists without deleting them: they are back once the same account logs
  // in.
  await until('nobody’s job', async () => (await urls())?.length === 0);
  await next.api('login', DEMO.email, DEMO.password);
  await until('the own job', async () => (await urls())?.length === 2);
  assert.equal(await next.quit(), 0);
});

test('a run whose program is killed has lost nothing that was on the screen for two seconds, and goes on', async t => {
  const app = await startApp({ practice, login: true });
  t.after(app.kill);
  await logInAt(app, 'kream', 'musinsa');
  await app.api('autoAddUrl', 'https://www.musinsa.com/search/goods?keyword=%EB%82%98%EC%9D%B4%ED%82%A4', '');
  assert.ok((await app.api('autoStart', false)).ok);
  const shown = await until(
    'a product that was read',
    async () => {
      const items = await app.api('autoItems');
      return items.some(({ ln }) => ln?.h) ? items : null;
    },
    60_000,
  );
  // What counts is the snapshot taken before this wait. Products that turn up during the two
  // seconds are not in it and may be lost.
  await new Promise(done => setTimeout(done, 2000));
  await app.kill();

  const next = await startApp({ practice, home: app.home, login: true });
  t.after(next.kill);
  const job = (await next.api('autoGet'))!;
  // The killed run comes back as stopped with the reason app_closed, and its list waits again so
  // that the run can be resumed.
  assert.deepEqual(
    [job.status, job.stop?.code, job.resumable, job.urls[0]!.status],
    ['stopped', 'app_closed', true, 'wait'],
  );
  const kept = new Map((await next.api('autoItems')).map(item => [item.no, item]));
  for (const { no, name, model_no, price, thumb } of shown) {
    // A row that is gone altogether fails here, named or not. One without a name was still being
    // read, so its values are not compared.
    const { name: sameName, model_no: sameModel, price: samePrice, thumb: sameThumb } = kept.get(no)!;
    if (name) assert.deepEqual([sameName, sameModel, samePrice, sameThumb], [name, model_no, price, thumb]);
  }
  await logInAt(next, 'kream', 'musinsa');
  assert.ok((await next.api('autoStart', true)).ok);
  await until(
    'the next product',
    async () => (await next.api('autoGet'))!.counts.checked! > job.counts.checked! + 1,
    60_000,
  );
  assert.equal(await next.quit(), 0);
});
