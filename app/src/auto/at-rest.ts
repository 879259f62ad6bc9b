/** The parts that are still to come: a run calls them and goes on without them. */
import type { Engine, Parts } from './parts.ts';

export const atRest = {
  details: () => ({
    volume: async () => {},
    net: async () => {},
    rankSoon: () => {},
  }),
} satisfies { [P in keyof Parts]?: (engine: Engine) => Parts[P] };
