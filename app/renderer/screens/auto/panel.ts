/** Everything that is known of one product, beside the table and the mall. */
import type { AutoItem, AutoKream, AutoPoizon, AutoProfit, Market } from '../../../contract/page.ts';
import { between, cnt, won } from '../../frame/format.ts';
import { toast } from '../../frame/messages.ts';
import { syncSlot } from '../../frame/slot.ts';
import { $, api, el, S } from '../../frame/state.ts';
import { whileBusy } from '../../frame/waiting.ts';
import { signedWon, toneOf } from '../../product/amounts.ts';
import { fillBenefit } from '../../product/benefits.ts';
import { foldAt, isOpen, openFold } from '../../product/fold.ts';
import { fillInstant, fillPrices, fillStock } from '../../product/size-lists.ts';
import { fillTrades } from '../../product/trades.ts';
import { costOf, saleOf, state } from './cells.ts';
import type { Detail } from './details.ts';
import { AUTO, isBusy, isLeft } from './job.ts';
import { bindMatch, paintMatch } from './match.ts';
import { isSoldOn } from './net.ts';
import { rankText } from './order.ts';
import { sellerOf } from './seller.ts';
import { shownItem } from './shown.ts';

const FAILURE_MS = 6000;
const REVEAL_FAILURE_MS = 5000;

// ---- which product ------------------------------------------------------------------------------------------

let repaintRows = () => {};

export function bindPanel(changed: () => void): void {
  repaintRows = changed;
  $('foundLive').addEventListener('click', () => pin(null));
  $('foundLookup').addEventListener('focusin', stay);
  for (const event of ['pointerenter', 'focusin']) $('foundCands').addEventListener(event, stay);
  for (const [id, { buttons = [] }] of Object.entries(LISTS)) {
    for (const button of [foldAt(id).button, ...buttons.map(name => $<HTMLButtonElement>(name))]) {
      button.addEventListener('click', () => void openList(id, button));
    }
  }
  for (const [market, id] of REVEALS) {
    $(id).addEventListener('click', async () => {
      const reply = await whileBusy(id, api.autoReveal(market, shownItem()!.no));
      if (!reply.ok) toast(reply.message || '화면을 열지 못했어요.', REVEAL_FAILURE_MS);
    });
  }
  bindMatch();
}

const REVEALS: [Market, string][] = [
  ['kream', 'foundKreamReveal'],
  ['poizon', 'foundPoizonReveal'],
];

export function pin(no: string | null): void {
  if (AUTO.pinned === no) return;
  AUTO.pinned = no;
  paintPanel();
  repaintRows();
  const item = shownItem();
  if (no && item) void readMore(item);
}

/** Whoever says which model it is means the product that he sees, though the run goes on to the next. */
function stay(): void {
  const item = shownItem();
  if (item && isBusy()) pin(item.no);
}

// ---- its lists ----------------------------------------------------------------------------------------------

interface List {
  what?: Detail;
  isRead(item: AutoItem): boolean;
  /** Others than the fold's own. */
  buttons?: string[];
}
const LISTS: Record<string, List> = {
  foundBenefit: { isRead: () => true },
  foundBids: { isRead: () => true },
  foundStock: { what: 'stock', isRead: ({ stock }) => Boolean(stock) },
  foundAsks: { what: 'low', isRead: ({ kream }) => Boolean(kream?.lowest_sizes) },
  foundKreamTraded: {
    what: 'trades',
    isRead: ({ kream }) => Boolean(kream?.trades),
    buttons: ['foundKreamSold'],
  },
  foundShown: { what: 'cn', isRead: ({ poizon }) => Boolean(poizon?.cn_sizes) },
  foundPoizonTraded: {
    what: 'ptrades',
    isRead: ({ poizon }) => Boolean(poizon?.trades),
    buttons: ['foundPoizonSold'],
  },
};

async function openList(id: string, pressed: HTMLButtonElement): Promise<void> {
  const item = shownItem();
  if (!item) return;
  const { what, isRead } = LISTS[id]!;
  if (!what || isRead(item)) return openFold(foldAt(id), !isOpen(foldAt(id)));
  const reply = await whileBusy(pressed, api.autoDetail(item.no, what));
  paintPanel();
  if (!reply.ok) toast(reply.message || '값을 읽지 못했어요.', FAILURE_MS);
  else if (shownItem()?.no === item.no) openFold(foldAt(id), true);
}

/** For which products more was read by itself: once each. */
const begun = new Set<string>();

