/*
 * Checks the road between page and core: the shape in which arguments arrive, who may ask, what
 * comes back when nobody answers or a handler breaks, and which events reach the page. ask calls a
 * bridge member as the page does, and answer registers the core's handler for it. Calls through
 * IPC_H or onAsk go past the bridge, to test the core's own checks. The window is shared by the
 * tests, so it is revived and connected again before each one.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import {
  EVENTS,
  type Handler,
  type Member,
  REPORTS,
  REQUESTS,
  SITE_REQUESTS,
} from '../../app/contract/page.ts';
import { handle, hearShell, hearSite, IPC_H, push } from '../../app/src/core/requests.ts';
import { ServerError } from '../../app/src/core/server-client.ts';
import type { Page } from '../../shell/types.ts';
import { jw, win } from '../bridge.ts';

type Asked = keyof typeof REQUESTS;
const ask = (member: Asked, ...args: unknown[]) => (jw[member] as (...args: unknown[]) => unknown)(...args);
/**
 * A second handler for the same member takes the place of the first. The table below relies on
 * that, since setPrice and others occur in several rows.
 */
const answer = (member: Member, handler: (...args: unknown[]) => unknown) =>
  handle(member, handler as Handler<typeof member>);

beforeEach(() => {
  win.alive = true;
  hearShell(win);
});

/**
 * Pads the address to exactly the wanted length, so that size can be tested without a real image.
 */
const picture = (type: string, length = 100) => `data:image/${type};base64,`.padEnd(length, 'A');
const tooBig = picture('png', 2_100_001);
const pictures = ['jpeg', 'png', 'webp', 'png', 'png'].map(type => picture(type));
/**
 * More ids than are let through: kbidsDelete is to receive the first 20,000, as texts.
 */
const ids = Array.from({ length: 25_000 }, (_, at) => at);
const many = (count: number) => Array.from({ length: count }, (_, n) => ({ n }));
const noPick = { keywords: '', models: '', excludes: '', expire_before: '', sizes: [] };

/**
 * Each row gives a member, what the page passes and what the handler must receive. Long texts and
 * lists are cut, missing fields filled, unknown fields dropped and unfit values replaced. So 70
 * rows for kregPlace arrive as 60, and a price of 12,000.5 becomes null instead of being rounded.
 * Pictures that are too long or of another kind are sorted out before the first three are taken,
 * so bad ones do not use up places.
 */
