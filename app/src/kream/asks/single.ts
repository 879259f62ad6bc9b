/** One ask at a time, placed or changed in a window that waits for the next one. */
import { keptWindow } from '../kept-window.ts';
import { load, type WorkWindow } from '../work-window.ts';
import { control } from './index.ts';
import { type AskLine, type AskOutcome, registerOne } from './register.ts';

const BUSY = '대량등록이 끝난 뒤에 다시 해 주세요.';
const REASON = 80;
const START_PAGE = '/my/selling';

const kept = keptWindow();

/** Who needs the window that is being opened waits for it. */
let warming: Promise<void> = Promise.resolve();

/** Takes the selling tool for this one job. */
export const inSingleWindow = async <T>(job: (win: WorkWindow) => Promise<T>) => {
  await warming;
  return take(job);
};

const take = async <T>(
  job: (win: WorkWindow) => Promise<T>,
): Promise<T | Extract<AskOutcome, { status: 'fail' }>> => {
  const failed = (reason: string) => ({ status: 'fail', pre: true, reason }) as const;
  if (!control.begin()) return failed(BUSY);
  try {
    return await job(await kept.get());
  } catch (error) {
    return failed(String(error instanceof Error ? error.message : error).slice(0, REASON));
  } finally {
    control.end();
    kept.rest();
  }
};

export interface SingleBid extends Omit<AskLine, 'kreamSize' | 'days'> {
  pid: string;
  /** As KREAM's addresses name it. */
  size: string;
  /** None: KREAM's own deadline. */
  days?: number | null;
}

export const bidOne = ({ pid, size, days, ...line }: SingleBid): Promise<AskOutcome> =>
  inSingleWindow(win =>
    registerOne(win, { ...line, days: days ?? 0, kreamSize: size }, { pid, sizes: [size] }, control),
  );

/** The next ask finds its window open. */
export const warm = (): Promise<void> => {
  if (control.busy) return warming;
  warming = take(async win => {
    if (!win.page.url.startsWith('https:')) await load(win, START_PAGE);
  }).then(() => {});
  return warming;
};
