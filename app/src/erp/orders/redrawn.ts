/** Lists that take their period and page in the page itself, and are then drawn anew. */
import { inPage, type Script } from '../../core/page-script.ts';
import type { Run } from './frame.ts';

export interface SearchMarks {
  /** What is drawn anew. */
  list: string;
  start: string;
  end: string;
  /** The number of the page. */
  page: string;
  search: string;
}

const LIST_MS = 12_000;

/** In the page: what it shows now is marked as old. */
const ask = (marks: SearchMarks, values: Record<'start' | 'end' | 'page', string>) => {
  const fields = (['start', 'end', 'page'] as const).map(name => ({
    field: document.querySelector<HTMLInputElement>(marks[name]),
    value: values[name],
  }));
  const button = document.querySelector<HTMLElement>(marks.search);
  if (!button || fields.some(({ field }) => !field)) return false;
  for (const { field, value } of fields) {
    field!.value = value;
    field!.dispatchEvent(new Event('change', { bubbles: true }));
  }
  for (const old of document.querySelector(marks.list)?.children ?? []) old.setAttribute('data-jw-old', '');
  button.click();
  return true;
};
const isDrawn = (list: string) => {
  const box = document.querySelector(list);
  return box !== null && box.children.length > 0 && !box.querySelector(':scope > [data-jw-old]');
};

/** The list of that period and page; nothing when the page doesn't take them, or shows nothing new in time. */
export const setPeriodPage = async <T>(
  run: Run,
  marks: SearchMarks,
  script: Script<T>,
  [start, end]: [string, string],
  page: number,
): Promise<T | undefined> => {
  const isAsked = await run.look(inPage(ask, marks, { start, end, page: String(page) }), 3000);
  if (!isAsked || !(await run.within(() => run.look(inPage(isDrawn, marks.list)), LIST_MS))) return undefined;
  return run.look(script, 5000);
};
