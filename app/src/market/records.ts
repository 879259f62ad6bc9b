/** What the market windows write down about their work, for finding out later why something was slow or missing. */
import { today } from '../core/clock.ts';
import { read, write } from '../core/store.ts';

const SPEED_LOG = 'speed-log.json';
const SPEED_ENTRIES = 300;
const DIAG = 'market-diag.json';

/** What one lookup tells of its way. Nothing private may stand in it: the user sends it along with a report. */
export interface Diag {
  steps: string[];
  [field: string]: unknown;
}

/** Notes on which page something was missing. Its query stays out: it may hold what is private. */
export const noteWhere = ({ steps }: Diag, { url }: { url: string }) =>
  steps.push(`at:${URL.parse(url)?.pathname ?? ''}`);

/**
 * A finished job; a product that auto sourcing has looked up; or a window that was closed because its page had grown too
 * heavy or, with 0, no longer answered.
 */
export type SpeedLogEntry = { kind: string } & (
  | {
      op: string;
      urgent: boolean;
      /** Milliseconds in the queue, and at work. */
      wait: number;
      run: number;
      ok: boolean;
      err?: string;
      steps?: string[];
    }
  | { op: 'item-stage1'; model: string; run: number; ok: true; grouped: boolean; cached: boolean }
  | { recycle: number }
);

export const speedLog = (entry: SpeedLogEntry) => {
  const kept = read<unknown[]>(SPEED_LOG, []);
  const list = Array.isArray(kept) ? kept : [];
  write(SPEED_LOG, [...list, { at: today().toISOString(), ...entry }].slice(-SPEED_ENTRIES));
};

export const setDiag = (name: string, fields: object) =>
  write(DIAG, { ...read(DIAG, {}), [name]: { at: today().toISOString(), ...fields } });
