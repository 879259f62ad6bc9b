/** What the acts of the phone have in common. */
import { type Result, refuse } from '../../contract/page.ts';
import { currentAsker } from '../core/asker.ts';
import { sleep } from '../core/clock.ts';
import { features } from '../features.ts';

export type PhoneAnswer = Result<{ result: object }>;
// biome-ignore lint/suspicious/noExplicitAny: each act has values of its own
type Act = (values: any, progress: (text: string) => void) => PhoneAnswer | Promise<PhoneAnswer>;

export interface PhoneArea {
  acts: Record<string, Act>;
  board: () => object | Promise<object>;
}

const ANSWER_MS = 4000;
const SETTLE_MS = 500;

type Run = () => Promise<{ ok: boolean | number; message?: string }>;

/** Starts a run and answers soon: whether it still goes on, or why it never began. */
export const startRun = async (
  run: Run,
  failed: string,
): Promise<{ started: boolean } | { ok: false; message: string }> => {
  const isAsker = currentAsker();
  await features.yieldToUser();
  if (!isAsker()) return refuse(failed);
  const whole = run().catch((error: Error) => {
    console.error('run from the phone:', error);
    return { ok: false, message: '' };
  });
  const answer = await Promise.race([whole, sleep(ANSWER_MS)]);
  if (answer?.ok === false) return refuse(answer.message || failed);
  return { started: !answer };
};

/** Until the tool has noticed it. */
export const stopRun = async (stop: () => unknown) => {
  stop();
  await sleep(SETTLE_MS);
};
