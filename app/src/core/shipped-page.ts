/** The files of the program's own page as a packaged build brings them, gathered when it was made. */
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import type { PageFiles } from './page-files.ts';

/** In this folder of the package lies each file by its path, and the list of their types. */
const FOLDER = 'page';
const TYPES = 'types.json';

export const shippedPage = (root: string): PageFiles => {
  const folder = join(root, FOLDER);
  const types: Record<string, string> = JSON.parse(readFileSync(join(folder, TYPES), 'utf8'));
  const fileAt = (path: string, type: string) => ({
    type,
    get body() {
      return readFileSync(join(folder, path));
    },
  });
  return Object.fromEntries(Object.entries(types).map(([path, type]) => [path, fileAt(path, type)]));
};

/** What packaging puts there. */
export const shipPage = (page: PageFiles, root: string) => {
  const folder = join(root, FOLDER);
  for (const [path, { body }] of Object.entries(page)) {
    mkdirSync(dirname(join(folder, path)), { recursive: true });
    writeFileSync(join(folder, path), body);
  }
  const types = Object.entries(page).map(([path, { type }]) => [path, type]);
  writeFileSync(join(folder, TYPES), JSON.stringify(Object.fromEntries(types)));
};
