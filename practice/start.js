// Opens the practice world's port in a moment; the world itself is read while the browser starts.
import { readFileSync } from 'node:fs';
import net from 'node:net';
import path from 'node:path';
import { keptWorld } from './kept-world.js';

/**
 * @typedef {object} PracticeEnd
 * @property {string} serverUrl
 * @property {string} identityUrl
 * @property {number} port
 * @property {number} chromePort
 * @property {string} spki
 * @property {string} certificate
 *
 * @typedef {{ resolve: string, flags: string[] }} Way  what a browser must be started with to get there
 * @typedef {object} Practice
 * @property {(dataDir: string) => boolean} [fits]  whether the world that was left there can be entered again
 * @property {(dataDir?: string) => Promise<PracticeEnd & { chrome: Way }>} enter  without a folder nothing of it lasts
 */

/**
 * A test that has a world of its own names it in the environment.
 * @param {string} root
 * @returns {Promise<Way & Practice>}
 */
export async function openPractice(root) {
  const { browserFlags } = await import('./flags.js');
  if (process.env.JW_PRACTICE) {
    const world = JSON.parse(process.env.JW_PRACTICE);
    return { ...browserFlags(world), enter: () => live(world) };
  }
  const folder = path.join(root, 'node_modules/.cache/pelvane');
  const certificate = await ownCertificate(folder);
  const tls = net.createServer();
  /** @type {net.Socket[]} */
  const early = [];
  tls.on('connection', socket => early.push(socket));
  await new Promise(done => tls.listen(0, '127.0.0.1', () => done(undefined)));
  const { port } = /** @type {net.AddressInfo} */ (tls.address());
  return {
    ...browserFlags({ port, spki: certificate.spki }),
    fits: dataDir => keptWorld(dataDir) !== null,
    enter: async dataDir => {
      const { openForPeople } = await import('./for-people.ts');
      return live(await openForPeople({ tls, early, certificate }, dataDir));
    },
  };
}

/**
 * From here on the program's own requests stay in the practice world too.
 * @param {PracticeEnd} world
 */
async function live(world) {
  const { enterPractice } = await import('./network.ts');
  const { browserFlags } = await import('./flags.js');
  enterPractice(world);
  return { ...world, chrome: browserFlags({ port: world.chromePort, spki: world.spki }) };
}

/** @param {string} folder */
async function ownCertificate(folder) {
  try {
    return JSON.parse(readFileSync(path.join(folder, 'practice-certificate.json'), 'utf8'));
  } catch {
    return (await import('./certificate.ts')).certificateIn(folder);
  }
}
