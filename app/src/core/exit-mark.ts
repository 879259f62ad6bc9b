/** Whether the last run ended in order. A crash, a kill or a quit that took too long leaves the mark as it stands. */
import { read, write } from './user-files.ts';

const EXIT_FILE = 'last-exit.json';

/** Marks this run as not ended yet; tells how the last one ended, in order if nothing is known. */
export const beginRun = (): boolean => {
  const { clean } = read<{ clean?: unknown }>(EXIT_FILE, {});
  write(EXIT_FILE, { clean: false });
  return clean !== false;
};

export const endRun = () => write(EXIT_FILE, { clean: true });
