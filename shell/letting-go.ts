/** A page that hangs would never let anybody go on to the next one: the browser asks it first, and waits. */
import type { Session } from './connection.ts';

/** A page that is to be left and doesn't answer for so long hangs. */
const HANGS_MS = 3000;
/** The next of its scripts may hang as well. */
const ENDED_MS = 200;
const MOST_TRIES = 10;
/** Whoever can't be reached so many times in a row goes, with all that he shows. */
const MOST_LOST = 3;

export interface Left {
  session: Session;
  /** Ends when the page answers. One that hangs does nothing more by itself then. */
  heard: (hangs: boolean) => Promise<unknown>;
  /** The page that is to be left still stands there. */
  isHere: () => boolean;
  /** The next one is under way. */
  isGoing: () => boolean;
  close: () => void;
}

const pause = (ms: number) => new Promise(done => setTimeout(done, ms));

/** Called before the journey begins: once the next page is under way, one that hangs may be out of reach. */
export const letGo = async (left: Left) => {
  await wake(left);
  watch(left).catch(() => {});
};

/** A page that hangs gets its running script ended, and the next of them. False if it can't even be reached. */
const wake = async ({ session, heard, isHere }: Left) => {
  let hangs = true;
  const hear = (answer: Promise<unknown>) =>
    answer
      .catch(() => {})
      .then(() => {
        hangs = false;
      });
  await Promise.race([hear(heard(false)), pause(HANGS_MS)]);
  if (!hangs || !isHere()) return true;

  let isReached = false;
  // What the browser keeps from this page it gives to the next one, whose script must not end.
  const endScript = async () => {
    await session.send('Performance.getMetrics');
    isReached = true;
    if (hangs && isHere()) await session.send('Runtime.terminateExecution');
  };
  const awake = hear(heard(true));
  // Nor does a page answer of which nothing has come yet: it is left after the last try.
  for (let tries = 0; hangs && isHere() && tries < MOST_TRIES; tries++) {
    endScript().catch(() => {});
    await Promise.race([awake, pause(ENDED_MS)]);
  }
  return isReached || !hangs || !isHere();
};

/** It may begin to hang only when the browser asks whether it can go. */
const watch = async (left: Left) => {
  const isHere = () => left.isHere() && left.isGoing();
  await pause(ENDED_MS);
  for (let lost = 0; isHere(); await pause(HANGS_MS)) {
    lost = (await wake({ ...left, isHere })) ? 0 : lost + 1;
    if (lost === MOST_LOST) return left.close();
  }
};
