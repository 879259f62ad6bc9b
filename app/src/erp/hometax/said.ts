/** What the tax site's own words mean. */
import { FILE_WORDS, LIST_WORDS } from './marks.ts';

/** Whether the site takes the file, by these words of it; null where they don't say. */
export const takesFile = (text: string): boolean | null => {
  if (FILE_WORDS.fault.test(text.replaceAll(FILE_WORDS.none, ''))) return false;
  if (FILE_WORDS.success.test(text)) return true;
  return FILE_WORDS.progress.test(text) ? null : false;
};

/** Whether a question is about issuing the receipts, and so not the program's to answer. */
export const asksToIssue = (text: string) => FILE_WORDS.issue.test(text) && !FILE_WORDS.verify.test(text);

const isIssued = (state: string) =>
  !LIST_WORDS.fault.test(state) &&
  (LIST_WORDS.issued.test(state) || (LIST_WORDS.issue.test(state) && !LIST_WORDS.open.test(state)));

const COUNT = /^\d{1,4}$/;

/** From the line of a file in the site's list: how many receipts were issued, or null where that is not over yet. */
export const issuedIn = (cells: string[]): { count: number | null } | null => {
  const state = cells.find(cell => LIST_WORDS.state.test(cell) && !LIST_WORDS.button.test(cell)) ?? '';
  if (!isIssued(state)) return null;
  const [first, second] = cells.map(cell => cell.replaceAll(',', '')).filter(cell => COUNT.test(cell));
  return { count: first === undefined ? null : Number(second ?? first) };
};
