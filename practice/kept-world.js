// The file in which the practice world outlasts the program, in the folder where the program has its own memory of that
// world. In plain JavaScript: whether both still fit is asked before the browser starts.
import { createHash } from 'node:crypto';
import { readdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import path from 'node:path';
import { deserialize } from 'node:v8';

const SEAL_BYTES = 32;

/** @param {string} dataDir */
export const worldFile = dataDir => path.join(dataDir, 'practice-world');

/** @type {import('node:crypto').Hash | undefined} */
let standIns;

/**
 * Fits only what these very stand-ins have left, and only the whole of it: others may keep things in another form.
 * @param {Buffer} bytes
 */
function sealOf(bytes) {
  standIns ??= readdirSync(import.meta.dirname, { recursive: true, withFileTypes: true })
    // An open editor leaves others there.
    .filter(({ name }) => /\.(ts|js|css|html)$/.test(name))
    .reduce(
      (hash, { parentPath, name }) => hash.update(readFileSync(path.join(parentPath, name))),
      createHash('sha256'),
    );
  return standIns.copy().update(bytes).digest();
}

/**
 * What was left there; null when that is nothing, or nothing that can be used.
 * @param {string} dataDir
 * @returns {Record<string, object> | null}
 */
export function keptWorld(dataDir) {
  try {
    const kept = readFileSync(worldFile(dataDir));
    const bytes = kept.subarray(SEAL_BYTES);
    if (sealOf(bytes).equals(kept.subarray(0, SEAL_BYTES))) return deserialize(bytes);
  } catch (error) {
    if (/** @type {NodeJS.ErrnoException} */ (error).code === 'ENOENT') return null;
  }
  console.log('The practice world begins anew: its stand-ins have changed, or its file is damaged.');
  return null;
}

/**
 * @param {string} dataDir
 * @param {Buffer} bytes
 */
export function keepWorld(dataDir, bytes) {
  const file = worldFile(dataDir);
  writeFileSync(`${file}.new`, Buffer.concat([sealOf(bytes), bytes]), { mode: 0o600 });
  renameSync(`${file}.new`, file);
}
