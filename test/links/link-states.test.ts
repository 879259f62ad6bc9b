import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { LinkRow } from '../../app/contract/page/links.ts';
import { advance } from '../../app/src/core/clock.ts';
import * as store from '../../app/src/core/store.ts';
import * as links from '../../app/src/links/link-states.ts';
import '../core/data-folder.ts';

const expired: string[] = [];
let told: LinkRow[] = [];
const start = () =>
  links.init({
    getWin: () => null,
    notify: rows => {
      told = rows;
    },
    extra: () => ({}) as links.RowExtra,
    onExpired: id => expired.push(`${id} ${links.stateOf(id)}`),
    onLoginClosed: () => {},
    viaChrome: id => id === 'ssf',
  });
start();
const row = (id: string) => told.find(site => site.id === id)!;

test('a site keeps in mind that the user was logged in, until he unlinks it', () => {
  links.record('kream', 'linked');
  links.record('kream', 'blocked', { reason: '막혔어요'.repeat(20) });
  links.record('kream', 'unlinked');
  assert.deepEqual([row('kream').state, row('kream').expired, expired], ['unlinked', true, []]);
  links.record('kream', 'linked');
  links.record('kream', 'unlinked');
  assert.deepEqual(expired, ['kream linked']);
  links.forget('kream');
  assert.equal(row('kream').expired, false);
  assert.deepEqual([row('ssg').state, row('ssg').checkedAt], ['never', null]);
});

test('verdicts outlast the program, and entries that come into the file join them', async () => {
  links.record('ssg', 'linked');
  links.record('ssf', 'linked');
  links.noteResult('gmarket', 'blocked');
  start();
  assert.deepEqual(
    [links.stateOf('ssg'), links.stateOf('ssf'), links.stateOf('gmarket')],
    ['linked', 'never', 'never'],
  );

  const kept = store.read<Record<string, object>>('links.json', {});
  store.write('links.json', { ...kept, ssg: { state: 'unlinked' }, nike: kept.ssg, gone: kept.ssg });
  await advance(5000);
  assert.equal(links.list().find(({ id }) => id === 'nike')!.state, 'linked');
  links.record('nike', 'unlinked');
  const after = Object.entries(store.read<Record<string, links.LinkState>>('links.json', {}));
  assert.deepEqual(
    after.map(([id, { state }]) => `${id} ${state}`),
    ['kream unlinked', 'ssg linked', 'nike unlinked', 'gone linked'],
  );
});
