/** A developer's ways into the running program. Packaged builds don't have this folder. */
import type { Application } from '../../../shell/index.ts';
import type { MainWindow } from '../../../shell/types.ts';
import { sleep } from '../core/clock.ts';
import { hook, switches } from '../core/hooks.js';
import { testsItself } from '../core/modes.js';
import { publicState } from '../core/server-client.ts';
import { PROBES, type Probe } from './table.ts';
import { type Tools, toolsFor } from './tools.ts';

const LOGIN_LOOK_MS = 2000;

/** What the developer has said to it; null when he has not, or not in its form. */
const saidTo = (name: string, { value }: Probe) => {
  // A name without dashes is read with `hook`. With no pattern of the probe's own, anything but an
  // empty text will do.
  if (!name.startsWith('--')) {
    const said = hook(name as `JW_${string}`);
    return said && (value ?? /./).test(said) ? said : null;
  }
  // A bare switch counts as said: for `--x` the slice starts past the end and gives '', which the
  // default /^$/ accepts. `--x=5` needs a probe whose own pattern takes 5; `--x=` is refused
  // whatever the pattern.
  const said = switches().find(one => one === name || one.startsWith(`${name}=`));
  const text = said?.slice(name.length + 1) ?? '';
  return said && said !== `${name}=` && (value ?? /^$/).test(text) ? text : null;
};

const start = async ({ ms, login, thenQuit, run }: Probe, tools: Tools) => {
  // `there` wants a login that exists already and gives up at once; any other value waits without
  // limit.
  if (login === 'there' && !publicState().loggedIn) return;
  if (login && !publicState().loggedIn) tools.say('waits for a login');
  while (login && !publicState().loggedIn) await sleep(LOGIN_LOOK_MS);
  await sleep(ms);
  await run(tools).catch(tools.complain);
  if (thenQuit) tools.app.quit();
};

const logIn = async (window: MainWindow) => {
  const { logIn } = await import('./log-in.ts');
  await logIn(window).catch(error => console.error('JW_DEV_AUTOLOGIN:', error));
};

/** Starts what this start of the program asks for. */
export const arm = async (app: Application, window: MainWindow) => {
  const selftests = testsItself ? await import('./selftests/start.ts') : null;
  selftests?.rest(window);
  // Awaited before the loop, so that a probe marked `there` can find the login made.
  if (hook('JW_DEV_AUTOLOGIN') === '1') await logIn(window);
  for (const [name, probe] of Object.entries(PROBES)) {
    if (testsItself && !probe.always) continue;
    const value = saidTo(name, probe);
    const tag = name.replace(/^(JW_|--)/, '').toLowerCase();
    // Compared with null because '' is a valid value. Not awaited, so a probe that waits holds up
    // no other.
    if (value !== null) void start(probe, toolsFor(tag, value, app, window));
  }
  selftests?.start(app, window);
};
