/** A screen for windows that are really minimised and covered, which a browser without one can't do. */
import { type ChildProcess, type StdioOptions, spawn } from 'node:child_process';
import { once } from 'node:events';
import type { Readable } from 'node:stream';
import { text } from 'node:stream/consumers';

const started: ChildProcess[] = [];
process.on('exit', () => {
  for (const child of started) child.kill();
});

const start = async (command: string, args: string[], stdio: StdioOptions, env = process.env) => {
  const child = spawn(command, args, { env, stdio });
  const isThere = await once(child, 'spawn').catch(() => null);
  if (!isThere) return null;
  // The test may end without them, and takes them along.
  child.unref();
  started.push(child);
  return child;
};

/** A private screen with a window manager, else the one that this computer has; null without any. */
export const openDisplay = async (): Promise<string | null> => {
  if (process.platform !== 'linux') return 'system';
  const size = ['-screen', '0', '1600x1000x24', '-nolisten', 'tcp'];
  const screen = await start('Xvfb', ['-displayfd', '3', ...size], ['ignore', 'ignore', 'ignore', 'pipe']);
  if (!screen) return process.env.DISPLAY ?? null;
  // Read to its end: the screen gives up when it can't write the line break behind its number.
  const number = await text(screen.stdio[3] as Readable);
  const display = `:${number.trim()}`;
  // Without a window manager nothing is ever minimised, though the browser says so.
  const manager = await start('openbox', [], 'ignore', { ...process.env, DISPLAY: display });
  return manager && display;
};
