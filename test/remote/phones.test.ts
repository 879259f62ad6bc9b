/*
 * Checks what the program does about phones against the practice server: copying the link of a
 * pairing, fetching scans and cutting phones off. A variable stands in for the clipboard, and the
 * tests read it after a copy. Reading `asked()` also empties it, so it is called before each test
 * to leave only that test's own requests.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import * as phones from '../../app/src/remote/phones.ts';
import { DEMO } from '../../practice/world.ts';
import { ask, asked, jw, world } from '../at-practice.ts';

let clipboard = '';
phones.init({
  copyText: async text => {
    clipboard = text;
    return true;
  },
});
beforeEach(() => void asked());

test('the link of the last pairing can be copied, and only that', async () => {
  assert.deepEqual(await jw.remoteCopy(), { ok: false });
  const { ok, url, svg, expires } = await jw.remotePair();
  assert.deepEqual([ok, svg!.startsWith('<svg'), Date.parse(expires!) > Date.now()], [true, true, true]);
  await jw.wmsPair();
  assert.deepEqual(await jw.remoteCopy(), { ok: true });
  assert.ok(clipboard.endsWith(`: ${url}`));

  clipboard = '';
  // A good pairing came before these, so each refused copy also shows that the older link is no
  // longer offered.
  for (const link of [undefined, 'http://m.pelvane.example/remote/1', 'https://m.pelvane.example/a b']) {
    world.server.serve('/v1/remote/pair', { body: { ok: true, url: link }, times: 1 });
    await jw.remotePair();
    assert.deepEqual(await jw.remoteCopy(), { ok: false }, link);
  }
  assert.equal(clipboard, '');
});

test('scans are fetched after the last one seen', async () => {
  for (const model of ['A', 'B', 'C']) world.server.scan(DEMO.email, { model });
  // What is no usable number falls back to 0. 2.9 is cut to 2 and not rounded to 3, which would
  // lose scan C.
  const CASES: [last: unknown, after: number, models: string][] = [
    [-5, 0, 'ABC'],
    ['x', 0, 'ABC'],
    [2.9, 2, 'C'],
  ];
  for (const [last, after, models] of CASES) {
    const { events } = await ask('wmsEvents', last);
    assert.equal(events.map(({ model }: { model: string }) => model).join(''), models);
    assert.equal(asked()[0]![0], `GET /v1/wms/events?after=${after}`);
  }
});

test('phones that could not be cut off are not said to be', async () => {
  assert.equal((await jw.wmsUnpair()).ok, true);
  const body = { error: { code: 'X', message: '끊지 못했어요.' } };
  world.server.serve('/v1/wms/unpair', { status: 409, body, times: 1 });
  assert.deepEqual(await jw.wmsUnpair(), { ok: false, message: '끊지 못했어요.' });
});
