/** Every text that a user can see has its words in every language. */
import assert from 'node:assert/strict';
import { globSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { test } from 'node:test';
import { ORDER_MALLS } from '../../app/contract/page/erp.ts';
import { buildDictionary, literal, translate } from '../../app/renderer/i18n/dictionary.ts';
import type { Words } from '../../app/renderer/i18n/words.ts';
import '../../app/renderer/screens/words.ts';
import { words as books } from '../../app/src/erp/orders/frame.ts';
import { labelOf } from '../../app/src/erp/orders/pages.ts';
import { type Found, HOLE, ROOT, textsOf } from './texts.ts';

const LANGUAGES = ['zh', 'en', 'ja'] as const;
const PLACEHOLDERS = /\{[ns]\}/g;

const tables = globSync('app/renderer/{frame,product,screens/*}/*words.ts', { cwd: ROOT }).sort();
const brought = (
  await Promise.all(
    tables.map(async file => ({ file, words: (await import(join(ROOT, file))).WORDS as Words | undefined })),
  )
).filter((table): table is { file: string; words: Words } => table.words !== undefined);
const files = brought.map(({ file }) => file);
const dictionary = buildDictionary(globalThis.JW_I18N_DICT, globalThis.JW_I18N_JA);
const keys = Object.keys(globalThis.JW_I18N_DICT!);

const isKorean = (text: string) => /[가-힣]/.test(text);

/** Fails with the list, if there is anything in it. */
function none(list: string[], advice = ''): void {
  if (list.length) assert.fail([advice, ...list].join('\n  '));
}

test('every file of words is published', () => {
  const published = new Set(keys);
  const forgotten = brought.filter(({ words }) => !Object.keys(words).every(key => published.has(key)));
  none(
    forgotten.map(({ file }) => file),
    'Add to app/renderer/screens/words.ts:',
  );
});

test('a text has one translation, whichever screen brings it', () => {
  const first = new Map<string, string>();
  const others = brought.flatMap(({ file, words }) =>
    Object.entries(words)
      .filter(([key, texts]) => (first.get(key) ?? first.set(key, texts.join()).get(key)) !== texts.join())
      .map(([key]) => `${file}: ${key}`),
  );
  none(others, 'Translated in another way before:');
});

/** What a text ends with, and how each language ends then. */
const ENDS: [korean: string, ...translations: string[]][] = [
  ['.', '。', '.', '。'],
  ['…', '…', '…', '…'],
  ['?', '？', '?', '?'],
  [':', '：', ':', ':'],
];

const GLOSSARY = 'app/renderer/i18n/glossary.md';
/** What the glossary has another name for. */
const otherNames = readFileSync(join(ROOT, GLOSSARY), 'utf8')
  .split('\n## Other names')[1]!
  .split('|---|---|\n')[1]!
  .split('\n\n')[0]!
  .matchAll(/^\| (.+) \| .+ \|$/gm)
  .flatMap(([, names]) => names!.split(', '))
  .toArray();

const BUTTON = /\[([^\]]+)\]/g;

/** Those of other sites may be told in other words, without brackets. */
function callsButtons(key: string, text: string, at: number): boolean {
  const [korean, named] = [key, text].map(sentence =>
    [...sentence.matchAll(BUTTON)].map(([, name]) => name!),
  );
  if (named!.length !== korean!.length) return true;
  return korean!.every(name => {
    const label = dictionary.entries.get(name)?.[at];
    return !label || named!.includes(label);
  });
}

/** "3 asks" would be "1 asks" as well. */
const PLURAL = /\{n\} (?:[a-z-]+ )?(?!is\b|was\b|less\b|this\b)[a-z]{2,}s\b/i;

/** Amounts in units of ten thousand have no English. */
const mayLack = (key: string, at: number) => LANGUAGES[at] === 'en' && /\{n\}만/.test(key);

