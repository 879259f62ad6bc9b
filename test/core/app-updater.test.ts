/*
 * Runs the updater against a practice server, on an installation folder built here: a `current`
 * file that names the version in use and one folder for each version. Packages are zipped,
 * announced with a test key and served by `publish`. The first test takes the steps of an update
 * by hand, with one thing wrong each time; the second drives the whole updater by the test clock.
 * Their order matters, because the second needs `current` to be still at 1.0.0.
 */
import assert from 'node:assert/strict';
import { generateKeyPairSync } from 'node:crypto';
import { mkdirSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { after, test } from 'node:test';
import { PATHS, type UpdateAnswer } from '../../app/contract/server.ts';
import * as updater from '../../app/src/core/app-updater.ts';
import { advance } from '../../app/src/core/clock.ts';
import { initServer } from '../../app/src/core/server-request.ts';
import { download, newest } from '../../app/src/core/update/feed.ts';
import { install } from '../../app/src/core/update/versions.ts';
import { announce, signingKey } from '../../packaging/signing.ts';
import { zipFolder } from '../../packaging/zip.ts';
import { startPractice } from '../../practice/world.ts';
import { until } from '../app.ts';
import { content, dir } from './data-folder.ts';

const world = await startPractice();
after(world.close);
initServer({ base: world.serverUrl, version: '1.0.0' });

const key = signingKey(join(dir, 'key.pem'));
const installation = join(dir, 'Pelvane');
const root = join(installation, '1.0.0');
mkdirSync(root, { recursive: true });
writeFileSync(join(installation, 'current'), '1.0.0');
writeFileSync(join(root, 'packaged.json'), JSON.stringify({ updateKey: key.publicKey, startFile: 'start' }));
const current = () => readFileSync(join(installation, 'current'), 'utf8');

const packageOf = (version: string) => {
  // The outer version folder keeps the sources of different packages apart; what gets zipped is
  // the `Pelvane` folder in it, which holds a folder named after the version.
  const inside = join(dir, version, 'Pelvane', version);
  mkdirSync(inside, { recursive: true });
  // The file's content is its version, so an installed copy shows which package it came from.
  writeFileSync(join(inside, '시작.js'), version);
  return zipFolder(join(dir, version, 'Pelvane'));
};

/** Puts a package on the server, announced as it should be but for the given changes. */
const publish = (archive: Buffer, version: string, changes: Partial<UpdateAnswer> = {}) => {
  // Spread last, a change replaces a field after the announcement was made, so all other fields
  // still fit the real archive.
  const body = { ...announce(version, 'Pelvane.zip', archive, key), ...changes };
  world.server.serve(`GET ${PATHS.update}`, { body });
  world.server.serve('GET /v1/Pelvane.zip', { body: archive });
};

/**
 * `splice(0)` empties the log while reading it, so each call gives the requests since the call
 * before.
 */
const asked = () => world.requests.splice(0).map(({ path }) => path);

test('only a package that the feed and the maker both vouch for is installed', async () => {
  const good = packageOf('1.0.1');
  const stranger = generateKeyPairSync('ed25519')
    .publicKey.export({ type: 'spki', format: 'pem' })
    .toString();
  // Each case holds the wrong fields, the key that the installation trusts and the expected
  // reason. A size that is off by one and a size of 2 ** 40 fail for different reasons: the second
  // is not even accepted as an announcement.
  const cases: [Partial<UpdateAnswer>, string, RegExp][] = [
    [
      { sha512: announce('1.0.1', '', Buffer.from('other'), key).sha512 },
      key.publicKey,
      /not the announced file/,
    ],
    [{ signature: key.sign(Buffer.from('other')) }, key.publicKey, /not signed by the maker/],
    [{}, stranger, /not signed by the maker/],
    [{ version: '1.0.2' }, key.publicKey, /holds another version/],
    [{ version: '../1.0.1' }, key.publicKey, /no announcement/],
    [{ size: good.length - 1 }, key.publicKey, /instead of/],
    [{ size: good.length + 1 }, key.publicKey, /instead of/],
    [{ size: 2 ** 40 }, key.publicKey, /no announcement/],
    [{ url: 'http://files.pelvane.example/Pelvane.zip' }, key.publicKey, /neither https/],
    [{ url: 'gone.zip' }, key.publicKey, /no package at .* \(404\)/],
  ];
  for (const [changes, updateKey, reason] of cases) {
    publish(good, '1.0.1', changes);
    // All three steps are in one function, so a refusal in whichever step is caught, and the
    // pattern tells them apart.
    const update = async () => {
      const found = await newest(world.serverUrl + PATHS.update);
      const archive = await download(found, installation);
      await install({ ...found, archive, key: updateKey, installation });
    };
    await assert.rejects(update, reason);
    assert.equal(current(), '1.0.0');
    // A refused package must leave nothing in the installation, neither a version folder nor a
    // partial download.
    assert.deepEqual(readdirSync(installation).sort(), ['1.0.0', 'current']);
  }
});

test('the feed is asked a minute after the first login and then every hour, and an update is told once', async () => {
  publish(packageOf('1.0.1'), '1.0.1');
  // Drops the requests of the test before.
  asked();
  const told: string[] = [];
  let quits = 0;
  const program = { version: '1.0.0', root, quit: () => quits++ };
  const logIn = () => updater.start(({ version }) => told.push(version));

  updater.init({ ...program, packaged: false });
  logIn();
  await advance(60_000);
  // Without `packaged`, a login leads to no request even after the minute has passed.
  assert.deepEqual([asked(), updater.state(), updater.installNow()], [[], null, { ok: false }]);

  updater.init({ ...program, packaged: true });
  // The second login must not start a second round of checks: one feed request and one notice are
  // expected below.
  logIn();
  logIn();
  assert.deepEqual(updater.installNow(), { ok: false });
  await advance(60_000);
  // The clock is moved by hand, but the download and unpacking take real time.
  await until('the update', () => told.length);
  assert.deepEqual([told, updater.state(), current()], [['1.0.1'], { version: '1.0.1' }, '1.0.1']);
  assert.equal(readFileSync(join(installation, '1.0.1/시작.js'), 'utf8'), '1.0.1');
  assert.deepEqual(asked(), [PATHS.update, '/v1/Pelvane.zip']);

  // 60,000 + 3,540,000 ms make one hour since the login, so the hour counts from there and not
  // from the first check.
  await advance(3_540_000);
  // The log line shows that the check has ended; before that, the requests could be read too
  // early.
  await until('the next check', () => /새 버전 없음\n$/.test(content('updates.log')));
  assert.deepEqual([asked(), told], [[PATHS.update], ['1.0.1']]);
  assert.equal(quits, 0);
});
