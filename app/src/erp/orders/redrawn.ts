/** Lists that take their period and page in the page itself, and are then drawn anew. */
import { uptime } from '../../core/clock.ts';
import { inPage, type Script } from '../../core/page-script.ts';
import { afterPress, callsOf } from './calls.ts';
import type { Pressed } from './controls.ts';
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

interface Shown {
  rows: readonly unknown[];
}

const LIST_MS = 15_000;
/** What the page itself has asked for at first must not come in between, however slow the mall is. */
const FIRST_MS = 3000;

/** In the page: what the list shows now, or that it shows nothing. */
const markOld = (list: string) => {
  const box = document.querySelector(list);
  for (const old of box?.children ?? []) old.setAttribute('data-jw-old', '');
  const mark = document.createElement('i');
  mark.hidden = true;
  mark.setAttribute('data-jw-old', '');
  box?.append(mark);
};
const isDrawn = (list: string, mayBeEmpty: boolean) => {
  const box = document.querySelector(list);
  return (
    box !== null && !box.querySelector(':scope > [data-jw-old]') && (mayBeEmpty || box.children.length > 0)
  );
};

/** Opens the page of such a list: what it asks for by itself is heard from the beginning. */
export const openDrawn = async (run: Run, url: string, selector: string) => {
  const calls = await callsOf(run);
  calls.open.clear();
  return run.open(url, selector);
};

/**
 * Acts in the page and reads the list that it then draws; null when there is nothing to act on, undefined when nothing new
 * comes in time, or an error. A page that takes no period is read once as it opened. A list is emptied at times before it
 * is filled: only one that stays so is empty.
 */
export const redraw = async <T extends Shown>(
  run: Run,
  list: string,
  act: Script<Pressed>,
  script: Script<T>,
): Promise<T | null | undefined> => {
  const isNew = (mayBeEmpty: boolean) => run.look(inPage(isDrawn, list, mayBeEmpty));
  const calls = await callsOf(run);
  const began = uptime();
  const isAtRest = () => !calls.open.size && uptime() - began > FIRST_MS;
  await run.within(async () => (await isNew(false)) || isAtRest(), LIST_MS);
  await run.look(inPage(markOld, list));
  const { failed } = calls;
  const drawn = await afterPress(run, act, () => isNew(false), LIST_MS);
  if (drawn === null) {
    if (run.pages) return null;
    run.isShort = true;
    return run.weigh(await run.look(script, 5000));
  }
  const seen = drawn || (await isNew(true)) ? await run.weigh(await run.look(script, 5000)) : undefined;
  return seen?.rows.length || calls.failed === failed ? seen : undefined;
};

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
  button.click();
  return true;
};

/** The list of that period and page; null when the page doesn't take them, undefined when it shows nothing new in time. */
export const setPeriodPage = <T extends Shown>(
  run: Run,
  marks: SearchMarks,
  script: Script<T>,
  [start, end]: [string, string],
  page: number,
): Promise<T | null | undefined> =>
  redraw(run, marks.list, inPage(ask, marks, { start, end, page: String(page) }), script);
