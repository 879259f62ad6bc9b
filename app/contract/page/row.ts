import { type Convert, isRecord } from './convert.ts';

// biome-ignore lint/suspicious/noExplicitAny: a row may hold any conversions
export type Converts = readonly Convert<any, any>[];

/** The reply of a request that does something: its data beside `ok` true, or a Korean message for the user. */
export type Result<Data extends object = object> =
  | ({ ok: true; message?: string } & Data)
  | ({
      ok: false;
      message?: string;
      canceled?: true;
      code?: string;
      /** The same may be asked again in a moment. */
      again?: boolean;
    } & Partial<Data>);

/** The answer to whoever asks for what can't be done now, with why, in words for him. */
export const refuse = (message: string) => ({ ok: false as const, message });
/** He has chosen no file. */
export const CANCELED = { ok: false, canceled: true } as const;

/** A record whose fields the contract does not name. */
export type Loose = Record<string, unknown>;

export interface Request<C extends Converts = Converts, Reply = unknown> {
  /** The request's own name, by which the phone calls its handler too. */
  readonly name: string;
  readonly converts: C;
  /** The core's own conversions, where it must see what a caller past the bridge really sent. */
  readonly received?: Converts;
  /** What a sender gets that may not ask. */
  readonly refused: Reply;
  /** What the page hears when the request breaks, where that must not look like `refused`. */
  readonly broken?: Reply;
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

/** A refused sender hears `ok` false and nothing more, unless the row says otherwise or its reply has no `ok`. */
type Refusal<Reply> = { ok: false } extends Reply ? [refused?: Reply] : [refused: Reply];

export const ask =
  <Reply = Result>(name: string, ...[refused = { ok: false } as Reply]: Refusal<Reply>) =>
  <const C extends Converts>(...converts: C): Request<C, Reply> => ({ name, converts, refused });

/** A request or report that nobody answers. */
export const tell =
  (name: string) =>
  <const C extends Converts>(...converts: C): Request<C, void> => ({ name, converts, refused: undefined });

/**
 * What the page hears when a request breaks: never a success, and no words about something else. Only where the
 * reply is a `Result` is there room for a message.
 */
export const brokenReply = ({ refused, broken }: Request, message?: string): unknown => {
  if (broken !== undefined) return structuredClone(broken);
  if (!isRecord(refused) || !('ok' in refused)) return structuredClone(refused);
  return message ? { ok: false, message } : { ok: false };
};

/** An event that the core sends to the page. */
export interface Push<Payload = unknown> {
  readonly name: string;
  readonly payload?: Payload;
}
export const push = <Payload = Loose>(name: string): Push<Payload> => ({ name });
