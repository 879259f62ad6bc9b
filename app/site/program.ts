/** The script's way to the program. Its page's own scripts see nothing of it. */
import type { Wire } from '../../shell/types.ts';
import { SITE_EVENTS, SITE_REQUESTS } from '../contract/page/site.ts';

declare const wire: Wire;

type Requests = typeof SITE_REQUESTS;

export const ask = <M extends keyof Requests>(member: M, ...args: unknown[]) =>
  wire.ask(SITE_REQUESTS[member].name, args) as Promise<Requests[M]['refused']>;

export const tell = (member: keyof Requests, value: unknown) => wire.tell(SITE_REQUESTS[member].name, value);

export const hear = (event: keyof typeof SITE_EVENTS, listener: (payload: unknown) => void) =>
  wire.hear(SITE_EVENTS[event].name, listener);
