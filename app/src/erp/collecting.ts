/** Collecting a mall's orders for the ledger: reading them there, asking the maker's server which are new, saving them. */
import {
  MOST_ORDER_LINES,
  ORDER_PATHS,
  type OrderCounts,
  type OrderFix,
  type OrdersBody,
  type OrdersCheckAnswer,
  type OrdersNeedAnswer,
  type OrdersSeenAnswer,
  type OrdersTakeAnswer,
} from '../../contract/orders.ts';
import { isRecord } from '../../contract/page/convert.ts';
import { ORDER_MALLS, type OrderMall, type OrdersAnswer } from '../../contract/page/erp.ts';
import type { AutoLoginResult, LinkWord } from '../../contract/page/links.ts';
import { keepAwake } from '../core/awake.ts';
import { sleep, uptime } from '../core/clock.ts';
import { handle, push } from '../core/requests.ts';
import { authed, publicState, ServerError } from '../core/server-client.ts';
import { COLLECTORS } from './erp-orders.ts';
import { handledLines, isUnread, leftOutLines, offeredLines, setUnread } from './order-lines.ts';
import { type Callbacks, type Collected, siteOf } from './orders/frame.ts';
import type { ErpOrderRow } from './orders/lines.ts';

export interface Logins {
  /** A mall has shown that nobody is logged in there. */
  noteLost: (site: string) => void;
  /** A login is saved, and the program can use it there. */
  canLogIn: (site: string) => boolean;
  /** The user allows it, too. */
  mayLogIn: (site: string) => boolean;
  logIn: (site: string) => Promise<AutoLoginResult>;
  isTrying: (site: string) => boolean;
  stateOf: (site: string) => LinkWord;
  /** Only the user himself can log in there, in his Chrome. */
  isInChrome: (site: string) => boolean;
}

let logins: Logins;

const SAVE_HINT = '[플랫폼 로그인]에서 [계정 저장]을 해 두면 다음부터 앱이 대신 다시 로그인해요.';
const CHROME_HINT = '[플랫폼 로그인]에서 Chrome 창을 열어 직접 로그인해 주세요.';
const BY_HAND = '쇼핑몰에서 직접 한 번 로그인해 주세요';
const BAD_ACCOUNT = '아이디·비밀번호를 확인해 주세요';
/** Why the program could not log in again. */
const REASONS: Record<string, string> = {
  needs_user: BY_HAND,
  manual: BY_HAND,
  bad: BAD_ACCOUNT,
  locked: BAD_ACCOUNT,
  day_limit: '오늘 시도 횟수를 넘었어요',
  skipped: '다른 로그인이 진행 중이었어요',
};
const NO_LOGIN = '자동 로그인에 실패했어요';

const CHECK_FAILED = '주문을 확인하지 못했어요.';
const MISSING = '아직 못 읽은 주문이 있어요. 한 번 더 눌러 주세요.';
const RECENT = '쇼핑몰이 보여 주는 최근 주문까지만 읽었어요. 더 오래된 주문은 직접 넣어 주세요.';

const inParts = <T>(all: T[]): T[][] =>
  Array.from({ length: Math.ceil(all.length / MOST_ORDER_LINES) }, (_, at) =>
    all.slice(at * MOST_ORDER_LINES, (at + 1) * MOST_ORDER_LINES),
  );

const ask = <Answer>(path: string, shop: OrderMall, orders: OrdersBody['orders']) =>
  authed<Answer>('POST', path, { shop, orders } satisfies OrdersBody);

// ---- reading --------------------------------------------------------------------------------------------

/** What was paid for a line that still waits for the user need not be looked up again. */
const withKnownPaid = (shop: OrderMall, lines: ErpOrderRow[]): ErpOrderRow[] => {
  const waiting = new Map(offeredLines.of(shop).map(line => [line.option_no, line]));
  return lines.map(line => {
    const { amount, order_recv, order_paid, pay_info } = waiting.get(line.option_no) ?? {};
    const isKnown = line.order_paid === undefined && order_paid !== undefined && amount === line.amount;
    return isKnown ? { ...line, order_recv, order_paid, pay_info } : line;
  });
};

