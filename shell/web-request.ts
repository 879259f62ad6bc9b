/**
 * Requests of this process itself. Node's `fetch` would do the same, but has a parser of its own, which is compiled at
 * the first answer: together they hold 25 MB, a quarter of what the whole program takes.
 */
import type { IncomingHttpHeaders, IncomingMessage } from 'node:http';
import { promisify } from 'node:util';
import { gunzip } from 'node:zlib';
import { http, https } from './node-http.ts';

export interface WebRequest {
  method?: string;
  headers?: Record<string, string>;
  body?: string;
  signal?: AbortSignal;
}
export interface WebAnswer {
  status: number;
  headers: IncomingHttpHeaders;
  body: Buffer;
}

const CONNECT_MS = 10_000;
/** Many servers close a connection that has been quiet for five seconds: none is used again that late. */
const QUIET = { keepAlive: true, timeout: 4000 };
const WAYS = {
  'http:': { request: http.request, agent: new http.Agent(QUIET) },
  'https:': { request: https.request, agent: new https.Agent(QUIET) },
};

const unpack = promisify(gunzip);
/** Far more than any answer that is needed. A picture of two megabytes can hold gigabytes, or have no end. */
const MOST = 64 * 1024 * 1024;

const wholeOf = async (response: IncomingMessage): Promise<WebAnswer> => {
  const { statusCode, headers } = response;
  const parts: Buffer[] = [];
  let size = 0;
  for await (const part of response) {
    size += part.length;
    // Leaving the loop ends the transfer.
    if (size > MOST) throw new Error('the answer is too large');
    parts.push(part);
  }
  const body = Buffer.concat(parts);
  const isPacked = headers['content-encoding'] === 'gzip' && size > 0;
  const whole = isPacked ? await unpack(body, { maxOutputLength: MOST }) : body;
  return { status: statusCode!, headers, body: whole };
};

/** The whole answer, whatever its status; a redirect is an answer, too. Fails with the system's own error. */
export const askWeb = (address: string, { method, headers, body, signal }: WebRequest = {}) =>
  new Promise<WebAnswer>((done, fail) => {
    const { request, agent } = WAYS[new URL(address).protocol as keyof typeof WAYS];
    const asked = request(address, {
      method,
      headers: { 'accept-encoding': 'gzip', ...headers },
      timeout: CONNECT_MS,
      agent,
      signal,
    });
    asked.on('timeout', () => {
      const late = { syscall: 'connect', code: 'ETIMEDOUT' };
      if (asked.socket?.connecting) asked.destroy(Object.assign(new Error(`no connection in time`), late));
    });
    asked.on('error', fail);
    asked.on('response', response => wholeOf(response).then(done, fail));
    asked.end(body);
  });
