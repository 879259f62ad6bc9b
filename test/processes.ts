import { readdirSync, readFileSync } from 'node:fs';

/** Whether some process was started with that text, the path of a folder for example. */
export const isRunning = (text: string) =>
  readdirSync('/proc').some(pid => {
    try {
      return /^\d+$/.test(pid) && readFileSync(`/proc/${pid}/cmdline`, 'utf8').includes(text);
    } catch {
      return false;
    }
  });
