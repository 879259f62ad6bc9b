/** A record of every price that the program has changed, asked or taken, for the user. */
import { today } from '../../core/clock.ts';
import { read, write } from '../../core/store.ts';

const FILE = 'kprice-log.json';
const MOST = 500;

export interface LogEntry {
  /** Empty while KREAM has not given the ask a number. */
  id: string;
  model: string;
  size: string;
  from: number | null;
  to: number;
  auto: boolean;
  [more: string]: unknown;
}

export const note = (entry: LogEntry) => {
  const old: unknown = read(FILE, []);
  const entries = Array.isArray(old) ? old : [];
  write(FILE, [{ at: today().toISOString(), ...entry }, ...entries].slice(0, MOST));
};
