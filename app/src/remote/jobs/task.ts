/**
 * What all jobs of the phone have in common: whatever it sends is outside input, and each answers in words for its user.
 * For the phone: noi18n.
 */
import { type Loose, refuse } from '../../../contract/page.ts';
import type { JobResult } from '../../../contract/server.ts';
import { sleep } from '../../core/clock.ts';

export interface Task {
  /** A line for whoever waits at the phone. */
  progress: (text: string) => void;
  /** He is still logged in: nothing is begun in another one's name. */
  isAsker: () => boolean;
}
export type Handler<T> = (params: Loose, task: Task) => Promise<JobResult<T>>;

const MOST_MESSAGE = 300;
const RETRIES = 6;
const RETRY_MS = 3500;

export const TOO_OLD = '이 앱 버전이 지원하지 않는 작업입니다. 앱을 최신 버전으로 업데이트해 주십시오.';
export const BAD_ADDRESS = '상품 주소(https://…)를 확인해 주십시오.';

/** In the service's own words, if it has any. */
export const failure = (answer: { message?: unknown } | null | undefined, usual: string) =>
  refuse(String(answer?.message || usual).slice(0, MOST_MESSAGE));

/** A service that is busy is asked again for a while. */
export const patiently = async <T extends { ok: boolean; again?: boolean }>(
  ask: () => Promise<T>,
  { isAsker }: Task,
): Promise<T> => {
  let answer = await ask();
  for (let turn = 0; turn < RETRIES && !answer.ok && answer.again; turn++) {
    await sleep(RETRY_MS);
    if (!isAsker()) break;
    answer = await ask();
  }
  return answer;
};

// ---- what the phone may send ----------------------------------------------------------------------------

/** Nothing for whatever is no secure address. */
export const addressIn = (value: unknown): string => {
  const text = typeof value === 'string' ? value.trim() : '';
  return /^https:\/\/\S{4,990}$/.test(text) ? text : '';
};

const matching = (form: RegExp) => (value: unknown) =>
  typeof value === 'string' && form.test(value) ? value : '';
export const modelIn = matching(/^[A-Z0-9][A-Z0-9._-]{3,24}$/);
export const mallIn = matching(/^[a-z0-9]{2,16}$/);
export const listIn = matching(/^[a-z]{3,12}$/);
export const dateIn = matching(/^\d{4}-\d{2}-\d{2}$/);
export const textIn = (value: unknown, most: number) =>
  typeof value === 'string' ? value.replace(/\s+/g, ' ').trim().slice(0, most) : '';
export const priceIn = (value: unknown) =>
  typeof value === 'number' && Number.isFinite(value) && value > 0 ? value : null;
export const listOf = (value: unknown): unknown[] => (Array.isArray(value) ? value : []);
