/** Text whose cells are parted by commas or tabs. */
import { decodeCp949 } from './cp949.ts';
import { NOT_TEXT } from './failure.ts';
import { MAX_COLS, MAX_ROWS } from './limits.ts';
import type { Read } from './row.ts';

/** Marks at the start of a file that name its encoding; the second stands before Excel's "Unicode text". */
const MARKS = { 'utf-8': Buffer.of(0xef, 0xbb, 0xbf), 'utf-16le': Buffer.of(0xff, 0xfe) };

const decode = (bytes: Buffer): string => {
  for (const [encoding, mark] of Object.entries(MARKS)) {
    if (bytes.subarray(0, mark.length).equals(mark)) return new TextDecoder(encoding).decode(bytes);
  }
  // Workbooks, pictures and programs have zero bytes near their start, text has none.
  if (bytes.subarray(0, 4096).includes(0)) throw new Error(NOT_TEXT);
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes);
  } catch {
    return decodeCp949(bytes);
  }
};

const delimiterOf = (text: string) => {
  const [line = ''] = text.split('\n', 1);
  const count = (mark: string) => line.split(mark).length;
  return count('\t') > count(',') ? '\t' : ',';
};

export const parseCsv = (text: string): string[][] => {
  const delimiter = delimiterOf(text);
  // What ends a stretch of plain characters, outside and inside quotes.
  const outside = new RegExp(`["\\r\\n${delimiter}]`, 'g');
  const rows: string[][] = [];
  let row: string[] = [];
  let field = '';
  const endField = () => {
    if (row.length < MAX_COLS) row.push(field.trim());
    field = '';
  };
  const endRow = () => {
    endField();
    rows.push(row);
    row = [];
  };

  let at = 0;
  while (at < text.length && rows.length < MAX_ROWS) {
    outside.lastIndex = at;
    const stop = outside.exec(text)?.index ?? text.length;
    field += text.slice(at, stop);
    const mark = text[stop];
    at = stop + 1;
    if (mark === delimiter) endField();
    else if (mark === '"' && field.trim() && standsForItself(text, at, delimiter)) field += mark;
    else if (mark === '"') {
      // Malls write `="0123"`, or a spreadsheet would make a number of it.
      if (field.trim() === '=') field = '';
      const quoted = readQuoted(text, at);
      field += quoted.text;
      at = quoted.end;
    } else if (mark) {
      endRow();
      if (mark === '\r' && text[at] === '\n') at++;
    }
  }
  if (field || row.length) endRow();
  return rows;
};

/** A quote in the middle of a cell may mean inches, as in `28"`. `at` is behind it. */
const standsForItself = (text: string, at: number, delimiter: string): boolean => {
  if (['\r', '\n', delimiter, undefined].includes(text[at])) return true;
  const next = text.indexOf('"', at);
  // The next one may begin a cell of its own.
  return next < 0 || text[next - 1] === delimiter || /[\r\n]/.test(text.slice(at, next));
};

/** From behind the opening quote to behind the closing one, or to the end of the text. */
const readQuoted = (text: string, start: number) => {
  let end = text.indexOf('"', start);
  while (end >= 0 && text[end + 1] === '"') end = text.indexOf('"', end + 2);
  if (end < 0) end = text.length;
  return { text: text.slice(start, end).replaceAll('""', '"'), end: end + 1 };
};

export const readCsv = (bytes: Buffer): Read => ({
  rows: parseCsv(decode(bytes)).map((cells, at) => ({ number: at + 1, cells })),
  tab: '',
});
