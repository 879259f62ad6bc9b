/** The maker's signature, without which no installed program accepts an update. */
import { createHash, createPrivateKey, createPublicKey, generateKeyPairSync, sign } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';
import type { UpdateAnswer } from '../app/contract/server.ts';

export interface SigningKey {
  /** The half that is shipped. */
  publicKey: string;
  sign(bytes: Buffer): string;
}

/** The key in this file, which is made when it isn't there yet. It must lie outside the repository. */
export const signingKey = (file: string): SigningKey => {
  if (!existsSync(file)) {
    const { privateKey } = generateKeyPairSync('ed25519');
    mkdirSync(dirname(file), { recursive: true, mode: 0o700 });
    writeFileSync(file, privateKey.export({ type: 'pkcs8', format: 'pem' }), { mode: 0o600 });
  }
  const key = createPrivateKey(readFileSync(file));
  return {
    publicKey: createPublicKey(key).export({ type: 'spki', format: 'pem' }).toString(),
    sign: bytes => sign(null, bytes, key).toString('base64'),
  };
};

/** What the update feed answers to announce this package. */
export const announce = (version: string, url: string, archive: Buffer, key: SigningKey): UpdateAnswer => ({
  version,
  url,
  size: archive.length,
  sha512: createHash('sha512').update(archive).digest('base64'),
  signature: key.sign(archive),
});
