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

/** Between the notes of one text. */
const NOTES = ' · ';
/** Between the names or Korean sentences of one note. */
const JOINT = /(, |: | — |(?<=[가-힣][.?!…]) )/;

/** Korean texts are kept without it where the sentence also stands alone as a label. */
const FULL_STOP = ['。', '.', '。'];

const NUMBER = '([0-9,.]+)';
const TEXT = '(.+)';
/** Before more of the key's own text: a name, which takes in no sentence that stands before the key's. */
const NAME = '((?:(?![가-힣][.?!…] ).)*.)';

type Entry = [chinese: string, english: string, japanese: string];

interface Pattern {
  /** What a matching text begins and ends with: a quick test that spares nearly every match. */
  head: string;
  tail: string;
  whole: RegExp;
  /** In their order. */
  placeholders: string[];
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
  const patterns = [...entries]
    .filter(([key]) => PLACEHOLDER.test(key))
    .sort(([one], [other]) => ownLength(other) - ownLength(one))
    .map(patternOf);
  return { entries, patterns, byEnd: new Map() };
}

/** The more a key says itself, the surer it is meant: of two that fit, the longer one holds. */
const ownLength = (key: string) => key.replace(EVERY_PLACEHOLDER, '').length;

function patternOf([key, entry]: [string, Entry]): Pattern {
  const pieces = key.split(PLACEHOLDER);
  const placeholders = key.match(EVERY_PLACEHOLDER) ?? [];
  const captures = placeholders.map((placeholder, at) => {
    if (placeholder === '{n}') return NUMBER;
    return pieces.slice(at + 1).some(Boolean) ? NAME : TEXT;
  });
  const source = pieces.map((piece, at) => literal(piece) + (captures[at] ?? '')).join('');
  return { head: pieces[0]!, tail: pieces.at(-1)!, whole: new RegExp(`^${source}$`), placeholders, entry };
}

/** The text as a piece of a regular expression. */
export const literal = (text: string) => text.replace(/[\\^$.*+?()[\]{}|]/g, '\\$&');

/** The text in that language. What the dictionary has no words for stays as it is. */
export function translate(text: string, language: Foreign, dictionary: Dictionary): string {
  if (!HANGUL.test(text)) return text;
  const core = text.trim();
  const normal = core.replace(/\s+/g, ' ');
  const found = inWords(normal, SLOTS[language], dictionary);
  if (found === normal) return text;
  const start = text.indexOf(core);
  return text.slice(0, start) + found + text.slice(start + core.length);
}

/** As a whole, or else each of its notes by itself, or else each part of the note. */
function inWords(text: string, slot: number, dictionary: Dictionary): string {
  const found = find(text, slot, dictionary);
  if (found) return found;
  const notes = text.split(NOTES);
  if (notes.length > 1) return notes.map(note => inWords(note, slot, dictionary)).join(NOTES);
  const parts = text.split(JOINT);
  if (parts.length === 1) return text;
  let translated = '';
  for (let at = 0; at < parts.length; ) {
    const end = sentencesFrom(parts, at, slot, dictionary);
    const part = parts.slice(at, end).join('');
    translated += (find(part, slot, dictionary) ?? part) + (parts[end] ?? '');
    at = end + 1;
  }
  return translated.replaceAll('。 ', '。');
}

/** Behind the last of the sentences that the dictionary has together with the one at that place. */
function sentencesFrom(parts: string[], at: number, slot: number, dictionary: Dictionary): number {
  const alone = at + 1;
  let end = alone;
  while (parts[end] === ' ') end += 2;
  while (end > alone && !find(parts.slice(at, end).join(''), slot, dictionary)) end -= 2;
  return end;
}

function find(key: string, slot: number, dictionary: Dictionary): string | undefined {
  if (!HANGUL.test(key)) return;
  const exact = dictionary.entries.get(key)?.[slot];
  if (exact) return exact;
  for (const { head, tail, whole, placeholders, entry } of patternsFor(key.at(-1)!, dictionary)) {
    if (!entry[slot] || !key.startsWith(head) || !key.endsWith(tail)) continue;
    const match = whole.exec(key);
    if (!match) continue;
    const values = match.slice(1).map(value => inWords(value, slot, dictionary));
    return fill(entry[slot], placeholders, values);
  }
  const sentence = key.endsWith('.') && find(key.slice(0, -1), slot, dictionary);
  if (sentence) return sentence + FULL_STOP[slot];
}

function patternsFor(end: string, { patterns, byEnd }: Dictionary): Pattern[] {
  const known = byEnd.get(end);
  if (known) return known;
  const fitting = patterns.filter(({ tail }) => !tail || tail.endsWith(end));
  byEnd.set(end, fitting);
  return fitting;
}

/** A language may put the name before the number: each placeholder takes the next value of its kind. */
function fill(text: string, placeholders: string[], values: string[]): string {
  const left = placeholders.map((kind, at) => ({ kind, value: values[at]! }));
  return text.replace(EVERY_PLACEHOLDER, wanted => {
    const next = left.findIndex(({ kind }) => kind === wanted);
    return next < 0 ? '' : left.splice(next, 1)[0]!.value;
  });
}
