/**
 * Lays out the program as its users have it:
 *
 *     start file          what the user opens; starts the version that `current` names
 *     current
 *     1.0.0/              one version, complete; an update lays another beside it
 */
import { cpSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { gatherProgram } from '../app/src/core/gather-program.ts';
import { gatherPage } from '../app/src/core/page-files.ts';
import { shipPage } from '../app/src/core/shipped-page.ts';

export const root = join(import.meta.dirname, '..');
const { name, type, version, dependencies } = JSON.parse(readFileSync(join(root, 'package.json'), 'utf8'));

export { version };

const PARTS = ['start.js', 'shell', 'app/contract', 'app/src', 'app/assets', 'app/operator.json'];
const LEFT_OUT = [join(root, 'app/src/probes')];
/** Its fonts are among the page's files. */
const ONLY_IN_PAGE = 'pretendard';

export interface Layout {
  folder: string;
  version: string;
  /** The public half of the key that signs updates. */
  updateKey: string;
  /** Lies beside the versions and starts the current one. */
  startFile: string;
  /** Becomes `app-config.json`. */
  config: object;
}

/** Answers with the version's own folder. */
export const layOut = async ({ folder, version, updateKey, startFile, config }: Layout) => {
  const own = join(folder, version);
  const writeJson = (file: string, value: object) =>
    writeFileSync(join(own, file), JSON.stringify(value, null, 2));

  mkdirSync(own, { recursive: true });
  for (const part of PARTS) {
    const filter = (source: string) => !LEFT_OUT.includes(source);
    cpSync(join(root, part), join(own, part), { recursive: true, filter });
  }
  for (const library of Object.keys(dependencies).filter(known => known !== ONLY_IN_PAGE)) {
    cpSync(join(root, 'node_modules', library), join(own, 'node_modules', library), { recursive: true });
  }
  shipPage(gatherPage({ release: true }), own);
  for (const { name, text } of gatherProgram({ folder: root, release: true })) {
    writeFileSync(join(own, name), text);
  }
  writeJson('package.json', { name, version, type });
  writeJson('app-config.json', config);
  // By this file the program knows that it is a packaged build.
  writeJson('packaged.json', { updateKey, startFile });
  writeFileSync(join(folder, 'current'), version);
  return own;
};
