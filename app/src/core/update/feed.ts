/** The announcement of the newest version, and the package that it names. */
import { open, rm } from 'node:fs/promises';
import { join } from 'node:path';
import { isRecord } from '../../../contract/page/convert.ts';
import type { UpdateAnswer } from '../../../contract/server.ts';
import { after } from '../clock.ts';
import { VERSION } from '../health.ts';
import { exchange, isSafe } from '../server-request.ts';

/** A slow line may take its time, but the next check must find this one ended. */
const DOWNLOAD_MS = 50 * 60_000;
/** Several times what the program takes. */
const LARGEST = 500 * 1024 * 1024;

const isAnswer = (answer: unknown): answer is UpdateAnswer =>
  isRecord(answer) &&
  [answer.version, answer.url, answer.sha512, answer.signature].every(text => typeof text === 'string') &&
  VERSION.test(answer.version as string) &&
  Number.isSafeInteger(answer.size) &&
  (answer.size as number) <= LARGEST;

export const newest = async (feed: string): Promise<UpdateAnswer> => {
  const { ok, status, answer } = await exchange(feed, { method: 'GET' });
  if (!ok || !isAnswer(answer)) throw new Error(`no announcement at ${feed} (${status})`);
  const url = new URL(answer.url, feed).href;
  if (!isSafe(url)) throw new Error(`package at ${url}: neither https nor http on 127.0.0.1`);
  return { ...answer, url };
};

/** Fetches the package into the folder; what it holds is still to be proved. */
export const download = async ({ url, size }: UpdateAnswer, folder: string): Promise<string> => {
  const archive = join(folder, 'update.zip');
  const abort = new AbortController();
  const stop = after(DOWNLOAD_MS, () => abort.abort(), { idle: true });
  const target = await open(archive, 'w');
  try {
    const response = await fetch(url, { signal: abort.signal });
    if (!response.ok || !response.body) throw new Error(`no package at ${url} (${response.status})`);
    let received = 0;
    for await (const part of response.body) {
      received += part.length;
      if (received > size) break;
      await target.write(part);
    }
    if (received !== size) throw new Error(`package of ${received} bytes or more instead of ${size}`);
    await target.close();
    return archive;
  } catch (error) {
    await target.close();
    await rm(archive, { force: true });
    throw error;
  } finally {
    stop();
  }
};
