/** Gathers the modules of a start into the one script that every start reads. */
import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { basename, dirname, join, relative } from 'node:path';
import type { BuildOptions, Metafile, Plugin } from 'esbuild';
import { PROGRAM_FILE } from './program-file.js';

const ROOT = join(import.meta.dirname, '../../..');
const MAIN = 'app/src/main.ts';
/** What a developer's build needs besides. */
const PROBES = ['control', 'index', 'headless'].map(name => `app/src/probes/${name}.ts`);

const OPTIONS: BuildOptions = {
  absWorkingDir: ROOT,
  bundle: true,
  write: false,
  platform: 'node',
  format: 'esm',
  target: 'esnext',
  packages: 'external',
  logLevel: 'error',
};

/** All that is read when these are, and what only some of them import later. */
const modulesOf = ({ inputs }: Metafile, entries: string[]) => {
  const atOnce = new Set(entries);
  const later = new Set<string>();
  for (const file of atOnce) {
    for (const { path, kind, external } of inputs[file]!.imports) {
      if (!external) (kind === 'dynamic-import' ? later : atOnce).add(path);
    }
  }
  return { atOnce: [...atOnce], later: [...later].filter(file => !atOnce.has(file)) };
};

/** A module finds the files beside it wherever the script lies. */
const inPlace = (folder: string): Plugin => ({
  name: 'in-place',
  setup: ({ onLoad }) => {
    const toRoot = relative(folder, ROOT);
    onLoad({ filter: /\.(ts|js)$/ }, ({ path }) => {
      const text = readFileSync(path, 'utf8');
      if (!text.includes('import.meta.')) return null;
      const place = join(toRoot, relative(ROOT, path)).replaceAll('\\', '/');
      const contents = text
        .replaceAll('import.meta.dirname', `(import.meta.dirname + '/${dirname(place)}')`)
        .replaceAll('import.meta.url', `new URL('./${place}', import.meta.url).href`);
      return { contents, loader: path.endsWith('.ts') ? 'ts' : 'js' };
    });
  },
});

interface GatherOptions {
  /** Where the script is going to lie, as seen from the sources. */
  folder: string;
  release?: boolean;
}

/** Also the way back to the sources, which Node follows when it is told to: `NODE_OPTIONS=--enable-source-maps`. */
export async function gatherProgram({ folder, release = false }: GatherOptions) {
  const { build, buildSync, stop } = createRequire(import.meta.url)('esbuild') as typeof import('esbuild');
  const entries = release ? [MAIN] : [MAIN, ...PROBES];
  const { metafile } = buildSync({ ...OPTIONS, entryPoints: entries, outdir: folder, metafile: true });
  const { atOnce, later } = modulesOf(metafile!, entries);
  const lines = atOnce.map((file, at) => `import * as m${at} from './${file}';`);
  const names = atOnce.map((file, at) => `'${file}': m${at}`);
  const { outputFiles } = await build({
    ...OPTIONS,
    stdin: { contents: `${lines.join('\n')}\nexport const modules = { ${names} };`, resolveDir: ROOT },
    outfile: join(folder, PROGRAM_FILE),
    external: later.map(file => join(ROOT, file)),
    plugins: [inPlace(folder)],
    sourcemap: !release && 'linked',
  });
  await stop();
  return outputFiles!.map(({ path, text }) => ({ name: basename(path), text }));
}
