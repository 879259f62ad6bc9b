/**
 * The road from the user's phone: the program asks the maker's server what the phone wants, does one job after the
 * other and says how it went. Nothing reaches it from outside by itself.
 */
import { isRecord } from '../../contract/page/convert.ts';
import {
  JOB_NEWS,
  type JobResult,
  KREAM_AREAS,
  PATHS,
  type PhoneJob,
  type PollAnswer,
  WATCH,
} from '../../contract/server.ts';
import { currentAsker } from '../core/asker.ts';
import { after, uptime } from '../core/clock.ts';
import { authed, authedOnce, publicState } from '../core/server-client.ts';
import * as boards from './boards.ts';
import type { Task } from './jobs/task.ts';
import type { Browser } from './live/window.ts';

const FIRST_MS = 8000;
/** In seconds: while nobody is logged in, after a failure, after a job, and when the server says nothing of it. */
const SIGNED_OUT = 10;
const FAILED = 30;
const AFTER_JOB = 0.2;
const USUAL = 6;
const [LEAST, MOST] = [0.2, 60];

const PROGRESS_MS = 2500;
const MOST_PROGRESS = 120;
const MOST_FAILURE = 200;
const BROKEN = '작업을 마치지 못했습니다. 잠시 뒤 다시 해 주십시오.'; // noi18n

// ---- one job --------------------------------------------------------------------------------------------

/** The first line and then one now and again; nobody minds one that gets lost. */
const progressOf = (id: number): Task['progress'] => {
  let last = Number.NEGATIVE_INFINITY;
  return text => {
    if (uptime() - last < PROGRESS_MS) return;
    last = uptime();
    const body = { text: text.slice(0, MOST_PROGRESS).toWellFormed() };
    authedOnce('POST', PATHS.phoneJob + id + JOB_NEWS.progress, body).catch(() => {});
  };
};

const resultOf = async (kind: string, params: unknown, task: Task): Promise<JobResult> => {
  try {
    const { runJob } = await import('./jobs.ts');
    return await runJob(kind, params, task);
  } catch (error) {
    console.error(`phone job ${kind}:`, error);
    const { message } = error as Error;
    return { ok: false, message: message?.slice(0, MOST_FAILURE) || BROKEN };
  }
};

/** Where its answer got lost, the server hands a job out again: it gets the answer again, and nothing is done twice. */
let last: { asker?: string | null; id: number; result: JobResult } | null = null;

const run = async (job: PhoneJob, isAsker: () => boolean) => {
  const id = Number(job.id);
  if (!(id > 0)) return;
  const asker = publicState().email;
  const isNew = last?.id !== id || last.asker !== asker;
  if (isNew) {
    const task = { progress: progressOf(id), isAsker };
    last = { asker, id, result: await resultOf(String(job.kind), job.params, task) };
  }
  // Another account is none of the phone's business.
  if (!isAsker()) return;
  const sent = authed('POST', PATHS.phoneJob + id + JOB_NEWS.result, last!.result);
  // What the server doesn't take the second time, either, it may never take.
  await (isNew ? sent.catch(() => {}) : sent);
};

// ---- asking for the next --------------------------------------------------------------------------------

let browser: Browser;

/** What the phone is looking at right now. */
const look = async (watched: unknown) => {
  if (!Array.isArray(watched)) return;
  if (watched.includes(WATCH.auto)) boards.watchAuto();
  for (const area of KREAM_AREAS) if (watched.includes(WATCH.kream + area)) boards.watchKream(area);
  if (watched.includes(WATCH.live)) void (await import('./live/index.ts')).ensure(browser);
};

/** Answers how many seconds later to ask again. */
const turn = async (): Promise<number> => {
  if (!publicState().loggedIn) return SIGNED_OUT;
  const isAsker = currentAsker();
  try {
    const answer = await authedOnce<PollAnswer>('POST', PATHS.phonePoll, {});
    if (!isAsker()) return LEAST;
    await look(answer?.watch);
    if (isRecord(answer?.job)) {
      await run(answer.job as unknown as PhoneJob, isAsker);
      return AFTER_JOB;
    }
    const delay = answer?.delay;
    return typeof delay === 'number' ? Math.min(MOST, Math.max(LEAST, delay)) : USUAL;
  } catch {
    return FAILED;
  }
};

export const start = (given: Browser) => {
  browser = given;
  const wait = (ms: number) => after(ms, next, { idle: true });
  const next = async () => void wait((await turn()) * 1000);
  wait(FIRST_MS);
};
