/** Gathers the files of the program's own page from its frame and its screens. */
import { globSync, mkdirSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { dirname, join } from 'node:path';

export interface PageFile {
  type: string;
  body: string | Buffer;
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
/** Everything that can end up in the page. */
const SOURCES = [RENDERER, join(APP, 'contract'), join(APP, 'operator.json')];
const CACHE = join(APP, '../node_modules/.cache/pelvane');

const FRAME_STYLES = ['tokens.css', 'icons.css', 'kit.css', 'frame.css', '../i18n/style.css'];

const FONTS = ['Regular', 'Medium', 'SemiBold'].flatMap(weight => [
  // The common syllables, and the whole typeface, which the page asks for only when a rare one turns up.
  { name: `Pretendard-${weight}.subset.woff2`, folder: 'woff2-subset' },
  { name: `Pretendard-${weight}.woff2`, folder: 'woff2' },
]);

export function gatherPage({ cache = CACHE, release = false }: GatherOptions = {}): PageFiles {
  const file = join(cache, release ? 'page-release.json' : 'page.json');
  const stamp = stampOf(SOURCES);
  const texts = readCache(file, stamp) ?? writeCache(file, stamp, gatherTexts(release));
  return {
    '/index.html': { type: 'text/html; charset=utf-8', body: texts.html },
    '/page.css': { type: 'text/css; charset=utf-8', body: texts.css },
    '/page.js': { type: 'text/javascript; charset=utf-8', body: texts.js },
    '/icon.png': { type: 'image/png', body: readFileSync(join(APP, 'assets/icon.png')) },
    ...gatherFonts(),
  };
}

// ---- what is gathered -------------------------------------------------------------------------------------

interface Texts {
  html: string;
  css: string;
  js: string;
}

const gatherTexts = (release: boolean): Texts => ({
  html: gatherMarkup(),
  css: gatherStyles(),
  js: bundle(join(RENDERER, 'frame/start.ts'), release),
});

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
function bundle(entry: string, release: boolean): string {
  const { buildSync } = createRequire(import.meta.url)('esbuild') as typeof import('esbuild');
  const { outputFiles } = buildSync({
    entryPoints: [entry],
    bundle: true,
    write: false,
    format: 'esm',
    charset: 'utf8',
    minify: release,
    sourcemap: release ? false : 'inline',
  });
  return outputFiles[0]!.text;
}

const gatherFonts = (): PageFiles => {
  const dist = join(
    dirname(createRequire(import.meta.url).resolve('pretendard/package.json')),
    'dist/web/static',
  );
  return Object.fromEntries(
    FONTS.map(({ name, folder }) => [
      `/fonts/${name}`,
      {
        type: 'font/woff2',
        // Read when the page asks for it.
        get body() {
          return readFileSync(join(dist, folder, name));
        },
      },
    ]),
  );
};

// ---- the cache --------------------------------------------------------------------------------------------

/** Changes with any file that is edited, added, renamed or removed. */
function stampOf(sources: string[]): string {
  let newest = 0;
  let count = 0;
  for (const source of sources) {
    const inside = statSync(source).isDirectory()
      ? readdirSync(source, { recursive: true, encoding: 'utf8' })
      : [];
    for (const name of ['', ...inside]) {
      newest = Math.max(newest, statSync(join(source, name)).mtimeMs);
      count++;
    }
  }
  return `${newest} ${count}`;
}

function readCache(file: string, stamp: string): Texts | null {
  try {
    const kept = JSON.parse(readFileSync(file, 'utf8')) as { stamp: string; texts: Texts };
    return kept.stamp === stamp ? kept.texts : null;
  } catch {
    return null;
  }
}

function writeCache(file: string, stamp: string, texts: Texts): Texts {
  mkdirSync(dirname(file), { recursive: true });
  writeFileSync(file, JSON.stringify({ stamp, texts }));
  return texts;
}
