/**
 * Everything the page and the core say to each other: a row a member of the page's bridge.
 * The bridge object, the types of both sides, the table of handlers and the sender check all come from these rows.
 */
import { ACCOUNT } from './page/account.ts';
import { AUTO } from './page/auto.ts';
import { CORE, REPORTS, TO_THE_MAKER } from './page/core.ts';
import { ERP } from './page/erp.ts';
import { EVENTS } from './page/events.ts';
import { FINDER } from './page/finder.ts';
import { HOME } from './page/home.ts';
import { KREAM } from './page/kream.ts';
import { LINKS } from './page/links.ts';
import { PRICE } from './page/price.ts';
import { REMOTE } from './page/remote.ts';
import type { Converts, Given, Received, Request } from './page/row.ts';
import { SITE_EVENTS, SITE_REQUESTS } from './page/site.ts';
import { SOURCING } from './page/sourcing.ts';

export type * from './page/auto.ts';
export { isGuessed, WITH_ROW } from './page/auto.ts';
export type * from './page/erp.ts';
export { ORDER_MALLS } from './page/erp.ts';
export type * from './page/events.ts';
export type * from './page/finder.ts';
export type * from './page/home.ts';
export type * from './page/kream.ts';
export { canStart, MAY_STAND } from './page/kream.ts';
export type * from './page/links.ts';
export { fromPlain, toPlain } from './page/plain.ts';
export type * from './page/price.ts';
export type * from './page/product.ts';
export type * from './page/remote.ts';
export type { Loose, Request, Result } from './page/row.ts';
export { brokenReply, CANCELED, refuse } from './page/row.ts';
export type * from './page/site.ts';
export type * from './page/sourcing.ts';
export { isOtherModel, isUnpriced } from './page/sourcing.ts';
export type * from './page/types.ts';
export { EVENTS, REPORTS, SITE_EVENTS, SITE_REQUESTS };

export const REQUESTS = {
  ...CORE,
  ...ACCOUNT,
  ...TO_THE_MAKER,
  ...SOURCING,
  ...HOME,
  ...LINKS,
  ...FINDER,
  ...AUTO,
  ...REMOTE,
  ...KREAM,
  ...PRICE,
  ...ERP,
};

type Requests = typeof REQUESTS;
type Reports = typeof REPORTS;
type Events = typeof EVENTS;

/** Everything that a feature can handle. */
type Rows = Requests & Reports & typeof SITE_REQUESTS;
export type Member = keyof Rows;

type ArgsOf<R> = R extends Request<infer C extends Converts, infer _> ? C : never;
export type ReplyOf<M extends Member> = Rows[M]['refused'];

/** The handler of a member: converted arguments in, the reply out. */
export type Handler<M extends Member> = (
  ...args: Received<ArgsOf<Rows[M]>>
) => ReplyOf<M> | Promise<ReplyOf<M>>;

export type Event = keyof Events;
export type PayloadOf<E extends Event> = Exclude<Events[E]['payload'], undefined>;

/** The page's only way to the core. A request never fails: one that breaks answers like one that is refused. */
export type Bridge = {
  [M in keyof Requests]: (...args: Given<ArgsOf<Requests[M]>>) => Promise<ReplyOf<M>>;
} & {
  [M in keyof Reports]: (...args: Given<ArgsOf<Reports[M]>>) => void;
} & {
  /** Every call adds a listener, for the rest of the page's life. */
  [E in Event]: (callback: (payload: PayloadOf<E>) => void) => void;
};
