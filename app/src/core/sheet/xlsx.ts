/** The first sheet of a workbook, its cells as the text that the file holds. */
import { type Entries, unzip } from '../zip.ts';
import { NO_WORKSHEET } from './failure.ts';
import { MAX_COLS, MAX_ROWS } from './limits.ts';
import type { Read } from './row.ts';
import { elements, texts, unxml, withoutPrefix } from './xml.ts';

/** The rows are made as they are asked for. */
export const readXlsx = (bytes: Buffer): Read => {
  const entries = unzip(bytes);
  const part = (name: string) => withoutPrefix(entries.get(name)?.().toString('utf8') ?? '');
  const [first, ...others] = sheetsIn(part);
  const sheet = part(first?.path ?? USUAL_PATH) || anySheet(entries, part);
  const isOneOfMany = others.some(({ path }) => holdsRows(entries.get(path)));
  const isReckoned = !IS_OPEN.test(part('xl/workbook.xml')) || HAS_RESULT.test(sheet);
  const strings: string[] = [];
  for (const { content } of elements(part('xl/sharedStrings.xml'), 'si')) strings.push(texts(content));
  let number = 0;
  const rows = elements(sheet, 'row')
    .take(MAX_ROWS)
    .map(({ attributes, content }) => {
      // Never the same twice, whatever the file says.
      number = Math.max(number + 1, Number(/\br="(\d+)"/.exec(attributes)?.[1] ?? 0));
      const isHidden = /\bhidden="(?:1|true)"/.test(attributes);
      return { number, isHidden, cells: readRow(content, strings, isReckoned) };
    });
  return { rows, tab: isOneOfMany ? first!.name : '' };
};

/** One that can't be read may hold some. */
const holdsRows = (bytesOf?: () => Buffer): boolean => {
  try {
    return bytesOf?.().includes('row>') === true;
  } catch {
    return true;
  }
};

const USUAL_PATH = 'xl/worksheets/sheet1.xml';
const attribute = (name: string, attributes: string) =>
  new RegExp(`\\b${name}="([^"]+)"`).exec(attributes)?.[1] ?? '';

/** Those that the user sees. */
const sheetsIn = (part: (name: string) => string): { name: string; path: string }[] => {
  const targets = new Map<string, string>();
  for (const { attributes } of elements(part('xl/_rels/workbook.xml.rels'), 'Relationship'))
    targets.set(attribute('Id', attributes), attribute('Target', attributes));
  const pathOf = (target: string) =>
    target.startsWith('/') ? target.slice(1) : `xl/${target.replace(/^\.\//, '')}`;
  return elements(part('xl/workbook.xml'), 'sheet')
    .filter(({ attributes }) => !/\bstate="(?:h|veryH)idden"/.test(attributes))
    .map(({ attributes }) => {
      const target = targets.get(attribute('r:id', attributes));
      return { name: unxml(attribute('name', attributes)), path: target ? pathOf(target) : USUAL_PATH };
    })
    .toArray();
};

/** The first worksheet that holds anything, for a workbook whose own list leads nowhere. */
const anySheet = (entries: Entries, part: (name: string) => string): string => {
  for (const name of entries.keys()) {
    const sheet = /^xl\/worksheets\/[^/]+\.xml$/.test(name) && part(name);
    if (sheet) return sheet;
  }
  throw new Error(NO_WORKSHEET);
};

/**
 * Scripts leave it to the spreadsheet to reckon: they store a formula without its result, or all of them with 0 and a
 * mark that the results are still to come. Nobody may take that for an empty cell. Where one has another result,
 * somebody has reckoned them, and 0 is one, too.
 */
const UNKNOWN = '#VALUE!';
const IS_OPEN = /\bfullCalcOnLoad="(?:1|true)"/;
const HAS_RESULT = /<(?:\/f|f\s[^<>]*\/)>\s*<v>(?!0(?:\.0)?<)[^<]/;
const hasFormula = (content: string) => !elements(content, 'f').next().done;

const readRow = (xml: string, strings: string[], isReckoned: boolean): string[] => {
  const row: string[] = [];
  for (const { attributes, content } of elements(xml, 'c')) {
    const letters = /\br="([A-Z]+)\d*"/.exec(attributes)?.[1];
    const column = letters ? colNo(letters) : row.length;
    if (column >= MAX_COLS) continue;
    while (row.length < column) row.push('');
    const type = /\bt="([^"]+)"/.exec(attributes)?.[1];
    const text = cellText(type, content, strings).trim();
    const isOpen = type !== 'str' && (text === '' || (text === '0' && !isReckoned)) && hasFormula(content);
    row[column] = isOpen ? UNKNOWN : text;
  }
  return row;
};

const cellText = (type: string | undefined, content: string, strings: string[]): string => {
  if (type === 'inlineStr') return texts(content);
  const value = elements(content, 'v').next().value?.content ?? '';
  if (type === 's') return strings[value ? Number(value) : -1] ?? '';
  return type === undefined || type === 'n' ? plainNumber(value) : unxml(value);
};

/** Spreadsheets keep 15 digits: the others of an order's number are gone, which its form with an exponent tells. */
const isCutShort = (number: number) => number >= 1e15 && (!Number.isSafeInteger(number) || number % 10 === 0);

/** Some programs store `1017721.0` and `1.29E7`. All other numbers stay as the file has them. */
const plainNumber = (value: string): string => {
  if (isCutShort(Number(value))) return Number(value).toExponential();
  if (!/^-?\d+(?:\.0|(?:\.\d+)?E[+-]?\d+)$/i.test(value)) return unxml(value);
  return Number(value).toLocaleString('en-US', { useGrouping: false, maximumSignificantDigits: 17 });
};

/** A is 0, AD is 29. */
const colNo = (letters: string): number => {
  let column = 0;
  for (const letter of letters) column = column * 26 + letter.charCodeAt(0) - 64;
  return column - 1;
};
