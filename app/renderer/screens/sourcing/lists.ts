/** The lists by size that fold out under their rows; some are read only when the user asks for them. */
import { change } from '../../../contract/change.ts';
import type { Result } from '../../../contract/page.ts';
import { toast } from '../../frame/messages.ts';
import { $, api } from '../../frame/state.ts';
import { whileBusy } from '../../frame/waiting.ts';
import { type Fold, foldAt, isOpen, openFold } from '../../product/fold.ts';
import { fillInstant, fillPrices, fillStock } from '../../product/size-lists.ts';
import { type Item, type Known, knownOf, shownItem } from './item.ts';
import { paintMarkets } from './markets.ts';

const FAILURE_MS = 6000;

interface List {
  /** The row's value, which says that it is being read. */
  value: string;
  isRead(item: Item): boolean;
  ask(): Promise<Result>;
  failed: string;
}

const LISTS: Record<string, List> = {
  itemStock: {
    value: 'itemStockState',
    isRead: ({ stock }) => stock !== undefined,
    ask: () => api.detailStock(),
    failed: '재고를 읽지 못했어요.',
  },
  kreamAsks: {
    value: 'kreamLowest',
    isRead: ({ market }) => Boolean(market?.kream?.lowest_sizes),
    ask: () => api.detailLowest(),
    failed: '사이즈별 최저가를 읽지 못했어요.',
  },
  poizonShown: {
    value: 'poizonChina',
    isRead: ({ market }) => Boolean(market?.poizon?.cn_sizes),
    ask: () => api.detailCn(),
    failed: '사이즈별 노출가를 읽지 못했어요.',
  },
};

/** Of which models the user has opened a market's list: it opens again with the next product of that model. */
const opened: Record<string, Set<string>> = {
  kreamAsks: new Set(),
  kreamBids: new Set(),
  poizonShown: new Set(),
};

/** What is being read, and for which product. */
const reading = new Map<string, string>();

export function bindLists(): void {
  for (const id of Object.keys(LISTS)) {
    $(`${id}Fold`).addEventListener('click', () => void openList(id));
  }
  $('kreamBidsFold').addEventListener('click', () => turn('kreamBids', shownItem()));
}

function turn(id: string, item: Item | null, open = !isOpen(foldAt(id))): void {
  openFold(foldAt(id), open);
  if (!item?.model_no) return;
  if (open) opened[id]?.add(item.model_no);
  else opened[id]?.delete(item.model_no);
}

async function openList(id: string): Promise<void> {
  const item = shownItem();
  if (!item) return;
  const { isRead, ask, failed } = LISTS[id]!;
  if (isRead(item)) return turn(id, item);

  reading.set(id, item.id);
  paintReading(item);
  const reply = await whileBusy(`${id}Fold`, ask());
  reading.delete(id);
  if (!reply.ok) toast(reply.message || failed, FAILURE_MS);
  paintStock(shownItem());
  paintMarkets(shownItem());
  paintReading(shownItem());
  if (reply.ok && shownItem()?.id === item.id) turn(id, item, true);
}

/** In place of the values of what the user waits for. */
export function paintReading(item: Item | null): void {
  for (const [id, owner] of reading) {
    if (owner === item?.id) $(LISTS[id]!.value).textContent = '확인 중…';
  }
}

export function paintStock(item: Item | null): void {
  const summary = $('itemStockState');
  // The page is read by one at a time, and has no sizes once the sale has ended.
  const isFree = item !== null && !item.reading && item.benefit_status !== 'ended';
  fillStock(foldAt('itemStock'), summary, item?.stock, isFree && item.stockable);
  if (!isFree && !item?.stock) change(summary, { textContent: '—', title: '' });
}

/** The lists of both markets. */
export function paintSizes(item: Item | null): void {
  const kream = knownOf(item, 'kream');
  const poizon = knownOf(item, 'poizon');
  const { instant_sell_sizes, instant_sell_size, lowest_sizes, product_url } = kream.data ?? {};
  const paint = (id: string, fill: (fold: Fold) => void) => {
    const fold = foldAt(id);
    fill(fold);
    openFold(fold, fold.box.hasChildNodes() && opened[id]!.has(item?.model_no ?? ''));
  };
  paint('kreamBids', fold => fillInstant(fold, instant_sell_sizes, instant_sell_size));
  paint('kreamAsks', fold => fillPrices(fold, lowest_sizes, NO_ASKS, isKnown(kream) && Boolean(product_url)));
  paint('poizonShown', fold => fillPrices(fold, poizon.data?.cn_sizes, NOT_SHOWN, isKnown(poizon)));
}

const isKnown = ({ isRead }: Known<unknown>) => isRead;
const NO_ASKS = { none: '사이즈별 최저가가 없어요(판매 입찰 없음).', noPrice: '—' };
const NOT_SHOWN = { none: '사이즈별 노출가가 없어요.', noPrice: '노출가 없음' };
