/** A run as its user lives it: two list pages, and in the end a verdict for each product that they show. */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import { PATHS } from '../../app/contract/server.ts';
import { type Listing, listingsAt, offerAt } from '../../practice/listings.ts';
import { startPractice } from '../../practice/world.ts';
import { startApp, until } from '../app.ts';
import { userLogin } from '../links/user.ts';
import { logInAt } from '../site-login.ts';

const MOST = 2;
const limits = { urls_per_job: 27, items_per_url: MOST, slow_ms: 120_000 };

const practice = await startPractice();
practice.server.serve(PATHS.autoPolicy, { body: { limits } });
/** The user's own session outlasts the leaps in time. */
practice.server.tokenSeconds = 86_400;
const app = await startApp({ practice, login: true });
after(async () => {
  await app.quit();
  await practice.close();
});
const { api, clock } = app;

const logInAtPoizon = async () => {
  await api('linkLogin', ['poizon']);
  const goOn = userLogin(app.loginWindow);
  await until(
    'the login at POIZON',
    async () => {
      await clock.advance(300);
      const row = (await api('links')).find(({ id }) => id === 'poizon')!;
      if (row.busy) await goOn();
      return !row.busy && row.state === 'linked';
    },
    60_000,
  );
};

const listedAt = (mall: string, no: string): Listing =>
  listingsAt(mall).find(listing => listing.no === no.replace(/^c/, ''))!;

test('products of two malls get their model, their price after benefits and a verdict of both markets', async () => {
  await logInAtPoizon();
  await logInAt(app, 'kream', 'musinsa', 'lfmall');
  const word = encodeURIComponent('나이키');
  for (const url of [
    `https://www.musinsa.com/search/goods?keyword=${word}&gf=A`,
    `https://www.lfmall.co.kr/app/search/result/${word}`,
  ]) {
    assert.ok((await api('autoAddUrl', url, '')).ok);
  }
  assert.deepEqual(await api('autoStart', false), { ok: true });
  const job = await until(
    'the end of the round',
    async () => {
      const state = await api('autoGet');
      return state?.rest_kind === 'round_rest' || !state?.running ? state : null;
    },
    120_000,
  );
  const told = JSON.stringify({ stop: job.stop, off: job.off, log: job.log.map(({ text }) => text) });
  assert.deepEqual([job.running, job.counts.found, job.queue_len], [true, 2 * MOST, 0], told);

  const items = await api('autoItems');
  const malls = new Set(items.map(({ platform }) => platform));
  assert.deepEqual([items.length, malls.size], [2 * MOST, 2], told);
  for (const item of items) {
    const seen = JSON.stringify(item);
    const { good, price } = listedAt(item.platform!, item.no);
    assert.deepEqual([item.model_no, item.price, item.buy_basis], [good.model, price, 'benefit'], seen);
    assert.ok(item.buy! <= offerAt(item.platform!, { no: item.no, price }, true).best, seen);
    assert.ok(item.status === 'pass' || item.status === 'fail2', seen);
    for (const market of ['kream', 'poizon'] as const) {
      assert.equal(item.ln?.[market], 'done', seen);
      assert.ok(item.stage2?.[market]?.sizes.length, seen);
    }
  }

  await api('autoStop');
  await until('the stop', async () => (await api('autoGet'))?.status === 'stopped');
});
