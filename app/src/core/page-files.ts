/** Gathers the files of the program's own page from its frame and its screens, and the script for the mall view. */
import { globSync, readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { basename, dirname, join } from 'node:path';
import type { BuildOptions } from 'esbuild';
import { CACHE, keep, keepStamp, stampIn, stampOf } from './kept-files.js';
import { unpackedFont } from './unpacked-font.ts';

export interface PageFile {
  type: string;
  readonly body: Buffer;
}
/** By their path on the page's own address. */
export type PageFiles = Record<string, PageFile>;

export interface GatherOptions {
  /** Where the gathered files wait for the next start. */
  cache?: string;
  /** As shipped to users: small, without the way back to the sources. */
  release?: boolean;
}

const APP = join(import.meta.dirname, '../..');
const RENDERER = join(APP, 'renderer');
const SCREENS = join(RENDERER, 'screens');
/** The script inside the mall view, and what it shares with the main process. */
const SITE = join(APP, 'site');
const SHARED = ['core/block-pages.ts', 'mall/words.ts'].map(file => join(APP, 'src', file));
/** Everything that can end up in the page. */
const SOURCES = [RENDERER, SITE, join(APP, 'contract'), join(APP, 'operator.json'), ...SHARED];

const FRAME_STYLES = [
  'tokens.css',
  'icons.css',
  'kit.css',
  'frame.css',
  '../i18n/style.css',
  '../product/style.css',
];

/** Looked for only when it is needed: a packaged program has its page ready-made, and no typeface beside it. */
const typeface = () =>
  join(dirname(createRequire(import.meta.url).resolve('pretendard/package.json')), 'dist/web/static');
const WEIGHTS = ['Regular', 'Medium', 'SemiBold'].map(weight => `Pretendard-${weight}`);
/** The common syllables of a weight; the whole typeface is asked for only when a rare one turns up. */
const common = (weight: string) => `${weight}.subset.ttf`;

export function gatherPage({ cache = CACHE, release = false }: GatherOptions = {}): PageFiles {
  const folder = join(cache, release ? 'release' : 'development');
  const stamp = stampOf(SOURCES);
  if (stampIn(folder) !== stamp) {
    keep(folder, 'index.html', gatherMarkup());
    keep(folder, 'page.css', gatherStyles());
    const map = release ? false : 'linked';
    const entry = join(RENDERER, release ? 'frame/start.ts' : 'for-probes.ts');
    bundle(folder, 'page.js', entry, { minify: release, sourcemap: map });
    bundle(folder, 'site.js', join(SITE, 'start.ts'), { minify: release, format: 'iife' });
    for (const weight of WEIGHTS) {
      const font = readFileSync(join(typeface(), `woff-subset/${weight}.subset.woff`));
      keep(folder, common(weight), unpackedFont(font));
    }
    keepStamp(folder, stamp);
  }
  return {
    '/index.html': fileAt(join(folder, 'index.html'), 'text/html; charset=utf-8'),
    '/first.js': fileAt(join(RENDERER, 'frame/first.js'), 'text/javascript; charset=utf-8'),
    '/page.css': fileAt(join(folder, 'page.css'), 'text/css; charset=utf-8'),
    '/page.js': fileAt(join(folder, 'page.js'), 'text/javascript; charset=utf-8'),
    // The way back to the sources, which only a developer's tools ask for.
    ...(!release && { '/page.js.map': fileAt(join(folder, 'page.js.map'), 'application/json') }),
    '/site.js': fileAt(join(folder, 'site.js'), 'text/javascript; charset=utf-8'),
    '/icon.png': fileAt(join(APP, 'assets/icon.png'), 'image/png'),
    ...Object.fromEntries(
      WEIGHTS.flatMap(weight => [
        [`/fonts/${common(weight)}`, fileAt(join(folder, common(weight)), 'font/ttf')],
        [`/fonts/${weight}.woff2`, fileAt(join(typeface(), `woff2/${weight}.woff2`), 'font/woff2')],
      ]),
    ),
  };
}

/** Read when the page asks for it. */
const fileAt = (path: string, type: string): PageFile => ({
  type,
  get body() {
    return readFileSync(path);
  },
});

// ---- what is gathered -------------------------------------------------------------------------------------

/** The frame's document, with each screen's markup at its place. */
function gatherMarkup(): string {
  const markup = ofScreens('markup.html');
  const isPage = (text: string) => text.startsWith('<section id="page-');
  const places: Record<string, string[]> = {
    views: markup.filter(text => !isPage(text)),
    pages: markup.filter(isPage),
    dialogs: ofScreens('dialogs.html'),
  };
  const frame = readFileSync(join(RENDERER, 'frame/index.html'), 'utf8');
  return frame.replace(/<!-- (views|pages|dialogs) -->/g, (_, place) => places[place]!.join('\n'));
}

const gatherStyles = () =>
  [
    ...FRAME_STYLES.map(name => readFileSync(join(RENDERER, 'frame', name), 'utf8')),
    ...ofScreens('style.css'),
  ].join('\n');

/** That file of every screen that has one. */
const ofScreens = (name: string) =>
  globSync(`*/${name}`, { cwd: SCREENS })
    .sort()
    .map(path => readFileSync(join(SCREENS, path), 'utf8'));

/** One script made of all modules. The tool is loaded only here: it takes longer than a whole start. */
function bundle(folder: string, name: string, entry: string, options: BuildOptions): void {
  const { buildSync } = createRequire(import.meta.url)('esbuild') as typeof import('esbuild');
  const { outputFiles } = buildSync({
    entryPoints: [entry],
    outfile: name,
    bundle: true,
    write: false,
    format: 'esm',
    charset: 'utf8',
    ...options,
  });
  for (const { path, text } of outputFiles!) keep(folder, basename(path), text);
}
