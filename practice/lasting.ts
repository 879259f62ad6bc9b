/** What lasts of the practice world when the program ends: a person finds again what he has done there. */
import { serialize } from 'node:v8';
import { keepWorld, keptWorld } from './kept-world.js';

export interface Lasting {
  /** The record of that name as it was left, else a new one. What is put into it lasts, but for functions. */
  record: <T extends object>(name: string, make: () => T) => T;
  /** Never fails. */
  save: () => void;
}

/** The world of a test ends with it. */
export const PASSING: Lasting = { record: (_, make) => make(), save: () => {} };

type Records = Record<string, object>;

const withoutFunctions = (record: object) =>
  Object.fromEntries(Object.entries(record).filter(([, value]) => typeof value !== 'function'));

export const lastingIn = (dataDir: string): Lasting => {
  const left: Records = keptWorld(dataDir) ?? {};
  const open: Records = {};
  let saved: Buffer | undefined;

  return {
    record: (name, make) => {
      const record = Object.assign(make(), left[name]);
      open[name] = record;
      return record;
    },
    save: () => {
      const now = Object.entries(open).map(([name, record]) => [name, withoutFunctions(record)]);
      try {
        // In one piece: what two records share they share again.
        const bytes = serialize({ ...left, ...Object.fromEntries(now) });
        if (saved?.equals(bytes)) return;
        keepWorld(dataDir, bytes);
        saved = bytes;
      } catch (error) {
        console.error(`The practice world could not be kept: ${error}`);
      }
    },
  };
};
