// One program for each data folder.
import { createHash, createHmac, randomBytes } from 'node:crypto';
import { existsSync, linkSync, mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import net from 'node:net';
import path from 'node:path';

const LOOK_MS = 200;
const LOOKS = 100;
/** So long a program may be busy before it says that it is there. */
const ANSWER_MS = 3000;
/** Names to turn to, one after the other, where somebody else holds one. */
const PLACES = 8;

/** @typedef {'running' | 'leaving'} Word */

/**
 * Only this user can read it, so nobody else knows the names beforehand or can say that he is the program.
 * @param {string} dataDir
 */
function keyOf(dataDir) {
  const file = path.join(dataDir, 'lock-key');
  try {
    if (!existsSync(file)) {
      mkdirSync(dataDir, { recursive: true });
      // Of two first starts at once both get the same one, and never half of it.
      const fresh = `${file}.${process.pid}`;
      writeFileSync(fresh, randomBytes(32).toString('hex'), { mode: 0o600 });
      try {
        linkSync(fresh, file);
      } catch {}
      rmSync(fresh);
    }
    return readFileSync(file, 'utf8');
  } catch {
    return '';
  }
}

/**
 * @param {string} dataDir
 * @param {string} key
 */
export function placesOf(dataDir, key) {
  const start = process.platform === 'win32' ? '\\\\.\\pipe\\' : '\0';
  return Array.from({ length: PLACES }, (_, at) => {
    const digest = createHash('sha256')
      .update(`${path.resolve(dataDir)}\n${key}\n${at}`)
      .digest('hex');
    return `${start}pelvane-${digest.slice(0, 24)}`;
  });
}

/**
 * @param {string} key
 * @param {string} question
 * @param {Word} word
 */
const proofOf = (key, question, word) =>
  createHmac('sha256', key)
    .update(question + word)
    .digest('hex');

/**
 * The lock is a name in the system's memory, not a file, and goes with its process whatever ends it.
 * @param {string} place
 * @param {string} key
 * @returns {Promise<(() => void) | null>} how to say that the program is leaving; null when the name is taken
 */
function take(place, key) {
  /** @type {Word} */
  let word = 'running';
  return new Promise(done => {
    const server = net.createServer(socket => {
      socket.setTimeout(ANSWER_MS, () => socket.destroy());
      socket.on('error', () => {});
      socket.once('data', question => socket.end(proofOf(key, String(question), word)));
    });
    server.unref();
    server.once('error', () => done(null));
    server.listen(place, () =>
      done(() => {
        word = 'leaving';
      }),
    );
  });
}

/**
 * Who holds the name: a program of this data folder, by its own word, or somebody else.
 * @param {string} place
 * @param {string} key
 * @returns {Promise<Word | 'nobody' | 'silent' | 'stranger'>}
 */
function ask(place, key) {
  const question = randomBytes(16).toString('hex');
  const proofs = { running: proofOf(key, question, 'running'), leaving: proofOf(key, question, 'leaving') };
  return new Promise(done => {
    let heard = '';
    const socket = net.connect(place, () => socket.write(question));
    socket.setTimeout(ANSWER_MS, () => {
      done('silent');
      socket.destroy();
    });
    socket.on('data', text => {
      heard += text;
      if (heard.length > proofs.running.length) socket.destroy();
    });
    socket.on('error', error => {
      const { code = '' } = /** @type {NodeJS.ErrnoException} */ (error);
      // Windows lets nobody call a program that was started as administrator.
      if (code === 'EPERM') return done('silent');
      done(['ENOENT', 'ECONNREFUSED', 'ECONNRESET', 'EPIPE'].includes(code) ? 'nobody' : 'stranger');
    });
    socket.on('close', () => {
      if (heard === proofs.running) done('running');
      else done(heard === proofs.leaving ? 'leaving' : 'stranger');
    });
  });
}

/**
 * Answers how to say that the program is leaving, or null when another one runs. A user who closes the program and opens
 * it again at once gets it, as soon as the old one has put everything away.
 * @param {string} dataDir
 * @param {() => boolean} isInUse  whether a browser works with the folder: then a name whose holder is silent is ours
 */
export async function lock(dataDir, isInUse) {
  const key = keyOf(dataDir);
  const places = placesOf(dataDir, key);
  // There while a program may run under another name than the first: only then all have to be asked.
  const detour = path.join(dataDir, 'lock-detour');
  const first = existsSync(detour) ? null : await take(/** @type {string} */ (places[0]), key);
  if (first) return first;
  for (let look = 0; look < LOOKS; look++) {
    const holders = await Promise.all(places.map(place => ask(place, key)));
    if (holders.includes('running') || (holders.includes('silent') && isInUse())) return null;
    const free = holders.includes('leaving') ? -1 : holders.indexOf('nobody');
    if (free > 0) writeFileSync(detour, '');
    const leave = free < 0 ? null : await take(/** @type {string} */ (places[free]), key);
    if (leave && free === 0) rmSync(detour, { force: true });
    if (leave) return leave;
    await new Promise(done => setTimeout(done, LOOK_MS));
  }
  return null;
}

/**
 * For whoever holds the lock: all that lies in the folder goes, but the lock's own files. Another start may be asking by
 * them.
 * @param {string} dataDir
 */
export function clearAround(dataDir) {
  for (const name of readdirSync(dataDir).filter(name => !name.startsWith('lock-'))) {
    try {
      rmSync(path.join(dataDir, name), { recursive: true, force: true, maxRetries: 3 });
    } catch (error) {
      console.error(`${name} could not be deleted: ${error}`);
    }
  }
}
