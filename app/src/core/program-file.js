// The modules with which every start begins, gathered into one script: to find and read hundreds of files takes longer
// than all that they do then.
import { registerHooks } from 'node:module';
import path from 'node:path';
import { pathToFileURL } from 'node:url';
import { packaged } from './hooks.js';
import { CACHE, keep, keepStamp, PROGRAM_FILE, stampIn, stampOf } from './kept-files.js';

const SOURCES = ['app/src', 'app/contract', 'app/operator.json', 'shell'];
const HELD = Symbol.for('pelvane.modules');

/** @param {string} root */
async function gathered(root) {
  const folder = path.join(CACHE, 'program');
  const stamp = stampOf(SOURCES.map(source => path.join(root, source)));
  if (stampIn(folder) !== stamp) {
    const { gatherProgram } = await import('./gather-program.ts');
    for (const { name, text } of gatherProgram({ folder })) keep(folder, name, text);
    keepStamp(folder, stamp);
  }
  return path.join(folder, PROGRAM_FILE);
}

/**
 * From now on whoever imports one of these modules gets the one in the script, not a second one with a memory of its own.
 * @param {string} root
 */
export async function readProgram(root) {
  const script = packaged ? path.join(root, PROGRAM_FILE) : await gathered(root);
  /** @type {{ modules: Record<string, object> }} */
  const { modules } = await import(pathToFileURL(script).href);
  const held = new Map(
    Object.entries(modules).map(([file, module]) => [pathToFileURL(path.join(root, file)).href, module]),
  );
  Object.assign(globalThis, { [HELD]: held });
  registerHooks({
    load(url, context, next) {
      const module = held.get(url);
      if (!module) return next(url, context);
      const source = `export const { ${Object.keys(module)} } = globalThis[Symbol.for('${HELD.description}')].get(${JSON.stringify(url)});`;
      return { format: 'module', source, shortCircuit: true };
    },
  });
}
