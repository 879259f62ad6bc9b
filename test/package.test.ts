/*
 * Builds the program as users get it, starts it with a real browser and lets it update itself from
 * the practice server. `lay` writes a version, `start` runs whichever one is current, and
 * `openPage` reaches its page through the browser's debugging port. The folder, the key and the
 * pid file are shared by these helpers. The order is fixed: the new version has to be packed,
 * signed and announced before the first one is started.
 */
import assert from 'node:assert/strict';
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { existsSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { after, test } from 'node:test';
import { PATHS } from '../app/contract/server.ts';
import { layOut } from '../packaging/program.ts';
import { announce, signingKey } from '../packaging/signing.ts';
import { asIcon } from '../packaging/windows.ts';
import { zipFolder } from '../packaging/zip.ts';
import { DEMO, startPractice } from '../practice/world.ts';
import { findBrowser } from '../shell/browser.js';
import { until } from './app.ts';
import { takeTurn } from './turns.ts';

const folder = mkdtempSync(join(tmpdir(), 'pelvane-package-'));
const home = join(folder, 'home');
const world = await startPractice();
// `signal` is declared further down, which works because this callback runs only when the module
// has long been read. The program is killed before the server that it talks to is closed.
after(() => {
  signal('SIGKILL');
  return world.close();
});
// The last of the browser's processes may still be writing before.
process.on('exit', () => rmSync(folder, { recursive: true, force: true, maxRetries: 5 }));

/**
 * Writes a shell script that can be run at once and returns its path. It takes the place of a
 * program that others start by that path.
 */
const script = (name: string, line: string) => {
  writeFileSync(join(folder, name), `#!/bin/sh\n${line}\n`, { mode: 0o755 });
  return join(folder, name);
};

/**
 * One key for both sides: its public part is laid into the program, and the announcement of the
 * update is signed with it.
 */
const key = signingKey(join(folder, 'key/signing-key.pem'));
/** As users have it, but for this machine's runtime and a browser that can be watched. */
const lay = (name: string, version: string) =>
  layOut({
    folder: join(folder, name),
    version,
    updateKey: key.publicKey,
    startFile: '../start',
    config: {
      serverUrl: world.serverUrl,
      browser: script(
        'browser',
        `exec ${findBrowser(process.env.BROWSER_BIN)} --remote-debugging-port=0 "$@"`,
      ),
    },
  });

/** Time can't be moved from within a packaged program: a minute passes with each signal, and a fault that nobody catches. */
const MINUTE_BY_SIGNAL = `
  process.on('SIGUSR2', async () => {
    const clock = await import(new URL('./app/src/core/clock.ts', 'file://' + process.argv[1]));
    clock.advance(60_000);
    setTimeout(() => { throw new Error('nor this'); });
    Promise.reject(new Error('nobody catches this'));
  });`;

const pidFile = join(folder, 'pid');
/**
 * True if the process got the signal, false if it is gone or never wrote its pid. The signal 0 is
 * not delivered, it merely asks whether the process exists. The file is read at each call, so the
 * answer is about the process that was started last.
 */
const signal = (name: NodeJS.Signals | 0) => {
  try {
    return process.kill(Number(readFileSync(pidFile, 'utf8')), name);
  } catch {
    return false;
  }
};

const start = () => {
  // The shell notes its own pid and then becomes the program through `exec`, so the pid stays
  // right. `current` names the folder of the version, and so the same script starts the new one
  // after an update.
  const line = `echo $$ > ${pidFile}; cd ${folder}/Pelvane && exec ${process.execPath} "$(cat current)/start.js"`;
  // Without these two the program and its browser find no screen to open a window on.
  const { DISPLAY: _, WAYLAND_DISPLAY: __, ...env } = process.env;
  return spawn(script('start', line), {
    stdio: 'ignore',
    env: {
      ...env,
      XDG_CONFIG_HOME: home,
      NODE_OPTIONS: `--import=data:text/javascript,${encodeURIComponent(MINUTE_BY_SIGNAL)}`,
      // Nothing of the kind may reach a packaged program.
      JW_SERVER_URL: 'http://127.0.0.1:9',
      JW_DEV_USERDATA: '/nowhere',
    },
  });
};

const START_MS = 40_000;

/** Runs scripts in the program's page, by the debugging port of its browser. */
const openPage = async () => {
  // With port 0 the browser picks a free port itself and writes it to the first line of this file.
  const portFile = join(home, 'Pelvane/browser/DevToolsActivePort');
  const address = await until(
    'the page of the packaged program',
    async () => {
      // The file may be missing yet, or still name the port of a browser that has ended. Then the
      // list of pages is empty or can't be fetched, and `until` tries again.
      if (!existsSync(portFile)) return null;
      const [port] = readFileSync(portFile, 'utf8').split('\n');
      const targets: { url: string; webSocketDebuggerUrl: string }[] = await fetch(
        `http://127.0.0.1:${port}/json/list`,
      ).then(
        answer => answer.json(),
        () => [],
      );
      return targets.find(({ url }) => url.endsWith('/index.html'))?.webSocketDebuggerUrl;
    },
    START_MS,
  );
  const socket = new WebSocket(address);
  await once(socket, 'open');
  // Takes the next message as its answer and gives each request the same id, so a call must have
  // ended before the next one on this socket begins.
  const run = async (expression: string) => {
    const params = { expression, awaitPromise: true, returnByValue: true };
    socket.send(JSON.stringify({ id: 1, method: 'Runtime.evaluate', params }));
    const [{ data }] = await once(socket, 'message');
    return JSON.parse(data).result?.result.value;
  };
  // The page exists before its scripts have run; the name of the view shows that it can be used.
  await until('a view of the page', () => run('document.body?.dataset.view'));
  return run;
};

const LOGIN = `jw.login(${JSON.stringify(DEMO.email)}, ${JSON.stringify(DEMO.password)})`;

test("the taskbar's icon is the program's picture", () => {
  const asset = (name: string) => readFileSync(join(import.meta.dirname, '../app/assets', name));
  // Byte for byte: whoever changes the picture has to write the icon anew as well.
  assert.ok(asset('icon.ico').equals(asIcon(asset('icon.png'))), 'icon.ico: write what asIcon makes of it');
});

test('a packaged program updates itself and starts again as the new version', async t => {
  const first = await lay('Pelvane', '1.0.0');
  // Nothing that serves only development may be in the package, at whatever depth.
  assert.deepEqual(
    readdirSync(first, { recursive: true, encoding: 'utf8' }).filter(path =>
      /practice|probes|esbuild|test/.test(path),
    ),
    [],
  );
  await lay('new/Pelvane', '1.0.1');
  const archive = zipFolder(join(folder, 'new/Pelvane'));
  world.server.serve(`GET ${PATHS.update}`, { body: announce('1.0.1', 'Pelvane.zip', archive, key) });
  world.server.serve('GET /v1/Pelvane.zip', { body: archive });

  t.after(await takeTurn());
  const program = start();
  const old = await openPage();
  assert.equal(await old(`${LOGIN}.then(({ ok }) => ok)`), true);
  // Moves the clock by a minute and also causes two faults that nobody catches. That the update
  // bar appears afterwards shows that the program outlived them.
  signal('SIGUSR2');
  await until('the update bar', () => old(`!document.getElementById('updateBar').hidden`));
  assert.match(await old(`document.getElementById('updateText').textContent`), /v1\.0\.1/);
  // Not awaited, since the program ends because of it and may never answer. Waiting for the exit
  // begins in the same turn, so it can't be missed.
  old(`document.getElementById('updateNow').click()`);
  // An exit with code 0 and no signal: the program went by itself and did not crash.
  assert.deepEqual(await once(program, 'exit'), [0, null]);

  const fresh = await openPage();
  assert.equal(await fresh('jw.state().then(({ version }) => version)'), '1.0.1');
  await fresh(LOGIN);
  assert.deepEqual(
    readdirSync(join(folder, 'Pelvane')).sort(),
    ['1.0.1', 'current'],
    'the old version is gone',
  );
  // Closing the window ends the program, so there is no answer to wait for; the pid tells when it
  // is gone.
  fresh('window.close()');
  await until('the end of the new version', () => !signal(0));
});