const FORM: Record<string, (key: string, text: string, at: number) => boolean> = {
  'the key is written as the page is searched': key =>
    key === key.trim().replace(/\s+/g, ' ') && /[가-힣]/.test(key),
  'no language is empty': (key, text, at) => text !== '' || mayLack(key, at),
  // In English there is a blank before a parenthesis.
  'no white space around': (_, text) => text.replace(/^ \(/, '(') === text.trim(),
  'the same placeholders': (key, text) =>
    !text || String(key.match(PLACEHOLDERS)?.sort()) === String(text.match(PLACEHOLDERS)?.sort()),
  'the same ending': (key, text, at) =>
    !text || ENDS.every(([end, ...ends]) => !key.endsWith(end!) || text.endsWith(ends[at]!)),
  'a button is called what stands on it': callsButtons,
  'no plural after a number, which may be 1': (_, text, at) => LANGUAGES[at] !== 'en' || !PLURAL.test(text),
  [`the names of ${GLOSSARY}`]: (_, text) => !otherNames.some(name => text.includes(name)),
};

for (const [rule, holds] of Object.entries(FORM)) {
  test(`words: ${rule}`, () => {
    const broken = brought.flatMap(({ file, words }) =>
      Object.entries(words).flatMap(([key, texts]) =>
        texts.flatMap((text, at) => (holds(key, text, at) ? [] : `${file}: ${key} → ${text}`)),
      ),
    );
    none(broken);
  });
}

// ---- what the page shows ------------------------------------------------------------------------------------

function isTranslated(text: string, at: number): boolean {
  if (mayLack(text.replaceAll(HOLE, '{n}'), at)) return true;
  if (!text.includes(HOLE)) {
    // A button that is pressed on a Korean site is called what stands on it.
    const translated = translate(text, LANGUAGES[at]!, dictionary).replace(/\[[가-힣]+\]/g, '');
    return !isKorean(translated);
  }
  const shape = shapeOf(text);
  return keys.some(key => shape.test(key));
}

/** Where the text has a value, a key has a placeholder or, for one of a few Korean words, each of them written out. */
function shapeOf(text: string): RegExp {
  const pieces = text.split(HOLE).map(piece => literal(piece));
  return new RegExp(`^${pieces.join('.*(?:[가-힣]|\\{[ns]\\}).*')}$`);
}

function missing(texts: Found[]): string[] {
  return texts.flatMap(({ file, text }) => {
    const languages = LANGUAGES.filter((_, at) => !isTranslated(text, at));
    return languages.length ? `${file}: ${text.replaceAll(HOLE, '{}')} (${languages.join(', ')})` : [];
  });
}

const withWords = new Set(files.map(dirname));
const screens = globSync('app/renderer/screens/*/', { cwd: ROOT }).sort();
const withoutWords = screens.filter(
  folder => !withWords.has(folder) && textsOf(`${folder}/*.{html,ts}`).length,
);

for (const folder of withWords) {
  test(`the texts of ${folder} speak every language`, () => {
    none(missing(textsOf(`${folder}/!(*words).{html,ts}`)));
  });
}

test('the icons in malls speak every language', () => {
  none(missing(textsOf('app/site/{words,detect}.ts')));
});

test('the messages of the main process speak every language', () => {
  const folder = withoutWords.length ? 'core/**' : '**';
  const messages = textsOf(`app/src/${folder}/*.ts`).filter(({ text }) => isMessage(text));
  none(missing(messages));
});

test("the sentences of the maker's server speak every language", () => {
  none(missing(textsOf('practice/server/*.ts')));
});

/** Messages are whole sentences to the user; any other Korean there is looked for on the pages of malls and markets. */
function isMessage(text: string): boolean {
  const sentence = text.split(HOLE).join('').trim();
  return /(요|니다)[.?!:]*\)?$/.test(sentence) && !text.includes('\\');
}

test('a message of the books names its mall in every language', () => {
  const told = ORDER_MALLS.flatMap(mall => {
    const label = labelOf(mall);
    return [books.unread(label), books.login(label), books.blocked(label)];
  });
  none(
    told.flatMap(text => LANGUAGES.map(language => translate(text, language, dictionary))).filter(isKorean),
  );
});

test('every screen brings its words', () => {
  none(withoutWords, 'Write a words.ts for these, with the terms of app/renderer/i18n/glossary.md:');
});
