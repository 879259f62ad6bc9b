// What a developer tells the program from outside: hooks, which are environment variables, and switches of the command
// line. An installed program obeys none of them.
import { existsSync } from 'node:fs';

/** Packaging writes this file; nothing in the environment can take its place. */
export const packaged = existsSync(new URL('../../../packaged.json', import.meta.url));

if (packaged) {
  // So nobody finds one who forgets to ask here. Windows takes `jw_` for `JW_`.
  for (const name of Object.keys(process.env)) if (/^JW_/i.test(name)) delete process.env[name];
  process.argv = process.argv.filter((arg, at) => at < 2 || !arg.startsWith('--'));
}

/**
 * What the hook says; empty when it is not set.
 * @param {`JW_${string}`} name
 */
export const hook = name => (packaged ? '' : (process.env[name] ?? ''));

/** Which are set. What they say may be a secret. */
export const hooks = () => (packaged ? [] : Object.keys(process.env).filter(name => /^JW_./.test(name)));

/** @returns {string[]} */
export const switches = () => (packaged ? [] : process.argv.slice(2).filter(arg => arg.startsWith('--')));
