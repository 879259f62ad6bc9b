/** Details of products that are read only when the user asks to see them. */
import type { AutoItem } from '../../../contract/page.ts';
import { api } from '../../frame/state.ts';
import { AUTO } from './job.ts';
import { buyPrice } from './net.ts';

export type Detail = 'stock' | 'low' | 'cn' | 'trades' | 'ptrades' | 'vol' | 'net';

/** What has been asked for. Without a reply it is being read; an empty one means that it was. */
const asked = new Map<string, { failure?: string }>();

/** Another price leaves other margins. */
const keyOf = (item: AutoItem, what: Detail) =>
  [item.no, what, ...(what === 'net' ? [buyPrice(item)] : [])].join(':');

export const isRead = (item: AutoItem, what: Detail) => asked.get(keyOf(item, what))?.failure !== undefined;
export const isBeingRead = (item: AutoItem, what: Detail) =>
  asked.has(keyOf(item, what)) && !isRead(item, what);
export const failureOf = (item: AutoItem, what: Detail) => asked.get(keyOf(item, what))?.failure ?? '';

/** The program reads these for one product at a time. */
const IN_TURN: Detail[] = ['stock', 'low', 'cn'];
const turns = new Map<Detail, Promise<unknown>>();

/**
 * One detail of a product is read once, until it is forgotten. Why it could not be read is answered. Whoever has gone on
 * before its turn came leaves it to the next.
 */
export async function read(
  item: AutoItem,
  what: Detail,
  failed: string,
  isWanted: () => boolean,
): Promise<string> {
  const key = keyOf(item, what);
  const known = asked.get(key);
  if (known) return known.failure ?? '';
  const mark: { failure?: string } = {};
  asked.set(key, mark);
  if (IN_TURN.includes(what)) await turns.get(what);
  if (!isWanted()) {
    asked.delete(key);
    return '';
  }
  const reading = api.autoDetail(item.no, what);
  turns.set(what, reading);
  const reply = await reading;
  mark.failure = reply.ok ? '' : reply.message || failed;
  return mark.failure;
}

/** What could not be read is tried again; what is under way goes on. */
export function forget(no: string): void {
  for (const [key, { failure }] of asked) {
    if (failure !== undefined && key.startsWith(`${no}:`)) asked.delete(key);
  }
}

/** The product as it is by now; it may have gone. */
export const now = (no: string) => AUTO.items.get(no);
