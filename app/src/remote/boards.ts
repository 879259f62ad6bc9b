/** Boards that the user looks at on his phone: sent anew every few seconds until he has looked away for a while. */
import { type KreamArea, PATHS } from '../../contract/server.ts';
import { currentAsker } from '../core/asker.ts';
import { sleep, uptime } from '../core/clock.ts';
import { authedOnce } from '../core/server-client.ts';
import { kreamTools } from './kream-tools.ts';

const LOOK_MS = 20_000;
const AUTO_MS = 3000;
const KREAM_MS = 2500;

/** Gives the function to call whenever the phone is seen looking. */
const board = (path: string, gapMs: number, read: () => Promise<object | null>) => {
  let until = 0;
  let isSending = false;

  const send = async () => {
    const isAsker = currentAsker();
    while (uptime() < until && isAsker()) {
      const body = await read().catch(() => null);
      if (body && isAsker()) await authedOnce('POST', path, body).catch(() => {});
      await sleep(gapMs);
    }
    isSending = false;
  };

  return () => {
    until = uptime() + LOOK_MS;
    if (isSending) return;
    isSending = true;
    void send();
  };
};

export const watchAuto = board(PATHS.phoneAutoBoard, AUTO_MS, async () => {
  const { autoBoard } = await import('./auto-board.ts');
  return { data: await autoBoard() };
});

const kreamBoard = (area: KreamArea) =>
  board(PATHS.phoneKreamBoard, KREAM_MS, async () => {
    const data = await kreamTools.board?.(area);
    return data ? { area, data } : null;
  });
const kreamBoards = {
  storage: kreamBoard('storage'),
  bids: kreamBoard('bids'),
  asks: kreamBoard('asks'),
  sales: kreamBoard('sales'),
};
export const watchKream = (area: KreamArea) => {
  if (kreamTools.board) kreamBoards[area]();
};
