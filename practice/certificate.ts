/**
 * A throw-away certificate for the practice world. Its key is made on this machine and trusted only by whoever is
 * told its digest or handed the certificate itself.
 */
import { createHash, createPublicKey, generateKeyPairSync, randomBytes, sign } from 'node:crypto';
import { mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import path from 'node:path';

export interface Certificate {
  /** PEM. */
  key: string;
  /** PEM. */
  certificate: string;
  /** SHA-256 of the public key, in base64: what the browser is told to accept. */
  spki: string;
}

const der = (tag: number, ...parts: Buffer[]) => {
  const body = Buffer.concat(parts);
  const size = body.length;
  const length = size < 0x80 ? [size] : size < 0x100 ? [0x81, size] : [0x82, size >> 8, size & 0xff];
  return Buffer.concat([Buffer.from([tag, ...length]), body]);
};
const sequence = (...parts: Buffer[]) => der(0x30, ...parts);
const objectId = (hex: string) => der(0x06, Buffer.from(hex, 'hex'));
const text = (tag: number, value: string) => der(tag, Buffer.from(value));
const bits = (value: Buffer) => der(0x03, Buffer.from([0]), value);

const ECDSA_SHA256 = sequence(objectId('2a8648ce3d040302'));
const NAME = sequence(der(0x31, sequence(objectId('550403'), text(0x0c, 'Pelvane practice world'))));
const ALWAYS = sequence(text(0x17, '000101000000Z'), text(0x17, '491231235959Z'));

const pem = (label: string, data: Buffer) =>
  `-----BEGIN ${label}-----\n${data.toString('base64').replace(/.{1,64}/g, '$&\n')}-----END ${label}-----\n`;

export const newCertificate = (): Certificate => {
  const { privateKey } = generateKeyPairSync('ec', { namedCurve: 'P-256' });
  const publicKey = createPublicKey(privateKey).export({ type: 'spki', format: 'der' });
  const serial = der(0x02, Buffer.from([1]), randomBytes(8));
  const content = sequence(serial, ECDSA_SHA256, NAME, ALWAYS, NAME, publicKey);
  const signature = sign('sha256', content, privateKey);
  return {
    key: privateKey.export({ type: 'pkcs8', format: 'pem' }).toString(),
    certificate: pem('CERTIFICATE', sequence(content, ECDSA_SHA256, bits(signature))),
    spki: createHash('sha256').update(publicKey).digest('base64'),
  };
};

const CERTIFICATE_FILE = 'practice-certificate.json';

/** The folder's own certificate, made at the first call. A start in a hurry may read the file itself. */
export const certificateIn = (folder: string): Certificate => {
  const file = path.join(folder, CERTIFICATE_FILE);
  try {
    return JSON.parse(readFileSync(file, 'utf8'));
  } catch {
    const made = newCertificate();
    mkdirSync(folder, { recursive: true });
    writeFileSync(`${file}.new`, JSON.stringify(made), { mode: 0o600 });
    renameSync(`${file}.new`, file);
    return made;
  }
};
