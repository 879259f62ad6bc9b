/**
 * Everything the page and the core say to each other: a row a member of the page's bridge.
 * The bridge object, the types of both sides, the table of handlers and the sender check all come from these rows.
 */
import { ACCOUNT } from './page/account.ts';
import { CORE, SLOT } from './page/core.ts';
import { EVENTS } from './page/events.ts';
import type { Given, Received, Request } from './page/row.ts';

export type { Result } from './page/row.ts';
export type * from './page/types.ts';
export { EVENTS, SLOT };

export const REQUESTS = { ...CORE, ...ACCOUNT };

export type Requests = typeof REQUESTS;
export type Member = keyof Requests;
export type Events = typeof EVENTS;

type ReplyOf<R> = R extends Request<infer _C, infer Reply> ? Reply : never;
type ConvertsOf<R> = R extends Request<infer C, infer _R> ? C : never;

/** The handler of a member: converted arguments in, the reply out. */
export type Handler<M extends Member> = (
  ...args: Received<ConvertsOf<Requests[M]>>
) => ReplyOf<Requests[M]> | Promise<ReplyOf<Requests[M]>>;

export type PayloadOf<E extends keyof Events> = NonNullable<Events[E]['payload']>;

/** The page's only way to the core. */
export type Bridge = {
  [M in Member]: (...args: Given<ConvertsOf<Requests[M]>>) => Promise<ReplyOf<Requests[M]>>;
} & {
  slot(rect: import('./page/types.ts').SlotReport): void;
} & { [E in keyof Events]: (callback: (payload: PayloadOf<E>) => void) => void };
