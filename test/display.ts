/** A screen for windows that are really minimised and covered, which a browser without one can't do. */
import { type ChildProcess, spawn } from 'node:child_process';
import { once } from 'node:events';
import type { Readable } from 'node:stream';

const started: ChildProcess[] = [];
process.on('exit', () => {
  for (const child of started) child.kill();
});

const start = async (command: string, args: string[], env = process.env) => {
  const child = spawn(command, args, { env, stdio: ['ignore', 'ignore', 'ignore', 'pipe'] });
  const isThere = await once(child, 'spawn').catch(() => null);
  if (!isThere) return null;
  started.push(child);
  return child;
};

/** A private screen with a window manager, else the one that this computer has; null without any. */
export const openDisplay = async (): Promise<string | null> => {
  if (process.platform !== 'linux') return 'system';
  const screen = await start('Xvfb', ['-displayfd', '3', '-screen', '0', '1600x1000x24', '-nolisten', 'tcp']);
  if (!screen) return process.env.DISPLAY ?? null;
  const [number] = await once(screen.stdio[3] as Readable, 'data');
  const display = `:${String(number).trim()}`;
  // Without a window manager nothing is ever minimised, though the browser says so.
  const manager = await start('openbox', [], { ...process.env, DISPLAY: display });
  return manager && display;
};
