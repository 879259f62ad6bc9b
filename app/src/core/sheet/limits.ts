export const MAX_BYTES = 20 * 1024 * 1024;
/** Counted before blank rows are left out. */
export const MAX_ROWS = 20_000;
export const MAX_COLS = 30;
