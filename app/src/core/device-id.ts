/** By this name the maker's server knows this installation: an account works on one at a time. */
import { randomBytes } from 'node:crypto';
import { read, writeOrFail } from './user-files.ts';

const FILE = 'device.json';
const SOUND = /^[A-Za-z0-9_-]{16,64}$/;

export const deviceId = (): string => {
  const { id } = read<{ id?: unknown }>(FILE, {});
  if (typeof id === 'string' && SOUND.test(id)) return id;
  const fresh = randomBytes(24).toString('base64url');
  writeOrFail(FILE, { id: fresh });
  return fresh;
};
