/**
 * The program's own files in the user-data folder: where each lies, and how it is read and written so that nothing
 * is lost. What is written replaces the old file whole; what can't be read is kept under another name first.
 */
import { createHash } from 'node:crypto';
import {
  closeSync,
  fsyncSync,
  lstatSync,
  mkdirSync,
  openSync,
  readFileSync,
  renameSync,
  rmSync,
  writeFileSync,
} from 'node:fs';
import { isAbsolute, join, relative } from 'node:path';
import type { Secrets } from '../../../shell/types.ts';
import { isRecord } from '../../contract/page/convert.ts';
import { today } from './clock.ts';

/** These belong to the account that is signed in; everything else is shared by all accounts of this computer. */
const USER_FILES = [
  'auto-job.json',
  'auto-memo.json',
  'scan-job.json',
  'scan-memo.json',
  'scan-found.json',
  'telegram.json',
  'telegram.bin',
  'typed-purchases.json',
  'erp-orders-offered.json',
  'erp-orders-awaited.json',
  'erp-orders-listed.json',
  'erp-orders-own-priced.json',
  'kstore-personal.json',
  'kstore-partner.json',
  'poizon-orders.json',
  'poizon-orders-partner.json',
];
const SIGNED_OUT = 'signed-out';
const MOVED_MARK = join('users', 'moved');

let dataDir = '';
let secrets: Secrets;
let userKey = '';
/** Files whose content couldn't be read. */
const unread = new Set<string>();

export const initFiles = (given: { dataDir: string; secrets: Secrets }) => {
  ({ dataDir, secrets } = given);
  userKey = '';
  unread.clear();
};

/** Secrets can be kept on this computer. */
export const canSeal = () => secrets.available;

/** Where it lies now. Given back later, the place still means the same account's file. */
export const file = (name: string): string => {
  if (isAbsolute(name)) return name;
  if (!USER_FILES.includes(name)) return join(dataDir, name);
  const folder = join(dataDir, 'users', userKey || SIGNED_OUT);
  try {
    mkdirSync(folder, { recursive: true });
  } catch (error) {
    complain(folder, 'made', error);
  }
  return join(folder, name);
};

// ---- reading and writing --------------------------------------------------------------------------------

/** Error texts of the system hold paths, those of the JSON reader pieces of the file: neither belongs in a log. */
export const complain = (path: string, what: string, error: unknown) => {
  const { code, name } = error as NodeJS.ErrnoException;
  console.error(`${relative(dataDir, path)} could not be ${what} (${code ?? name})`);
};

const isMissing = (error: unknown) => (error as NodeJS.ErrnoException).code === 'ENOENT';
const exists = (path: string) => lstatSync(path, { throwIfNoEntry: false }) !== undefined;

const readWith = <T>(path: string, understand: (bytes: Buffer) => T): T | null => {
  try {
    const value = understand(readFileSync(path));
    unread.delete(path);
    return value;
  } catch (error) {
    if (isMissing(error)) unread.delete(path);
    else if (!unread.has(path)) {
      unread.add(path);
      complain(path, 'read', error);
    }
    return null;
  }
};

const setAside = (path: string) => {
  const kept = `${path}.unreadable-${today().toISOString().replaceAll(/\D/g, '')}`;
  if (exists(path)) {
    renameSync(path, kept);
    console.error(`${relative(dataDir, path)}: its old content is kept as ${relative(dataDir, kept)}`);
  }
  unread.delete(path);
};

/** Before somebody writes a new file to that place by himself. */
export const keepUnread = (path: string) => {
  if (unread.has(path)) setAside(path);
};

/** Replaces the file whole, or fails and leaves the old one. */
const replace = (name: string, content: string | Buffer) => {
  const path = file(name);
  keepUnread(path);
  const fresh = `${path}.new`;
  try {
    writeFileSync(fresh, content, { flush: true });
    renameSync(fresh, path);
  } catch (error) {
    // Where only the renaming is refused, writing in place still works; on a full disk it would ruin the old file.
    if (['ENOSPC', 'EDQUOT'].includes((error as NodeJS.ErrnoException).code ?? '')) throw error;
    writeFileSync(path, content, { flush: true });
  }
};

const parse = (bytes: Buffer): unknown => JSON.parse(bytes.toString().replace(/^\uFEFF/, ''));

/** The record or list that stands at that place, whoever is signed in by now; else the fallback. */
export const readAt = <T extends object>(path: string, fallback: T): T => {
  const value = readWith(path, parse);
  return typeof value === 'object' && value !== null ? (value as T) : fallback;
};

/** For records that must never be taken for empty: undefined only where there is no file, and a failure for a bad one. */
export const readOrFail = (name: string): unknown => {
  try {
    return parse(readFileSync(file(name)));
  } catch (error) {
    if (isMissing(error)) return undefined;
    throw error;
  }
};

