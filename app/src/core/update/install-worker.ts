/** On a thread of its own: proves a downloaded package and unpacks its program beside the running one. */
import { createHash, verify } from 'node:crypto';
import { mkdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { dirname, join, sep } from 'node:path';
import { workerData } from 'node:worker_threads';
import { unzip } from '../zip.ts';
import type { Installing } from './versions.ts';

const { archive, version, sha512, signature, key, installation } = workerData as Installing;

/** Whatever is interrupted, the disk holds the whole file before the next step. */
const write = (path: string, content: string | Buffer) => {
  mkdirSync(dirname(path), { recursive: true });
  writeFileSync(path, content, { flush: true });
};

const provePackage = () => {
  const bytes = readFileSync(archive);
  rmSync(archive);
  if (createHash('sha512').update(bytes).digest('base64') !== sha512) {
    throw new Error(`package of ${version}: not the announced file`);
  }
  if (!verify(null, bytes, key, Buffer.from(signature, 'base64'))) {
    throw new Error(`package of ${version}: not signed by the maker`);
  }
  return bytes;
};

const folder = join(installation, version);
const unpack = (bytes: Buffer) => {
  rmSync(folder, { recursive: true, force: true });
  let files = 0;
  for (const [name, extract] of unzip(bytes)) {
    // The version's folder is in the package: an old one that is announced as new has none of that name.
    const [, top, ...inside] = name.split('/');
    if (top !== version || !inside.at(-1)) continue;
    const path = join(folder, ...inside);
    if (!path.startsWith(folder + sep)) throw new Error(`package of ${version}: ${name} leads out of it`);
    write(path, extract());
    files++;
  }
  if (!files) throw new Error(`package of ${version}: holds another version`);
};

const bytes = provePackage();
try {
  unpack(bytes);
} catch (error) {
  rmSync(folder, { recursive: true, force: true });
  throw error;
}
const current = join(installation, 'current');
write(`${current}.new`, version);
renameSync(`${current}.new`, current);
