/**
 * Places many asks: finds the product of each model, has the sheet's sizes matched to KREAM's, and places line by line.
 * What failed before anything was sent is tried once more. What may have been sent never is.
 */
import type { AskProgress, AskResult, AskRun } from '../../../contract/page.ts';
import { sleep, uptime } from '../../core/clock.ts';
import type { RunSwitch } from '../run-switch.ts';
import { guard, load, NO_WINDOW, type WorkWindow, withoutPictures } from '../work-window.ts';
import { notePlaced } from './placed.ts';
import { type AskLine, type AskOutcome, type AskProduct, MOST_SIZES, registerOne } from './register.ts';
import { matchOf, type Plan, resolve } from './resolve.ts';

export interface AskItem {
  key: string;
  model: string;
  /** As the sheet has it. */
  size: string;
  price: number;
  days: number;
  /** The size that the user has picked from KREAM's. */
  pickSize: string;
}

/** A line whose product and size are known. */
interface Placeable extends AskLine {
  product: AskProduct;
}
type Settled = Exclude<AskOutcome, { status: 'stop' }>;

const START_PAGE = '/my/selling?tab=bidding';
const START_GAP_MS = 150;
const ERROR_LENGTH = 80;
const NO_SIZE = 'KREAM에 맞는 사이즈가 없어요. 사이즈를 골라 주세요.';

const failed = (reason: string): Settled => ({ status: 'fail', pre: true, reason });
const failure = (error: Error) => failed(error.message.slice(0, ERROR_LENGTH));

export const askRun = (
  items: AskItem[],
  plan: Plan,
  control: RunSwitch,
  tell: (progress: AskProgress) => void,
) => {
  const started = uptime();
  const outcomes = new Map<string, Settled>();
  const placeable = new Map<string, Placeable>();
  /** Every line that is still to be placed stands here once, those that the user queued anew in front. */
  let queue: string[] = [];
  /** Lines that a window is working on. */
  const inHand = new Set<string>();

  const countOf = (status: Settled['status']) =>
    [...outcomes.values()].filter(outcome => outcome.status === status).length;
  const resultOf = (key: string): AskResult => {
    const outcome = outcomes.get(key)!;
    return {
      key,
      status: outcome.status,
      reason: outcome.reason,
      kind: ('kind' in outcome && outcome.kind) || '',
    };
  };

  const settle = (key: string, outcome: Settled) => {
    // The retried stand behind the others.
    outcomes.delete(key);
    outcomes.set(key, outcome);
    const opts = ('opts' in outcome && outcome.opts) || null;
    tell({
      phase: 'register',
      total: items.length,
      done: outcomes.size,
      ok: countOf('ok'),
      fail: countOf('fail'),
      unsure: countOf('unsure'),
      last: { ...resultOf(key), opts },
      ms: uptime() - started,
    });
  };

  // ---- which products ----
  const byModel = Map.groupBy(items, ({ model }) => model);
  const models = [...byModel.keys()];
  const total = models.length;
  let resolved = 0;

  const prepare = ({ key, model, size, price, days, pickSize }: AskItem) => {
    const match = matchOf(model)!;
    const pick = match.picks.get(size);
    const kreamSize = match.sizes.includes(pickSize) ? pickSize : pick?.size;
    if (kreamSize) {
      placeable.set(key, { key, model, price, days, kreamSize, product: match });
      return;
    }
    const opts = match.sizes.slice(0, MOST_SIZES);
    settle(key, { status: 'fail', pre: true, kind: 'size', opts, reason: pick?.reason || NO_SIZE });
  };

  const findProducts = async (win: WorkWindow) => {
    while (!control.stopped && win.page.alive && models.length) {
      const model = models.shift()!;
      const lines = byModel.get(model)!;
      const wants = [...new Set(lines.map(({ size }) => size))];
      const found = await resolve(win, model, wants, plan, control).catch((error: Error) => ({
        error: error.message.slice(0, ERROR_LENGTH),
      }));
      if ('stop' in found) {
        models.unshift(model);
        return control.halt(found.stop);
      }
      tell({ phase: 'resolve', done: ++resolved, total });
      for (const line of lines) {
        if ('error' in found) settle(line.key, failed(found.error));
        else prepare(line);
      }
    }
  };

  // ---- placing ----
  const place = async (win: WorkWindow) => {
    for (;;) {
      await control.whilePaused();
      // A window that is gone leaves its share to the others.
      const key = control.stopped || !win.page.alive ? undefined : queue.shift();
      if (!key) return;
      const { product, ...line } = placeable.get(key)!;
      let takeBack = () => {};
      const pressing = () => {
        takeBack = notePlaced(items.find(item => item.key === key)!);
      };
      inHand.add(key);
      const outcome = await registerOne(win, { ...line, pressing }, product, control).catch(failure);
      inHand.delete(key);
      if (outcome.status === 'fail') takeBack();
      if (outcome.status === 'stop') {
        queue.unshift(key);
        return control.halt(outcome.reason);
      }
      settle(key, outcome);
      if (outcome.status === 'unsure' && outcome.halt) return control.halt(outcome.halt);
    }
  };

  const canTryAgain = (key: string) => {
    const outcome = outcomes.get(key);
    return placeable.has(key) && outcome?.status === 'fail' && outcome.pre;
  };

  /** A line is in the queue, in a window's hands or settled: never two of them, so it is never placed twice. */
  const addRow = (key: string, size: string): boolean => {
    const item = items.find(item => item.key === key);
    const match = item && matchOf(item.model);
    const outcome = outcomes.get(key);
    if (!match?.sizes.includes(size) || inHand.has(key)) return false;
    if (outcome ? outcome.status !== 'fail' : !queue.includes(key)) return false;
    const { model, price, days } = item!;
    placeable.set(key, { key, model, price, days, kreamSize: size, product: match });
    outcomes.delete(key);
    queue = [key, ...queue.filter(other => other !== key)];
    return true;
  };

  const run = async (windows: WorkWindow[]): Promise<AskRun> => {
    const together = async (work: (win: WorkWindow, at: number) => Promise<void>) => {
      await Promise.all(windows.map(work));
      if (!windows.some(({ page }) => page.alive)) control.halt(NO_WINDOW);
    };

    await together(async (win, at) => {
      await sleep(at * START_GAP_MS);
      await withoutPictures(win);
      await load(win, START_PAGE);
      const reason = await guard(win);
      if (reason) control.halt(reason);
    });
    await together(findProducts);
    const settledBefore = (key: string) => outcomes.has(key) || queue.includes(key);
    queue.push(...items.map(({ key }) => key).filter(key => placeable.has(key) && !settledBefore(key)));
    await together(place);

    const again = items.map(({ key }) => key).filter(canTryAgain);
    if (again.length && !control.stopped) {
      tell({ phase: 'retry', count: again.length });
      for (const key of again) outcomes.delete(key);
      queue.push(...again);
      await together(place);
    }

    const result: AskRun = {
      ok: countOf('ok'),
      total: items.length,
      fail: countOf('fail'),
      unsure: countOf('unsure'),
      results: [...outcomes.keys()].map(resultOf),
      notDone: items.map(({ key }) => key).filter(key => !outcomes.has(key)),
      stopped: control.stopped,
      stopReason: control.stopReason,
      ms: uptime() - started,
    };
    const { results, notDone, stopReason: _, ...counts } = result;
    console.log('[kasks]', JSON.stringify({ ...counts, notDone: notDone.length, models: total }));
    return result;
  };
  return { run, addRow };
};