/** Whose paid amount the ledger lacks; none while the server can't say. What isn't offered again needs none. */
const needDetail = (shop: OrderMall, full: boolean) => async (lines: ErpOrderRow[]) => {
  const need: string[] = [];
  const leftOut = new Set(full ? [] : leftOutLines.of(shop));
  const unknown = withKnownPaid(shop, lines).filter(
    ({ option_no, order_paid }) => order_paid === undefined && !leftOut.has(option_no),
  );
  for (const part of inParts(unknown)) {
    const answer = await ask<OrdersNeedAnswer>(ORDER_PATHS.needs, shop, part).catch(() => null);
    if (Array.isArray(answer?.need)) need.push(...answer.need.map(String));
  }
  return [...new Set(need)];
};

/** Older pages hold nothing new: this one reaches back to what is done with. */
const isSeen = (shop: OrderMall) => {
  const [handled, leftOut] = [new Set(handledLines.of(shop)), new Set(leftOutLines.of(shop))];
  return async (lines: ErpOrderRow[]) => {
    if (lines.some(({ option_no }) => handled.has(option_no))) return true;
    const open = lines.filter(({ option_no }) => !leftOut.has(option_no));
    if (!open.length) return true;
    const answers = await Promise.all(
      inParts(open).map(part => ask<OrdersSeenAnswer>(ORDER_PATHS.seen, shop, part)),
    );
    return answers.every(({ done }) => done === true);
  };
};

const read = (shop: OrderMall, callbacks: Callbacks): Promise<Collected> =>
  keepAwake(() => COLLECTORS[shop](callbacks)).catch((error): Collected => {
    console.error(`${shop}:`, error);
    return { ok: false, message: '주문 내역을 읽다가 멈췄어요. 잠시 뒤 다시 눌러 주세요.' };
  });

// ---- a lost login ---------------------------------------------------------------------------------------

const WAITS = 60;

/** Logs in with what the user has saved; whoever keeps the logins may be at it already. */
const logInAgain = async (site: string): Promise<AutoLoginResult> => {
  const result = await logins.logIn(site).catch(() => 'error');
  if (result !== 'skipped') return result;
  for (let turn = 0; turn < WAITS && logins.isTrying(site); turn++) await sleep(1000);
  return logins.stateOf(site) === 'linked' ? 'ok' : result;
};

/** Tries once more with the saved login, and says what the user can do where that fails. */
const readAgain = async (
  shop: OrderMall,
  lost: Extract<Collected, { ok: false }>,
  callbacks: Callbacks,
): Promise<{ answer: Collected; relogin: boolean }> => {
  const site = siteOf(shop);
  const saying = (more: string) => ({
    answer: { ...lost, message: `${lost.message} ${more}` },
    relogin: false,
  });
  logins.noteLost(site);
  if (logins.isInChrome(site)) return saying(CHROME_HINT);
  if (!logins.canLogIn(site)) return saying(SAVE_HINT);
  if (!logins.mayLogIn(site)) return { answer: lost, relogin: false };
  push('onErpOrders', { phase: 'relogin' });
  const result = await logInAgain(site);
  console.log('[erp]', shop, 'login', result);
  if (result !== 'ok') {
    return saying(`(저장된 계정으로 다시 로그인하지 못했어요: ${REASONS[result] ?? NO_LOGIN})`);
  }
  callbacks.onProgress?.({ phase: 'read', orders: 0 });
  const answer = await read(shop, callbacks);
  return { answer, relogin: answer.ok };
};

// ---- what is new ----------------------------------------------------------------------------------------

