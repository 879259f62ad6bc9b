/** The parts that are still to come. */
import type { Engine, Parts } from './parts.ts';

const missing = (part: string) => (): never => {
  const call = (name: string | symbol) => () => {
    throw new Error(`auto sourcing: ${part}.${String(name)} is missing`);
  };
  return new Proxy({}, { get: (_, name) => call(name) }) as never;
};

export const atRest = {
  head: missing('head'),
  pages: missing('pages'),
  benefits: missing('benefits'),
  /** Finds no candidates. */
  matching: () => ({ byName: async () => {} }),
  details: () => ({
    volume: async () => {},
    net: async () => {},
    rankSoon: () => {},
  }),
} satisfies { [P in keyof Parts]?: (engine: Engine) => Parts[P] };