const RECEIVED: [Asked, given: unknown[], received: unknown[]][] = [
  ['zoom', [0], [1]],
  ['zoom', ['big'], [1]],
  ['notify', ['a'.repeat(50), null], ['a'.repeat(40), '']],
  ['login', ['a@b.kr', 'pw'], ['a@b.kr', 'pw', { saveEmail: false, savePw: false, autoLogin: false }]],
  ['signup', ['a@b.kr', 'pw', 'yes'], ['a@b.kr', 'pw', false, null]],
  ['signup', ['a@b.kr', 'pw', true, { name: '김', x: 1 }], ['a@b.kr', 'pw', true, { name: '김', phone: '' }]],
  ['openMail', ['a'.repeat(150)], ['a'.repeat(100)]],
  ['wmsEvents', ['x'], [0]],
  ['wmsEvents', [-5], [-5]],
  ['reportMatch', [], [{ url: '', model: '', kream: '', poizon: '', note: '' }]],
  [
    'reportSend',
    [{ text: 'x', diag: 1, images: [tooBig, picture('gif'), 7, ...pictures] }],
    [{ category: '', text: 'x', page: '', diag: true, images: pictures.slice(0, 3) }],
  ],

  ['setPrice', [''], [null]],
  ['setPrice', [null], [null]],
  // Only who empties the field wants his price gone: this one is refused.
  ['setPrice', [], [Number.NaN]],
  ['setPrice', ['12000'], [12_000]],
  ['detailTrades', ['POIZON'], ['kream']],
  ['lookupFrom', ['x'], [null]],
  [
    'lookupFrom',
    [{ url: 'u', price: 12_000.5 }],
    [{ url: 'u', title: '', brand: '', shop: '', thumb: '', model_no: '', price: null }],
  ],
  ['pickProduct', [undefined, '\0NaN'], [undefined, '\0NaN', '']],
  ['feesSave', [{ a: [Number.POSITIVE_INFINITY, null] }], [{ a: [Number.POSITIVE_INFINITY, null] }]],
  ['linkLogin', ['kream'], [['kream']]],
  ['linkLogin', [[1, 2]], [['1', '2']]],
  ['linkLogin', [[null, 'kream']], [['kream']]],
  [
    'linkAccount',
    ['ssg', { user: 'me', saveId: 'true', savePw: false }],
    ['ssg', { user: 'me', pw: '', savePw: false, login: false }],
  ],
  ['finderRun', ['x', 'ssg'], ['x', [], true]],
  ['finderRun', ['x', [], 0], ['x', [], true]],
  ['finderRun', ['x', [], false], ['x', [], false]],
  ['autoSetMemo', ['x'], [Number.NaN, '']],

  ['kbidsDelete', [ids, 0], [ids.slice(0, 20_000).map(String), 3]],
  ['kbidsSelect', [{ price_min: '5', price_max: 5 }], [{ ...noPick, price_min: null, price_max: 5 }]],
  ['kstoreStart', [['a'], '1'], [['a'], 1, 'personal']],
  ['kstoreStart', [['a'], '2', 'partner'], [['a'], 2, 'partner']],
  ['kstoreStart', [['a']], [['a'], 2, 'personal']],
  ['kpriceSet', ['k', { auto: true, other: 1 }], ['k', { auto: true }]],
  ['kpriceSet', ['k', { floor: 1000.5 }], ['k', { floor: null }]],
  ['kpriceWatch', [true, 'bid'], [true, 'ask']],
  ['kpriceSave', [[{ id: 5, patch: 'x' }]], [[{ id: '5', patch: {} }]]],
  ['kregPlace', [many(70)], [many(60), 180]],
  [
    'ksalesLoad',
    [{ start: '2026-01-01T00', kinds: ['normal', 'NORMAL', 'storage'] }],
    [{ start: '2026-01-01', end: '', kinds: ['normal', 'storage'] }],
  ],
  ['erpAdd', [many(501), 'xlsx'], [many(500), 'manual']],
  ['erpOrders', ['29CM', 1], ['', false]],
  ['erpOrders', ['29cm', true], ['29cm', true]],
  ['erpUpdate', [['12', 'x'], []], [[12, Number.NaN], {}]],
  ['htxRun', [], [null]],
];

test('the core receives what the page sent, in the shape that the request has', async () => {
  for (const [member, given, received] of RECEIVED) {
    // Starts empty in each round, so a handler that is not called fails the comparison below.
    let got: unknown[] = [];
    answer(member, (...args) => {
      got = args;
      return { ok: true };
    });
    assert.deepEqual(await ask(member, ...given), { ok: true });
    // The message is cut because one row holds a picture of two million characters.
    assert.deepEqual(got, received, `${member} ${JSON.stringify(given).slice(0, 100)}`);
  }
});

test('a caller past the bridge is held to the same shapes, but its purchases are never cut', async () => {
  const phone = { sender: win };
  answer('kasksPause', on => ({ ok: on === false }));
  // The text 'true' is not the value true, so the handler gets false.
  assert.deepEqual(await IPC_H['kasks:pause']!(phone, 'true'), { ok: true });
  answer('erpAdd', rows => ({ ok: (rows as unknown[]).length === 501 }));
  // The bridge cuts the same 501 rows to 500, as the table above shows. Here the core has to pass
  // them on whole.
  assert.deepEqual(await IPC_H['erp:add']!(phone, many(501)), { ok: true });
});

