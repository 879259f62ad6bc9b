/**
 * Every probe: what starts it, when, and where it stands. A hook is set in the environment, a switch follows the
 * program's name.
 */
import { siteView } from '../core/embedded-views.ts';
import * as market from '../market/index.ts';
import type { Tools } from './tools.ts';

/**
 * What the entries of PROBES have in common. The optional marks admit only `true`, so an entry
 * leaves them out instead of saying false.
 */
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
  /**
   * The promise spans the import as well as the probe's own work, so it rejects when either fails
   * and resolves only when the probe is through.
   */
  run(tools: Tools): Promise<unknown>;
}

/** As in `DD1391-100@270`. */
const MODEL_AND_SIZE = /^[\w -]{3,40}@[^@]{1,20}$/;
/**
 * The first half of MODEL_AND_SIZE: 3 to 40 letters, digits, underscores, spaces or hyphens. An at
 * sign is refused, since the lookups search for the whole text as it stands.
 */
const MODEL = /^[\w -]{3,40}$/;
/** Of KREAM: a product's number, a size and how many. */
const GOODS = /^\d{1,12}@[^@]{1,20}@\d{1,3}$/;
/**
 * Differs from GOODS only in allowing a size of 30 characters instead of 20. The size may hold no
 * at sign, because `dryRunFor` splits there and would take the rest for the quantity.
 */
const PARTNER_GOODS = /^\d{1,12}@[^@]{1,30}@\d{1,3}$/;

/**
 * Hooks begin with `JW_`, switches with two hyphens. A key in PROBES with any other beginning
 * doesn't compile.
 */
type Name = `JW_${string}` | `--${string}`;

/**
 * The key is a pattern, not a list of names, so the compiler can't tell a misspelt name from a
 * real one: looking up an absent entry may be typed as Probe and still give undefined.
 */
