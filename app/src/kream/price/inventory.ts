/** Goods in KREAM's storage, on sale and waiting: reads them into the watch and looks at their markets. */
import { change } from '../../../contract/change.ts';
import { refuse } from '../../../contract/page.ts';
import { rivalOf } from '../../../contract/price.ts';
import { now, sleep, uptime } from '../../core/clock.ts';
import { hearAnswers } from '../../core/page-answers.ts';
import { firstAt, valueAt } from '../../core/value-at.ts';
import { readBuy, type StoreSize } from '../../market/index.ts';
import { ORIGIN } from '../marks/every-page.ts';
import { ANSWER, API, ITEM, pathOf, STATUS, STATUSES, type Status } from '../marks/stored-goods.ts';
import { guard, KEPT_OUT, load, NO_WINDOW, openWork, run, type WorkWindow } from '../work-window.ts';
import { joint } from './joint.ts';
import { MOST, RUNNING } from './load.ts';
import { inLookWindow } from './look.ts';
import { MOST_ASKS, type Read, readLists } from './market.ts';
import { noteKnown } from './own-known.ts';
import { isSameOffer, ownOffers } from './own-offers.ts';
import { plan, planMeanwhile } from './plan.ts';
import { isBack, noteHalt } from './rest.ts';
import {
  emit,
  list,
  lookedAt,
  type MarketAsk,
  marketFault,
  normSize,
  ofKind,
  type Row,
  restore,
  rowOf,
  say,
  state,
} from './rows.ts';
import { endCompetition, noteAway, settingsOf } from './settings.ts';
import { soon } from './soon.ts';
import { showMore } from './stock-page.ts';
import { busy, type Turn, wait, waitAtMost } from './turn.ts';
import { volumes } from './volumes.ts';

const LABELS: Record<Status, string> = { live: '판매 중', in_storage: '판매대기' };
const PAGE_MS = 10_000;
const LOOK_MS = 100;
const BETWEEN_PAGES_MS = 600;
const GAP_MS = 900;

const SAYS = {
  reading: '보관 상품을 읽는 중…',
  notRead: '보관 판매 화면을 읽지 못했어요. 잠시 뒤 다시 해 주세요.',
  nothing: 'KREAM 창고에 보관 중인 상품이 없어요.',
};

// ---- reading the list -----------------------------------------------------------------------------------

const itemOf = (item: unknown, status: Status) => {
  const first = (field: keyof typeof ITEM) => firstAt(item, ITEM[field]);
  const text = (field: keyof typeof ITEM) => String(first(field) ?? '').trim();
  const won = (field: keyof typeof ITEM) => Math.round(Math.abs(Number(first(field)))) || null;
  const change = Number(first('lastChange')) || 0;
  return {
    id: text('id'),
    oid: text('oid'),
    pid: text('pid'),
    size: text('size'),
    key: text('key'),
    price: won('price'),
    payout: won('payout'),
    fee: won('fee'),
    name: text('name'),
    name_en: text('english'),
    style: text('style'),
    brand: text('brand'),
    img: text('thumb'),
    category: text('category').replace(/[^A-Za-z_]/g, ''),
    q95: text('grade') === '95',
    status: text('status'),
    last: won('last'),
    last_dir: change > 0 ? 'up' : change < 0 ? 'down' : '',
    state: status,
    state_label: LABELS[status],
  };
};
export type StockItem = ReturnType<typeof itemOf>;

/** What the page of that status is answered from now on. */
export const hearPages = ({ protocol }: WorkWindow, status: Status) => {
  const { all, end } = hearAnswers(protocol, { items: API });
  const isIts = ({ url }: { url: string }) => new URL(url).searchParams.get(STATUS) === status;
  return { pages: () => all.filter(isIts).map(({ json }) => json), end };
};

/** Nothing where the answer is none, or lists goods that can't be told. */
export const itemsIn = (page: unknown, status: Status): StockItem[] | undefined => {
  const listed = valueAt(page, ANSWER.items);
  if (!Array.isArray(listed)) return;
  const items = listed.map(item => itemOf(item, status));
  return !items.length || items.some(({ id }) => id) ? items : undefined;
};

interface Stock {
  items: StockItem[];
  counts: Partial<Record<Status, number>>;
  /** Every list was read to its end. */
  isWhole: boolean;
}

