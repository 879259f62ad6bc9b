import type { Convert } from './convert.ts';

// biome-ignore lint/suspicious/noExplicitAny: a row may hold any conversions
export type Converts = readonly Convert<any, any>[];

/** The reply of a request that does something: its data beside `ok` true, or a Korean message for the user. */
export type Result<Data extends object = object> =
  | ({ ok: true; message?: string } & Data)
  | ({ ok: false; message?: string; canceled?: true; code?: string } & Partial<Data>);

export interface Request<C extends Converts = Converts, Reply = unknown> {
  /** The request's own name, by which the phone calls its handler too. */
  readonly name: string;
  readonly converts: C;
  /** What a sender gets that is not the main window's page. */
  readonly refused: unknown;
  readonly reply?: Reply;
}

/** What the page passes: every argument that a conversion can do without may be left out. */
export type Given<C extends Converts> = C extends readonly [infer First, ...infer Rest extends Converts]
  ? // biome-ignore lint/suspicious/noExplicitAny: only the argument's type is read
    First extends Convert<any, infer In>
    ? undefined extends In
      ? [value?: In, ...rest: Given<Rest>]
      : [value: In, ...rest: Given<Rest>]
    : never
  : [];

/** What the handler receives. */
export type Received<C extends Converts> = { -readonly [K in keyof C]: ReturnType<C[K]> };

/** A request whose refused senders hear `ok` false and nothing more. */
export const ask =
  <Reply = Result>(name: string, refused: unknown = { ok: false }) =>
  <const C extends Converts>(...converts: C): Request<C, Reply> => ({ name, converts, refused });

/** An event that the core sends to the page. */
export interface Push<Payload = unknown> {
  readonly name: string;
  readonly payload?: Payload;
}
export const push = <Payload>(name: string): Push<Payload> => ({ name });
