/** Collecting a mall's orders for the ledger: reading them there, asking the maker's server which are new, saving them. */

import { MOST_PIECES } from '../../contract/ledger.ts';
import {
  ORDER_PATHS,
  type OrderCounts,
  type OrderFix,
  type OrdersCheckAnswer,
  type OrdersTakeAnswer,
} from '../../contract/orders.ts';
import { isRecord } from '../../contract/page/convert.ts';
import { ORDER_MALLS, type OrderMall, type OrdersAnswer } from '../../contract/page/erp.ts';
import type { AutoLoginResult, LinkWord } from '../../contract/page/links.ts';
import { keepAwake } from '../core/awake.ts';
import { sleep, uptime } from '../core/clock.ts';
import { handle, push } from '../core/requests.ts';
import { publicState, ServerError } from '../core/server-client.ts';
import { owner } from '../core/store.ts';
import {
  awaitAgain,
  doneAt,
  isAwaited,
  isUndecided,
  knownAt,
  openAt,
  ordersOf,
  takenBackIn,
  withKnownPaid,
} from './earlier-readings.ts';
import { COLLECTORS } from './erp-orders.ts';
import { noteListed } from './gone-from-list.ts';
import { askAbout } from './order-calls.ts';
import { type Callbacks, type Collected, siteOf } from './orders/frame.ts';
import { type ErpOrderRow, key } from './orders/line-format.ts';
import { GONE, isGuess } from './orders/paid.ts';
import {
  handledLines,
  leftOutLines,
  offeredLines,
  ownPricedLines,
  type Unfinished,
} from './orders-on-disk.ts';
import { begunAt, noteEnd } from './unfinished.ts';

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
  vain: BY_HAND,
  day_limit: '오늘 시도 횟수를 넘었어요',
  skipped: '다른 로그인이 진행 중이었어요',
};
const NO_LOGIN = '자동 로그인에 실패했어요';

const CHECK_FAILED = '주문을 확인하지 못했어요.';
const MISSING = '아직 못 읽은 주문이 있어요. 한 번 더 눌러 주세요.';
const NOT_TAKEN = '바뀐 내용을 장부에 넣지 못했어요. 한 번 더 눌러 주세요.';
const RECENT = '쇼핑몰이 보여 주는 최근 주문까지만 읽었어요. 더 오래된 주문은 직접 넣어 주세요.';
const HALF_YEAR = '최근 6개월 주문만 읽었어요. 더 오래된 주문은 [처음부터 다시 읽기]를 켜고 수집해 주세요.';

// ---- reading --------------------------------------------------------------------------------------------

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

/**
 * Where the user has put the price right, the ledger hears nothing more of the mall's, since it would take that. These go
 * apart, as all lines of an order name the same sum.
 */
const askLedger = async <Answer>(path: string, shop: OrderMall, lines: ErpOrderRow[]) => {
  const own = new Set(ownPricedLines.of(shop));
  const ownPriced = lines
    .filter(({ option_no }) => own.has(option_no))
    .map(({ order_recv, order_paid, pay_info, ...line }) => line);
  const others = lines.filter(({ option_no }) => !own.has(option_no));
  const answers = await askAbout<Answer>(path, shop, others);
  return [...answers, ...(await askAbout<Answer>(path, shop, ownPriced))];
};

const check = async (shop: OrderMall, lines: ErpOrderRow[]) => {
  const counts = { ...NO_COUNTS };
  const rows: OrdersCheckAnswer['rows'] = [];
  for (const answer of await askLedger<OrdersCheckAnswer>(ORDER_PATHS.check, shop, lines)) {
    for (const what of Object.keys(counts) as (keyof OrderCounts)[]) counts[what] += answer[what] || 0;
    rows.push(...(answer.rows ?? []));
  }
  return { counts, rows };
};

/** What is deleted from the ledger has no price of the user's there any more: it is offered at the mall's. */
const forgetDeleted = async (shop: OrderMall, lines: ErpOrderRow[], stay: () => void) => {
  const own = new Set(ownPricedLines.of(shop));
  const ownPriced = lines.filter(({ option_no }) => own.has(option_no));
  const { rows } = await check(shop, ownPriced);
  stay();
  ownPricedLines.drop(shop, new Set(rows.map(({ option_no }) => option_no)));
};

