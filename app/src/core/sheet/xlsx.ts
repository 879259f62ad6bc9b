/** The first sheet of a workbook, its cells as the text that the file holds. */
import { type Entries, unzip } from '../zip.ts';
import { NO_WORKSHEET } from './failure.ts';
import { MAX_COLS, MAX_ROWS } from './limits.ts';
import { elements, texts, unxml } from './xml.ts';

/** The rows are made as they are asked for. */
export const readXlsx = (bytes: Buffer): Iterable<string[]> => {
  const entries = unzip(bytes);
  const part = (name: string) => entries.get(name)?.().toString('utf8') ?? '';
  const sheet = part(firstSheet(part)) || anySheet(entries, part);
  const strings: string[] = [];
  for (const { content } of elements(part('xl/sharedStrings.xml'), 'si')) strings.push(texts(content));
  return elements(sheet, 'row')
    .take(MAX_ROWS)
    .map(({ content }) => readRow(content, strings));
};

const firstSheet = (part: (name: string) => string): string => {
  const id = elements(part('xl/workbook.xml'), 'sheet')
    .map(({ attributes }) => /\br:id="([^"]+)"/.exec(attributes)?.[1])
    .find(Boolean);
  const relation = elements(part('xl/_rels/workbook.xml.rels'), 'Relationship').find(
    ({ attributes }) => id && /\bId="([^"]+)"/.exec(attributes)?.[1] === id,
  );
  const target = /\bTarget="([^"]+)"/.exec(relation?.attributes ?? '')?.[1];
  if (!target) return 'xl/worksheets/sheet1.xml';
  return target.startsWith('/') ? target.slice(1) : `xl/${target.replace(/^\.\//, '')}`;
};

/** The first worksheet that holds anything, for a workbook whose own list leads nowhere. */
const anySheet = (entries: Entries, part: (name: string) => string): string => {
  for (const name of entries.keys()) {
    const sheet = /^xl\/worksheets\/[^/]+\.xml$/.test(name) && part(name);
    if (sheet) return sheet;
  }
  throw new Error(NO_WORKSHEET);
};

const readRow = (xml: string, strings: string[]): string[] => {
  const row: string[] = [];
  for (const { attributes, content } of elements(xml, 'c')) {
    const letters = /\br="([A-Z]+)\d*"/.exec(attributes)?.[1];
    const column = letters ? colNo(letters) : row.length;
    if (column >= MAX_COLS) continue;
    while (row.length < column) row.push('');
    row[column] = cellText(/\bt="([^"]+)"/.exec(attributes)?.[1], content, strings).trim();
  }
  return row;
};

const cellText = (type: string | undefined, content: string, strings: string[]): string => {
  if (type === 'inlineStr') return texts(content);
  const value = elements(content, 'v').next().value?.content ?? '';
  return type === 's' ? (strings[value ? Number(value) : -1] ?? '') : unxml(value);
};

/** A is 0, AD is 29. */
const colNo = (letters: string): number => {
  let column = 0;
  for (const letter of letters) column = column * 26 + letter.charCodeAt(0) - 64;
  return column - 1;
};
