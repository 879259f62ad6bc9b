/**
 * Requests of this process itself. Node's `fetch` would do the same, but has a parser of its own, which is compiled at
 * the first answer: together they hold 25 MB, a quarter of what the whole program takes.
 */
import type { IncomingHttpHeaders, IncomingMessage } from 'node:http';
import { gunzipSync } from 'node:zlib';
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

const wholeOf = async (response: IncomingMessage): Promise<WebAnswer> => {
  const { statusCode, headers } = response;
  const body = Buffer.concat(await response.toArray());
  const isPacked = headers['content-encoding'] === 'gzip' && body.length > 0;
  return { status: statusCode!, headers, body: isPacked ? gunzipSync(body) : body };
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
