/** The price list that is being judged, and what the page sees of it. It lives as long as the program. */
import { change } from '../../contract/change.ts';
import type { B2bItem, B2bStatus, B2bView } from '../../contract/page.ts';
import type { PriceListAnswer, WholesaleVerdict } from '../../contract/server.ts';
import { after } from '../core/clock.ts';
import { push } from '../core/requests.ts';

/** What a market calls the model. */
export interface Info {
  thumb: string;
  brand: string;
  name: string;
}

export interface Model {
  status: B2bStatus;
  result: (WholesaleVerdict & { info: Info; k_err: string; p_err: string }) | null;
  error: string;
  again: boolean;
}

const NO_LIST = { file: '', rows: [] as PriceListAnswer['rows'], models: new Map<string, Model>() };

export const state = {
  ...NO_LIST,
  /** Milliseconds between two slow readings of a market. */
  gap: 1500,
  running: false,
  stopping: false,
  /** The list was the last account's: nobody sees it any more, and it goes as soon as its run has ended. */
  isLeft: false,
  note: '',
  stage1: true,
  cacheHits: 0,
  hist: 0,
  ms: {} as B2bView['ms'],
};

export const setList = (list: Partial<typeof NO_LIST> & { gap?: number } = {}) => {
  change(state, { ...NO_LIST, models: new Map(), note: '', ms: {}, isLeft: false, ...list });
  tellNow();
};

export const newModel = (): Model => ({ status: 'wait', result: null, error: '', again: false });

export const hasResults = () => [...state.models.values()].some(({ result }) => result !== null);

const isProfit = ({ status, result }: Model) =>
  status === 'done' &&
  result !== null &&
  !result.stage1_fail &&
  ((result.lot_net ?? 0) > 0 || (result.best_net ?? 0) > 0);
export const profitable = () => [...state.models].flatMap(([name, model]) => (isProfit(model) ? name : []));

// ---- what the page sees ---------------------------------------------------------------------------------

const NOT_JUDGED = {
  need_history: false,
  fees_ready: true,
  stage1_fail: false,
  score: null,
  lot_net: null,
  lot_cost: null,
  roi: null,
  best_net: null,
  kream_sales: null,
  poizon_sales_30d: null,
  kream_30d: null,
  kream_30d_est: false,
  poizon_30d_global: null,
  poizon_30d_kr: null,
  unmatched: 0,
  k_err: '',
  p_err: '',
};
const NAMELESS: Info = { thumb: '', brand: '', name: '' };

const itemOf = (name: string, { status, result, error, again }: Model, lines: B2bItem['lines']): B2bItem => {
  const { info, need_history, fees_ready, ...judged } = result ?? { ...NOT_JUDGED, lines, info: NAMELESS };
  return { model: name, ...info, status, again, error, done: result !== null, ...judged };
};

export const view = (): B2bView => {
  const rows = state.isLeft ? [] : state.rows;
  const usable = rows.filter(({ error }) => !error);
  const lines = Map.groupBy(usable, ({ model }) => model);
  const models = state.isLeft ? [] : [...state.models];
  const count = (...statuses: B2bStatus[]) =>
    models.filter(([, { status }]) => statuses.includes(status)).length;
  return {
    file: state.isLeft ? '' : state.file,
    running: state.running,
    stopping: state.running && state.stopping,
    note: state.note,
    total: models.length,
    done: count('done'),
    fail: count('fail'),
    profit: state.isLeft ? 0 : profitable().length,
    cache_hits: state.cacheHits,
    hist_reads: state.hist,
    stage1: state.stage1,
    ms: state.ms,
    items: models.map(([name, model]) => {
      const own = lines.get(name) ?? [];
      return itemOf(
        name,
        model,
        own.map(({ line, size, qty, price }) => ({ line, size, qty, price })),
      );
    }),
    bad: rows.flatMap(({ line, model, error }) => (error ? { line, model, error } : [])),
  };
};

/** A long list is much to send and to draw: changes that follow each other closely are told together. */
const TELL_MS = 300;
let isResting = false;
let isDue = false;

export const tellNow = () => {
  isDue = false;
  push('onB2b', view());
  if (isResting) return;
  isResting = true;
  const goOn = () => {
    isResting = false;
    if (isDue) tellNow();
  };
  after(TELL_MS, goOn, { idle: true });
};

export const tell = () => {
  if (isResting) isDue = true;
  else tellNow();
};
