/** One request to the maker's server; sent again only where that can't do anything twice. */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { askWeb } from '../../../shell/web-request.ts';
import { isRecord } from '../../contract/page/convert.ts';
import {
  bearer,
  type HealthAnswer,
  PATHS,
  QUESTIONS,
  SERVER_URL,
  VERSION_HEADER,
} from '../../contract/server.ts';
import { every, sleep } from './clock.ts';
import { SERVER_AWAY, whyRefused } from './failures.ts';
import { hook } from './hooks.js';
import { like } from './outside.ts';

const TIMEOUT_MS = 10_000;
const STEP_MS = 1000;
const RETRY_WAITS = [3000, 6000, 12_000];
/** An answer that was lost on the way comes at the second try; one that is not there then may take long. */
const SOON_WAITS = [1000];
/** A gateway's word that the server behind it is away for the moment. */
const PASSING = [502, 503, 504];

export type Method = 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE';

/** Its message is for the user. `status` is that of the answer, 0 when none came. */
export class ServerError extends Error {
  readonly status: number;
  readonly code: string;
  constructor(status: number, code: string, message: string, options?: ErrorOptions) {
    super(message, options);
    this.name = 'ServerError';
    this.status = status;
    this.code = code;
  }
}

/** It has answered, but something else than what was asked for. */
export const badAnswer = () =>
  new ServerError(0, 'BAD_ANSWER', '서버의 응답을 읽을 수 없어요. 잠시 뒤 다시 시도해 주세요.');

// ---- where the server is --------------------------------------------------------------------------------

export const server = { BASE: SERVER_URL as string };
let appVersion = '0.0.0';

export const initServer = (given: { base?: string | null; version: string }) => {
  server.BASE = given.base ?? SERVER_URL;
  appVersion = given.version;
};

/** Passwords and programs travel there: only within this computer may they go unencrypted. */
export const isSafe = (address: string) => {
  const { protocol, hostname } = URL.parse(address) ?? {};
  return protocol === 'https:' || (protocol === 'http:' && hostname === '127.0.0.1');
};

const configOf = (appDir: string): Record<string, unknown> => {
  try {
    const config: unknown = JSON.parse(readFileSync(join(appDir, 'app-config.json'), 'utf8'));
    return isRecord(config) ? config : {};
  } catch {
    return {};
  }
};

const firstUsable = (named: unknown[]): string | null => {
  for (const address of named) {
    if (typeof address !== 'string' || !address) continue;
    if (isSafe(address)) return address.replace(/\/+$/, '');
    console.error(`server address ${address}: neither https nor http on 127.0.0.1, not used`);
  }
  return null;
};

/** The address that `app-config.json` or else the environment names; none when neither has a usable one. */
export const configuredServer = (appDir: string): string | null =>
  firstUsable([configOf(appDir).serverUrl, hook('JW_SERVER_URL')]);

/** Where new versions are announced: at the maker's server, unless `app-config.json` names another place. */
export const configuredFeed = (appDir: string): string =>
  firstUsable([configOf(appDir).updateUrl]) ?? server.BASE + PATHS.update;

// ---- requests -------------------------------------------------------------------------------------------

const jsonOf = (text: string): unknown => {
  try {
    return JSON.parse(text);
  } catch {
    return null;
  }
};

/**
 * Counts in short steps. An answer that has come while the computer slept is read before the next step, however long
 * the sleep was.
 */
const whenLate = (ms: number, run: () => void) => {
  let steps = ms / STEP_MS;
  const stop = every(STEP_MS, () => --steps || run());
  return stop;
};

interface Message {
  method: Method;
  headers?: Record<string, string>;
  body?: unknown;
  /** So long, in whole seconds, somebody waits for the answer. */
  ms?: number;
  /** Calls the request off. */
  signal?: AbortSignal;
}

/** Sends JSON and reads JSON, null where it is none. Fails only when no whole answer comes in time. */
export const exchange = async (url: string, { method, headers, body, ms = TIMEOUT_MS, signal }: Message) => {
  const abort = new AbortController();
  const stop = whenLate(ms, () => abort.abort());
  try {
    // No redirect is followed: a body with a password goes to this address and no other.
    const answer = await askWeb(url, {
      method,
      headers: { 'Content-Type': 'application/json', ...headers },
      body: body === undefined ? undefined : JSON.stringify(body),
      signal: signal ? AbortSignal.any([abort.signal, signal]) : abort.signal,
    });
    const { status } = answer;
    return { ok: status >= 200 && status < 300, status, answer: jsonOf(String(answer.body)) };
  } finally {
    stop();
  }
};

const failureOf = (answer: unknown): Record<string, unknown> => {
  const { error, detail } = isRecord(answer) ? answer : {};
  const failure = error ?? detail;
  return isRecord(failure) ? failure : {};
};

export const rawOnce = async <T>(
  method: Method,
  path: string,
  body?: unknown,
  token?: string,
): Promise<T> => {
  const headers = { [VERSION_HEADER]: appVersion, ...(token ? { Authorization: bearer(token) } : {}) };
  const { ok, status, answer } = await exchange(server.BASE + path, { method, headers, body }).catch(
    cause => {
      throw new ServerError(0, 'NETWORK', SERVER_AWAY, { cause });
    },
  );
  if (ok) return answer as T;
  const { code, message } = failureOf(answer);
  throw new ServerError(
    status,
    typeof code === 'string' ? code : 'HTTP_ERROR',
    typeof message === 'string' ? message : whyRefused(status),
  );
};

/** By what has ended a request: nothing of it can have arrived. */
export const neverConnected = (cause: unknown): boolean => {
  if (cause instanceof AggregateError) return cause.errors.every(neverConnected);
  const { syscall } = (cause ?? {}) as NodeJS.ErrnoException;
  return syscall === 'connect' || syscall === 'getaddrinfo';
};

/** Nobody has answered, or only a gateway. */
export const isAway = (error: unknown): error is ServerError =>
  error instanceof ServerError && (error.status === 0 || PASSING.includes(error.status));

/** Nobody has answered, and it may be done all the same. */
export const mayHaveArrived = (error: unknown): boolean => isAway(error) && !neverConnected(error.cause);

/** These do nothing twice: reading, asking, and a renewal, which brings what a lost answer would have brought. */
const isRepeatable = (method: Method, path: string) =>
  method === 'GET' || path === PATHS.refresh || QUESTIONS.includes(path);

const mayRepeat = (method: Method, path: string, error: unknown) => {
  if (!(error instanceof ServerError)) return false;
  return neverConnected(error.cause) || (isRepeatable(method, path) && isAway(error));
};

const patient =
  (waits: number[]) =>
  async <T>(method: Method, path: string, body?: unknown, token?: string): Promise<T> => {
    for (const wait of waits) {
      try {
        return await rawOnce<T>(method, path, body, token);
      } catch (error) {
        if (!mayRepeat(method, path, error)) throw error;
      }
      await sleep(wait);
    }
    return rawOnce<T>(method, path, body, token);
  };

export const raw = patient(RETRY_WAITS);
export const rawSoon = patient(SOON_WAITS);

const HEALTH: HealthAnswer = { ok: true, version: '', terms_version: '', min_version: '' };

/** A server that only refuses to tell is there all the same. */
const refusal = ({ status }: ServerError) => (status >= 400 && status < 500 ? {} : null);

export const health = async (): Promise<Partial<HealthAnswer> | null> => {
  const answer = await rawOnce('GET', PATHS.health).catch(refusal);
  return answer === null ? null : like(HEALTH, answer);
};
