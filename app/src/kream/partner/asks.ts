/** The user's live asks at the partner centre. */
import { refuse } from '../../../contract/page.ts';
import { now, sleep, uptime } from '../../core/clock.ts';
import { ASK, asksCall, asksPage, FLAWED, PER_PAGE } from '../marks/partner-centre.ts';
import { kstDay } from '../sales/readers.ts';
import type { WorkWindow } from '../work-window.ts';
import { inCentre, type Json, visit } from './centre.ts';
import { amount, count, isRefused, listIn, pick, picture, price, type Refused, text } from './fields.ts';

const MAX_PAGES = 5;
const GAP_MS = 800;
const DAYS = 364;
const NOT_READ = '판매자센터 입찰 목록을 읽지 못했어요.';

/** By Korea's calendar: from elsewhere the newest asks would be missing, and be taken for gone. */
export const addressOf = (page: number) => asksPage(page, kstDay(now() - DAYS * 86_400_000), kstDay(now()));

const askOf = (item: Json) => ({
  id: text(item, ASK.id, 20),
  oid: text(item, ASK.oid, 30),
  pid: text(item, ASK.pid, 20),
  size: text(item, ASK.size, 40),
  sizeShow: text(item, ASK.sizeShow, 40),
  price: price(item, ASK.price),
  payout: amount(item, ASK.payout),
  cost: price(item, ASK.cost),
  /** Lies in KREAM's storage. */
  inv: pick(item, ASK.stored) === true,
  q95: pick(item, ASK.quality) === FLAWED,
  /** Goes to KREAM's storage when the inspection holds it and the buyer refuses. */
  conv: pick(item, ASK.converts) === true,
  rank: count(item, ASK.rank),
  name: text(item, ASK.name, 200),
  model: text(item, ASK.model, 40),
  brand: text(item, ASK.brand, 60),
  thumb: picture(item, ASK.thumb),
  category: text(item, ASK.category, 30),
  normal: price(item, ASK.normal),
  fast: price(item, ASK.fast),
  f95: price(item, ASK.f95),
  bid: price(item, ASK.bid),
  /** Of any kind. */
  lowest: price(item, ASK.lowest),
  asksN: count(item, ASK.count),
  last: price(item, ASK.last),
});
export type PartnerAsk = ReturnType<typeof askOf>;

/** Those of a page that stand. */
export const liveIn = (items: Json[]): PartnerAsk[] =>
  items.filter(item => item?.status === ASK.live).map(askOf);

export interface PartnerAsks {
  ok: true;
  rows: PartnerAsk[];
  total: number | null;
  /** What is missing here may be there all the same. */
  partial: boolean;
}

/** For whoever has the window. */
export const readAsks = async (win: WorkWindow): Promise<PartnerAsks | Refused> => {
  const rows = new Map<string, PartnerAsk>();
  const started = uptime();
  let total: number | null = null;
  let hasMoved = false;
  let isEnd = false;
  let seen = 0;
  for (let page = 1; page <= MAX_PAGES && !isEnd; page++) {
    if (page > 1) await sleep(GAP_MS);
    const answer = await visit(win, addressOf(page), asksCall(page));
    const items = listIn(answer, 'items', NOT_READ);
    if (isRefused(items)) return items;
    // None tells whether it stands.
    if (items.length && items.every(item => item?.status === undefined)) return refuse(NOT_READ);
    const said = count((answer as { body: Json }).body, ['total']);
    // An ask that is sold meanwhile makes the next one slip to a page that was read already.
    if (said !== null && total !== null && said !== total) hasMoved = true;
    total = said ?? total;
    seen += items.length;
    const live = liveIn(items);
    const before = rows.size;
    for (const ask of live) if (ask.id) rows.set(ask.id, ask);
    if (rows.size - before < live.length) hasMoved = true;
    isEnd = items.length < PER_PAGE || (total !== null && rows.size >= total);
  }
  console.log('[kpartner]', JSON.stringify({ asks: rows.size, total, ms: uptime() - started }));
  // Nothing at all, and no word of how many there are, is no list that anything may be dropped for.
  const isWhole = isEnd && !hasMoved && seen >= (total ?? 1);
  return { ok: true, rows: [...rows.values()], total, partial: !isWhole };
};

export const list = () => inCentre(readAsks);
