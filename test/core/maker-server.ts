/** The maker's server and the identity service of a test: they answer what the test says, and nothing else. */
import { subscribe } from 'node:diagnostics_channel';
import { once } from 'node:events';
import { type ClientRequest, createServer, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { after } from 'node:test';
import { PATHS, type TokenReply } from '../../app/contract/server.ts';
import { advance } from '../../app/src/core/clock.ts';

export interface Asked {
  method: string;
  path: string;
  token: string;
  // biome-ignore lint/suspicious/noExplicitAny: each path has a body of its own
  body: any;
}
export const asked: Asked[] = [];
/** How often each path was asked, since `asked` was emptied. */
export const counts = () =>
  asked.reduce<Record<string, number>>((all, { path }) => {
    all[path] = (all[path] ?? 0) + 1;
    return all;
  }, {});

type Answer = (asked: Asked) => unknown;
/** By path; what is returned is sent as JSON. A path without an answer is not found. */
export const answers: Record<string, Answer> = {};

export class Refusal {
  readonly status: number;
  readonly body: unknown;
  constructor(status: number, body: unknown) {
    this.status = status;
    this.body = body;
  }
}
export const refuse = (status: number, code: string, message = code) =>
  new Refusal(status, { error: { code, message } });
/** Ends the connection without an answer. */
export const silence = Symbol('silence');

const send = (response: ServerResponse, answer: unknown) => {
  if (answer === silence) return void response.destroy();
  const { status, body } = answer instanceof Refusal ? answer : { status: 200, body: answer };
  response.writeHead(status).end(typeof body === 'string' ? body : JSON.stringify(body));
};

const server = createServer(async (request, response) => {
  const text = Buffer.concat(await request.toArray()).toString();
  const path = request.url!.replace(/\?.*/, '');
  const token = request.headers.authorization ?? '';
  const one = { method: request.method!, path, token, body: text && JSON.parse(text) };
  asked.push(one);
  send(response, (await answers[path]?.(one)) ?? new Refusal(404, 'no such path'));
});

export const listen = async (port = 0) => {
  server.listen(port, '127.0.0.1');
  await once(server, 'listening');
  return (server.address() as AddressInfo).port;
};
export const stopListening = async () => {
  server.closeAllConnections();
  server.close();
  await once(server, 'close');
};
export const port = await listen();
export const base = `http://127.0.0.1:${port}`;
after(() => server.closeAllConnections());
after(() => server.close());

let tokens = 0;
/** A login's or a renewal's answer; every token is another one. */
export const tokenReply = (email?: string, expires_in: number | undefined = 900): TokenReply => ({
  access_token: `access${++tokens}`,
  refresh_token: `refresh${tokens}`,
  expires_in: expires_in!,
  ...(email ? { user: { email } } : {}),
});
answers[PATHS.refresh] = () => tokenReply();

// ---- time -----------------------------------------------------------------------------------------------

let open = 0;
subscribe('http.client.request.created', message => {
  open++;
  (message as { request: ClientRequest }).request.once('close', () => open--);
});

const turn = () => new Promise(done => setTimeout(done, 1));

/** Lets a task run to its end; whenever it waits for nothing but the clock, the clock moves on. */
export const through = async <T>(task: Promise<T>): Promise<T> => {
  let ended = false;
  const end = () => {
    ended = true;
  };
  task.then(end, end);
  while (!ended) {
    await turn();
    if (!open && !ended) await advance(500);
  }
  return task;
};

/** An answer that comes when the test lets it: `asked` ends when the question is there. */
export const held = (answer: Answer) => {
  const arrived = Promise.withResolvers<void>();
  const released = Promise.withResolvers<void>();
  return {
    asked: arrived.promise,
    release: released.resolve,
    answer: async (one: Asked) => {
      const made = answer(one);
      arrived.resolve();
      await released.promise;
      return made;
    },
  };
};
