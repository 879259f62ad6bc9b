/**
 * By which marks the program knows KREAM's pages stands beside its readers. This tells, on the real page, which of them
 * are still there: how often a selector fits, or whether the text has the words. It presses nothing.
 */
import { sleep } from '../../core/clock.ts';
import { inPage } from '../../core/page-script.ts';
import { headOf, load, openWork, run, type WorkWindow } from '../../kream/work-window.ts';
import type { Report } from './report.ts';

const SETTLED_MS = 3000;

type Marks = Record<string, unknown>;

const find = (marks: Marks) => {
  const text = document.body.innerText;
  const count = (mark: string) => {
    try {
      return document.querySelectorAll(mark).length;
    } catch {
      return 0;
    }
  };
  const says = (mark: string) => {
    try {
      return new RegExp(mark, 'm').test(text);
    } catch {
      return false;
    }
  };
  const texts = Object.entries(marks).filter(
    (entry): entry is [string, string] => typeof entry[1] === 'string',
  );
  return Object.fromEntries(texts.map(([name, mark]) => [name, count(mark) || says(mark)]));
};

export const inWork = async <T>(look: (win: WorkWindow) => Promise<T>) => {
  const win = await openWork();
  try {
    return await look(win);
  } finally {
    win.close();
  }
};

/** Whether the page is one that the user can work on; then its marks are told. */
export const tellMarks = async (
  win: WorkWindow,
  report: Report,
  path: string,
  marks: Record<string, Marks>,
) => {
  await load(win, path);
  await sleep(SETTLED_MS);
  const { answers, halt } = await headOf(win);
  report.check(path, answers && !halt, halt);
  if (!answers || halt) return false;
  for (const [name, group] of Object.entries(marks)) report.note(name, await run(win, inPage(find, group)));
  return true;
};
