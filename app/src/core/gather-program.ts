/**
 * Gathers the modules of a start into the one script that every start reads. Each keeps a scope of its own and every name
 * that is written in it: functions of theirs travel into pages as text, and there they call each other by these names.
 */
import { readFileSync } from 'node:fs';
import { createRequire, stripTypeScriptTypes } from 'node:module';
import { dirname, join, relative } from 'node:path';
import type { Metafile } from 'esbuild';
import { PROGRAM_FILE } from './kept-files.js';

const ROOT = join(import.meta.dirname, '../../..');
const MAIN = 'app/src/main.ts';
/** What a developer's build needs besides. */
const PROBES = ['control', 'index', 'headless'].map(name => `app/src/probes/${name}.ts`);

type Inputs = Metafile['inputs'];

const importsOf = (entryPoints: string[]): Inputs => {
  const { buildSync } = createRequire(import.meta.url)('esbuild') as typeof import('esbuild');
  const { metafile } = buildSync({
    entryPoints,
    absWorkingDir: ROOT,
    outdir: 'anywhere',
    bundle: true,
    write: false,
    platform: 'node',
    format: 'esm',
    packages: 'external',
    logLevel: 'error',
    metafile: true,
  });
  return metafile.inputs;
};

/** Those that are read at once, each behind the ones that it imports, as far as these don't import it, too. */
const inOrder = (inputs: Inputs, entries: string[]) => {
  const files = new Set<string>();
  const begun = new Set<string>();
  const add = (file: string) => {
    if (begun.has(file)) return;
    begun.add(file);
    for (const { path, kind, external } of inputs[file]!.imports) {
      if (!external && kind === 'import-statement') add(path);
    }
    files.add(file);
  };
  entries.forEach(add);
  return [...files];
};

// ---- a module as a function -------------------------------------------------------------------------------------

const IMPORT = /^import\s+(?:([^'"]*?)\s+from\s+)?'([^']+)'[^;]*;/gm;
const EXPORT_FROM = /^export\s+(\*(?:\s+as\s+\w+)?|\{[^}]*\})\s+from\s+'([^']+)';/gm;
const EXPORT_LIST = /^export\s+\{([^}]*)\};/gm;
const EXPORT = /^export\s+((?:async\s+)?(?:const|function\*?|class)\s+(\w+|\{[^}]*\}))/gm;
const LATER = /\bimport\('(\.[^']+)'\)/g;

/** `a, b as c` as pairs of the name outside and the one inside, or the other way round. */
const pairsIn = (list: string) =>
  list
    .replace(/[{}]/g, '')
    .split(',')
    .map(one => one.trim().split(/\s+as\s+|\s*:\s*/))
    .filter(([name]) => name)
    .map(([name, other = name]) => [name!, other!] as const);

/** The lines keep their places, or nobody would find his way back to the sources. */
const asLong = (old: string, text: string) => text + '\n'.repeat(old.split('\n').length - 1);

/** Node says each time that this may still change: whoever updates Node sees it at his next start. */
const withoutTypes = (source: string) => {
  const { emitWarning } = process;
  process.emitWarning = () => {};
  try {
    return stripTypeScriptTypes(source);
  } finally {
    process.emitWarning = emitWarning;
  }
};

interface Gathering {
  inputs: Inputs;
  /** What each module, or library, is called in the script. */
  names: Map<string, string>;
  /** Modules that stand further up. */
  done: Set<string>;
  /** From the script's folder to the sources. */
  toRoot: string;
}

