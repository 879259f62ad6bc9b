/**
 * What all malls share when the user's orders are read there: one reading at a time, a page that nobody sees, what the
 * mall's own page asks for, lines without repeats, and why there are none. A mall's own file says the rest.
 */

import type { Page } from '../../../../shell/types.ts';
import { change } from '../../../contract/change.ts';
import type { ErpOrderRow } from '../../../contract/orders.ts';
import type { OrderMall } from '../../../contract/page/erp.ts';
import { sleep, uptime } from '../../core/clock.ts';
import { asSubject } from '../../core/korean.ts';
import { type Answers, hearAnswers } from '../../core/page-answers.ts';
import type { Script } from '../../core/page-script.ts';
import { evNow, go, netOn, openUntil } from '../fast-load.ts';
import {
  type Callbacks,
  type Collected,
  type CollectFailure,
  est,
  type Paid,
  type Progress,
  type Standing,
} from './collection.ts';
import { isLogin, isWhole, LOGIN_ADDRESS, namesOrder, shownInstead } from './instead.ts';
import { lostLines } from './line-format.ts';
import { type Found, openEach } from './look-ups.ts';
import { labelOf, openPage, services, siteOf } from './pages.ts';
import { GONE } from './paid.ts';
import type { Period } from './periods.ts';

export type { Callbacks, Collected, CollectFailure, Paid, Standing } from './collection.ts';
export { hiddenPage, init, pause, type Services, siteOf } from './pages.ts';

/** Between two pages of a list, and between two orders that are opened. */
const GAP_MS = 2500;
export const DETAIL_GAP_MS = 1500;
const MAX_DETAIL = 120;
const POLL_MS = 150;
const DETAIL_MS = 10_000;
const LIST_MS = 15_000;
/** A list that is filled only after its page has come is filled by then. */
const FILL_MS = 2000;
/** A login or an error that stands for so long is no passage to the page that was asked for. */
const LOST_MS = 6000;

interface Details {
  /** What a look at one is known to take. */
  eachMs?: number;
  /** What the list itself tells of an order, which counts until its page can be read. */
  told?: (orderNo: string) => Paid | null;
  /** Orders that were paid together share a page: what it tells of the first is there at once for the others. */
  paymentOf?: (orderNo: string) => string | undefined;
}

// ---- words ----------------------------------------------------------------------------------------------

export const words = {
  busy: '이미 주문내역을 읽고 있어요.',
  unread: (label: string) => `${label} 주문 내역을 읽지 못했어요. 잠시 뒤 다시 눌러 주세요.`,
  login: (label: string) =>
    `${label} 로그인이 풀려 있어요. [플랫폼 로그인]에서 ${label}에 다시 로그인해 주세요.`,
  blocked: (label: string) =>
    `${asSubject(label)} 접속을 잠시 제한했어요. 우회하지 않고 수집을 멈췄어요. 30분쯤 뒤에 다시 해 주세요.`,
};

// ---- one reading ----------------------------------------------------------------------------------------

export class Run {
  readonly shop: OrderMall;
  readonly label: string;
  readonly page: Page;
  readonly full: boolean;
  /** Goes on past what is known. */
  readonly readsOn: boolean;
  /** The oldest line that waits for the user is from that day, if there is one. */
  readonly since: string;
  readonly standing: (orderNo: string) => Standing;
  readonly started = uptime();
  /** Said where the mall keeps its visitor out. */
  shutOut: string;
  /** Lists that were handled. */
  pages = 0;
  /** Something that should have come did not. */
  partial = false;
  /** The mall has named more than it shows; it may have counted wrongly. */
  lacksNamed = false;
  /** What was paid for an order did not come. */
  lacksPaid = false;
  /** The page goes by a period of its own, whatever it is asked for. */
  isShort = false;
  /** It is asked for half a year alone. */
  isHalfYear = false;
  /** All that is older is known. */
  isKnown = false;
  term = '';
  /** Orders whose own pages came whole. */
  readonly opened: string[] = [];
  /** Orders that the list names, as far as no page of it is missing. */
  readonly listed = new Set<string>();
  /** Since when the list shows orders, by its own word. */
  #shownFrom = '';

