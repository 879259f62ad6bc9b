/** Cash receipts for the user's sales, at the tax site: what the page asks about them, and the schedule by which they come. */
import { after, ago, every, now } from '../core/clock.ts';
import { handle, push } from '../core/requests.ts';
import { Halt } from './hometax/halt.ts';
import { type HometaxRecord, load, save, scheduleIn } from './hometax/record.ts';
import * as receipts from './hometax/run.ts';
import { checked, nextAt } from './hometax/schedule.ts';

export type { Services } from './hometax/run.ts';
export { noteManual, report, withReceipt } from './hometax/run.ts';

const TICK_MS = 60_000;
/** A run that fell due longer ago is the user's to begin. */
const LATE_MS = 10 * 60_000;
const NOTICE_MS = 8000;
const REPORT_MS = 15_000;

/** What is the user's to know comes as an answer. */
const answered = <T>(ask: () => T) => {
  try {
    return ask();
  } catch (error) {
    if (error instanceof Halt) return { ok: false as const, message: error.message };
    throw error;
  }
};

// ---- the schedule ---------------------------------------------------------------------------------------

/** What fell due since the schedule was last looked at. */
const due = (record: HometaxRecord): number | null => {
  const at = record.lastCheck ? nextAt(scheduleIn(record), record.lastCheck) : null;
  return at !== null && at <= now() ? at : null;
};

let toldOf = 0;
const tellMissed = (at: number) => {
  if (at !== toldOf) push('onHtx', { phase: 'missed', at });
  toldOf = at;
};

const tick = () => {
  const record = load();
  if (!scheduleIn(record).on) return;
  const at = due(record);
  save({ ...record, lastCheck: now() });
  if (at === null) return;
  if (ago(at) < LATE_MS) void receipts.run('schedule', null);
  else tellMissed(at);
};

/** The record can't be read or kept: whoever asks is told. */
const tickQuietly = () => void answered(tick);

const setCfg = (given: Parameters<typeof checked>[0]) => {
  // What has fallen due by the old schedule still counts; the new one begins now.
  tickQuietly();
  save({ ...load(), cfg: checked(given), lastCheck: now() });
  receipts.report(false);
  return receipts.view();
};

/** The program was closed at the time, or nothing can come of the schedule any more. */
const tellAtStart = () => {
  const missed = answered(() => due(load()));
  if (typeof missed === 'number') after(NOTICE_MS, () => tellMissed(missed), { idle: true });
  else if (missed) {
    const { message } = missed;
    after(NOTICE_MS, () => push('onHtx', { phase: 'step', step: 'error', message }), { idle: true });
  }
};

/** After each login: the maker's server hears nothing from strangers. */
export const startBackground = () => {
  after(REPORT_MS, () => receipts.report(false), { idle: true });
};

export const start = (services: receipts.Services) => {
  receipts.init(services);
  tellAtStart();
  every(TICK_MS, tickQuietly, { idle: true });

  handle('htxGet', () => answered(receipts.view));
  handle('htxSet', cfg => (cfg ? answered(() => setCfg(cfg)) : { ok: false }));
  handle('htxRun', range => receipts.run('now', range));
  handle('htxDone', () => answered(receipts.markIssued));
  handle('htxCancel', () => answered(receipts.cancelPending));
};