export const PROBES: Record<Name, Probe> = {
  // ---- every screen ---------------------------------------------------------------------------------------
  JW_TOUR: {
    ms: 12_000,
    login: 'awaited',
    // Imported only when the probe runs, as in the other entries, so that loading this table
    // doesn't load the probes with it. A static import at the top would undo that.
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
    // Takes `market` from the import at the top of this table and none of the tools, so `say` and
    // the value don't reach it.
    run: async () => (await import('./selftests/selftest-speed.ts')).run({ market }),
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
    // The pattern also lets an empty value through, which becomes `1` here. So `=3` runs with `3`,
    // while an explicit `=1` doesn't match.
    run: ({ value }) =>
      import('./selftests/selftest-kream-salesprobe.ts').then(({ run }) => run(value || '1')),
  },
  '--kreamdelprobe': {
    value: /^\d{5,12}$/,
    ms: 0,
    login: 'awaited',
    // 5 to 12 digits, handed on as text and not turned into a number, so leading zeros survive.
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
    // `siteView` is handed over uncalled, so the run gets the view as it is when it asks. The
    // pattern wants at least one character before the ending: `a.json` passes, `.json` alone
    // doesn't.
    run: ({ value: file, window }) =>
      import('./selftests/selftest-real.ts').then(({ run }) =>
        run({ getWin: () => window, getSite: siteView, file }),
      ),
  },

  // ---- the prices on KREAM --------------------------------------------------------------------------------
  JW_KPAGE: {
    ms: 15_000,
    thenQuit: true,
    run: tools => import('./kream-pages.ts').then(({ showPages }) => showPages(tools)),
  },
  JW_KSELLPEEK: {
    ms: 12_000,
    run: tools => import('./kream-pages.ts').then(({ showSale }) => showSale(tools)),
  },
  JW_INVSET: {
    ms: 6000,
    run: tools => import('./price-watch.ts').then(({ readStock }) => readStock(tools)),
  },
  JW_KSTOREM: {
    ms: 6000,
    run: tools => import('./price-watch.ts').then(({ listStock }) => listStock(tools)),
  },
  JW_REGSPEED: {
    ms: 15_000,
    thenQuit: true,
    run: tools => import('./price-watch.ts').then(({ timeLookup }) => timeLookup(tools)),
  },
  JW_KPREG: {
    ms: 12_000,
    run: tools => import('./price-watch.ts').then(({ placeAsk }) => placeAsk(tools)),
  },
  JW_KPCHANGE: {
    ms: 12_000,
    run: tools => import('./price-watch.ts').then(({ changeAsk }) => changeAsk(tools)),
  },

  // ---- selling on KREAM -----------------------------------------------------------------------------------
  JW_KSTOREQ: {
    ms: 15_000,
    // Has no `login`, so it goes by the 15 seconds alone. Its text is searched for as it is; the
    // size and the quantity of 1 are chosen on the way.
    run: tools => import('./storage.ts').then(({ dryRunOfSearch }) => dryRunOfSearch(tools)),
  },
  '--kstoredry': {
    value: GOODS,
    ms: 6000,
    login: 'awaited',
    // `123456@270@1` passes. Since the pattern asks for one to three digits at the end, the
    // quantity is always a number from 0 to 999, never NaN.
    run: tools => import('./storage.ts').then(({ dryRunPersonal }) => dryRunPersonal(tools)),
  },
  '--kpstoredry': {
    value: PARTNER_GOODS,
    ms: 6000,
    login: 'awaited',
    run: tools => import('./storage.ts').then(({ dryRunPartner }) => dryRunPartner(tools)),
  },
  '--kstorelookup': {
    value: MODEL,
    ms: 6000,
    login: 'awaited',
    run: tools => import('./storage.ts').then(({ lookUpPersonal }) => lookUpPersonal(tools)),
  },
  '--kpstorelookup': {
    value: MODEL,
    ms: 6000,
    login: 'awaited',
    run: tools => import('./storage.ts').then(({ lookUpPartner }) => lookUpPartner(tools)),
  },
  JW_SELLDRY: {
    ms: 15_000,
    thenQuit: true,
    // Expects `pid|size`, with a bar where the switches have an at sign. As there is no pattern, a
    // missing part arrives as an empty text. Two dry attempts are made at most: one at price 1,
    // and one at the price read from its refusal.
    run: tools => import('./selling.ts').then(({ drySale }) => drySale(tools)),
  },
  JW_SELLMOCK: {
    ms: 3000,
    thenQuit: true,
    run: tools => import('./selling.ts').then(({ mockSale }) => mockSale(tools)),
  },
  '--ksalestest': {
    value: /^(quick|full)$/,
    ms: 6000,
    login: 'awaited',
    // `syncSales` takes whatever isn't `full` for `quick`. The pattern keeps a misspelt word from
    // passing as the quick one.
    run: tools => import('./selling.ts').then(({ syncSales }) => syncSales(tools)),
  },
  '--kbidstest': {
    ms: 8000,
    login: 'awaited',
    run: tools => import('./selling.ts').then(({ listBids }) => listBids(tools)),
  },
  '--kaskstest': {
    value: /\.(csv|xlsx)(@\d)?$/i,
    ms: 8000,
    login: 'awaited',
    run: tools => import('./selling.ts').then(({ placeSheet }) => placeSheet(tools)),
  },

  // ---- readers, markets, price lists, logins --------------------------------------------------------------
  JW_HTMLPEEK: {
    ms: 8000,
    run: tools => import('./readers.ts').then(({ showSource }) => showSource(tools)),
  },
  JW_STOCKTEST: {
    ms: 8000,
    run: tools => import('./readers.ts').then(({ readStocks }) => readStocks(tools)),
  },
  JW_PZSPEED: {
    ms: 15_000,
    run: tools => import('./markets.ts').then(({ timeLookups }) => timeLookups(tools)),
  },
  JW_HISTFAST: {
    ms: 15_000,
    thenQuit: true,
    run: tools => import('./markets.ts').then(({ readTrades }) => readTrades(tools)),
  },
  '--kreamwordsprobe': {
    ms: 6000,
    login: 'awaited',
    always: true,
    // Needs a login and yet is marked `always`: the two marks are independent of each other.
    run: tools => import('./markets.ts').then(({ keepKreamWords }) => keepKreamWords(tools)),
  },
  JW_B2BTEST: {
    ms: 8000,
    login: 'awaited',
    // The value is the path of a price list. It has no pattern, so a file that can't be read shows
    // only in the probe's first line.
    run: tools => import('./wholesale.ts').then(({ judgePriceList }) => judgePriceList(tools)),
  },
  '--autologintest': {
    value: /^[a-z0-9]{2,20}$/,
    ms: 12_000,
    login: 'awaited',
    // Small letters and digits only. The pattern has no `i` flag, so a capital letter is refused.
    run: tools => import('./logins.ts').then(({ logInAt }) => logInAt(tools)),
  },
};
