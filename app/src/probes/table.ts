/**
 * Every probe: what starts it, when, and where it stands. A hook is set in the environment, a switch follows the
 * program's name.
 */
import { siteView } from '../core/embedded-views.ts';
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

/** As in `DD1391-100@270`. */
const MODEL_AND_SIZE = /^[\w -]{3,40}@[^@]{1,20}$/;

type Name = `JW_${string}` | `--${string}`;

export const PROBES: Record<Name, Probe> = {
  // ---- every screen ---------------------------------------------------------------------------------------
  JW_TOUR: {
    ms: 12_000,
    login: 'awaited',
    run: tools => import('./screens/tour.ts').then(({ tour }) => tour(tools)),
  },
  JW_UISHOT: {
    ms: 10_000,
    login: 'awaited',
    run: tools => import('./screens/pictures.ts').then(({ shootOpened }) => shootOpened(tools)),
  },
  JW_FLOW: {
    ms: 12_000,
    login: 'awaited',
    run: tools => import('./screens/flows.ts').then(({ flows }) => flows(tools)),
  },
  JW_GOTEST: {
    ms: 12_000,
    always: true,
    run: tools => import('./screens/pictures.ts').then(({ timePages }) => timePages(tools)),
  },
  JW_KPSHOT: {
    ms: 10_000,
    login: 'awaited',
    run: tools => import('./screens/prices.ts').then(({ shootPrices }) => shootPrices(tools)),
  },
  JW_LINKSHOT: {
    ms: 15_000,
    login: 'awaited',
    run: tools => import('./screens/pictures.ts').then(({ shootLinks }) => shootLinks(tools)),
  },
  JW_FDTEST: {
    ms: 8000,
    login: 'awaited',
    run: tools => import('./screens/finder.ts').then(({ shootFinder }) => shootFinder(tools)),
  },
  '--uicheck': {
    ms: 5000,
    login: 'awaited',
    run: tools => import('./screens/check.ts').then(({ checkScreens }) => checkScreens(tools)),
  },
  '--ksalesui': {
    ms: 8000,
    login: 'awaited',
    run: tools => import('./screens/sales.ts').then(({ timeSales }) => timeSales(tools)),
  },

  // ---- command files --------------------------------------------------------------------------------------
  JW_PPROBE: {
    ms: 4000,
    always: true,
    run: tools => import('./command-files.ts').then(({ obeyFiles }) => obeyFiles(tools)),
  },

  // ---- is it all as the program believes? -----------------------------------------------------------------
  '--selftest-speed': {
    ms: 0,
    login: 'there',
    run: async () =>
      (await import('./selftests/selftest-speed.ts')).run({ market: await import('../market/index.ts') }),
  },
  '--kreamprobe': {
    ms: 0,
    login: 'there',
    run: () => import('./selftests/selftest-kream-probe.ts').then(({ run }) => run()),
  },
  '--ksalesprobe': {
    value: /^[234]?$/,
    ms: 0,
    login: 'there',
    run: ({ value }) =>
      import('./selftests/selftest-kream-salesprobe.ts').then(({ run }) => run(value || '1')),
  },
  '--kreamdelprobe': {
    value: /^\d{5,12}$/,
    ms: 0,
    login: 'awaited',
    run: ({ value }) => import('./selftests/selftest-kream-delprobe.ts').then(({ run }) => run(value)),
  },
  '--kreambidprobe': {
    ms: 0,
    login: 'awaited',
    run: () => import('./selftests/selftest-kream-bidprobe.ts').then(({ run }) => run()),
  },
  '--kreamsellprobe': {
    value: MODEL_AND_SIZE,
    ms: 0,
    login: 'awaited',
    run: ({ value }) => import('./selftests/selftest-kream-sellprobe.ts').then(({ run }) => run(value)),
  },
  '--kreamstorageprobe': {
    value: MODEL_AND_SIZE,
    ms: 0,
    login: 'awaited',
    run: ({ value }) => import('./selftests/selftest-kream-storageprobe.ts').then(({ run }) => run(value)),
  },
  '--realcheck': {
    value: /.\.json$/i,
    ms: 15_000,
    login: 'awaited',
    run: ({ value: file, window }) =>
      import('./selftests/selftest-real.ts').then(({ run }) =>
        run({ getWin: () => window, getSite: siteView, file }),
      ),
  },

  // ---- the prices on KREAM --------------------------------------------------------------------------------
  JW_KPAGE: {
    ms: 15_000,
    run: ({ value }) => import('./kream-pages.ts').then(({ lookAt }) => lookAt(value)),
  },

  // ---- selling on KREAM -----------------------------------------------------------------------------------

  // ---- readers, markets, price lists, logins --------------------------------------------------------------
};