const readStatus = async (win: WorkWindow, status: Status, stock: Stock): Promise<string> => {
  const { pages } = hearPages(win, status);
  await load(win, pathOf(status));
  const halt = await guard(win);
  if (halt) return halt;
  const seen = new Set(stock.items.map(({ id }) => id));
  for (let page = 0; ; page++) {
    for (const end = uptime() + PAGE_MS; pages().length <= page && uptime() < end && win.page.alive; ) {
      await sleep(LOOK_MS);
    }
    const answer = pages()[page];
    const items = itemsIn(answer, status);
    if (!items) {
      stock.isWhole = false;
      return guard(win);
    }
    if (!page) stock.counts[status] = Number(valueAt(answer, ANSWER.total)) || items.length;
    const fresh = items.filter(({ id }) => id && !seen.has(id));
    for (const item of fresh) seen.add(item.id);
    stock.items.push(...fresh);
    if (!valueAt(answer, ANSWER.next)) return '';
    // A page that brings nothing new would do so for ever.
    if (stock.items.length >= MOST || !fresh.length) {
      stock.isWhole = false;
      return '';
    }
    await sleep(BETWEEN_PAGES_MS);
    await run(win, showMore);
  }
};

const readStock = async (): Promise<Stock | { error: string }> => {
  const win = await openWork();
  try {
    const stock: Stock = { items: [], counts: {}, isWhole: true };
    for (const status of STATUSES) {
      const error = await readStatus(win, status, stock);
      if (error) return { error: noteHalt('kream', error) };
    }
    if (!Object.keys(stock.counts).length) return { error: noteHalt('kream', SAYS.notRead) };
    isBack('kream');
    return stock;
  } finally {
    win.close();
  }
};

/** As they stand at KREAM, beside the watch. */
export const storageList = async () => {
  if (busy() && busy() !== 'refresh') return refuse(RUNNING);
  const stock = await readStock().catch(() => ({ error: NO_WINDOW }));
  if ('error' in stock) return refuse(stock.error);
  const { items, counts } = stock;
  return { ok: true as const, items, counts, empty: !items.length };
};

// ---- the rows -------------------------------------------------------------------------------------------

const merge = ({ items, isWhole }: Stock) => {
  if (isWhole) {
    const ids = new Set(items.map(({ id }) => id));
    for (const { id } of ofKind('inv')) if (!ids.has(id)) list.delete(id);
    noteAway(/^inv:\d/, ids);
  }
  const offSale: Row[] = [];
  for (const item of items) {
    const { id, oid, key, size, name, style, img, q95, state, state_label } = item;
    const row = list.get(id) ?? rowOf({ id, kind: 'inv' });
    const isWaiting = state === 'in_storage';
    const price = isWaiting ? null : item.price;
    if (row.state === 'need') change(row, { state: '', note: '' });
    // One that was just put on sale here has its last price until KREAM lists it there: this list may be older. One that
    // is new may have been sold, and be back because the sale was called off.
    if (isWaiting && row.invState !== 'in_storage' && !row.lastPrice) offSale.push(row);
    list.set(
      id,
      change(row, {
        oid,
        pid: item.pid || row.pid,
        size: key || size,
        sizeShow: size,
        price,
        payout: isWaiting ? null : item.payout,
        fee: item.fee ?? row.fee,
        lastPrice: isWaiting ? (item.price ?? row.lastPrice) : null,
        name: name || row.name,
        model: style || row.model,
        brand: item.brand || row.brand,
        thumb: img.startsWith('https:') ? img : row.thumb,
        q95,
        invState: state,
        invLabel: state_label,
        category: item.category || row.category,
      }),
    );
  }
  endCompetition(offSale);
};

// ---- their markets --------------------------------------------------------------------------------------

const sizeOf = (row: Row, sizes: StoreSize[]) => {
  const own = [row.size, row.sizeShow].filter(Boolean).map(normSize);
  return sizes.find(({ size }) => own.includes(normSize(size)));
};

const takeTiers = (row: Row, sizes: StoreSize[]) => {
  const found = sizeOf(row, sizes);
  if (!found) return false;
  const { normal, ask, fast, f95, bid } = found;
  change(row, { normal: normal ?? ask, fast, f95, bid });
  return true;
};

/**
 * Goods of another kind at the same price are no rivals. Only fast delivery is marked in the product's list: second
 * quality can't be told there from normal asks.
 */
const ofItsKind = (asks: MarketAsk[], row: Row, sizes: StoreSize[]): MarketAsk[] => {
  if (!row.q95) return asks.filter(({ fast }) => fast);
  const { normal, f95, overseas } = sizeOf(row, sizes) ?? {};
  if (f95 && (overseas === f95 || (normal && normal <= f95))) return [];
  return asks.filter(({ fast }) => !fast);
};

/** What is offered beside the user's own goods counts only where he is the cheapest himself. */
const readTies = async (win: WorkWindow, rows: Row[], sizes: StoreSize[]): Promise<Read> => {
  const groups: Row[][] = [];
  for (const row of rows) {
    const group = groups.find(([first]) => isSameOffer(first!, row));
    if (group) group.push(row);
    else groups.push([row]);
  }
  for (const group of groups) {
    const [first] = group as [Row];
    const tier = rivalOf(first);
    const prices = ownOffers(first).flatMap(({ price }) => price ?? []);
    if (!tier || tier !== Math.min(...prices)) continue;
    await sleep(GAP_MS);
    const lists = await readLists(win, first);
    if ('error' in lists) return lists;
    for (const row of group) {
      row.asks = ofItsKind(lists.asks, row, sizes).slice(0, MOST_ASKS);
      if (lists.sales.length) row.sales = lists.sales;
    }
  }
  return { ok: true };
};

