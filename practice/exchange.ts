/** Requests as the practice world keeps them, and the answers it gives. */
import type { IncomingHttpHeaders, IncomingMessage, ServerResponse } from 'node:http';

export interface Arrived {
  method: string;
  /** The host name that was asked for, without port. */
  host: string;
  /** With its query. */
  path: string;
  headers: IncomingHttpHeaders;
  /** Parsed when it came as JSON, else its text; null without one. */
  body: unknown;
  time: number;
  /** By the user's own Chrome, not by the program's browser. */
  byChrome?: true;
  /** Whoever has asked still waits for the answer. */
  isOpen: () => boolean;
}

export interface Answer {
  /** 0: no answer at all, the connection breaks. */
  status?: number;
  headers?: Record<string, string | string[]>;
  /** A text is sent as HTML, bytes as they are, anything else as JSON. */
  body?: unknown;
  /** In ms. */
  delay?: number;
  /** The connection breaks within the answer's first words. Of one that breaks before them browsers ask again. */
  torn?: true;
  /** The connection breaks behind the body, though more was to come. */
  cut?: true;
}

const parsed = (type: string | undefined, text: string): unknown => {
  if (!text) return null;
  if (!type?.includes('json')) return text;
  try {
    return JSON.parse(text);
  } catch {
    return text;
  }
};

export const receive = async (request: IncomingMessage, time: number): Promise<Arrived> => {
  const parts: Buffer[] = [];
  for await (const part of request) parts.push(part);
  return {
    method: request.method ?? 'GET',
    host: (request.headers.host ?? '').replace(/:\d+$/, '').toLowerCase(),
    path: request.url ?? '/',
    headers: request.headers,
    body: parsed(request.headers['content-type'], Buffer.concat(parts).toString()),
    time,
    isOpen: () => !request.socket.destroyed,
  };
};

const typed = (body: unknown): [type: string, bytes: string | Buffer] => {
  if (body === undefined) return ['text/plain', ''];
  if (typeof body === 'string') return ['text/html; charset=utf-8', body];
  if (Buffer.isBuffer(body)) return ['application/octet-stream', body];
  return ['application/json; charset=utf-8', JSON.stringify(body)];
};

/** A browser shows what has come of a page only if the connection breaks some time later. */
const BREAKS_AFTER_MS = 2000;

/** Nothing of the practice world may stay in a browser's cache, where the real site would find it. */
export const send = (response: ServerResponse, { status = 200, headers, body, torn, cut }: Answer) => {
  if (torn) return response.socket?.end('HTTP/1.1 ');
  if (!status) return response.destroy();
  const [type, bytes] = typed(body);
  response.writeHead(status, { 'Content-Type': type, 'Cache-Control': 'no-store', ...headers });
  if (!cut) return response.end(bytes);
  response.write(bytes);
  return setTimeout(() => response.destroy(), BREAKS_AFTER_MS).unref();
};

export interface Replacement extends Answer {
  /** How many requests it answers before the usual answer is back; without it, all. */
  times?: number;
}

/** Answers that a test puts in the place of the usual ones, by path, if need be with method and host before it. */
export const replacements = () => {
  const kept = new Map<string, Replacement>();
  const waysToSay = ({ method, host, path }: Arrived) =>
    [path, path.replace(/\?.*/s, '')]
      .flatMap(where => [`${method} ${host}${where}`, `${host}${where}`, `${method} ${where}`, where])
      .concat('*');
  return {
    /** `what`: `/products/1`, `GET /v1/health`, `api.musinsa.com/api2/goods`, or `*` for everything. */
    serve: (what: string, answer: Replacement) => void kept.set(what, { ...answer }),
    take(request: Arrived): Answer | undefined {
      const answer = waysToSay(request)
        .map(way => kept.get(way))
        .find(found => found && found.times !== 0);
      if (answer?.times) answer.times -= 1;
      return answer;
    },
  };
};
export type Replacements = ReturnType<typeof replacements>;