/** The record or list that the file holds, else the fallback. */
export const read = <T extends object>(name: string, fallback: T): T => readAt(file(name), fallback);

/** Every key with a mark before it, so that those of digits alone keep their place among the others. */
const marked = (text: string) =>
  text.replace(/"((?:[^"\\]|\\.)*)"(\s*:)?/g, (all, key, colon) => (colon ? `"=${key}"${colon}` : all));

const mapOf = (value: unknown): unknown =>
  isRecord(value)
    ? new Map(Object.entries(value).map(([key, inner]) => [key.slice(1), mapOf(inner)]))
    : value;

/** The record that the file holds, with its keys in the order of the file; inner records are such maps too. */
export const readMap = <T>(name: string): Map<string, T> => {
  const value = readWith(file(name), bytes => mapOf(parse(Buffer.from(marked(bytes.toString())))));
  return value instanceof Map ? value : new Map();
};

const textOf = (value: unknown): string => {
  if (!(value instanceof Map)) return JSON.stringify(value);
  return `{${[...value].map(([key, inner]) => `${JSON.stringify(key)}:${textOf(inner)}`).join()}}`;
};

export const writeMap = (name: string, map: Map<string, unknown>) => {
  try {
    replace(name, textOf(map));
  } catch (error) {
    complain(file(name), 'written', error);
  }
};

/** The new file may bear its name only seconds later, unless it is flushed under that name, too. */
const flush = (path: string) => {
  try {
    const kept = openSync(path, 'r+');
    fsyncSync(kept);
    closeSync(kept);
  } catch {
    // It is there all the same, if perhaps not after a power cut.
  }
};

/** As `write`, for callers that must know when it fails, and whose next step can't be taken back. */
export const writeOrFail = (name: string, value: unknown) => {
  replace(name, JSON.stringify(value));
  flush(file(name));
};

export const write = (name: string, value: unknown) => {
  try {
    replace(name, JSON.stringify(value));
  } catch (error) {
    complain(file(name), 'written', error);
  }
};

/** True when it is gone. */
export const remove = (name: string): boolean => {
  try {
    rmSync(file(name), { force: true });
    return true;
  } catch (error) {
    complain(file(name), 'removed', error);
    return false;
  }
};

// ---- encrypted files ------------------------------------------------------------------------------------

/** What `understand` makes of a text that only this user of this computer can read; none without a readable file. */
export const readSealed = <T>(name: string, understand: (text: string) => T): T | null => {
  if (!secrets.available) return null;
  return readWith(file(name), bytes => {
    const text = secrets.decrypt(bytes);
    if (text === null) throw new Error('not encrypted for this user');
    return understand(text);
  });
};

export const writeSealed = (name: string, text: string): boolean => {
  const bytes = secrets.available ? secrets.encrypt(text) : null;
  if (!bytes) return false;
  try {
    replace(name, bytes);
    return true;
  } catch (error) {
    complain(file(name), 'written', error);
    return false;
  }
};

// ---- the account's own folder ---------------------------------------------------------------------------

const keyOf = (email: unknown): string => {
  const account = typeof email === 'string' ? email.trim().toLowerCase() : '';
  return account && createHash('sha256').update(`qv-acct:${account}`).digest('hex').slice(0, 16);
};

/** Whose files are in use: what was begun for one account must not end with the next. */
export const owner = () => userKey;

/** Turns to the folder of this account, or with an empty text to that of nobody; true when it is another one. */
export const setUser = (email: unknown): boolean => {
  const key = keyOf(email);
  if (key === userKey) return false;
  userKey = key;
  if (key) takeOverRootFiles();
  return true;
};

/** Nothing stays of an account that its user has deleted. */
export const removeUser = (email: string) => {
  const key = keyOf(email);
  if (!key) return;
  const folder = join(dataDir, 'users', key);
  try {
    rmSync(folder, { recursive: true, force: true, maxRetries: 5 });
  } catch (error) {
    complain(folder, 'removed', error);
  }
};

/** Before accounts had folders, their files lay in the root: the first account to sign in gets them, once. */
const takeOverRootFiles = () => {
  const mark = join(dataDir, MOVED_MARK);
  try {
    if (exists(mark)) return;
  } catch {
    return;
  }
  for (const name of USER_FILES) {
    const old = join(dataDir, name);
    const own = file(name);
    try {
      if (exists(old) && !exists(own)) renameSync(old, own);
      else rmSync(old, { force: true });
    } catch (error) {
      complain(old, 'moved to its account', error);
    }
  }
  try {
    writeFileSync(mark, today().toISOString());
  } catch (error) {
    complain(mark, 'written', error);
  }
};
