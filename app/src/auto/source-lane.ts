/** Reads the malls: each product's head, then what it really costs. One reading at a time at each mall. */
import { change } from '../../contract/change.ts';
import type { AutoBenefit, AutoItem, LaneMarks } from '../../contract/page.ts';
import { now } from '../core/clock.ts';
import { itemsOf, type Lanes } from './lanes.ts';
import { srcOf } from './malls.ts';
import { NOT_SOLD, UNREAD } from './pages.ts';
import { type Engine, MARKETS } from './parts.ts';
import { isWaitingFor, needsSource } from './progress.ts';
import { Halt, Refused, SiteOff, Unanswered } from './stops.ts';

/** So many products of a mall may wait for a market before the next one is read: prices there grow old. */
const LOOKAHEAD = 3;
const LOOK_MS = 2000;

const won = (amount: number | null) => amount?.toLocaleString('ko-KR') ?? '—';

export const sourceLane = async (engine: Engine, lanes: Lanes): Promise<void> => {
  const { pipeline } = engine;
  const reading = new Map<string, Promise<void>>();

  const read = (mall: string, item: AutoItem) => {
    const task = readItem(engine, item)
      .catch(error => {
        if (error instanceof SiteOff) pipeline.skip(item);
        else if (error instanceof Unanswered || error instanceof Refused) leaveOpen(engine, item);
        else pipeline.fail(error);
      })
      .finally(() => {
        reading.delete(mall);
        pipeline.wake();
      });
    reading.set(mall, task);
  };

  /** The markets have enough to do with that mall's products. */
  const isAhead = (mall: string) => {
    const open = MARKETS.filter(market => !engine.job.off[market]);
    const ofMall = itemsOf(engine, lanes).filter(item => srcOf(item) === mall);
    const waiting = open.map(
      market => ofMall.filter(item => isWaitingFor(item, market) && lanes.working[market] !== item.no).length,
    );
    return waiting.length > 0 && Math.min(...waiting) >= LOOKAHEAD && !lanes.draining.has(mall);
  };

  /** True when something has moved. */
  const pass = (work: AutoItem[]) => {
    const held = new Set(reading.keys());
    let moved = false;
    for (const item of work) {
      const mall = srcOf(item);
      if (held.has(mall)) continue;
      if (engine.job.off[mall]) pipeline.skip(item);
      else if (!item.ln?.h && isAhead(mall)) {
        held.add(mall);
        continue;
      } else {
        held.add(mall);
        read(mall, item);
      }
      moved = true;
    }
    return moved;
  };

  /** A product that no market has may come back, to be read under another number. */
  const mayComeBack = () =>
    MARKETS.some(
      market => lanes.working[market] || itemsOf(engine, lanes).some(item => isWaitingFor(item, market)),
    );

  try {
    for (;;) {
      pipeline.check();
      const work = itemsOf(engine, lanes).filter(needsSource);
      if (!work.length && !reading.size && lanes.closed && !mayComeBack()) return;
      if (!pass(work)) await pipeline.wait(LOOK_MS);
    }
  } finally {
    await Promise.all(reading.values());
    lanes.isRead = true;
    pipeline.wake();
  }
};

// ---- one product ----------------------------------------------------------------------------------------

const canJudgeSizes = ({ settings }: Engine) =>
  settings.readSizes !== null && MARKETS.some(market => settings.sizesFor?.includes(market) ?? true);

const isLite = ({ settings, services }: Engine) => settings.lite ?? services.prefs().autoLite;

const setPrice = (item: AutoItem, benefit: AutoBenefit | null) => {
  item.ln!.at = now();
  item.buy = benefit?.total ?? item.price ?? null;
  item.buy_basis = benefit ? 'benefit' : 'sale';
  if (!benefit) return;
  item.benefit = benefit;
  // No benefit makes it dearer: its price has risen since its head was read.
  if (item.price && benefit.sale_price && benefit.total > item.price) item.price = benefit.sale_price;
};

/** Null: it goes no further. */
const readHead = async (engine: Engine, item: AutoItem): Promise<LaneMarks | null> => {
  const { records } = engine;
  item.status = 'reading';
  delete item.note;
  if (!item.counted) records.tally(item);
  item.ln = {};
  const marks = item.ln;
  records.touch(item);
  const stop = await engine.head.read(item);
  // Somebody has put it back to its beginning meanwhile.
  if (item.ln !== marks) return null;
  marks.h = 1;
  if (!stop) {
    setPrice(item, null);
    item.status = 'stage1';
    records.touch(item);
    return marks;
  }
  const { q, ...why } = stop;
  change(item, why);
  if (stop === NOT_SOLD) marks.gone = 1;
  if (stop.status === 'no_model') engine.matching.byName(item, q ?? '').catch(() => {});
  engine.verdicts.done(item);
  return null;
};

