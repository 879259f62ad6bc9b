/** What the page asks of the program: who may ask, who answers, and what is heard when nobody does. */
import { NoDialogError } from '../../../shell/file-dialog.ts';
import type { MainWindow, Page, Wired } from '../../../shell/types.ts';
import {
  brokenReply,
  EVENTS,
  type Event,
  fromPlain,
  type Handler,
  type Member,
  type PayloadOf,
  REPORTS,
  REQUESTS,
  type ReplyOf,
  type Request,
  SITE_REQUESTS,
} from '../../contract/page.ts';
import { ServerError } from './server-client.ts';

export interface Context {
  /** Who asks: the main window for its page, or the mall view. */
  readonly sender: Wired | null;
}
type Answer = (context: Context, ...args: unknown[]) => Promise<unknown>;
type Answers = Record<string, Answer>;

const handlers = new Map<string, (...args: unknown[]) => unknown>();
let shell: MainWindow | null = null;
let site: Page | null = null;

export const fromShell = ({ sender }: Context) => shell?.alive === true && sender === shell;
export const fromSite = ({ sender }: Context) => site?.alive === true && sender === site;

/**
 * How a feature says what it answers. A server error or a missing file dialog that it lets through reaches the user
 * with its own words; anything else that it throws is a fault of ours, logged, and the page hears that it did not work.
 */
export const handle = <M extends Member>(member: M, handler: Handler<M>) => {
  handlers.set(member, handler as (...args: unknown[]) => unknown);
};

/** What the page can ask and no feature answers: it would hear the neutral answer for ever. */
export const unanswered = () =>
  Object.keys({ ...REQUESTS, ...REPORTS, ...SITE_REQUESTS }).filter(member => !handlers.has(member));

/** A text field from outside: trimmed and cut; anything that is no text is empty. */
export const str = (value: unknown, most: number) =>
  typeof value === 'string' ? value.trim().slice(0, most) : '';

const answer =
  (member: string, row: Request, allowed: (context: Context) => boolean): Answer =>
  async (context, ...args) => {
    const handler = handlers.get(member);
    if (!handler || !allowed(context)) return structuredClone(row.refused);
    try {
      return await handler(...(row.received ?? row.converts).map((convert, at) => convert(args[at])));
    } catch (error) {
      if (error instanceof ServerError || error instanceof NoDialogError)
        return brokenReply(row, error.message);
      console.error(`${row.name}:`, error);
      return brokenReply(row);
    }
  };

const answers = (rows: Record<string, Request>, allowed: (context: Context) => boolean): Answers =>
  Object.fromEntries(Object.entries(rows).map(([member, row]) => [row.name, answer(member, row, allowed)]));

/** Every request of the page by its name. */
export const IPC_H = answers(REQUESTS, fromShell);
const reports = answers(REPORTS, fromShell);

/** What the page would hear: for the phone, from which the user does the same. */
export const askAsPage = <M extends keyof typeof REQUESTS>(member: M, ...args: unknown[]) =>
  IPC_H[REQUESTS[member].name]!({ sender: shell }, ...args) as Promise<ReplyOf<M>>;
const siteRequests = answers(SITE_REQUESTS, fromSite);

/** From now on this is the program's page. */
export const hearShell = (window: MainWindow) => {
  shell = window;
  window.onAsk = (name, args) => IPC_H[name]?.({ sender: window }, ...args.map(fromPlain));
  window.onTell = (name, value) => void reports[name]?.({ sender: window }, value);
};

/** From now on this is the mall view whose script may ask. */
export const hearSite = (page: Page) => {
  site = page;
  page.onAsk = (name, args) => siteRequests[name]?.({ sender: page }, ...args);
  page.onTell = (name, value) => void siteRequests[name]?.({ sender: page }, value);
};

export const hasPage = () => shell?.alive === true;

/** Tells the page something, if it is there. */
export const push = <E extends Event>(event: E, payload: PayloadOf<E>) => {
  if (shell?.alive) shell.push(EVENTS[event].name, payload);
};
