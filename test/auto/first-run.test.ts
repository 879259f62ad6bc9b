/** A run as its user lives it: two list pages, and in the end a verdict for each product that they show. */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import { PATHS } from '../../app/contract/server.ts';
import { type Listing, listingsAt, moved, offerAt } from '../../practice/listings.ts';
import { startPractice } from '../../practice/world.ts';
import { startApp, until } from '../app.ts';
import { logInAt, logInAtPoizon } from '../site-login.ts';

const MOST = 2;
const limits = { urls_per_job: 27, items_per_url: MOST, slow_ms: 120_000 };

const practice = await startPractice();
practice.server.serve(PATHS.autoPolicy, { body: { limits } });
// Else the program would soon read all sales at KREAM, beside the run.
practice.server.serve(PATHS.salesOptions, { body: { ok: false } });
/** The user's own session outlasts the leaps in time. */
practice.server.tokenSeconds = 86_400;
const app = await startApp({ practice, login: true });
after(async () => {
  await app.kill();
  await practice.close();
});
const { api } = app;
const { token } = practice.telegram.ownBot;
const chat = practice.telegram.chat(token);

const listedAt = (mall: string, no: string): Listing =>
  listingsAt(mall).find(listing => listing.no === no.replace(/^c/, ''))!;

test('products of two malls get their model, their price after benefits and a verdict of both markets', async () => {
  chat.write('/start');
  assert.ok((await api('tgConnect', token, '')).ok);
  await logInAtPoizon(app);
  await logInAt(app, 'kream', 'musinsa', 'lfmall');
  // One of the products stands at both.
  for (const url of [
    `https://www.musinsa.com/search/goods?keyword=${encodeURIComponent('나이키')}&gf=A`,
    `https://www.lfmall.co.kr/app/search/result/${encodeURIComponent('나이키 레트로')}`,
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

  const offering = items.flatMap(({ offers }) => (offers ? [offers.map(({ pf }) => pf).toSorted()] : []));
  assert.deepEqual(offering, [['lfmall', 'musinsa']], told);

  const paying = items.filter(({ notify }) => notify);
  assert.ok(paying.length, told);
  for (const { model_no } of paying) {
    const alert = await until(`the alert of ${model_no}`, () =>
      chat.entries.find(({ text }) => text.includes(`찾은 품번: ${model_no}`)),
    );
    const links = alert.text.match(/https:\S+/g)!;
    assert.ok(links.length > 1, alert.text);
    for (const link of links) {
      const page = await fetch(`${practice.peopleUrl}visit?url=${encodeURIComponent(link)}`);
      assert.ok(page.ok, link);
    }
  }

  await api('autoStop');
  await until('the stop', async () => (await api('autoGet'))?.status === 'stopped');
});

// ---- the harvest, put right -----------------------------------------------------------------------------

const itemOf = async (no: string) => (await api('autoItems')).find(item => item.no === no)!;
/** A single check has ended. */
const checked = (what: string) => until(what, async () => !(await api('autoGet'))!.busy, 120_000);

test('the best comes first, its figures open, and a wrong match is put right three ways', async () => {
  const ranked = async () => {
    const items = (await api('autoItems'))
      .filter(({ dup }) => !dup)
      .toSorted((a, b) => (a.rk?.rank ?? 0) - (b.rk?.rank ?? 0));
    const isWhole = items.every(({ rk }, at) => rk?.rank === at + 1);
    // The sizes follow a moment after the product itself.
    return isWhole && items[0]!.rk!.tops[0]?.size ? items : null;
  };
  const [first, second, third] = await until('the ranks, and the size that pays best', ranked, 30_000);
  const { no } = first!;
  for (const kind of ['low', 'cn', 'trades', 'ptrades', 'vol', 'net']) {
    const answer = await api('autoDetail', no, kind);
    assert.ok(answer.ok, `${kind}: ${answer.message}`);
  }
  const { kream, poizon, net } = await itemOf(no);
  // Sizes that were sold lately are among the trades: the last trade of the others may be nobody's.
  assert.ok(kream?.size_last && poizon?.size_last?.length);
  const sold = {
    prices: kream.lowest_sizes,
    trades: kream.trades,
    volume: kream.vol?.sizes,
    net: net?.kream,
  };
  for (const [what, list] of Object.entries(sold)) assert.ok(list?.length, `KREAM: ${what}`);
  const shown = {
    prices: poizon.cn_sizes,
    trades: poizon.trades,
    volume: poizon.vol?.sizes,
    net: net?.poizon,
  };
  for (const [what, list] of Object.entries(shown)) assert.ok(list?.length, `POIZON: ${what}`);

  const typed = await api('autoSetModel', no, 'cw2288-001');
  assert.ok(typed.ok, typed.message);
  await checked('the typed model');
  const corrected = await itemOf(no);
  assert.deepEqual([corrected.model_no, corrected.model_manual], ['CW2288-001', true]);
  assert.ok(corrected.ln?.kream, JSON.stringify(corrected));

  const found = await api('autoSearchName', second!.no, '나이키 코르테즈');
  assert.ok(found.ok && found.candidates.length, JSON.stringify(found));
  assert.equal((await api('autoPickCandidate', third!.no, 0)).ok, false, 'the list is of another product');
  const chosen = await api('autoPickCandidate', second!.no, 0);
  assert.ok(chosen.ok, JSON.stringify(chosen));
  await checked('the listing of KREAM');
  const matched = await itemOf(second!.no);
  assert.deepEqual(
    [matched.model_no, matched.kream?.match],
    [chosen.model_no, 'mine'],
    JSON.stringify(matched),
  );

  const offered = await api('autoFindPoizon', third!.no);
  assert.ok(offered.ok && offered.candidates.length, JSON.stringify(offered));
  assert.ok((await api('autoPickPoizon', third!.no, -1)).ok);
  await checked('without POIZON');
  assert.equal((await itemOf(third!.no)).poizon?.none, true);
});

test('ticked products of two malls are judged again, and all of it outlives the program', async () => {
  const before = await api('autoItems');
  for (const mall of ['musinsa', 'lfmall'] as const) practice.site(mall).habits.add('moved');
  const asked = await api(
    'autoCheckSelected',
    before.map(({ no }) => no),
  );
  assert.ok(asked.ok, asked.message);
  await checked('the ticked products');
  const after = await api('autoItems');
  const log = JSON.stringify((await api('autoGet'))!.log.map(({ text }) => text));
  for (const item of after) assert.ok(item.ln?.kream && item.ln.poizon, JSON.stringify([item, log]));
  const prices = after.map(({ platform, no }) => moved(platform!, listedAt(platform!, no)).price);
  assert.deepEqual(
    after.map(({ price }) => price),
    prices,
    log,
  );
  assert.notDeepEqual(
    before.map(({ price }) => price),
    prices,
  );
  const { counts } = (await api('autoGet'))!;
  assert.deepEqual([counts.found, counts.checked], [2 * MOST, 2 * MOST]);
  const models = (items: typeof before) => items.map(({ no, model_no }) => [no, model_no]);
  assert.deepEqual(models(after), models(before));

  await app.kill();
  const next = await startApp({ practice, home: app.home, login: true });
  assert.deepEqual(models(await next.api('autoItems')), models(before));
  await next.quit();
});
