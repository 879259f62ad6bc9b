/** How the program begins and ends, whatever ends it. Each test goes on with the user-data folder of the last one. */
import assert from 'node:assert/strict';
import { readdirSync, readFileSync, statSync } from 'node:fs';
import path from 'node:path';
import { after, test } from 'node:test';
import { startPractice } from '../../practice/world.ts';
import { type RunningApp, startApp, until } from '../app.ts';

const MALL = 'https://www.musinsa.com';
const practice = await startPractice();
after(practice.close);

let home: string | undefined;
const start = async () => {
  const app = await startApp({ home, practice });
  home = app.home;
  return app;
};

const endedInOrder = () => JSON.parse(readFileSync(path.join(home!, 'last-exit.json'), 'utf8')).clean;

/** The program's own files, as opposed to the browser's. */
const ownFiles = () =>
  readdirSync(home!, { recursive: true, encoding: 'utf8' })
    .filter(name => !/^(browser|compiled)/.test(name))
    .map(name => [name, statSync(path.join(home!, name)).ctimeMs]);

const browserPid = (app: RunningApp) =>
  app.inside(async ({ app }) => {
    const { processInfo } = await app.connection.browser.send<{
      processInfo: { type: string; id: number }[];
    }>('SystemInfo.getProcessInfo');
    return processInfo.find(({ type }) => type === 'browser')!.id;
  });

const isAlive = (pid: number) => {
  try {
    return process.kill(pid, 0);
  } catch {
    return false;
  }
};

const setCookie = (app: RunningApp, name: string) =>
  app.inside(
    async ({ app }, name, url) => {
      const expires = Date.now() / 1000 + 86_400;
      await app.partition('persist:shop').setCookie({ name, value: '1', url, expires });
    },
    name,
    MALL,
  );

const cookies = (app: RunningApp) =>
  app.inside(
    async ({ app }, url) =>
      (await app.partition('persist:shop').cookies({ url })).map(({ name }) => name).sort(),
    MALL,
  );

test('a second start ends at once and touches nothing, and two quits at once are one', async () => {
  const app = await start();
  await app.api('setPrefs', { collapsed: ['src'] });
  await setCookie(app, 'quit');
  const before = ownFiles();
  await assert.rejects(startApp({ home, practice }), /the program has ended \(0\):\n$/);
  assert.deepEqual(ownFiles(), before);
  assert.equal(endedInOrder(), false, 'the first one still runs');

  assert.deepEqual(await Promise.all([app.quit(), app.quit()]), [0, 0]);
  assert.equal(endedInOrder(), true);
  assert.equal(app.output.join(''), '');
});

test('a program that is still putting its things away is followed by the next one', async () => {
  const first = await start();
  await first.inside(({ app }) => {
    const { flush } = app.partition('persist:shop');
    app.partition('persist:shop').flush = () => new Promise(done => setTimeout(done, 1500)).then(flush);
  });
  const ended = first.quit();
  await new Promise(done => setTimeout(done, 200));
  const next = await start();
  assert.equal(await ended, 0);
  assert.equal(await next.quit(), 0);
});

test('a killed program starts again with all that was written down', async () => {
  const first = await start();
  await setCookie(first, 'kill');
  await first.inside(({ app }) => app.partition('persist:shop').flush());
  await first.kill();
  assert.equal(endedInOrder(), false);

  const app = await start();
  assert.deepEqual(await cookies(app), ['kill', 'quit']);
  assert.deepEqual((await app.api('state'))!.prefs.collapsed, ['src']);

  // It ends in order also when the system asks it to.
  process.kill(app.pid, 'SIGTERM');
  assert.equal(await app.ended, 0);
  assert.equal(endedInOrder(), true);
});

test('a browser that dies is told of in one sentence and costs no file', async () => {
  const app = await start();
  const before = ownFiles();
  process.kill(await browserPid(app), 'SIGKILL');
  assert.equal(await app.ended, 1);
  assert.equal(
    app.output.join(''),
    '브라우저가 예기치 않게 종료되어 프로그램을 닫아요. 다시 시작해 주세요.\n',
  );
  assert.deepEqual(ownFiles(), before);
  assert.equal(endedInOrder(), false);
});

test('while it is developed the program ends with a script that lacks a name, however quietly it is asked for', async () => {
  const app = await start();
  const ask = () =>
    app.inside(({ views }) =>
      views
        .siteView()!
        .run('lostName()', { private: true })
        .catch(() => {}),
    );
  // The first page of the view may be on its way to the next one, and fail for that alone.
  await until('the end of the program', () =>
    ask().then(
      () => false,
      () => true,
    ),
  );
  assert.notEqual(await app.ended, 0);
  assert.match(app.output.join(''), /lostName is not defined/);
});

test('a browser that no longer answers keeps nobody from quitting', async () => {
  const app = await start();
  const pid = await browserPid(app);
  process.kill(pid, 'SIGSTOP');
  const ended = app.quit();
  await app.clock.advance(3000);
  assert.equal(await ended, 0);
  await until('the end of the browser', () => !isAlive(pid));
});
