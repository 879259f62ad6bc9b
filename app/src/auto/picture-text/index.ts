/**
 * Reads what is written in the pictures of a product's page. Windows does the reading: elsewhere nothing is read. One
 * page is read at a time in the whole program, and none of it ever fails.
 */

import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { change } from '../../../contract/change.ts';
import type { DetailMedia } from '../../mall/index.ts';
import { about, note } from './diagnosis.ts';
import { fetchPicture, picturesInFrames } from './fetching.ts';
import { recognise } from './recognition.ts';
import { type Browser, openDecoder } from './tiles.ts';

const MOST_PICTURES = 6;
const MOST_LINES = 300;

export type { Browser } from './tiles.ts';

let browser: Browser;
export const useBrowser = (given: Browser) => {
  browser = given;
};

let last: Promise<unknown> = Promise.resolve();

const cleaned = (lines: unknown[]) =>
  lines
    .map(line => String(line).replace(/\s+/g, ' ').trim())
    .filter(Boolean)
    .slice(0, MOST_LINES);

const read = async (addresses: string[]): Promise<string[]> => {
  change(about, { fetched: 0, tiles: 0, psOk: null, err: '' });
  const folder = await mkdtemp(join(tmpdir(), 'pelvane-text-'));
  const decoder = openDecoder(browser);
  try {
    const tiles: string[] = [];
    for (const [at, address] of addresses.entries()) {
      const picture = await fetchPicture(address);
      if (!picture) continue;
      about.fetched++;
      tiles.push(...(await decoder.cut(picture, join(folder, String(at)))));
      about.tiles = tiles.length;
    }
    return tiles.length ? cleaned(await recognise(tiles, folder)) : [];
  } finally {
    await decoder.close();
    await rm(folder, { recursive: true, force: true }).catch(() => {});
  }
};

const linesIn = (addresses: string[]): Promise<string[]> => {
  const wanted = [...new Set(addresses.filter(address => address.startsWith('https://')))];
  if (!wanted.length) return Promise.resolve([]);
  const turn = last.then(() => read(wanted.slice(0, MOST_PICTURES))).catch(error => note(error) ?? []);
  last = turn;
  return turn;
};

/** The pictures in its frames come first: there malls put what the seller says himself. */
export const linesOf = async ({ imgs, frames }: DetailMedia): Promise<string[]> =>
  process.platform === 'win32' ? linesIn([...(await picturesInFrames(frames)), ...imgs]) : [];