/** What the server has counted becomes so in the ledger. */
const renew = (shop: OrderMall, lines: ErpOrderRow[]) =>
  askLedger(ORDER_PATHS.take, shop, lines).then(
    () => true,
    () => false,
  );

/**
 * What is done with may have arrived meanwhile, or cost something else: the lines that the ledger has, if it learns
 * anything from them. What the check calls new there the user has deleted.
 */
const learn = async (shop: OrderMall, done: ErpOrderRow[]) => {
  const { counts, rows } = await check(shop, done);
  const { arrived, repriced, remodel } = counts;
  const deleted = new Set(rows.map(({ option_no }) => option_no));
  const isNews = arrived + repriced + remodel > 0;
  return {
    counts: { arrived, repriced, remodel },
    lines: isNews ? done.filter(({ option_no }) => !deleted.has(option_no)) : [],
  };
};

type Whole = Extract<Collected, { ok: true }>;

/** What was offered before and not answered, beside what was read now; what its order no longer lists, and what the mall. */
const offeredBefore = (
  shop: OrderMall,
  { orders, opened = [] }: Whole,
  isUnlisted: (line: ErpOrderRow) => boolean,
) => {
  const read = new Set(orders.map(({ option_no }) => option_no));
  const others = offeredLines.of(shop).filter(({ option_no }) => !read.has(option_no));
  const pages = new Set(opened.map(no => key(no)));
  const isGone = ({ option_no }: ErpOrderRow) => ordersOf([option_no]).some(no => pages.has(no));
  return {
    waiting: others.filter(line => !isGone(line) && !isUnlisted(line)),
    gone: others.filter(isGone),
    unlisted: others.filter(line => !isGone(line) && isUnlisted(line)),
  };
};

const idsOf = (lines: ErpOrderRow[]) => lines.map(({ option_no }) => option_no);

interface Reading {
  shop: OrderMall;
  full: boolean;
  /** What it brings to an end. */
  begun: Unfinished | undefined;
  /** Fails when the files are another account's by now. */
  stay: () => void;
}

/** Another reading is worth a press only as long as the last one has brought anything. */
const completeness = (shop: OrderMall, { orders, partial, doubtful, isShort, detail }: Whole) => {
  const known = new Set([...doneAt(shop).flatMap(ids => [...ids]), ...idsOf(openAt(shop))]);
  const isInVain = doubtful && !detail.read && orders.every(({ option_no }) => known.has(option_no));
  return isInVain ? { partial: false, isShort: isShort || doubtful === 'orders' } : { partial, isShort };
};

const settle = async ({ shop, full, begun, stay }: Reading, collected: Whole) => {
  const { detail } = collected;
  const { partial, isShort } = completeness(shop, collected);
  const orders = withKnownPaid(shop, collected.orders, full);
  const [handled, leftOut] = full ? [new Set(), new Set()] : doneAt(shop);
  const open = orders.filter(({ option_no }) => !leftOut.has(option_no));
  const fresh = open.filter(({ option_no }) => !handled.has(option_no));
  const done = open.filter(({ option_no }) => handled.has(option_no));
  const isUnlisted = noteListed(shop, collected);
  // For an older one no reading would go back again, and nobody cancels so late: the list may lack a page.
  const { waiting, gone, unlisted } = offeredBefore(
    shop,
    collected,
    line => isAwaited(line) && isUnlisted(line),
  );
  const lines = [...fresh, ...waiting];

  if (lines.length) push('onErpOrders', { phase: 'save', orders: lines.length });
  await forgetDeleted(shop, lines, stay);
  const { counts, rows } = await check(shop, lines);
  const learned = await learn(shop, done);
  const takenBack = await takenBackIn(shop, open);
  stay();
  for (const what of ['arrived', 'repriced', 'remodel'] as const) counts[what] += learned.counts[what];
  const offered = new Set(rows.map(({ option_no }) => option_no));
  const others = lines.filter(({ option_no }) => !offered.has(option_no));
  let isTaken = true;
  if (counts.arrived || counts.repriced || counts.remodel) {
    isTaken = await renew(shop, [...others, ...learned.lines]);
    stay();
  }
  // Before every page has come, a line may lack its name or its price; later it is a gift.
  const lacksPage = partial && !collected.doubtful;
  const isCut = ({ goods_name, amount }: ErpOrderRow) => lacksPage && !(goods_name && amount);
  const over = others.filter(line => !isUndecided(line) && !isCut(line));
  if (isTaken) handledLines.add(shop, idsOf([...over, ...gone]));
  const guessed = [...others, ...done].filter(isGuess);
  const offer = lines.filter(({ option_no }) => offered.has(option_no));
  awaitAgain(shop, orders, [...others.filter(isUndecided), ...unlisted, ...guessed], offer);
  // Last of all: whoever saves meanwhile has not seen them, and declines nothing.
  offeredLines.set(shop, offer);

  const opened = [...(begun?.opened ?? []), ...(collected.opened ?? [])];
  const left = partial || !isTaken ? { full, opened } : undefined;
  const isDue = noteEnd(shop, { listed: collected.listed, readsOn: full || begun !== undefined, left });
  const told = { read: fresh.length, detailNeed: detail.need, detailRead: detail.read };
  const hasKnown = done.some(({ state_text }) => !GONE.test(state_text));
  const isHalfYear = collected.isHalfYear && !hasKnown;
  const extent = isShort ? { message: RECENT } : isHalfYear ? { message: HALF_YEAR } : {};
  const note = partial || isDue ? { partial: true, message: MISSING } : extent;
  return { ...told, ...counts, ...(isTaken ? note : { partial: true, message: NOT_TAKEN }), takenBack, rows };
};

