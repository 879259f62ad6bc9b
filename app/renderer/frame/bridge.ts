/** The page's way to the core, made from the contract: the global `jw`. */
import type { Wire } from '../../../shell/types.ts';
import { brokenReply } from '../../contract/page/row.ts';
import { type Bridge, EVENTS, REQUESTS } from '../../contract/page.ts';

declare global {
  var wire: Wire;
  var jw: Bridge;
}

const members: Record<string, unknown> = {};
for (const [member, row] of Object.entries(REQUESTS)) {
  members[member] = (...given: unknown[]) => {
    const args = row.converts.map((convert, at) => (convert as (value: unknown) => unknown)(given[at]));
    return wire.ask(row.name, args).catch(() => brokenReply(row));
  };
}
members.slot = (rect: unknown) => wire.tell('app:slot', rect);
for (const [member, { name }] of Object.entries(EVENTS)) {
  members[member] = (listener: (payload: unknown) => void) => wire.hear(name, listener);
}
globalThis.jw = members as unknown as Bridge;
