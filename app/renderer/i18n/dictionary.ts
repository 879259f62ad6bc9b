/** Finds the translation of one Korean text. */
import type { ChineseAndEnglish, Japanese, Words } from './words.ts';

/** The order of an entry's translations. */
const SLOTS = { zh: 0, en: 1, ja: 2 } as const;
export type Foreign = keyof typeof SLOTS;

/** The view bar's labels, which belong to the engine. They go before entries of the same name. */
const LABELS: Words = {
  '글씨 크기': ['字体大小', 'Text size', '文字サイズ'],
  언어: ['语言', 'Language', '言語'],
  보통: ['标准', 'Normal', '標準'],
  크게: ['大', 'Large', '大'],
  '더 크게': ['特大', 'Extra large', '特大'],
};

const HANGUL = /[가-힣]/;
const PLACEHOLDER = /\{[ns]\}/;
const EVERY_PLACEHOLDER = /\{[ns]\}/g;

type Entry = [chinese: string, english: string, japanese: string];

interface Pattern {
  /** What a matching text begins and ends with: a quick test that spares nearly every match. */
  head: string;
  tail: string;
  whole: RegExp;
  entry: Entry;
}

export interface Dictionary {
  entries: Map<string, Entry>;
  patterns: Pattern[];
  /** The patterns that a text with that last character can match, in their order. Filled as texts come. */
  byEnd: Map<string, Pattern[]>;
}

export function buildDictionary(dictionary: ChineseAndEnglish = {}, japanese: Japanese = {}): Dictionary {
  const entries = new Map<string, Entry>();
  for (const [key, [chinese, english]] of Object.entries(dictionary))
    entries.set(key, [chinese, english, '']);
  for (const [key, label] of Object.entries(LABELS)) entries.set(key, [...label]);
  for (const [key, text] of Object.entries(japanese)) {
    const [chinese, english] = entries.get(key) ?? ['', ''];
    entries.set(key, [chinese, english, text]);
  }
  const patterns = [...entries].filter(([key]) => PLACEHOLDER.test(key)).map(patternOf);
  return { entries, patterns, byEnd: new Map() };
}

function patternOf([key, entry]: [string, Entry]): Pattern {
  const pieces = key.split(PLACEHOLDER);
  const placeholders = key.match(EVERY_PLACEHOLDER) ?? [];
  const source = pieces.map((piece, at) => literal(piece) + capture(placeholders[at])).join('');
  return { head: pieces[0]!, tail: pieces.at(-1)!, whole: new RegExp(`^${source}$`), entry };
}

/** The text as a piece of a regular expression. */
export const literal = (text: string) => text.replace(/[\\^$.*+?()[\]{}|]/g, '\\$&');

function capture(placeholder: string | undefined): string {
  if (!placeholder) return '';
  return placeholder === '{n}' ? '([0-9,.]+)' : '(\\S+)';
}

/** The text in that language, or unchanged when the dictionary has nothing for it. */
export function translate(text: string, language: Foreign, dictionary: Dictionary): string {
  if (!HANGUL.test(text)) return text;
  const core = text.trim();
  const found = find(core.replace(/\s+/g, ' '), SLOTS[language], dictionary);
  if (!found) return text;
  const start = text.indexOf(core);
  return text.slice(0, start) + found + text.slice(start + core.length);
}

function find(key: string, slot: number, dictionary: Dictionary): string | undefined {
  const exact = dictionary.entries.get(key)?.[slot];
  if (exact) return exact;
  for (const { head, tail, whole, entry } of patternsFor(key.at(-1)!, dictionary)) {
    if (!entry[slot] || !key.startsWith(head) || !key.endsWith(tail)) continue;
    const match = whole.exec(key);
    if (match) return fill(entry[slot], match.slice(1));
  }
}

function patternsFor(end: string, { patterns, byEnd }: Dictionary): Pattern[] {
  const known = byEnd.get(end);
  if (known) return known;
  const fitting = patterns.filter(({ tail }) => !tail || tail.endsWith(end));
  byEnd.set(end, fitting);
  return fitting;
}

const fill = (text: string, pieces: string[]) => text.replace(EVERY_PLACEHOLDER, () => pieces.shift() ?? '');
