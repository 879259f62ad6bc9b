/**
 * Which products are in work, and who waits for whom. One lane reads the malls, one each market; they meet only here: a
 * change that another lane may wait for wakes all of them.
 */
import type { AutoItem, Market, StockRow } from '../../contract/page.ts';
import { after, uptime } from '../core/clock.ts';
import { itemsOf, type Lanes } from './lanes.ts';
import { srcOf } from './malls.ts';
import { marketLane } from './market-lane.ts';
import { type Engine, type Judged, MARKETS, type Pipeline } from './parts.ts';
import { isThrough, needsMall, needsSource } from './progress.ts';
import { readLateBenefit, sourceLane } from './source-lane.ts';
import { Halt, SiteOff } from './stops.ts';

/** Nobody waits longer without looking again. */
const LOOK_MS = 600;

export const makePipeline = (engine: Engine): Pipeline => {
  let lanes: Lanes | null = null;
  const waiting = new Set<() => void>();
  const stocks = new Map<string, Promise<StockRow[] | null>>();
  const benefits = new Map<string, Promise<void>>();
  const judged = new Map<string, Judged>();
  const judgedKey = ({ no }: AutoItem, market: Market) => `${no} ${market}`;
  /** How many readings go on at each mall beside the source lane's. */
  const atMalls = new Map<string, number>();

  // ---- waiting ------------------------------------------------------------------------------------------

  const wake = () => {
    for (const go of [...waiting]) go();
  };

  const wait = (ms: number) =>
    new Promise<void>(done => {
      const go = () => {
        stop();
        waiting.delete(go);
        done();
      };
      const stop = after(ms, go);
      waiting.add(go);
    });

  const check = () => {
    if (lanes?.failure) throw lanes.failure;
    if (engine.stopAsked) throw new Halt(engine.stopAsked);
  };

  const pause = async (ms: number) => {
    const end = uptime() + ms;
    for (let rest = ms; rest > 0; rest = end - uptime()) {
      check();
      await wait(rest);
    }
    check();
  };

  const until = async (isDone: () => boolean) => {
    while (!isDone()) {
      check();
      if (!lanes || (lanes.isRead && lanes.closed)) break;
      await wait(LOOK_MS);
    }
    if (lanes?.failure) throw lanes.failure;
  };

  const items = () => (lanes ? itemsOf(engine, lanes) : []);
  const ofMall = (mall: string) => items().filter(item => srcOf(item) === mall);

  // ---- from the first product to the last ---------------------------------------------------------------

  const fail = (error: unknown) => {
    if (lanes) lanes.failure ??= error;
    wake();
  };

  const start = (list: string[], closed = false) => {
    const known = list.filter(no => engine.records.item(no));
    list.splice(0, list.length, ...new Set(known));
    const own: Lanes = {
      list,
      closed,
      failure: null,
      isRead: false,
      working: { kream: null, poizon: null },
      draining: new Set(),
      renewed: new Set(),
      tasks: [],
    };
    lanes = own;
    stocks.clear();
    // Of a run that was broken off, nobody has taken the last ones out.
    for (const key of judged.keys()) if (!engine.records.item(key.split(' ')[0]!)) judged.delete(key);
    for (const no of list) {
      const item = engine.records.item(no)!;
      if (!item.model_no) delete item.ln;
    }
    engine.job.current = list[0] ?? null;
    const guarded = (task: Promise<void>) => task.catch(fail);
    own.tasks = [
      guarded(sourceLane(engine, own)),
      ...MARKETS.map(market => guarded(marketLane(engine, own, market))),
    ];
  };

  const settled = async (own: Lanes) => {
    own.closed = true;
    wake();
    await Promise.all(own.tasks);
  };

  const end = async () => {
    if (!lanes) return;
    const own = lanes;
    await settled(own);
    if (own.failure) throw own.failure;
  };

  const abort = async () => {
    if (!lanes) return;
    const own = lanes;
    fail(new Halt({ code: 'not_running', text: '' }));
    await settled(own);
    if (lanes === own) lanes = null;
  };

  // ---- one product --------------------------------------------------------------------------------------

  const takeOut = ({ no }: AutoItem) => {
    for (const list of new Set([engine.job.queue, lanes?.list ?? []])) {
      const place = list.indexOf(no);
      if (place >= 0) list.splice(place, 1);
    }
    stocks.delete(no);
    lanes?.renewed.delete(no);
    engine.job.current = lanes?.list[0] ?? null;
    wake();
  };

  const skip = (item: AutoItem) => {
    const isUntouched = item.status === 'wait' && !item.ln;
    if (item.lite) {
      item.ln = item.lite.ln;
      delete item.lite;
    } else if (!isUntouched) {
      engine.records.reset(item);
      // Perhaps its mall shows everything but this product.
      engine.records.memoMissed(item);
    }
    takeOut(item);
    if (!isUntouched) engine.records.touch(item);
  };

  const atMall = async <T>(mall: string, task: () => Promise<T>) => {
    atMalls.set(mall, (atMalls.get(mall) ?? 0) + 1);
    try {
      return await task();
    } finally {
      atMalls.set(mall, atMalls.get(mall)! - 1);
      wake();
    }
  };

  const readStock = async (item: AutoItem) => {
    const rows = await atMall(srcOf(item), () => engine.stock.read(item, [], true)).catch(error => {
      if (error instanceof SiteOff) return null;
      throw error;
    });
    if (rows) {
      item.stock = rows;
      engine.records.touch(item);
      // What only dearer options still have leaves less.
      if (rows.some(({ add }) => add)) await engine.sizes.profit(item);
    }
    return rows;
  };

  const stockOf = (item: AutoItem) => {
    if (!stocks.has(item.no)) {
      const reading = readStock(item);
      // Whoever asks later still hears of a failure; until then nobody may.
      reading.catch(() => {});
      stocks.set(item.no, reading);
    }
    return stocks.get(item.no)!;
  };

  const lateBenefit = (item: AutoItem) => {
    const reading =
      benefits.get(item.no) ?? readLateBenefit(engine, item).finally(() => benefits.delete(item.no));
    benefits.set(item.no, reading);
    return reading;
  };

  const drain = async (mall: string) => {
    const own = lanes;
    if (!own) return;
    own.draining.add(mall);
    wake();
    try {
      await until(() => !ofMall(mall).some(needsMall) && !atMalls.get(mall));
    } finally {
      own.draining.delete(mall);
    }
  };

  return {
    start,
    until: most => until(() => items().length <= most),
    end,
    abort,
    fail,
    check,
    wake,
    wait,
    pause,
    list: () => lanes?.list ?? [],
    working: () => lanes?.working ?? null,
    backlog: (mall, most) => until(() => ofMall(mall).filter(needsSource).length <= most),
    drain,
    atMall,
    skip,
    leave: takeOut,
    isThrough: item => isThrough(engine.job, item),
    stockOf,
    lateBenefit,
    forgetStock: ({ no }) => void stocks.delete(no),
    judged: {
      get: (item, market) => judged.get(judgedKey(item, market)),
      put: (item, market, given) => void judged.set(judgedKey(item, market), given),
      drop: item => {
        for (const market of MARKETS) judged.delete(judgedKey(item, market));
      },
    },
  };
};
