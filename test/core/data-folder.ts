import { mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { after } from 'node:test';
import * as store from '../../app/src/core/store.ts';

/** A user-data folder of its own for this test file, with an encryption that can be switched off. */
export const dir = mkdtempSync(join(tmpdir(), 'pelvane-'));
// A browser that was ended may still be writing there.
after(() => rmSync(dir, { recursive: true, maxRetries: 5 }));

const MARK = 'sealed ';
export const secrets = {
  available: true,
  encrypt: (text: string) => Buffer.from(MARK + Buffer.from(text).toString('base64')),
  decrypt: (bytes: Buffer) => {
    const text = bytes.toString();
    return text.startsWith(MARK) ? Buffer.from(text.slice(MARK.length), 'base64').toString() : null;
  },
};
store.init({ dataDir: dir, secrets });

export const put = (name: string, content: string) => writeFileSync(join(dir, name), content);
export const content = (name: string) => readFileSync(join(dir, name), 'utf8');
export const names = (part = '') => readdirSync(dir).filter(name => name.includes(part));
