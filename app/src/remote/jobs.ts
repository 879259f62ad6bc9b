/** What the user can have done from his phone, one kind of job a row. */
import { isRecord } from '../../contract/page/convert.ts';
import { refuse } from '../../contract/page.ts';
import type { JobResult, JobResults } from '../../contract/server.ts';
import { auto } from './jobs/auto.ts';
import { browse, finder } from './jobs/finder.ts';
import { kream } from './jobs/kream.ts';
import { settings } from './jobs/settings.ts';
import { single } from './jobs/single.ts';
import { stock } from './jobs/stock.ts';
import { type Handler, type Task, TOO_OLD } from './jobs/task.ts';
import { warm } from './jobs/warm.ts';
import { phoneUse } from './phone-use.ts';

const HANDLERS: { [K in keyof JobResults]: Handler<JobResults[K]> } = {
  single,
  finder,
  browse,
  settings,
  auto,
  kream,
  warm,
  stock,
};

/** These alone don't keep the scan in the background from its work. */
const QUIET = ['warm', 'auto'];

export const runJob = async (kind: string, params: unknown, task: Task): Promise<JobResult> => {
  if (!Object.hasOwn(HANDLERS, kind)) return refuse(TOO_OLD);
  if (!QUIET.includes(kind)) void phoneUse();
  return HANDLERS[kind as keyof JobResults](isRecord(params) ? params : {}, task);
};
