/** A run that is disturbed: a mall signs its user out, and the program is closed in the middle of it. */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import { PATHS } from '../../app/contract/server.ts';
import { SITES } from '../../practice/sites/all.ts';
import { DEMO, startPractice } from '../../practice/world.ts';
import { type RunningApp, startApp, until } from '../app.ts';
import { logInAt } from '../site-login.ts';

const practice = await startPractice();
/** The user's own session outlasts the leaps in time. */
practice.server.tokenSeconds = 86_400;
practice.server.serve(PATHS.autoPolicy, {
  body: { limits: { urls_per_job: 27, items_per_url: 6, slow_ms: 120_000 } },
});
let app = await startApp({ practice, login: true });
after(async () => {
  await app.kill();
  await practice.close();
});

/** The distances between two readings pass quickly. */
const soon = <T>(what: string, look: () => Promise<T>) =>
  until(what, async () => {
    await app.clock.advance(400);
    return look();
  }).catch(async error => {
    throw new Error(`${error.message}: ${await story()}`);
  });

const itemsOf = async (mall: string) =>
  (await app.api('autoItems')).filter(({ platform }) => platform === mall);
const story = async () => {
  const { log, off, stop } = (await app.api('autoGet'))!;
  return JSON.stringify({ off, stop, log: log.map(({ text }) => text) });
};

const signOut = ({ inside }: RunningApp, names: string[]) =>
  inside(async ({ app, views }, names) => {
    const shop = app.partition(views.SHOP);
    for (const { name, domain, path } of await shop.cookies()) {
      if (names.includes(name)) await shop.removeCookie({ name, domain, path });
    }
  }, names);

test('a mall that signs its user out in the middle of a run is logged in to again, and the prices stay his own', async () => {
  const choice = { user: DEMO.email, pw: DEMO.password, saveId: true, savePw: true, login: true };
  const { result } = (await app.api('linkAccount', 'musinsa', choice)) as { result?: string };
  assert.equal(result, 'ok');
  await logInAt(app, 'kream');
  const word = encodeURIComponent('나이키');
  for (const url of [
    `https://www.musinsa.com/search/goods?keyword=${word}&gf=A`,
    `https://www.ssg.com/search.ssg?target=all&query=${word}`,
  ]) {
    const added = await app.api('autoAddUrl', url, '');
    assert.ok(added.ok, added.message);
  }
  const started = await app.api('autoStart', false);
  assert.ok(started.ok, started.message);
  const priced = async () =>
    (await itemsOf('musinsa')).filter(({ buy_basis }) => buy_basis === 'benefit').length;
  const before = await soon('a price after benefits', priced);
  await signOut(
    app,
    SITES.musinsa.session.map(cookie => cookie.split('=')[0]!),
  );
  await soon('the next one', async () => (await priced()) > before + 1);
  assert.match(await story(), /다시 로그인해요/);
  assert.equal((await app.api('autoGet'))!.off.musinsa, undefined);
});

test('a list of SSG gives its products', async () => {
  const found = await soon('products of SSG', async () => {
    const items = await itemsOf('ssg');
    return items.some(({ ln }) => ln?.h) ? items : null;
  });
  for (const { name, card } of found) assert.ok(name || card?.name);
});

test('a run goes on where the program was closed', async () => {
  assert.equal(await app.quit(), 0);
  app = await startApp({ practice, home: app.home, login: true });
  const job = (await app.api('autoGet'))!;
  assert.deepEqual([job.status, job.stop?.code, job.resumable], ['stopped', 'app_closed', true]);
  const resumed = await app.api('autoStart', true);
  assert.ok(resumed.ok, resumed.message);
  await soon('the next product', async () => {
    const { counts, queue_len } = (await app.api('autoGet'))!;
    return counts.checked! > job.counts.checked! || queue_len < job.queue_len;
  });
});
