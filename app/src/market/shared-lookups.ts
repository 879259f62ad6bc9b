/** Lookups that several callers want at once run once, and what they found is served again for a while. */
import { uptime } from '../core/clock.ts';

const RECENT_MS = 600_000;

/** Who waits for a lookup. */
export interface Caller<Early extends unknown[]> {
  /** Whether he no longer wants the answer. */
  isStale?: (() => boolean) | null;
  /** He is a user who looks on. */
  urgent?: boolean;
  /** What is known before the lookup is done. */
  onEarly?: ((...early: Early) => void) | null;
}

/** All callers of one running lookup, as the lookup sees them. */
export interface Callers<Early extends unknown[]> {
  /** Nobody wants the answer any more. From then on the lookup takes no new callers. */
  isStale(): boolean;
  isUrgent(): boolean;
  early(...early: Early): void;
  /** What it finds is not for others: it broke off on its way, or the user has chosen another product meanwhile. */
  readonly wentStale: boolean;
}

const tell = <Early extends unknown[]>({ onEarly }: Caller<Early>, early: Early) => {
  try {
    onEarly?.(...early);
  } catch (error) {
    console.error('early answer of a market lookup:', error);
  }
};

class Group<Early extends unknown[]> implements Callers<Early> {
  wentStale = false;
  #isUnwanted = false;
  readonly #callers: Caller<Early>[] = [];
  readonly #leave: () => void;
  #last: Early | null = null;

  constructor(leave: () => void) {
    this.#leave = leave;
  }

  join(caller: Caller<Early>) {
    this.#callers.push(caller);
    if (this.#last) tell(caller, this.#last);
  }

  isStale() {
    if (!this.#isUnwanted && this.#callers.every(({ isStale }) => isStale?.())) {
      this.#isUnwanted = true;
      this.outdate();
    }
    return this.#isUnwanted;
  }

  isUrgent = () => this.#callers.some(({ urgent, isStale }) => urgent && !isStale?.());

  /** Only who waits already gets the answer. */
  outdate() {
    this.wentStale = true;
    this.#leave();
  }

  early(...early: Early) {
    this.#last = early;
    for (const caller of this.#callers) tell(caller, early);
  }
}

interface Running {
  // biome-ignore lint/suspicious/noExplicitAny: lookups of all kinds run side by side, each under keys of its own
  group: Group<any>;
  answer: Promise<unknown>;
}
const inflight = new Map<string, Running>();

/** Joins the lookup that runs under this key, or starts it. */
export const once = <T, Early extends unknown[] = []>(
  key: string,
  caller: Caller<Early>,
  lookUp: (callers: Callers<Early>) => Promise<T>,
): Promise<T> => {
  const running = inflight.get(key);
  if (running) {
    running.group.join(caller);
    return running.answer as Promise<T>;
  }
  const leave = () => {
    if (inflight.get(key)?.group === group) inflight.delete(key);
  };
  const group = new Group<Early>(leave);
  group.join(caller);
  const answer = lookUp(group).finally(leave);
  inflight.set(key, { group, answer });
  return answer;
};

/** The callers of a lookup that nobody else may join. */
export const alone = <Early extends unknown[]>(caller: Caller<Early>): Callers<Early> => {
  const group = new Group<Early>(() => {});
  group.join(caller);
  return group;
};

// ---- what was found lately ------------------------------------------------------------------------------

const recent = new Map<string, { at: number; result: object }>();

/** A copy of what was found under this key in the last ten minutes. */
export const recentResult = <T extends object>(key: string): (T & { cached: true }) | null => {
  const entry = recent.get(key);
  if (!entry || uptime() - entry.at >= RECENT_MS) return null;
  return { ...(structuredClone(entry.result) as T), cached: true };
};

export const keepResult = (key: string, result: object) => {
  for (const [old, { at }] of recent) if (uptime() - at >= RECENT_MS) recent.delete(old);
  recent.set(key, { at: uptime(), result: structuredClone(result) });
};

/** Forgets what was found for this model, and what is being found, with whatever options. */
export const forgetResults = (market: string, model: string) => {
  const key = `${market}:${model}`;
  const isOf = (other: string) => other === key || other.startsWith(`${key}:`);
  for (const kept of recent.keys()) if (isOf(kept)) recent.delete(kept);
  for (const [running, { group }] of inflight) if (isOf(running)) group.outdate();
};
