/**
 * The only source of time in the main process: `now` is the computer's clock, for what is stored, shown or told to
 * others; `uptime` is for spans, since that clock can be set back or forward at any moment. A test moves both forward
 * with `advance`; whatever falls due on the way runs in its order, at its own moment.
 */

interface Timer {
  due: number;
  run: () => void;
  handle?: NodeJS.Timeout;
  /** Does not by itself keep the process alive. */
  idle: boolean;
}

const timers = new Set<Timer>();
let ahead = 0;

export const now = () => Date.now() + ahead;
export const today = () => new Date(now());

/** Whole milliseconds since the program began. Means nothing to another run of it. */
export const uptime = () => Math.floor(performance.now()) + ahead;

/** How long ago that was: endless for a time that lies ahead, which was noted while the computer's clock was wrong. */
export const ago = (at: number): number => {
  const ms = now() - at;
  return ms >= 0 ? ms : Number.POSITIVE_INFINITY;
};

/** How long it still is until then. Nothing is put off by more than `most`: what is comes from a wrong clock. */
export const left = (until: number, most: number): number => {
  const ms = until - now();
  return ms > 0 && ms <= most ? ms : 0;
};

const disarm = (timer: Timer) => {
  // Of an idle one Node would keep a trace until it was due.
  timer.handle?.ref();
  clearTimeout(timer.handle);
  delete timer.handle;
};

const arm = (timer: Timer) => {
  disarm(timer);
  timer.handle = setTimeout(fire, Math.max(0, timer.due - uptime()), timer);
  if (timer.idle) timer.handle.unref();
};

const fire = (timer: Timer) => {
  disarm(timer);
  if (timers.delete(timer)) timer.run();
};

/** Runs once after `ms`; gives back the way to call it off. */
export const after = (ms: number, run: () => void, { idle = false } = {}): (() => void) => {
  const timer: Timer = { due: uptime() + ms, run, idle };
  timers.add(timer);
  arm(timer);
  return () => {
    disarm(timer);
    timers.delete(timer);
  };
};

/** Runs every `ms` until it is called off. */
export const every = (ms: number, run: () => void, options: { idle?: boolean } = {}): (() => void) => {
  const next = () => {
    stop = after(ms, next, options);
    run();
  };
  let stop = after(ms, next, options);
  return () => stop();
};

export const sleep = (ms: number) => new Promise<void>(done => after(ms, done));

/** The task's result, or a failure named `what` when it takes longer than `ms`. */
export const within = <T>(ms: number, task: Promise<T>, what: string): Promise<T> =>
  new Promise((done, fail) => {
    const stop = after(ms, () => fail(new Error(`${what}: no end within ${ms} ms`)));
    task.then(done, fail).finally(stop);
  });

/** Lets tasks that wait on finished promises run on. */
const settle = () => new Promise<void>(done => setImmediate(done));

export const advance = async (ms: number) => {
  const end = uptime() + ms;
  for (;;) {
    await settle();
    const next = [...timers].sort((a, b) => a.due - b.due)[0];
    if (!next || next.due > end) break;
    ahead += Math.max(0, next.due - uptime());
    fire(next);
  }
  ahead += Math.max(0, end - uptime());
  for (const timer of timers) arm(timer);
};
