export const MAX_BYTES = 20 * 1024 * 1024;
/** Counted before blank rows are left out. */
export const MAX_ROWS = 20_000;
export const MAX_COLS = 30;
/** Characters of all cells together: a tiny workbook can show one long text a million times. */
export const MAX_TEXT = 50_000_000;
