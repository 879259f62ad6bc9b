import { execFileSync } from 'node:child_process';
import { createCipheriv, createDecipheriv, randomBytes } from 'node:crypto';
import { mkdirSync, readFileSync, renameSync, statSync, writeFileSync } from 'node:fs';
import path from 'node:path';
import { answerOf, powershell } from './powershell.ts';
import type { Secrets } from './types.ts';

const CIPHER = 'aes-256-gcm';
const KEY_BYTES = 32;
/** What we write: this form's number, the nonce, the seal, and the encrypted text. */
const FORM = Buffer.from([1]);
const NONCE_BYTES = 12;
const SEAL_BYTES = 16;
const TEXT_AT = FORM.length + NONCE_BYTES + SEAL_BYTES;

/** Encryption with a random key that only this user of this computer can get at. */
export const openSecrets = (dataDir: string): Secrets => {
  const file = path.join(dataDir, 'user.key');
  return new UserSecrets(process.platform === 'win32' ? windowsKey(file) : keyInFile(file));
};

export class UserSecrets implements Secrets {
  /** Null when there is none; a function while it has not been needed. */
  #key: Buffer | null | (() => Buffer | null);

  constructor(key: Buffer | null | (() => Buffer | null)) {
    this.#key = key;
  }

  get available() {
    return this.#key !== null;
  }

  #useKey(): Buffer | null {
    if (typeof this.#key === 'function') this.#key = this.#key();
    return this.#key;
  }

  encrypt(text: string): Buffer | null {
    const key = this.#useKey();
    if (!key) return null;
    const nonce = randomBytes(NONCE_BYTES);
    const cipher = createCipheriv(CIPHER, key, nonce).setAAD(FORM);
    const encrypted = Buffer.concat([cipher.update(text, 'utf8'), cipher.final()]);
    return Buffer.concat([FORM, nonce, cipher.getAuthTag(), encrypted]);
  }

  decrypt(bytes: Buffer): string | null {
    if (bytes.length < TEXT_AT || bytes[0] !== FORM[0]) return null;
    const key = this.#useKey();
    if (!key) return null;
    const nonce = bytes.subarray(FORM.length, FORM.length + NONCE_BYTES);
    const seal = bytes.subarray(FORM.length + NONCE_BYTES, TEXT_AT);
    try {
      const decipher = createDecipheriv(CIPHER, key, nonce, { authTagLength: SEAL_BYTES });
      decipher.setAAD(FORM).setAuthTag(seal);
      return decipher.update(bytes.subarray(TEXT_AT), undefined, 'utf8') + decipher.final('utf8');
    } catch {
      return null;
    }
  }
}

/** None when the reason lies in the system: secrets are then not kept at all. */
const orNone = (take: () => Buffer): Buffer | null => {
  try {
    return take();
  } catch (error) {
    console.error('the key of this user:', (error as Error).message);
    return null;
  }
};

const write = (file: string, content: Buffer) => {
  mkdirSync(path.dirname(file), { recursive: true });
  writeFileSync(file, content, { mode: 0o600, flush: true });
  return content;
};

/** The key itself, in a file that only its owner can read. One that others can read is not used. */
const keyInFile = (file: string) =>
  orNone(() => {
    const found = statSync(file, { throwIfNoEntry: false });
    const key = found ? readFileSync(file) : write(file, randomBytes(KEY_BYTES));
    const { mode, uid } = found ?? statSync(file);
    if (mode & 0o077 || uid !== process.getuid?.()) throw new Error(`others can read ${file}`);
    return key.length === KEY_BYTES ? key : write(file, randomBytes(KEY_BYTES));
  });

// ---- Windows --------------------------------------------------------------------------------------------

const protection = (verb: 'Protect' | 'Unprotect', bytes: Buffer) =>
  powershell(
    `Add-Type -AssemblyName System.Security
    $bytes = [Convert]::FromBase64String($env:SHELL_BYTES)
    [Convert]::ToBase64String([Security.Cryptography.ProtectedData]::${verb}($bytes, $null, 'CurrentUser'))`,
    { SHELL_BYTES: bytes.toString('base64') },
  );

const bytesOf = (answer: string) => {
  const bytes = Buffer.from(answer, 'base64');
  if (!bytes.length) throw new Error('Windows gave no answer');
  return bytes;
};

const protectedBy = (verb: 'Protect' | 'Unprotect', bytes: Buffer) => {
  const { file, args, options } = protection(verb, bytes);
  return bytesOf(execFileSync(file, args, { ...options, encoding: 'utf8', timeout: 20_000, stdio: 'pipe' }));
};

/**
 * The file holds the key as Windows protects it for its user. To ask Windows takes half a second: a key that is
 * there already is asked for at once, while the program starts. Only who needs it still earlier has to wait.
 */
export const windowsKey = (file: string) => {
  let sealed: Buffer | null = null;
  let early: Buffer | null = null;
  if (statSync(file, { throwIfNoEntry: false })) {
    sealed = readFileSync(file);
    answerOf(protection('Unprotect', sealed)).then(
      answer => {
        if (answer) early = Buffer.from(answer, 'base64');
      },
      () => {},
    );
  }

  const unsealed = () => {
    try {
      return sealed && protectedBy('Unprotect', sealed);
    } catch (error) {
      // Windows forgets its users' keys when somebody else sets their password: what they closed is lost. But it has to
      // say so itself. A PowerShell that hung, or never began, knows nothing of the key.
      if (typeof (error as { status?: unknown }).status !== 'number') throw error;
      return null;
    }
  };

  return () =>
    orNone(() => {
      const known = early ?? unsealed();
      if (known) return known;
      const key = randomBytes(KEY_BYTES);
      const fresh = protectedBy('Protect', key);
      if (sealed) renameSync(file, `${file}.lost`);
      write(file, fresh);
      return key;
    });
};
