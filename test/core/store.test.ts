import assert from 'node:assert/strict';
import { mkdirSync, rmSync } from 'node:fs';
import { beforeEach, test } from 'node:test';
import type { Prefs } from '../../app/contract/page/types.ts';
import * as store from '../../app/src/core/store.ts';
import { content, dir, names, put, secrets } from './data-folder.ts';

beforeEach(() => {
  for (const name of names()) rmSync(`${dir}/${name}`, { recursive: true });
  store.init({ dataDir: dir, secrets });
  secrets.available = true;
});

test('a state file gives its record or list, and anything else the fallback', () => {
  const cases: [string, unknown][] = [
    ['{"a":1}', { a: 1 }],
    ['[1,2]', [1, 2]],
    ['\uFEFF{"a":"메모장"}', { a: '메모장' }],
    ['null', 'fallback'],
    ['5', 'fallback'],
    ['"text"', 'fallback'],
    ['{"a":', 'fallback'],
    ['', 'fallback'],
  ];
  for (const [text, expected] of cases) {
    put('state.json', text);
    const fallback = {};
    const value = store.read('state.json', fallback);
    if (expected === 'fallback') assert.equal(value, fallback, text);
    else assert.deepEqual(value, expected, text);
  }
});

test('what could not be read is kept under another name when the file is written again', () => {
  put('ledger.json', '{"rows":[1,2,3');
  assert.deepEqual(store.read('ledger.json', []), []);
  store.write('ledger.json', [4]);
  store.write('ledger.json', [5]);
  assert.equal(content('ledger.json'), '[5]');
  const kept = names('ledger.json.unreadable');
  assert.equal(kept.length, 1);
  assert.equal(content(kept[0]!), '{"rows":[1,2,3');
});

test('a folder in the place of a file stops neither reading nor writing', () => {
  mkdirSync(`${dir}/state.json`);
  assert.deepEqual(store.read('state.json', [0]), [0]);
  store.write('state.json', [1]);
  assert.deepEqual(store.read('state.json', [0]), [1]);
});

test('each account has its own files, and finds them again', () => {
  assert.equal(store.setUser(''), false);
  store.write('auto-memo.json', ['nobody']);
  assert.equal(store.setUser(' Me@Example.com '), true);
  assert.equal(store.setUser('me@example.com'), false);
  assert.deepEqual(store.read('auto-memo.json', []), []);
  store.write('auto-memo.json', ['me']);
  store.write('shared.json', ['all']);
  store.setUser('you@example.com');
  assert.deepEqual(store.read('auto-memo.json', []), []);
  assert.deepEqual(store.read('shared.json', []), ['all']);
  store.setUser(null);
  assert.deepEqual(store.read('auto-memo.json', []), ['nobody']);
  store.setUser('me@example.com');
  assert.deepEqual(store.read('auto-memo.json', []), ['me']);
  assert.match(store.file('auto-memo.json'), /users.[0-9a-f]{16}.auto-memo\.json$/);
});

test('the first account takes over the files of the time before accounts had folders', () => {
  store.setUser('me@example.com');
  store.write('telegram.json', ['own']);
  rmSync(`${dir}/users/moved`);
  store.setUser('');
  put('auto-memo.json', '["old"]');
  put('telegram.json', '["old"]');
  store.setUser('me@example.com');
  assert.deepEqual(store.read('auto-memo.json', []), ['old']);
  assert.deepEqual(store.read('telegram.json', []), ['own']);
  assert.deepEqual(names('.json'), []);

  put('auto-memo.json', '["later"]');
  store.setUser('you@example.com');
  assert.deepEqual(store.read('auto-memo.json', []), []);
  assert.deepEqual(names('.json'), ['auto-memo.json']);
});

test('preferences are made whole on every reading', () => {
  const cases: [object, Partial<Prefs>][] = [
    [{}, { savedEmail: '', poizonBasis: 'avg30', useKream: true, usePoizon: true, liveScanChosen: false }],
    [
      { useKream: false, usePoizon: false },
      { useKream: false, usePoizon: true },
    ],
    [{ usePoizon: false }, { useKream: true, usePoizon: false }],
    [
      { poizonBasis: 'eu', collapsed: ['src', 'x'] },
      { poizonBasis: 'avg30', collapsed: ['src'] },
    ],
    [{ savedEmail: 'a'.repeat(250) }, { savedEmail: 'a'.repeat(200) }],
    [
      { savedEmail: 7, savePw: 'true', collapsed: 'src' },
      { savedEmail: '', savePw: false, collapsed: [] },
    ],
    [{ liveScan: false }, { liveScanChosen: true, liveScan: false, liveScanMine: true }],
  ];
  for (const [stored, expected] of cases) {
    put('prefs.json', JSON.stringify(stored));
    const prefs = store.getPrefs();
    assert.equal(Object.keys(prefs).length, 14);
    assert.deepEqual({ ...prefs, ...expected }, prefs, JSON.stringify(stored));
  }
});

