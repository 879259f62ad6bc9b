// What is made of the sources, and kept until one of them changes.
import { createHash } from 'node:crypto';
import { mkdirSync, readdirSync, readFileSync, renameSync, statSync, writeFileSync } from 'node:fs';
import path from 'node:path';

/** Of this checkout alone: several may share their `node_modules`. */
export const CACHE = path.join(import.meta.dirname, '../../../.cache');
/** In a package it lies beside `start.js`. */
export const PROGRAM_FILE = 'program.mjs';
const STAMP = 'stamp';

/** @param {string} source */
const pathsIn = source =>
  statSync(source).isDirectory()
    ? readdirSync(source, { recursive: true, encoding: 'utf8' }).map(name => `${source}/${name}`)
    : [];

/**
 * Changes with any file that is edited, added, renamed or removed.
 * @param {string[]} sources
 */
export function stampOf(sources) {
  const paths = sources.flatMap(source => [source, ...pathsIn(source)]);
  const hash = createHash('sha256');
  for (const path of paths) hash.update(`${path} ${statSync(path).mtimeMs}\n`);
  return hash.digest('hex');
}

/** @param {string} folder */
export function stampIn(folder) {
  try {
    return readFileSync(path.join(folder, STAMP), 'utf8');
  } catch {
    return '';
  }
}

/**
 * In one step, since another start may be reading it.
 * @param {string} folder
 * @param {string} name
 * @param {string | Uint8Array} content
 */
export function keep(folder, name, content) {
  const draft = path.join(folder, `${name}.${process.pid}`);
  mkdirSync(folder, { recursive: true });
  writeFileSync(draft, content);
  renameSync(draft, path.join(folder, name));
}

/**
 * Once all the rest is there.
 * @param {string} folder
 * @param {string} stamp
 */
export const keepStamp = (folder, stamp) => keep(folder, STAMP, stamp);
