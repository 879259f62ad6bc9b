/** The versions of the program on this computer: a folder each, and a file that names the one to start. */
import { readdirSync, readFileSync, rmSync } from 'node:fs';
import { basename, dirname, join } from 'node:path';
import { Worker } from 'node:worker_threads';
import { isOlder, VERSION } from '../health.ts';

export interface Installing {
  archive: string;
  version: string;
  sha512: string;
  signature: string;
  /** The public half of the maker's signing key. */
  key: string;
  installation: string;
}

/** Unpacks a downloaded version and makes it the one to start, or fails and leaves everything as it was. */
export const install = (work: Installing): Promise<void> =>
  new Promise((done, fail) => {
    const worker = new Worker(new URL('./install-worker.ts', import.meta.url), { workerData: work });
    worker.on('error', fail);
    worker.on('exit', code => (code ? fail(new Error(`installing ended with ${code}`)) : done()));
  });

/** The version that the next start brings. */
export const chosen = (installation: string) => readFileSync(join(installation, 'current'), 'utf8').trim();

/** Removes the versions before the running one, whose folder is `root`. */
export const removeOlder = (root: string) => {
  const installation = dirname(root);
  const isLeftOver = (name: string) => VERSION.test(name) && isOlder(name, basename(root));
  try {
    for (const name of readdirSync(installation).filter(isLeftOver)) {
      // Windows refuses this file while that version still runs for another user: then all of it stays.
      rmSync(join(installation, name, 'node.exe'), { force: true });
      rmSync(join(installation, name), { recursive: true });
    }
  } catch (error) {
    console.error('old versions:', error);
  }
};