test('a sender that may not ask, and a request that nobody handles, get the neutral reply', async () => {
  // The neutral reply has the form that the page expects from that member: null, a list or an
  // object. These members must not get a handler in an earlier test, because handlers outlive the
  // test that registers them.
  const NEUTRAL: [Asked, unknown][] = [
    ['state', null],
    ['logout', null],
    ['platforms', []],
    ['linkFavs', {}],
    ['kstoreList', { rows: [] }],
    ['remotePair', { ok: false }],
    ['findId', { ok: false, message: '이름과 휴대폰 번호를 입력해 주세요.' }],
  ];
  for (const [member, reply] of NEUTRAL) {
    assert.deepEqual(await ask(member), reply, `${member} without a handler`);
    answer(member, () => assert.fail('was called'));
    // The copy has the same fields as the window but is another object, so identity decides and
    // not likeness.
    for (const sender of [null, { ...win }]) {
      assert.deepEqual(await IPC_H[REQUESTS[member].name]!({ sender }), reply, member);
    }
    win.alive = false;
    assert.deepEqual(await IPC_H[REQUESTS[member].name]!({ sender: win }), reply, `${member} after the end`);
    // Revived for the next member, which is first asked over the bridge.
    win.alive = true;
  }
});

test('a request that breaks answers the page like one that did not work, whatever broke', async t => {
  const logged = t.mock.method(console, 'error', () => {});
  const broken = () => {
    throw new TypeError('x is not a function');
  };
  const refused = async () => {
    throw new ServerError(409, 'TAKEN', '이미 등록했어요.');
  };
  // The member decides the form of the failure: an object with ok, an empty list or null. Only a
  // ServerError hands its message to the user; the text of a TypeError stays inside.
  const CASES: [Asked, handler: () => unknown, reply: unknown][] = [
    ['findId', broken, { ok: false }],
    ['verifyLinks', broken, { ok: false }],
    ['autoItems', broken, []],
    ['authConfig', broken, null],
    ['tgoLink', refused, { ok: false, message: '이미 등록했어요.' }],
    ['finderMalls', refused, []],
    ['stockRows', refused, null],
  ];
  for (const [member, handler, reply] of CASES) {
    answer(member, handler);
    assert.deepEqual(await ask(member), reply, member);
  }
  // The four broken handlers are logged. The three refusals by the server are ordinary answers and
  // are not.
  assert.equal(logged.mock.callCount(), 4);

  // Here the call fails before any handler could answer, so the bridge itself has to supply the
  // reply.
  win.onAsk = () => Promise.reject(new Error('the road is gone'));
  assert.deepEqual(await ask('tgoLink'), { ok: false });
  assert.deepEqual(await ask('autoItems'), []);
});

test('only the mall view may send what its script asks', async () => {
  const view = { alive: true } as Page;
  hearSite(view);
  const seen: unknown[] = [];
  answer('siteStatus', status => void seen.push(status));
  answer('siteLookup', card => ({ ok: true, card }));
  view.onTell!('site:status', { cards: 3 });
  assert.deepEqual(seen, [{ cards: 3 }]);
  assert.deepEqual(await view.onAsk!('single:lookup', [{ url: 'u' }]), { ok: true, card: { url: 'u' } });
  // The mall view gets nothing for a request of the shell, and the shell window nothing for one of
  // the mall view.
  assert.equal(await view.onAsk!('auth:logout', []), undefined);
  assert.equal(await win.onAsk!('single:lookup', [{ url: 'u' }]), undefined);
  Object.assign(view, { alive: false });
  assert.equal(((await view.onAsk!('single:lookup', [{}])) as { ok: boolean }).ok, false);
});

test('each listener hears every event, until the window is gone', () => {
  const heard: string[] = [];
  const note = (label: string) => heard.push(label);
  jw.onExpired(note);
  // Registering the same function twice makes two listeners, hence two entries for one event.
  jw.onExpired(note);
  push('onExpired', 'SSG');
  win.alive = false;
  push('onExpired', 'KREAM');
  assert.deepEqual(heard, ['SSG', 'SSG']);
});

test('no two rows share a name', () => {
  // The three request tables are joined because their names must differ across them, too; events
  // are compared only with each other. A repeated name shortens the Set and so breaks the
  // equality.
  for (const rows of [{ ...REQUESTS, ...REPORTS, ...SITE_REQUESTS }, EVENTS]) {
    const names = Object.values(rows).map(row => row.name);
    assert.deepEqual(names, [...new Set(names)]);
  }
});
