/**
 * Every probe: what starts it, when, and where it stands. A hook is set in the environment, a switch follows the
 * program's name.
 */
import type { Tools } from './tools.ts';

export interface Probe {
  /** What must be said. A hook without it takes any text; a switch without it stands alone, with it `=` and the value follow. */
  value?: RegExp;
  /** So long after the program is there, or after the login where one is needed. */
  ms: number;
  /** Awaited; or the probe starts only where somebody is logged in already. */
  login?: 'awaited' | 'there';
  thenQuit?: true;
  /** Also while the program tests itself. */
  always?: true;
  run(tools: Tools): Promise<unknown>;
}

type Name = `JW_${string}` | `--${string}`;

export const PROBES: Record<Name, Probe> = {
  // ---- every screen ---------------------------------------------------------------------------------------
  JW_TOUR: {
    ms: 12_000,
    login: 'awaited',
    run: tools => import('./tour.ts').then(({ tour }) => tour(tools)),
  },

  // ---- command files --------------------------------------------------------------------------------------
  JW_PPROBE: {
    ms: 4000,
    always: true,
    run: tools => import('./command-files.ts').then(({ obeyFiles }) => obeyFiles(tools)),
  },

  // ---- the prices on KREAM --------------------------------------------------------------------------------
  JW_KPAGE: {
    ms: 15_000,
    run: ({ value }) => import('./kream-pages.ts').then(({ lookAt }) => lookAt(value)),
  },

  // ---- selling on KREAM -----------------------------------------------------------------------------------

  // ---- readers, markets, price lists, logins --------------------------------------------------------------
};
