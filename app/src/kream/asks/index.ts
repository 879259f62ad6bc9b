/** Selling on KREAM: one run, one single ask or one sale goes on at a time. */
import type { View } from '../../../../shell/types.ts';
import type { AskProgress, AskRun } from '../../../contract/page.ts';
import { runSwitch } from '../run-switch.ts';
import { MAX_WORKERS, NO_WINDOW, openWork, type WorkWindow } from '../work-window.ts';
import { type AskItem, askRun } from './engine.ts';
import { forget as forgetProducts, type Plan } from './resolve.ts';

export const BUSY = '이미 등록 중이에요. 끝난 뒤에 다시 해 주세요.';
const NOTHING = '등록할 줄이 없어요.';
const WORKERS = 3;

/** Shared by all that sells: a single ask and a sale at once take it too. */
export const control = runSwitch();
export const { stop } = control;
export const isBusy = () => control.busy;
export const isPaused = () => control.paused;
export const forget = forgetProducts;

let current: ReturnType<typeof askRun> | null = null;
/** Lines of the sheet are being placed. A single ask or a sale touches none of them. */
export const isRunning = () => current !== null;
/** Whoever holds a single ask or a sale would find no way to let it go on. */
export const pause = (on: boolean) => (isRunning() ? control.pause(on) : { ok: false as const });

export interface AskOptions {
  /** Hidden windows, where there are no views. */
  workers?: number;
  views?: View[];
  plan: Plan;
  onProgress?: (progress: AskProgress) => void;
}

const isValid = ({ key, model, size, price, days }: AskItem) =>
  Boolean(key && model && size) && Number.isFinite(price) && Number.isFinite(days);

const openWindows = async ({ workers, views = [] }: AskOptions): Promise<WorkWindow[]> => {
  const count = Math.min(MAX_WORKERS, Math.max(1, Math.floor(workers || WORKERS)));
  const places: (View | null)[] = views.length ? views : Array(count).fill(null);
  const opened = await Promise.allSettled(places.map(view => openWork(view)));
  const windows = opened.flatMap(one => (one.status === 'fulfilled' ? [one.value] : []));
  if (!windows.length) throw new Error(NO_WINDOW);
  return windows;
};

export const registerAsks = async (
  given: AskItem[],
  options: AskOptions,
): Promise<AskRun | { ok: false; message: string }> => {
  const items = given.filter(isValid);
  if (control.busy) return { ok: false, message: BUSY };
  if (!items.length) return { ok: false, message: NOTHING };
  control.begin();
  let windows: WorkWindow[] = [];
  try {
    current = askRun(items, options.plan, control, options.onProgress ?? (() => {}));
    windows = await openWindows(options);
    return await current.run(windows);
  } catch (error) {
    console.error('[kasks]', error);
    return { ok: false, message: NO_WINDOW };
  } finally {
    for (const win of windows) win.close();
    current = null;
    control.end();
  }
};

/** During a pause: places a line under this size when the run goes on. */
export const addRow = (key: string, size: string) => control.paused && current?.addRow(key, size) === true;