const collectErpOrders = async (shop: OrderMall, full: boolean): Promise<OrdersAnswer> => {
  const started = uptime();
  const user = owner();
  const stay = () => {
    if (owner() !== user) throw new Error('another account has logged in');
  };
  // Who was told to press once more gets the rest of what he began.
  const begun = full ? undefined : begunAt(shop);
  const reading: Reading = { shop, full: full || begun?.full === true, begun, stay };
  const callbacks: Callbacks = {
    ...knownAt(shop, reading.full, begun),
    onProgress: progress => push('onErpOrders', { phase: 'read', ...progress }),
  };
  let answer = await read(shop, callbacks);
  let relogin = false;
  if (!answer.ok && answer.login) ({ answer, relogin } = await readAgain(shop, answer, callbacks));
  if (!answer.ok) return answer;
  try {
    stay();
    const settled = await settle(reading, answer);
    const { rows, takenBack, ...counts } = settled;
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
    qty: fits.whole(fix.qty, 1, MOST_PIECES),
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
  const ownPriced = new Set<string>();
  for (const entry of entries) {
    if (!isRecord(entry) || typeof entry.option_no !== 'string') continue;
    if (entry.keep === true) kept.add(entry.option_no);
    else fixes.set(entry.option_no, fixOf(entry.fix));
    if (entry.ownPrice === true) ownPriced.add(entry.option_no);
  }
  const offered = offeredLines.of(shop);
  const chosen = offered.filter(({ option_no }) => fixes.has(option_no));
  if (!chosen.length) return { ok: false as const, message: '등록할 주문이 없어요.' };
  const isLeftOut = ({ option_no }: ErpOrderRow) => !kept.has(option_no) && !fixes.has(option_no);
  leftOutLines.add(shop, idsOf(offered.filter(isLeftOut)));
  offeredLines.set(
    shop,
    offered.filter(line => !isLeftOut(line)),
  );

  const counts = { added: 0, dup: 0, bad: 0, cancel: 0, free: 0 };
  const fixed = chosen.map(line => ({ ...line, fix: fixes.get(line.option_no)! }));
  ownPricedLines.add(shop, ownPriced);
  for (const answer of await askAbout<OrdersTakeAnswer>(ORDER_PATHS.take, shop, fixed)) {
    for (const what of TAKEN) counts[what] += answer[what] || 0;
  }
  handledLines.add(shop, fixes.keys());
  const answered = offered.filter(({ option_no }) => !kept.has(option_no));
  const left = offeredLines.of(shop).filter(({ option_no }) => !fixes.has(option_no));
  const guessed = chosen.filter(line => isGuess(line) && !ownPriced.has(line.option_no));
  awaitAgain(shop, answered, guessed, left);
  offeredLines.set(shop, left);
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