const readItem = async (engine: Engine, item: AutoItem): Promise<void> => {
  const { records, pipeline } = engine;
  const marks = item.ln?.h ? item.ln : await readHead(engine, item);
  pipeline.wake();
  if (!marks || marks.b || item.ln !== marks) return;
  if (isLite(engine) && !item.lite) {
    item.benLater = 1;
    return records.touch(item);
  }
  const benefit = await engine.benefits.read(item);
  if (item.ln !== marks) return;
  if (engine.pages.isGone(item)) return leaveGone(engine, item);
  if (item.lite) return recheckedPrice(engine, item, benefit);
  if (benefit) {
    setPrice(item, benefit);
    await engine.sizes.profit(item);
  }
  marks.b = 1;
  records.touch(item);
  if (canJudgeSizes(engine)) pipeline.stockOf(item).catch(() => {});
};

/** Its name and price were known, so that its page was not read before. */
const leaveGone = (engine: Engine, item: AutoItem): void => {
  delete item.lite;
  delete item.benLater;
  change(item, NOT_SOLD);
  // Markets that are still read for it find that it is over.
  item.ln = { h: 1, gone: 1 };
  engine.verdicts.done(item);
};

/** The next round reads it again. What was judged before keeps its verdict. */
const leaveOpen = (engine: Engine, item: AutoItem): void => {
  const { lists, pipeline, records } = engine;
  // Somebody has put it back to its beginning meanwhile.
  if (!item.ln) return;
  // Both markets have done without the answer: its price is asked for again a day later.
  if (!pipeline.list().includes(item.no)) {
    item.ln.b = 1;
    records.touch(item);
  } else if (item.lite) {
    pipeline.skip(item);
    records.memoRenew(item);
  } else {
    lists.refresh(item, null);
    change(item, { ...UNREAD, ln: {} });
    records.memoMissed(item);
    records.tally(item);
    pipeline.leave(item);
    records.touch(item);
  }
};

/** What a product costs a day after it was judged: the same, and its verdict stays, or it is judged anew. */
const recheckedPrice = (engine: Engine, item: AutoItem, benefit: AutoBenefit | null): void => {
  const { records, pipeline } = engine;
  const { b: before, ln } = item.lite!;
  delete item.lite;
  // Without a reading nobody knows whether a price after benefits has changed.
  const isUnread = !benefit && item.buy_basis === 'benefit';
  const price = isUnread ? null : (benefit?.total ?? item.price ?? null);
  if (price === null || price === before) {
    item.ln = ln;
    pipeline.leave(item);
    records.memoRenew(item);
    records.count('same');
    records.touch(item);
    return;
  }
  records.reset(item);
  item.ln = { h: 1, b: 1 };
  item.status = 'stage1';
  setPrice(item, benefit);
  records.count('changed');
  records.log(
    `${item.model_no ?? item.no}: 예상할인가가 바뀌어(${won(before)} → ${won(price)}) 다시 확인해요.`,
  );
  records.touch(item);
  pipeline.wake();
  if (canJudgeSizes(engine)) pipeline.stockOf(item).catch(() => {});
};

/** The price after benefits of a product that a market wants. */
export const readLateBenefit = async (engine: Engine, item: AutoItem): Promise<void> => {
  const marks = item.ln!;
  const settle = () => {
    marks.b = 1;
    if (item.ln === marks) {
      delete item.benLater;
      engine.records.touch(item);
    }
    engine.pipeline.wake();
  };
  await takeLateBenefit(engine, item, marks).then(settle, error => {
    // The next run reads it.
    if (error instanceof Halt) throw error;
    settle();
    if (!(error instanceof SiteOff)) throw error;
  });
};

const takeLateBenefit = async (engine: Engine, item: AutoItem, marks: LaneMarks): Promise<void> => {
  const { pipeline } = engine;
  const benefit = await pipeline.atMall(srcOf(item), async () => {
    const read = await engine.benefits.read(item);
    // The stock is wanted next: begun here, it still finds the mall in its view.
    if (read) pipeline.stockOf(item).catch(() => {});
    return read;
  });
  if (item.ln !== marks) return;
  if (engine.pages.isGone(item)) return leaveGone(engine, item);
  if (!benefit) return;
  setPrice(item, benefit);
  await engine.sizes.profit(item);
};
