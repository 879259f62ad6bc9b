/** What can be done to a run from outside while it works: hold it, let it go on, end it. */
import { change } from '../../contract/change.ts';
import { sleep, uptime } from '../core/clock.ts';

const PAUSE_STEP_MS = 200;

export const runSwitch = () => {
  const state = { busy: false, stopped: false, paused: false, reason: '' };
  return {
    get busy() {
      return state.busy;
    },
    get stopped() {
      return state.stopped;
    },
    get paused() {
      return state.paused;
    },
    /** Why the run ended by itself; empty when the user has stopped it. */
    get stopReason() {
      return state.reason;
    },
    isStopped: () => state.stopped,
    /** Takes the tool for a run; `false` while another one has it. */
    begin: () =>
      !state.busy && Boolean(change(state, { busy: true, stopped: false, paused: false, reason: '' })),
    end: () => void change(state, { busy: false, paused: false }),
    /** Also while nothing runs; the next run begins anew. */
    stop: () => {
      change(state, { stopped: true, paused: false });
      return { ok: true as const };
    },
    /** The run can't go on. The first reason stays. */
    halt: (reason: string) => {
      if (!state.stopped) change(state, { stopped: true, paused: false, reason });
    },
    pause: (on: boolean) => {
      if (!state.busy) return { ok: false as const };
      state.paused = on && !state.stopped;
      return { ok: true as const, paused: state.paused };
    },
    whilePaused: async () => {
      while (state.paused && !state.stopped) await sleep(PAUSE_STEP_MS);
    },
  };
};
export type RunSwitch = ReturnType<typeof runSwitch>;

const MINUTE_MS = 60_000;
const SLACK_MS = 20;

/** Lets so many begin in any minute and holds up the others. */
export const perMinute = (most: number) => {
  let starts: number[] = [];
  return async (isOver = () => false) => {
    for (;;) {
      starts = starts.filter(at => uptime() - at < MINUTE_MS);
      if (isOver()) return;
      if (starts.length < most) return void starts.push(uptime());
      const wait = MINUTE_MS - (uptime() - starts[0]!) + SLACK_MS;
      const end = uptime() + wait;
      while (uptime() < end && !isOver()) await sleep(Math.min(end - uptime(), 500));
    }
  };
};
