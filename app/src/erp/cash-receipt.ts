/** Every workbook that the program writes for the user: the tax site's own form for cash receipts, and plain tables. */

import { createRequire } from 'node:module';
import { join, parse } from 'node:path';
import { change } from '../../contract/change.ts';

/** Read when the first file is written: it takes longer than a whole start. */
const xlsx = () => createRequire(import.meta.url)('@e965/xlsx') as typeof import('@e965/xlsx');

// ---- the tax site's form --------------------------------------------------------------------------------

/** In the shape of the tax site's upload sheet: a title, notes, headings; its further sheets are missing. */
const TEMPLATE = join(import.meta.dirname, '../../assets/hometax-cash-receipt-template.xls');
/** Counted from 1; above it stands what belongs to the form. */
const FIRST_ROW = 7;
export const MAX_PER_FILE = 1000;
/** For a receipt that the seller issues without knowing the buyer, as the tax service prescribes it. */
export const SELF_ISSUE_NO = '010-000-1234';
/** The receipt lowers the buyer's income tax; 1 would be for a company's expenses. */
const FOR_INCOME = 0;
const MOST = 990_000_000;

export interface Sale {
  id: unknown;
  price?: unknown;
}
export type ReceiptLine = [typeof FOR_INCOME, string, number, number, number, string];

/** A tenth of the price before tax is in every price; both add up to it, to the won. */
const vatOf = (total: number) => {
  const vat = Math.round((total * 10) / 110);
  return { supply: total - vat, vat };
};

const priceOf = ({ price }: Sale): number | null => {
  const isNumber = typeof price === 'number' || (typeof price === 'string' && /^\d+$/.test(price.trim()));
  const amount = isNumber ? Number(price) : Number.NaN;
  return Number.isInteger(amount) && amount >= 1 && amount <= MOST ? amount : null;
};

/** A sale without a price that the tax site takes gets no line. */
export const receiptLines = <Id>(sales: (Sale & { id: Id })[]): { lines: ReceiptLine[]; skipped: Id[] } => {
  const lines: ReceiptLine[] = [];
  const skipped: Id[] = [];
  for (const sale of sales) {
    const total = priceOf(sale);
    if (total === null) {
      skipped.push(sale.id);
      continue;
    }
    const { supply, vat } = vatOf(total);
    lines.push([FOR_INCOME, SELF_ISSUE_NO, total, supply, vat, String(sale.id ?? '').slice(0, 100)]);
  }
  return { lines, skipped };
};

const NOTHING = '현금영수증 파일에 넣을 판매가 없어요. 판매가를 읽은 내역만 넣을 수 있어요.';

/** At most a thousand lines go into a file; the next ones are named `_2`, `_3`. */
export const writeReceipts = (sales: (Sale & { id: string })[], path: string) => {
  const { lines, skipped } = receiptLines(sales);
  if (!lines.length) return { ok: false as const, message: NOTHING, skipped };
  const { utils, readFile, writeFile } = xlsx();
  const { ext } = parse(path);
  const base = ext ? path.slice(0, -ext.length) : path;
  const files: string[] = [];
  for (let from = 0; from < lines.length; from += MAX_PER_FILE) {
    const book = readFile(TEMPLATE, { cellFormula: true, cellStyles: true });
    const sheet = book.Sheets[book.SheetNames[0]!]!;
    // An .xlsx would carry it as an attribute that its columns don't have: strict readers give up there.
    for (const column of sheet['!cols'] ?? []) delete column.level;
    const part = lines.slice(from, from + MAX_PER_FILE);
    utils.sheet_add_aoa(sheet, part, { origin: `A${FIRST_ROW}` });
    for (const at of part.keys()) sheet[`B${FIRST_ROW + at}`].t = 's';
    const number = files.length + 1;
    const file = `${base}${number > 1 ? `_${number}` : ''}${ext || '.xls'}`;
    writeFile(book, file, { bookType: ext.toLowerCase() === '.xlsx' ? 'xlsx' : 'biff8' });
    files.push(file);
  }
  return { ok: true as const, files, n: lines.length, skipped };
};

// ---- plain tables ---------------------------------------------------------------------------------------

/** The first row has the headings. */
export type Table = (string | number | null)[][];

const SHEET = '표';
const LONGEST_NAME = 31;

const write = (table: Table, path: string, name: string, widths?: number[], texts: number[] = []) => {
  const { utils, writeFile } = xlsx();
  const sheet = utils.aoa_to_sheet(table);
  if (widths) sheet['!cols'] = widths.map(wch => ({ wch }));
  for (const column of texts) {
    for (let row = 1; row < table.length; row++) {
      const cell = sheet[utils.encode_cell({ r: row, c: column })];
      if (cell) change(cell, { t: 's', v: String(cell.v) });
    }
  }
  const book = utils.book_new();
  utils.book_append_sheet(book, sheet, (name || SHEET).slice(0, LONGEST_NAME));
  writeFile(book, path, { bookType: 'xlsx' });
  return { ok: true as const, n: table.length - 1 };
};

const SALES_WIDTHS = [6, 6, 18, 50, 14, 10, 10, 10, 10, 12, 12, 10, 16, 8];
/** A long number would be rounded. */
const INVOICE = 12;

export const writeSales = (table: Table, path: string) =>
  write(table, path, '판매 내역', SALES_WIDTHS, [INVOICE]);
export const writeAoa = (table: Table, path: string, sheet: string, widths?: number[]) =>
  write(table, path, sheet, widths);