async function readMore(item: AutoItem): Promise<void> {
  const { no, kream, poizon, model_no } = item;
  if (!model_no) return;
  const lacksVolume =
    (isSoldOn(item, 'kream') && !kream!.size_last) ||
    (isSoldOn(item, 'poizon') && Boolean(poizon!.size_sales?.length) && !poizon!.vol);
  const wanted: [Detail, boolean][] = [
    ['vol', lacksVolume],
    ['ptrades', isSoldOn(item, 'poizon') && !poizon!.size_last],
  ];
  for (const [what, isWanted] of wanted) {
    if (!isWanted || begun.has(`${no}:${what}`)) continue;
    begun.add(`${no}:${what}`);
    void api.autoDetail(no, what);
  }
}

// ---- painting -----------------------------------------------------------------------------------------------

/** What was painted last; an item that changes comes as a new one. */
let painted: AutoItem | null | undefined;
let wasLeft = false;

export function paintPanel(): void {
  const item = shownItem();
  const panel = $('foundDetail');
  const isHidden = S.drawerOpen && !AUTO.pinned;
  if (panel.hidden !== isHidden) {
    panel.hidden = isHidden;
    syncSlot();
  }
  $('foundNow').hidden = AUTO.pinned !== null || !isBusy();
  $('foundLive').hidden = AUTO.pinned === null;
  const isLeftNow = item !== null && isLeft(item);
  if (item === painted && isLeftNow === wasLeft) return;
  const isOther = item?.no !== painted?.no;
  painted = item;
  wasLeft = isLeftNow;
  if (isOther) for (const id of Object.keys(LISTS)) openFold(foldAt(id), false);

  paintGoods(item);
  paintKream(item);
  paintPoizon(item);
  paintNet(item);
  paintMatch(item, isOther);
}

function write(id: string, text: string | null | undefined, isKnown = true): void {
  $(id).textContent = text || '—';
  $(id).classList.toggle('muted', !isKnown || !text);
}

function paintGoods(item: AutoItem | null): void {
  const { brand, name, card, benefit, stock, status, note, no } = item ?? ({} as Partial<AutoItem>);
  const title = name || card?.name;
  $('foundTitle').classList.toggle('noi18n', Boolean(title));
  $('foundTitle').textContent = item ? title || `상품 ${no}` : '수집 중인 상품이 여기에 보여요';
  $('foundTitle').title = title ?? '';
  write('foundBrand', brand || card?.brand);
  const stands = item && state(item);
  $('foundState').textContent = stands?.text ?? '—';
  $('foundState').className = stands ? `tag ${stands.tone}` : 'muted';
  const seller = item && sellerOf(item);
  $('foundSellerRow').hidden = !seller;
  $('foundSellerRow').title = seller?.title ?? '';
  $('foundSeller').replaceChildren(
    ...(seller ? [el('span', `tag ${seller.tone}`.trim(), seller.full)] : []),
    ...(seller?.name ? [' · ', seller.name] : []),
  );

  const sale = item && saleOf(item);
  write('foundPrice', sale == null ? '' : won(sale));
  const cost = item && costOf(item);
  const isComing = status === 'stage2' && !isLeft(item!);
  write('foundCost', cost == null ? (isComing ? '확인 중…' : '') : won(cost), cost != null);
  const lines = benefit && { partial: false, reference: [], options: [], ...benefit };
  fillBenefit(foldAt('foundBenefit'), lines ?? null);
  $('foundPartial').hidden = !benefit?.partial;
  fillStock(foldAt('foundStock'), $('foundStockState'), stock, Boolean(item?.model_no));
  if (!item) write('foundStockState', '');
  else if (!stock && isComing) write('foundStockState', '확인 중…');
  $('foundNote').textContent = note ?? '';
  $('foundNote').hidden = !note;
}

const WAITING = ['wait', 'reading', 'stage1'];

/** `data` is what the market has answered. */
function figure<Data extends AutoKream | AutoPoizon>(
  id: string,
  item: AutoItem | null,
  data: Data | null | undefined,
  text: (data: Data) => string,
  none: string,
): void {
  const isComing = item !== null && WAITING.includes(item.status);
  const said = data && !data.none ? text(data) : '';
  const missing = data ? (data.none ? '상품 없음' : none) : isComing ? '…' : '';
  write(id, said || missing, Boolean(said));
}
const money = (price: number | null) => (price == null ? '' : won(price));
const count = (number: number | null, text = '') => text || (number == null ? '' : cnt(number));
const NO_DATA = '데이터 없음';