test('a change of one preference leaves the others as the user knows them', () => {
  put('prefs.json', '{"useKream":false,"usePoizon":false}');
  assert.equal(store.setPrefs({ useKream: true }).usePoizon, true);
  assert.equal(
    store.setPrefs({ sidebarHidden: true }).liveScanChosen,
    false,
    'nobody has touched the live scan',
  );
  assert.equal(store.getPrefs().sidebarHidden, true);
});

test('the account password is kept only encrypted', () => {
  assert.equal(store.saveSecret(''), false);
  assert.equal(store.hasSecret(), false);
  assert.equal(store.saveSecret('비밀번호1'), true);
  assert.equal(store.loadSecret(), '비밀번호1');
  assert.ok(!content('cred.bin').includes('비밀번호1'));
  store.clearSecret();
  store.clearSecret();
  assert.equal(store.loadSecret(), '');
  secrets.available = false;
  assert.equal(store.saveSecret('x'), false);
  assert.equal(store.hasSecret(), false);
});

test('a saved login follows what the user chose last', () => {
  const steps: [string, () => unknown, object][] = [
    ['nothing', () => store.delCred('musinsa'), { saved: false, uid: '', autoOn: true }],
    ['id', () => store.setCred('musinsa', 'seller7', 'pw'), { saved: true, user: 'se****7', pwSaved: true }],
    ['switch', () => store.setAuto('musinsa', false), { autoOn: false }],
    [
      'social',
      () => store.setSocial('musinsa', 'kakao'),
      { social: 'kakao', pwSaved: false, idpwKept: true, user: '' },
    ],
    ['back to id', () => store.setModeId('musinsa'), { pwSaved: true, autoOn: false, user: 'se****7' }],
    ['new id', () => store.setCred('musinsa', 'abc', 'pw'), { user: 'a**', autoOn: false }],
    [
      'id only',
      () => store.setUserOnly('musinsa', 'abcd'),
      { saved: false, uid: 'abcd', idpwKept: false, autoOn: false },
    ],
    ['social only', () => store.setSocial('musinsa', 'naver'), { saved: true, social: 'naver', uid: 'abcd' }],
    ['gone', () => store.delCred('musinsa'), { saved: false, uid: '', autoOn: true }],
  ];
  for (const [name, step, expected] of steps) {
    assert.equal(step(), true, name);
    const info = store.credInfo('musinsa');
    assert.deepEqual({ ...info, ...expected }, info, name);
  }
  assert.equal(store.setModeId('musinsa'), false);
  assert.equal(store.getCred('__proto__'), null);
});

test('an id is masked but for its ends', () => {
  for (const [id, shown] of [
    ['a', 'a**'],
    ['abc', 'a**'],
    ['abcd', 'ab*d'],
    ['a-rather-long-id@example.com', 'a-******m'],
  ]) {
    store.setCred('ssg', id!, 'pw');
    assert.equal(store.credInfo('ssg').user, shown);
  }
});

test('a file of logins that can not be read is never overwritten', () => {
  store.setCred('ssg', 'me', 'pw');
  const whole = content('logins.bin');
  put('logins.bin', whole.slice(0, 30));
  assert.equal(store.getCred('ssg'), null);
  assert.equal(store.delCred('ssg'), true);
  assert.equal(content('logins.bin'), whole.slice(0, 30), 'reading changes nothing');

  put('logins.bin', 'of another user of this computer');
  assert.equal(store.setCred('kream', 'me', 'pw'), true);
  assert.deepEqual(store.getCred('kream'), { user: 'me', pw: 'pw' });
  assert.equal(content(names('logins.bin.unreadable')[0]!), 'of another user of this computer');

  const before = content('logins.bin');
  secrets.available = false;
  assert.equal(store.setCred('kream', 'you', 'pw'), false);
  assert.equal(store.setAuto('kream', false), false);
  assert.equal(content('logins.bin'), before);
});
