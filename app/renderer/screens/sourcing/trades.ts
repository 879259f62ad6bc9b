/** What was sold lately on both markets, by size. */
import type { Market } from '../../../contract/page.ts';
import { toast } from '../../frame/messages.ts';
import { $, api } from '../../frame/state.ts';
import { whileBusy } from '../../frame/waiting.ts';
import { foldAt, isOpen, openFold } from '../../product/fold.ts';
import { fillTrades } from '../../product/trades.ts';
import { type Item, knownOf, shownItem } from './item.ts';

const FAILURE_MS = 6000;
const MARKETS: Market[] = ['kream', 'poizon'];
const WAITING = {
  kream: 'KREAM 최근 체결 거래를 읽는 중이에요…',
  poizon: 'POIZON 최근 거래 내역을 읽는 중이에요…',
};

/**
 * The ids come from the market's name: 'kream' has the fold kreamTraded and the counter kreamSold.
 */
const foldOf = (market: Market) => foldAt(`${market}Traded`);
const counterOf = (market: Market) => $<HTMLButtonElement>(`${market}Sold`);

/** The model whose trades the user has opened: they stay open while it is shown, and open as soon as they are read. */
const opened: Partial<Record<Market, string>> = {};

/**
 * The fold's own button and the sales counter do the same thing; the pressed one is handed on so
 * that it is the one shown as busy.
 */
export function bindTrades(): void {
  for (const market of MARKETS) {
    for (const button of [foldOf(market).button, counterOf(market)]) {
      button.addEventListener('click', () => void toggleTrades(market, button));
    }
  }
}

async function toggleTrades(market: Market, pressed: HTMLButtonElement): Promise<void> {
  const item = shownItem();
  if (!item) return;
  const open = !isOpen(foldOf(market));
  // Noted before the trades are read, because paintTrades looks here to decide whether the fold
  // opens once they arrive. Closing leaves an empty string.
  opened[market] = open ? item.model_no : '';
  // Trades already in the box are only shown or hidden, without another reading.
  if (foldOf(market).box.hasChildNodes()) return openFold(foldOf(market), open);

  toast(WAITING[market]);
  const reply = await whileBusy(pressed, api.detailTrades(market));
  // Nothing is painted here on success: the fold opens when paintTrades next runs with the trades
  // for this model.
  if (reply.ok) return;
  // Without this the fold would still count as wanted, and would open by itself if trades came
  // later.
  opened[market] = '';
  paintTrades(shownItem());
  toast(reply.message || '최근 거래를 읽지 못했어요.', FAILURE_MS);
}

export function paintTrades(item: Item | null): void {
  for (const market of MARKETS) {
    const { data, isRead, state } = knownOf(item, market);
    // KREAM trades need the address of a matched product as well; POIZON's can be read without
    // one.
    const canRead = isRead && state !== 'nomatch' && (market === 'poizon' || Boolean(data?.product_url));
    const fold = foldOf(market);
    fillTrades(fold, counterOf(market), market, data, canRead);
    // The fold is open only if it has content and the user opened it for this very model. The
    // check for a model number matters: a missing one that is an empty string would equal the
    // empty string left by closing.
    openFold(fold, fold.box.hasChildNodes() && Boolean(item?.model_no) && opened[market] === item!.model_no);
  }
}
