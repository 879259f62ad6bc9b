/** For finding out what has changed on KREAM's selling page: where a job came to nothing, and what had been sent. */
import { run, type WorkWindow } from '../work-window.ts';
import { sheetShape, whereItStands } from './sell-page.ts';

const SHOWN = 600;
const MOST_SENT = 10;
const MOST_ANSWERS = 20;

/** `trail`: how the page took each answer to its questions. */
export const trace = async (win: WorkWindow, about: string[], trail: readonly string[] = []) => {
  const shown = async (script: typeof whereItStands | typeof sheetShape) =>
    JSON.stringify((await run<unknown>(win, script, 2000)) ?? null).slice(0, SHOWN);
  const sent = win.writes.list.slice(-MOST_SENT).map(({ path, status }) => `${path}:${status}`);
  const answers = trail.slice(-MOST_ANSWERS).join();
  console.log('[kasks]', ...about, await shown(whereItStands), ...sent, await shown(sheetShape), answers);
};
