/** Reads one file on a thread of its own and hands its rows over in parts, each when it is asked for. */
import { readFileSync, statSync } from 'node:fs';
import { parentPort, workerData } from 'node:worker_threads';
import { readCsv } from './csv.ts';
import { messageOf, NOT_A_FILE, TOO_LARGE, UNSUPPORTED } from './failure.ts';
import { MAX_BYTES } from './limits.ts';
import { readXlsx } from './xlsx.ts';

/** Small enough that taking a part over does not hold up the window. */
const ROWS_AT_ONCE = 200;

const READERS: Record<string, (bytes: Buffer) => string[][]> = {
  '.xlsx': readXlsx,
  '.csv': readCsv,
  '.txt': readCsv,
};

/** The rows, or why there are none. */
const read = (path: string): string[][] | string => {
  const file = statSync(path);
  if (!file.isFile()) return NOT_A_FILE;
  if (file.size > MAX_BYTES) return TOO_LARGE;
  const bytes = readFileSync(path);
  const reader = READERS[/\.[^.]*$/.exec(path.toLowerCase())?.[0] ?? ''];
  return reader ? reader(bytes).filter(row => row.some(cell => cell)) : UNSUPPORTED;
};

const tryRead = (path: string) => {
  try {
    return read(path);
  } catch (error) {
    return messageOf(error);
  }
};

const port = parentPort!;
const result = tryRead(workerData);
if (typeof result === 'string') port.postMessage(result);
else {
  const handOver = () => port.postMessage(result.splice(0, ROWS_AT_ONCE));
  port.on('message', handOver);
  handOver();
}
