/** The server's health, and the feed of new versions of the program. */
import { createHash, generateKeyPairSync, sign } from 'node:crypto';
import { type HealthAnswer, PATHS, SERVER_URL, type UpdateAnswer } from '../../app/contract/server.ts';
import type { Area, Office } from './call.ts';

const FILE = '/v1/update/file/';

export const healthOffice = (office: Office) => {
  const { privateKey, publicKey } = generateKeyPairSync('ed25519');
  let newest = { version: '1.0.0', file: Buffer.from('PelvaneJW 1.0.0') };

  const calls: Area = {
    open: {
      [PATHS.health]: (): HealthAnswer => ({
        ok: true,
        version: newest.version,
        terms_version: office.termsVersion,
        min_version: office.minVersion,
      }),
      [PATHS.update]: (): UpdateAnswer => ({
        version: newest.version,
        url: `${SERVER_URL}${FILE}PelvaneJW-${newest.version}.exe`,
        size: newest.file.length,
        sha512: createHash('sha512').update(newest.file).digest('base64'),
        signature: sign(null, newest.file, privateKey).toString('base64'),
      }),
      [`${FILE}{name}`]: () => newest.file,
    },
  };

  return {
    calls,
    /** Whoever installs packages must find them signed with this key's other half. */
    updateKey: publicKey.export({ type: 'spki', format: 'pem' }).toString(),
    publish: (version: string, file = Buffer.from(`PelvaneJW ${version}`)) => {
      newest = { version, file };
    },
  };
};