  #callbacks: Callbacks;
  #lines = new Map<string, ErpOrderRow>();
  #batches: Promise<void> = Promise.resolve();
  #detail = { need: 0, read: 0 };
  /** How the last document came. */
  #status = 0;
  #failed = false;
  /** Since when the page has shown a login or an error. */
  #lostAt = 0;
  #isBlind = false;

  constructor(shop: OrderMall, page: Page, callbacks: Callbacks) {
    this.shop = shop;
    this.label = labelOf(shop);
    this.shutOut = words.blocked(this.label);
    this.page = page;
    this.full = callbacks.full === true;
    this.readsOn = !callbacks.onBatch;
    this.since = callbacks.since ?? '';
    this.standing = callbacks.standing ?? (() => 'due');
    this.#callbacks = callbacks;
    page.on('navigated', ({ url, status }) => {
      this.#status = status;
      this.#failed = false;
      this.#lostAt = status >= 400 || isLogin(url) ? uptime() : 0;
    });
    page.on('load-failed', ({ main, code }) => {
      if (!main || code === REPLACED) return;
      this.#failed = true;
      this.#lostAt = uptime();
    });
  }

  /** Collected so far, in the order in which they were seen. */
  get lines(): ErpOrderRow[] {
    return [...this.#lines.values()];
  }

  // ---- the page ----

  /** Something may still come of it. */
  get isThere() {
    return this.page.alive && !this.#isLost();
  }
  /** What it shows is an error. */
  get isBroken() {
    return this.#failed || this.#status >= 400;
  }
  #isLost = () => this.#lostAt > 0 && uptime() - this.#lostAt > LOST_MS;

  /** Sets off for an address; answers when the mall's turn has come, and waits for nothing else. */
  async go(url: string) {
    await sleep(services.freeIn(url));
    this.#lostAt = 0;
    go(this.page, url);
  }

  /** Whether the new page is there, with that selector or with a login. */
  async open(url: string, selector: string, limit?: number) {
    await sleep(services.freeIn(url));
    this.#lostAt = 0;
    return openUntil(this.page, url, selector, limit, this.#isLost);
  }

  /** Of a page that broke off in the middle nothing counts: what stands there last may be torn. */
  look = async <T>(script: Script<T>, limit?: number): Promise<T | undefined> =>
    this.#failed ? undefined : evNow(this.page, script, limit);

  /**
   * What is known of an order whose page names no sum. Where it came whole, another look would find no more; where not,
   * nothing is known.
   */
  async withoutSum(): Promise<'unnamed' | undefined> {
    const hasCome = this.#status > 0 && !this.isBroken;
    return hasCome && (await this.look(isWhole)) ? 'unnamed' : undefined;
  }

  /** What the page's list holds; one without rows must stay so for a while. */
  async list<T extends { rows: readonly unknown[] }>(
    script: Script<T>,
    limit = FILL_MS,
  ): Promise<T | undefined> {
    let seen: T | undefined;
    await this.within(async () => {
      seen = await this.look(script, 8000);
      return Boolean(seen?.rows.length);
    }, limit);
    return this.weigh(seen);
  }

  /** Where a page shows no rows but names an order, it is the program that doesn't find them. */
  async weigh<T extends { rows: readonly unknown[] }>(seen: T | undefined): Promise<T | undefined> {
    if (seen && !seen.rows.length && !this.#lines.size) {
      this.#isBlind ||= (await this.look(namesOrder)) === true;
    }
    return seen;
  }

  /** The page's own calls to addresses that fit, by kind. */
  hear = async <Kind extends string>(
    kinds: Record<Kind, RegExp>,
    { bigBuffers = true, block = true } = {},
  ): Promise<Answers<Kind>> => hearAnswers(await netOn(this.page, bigBuffers, block), kinds);

  /** Whether it came to be within the limit. */
  async until(happened: () => boolean, limit = LIST_MS) {
    for (const end = uptime() + limit; uptime() < end && this.isThere; await sleep(POLL_MS)) {
      if (happened()) return true;
    }
    return happened();
  }

  pause = (ms = GAP_MS) => services.pause(ms);

  // ---- lines ----

  /** Takes the lines of one page: the first with a key stays. Known ones tell that older pages need no reading. */
  take(lines: ErpOrderRow[], { last = false }: { last?: boolean | undefined } = {}) {
    this.pages++;
    const hasGap = this.partial || this.lacksNamed;
    for (const line of lines) {
      if (!hasGap) this.listed.add(line.order_no);
      if (last || !this.#lines.has(line.option_no)) this.#lines.set(line.option_no, line);
    }
    const { onBatch } = this.#callbacks;
    if (!onBatch || !lines.length) return;
    this.#batches = this.#batches.then(async () => {
      if (await onBatch(lines).catch(() => false)) this.isKnown = true;
    });
  }

  /** Waits until all pages were asked about; true when nobody need read on. */
  async isDone() {
    await this.#batches;
    return this.isKnown;
  }

  /**
   * Whether to read a list that shows orders from that day on: one that goes by a period of its own is read once, since
   * it shows the same each time.
   */
  takes({ at, start }: Period, shown: string) {
    const isAsked = shown !== '' && (at ? shown === start : shown <= start);
    const isRead = this.#shownFrom !== '' && this.#shownFrom <= start;
    if (!isAsked && !isRead && !this.isShort) {
      console.warn(`${this.shop}: orders from ${start} were asked for, from ${shown || 'nowhere'} are shown`);
      this.isShort = true;
    }
    if (isAsked) this.#shownFrom = at ? start : shown;
    return isAsked || at === 0;
  }

  /** Of `total`, in whatever the mall counts. */
  report(done = 0, total = 0, more: Progress = {}) {
    this.#callbacks.onProgress?.({ ...est(done, total, this.started, this.#lines.size), ...more });
  }

  /** Of the part with that place among so many; half of it, where the mall doesn't tell how much there is. */
  reportShare(at: number, of: number, share?: number, year?: number) {
    const pct = Math.min(99, Math.round(((at + (share ?? 0.5)) / of) * 100));
    this.report(share ? at + share : 0, share ? of : 0, { pct, ...(year !== undefined && { year }) });
  }

  // ---- paid amounts ----

  /** Opens the orders whose paid amount is wanted; `read` answers what it found there. */
  async details(
    read: (orderNo: string) => Promise<Found>,
    { eachMs = 1500, told = () => null, paymentOf }: Details = {},
  ) {
    await this.#batches;
    const { needDetail, onProgress } = this.#callbacks;
    if (!needDetail || !this.#lines.size) return;
    const needed = new Set(await needDetail(this.lines).catch(() => []));
    const wanted = [...new Set(this.lines.map(({ order_no }) => order_no))].filter(no => needed.has(no));
    const orders = wanted.slice(0, MAX_DETAIL);
    if (wanted.length > orders.length) this.lacksPaid = true;
    const note = (orderNo: string, found: Found) => found && found !== 'unnamed' && this.pay(orderNo, found);
    for (const orderNo of wanted) note(orderNo, told(orderNo));

    const payments = Map.groupBy(orders, orderNo => paymentOf?.(orderNo) ?? orderNo);
    const total = payments.size;
    this.#detail.need = total;
    let done = 0;
    await openEach([...payments.keys()], async payment => {
      const [first, ...others] = payments.get(payment)!;
      if (done) await services.pause(DETAIL_GAP_MS);
      const eta = Math.round(((total - done) * (DETAIL_GAP_MS + eachMs)) / 1000);
      onProgress?.({ phase: 'detail', done, total, pct: Math.round((done / total) * 100), eta });
      done++;
      const found = await read(first!).catch(() => undefined);
      if (found === undefined) this.lacksPaid = true;
      if (found === undefined || found === 'unnamed') return found;
      this.#detail.read++;
      note(first!, found);
      for (const orderNo of others) note(orderNo, await read(orderNo).catch(() => null));
      return found;
    });
  }

  /** The first thing that `find` finds within the time that an order's page is given. */
  async within<T>(find: () => T | Promise<T>, limit = DETAIL_MS): Promise<T | undefined> {
    for (const end = uptime() + limit; uptime() < end && this.isThere; await sleep(POLL_MS)) {
      const found = await find();
      if (found) return found;
    }
    return undefined;
  }

  /** Notes what was paid for an order on all of its lines. */
  pay(orderNo: string, { recv, paid, pay }: Paid) {
    for (const line of this.#lines.values()) {
      if (line.order_no !== orderNo) continue;
      change(line, { order_recv: recv, order_paid: Math.min(paid, recv), pay_info: pay.slice(0, 60) });
    }
  }

  // ---- ends ----

  /**
   * Why the first page has given nothing. Only a page that came whole and asks for a login says that the login is lost;
   * an error page or a broken load never does. `asksLogin`: the mall shows its strangers a page without form, but one
   * that offers them the login.
   */
  async nothing({ asksLogin = false } = {}): Promise<CollectFailure> {
    const seen = await this.look(shownInstead, 2000);
    if (seen?.blocked || services.rests(siteOf(this.shop))) return this.blocked();
    // To strangers no mall names their orders.
    const isIn = !seen?.hasForm && (await this.look(namesOrder));
    const wantsLogin =
      (asksLogin && seen?.offersLogin) || seen?.hasForm || LOGIN_ADDRESS.test(seen?.url ?? '');
    if (!this.isBroken && !isIn && seen && wantsLogin) {
      return { ok: false, login: true, message: words.login(this.label) };
    }
    return { ok: false, login: false, message: words.unread(this.label) };
  }

  /** The same for any page: one behind the first may come another time, and what was read counts. */
  async missing(): Promise<CollectFailure | undefined> {
    const failure = await this.nothing();
    return !this.pages || failure.login || failure.blocked ? failure : undefined;
  }

  blocked = (): CollectFailure => ({ ok: false, blocked: true, message: this.shutOut });

  /** The mall writes its orders otherwise by now: none of them can be read, or nothing has a price. */
  #isStrange() {
    const kept = this.lines.filter(({ state_text }) => !GONE.test(state_text));
    // A single order may have lost all its lines; what waits for the user would be given up with them.
    const mostBare = this.since ? 0 : 1;
    return this.#lines.size
      ? kept.length > 0 && kept.every(({ amount }) => !amount)
      : this.#isBlind || lostLines() > 0 || this.opened.length > mostBare;
  }

  async result(): Promise<Collected> {
    await this.#batches;
    if (this.#isStrange()) {
      console.error(`${this.shop}: its orders are there, but can't be read`);
      return { ok: false, message: words.unread(this.label) };
    }
    const { pages, term, lacksNamed, lacksPaid } = this;
    const isWhole = !this.isKnown && !this.isShort && !this.partial && !lacksNamed;
    const partial = this.partial || lacksNamed || lacksPaid;
    const doubtful = lacksNamed ? ('orders' as const) : ('amounts' as const);
    const more = {
      ...(term && { term }),
      ...(partial && !this.partial && { doubtful }),
      ...(this.isShort && !this.isKnown && { isShort: true as const }),
      ...(this.isHalfYear && !this.isKnown && { isHalfYear: true as const }),
      ...(this.opened.length && { opened: this.opened }),
      // A line that can't be read may be that of any order.
      ...(!lostLines() && { listed: [...this.listed], listedFrom: isWhole ? this.#shownFrom : '' }),
    };
    return { ok: true, orders: this.lines, pages, partial, detail: this.#detail, ...more };
  }
}
const REPLACED = -3;

// ---- one at a time --------------------------------------------------------------------------------------

let running = false;
export const busy = () => running;

/** What a mall's own file does with a run: it answers a failure, or nothing when the lines are there. */
export type Reader = (run: Run) => Promise<CollectFailure | null>;
export type Collector = (callbacks?: Callbacks) => Promise<Collected>;

export const exclusively = async (read: () => Promise<Collected>): Promise<Collected> => {
  if (running) return { ok: false, message: words.busy };
  running = true;
  try {
    return await read();
  } finally {
    running = false;
  }
};

export const collector =
  (shop: OrderMall, read: Reader): Collector =>
  (callbacks = {}) =>
    exclusively(async () => {
      if (services.rests(siteOf(shop))) {
        return { ok: false, blocked: true, message: words.blocked(labelOf(shop)) };
      }
      const page = openPage(shop);
      lostLines();
      try {
        const run = new Run(shop, page, callbacks);
        return (await read(run)) ?? (await run.result());
      } finally {
        page.close().catch(() => {});
      }
    });
