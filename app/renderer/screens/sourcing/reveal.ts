/** The product on its market's own page. */
import type { Market } from '../../../contract/page.ts';
import { toast } from '../../frame/messages.ts';
import { $, api } from '../../frame/state.ts';
import { whileBusy } from '../../frame/waiting.ts';
import type { Item } from './item.ts';

/**
 * The names are also the first part of element ids: 'kream' gives kreamReveal.
 */
const MARKETS: Market[] = ['kream', 'poizon'];

export function bindReveal(): void {
  for (const market of MARKETS) $(`${market}Reveal`).addEventListener('click', () => openPlatform(market));
}

/**
 * Success needs no message here; only a failure is told. The button that was pressed is the one
 * marked busy.
 */
async function openPlatform(market: Market): Promise<void> {
  const reply = await whileBusy(`${market}Reveal`, api.reveal(market));
  if (!reply.ok) toast(reply.message || '화면을 열지 못했어요.', 5000);
}

/**
 * Without a model number there is nothing to open, and no product at all disables both buttons
 * too.
 */
export function paintReveal(item: Item | null): void {
  for (const market of MARKETS) $<HTMLButtonElement>(`${market}Reveal`).disabled = !item?.model_no;
}