const asFunction = (file: string, { inputs, names, done, toRoot }: Gathering) => {
  const given: string[] = [];
  const place = (path: string) => join(toRoot, path).replaceAll('\\', '/');
  const found = new Map(
    inputs[file]!.imports.map(({ path, original, external }) => [external ? path : original!, path]),
  );
  const nameOf = (specifier: string) => names.get(found.get(specifier)!)!;

  const taken = (all: string, clause: string | undefined, specifier: string) => {
    if (!clause || !pairsIn(clause).length) return asLong(all, '');
    const from = nameOf(specifier);
    const whole = /^\*\s+as\s+(\w+)$/.exec(clause);
    if (whole) return asLong(all, `const ${whole[1]} = ${from};`);
    const pairs = clause.startsWith('{') ? pairsIn(clause) : [['default', clause] as const];
    const pattern = `{ ${pairs.map(([outside, inside]) => `${outside}: ${inside}`)} }`;
    const path = found.get(specifier)!;
    if (done.has(path) || !inputs[path]) return asLong(all, `const ${pattern} = ${from};`);
    // They import each other: it gets these names before anything of both runs.
    return asLong(all, `let ${pairs.map(([, inside]) => inside)}; $last.push(() => (${pattern} = ${from}));`);
  };

  const source = readFileSync(join(ROOT, file), 'utf8');
  const body = (file.endsWith('.ts') ? withoutTypes(source) : source)
    .replace(IMPORT, taken)
    .replace(EXPORT_FROM, (all, what: string, specifier: string) => {
      const from = nameOf(specifier);
      if (what === '*') given.push(`...${from}`);
      else if (what.startsWith('*')) given.push(`${what.split(/\s+/)[2]}: ${from}`);
      else given.push(...pairsIn(what).map(([inside, outside]) => `${outside}: ${from}.${inside}`));
      return asLong(all, '');
    })
    .replace(EXPORT_LIST, (all, list: string) => {
      given.push(...pairsIn(list).map(([inside, outside]) => `${outside}: ${inside}`));
      return asLong(all, '');
    })
    .replace(EXPORT, (_, statement: string, name: string) => {
      given.push(...pairsIn(name).map(([, inside]) => inside));
      return statement;
    })
    .replace(LATER, (_, path: string) => `import('${place(join(dirname(file), path))}')`)
    .replaceAll('import.meta.dirname', `(import.meta.dirname + '/${place(dirname(file))}')`)
    .replaceAll('import.meta.url', `new URL('./${place(file)}', import.meta.url).href`);
  const left = /^(?:import|export)\s.*/m.exec(body);
  if (left)
    throw new Error(`${file}: "${left[0]}": only what stays the same can be exported, in a plain way`);
  return `const ${names.get(file)} = (() => { ${body}\nreturn { ${given} }; })();`;
};

// ---- the way back to the sources --------------------------------------------------------------------------------

const DIGITS = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/';

/** A number as source maps write it. */
const coded = (value: number) => {
  let rest = value < 0 ? -value * 2 + 1 : value * 2;
  let text = '';
  do {
    const digit = rest & 31;
    rest >>= 5;
    text += DIGITS[digit + (rest ? 32 : 0)];
  } while (rest);
  return text;
};

/** Line by line: the columns differ only where a line has been changed. */
const mapOf = (files: string[], parts: string[], toRoot: string) => {
  let last = 0;
  const lines = parts.flatMap((part, at) => {
    const count = part.split('\n').length;
    const first = `A${coded(at && 1)}${coded(-last)}A`;
    last = count - 1;
    return [first, ...Array(last).fill('AACA')];
  });
  const sources = files.map(file => join(toRoot, file).replaceAll('\\', '/'));
  return JSON.stringify({ version: 3, sources, names: [], mappings: `;${lines.join(';')}` });
};

// ---- the script -------------------------------------------------------------------------------------------------

interface GatherOptions {
  /** Where the script is going to lie, as seen from the sources. */
  folder: string;
  release?: boolean;
}

/** Also the way back to the sources, which Node follows when it is told to: `NODE_OPTIONS=--enable-source-maps`. */
export const gatherProgram = ({ folder, release = false }: GatherOptions) => {
  const entries = release ? [MAIN] : [MAIN, ...PROBES];
  const inputs = importsOf(entries);
  const files = inOrder(inputs, entries);
  const libraries = new Set(
    files.flatMap(file => inputs[file]!.imports.filter(({ external }) => external).map(({ path }) => path)),
  );
  const names = new Map([...files, ...libraries].map((path, at) => [path, `$${at}`]));
  const toRoot = relative(folder, ROOT);
  const done = new Set<string>();
  const parts = files.map(file => {
    const part = asFunction(file, { inputs, names, done, toRoot });
    done.add(file);
    return part;
  });
  const head = [...libraries].map(path => `import * as ${names.get(path)} from '${path}';`);
  const modules = files.map(file => `'${file}': ${names.get(file)}`);
  const map = `${PROGRAM_FILE}.map`;
  const text = [
    `${head.join(' ')} const $last = [];`,
    ...parts,
    `for (const take of $last) take(); export const modules = { ${modules} };`,
    ...(release ? [] : [`//# sourceMappingURL=${map}`]),
  ].join('\n');
  const script = { name: PROGRAM_FILE, text };
  return release ? [script] : [script, { name: map, text: mapOf(files, parts, toRoot) }];
};
