/**
 * So many programs run on this computer at once, whoever starts them: more would only make each other late. A turn is
 * a name in the system's memory, free again when its process ends, however it ends.
 */
import { spawnSync } from 'node:child_process';
import { readFileSync } from 'node:fs';
import net from 'node:net';
import { availableParallelism } from 'node:os';

/** A quarter is left for the computer itself, and for tests without a program. */
export const AT_ONCE = Math.max(2, Math.floor(availableParallelism() * 0.75));
const LOOK_MS = 100;
/** A run that hangs must not keep all others waiting. */
const PATIENCE_MS = 90_000;

const nameOf = (turn: number) =>
  process.platform === 'win32' ? `\\\\.\\pipe\\pelvane-turn-${turn}` : `\0pelvane-turn-${turn}`;

const tryTurn = (turn: number) =>
  new Promise<net.Server | null>(done => {
    const server = net.createServer();
    server.once('error', () => done(null));
    server.listen(nameOf(turn), () => done(server.unref()));
  });

/** Those that this process may use, by their numbers; none where they can't be told apart, or nobody else waits. */
const PROCESSORS = (() => {
  if (process.platform !== 'linux' || !process.env.NODE_TEST_CONTEXT) return [];
  const ranges = /^Cpus_allowed_list:\s*(.+)$/m.exec(readFileSync('/proc/self/status', 'utf8'))?.[1] ?? '';
  return ranges.split(',').flatMap(range => {
    const [first, last = first] = range.split('-').map(Number) as [number, number?];
    return Array.from({ length: last! - first + 1 }, (_, more) => first + more);
  });
})();

/**
 * From now on all that this process starts keeps to one processor: a browser whose threads wake each other across
 * several takes up to twice their time.
 */
const stayOn = (turn: number) => {
  if (!PROCESSORS.length) return;
  const own = String(PROCESSORS[turn % PROCESSORS.length]);
  spawnSync('taskset', ['-a', '-c', '-p', own, String(process.pid)]);
};

let held: Promise<net.Server | null> | null = null;
let programs = 0;

const wait = async () => {
  const end = performance.now() + PATIENCE_MS;
  while (performance.now() < end) {
    for (let turn = 0; turn < AT_ONCE; turn++) {
      const server = await tryTurn(turn);
      if (server) {
        stayOn(turn);
        return server;
      }
    }
    await new Promise(done => setTimeout(done, LOOK_MS));
  }
  return null;
};

/** Waits for a turn; gives back the way to end it. Further programs of the same process share it. */
export const takeTurn = async () => {
  programs++;
  held ??= wait();
  const server = await held;
  let ended = false;
  return () => {
    if (ended) return;
    ended = true;
    if (--programs > 0) return;
    held = null;
    server?.close();
  };
};
