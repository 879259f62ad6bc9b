/** `npm run package`: the Windows package and the entry that announces it in the update feed, both in `dist/`. */
import { existsSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { homedir } from 'node:os';
import { join } from 'node:path';
import { SERVER_URL } from '../app/contract/server.ts';
import { layOut, root, version } from './program.ts';
import { announce, signingKey } from './signing.ts';
import { addRuntime, addStartFile } from './windows.ts';
import { zipFolder } from './zip.ts';

const KEY_FILE = join(homedir(), '.pelvane/signing-key.pem');
const START_FILE = 'Pelvane.exe';

const dist = join(root, 'dist');
const folder = join(dist, 'Pelvane');
const archiveName = `Pelvane-${version}-win-x64.zip`;
const ownConfig = join(root, 'app-config.json');
/**
 * A config file of one's own replaces the default as a whole; the two aren't merged.
 */
const config = existsSync(ownConfig)
  ? JSON.parse(readFileSync(ownConfig, 'utf8'))
  : { serverUrl: SERVER_URL };

/**
 * This has to be asked before `signingKey`, which makes the file when it is missing.
 */
const isFirst = !existsSync(KEY_FILE);
const key = signingKey(KEY_FILE);
// The old output goes first, or files of an earlier version would be zipped along with the new
// ones.
rmSync(dist, { recursive: true, force: true });
const own = await layOut({ folder, version, updateKey: key.publicKey, startFile: START_FILE, config });
// The runtime lies inside the version's folder, the start file one level above it, beside
// `current`.
addRuntime(join(own, 'node.exe'));
addStartFile(join(folder, START_FILE), version);

/**
 * Zipping waits until the folder is complete. The same bytes are written to disk and signed, so
 * the archive mustn't be packed anew or altered in between.
 */
const archive = zipFolder(folder);
writeFileSync(join(dist, archiveName), archive);
writeFileSync(
  join(dist, 'update.json'),
  JSON.stringify(announce(version, archiveName, archive, key), null, 2),
);

console.log(
  `dist/${archiveName}  ${(archive.length / 2 ** 20).toFixed(1)} MB, for the server ${config.serverUrl}`,
);
console.log('dist/update.json  what the update feed answers from now on');
if (isFirst) {
  console.log(`A new signing key was made: ${KEY_FILE}`);
  console.log('Keep a copy in a safe place: installed programs accept updates signed with this key only.');
}
