/** What the commands of a command file get, and in which form each is said. */
import type { Tools } from '../tools.ts';

export interface Order {
  /** All that the file says. Beside its own member a command finds its options there. */
  said: Record<string, unknown>;
  /** The probe folder. */
  folder: string;
  /** Writes a line into the answer file. */
  answer(line: object): void;
  tools: Tools;
}

/** The record that it gives back is its answer, or the last one of several. */
type Run<Value> = (order: Order, value: Value) => unknown;

export interface Command {
  fits(value: unknown): boolean;
  run: Run<never>;
}

export const yes = (run: Run<unknown>): Command => ({ fits: Boolean, run });

export const text = (run: Run<string>, form = /./): Command => ({
  fits: value => typeof value === 'string' && form.test(value),
  run,
});

export const list = (run: Run<unknown[]>): Command => ({ fits: Array.isArray, run });

export const record = (run: Run<Record<string, unknown>>): Command => ({
  fits: value => typeof value === 'object' && value !== null && !Array.isArray(value),
  run,
});

/** An option in milliseconds. */
export const ms = (value: unknown, otherwise: number) =>
  typeof value === 'number' && value >= 0 ? value : otherwise;

export const reasonOf = (error: unknown) => (error instanceof Error ? error.message : String(error));
