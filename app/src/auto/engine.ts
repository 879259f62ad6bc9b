/**
 * Looks for products that pay, by itself. An engine keeps all that it knows inside: the live scan has one of its own.
 *
 *   From a list page to a verdict              Around it
 *   lists.ts      list pages, new products     records.ts   the job's products, the memo, what the page hears
 *   list-page.ts  cards, in the page and here  job-file.ts  both on the disk
 *   head.ts       what a product is            url-list.ts  the user's list pages
 *   pages.ts      pages of malls with recipes  run.ts       rounds, and the way in and out
 *   benefits.ts   what it really costs         pipeline.ts  which product is where, and who waits for whom
 *   splits.ts     several products on a page   source-lane.ts, market-lane.ts  what is done with a product
 *   stock.ts      its sizes at the mall        pacing.ts    permits, distances, rests, new logins
 *   stage1.ts     what the markets have        views.ts     which page serves a mall
 *   sizes.ts      what a sale would leave      rechecks.ts  single products once more
 *   verdicts.ts   what becomes of it           matching.ts  listings by name, and what the user says
 *   ranking.ts    which of them pays best      details.ts   what the page opens of it on demand
 *   rules.ts      by which settings            malls.ts     which mall is which
 *   renewal.ts    and when the fees change     server.ts    the maker's server, and what if it is away
 *
 * `parts.ts` says what they are to each other, `stops.ts` how a step ends early.
 */
import { makeBenefits } from './benefits.ts';
import { makeDetails } from './details.ts';
import { makeHead } from './head.ts';
import { blankJob } from './job.ts';
import { makeLists } from './lists.ts';
import { makeMatching } from './matching.ts';
import { makePacing } from './pacing.ts';
import { makePages } from './pages.ts';
import type { Engine, Parts, Services, Settings } from './parts.ts';
import { makePipeline } from './pipeline.ts';
import { makeRanking } from './ranking.ts';
import { makeRechecks } from './rechecks.ts';
import { makeRecords } from './records.ts';
import { makeRenewal } from './renewal.ts';
import { makeRules } from './rules.ts';
import { makeRun } from './run.ts';
import { makeServer } from './server.ts';
import { makeSizes } from './sizes.ts';
import { makeSplits } from './splits.ts';
import { makeStage1 } from './stage1.ts';
import { makeStock } from './stock.ts';
import { makeVerdicts } from './verdicts.ts';
import { makeViews } from './views.ts';

const SETTINGS: Settings = {
  repeat: true,
  restMs: 5 * 60_000,
  useMemo: true,
  lite: null,
  par: 3,
  workMs: null,
  breakMs: null,
  scrollWaitMs: 1200,
  readSizes: null,
  sizesFor: null,
};

/** How each part is made. */
const PARTS: { [P in keyof Parts]: (engine: Engine) => Parts[P] } = {
  server: makeServer,
  lists: makeLists,
  matching: makeMatching,
  details: makeDetails,
  ranking: makeRanking,
  renewal: makeRenewal,
  head: makeHead,
  pages: makePages,
  benefits: makeBenefits,
  pacing: makePacing,
  stage1: makeStage1,
  views: makeViews,
  records: makeRecords,
  run: makeRun,
  rules: makeRules,
  pipeline: makePipeline,
  rechecks: makeRechecks,
  splits: makeSplits,
  stock: makeStock,
  sizes: makeSizes,
  verdicts: makeVerdicts,
};

export const makeEngine = (
  services: Services,
  settings: Partial<Settings> = {},
  ns: Engine['ns'] = '',
): Engine => {
  const engine = {
    ns,
    services,
    settings: { ...SETTINGS, ...settings },
    job: blankJob(),
    policy: null,
    fees: null,
    running: false,
    checking: false,
    stopAsked: null,
    anew: false,
    laneOf: new Map(),
  } as Omit<Engine, keyof Parts> as Engine;
  const parts = Object.entries(PARTS).map(([name, make]) => [name, make(engine)]);
  return Object.assign(engine, Object.fromEntries(parts));
};
