/**
 * The program's end of the browser helper: a small server that only this computer reaches. The helper asks it for pages to
 * read in the user's own Chrome and brings back what they say. Whoever has paired holds a token.
 */
import { randomBytes, timingSafeEqual } from 'node:crypto';
import type { IncomingMessage, Server, ServerResponse } from 'node:http';
import { http } from '../../../shell/node-http.ts';
import {
  HELPER_PATHS,
  HELPER_PORT,
  type HelperJob,
  type HelperResult,
  PAIR_HEADER,
  TOKEN_HEADER,
} from '../../contract/helper.ts';
import { after, left, now, today, uptime } from '../core/clock.ts';
import { hook } from '../core/hooks.js';
import * as store from '../core/store.ts';

/** A developer's programs may run side by side; a packaged one has no such variables. */
export const PORT = Number(hook('JW_SSG_BRIDGE_PORT')) || HELPER_PORT;
const MAX_BODY = 1.5 * 1024 * 1024;
const POLL_MS = 20_000;
const PAIR_MS = 30 * 60_000;
const SEEN_MS = 45_000;
const READ_MS = 60_000;
const FILE = 'helper-bridge.bin';
const EXTENSION = /^chrome-extension:\/\/[a-p]{32}$/;
const THIS_COMPUTER = ['127.0.0.1', '::1', '::ffff:127.0.0.1'];

