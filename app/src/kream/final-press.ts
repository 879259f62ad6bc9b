/**
 * The press that can't be taken back: it places an ask, pays a deposit, changes a price, sells at once. Whoever has
 * pressed and heard nothing doesn't know what has happened, and neither does this program: it says so, and nobody
 * presses a second time by himself. Only what KREAM answers, or a page that was sound to the end and sent nothing,
 * counts as a result. A stop of the run doesn't shorten the watch.
 */
import { sleep, uptime } from '../core/clock.ts';
import type { Script } from '../core/page-script.ts';
import { headOf, isLoginGone, run, type WorkWindow } from './work-window.ts';
import { isYes, OLD_LOGIN, type Write } from './writes.ts';

export interface FinalPress<Said = never> {
  /** Presses. Only a clear false says that there was nothing to press. */
  press: Script<boolean>;
  pressMs?: number;
  /** Whether this write carries to KREAM what was pressed for. */
  carries: (write: Write) => boolean;
  /** How long the page may take to send it, and KREAM to answer it. */
  sendMs: number;
  answerMs: number;
  gap?: number;
  /** KREAM's screen that says that all is done. What says so before the press says nothing of it. */
  finished?: Script<boolean>;
  /**
   * Looked after while nothing has been sent: further questions of the page, or its own refusal. What it gives ends the
   * watch as a failure.
   */
  meanwhile?: () => Promise<Said | undefined>;
}

export type Pressed<Said = never> =
  | { outcome: 'done'; status?: number }
  /** `status`: KREAM's own refusal. `said`: what `meanwhile` gave. */
  | { outcome: 'fail'; why: 'no-button' | 'not-sent' }
  | { outcome: 'fail'; why: 'refused'; status: number }
  | { outcome: 'fail'; why: 'said'; said: Said }
  /** `halt`: why the whole run has to end, empty when it may go on with other rows. */
  | { outcome: 'unsure'; halt: string };

const PRESS_MS = 3000;
const FINISHED_MS = 1500;
const GAP_MS = 60;
const SAID_MS = 3000;
/** A page that is refused again and again isn't waited for without end. */
const MOST_STEPS = 5;

/** Whatever fails behind KREAM's door may fail after the money has moved. */
const isNo = (status: number) => status >= 400 && status < 500;

export const pressFinally = async <Said = never>(
  win: WorkWindow,
  { press, carries, sendMs, answerMs, finished, meanwhile, ...limits }: FinalPress<Said>,
): Promise<Pressed<Said>> => {
  const tells = finished && (await run(win, finished, FINISHED_MS)) === false ? finished : null;
  const before = win.writes.count;
  const sent = () => win.writes.list.find(write => write.n > before && carries(write));
  /** Refused for its old login and not sent again yet: the page may still be on its way to what was pressed for. */
  const held = () => win.writes.list.find(({ n, isOld }) => n > before && isOld);
  const answer = async (): Promise<Pressed | undefined> => {
    const write = sent();
    if (write && !write.isOld) return write.status === null ? undefined : answered(win, write.status);
    // A page that has given up on its login sends nothing again.
    if (!held() || !isLoginGone(await headOf(win))) return;
    return { outcome: 'fail', why: 'refused', status: OLD_LOGIN };
  };
  const isThere = win.page.alive && (await run(win, press, limits.pressMs ?? PRESS_MS)) !== false;
  if (!isThere && !sent()) return { outcome: 'fail', why: 'no-button' };

  let end = uptime() + sendMs;
  let isSound = true;
  /** How far it has come: sent, refused for its old login, sent again. Each step may take as long as the one before. */
  const steps = new Set<string>();
  while (uptime() < end && win.page.alive) {
    const given = await answer();
    if (given) return given;
    if (tells && (await run(win, tells, FINISHED_MS))) return { outcome: 'done' };
    const write = sent();
    const last = held() ?? write;
    const step = last && `${last.n} ${last.isOld}`;
    if (step && !steps.has(step) && steps.size < MOST_STEPS) {
      steps.add(step);
      end = Math.max(end, uptime() + answerMs);
    }
    if (!write && meanwhile) {
      try {
        const said = await meanwhile();
        // Words about a login that is being renewed are no refusal.
        if (said !== undefined && !held()) {
          // It may speak before it sends.
          await sleep(SAID_MS);
          if (!sent()) return { outcome: 'fail', why: 'said', said };
          end = Math.max(end, uptime() + answerMs);
        }
      } catch {
        isSound = false;
      }
    }
    await sleep(limits.gap ?? GAP_MS);
  }

  const { answers, halt } = await headOf(win);
  const given = await answer();
  if (given) return given;
  if (!sent() && !held() && isSound && answers && !halt) return { outcome: 'fail', why: 'not-sent' };
  return { outcome: 'unsure', halt };
};

const answered = async (win: WorkWindow, status: number): Promise<Pressed> => {
  if (isYes(status)) return { outcome: 'done', status };
  if (isNo(status)) return { outcome: 'fail', why: 'refused', status };
  return { outcome: 'unsure', halt: (await headOf(win)).halt };
};
