/**
 * Reads through the user's own browser, where its helper is connected: some malls let nobody else in for long. One page
 * at a time, and never two of a mall in quick succession.
 */
import type { NikeMemberPage, NikeOrdersPage, NikePage, SsfPage, SsgPage } from '../../contract/helper.ts';
import { sleep, uptime } from '../core/clock.ts';
import { resting } from '../links/index.ts';
import { isOther } from './led-on.ts';
import { BLOCKED, type Failure, MOVED, type RawStockRow, type ShownAmount } from './records.ts';
import { CODE_PREFIX } from './words.ts';

export type HelperSite = 'ssg' | 'ssf' | 'nike';

interface HelperPage {
  name: string;
  brand: string;
  /** Won. */
  sale: number | null;
  benefit: ShownAmount[];
  rows: RawStockRow[];
  options: string[];
  seller: string[];
  /** Lines that state the model number. */
  texts: string[];
  pays: string[];
  /** Nike's own number of the product. */
  style?: string;
}
export type HelperRead = HelperPage & { ok: true; site: HelperSite; via: 'helper' };

type Answer = { ok: true; data: unknown } | { ok: false; error: string; data?: unknown };
/** What stands between the program and the helper. */
export interface Bridge {
  connected: () => boolean;
  read: (url: string, options?: { timeoutMs?: number }) => Promise<Answer>;
}
let bridge: Bridge = { connected: () => false, read: async () => ({ ok: false, error: 'NOT_STARTED' }) };
export const useBridge = (given: Bridge) => {
  bridge = given;
};

const GAP: Record<HelperSite, number> = { ssg: 20_000, ssf: 20_000, nike: 3000 };
const MEMO_MS = 120_000;
const MEMO_SIZE = 100;
const ITEM_MS = 70_000;
const LOGIN_MS = 60_000;
const ORDERS_MS = 20 * 60_000;

const NO_SITE: Failure = { error: 'unsupported' };
const NO_HELPER: Failure = { error: 'not_connected' };
const BAD_ANSWER: Failure = { error: 'bad_answer' };