/** The pages that the helper may be sent to. */
const URL_RULES = [
  /^https:\/\/www\.ssg\.com\/item\/(?:itemView|dealItemView)\.ssg\?(?:[^#]*&)?itemId=\d{1,20}(?:[&#].*)?$/,
  /^https:\/\/www\.ssfshop\.com\/[^/\s?#]{1,80}\/[A-Z]{2,5}\d{10,16}\/good(?:[?#].*)?$/,
  /^https:\/\/www\.nike\.com\/kr\/t\/[^/\s?#]{1,120}\/[A-Z0-9]{6}-\d{3}(?:[?#].*)?$/,
  /^https:\/\/www\.nike\.com\/kr(?:\/member\/profile)?\/?$/,
  /^https:\/\/www\.nike\.com\/kr\/orders(?:\/details\/[\w-]{1,60})?\/?(?:[?#].*)?$/,
];

export type HelperAnswer = { ok: true; data: unknown } | { ok: false; error: string; data?: unknown };

interface Job extends HelperJob {
  answer: (answer: HelperAnswer) => void;
}

interface Waiter {
  give: (job: Job) => void;
  refuse: (status: number) => void;
}

let server: Server | null = null;
let token = '';
let origin = '';
let paired = false;
let pairingUntil = 0;
let lastSeen = Number.NEGATIVE_INFINITY;
let sequence = 0;
const queue: Job[] = [];
const inflight = new Map<string, Job>();
const waiters: Waiter[] = [];

// ---- the pairing ----------------------------------------------------------------------------------------

/** Where the system can't encrypt it, the token lives as long as the program runs, and none before it comes back. */
const keep = () => {
  const kept = JSON.stringify({ token, port: PORT, origin, paired, at: today().toISOString() });
  if (!store.writeSealed(FILE, kept)) store.remove(FILE);
};

const unpair = () => {
  token = randomBytes(24).toString('hex');
  origin = '';
  paired = false;
};

const loadToken = () => {
  const kept = store.readSealed(FILE, text => JSON.parse(text));
  if (!/^[0-9a-f]{48}$/.test(kept?.token)) {
    unpair();
    keep();
    return;
  }
  token = kept.token;
  origin = EXTENSION.test(kept.origin) ? kept.origin : '';
  paired = kept.paired === true;
};

export const pairingOpen = () => left(pairingUntil, PAIR_MS) > 0;

export const openPairing = (force = false) => {
  if (force || !paired || !token) unpair();
  // An extension that was installed anew has another origin.
  else if (!connected()) origin = '';
  keep();
  pairingUntil = now() + PAIR_MS;
  return { until: pairingUntil, tokenFile: store.file(FILE) };
};

export const keepPairing = () => {
  if (!paired && !pairingOpen()) openPairing(true);
};

export const revoke = () => {
  unpair();
  pairingUntil = 0;
  lastSeen = Number.NEGATIVE_INFINITY;
  keep();
  for (const waiter of waiters.splice(0)) waiter.refuse(401);
};

// ---- answering the helper -------------------------------------------------------------------------------

const reply = (response: ServerResponse, status: number, body?: object) => {
  const type = body ? { 'Content-Type': 'application/json; charset=utf-8' } : {};
  response.writeHead(status, type).end(body && JSON.stringify(body));
};

const pair = ({ headers }: IncomingMessage, response: ServerResponse) => {
  const from = headers.origin ?? '';
  const counts = from ? EXTENSION.test(from) : headers[PAIR_HEADER] === '1';
  if (!pairingOpen() || !counts) return reply(response, 403, { error: 'pairing_closed' });
  if (origin && from && from !== origin) return reply(response, 403, { error: 'other_extension' });
  origin = from || origin;
  paired = true;
  pairingUntil = 0;
  keep();
  return reply(response, 200, { token, port: PORT });
};

const handOver = (job: Job, response: ServerResponse) => {
  inflight.set(job.id, job);
  reply(response, 200, { id: job.id, url: job.url });
};

const next = (response: ServerResponse) => {
  lastSeen = uptime();
  const job = queue.shift();
  if (job) return handOver(job, response);
  const leave = () => {
    stop();
    const at = waiters.indexOf(waiter);
    if (at >= 0) waiters.splice(at, 1);
  };
  const refuse = (status: number) => {
    leave();
    reply(response, status);
  };
  const waiter: Waiter = {
    give: given => {
      leave();
      handOver(given, response);
    },
    refuse,
  };
  const stop = after(POLL_MS, () => refuse(204), { idle: true });
  response.once('close', leave);
  waiters.push(waiter);
};

/** Nothing when it is too large. */
const bodyOf = async (request: IncomingMessage): Promise<string | null> => {
  const parts: Buffer[] = [];
  let size = 0;
  for await (const part of request.iterator({ destroyOnReturn: false })) {
    size += part.length;
    if (size > MAX_BODY) return null;
    parts.push(part);
  }
  return Buffer.concat(parts).toString();
};

const result = async (request: IncomingMessage, response: ServerResponse) => {
  const text = await bodyOf(request);
  if (text === null) {
    response.once('finish', () => request.destroy());
    return reply(response, 413, { error: 'too_large' });
  }
  let found: Partial<HelperResult> | null;
  try {
    found = JSON.parse(text);
  } catch {
    return reply(response, 400, { error: 'bad_json' });
  }
  const job = inflight.get(String(found?.id));
  if (!job) return reply(response, 404, { error: 'no_such_job' });
  if (found?.ok === true) job.answer({ ok: true, data: found.data ?? {} });
  else
    job.answer({
      ok: false,
      error: String(found?.error || 'failed').slice(0, 200),
      data: found?.data ?? null,
    });
  return reply(response, 200, { ok: true });
};

const isToken = (given: unknown) =>
  typeof given === 'string' &&
  given.length === token.length &&
  timingSafeEqual(Buffer.from(given, 'latin1'), Buffer.from(token));

const answer = async (request: IncomingMessage, response: ServerResponse) => {
  const { headers, method, url = '', socket } = request;
  const from = headers.origin ?? '';
  const isHere = THIS_COMPUTER.includes(socket.remoteAddress ?? '');
  if (!isHere || ![`127.0.0.1:${PORT}`, `localhost:${PORT}`].includes(headers.host ?? ''))
    return reply(response, 403, { error: 'not_here' });

  if (EXTENSION.test(from))
    response.setHeader('Access-Control-Allow-Origin', from).setHeader('Vary', 'Origin');
  response.setHeader('Access-Control-Allow-Headers', `${TOKEN_HEADER}, ${PAIR_HEADER}, content-type`);
  response.setHeader('Access-Control-Allow-Methods', 'GET, POST, OPTIONS');
  if (method === 'OPTIONS') return reply(response, 204);

  const route = `${method} ${url.replace(/\?.*/s, '')}`;
  if (route === `POST ${HELPER_PATHS.pair}`) return pair(request, response);
  if (!isToken(headers[TOKEN_HEADER])) return reply(response, 401, { error: 'bad_token' });
  if (origin && from && from !== origin) return reply(response, 403, { error: 'other_extension' });
  if (route === `GET ${HELPER_PATHS.ping}`) {
    lastSeen = uptime();
    return reply(response, 200, { ok: true, app: 'pelvane' });
  }
  if (route === `GET ${HELPER_PATHS.next}`) return next(response);
  if (route === `POST ${HELPER_PATHS.result}`) return result(request, response);
  return reply(response, 404, { error: 'not_found' });
};

const log = ({ method, url = '', headers }: IncomingMessage, { statusCode }: ServerResponse) =>
  console.log(
    `[bridge] ${today().toLocaleTimeString('ko-KR')} ${method} ${url.replace(/\?.*/s, '')} from ${(headers.origin ?? '-').slice(0, 30)} → ${statusCode}`,
  );

// ---- the server -----------------------------------------------------------------------------------------

/** It may stay the same for days, and is tried again each minute. */
let lastFault = '';

export const start = () => {
  const started = { ok: true as const, port: PORT, tokenFile: store.file(FILE) };
  if (server) return started;
  loadToken();
  const own = http.createServer((request, response) => {
    if (hook('JW_BRIDGE_LOG')) response.once('finish', () => log(request, response));
    answer(request, response).catch(() => response.destroy());
  });
  own.on('error', (error: NodeJS.ErrnoException) => {
    const why = error.code ?? error.message;
    if (why !== lastFault) console.error(`The browser helper's bridge has stopped: ${why}`);
    lastFault = why;
    if (server === own) server = null;
  });
  own.listen(PORT, '127.0.0.1', () => {
    lastFault = '';
  });
  own.unref();
  server = own;
  return started;
};

export const stop = () => {
  for (const waiter of waiters.splice(0)) waiter.refuse(204);
  server?.close();
  server = null;
};

export const connected = () => uptime() - lastSeen < SEEN_MS;

export const status = () => ({
  listening: server !== null,
  port: PORT,
  connected: connected(),
  pairing: pairingOpen(),
  paired,
  lastSeenAgoSec: Number.isFinite(lastSeen) ? Math.floor((uptime() - lastSeen) / 1000) : null,
  queued: queue.length,
  inflight: inflight.size,
});

// ---- reading --------------------------------------------------------------------------------------------

export const read = async (url: string, { timeoutMs = READ_MS } = {}): Promise<HelperAnswer> => {
  if (!server) return { ok: false, error: 'NOT_STARTED' };
  if (!URL_RULES.some(rule => rule.test(url))) return { ok: false, error: 'URL_NOT_ALLOWED' };
  if (!connected()) return { ok: false, error: 'NOT_CONNECTED' };
  const { promise, resolve } = Promise.withResolvers<HelperAnswer>();
  const id = `j${now().toString(36)}${++sequence}`;
  const finish = (given: HelperAnswer) => {
    stopWaiting();
    inflight.delete(id);
    const at = queue.indexOf(job);
    if (at >= 0) queue.splice(at, 1);
    resolve(given);
  };
  const job: Job = { id, url, answer: finish };
  const stopWaiting = after(timeoutMs, () => finish({ ok: false, error: 'TIMEOUT' }));
  const waiter = waiters[0];
  if (waiter && !queue.length) waiter.give(job);
  else queue.push(job);
  return promise;
};
