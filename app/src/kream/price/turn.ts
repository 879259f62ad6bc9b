/**
 * One job at a time acts on KREAM for the watched prices. Who can't wait asks whether it is free; who can gets his turn
 * in the order of coming; a long job lets those who wait in between two of its pages.
 */
import { after, sleep, uptime } from '../../core/clock.ts';

export type Job = 'load' | 'inv' | 'partner' | 'change' | 'refresh' | 'register' | 'sell' | 'delete' | 'conv';

export interface Turn {
  /** What the same turn goes on with. */
  become(job: Job): void;
  /** Lets those who wait do their work first, then goes on. */
  letIn(): Promise<void>;
  /** Gives the turn back; a second time changes nothing. */
  end(): void;
}

/** The other KREAM tools, which share the login. */
export const others = { areAtWork: () => false };

let holder: { job: Job } | null = null;
let closed = false;
const waiting: (() => void)[] = [];

/** The running job, empty when there is none. */
export const busy = (): Job | '' => holder?.job ?? '';
/** The program ends: nothing is begun any more. */
export const isClosed = () => closed;
export const close = () => {
  closed = true;
  waiting.length = 0;
};

const begin = (first: Job): Turn => {
  let mine: { job: Job } | null = { job: first };
  holder = mine;
  const end = () => {
    if (!mine || holder !== mine) return;
    mine = null;
    holder = null;
    waiting.shift()?.();
  };
  return {
    end,
    become: job => {
      if (mine) mine.job = job;
    },
    letIn: async () => {
      if (!mine || !waiting.length) return;
      const kept = mine;
      const back = new Promise<void>(done => {
        waiting.push(() => {
          holder = kept;
          done();
        });
      });
      holder = null;
      waiting.shift()!();
      await back;
    },
  };
};

/** None while another job has it. */
export const take = (job: Job): Turn | null => (holder || closed ? null : begin(job));

/** Comes when it is this job's turn; never once the program ends. */
export const wait = (job: Job): Promise<Turn> =>
  new Promise(done => {
    if (!holder && !closed) return done(begin(job));
    if (!closed) waiting.push(() => done(begin(job)));
  });

/** For those who would rather give up than wait for long: a job that lets others in does so for them, too. */
export const waitAtMost = (job: Job, ms: number): Promise<Turn | null> =>
  new Promise(done => {
    if (!holder || closed) return done(take(job));
    const come = () => {
      stop();
      done(begin(job));
    };
    const stop = after(ms, () => {
      const place = waiting.indexOf(come);
      if (place >= 0) waiting.splice(place, 1);
      done(null);
    });
    waiting.push(come);
  });

const LOOK_MS = 300;

/** For a long job: whether nobody has the turn within that time. */
export const isFreeWithin = async (ms: number): Promise<boolean> => {
  for (const end = uptime() + ms; holder && uptime() < end; ) await sleep(LOOK_MS);
  return !holder && !closed;
};

// ---- what the user has ordered --------------------------------------------------------------------------

/** Whose order waits or is being carried out: row ids, and `reg:` keys of new asks. */
export const pending = new Set<string>();
let last: Promise<unknown> = Promise.resolve();

/**
 * Orders are carried out one after another, with a pause behind each. Each waits for its turn by itself, and a failed
 * one holds up nobody.
 */
export const queue = (key: string, order: () => Promise<unknown>, pauseMs = 0) => {
  pending.add(key);
  last = last
    .then(order)
    .catch(error => console.error('[kprice]', error))
    .finally(() => pending.delete(key))
    .then(() => (pauseMs ? sleep(pauseMs) : undefined));
};