const SITES: [HelperSite, RegExp][] = [
  ['ssg', /^https:\/\/www\.ssg\.com\/item\/(?:itemView|dealItemView)\.ssg/],
  ['ssf', /^https:\/\/www\.ssfshop\.com\//],
  ['nike', /^https:\/\/www\.nike\.com\/kr\/t\//],
];

export const siteOf = (url: string): HelperSite | '' => SITES.find(([, rule]) => rule.test(url))?.[0] ?? '';

export const connected = (): boolean => {
  try {
    return bridge.connected();
  } catch {
    return false;
  }
};
export const on = (site: string): boolean => Object.hasOwn(GAP, site) && connected();

/** Whether a mall is read through the helper first. */
export const preferred = (site: string): boolean => site === 'ssg' || (site === 'ssf' && resting('ssf'));

// ---- what the helper brings -----------------------------------------------------------------------------

const clean = (value: unknown, most: number): string =>
  typeof value === 'string' ? value.replace(/\s+/g, ' ').trim().slice(0, most) : '';
const cleanAll = (values: unknown, most: number, count: number): string[] =>
  (Array.isArray(values) ? values : [])
    .map(value => clean(value, most))
    .filter(Boolean)
    .slice(0, count);
const amountIn = (value: unknown): number | null => {
  const digits = /[\d,]{3,}/.exec(String(value ?? ''))?.[0].replaceAll(',', '');
  return digits ? Number(digits) : null;
};
const listOf = <T>(value: T[] | undefined, most: number): T[] =>
  Array.isArray(value) ? value.slice(0, most) : [];
const codeOf = (count: unknown): number => (Number.isFinite(count) ? (count as number) : -1);

const fromSsg = (page: SsgPage): HelperPage => {
  const title = clean(page.title, 300).replace(/\s*-\s*ssg\.com\s*$/i, '');
  const rows = listOf(page.stock, 60).map(([one, other, count]): RawStockRow => {
    const names = [clean(one, 30), clean(other, 30)];
    return [names[1] || names[0]!, codeOf(count), null, names.filter(Boolean).join(' ').slice(0, 60)];
  });
  const benefit = listOf(page.benefit, 8).flatMap(({ label, amount }) => {
    const [name, won] = [clean(label, 20), amountIn(amount)];
    return name && won ? [{ label: name, amount: won, text: name }] : [];
  });
  return {
    name: !title || title.startsWith('믿고 사는 즐거움') ? clean(page.h1, 300) : title,
    brand: clean(page.brand, 60),
    sale:
      listOf(page.prices, 99)
        .map(amountIn)
        .findLast(amount => amount !== null) ?? null,
    benefit,
    rows: rows.filter(([size]) => size),
    options: cleanAll(page.options, 120, 60).filter(option => !option.startsWith('선택')),
    seller: cleanAll(page.seller, 60, 4),
    texts: cleanAll(page.texts, 120, 6),
    pays: [],
  };
};

const fromSsf = (page: SsfPage): HelperPage => {
  const title = clean(page.ogTitle, 300) || clean(page.title, 300);
  const [all = '', brand = ''] = /^([^｜|]{1,40})[｜|]\s*/.exec(title) ?? [];
  return {
    name: title.slice(all.length),
    brand: brand.trim(),
    sale: amountIn(page.price),
    benefit: listOf(page.benefit, 3).flatMap(price => {
      const [text, amount] = [clean(price, 120), amountIn(price)];
      return amount ? [{ label: '혜택가', amount, text }] : [];
    }),
    rows: listOf(page.sizes, 120)
      .map(({ size, qty, opt }): RawStockRow => [clean(size, 30), codeOf(qty), null, clean(opt, 60)])
      .filter(([size]) => size),
    options: [],
    seller: [],
    texts: cleanAll(page.model, 120, 6),
    pays: cleanAll(page.pays, 160, 8),
  };
};

const fromNike = (page: NikePage): HelperPage => {
  const style = /^[A-Z0-9]{6}-\d{3}$/.test(page.style) ? page.style : '';
  return {
    name: clean(page.name, 300) || clean(page.title, 300),
    brand: 'Nike',
    sale: amountIn(page.price),
    benefit: [],
    rows: listOf(page.sizes, 60)
      .filter(({ size }) => /^\d{3}$/.test(size))
      .map(({ size, soldOut }): RawStockRow => [size, soldOut ? 0 : -1, null, '']),
    options: [],
    seller: [],
    texts: style ? [CODE_PREFIX + style] : [],
    pays: [],
    style,
  };
};

export const normalize = (site: string, data: unknown): (HelperPage & { ok: true }) | Failure => {
  if (typeof data !== 'object' || data === null) return BAD_ANSWER;
  if ('blocked' in data && data.blocked) return { error: BLOCKED };
  if (site === 'ssg') return { ok: true, ...fromSsg(data as SsgPage) };
  if (site === 'ssf') return { ok: true, ...fromSsf(data as SsfPage) };
  return site === 'nike' ? { ok: true, ...fromNike(data as NikePage) } : BAD_ANSWER;
};

// ---- reading --------------------------------------------------------------------------------------------

const memo = new Map<string, { at: number; read: HelperRead }>();
const nextAt: Record<HelperSite, number> = { ssg: 0, ssf: 0, nike: 0 };
let last: Promise<unknown> = Promise.resolve();

const remembered = (url: string): HelperRead | null => {
  const held = memo.get(url);
  return held && uptime() - held.at < MEMO_MS ? held.read : null;
};

const remember = (url: string, read: HelperRead) => {
  memo.delete(url);
  memo.set(url, { at: uptime(), read });
  if (memo.size > MEMO_SIZE) memo.delete(memo.keys().next().value!);
};

const ask = async (site: HelperSite, url: string): Promise<HelperRead | Failure> => {
  const known = remembered(url);
  if (known) return known;
  if (!connected()) return NO_HELPER;
  await sleep(nextAt[site] - uptime());
  nextAt[site] = uptime() + GAP[site];
  const answer = await bridge.read(url, { timeoutMs: ITEM_MS });
  nextAt[site] = uptime() + GAP[site];
  if (!answer.ok) return answer.error === 'TIMEOUT' ? BAD_ANSWER : NO_HELPER;
  const page = normalize(site, answer.data);
  if (!('ok' in page)) return page;
  // Only Nike's page says by itself which product it shows.
  if (page.style && isOther(url, NIKE.product + page.style)) return { error: MOVED };
  const read: HelperRead = { ...page, site, via: 'helper' };
  remember(url, read);
  return read;
};

export const item = (url: string): Promise<HelperRead | Failure> => {
  const site = siteOf(url);
  if (!site) return Promise.resolve(NO_SITE);
  const known = remembered(url);
  if (known) return Promise.resolve(known);
  const read = last.then(() => ask(site, url)).catch(() => BAD_ANSWER);
  last = read;
  return read;
};

// ---- Nike's members -------------------------------------------------------------------------------------

const NIKE = {
  product: 'https://www.nike.com/kr/t/',
  member: 'https://www.nike.com/kr/member/profile',
  orders: 'https://www.nike.com/kr/orders?count=',
  /** Where Nike sends whoever is not logged in. */
  accounts: 'accounts.nike.com',
};

export const nikeLoginState = async (): Promise<'linked' | 'unlinked' | 'unknown'> => {
  if (!connected()) return 'unknown';
  const answer = await bridge.read(NIKE.member, { timeoutMs: LOGIN_MS }).catch(() => null);
  if (answer?.ok) {
    const { blocked, loggedIn } = answer.data as NikeMemberPage;
    if (!blocked) return loggedIn === true ? 'linked' : 'unknown';
  }
  const said = answer && !answer.ok ? `${answer.error} ${JSON.stringify(answer.data ?? '')}` : '';
  return said.includes(NIKE.accounts) ? 'unlinked' : 'unknown';
};

const linesOf = (lines: unknown): string[] =>
  (Array.isArray(lines) ? lines : []).slice(0, 200).map(line => String(line ?? '').slice(0, 120));

export type NikeOrders =
  | { ok: true; list: string[]; details: { href: string; lines: string[] }[]; blocked: boolean }
  | { ok: false; error: string };

export const nikeOrders = async (count: unknown = 12): Promise<NikeOrders> => {
  if (!connected()) return { ok: false, error: 'NO_HELPER' };
  const wanted = Math.min(40, Math.max(1, Math.trunc(Number(count)) || 12));
  const answer = await bridge.read(NIKE.orders + wanted, { timeoutMs: ORDERS_MS }).catch(() => null);
  if (!answer?.ok || !answer.data) {
    return { ok: false, error: (answer && 'error' in answer && answer.error) || 'FAILED' };
  }
  const { list, details, blocked } = answer.data as NikeOrdersPage;
  return {
    ok: true,
    list: linesOf(list),
    details: listOf(details, 40).map(({ href, lines }) => ({
      href: String(href ?? '').slice(0, 120),
      lines: linesOf(lines),
    })),
    blocked: blocked === true,
  };
};