const NO_COUNTS: OrderCounts = {
  added: 0,
  dup: 0,
  arrived: 0,
  repriced: 0,
  remodel: 0,
  cancel: 0,
  free: 0,
  bad: 0,
};

const check = async (shop: OrderMall, lines: ErpOrderRow[]) => {
  const counts = { ...NO_COUNTS };
  const rows: OrdersCheckAnswer['rows'] = [];
  for (const part of inParts(lines)) {
    const answer = await ask<OrdersCheckAnswer>(ORDER_PATHS.check, shop, part);
    for (const what of Object.keys(counts) as (keyof OrderCounts)[]) counts[what] += answer[what] || 0;
    rows.push(...(answer.rows ?? []));
  }
  return { counts, rows };
};

/** What the server has counted becomes so in the ledger. */
const renew = async (shop: OrderMall, lines: ErpOrderRow[]) => {
  for (const part of inParts(lines)) await ask(ORDER_PATHS.take, shop, part);
};

/** What was offered before and not answered joins what was read now; what was read now is newer. */
const withOffered = (shop: OrderMall, lines: ErpOrderRow[]) => {
  const read = new Set(lines.map(({ option_no }) => option_no));
  return [...lines, ...offeredLines.of(shop).filter(({ option_no }) => !read.has(option_no))];
};

/** Lines that are done with are only of interest where their paid amount was just read. */
const undone = (shop: OrderMall, lines: ErpOrderRow[]) => {
  const [handled, leftOut] = [new Set(handledLines.of(shop)), new Set(leftOutLines.of(shop))];
  return lines.filter(
    ({ option_no, order_paid }) =>
      !leftOut.has(option_no) && (!handled.has(option_no) || order_paid !== undefined),
  );
};

const settle = async (shop: OrderMall, full: boolean, collected: Extract<Collected, { ok: true }>) => {
  const orders = withKnownPaid(shop, collected.orders);
  const fresh = full ? orders : undone(shop, orders);
  const lines = withOffered(shop, fresh);
  const { partial, isShort, detail } = collected;
  const told = { read: fresh.length, detailNeed: detail.need, detailRead: detail.read };
  const note = partial ? { partial, message: MISSING } : isShort ? { message: RECENT } : {};
  if (!lines.length) {
    setUnread(shop, partial);
    return { ...told, ...NO_COUNTS, ...note, rows: [] };
  }

  push('onErpOrders', { phase: 'save', orders: lines.length });
  const { counts, rows } = await check(shop, lines);
  const offered = new Set(rows.map(({ option_no }) => option_no));
  const others = lines.filter(({ option_no }) => !offered.has(option_no));
  let isTaken = true;
  if (counts.arrived || counts.repriced || counts.remodel) {
    isTaken = await renew(shop, others).then(
      () => true,
      () => false,
    );
  }
  if (isTaken) {
    handledLines.add(
      shop,
      others.map(({ option_no }) => option_no),
    );
  }
  // Last of all: whoever saves meanwhile has not seen them, and declines nothing.
  offeredLines.set(
    shop,
    lines.filter(({ option_no }) => offered.has(option_no)),
  );
  setUnread(shop, partial || !isTaken);
  const failed = isTaken
    ? note
    : { partial: true, message: '바뀐 내용을 장부에 넣지 못했어요. 한 번 더 눌러 주세요.' };
  return { ...told, ...counts, ...failed, rows };
};

export const collectErpOrders = async (shop: OrderMall, full: boolean): Promise<OrdersAnswer> => {
  const started = uptime();
  const callbacks: Callbacks = {
    full,
    onProgress: progress => push('onErpOrders', { phase: 'read', ...progress }),
    needDetail: needDetail(shop, full),
    onBatch: full || isUnread(shop) ? null : isSeen(shop),
  };
  let answer = await read(shop, callbacks);
  let relogin = false;
  if (!answer.ok && answer.login) ({ answer, relogin } = await readAgain(shop, answer, callbacks));
  if (!answer.ok) return answer;
  try {
    const settled = await settle(shop, full, answer);
    const { rows, ...counts } = settled;
    console.log('[erp]', shop, JSON.stringify({ pages: answer.pages, ...counts, rows: rows.length }));
    return { ok: true, relogin, ...settled, ms: uptime() - started };
  } catch (error) {
    if (error instanceof ServerError) return { ok: false, message: error.message || CHECK_FAILED };
    console.error(`${shop}:`, error);
    return { ok: false, message: CHECK_FAILED };
  }
};

