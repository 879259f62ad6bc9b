/** Purchases that were typed and are not in the books yet outlive the program: an evening's work may stand there. */
import { open } from 'node:fs/promises';
import { isRecord } from '../../contract/page/convert.ts';
import type { TypedPurchases } from '../../contract/page/erp.ts';
import { Journal } from '../core/journal.ts';
import { handle } from '../core/requests.ts';
import { file, readAt } from '../core/store.ts';

const FILE = 'typed-purchases.json';

/** The new file may bear its name only seconds later, unless it is flushed under that name, too. */
const flush = async (path: string) => {
  const kept = await open(path, 'r+');
  await kept.sync().finally(() => kept.close());
};

const writerOf = (path: string) => {
  const journal = new Journal(() => path);
  return async (typed: TypedPurchases) => {
    const isWritten = await journal.write(() => [JSON.stringify(typed)]);
    // It is there all the same, if perhaps not after a power cut.
    if (isWritten) await flush(path).catch(() => {});
    return isWritten;
  };
};

/** Into the file of whoever has looked last: what he typed just before a logout is his. */
let write: ReturnType<typeof writerOf> | undefined;
let writing: Promise<boolean> | undefined;

export const init = () => {
  handle('erpTyped', async () => {
    await writing;
    const path = file(FILE);
    write = writerOf(path);
    const { source, rows } = readAt<Partial<TypedPurchases>>(path, {});
    return { source: source ?? 'manual', rows: Array.isArray(rows) ? rows.filter(isRecord) : [] };
  });

  /** Answers once they are on the disk; not `ok` where it has refused them. */
  handle('erpTypedKeep', async typed => {
    writing = write?.(typed);
    return { ok: (await writing) === true };
  });
};
