/** Reads one file on a thread of its own and hands its rows over in parts, each when it is asked for. */
import { readFileSync, statSync } from 'node:fs';
import { parentPort, workerData } from 'node:worker_threads';
import { readCsv } from './csv.ts';
import { messageOf, NOT_A_FILE, TOO_LARGE, TOO_MUCH, UNSUPPORTED } from './failure.ts';
import { MAX_BYTES, MAX_TEXT } from './limits.ts';
import type { Read, Row } from './row.ts';
import { readXlsx } from './xlsx.ts';

/** Small enough that taking a part over does not hold up the window. */
const ROWS_AT_ONCE = 200;

const READERS: Record<string, (bytes: Buffer) => Read> = {
  '.xlsx': readXlsx,
  '.csv': readCsv,
  '.txt': readCsv,
};

/** The rows, or why there are none. */
const read = (path: string): Read | string => {
  const file = statSync(path);
  if (!file.isFile()) return NOT_A_FILE;
  if (file.size > MAX_BYTES) return TOO_LARGE;
  const bytes = readFileSync(path);
  const reader = READERS[/\.[^.]*$/.exec(path.toLowerCase())?.[0] ?? ''];
  return reader ? reader(bytes) : UNSUPPORTED;
};

const tryRead = (path: string) => {
  try {
    return read(path);
  } catch (error) {
    return messageOf(error);
  }
};

const port = parentPort!;

let handedOver = 0;
const handOver = (rows: IteratorObject<Row>) => {
  const part: Row[] = [];
  while (part.length < ROWS_AT_ONCE) {
    const { done, value } = rows.next();
    if (done) break;
    for (const cell of value.cells) handedOver += cell.length;
    if (handedOver > MAX_TEXT) throw new Error(TOO_MUCH);
    part.push(value);
  }
  port.postMessage(part);
};

const result = tryRead(workerData);
if (typeof result === 'string') port.postMessage(result);
else {
  port.postMessage({ tab: result.tab });
  const rows = Iterator.from(result.rows).filter(({ cells }) => cells.some(cell => cell));
  port.on('message', () => handOver(rows));
  // One part is made while the one before it is taken over.
  handOver(rows);
  handOver(rows);
}