function paintKream(item: AutoItem | null): void {
  const kream = item?.kream;
  const isSold = item !== null && isSoldOn(item, 'kream');
  figure('foundLowest', item, kream, ({ lowest }) => money(lowest), NO_DATA);
  const size = kream?.instant && kream.instant_size ? `(${kream.instant_size}) ` : '';
  figure('foundInstant', item, kream, ({ instant }) => (instant == null ? '' : size + won(instant)), NO_DATA);
  figure('foundKreamSold', item, kream, ({ total_sales }) => count(total_sales), '0건');
  const noAsks = { none: '사이즈별 최저가가 없어요(판매 입찰 없음).', noPrice: '—' };
  fillPrices(foldAt('foundAsks'), kream?.lowest_sizes, noAsks, isSold);
  fillInstant(foldAt('foundBids'), kream?.instant_sizes, kream?.instant_size);
  const traded = kream && { ...kream, trades: kream.trades ?? undefined };
  fillTrades(foldAt('foundKreamTraded'), $('foundKreamSold'), 'kream', traded ?? null, isSold);
}

function paintPoizon(item: AutoItem | null): void {
  const poizon = item?.poizon;
  const isSold = item !== null && isSoldOn(item, 'poizon');
  figure('foundAverage', item, poizon, ({ avg_30d }) => money(avg_30d), NO_DATA);
  const none = poizon?.bid_closed ? '입찰 불가' : poizon?.unpriced ? '—' : NO_DATA;
  figure('foundChina', item, poizon, ({ cn_price }) => money(cn_price), none);
  figure('foundPoizonSold', item, poizon, data => count(data.sales_global, data.sales_global_text), '0건');
  figure('foundKorea', item, poizon, data => count(data.sales_kr, data.sales_kr_text), '0건');
  const notShown = { none: '사이즈별 노출가가 없어요.', noPrice: '노출가 없음' };
  fillPrices(foldAt('foundShown'), poizon?.cn_sizes, notShown, isSold);
  const traded = poizon && { ...poizon, trades: poizon.trades ?? undefined };
  fillTrades(foldAt('foundPoizonTraded'), $('foundPoizonSold'), 'poizon', traded ?? null, isSold);
}

// ---- what a sale leaves -------------------------------------------------------------------------------------

const SETTLED: Record<string, string> = {
  shared: '추천 매칭',
  confirmed: '확정 매칭',
  mine: '내가 고른 상품',
  default: '일반 모델로 계산(매칭 확인 필요)',
  unsure: '일반 모델로 계산(매칭 확인 필요)',
};

function paintNet(item: AutoItem | null): void {
  paintMargin('foundKreamNet', item?.profit?.kream);
  paintMargin('foundPoizonNet', item?.profit?.poizon);
  const notes = item ? notesOf(item) : [];
  $('foundNetNote').replaceChildren(...between(notes, ' · '));
  $('foundNetNote').hidden = notes.length === 0;
  for (const [, id] of REVEALS) $<HTMLButtonElement>(id).disabled = !item?.model_no;
}

function paintMargin(id: string, amount: AutoProfit[Market] | undefined): void {
  const isKnown = typeof amount === 'number';
  $(id).textContent = isKnown ? signedWon(amount) : amount === 'fee' ? '수수료 설정 필요' : '—';
  $(id).className = `sumtotal ${isKnown ? toneOf(amount) : 'muted'}${amount === 'fee' ? ' words' : ''}`;
}

function notesOf({ rk, profit, buy_basis, kream, poizon }: AutoItem): string[] {
  const notes = rk ? [rankText(rk)] : [];
  if (profit) {
    notes.push(
      buy_basis === 'benefit' ? '최대혜택가 기준' : '판매가 기준(1차 통과 상품은 최대혜택가로 다시 계산)',
    );
    if (profit.kream_basis === 'instant' && typeof profit.kream === 'number') {
      notes.push('KREAM 최저가가 없어 즉시판매가 기준');
    }
    if (profit.poizon_alt) notes.push('POIZON 노출가가 없어 30일 평균가로 계산');
  }
  const onKream = SETTLED[kream?.match ?? ''];
  const onPoizon = SETTLED[poizon?.match ?? ''];
  if (onKream) notes.push(`KREAM 같은 품번 여러 개 → ${onKream}`);
  if (onPoizon) notes.push(`POIZON 같은 품번 여러 개 → ${onPoizon}`);
  return notes;
}