/** All stored goods of one product. Where nothing was read of a size, nothing may be changed by it. */
export const refreshStock = async (win: WorkWindow, pid: string): Promise<Read> => {
  const rows = ofKind('inv').filter(row => row.pid === pid);
  if (!rows.length) return { ok: true };
  const read = await readBuy(win.page, `${ORIGIN}/products/${pid}`, { steps: [] });
  if ('blocked' in read) return { error: noteHalt('kream', KEPT_OUT) };
  if (!read.r?.sizes.length) return { error: noteHalt('kream', await guard(win)) };
  isBack('kream');
  for (const row of rows) {
    row.brand ||= read.r.info.brand;
    if (!takeTiers(row, read.r.sizes)) change(row, { normal: null, fast: null, f95: null });
    // A rival of the last time may be gone, and the list that tells may not come.
    change(row, { asks: [], at: now() });
  }
  return readTies(win, rows, read.r.sizes);
};

const readMarkets = async (force: boolean, turn: Turn): Promise<string> => {
  const due = ofKind('inv').filter(row => row.pid && (force || !lookedAt(row)));
  // Those that compete can't wait for the others.
  due.sort((one, other) => Number(settingsOf(other).auto) - Number(settingsOf(one).auto));
  const products = [...new Set(due.map(({ pid }) => pid))];
  const planSoon = planMeanwhile();
  for (const [place, pid] of products.entries()) {
    if (state.isStopped) break;
    await turn.letIn();
    say(`보관 상품 시세 확인 중… ${place + 1}/${products.length}`, 'inv');
    const read = await inLookWindow(win => refreshStock(win, pid));
    if ('error' in read && read.error) return read.error;
    if ('error' in read) for (const row of due) if (row.pid === pid) row.triedAt = now();
    for (const row of due.filter(row => 'ok' in read && row.pid === pid)) {
      await joint.compete(turn, row);
      planSoon(row);
    }
    turn.become('inv');
    emit();
    await sleep(GAP_MS);
  }
  return '';
};

// ---- the whole ------------------------------------------------------------------------------------------

/** So many goods does KREAM list, where that is more than were read. */
let listed = 0;
/** Of the others no list has come. */
let told: readonly Status[] = STATUSES;

export const summary = () => {
  const fault = marketFault('inv');
  if (fault) return fault;
  const rows = ofKind('inv');
  if (rows.length && listed > rows.length) {
    return `보관 상품 ${listed}개 중 ${rows.length}개만 지켜보고 있어요.`;
  }
  const countOf = (status: Status) => rows.filter(({ invState }) => invState === status).length;
  const parts = {
    live: `판매 중 ${countOf('live')}개`,
    in_storage: `판매대기 ${countOf('in_storage')}개`,
  };
  const known = STATUSES.filter(status => countOf(status) || told.includes(status));
  if (rows.length) return [`보관 상품 ${rows.length}개`, ...known.map(status => parts[status])].join(' · ');
  return told.length < STATUSES.length ? SAYS.notRead : SAYS.nothing;
};

/** Waits for its turn, if told so only for a while. `force`: also markets that are known are read again; `listOnly`: none. */
export const loadInv = async (
  force: boolean,
  { listOnly = false, patienceMs = 0 } = {},
): Promise<{ ok: boolean; message: string }> => {
  const turn = await (patienceMs ? waitAtMost('inv', patienceMs) : wait('inv'));
  if (!turn) return { ok: false, message: RUNNING };
  restore();
  state.isStopped = false;
  let error = '';
  let unplanned = '';
  try {
    say(SAYS.reading, 'inv');
    const stock = await readStock();
    state.invAt = now();
    if ('error' in stock) error = stock.error;
    else {
      listed = stock.isWhole ? 0 : Object.values(stock.counts).reduce((sum, count) => sum + count, 0);
      told = STATUSES.filter(status => status in stock.counts);
      merge(stock);
      // What a page that failed would have shown may undercut the user's other goods, or be undercut.
      if (stock.isWhole || stock.items.length >= MOST) noteKnown('inv');
      emit();
      if (!listOnly) {
        error = await readMarkets(force, turn);
        unplanned = await plan(ofKind('inv'));
      }
    }
  } catch (failure) {
    console.error('[kprice]', failure);
    error = NO_WINDOW;
  } finally {
    turn.end();
  }
  say(error || unplanned || summary(), 'inv');
  emit();
  if (!error && !listOnly) void volumes(force);
  return { ok: !error, message: error };
};

/** After a change or a removal of stored goods. */
export const stockSoon = soon(4000, () => loadInv(false), { gapMs: 2000, most: 40 });