// ---- saving ---------------------------------------------------------------------------------------------

const fits = {
  text: (value: unknown, most: number) => (typeof value === 'string' ? value.slice(0, most) : undefined),
  whole: (value: unknown, least: number, most = Number.MAX_SAFE_INTEGER) =>
    Number.isInteger(value) && Number(value) >= least && Number(value) <= most ? Number(value) : undefined,
};

const fixOf = (fix: unknown): OrderFix => {
  if (!isRecord(fix)) return {};
  const day = fits.text(fix.buy_date, 20) ?? '';
  const all = {
    brand: fits.text(fix.brand, 60),
    model: fits.text(fix.model, 60),
    name: fits.text(fix.name, 200),
    size: fits.text(fix.size, 60),
    qty: fits.whole(fix.qty, 1, 100),
    total_price: fits.whole(fix.total_price, 0),
    buy_date: /^\d{4}-\d{2}-\d{2}$/.test(day) ? day : undefined,
  };
  return Object.fromEntries(Object.entries(all).filter(([, value]) => value !== undefined));
};

const TAKEN = ['added', 'dup', 'bad', 'cancel', 'free'] as const;

/** Saves what the user has looked through; what he took out of his table is not offered again. */
const save = async (shop: OrderMall, entries: unknown[]) => {
  const kept = new Set<string>();
  const fixes = new Map<string, OrderFix>();
  for (const entry of entries) {
    if (!isRecord(entry) || typeof entry.option_no !== 'string') continue;
    if (entry.keep === true) kept.add(entry.option_no);
    else fixes.set(entry.option_no, fixOf(entry.fix));
  }
  const offered = offeredLines.of(shop);
  const chosen = offered.filter(({ option_no }) => fixes.has(option_no));
  if (!chosen.length) return { ok: false as const, message: '등록할 주문이 없어요.' };
  const answered = new Set(offered.map(({ option_no }) => option_no).filter(id => !kept.has(id)));
  leftOutLines.add(
    shop,
    [...answered].filter(id => !fixes.has(id)),
  );

  const counts = { added: 0, dup: 0, bad: 0, cancel: 0, free: 0 };
  for (const part of inParts(chosen.map(line => ({ ...line, fix: fixes.get(line.option_no)! })))) {
    const answer = await ask<OrdersTakeAnswer>(ORDER_PATHS.take, shop, part);
    for (const what of TAKEN) counts[what] += answer[what] || 0;
  }
  handledLines.add(shop, fixes.keys());
  offeredLines.set(
    shop,
    offeredLines.of(shop).filter(({ option_no }) => !answered.has(option_no)),
  );
  return { ok: true as const, ...counts };
};

export const init = (given: Logins & { fillErpThumbs: () => void }) => {
  logins = given;
  const isKnown = (shop: string): shop is OrderMall => ORDER_MALLS.some(mall => mall === shop);

  handle('erpOrders', async (shop, full) => {
    if (!isKnown(shop)) return { ok: false, message: '' };
    if (!publicState().loggedIn) return { ok: false, message: '먼저 로그인해 주세요.' };
    return collectErpOrders(shop, full);
  });
  handle('erpOrdersSave', async (shop, entries) => {
    if (!isKnown(shop)) return { ok: false, message: '' };
    const answer = await save(shop, entries);
    if (answer.ok && answer.added) given.fillErpThumbs();
    return answer;
  });
};
