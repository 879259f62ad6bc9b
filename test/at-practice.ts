/** The core in this process, logged in with the demo account at a practice server. */
import { after } from 'node:test';
import { REQUESTS } from '../app/contract/page.ts';
import { hearShell, IPC_H } from '../app/src/core/requests.ts';
import * as client from '../app/src/core/server-client.ts';
import { DEMO, startPractice } from '../practice/world.ts';
import { win } from './bridge.ts';
import './core/data-folder.ts';

export { jw } from './bridge.ts';

export const world = await startPractice();
after(world.close);
client.init({ base: world.serverUrl, version: '1.0.0' });
await client.login(DEMO.email, DEMO.password, false);
hearShell(win);

/** Asks as the phone does, past the bridge and its conversions. */
export const ask = (member: keyof typeof REQUESTS, ...args: unknown[]) =>
  // biome-ignore lint/suspicious/noExplicitAny: every request has an answer of its own
  IPC_H[REQUESTS[member].name]!({ sender: win }, ...args) as Promise<any>;

/** What the server was asked since the last look: method, path, body. */
export const asked = () =>
  world.requests.splice(0).map(({ method, path, body }) => [`${method} ${path}`, body] as const);
asked();
