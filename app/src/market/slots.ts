/**
 * The hidden windows in which the markets are read. Each has its slot; all share the user's logins. A market's window
 * that closes comes back by itself, so that the next lookup finds it warm.
 */

import type { App, Page } from '../../../shell/types.ts';
import { change } from '../../contract/change.ts';
import { after, uptime } from '../core/clock.ts';
import { SHOP } from '../core/embedded-views.ts';
import { isHttp } from '../core/web-address.ts';
import { guardDialogs } from '../links/index.ts';
import type { Job } from './queue.ts';
import { speedLog } from './records.ts';

/** `ktrade` and `ptrade` read trades beside the lookups, `check` looks after logins, `source` shows mall pages. */
export type SlotKind = 'source' | 'check' | 'kream' | 'poizon' | 'ktrade' | 'ptrade';
export type WorkKind = Exclude<SlotKind, 'source'>;

interface Slot {
  win: Page | null;
  /** Comes back when it is closed. */
  keep: boolean;
  /** When its last job ended, and when those of the last minute began. */
  last: number;
  hits: number[];
  /** Until then its market is left alone. */
  cool: number;
  /** Only because it had too much to do. */
  isOverloaded: boolean;
  busy: boolean;
  q: Job[];
  /** Where a page in it wanted to open a further window last. */
  popupUrl: string;
  /** What the POIZON reads have open in it. */
  lastModel: string;
  lastOpen: string;
  /** Calls off the closing of the idle window. */
  idleTimer: () => void;
}

const slot = (): Slot => ({
  win: null,
  keep: false,
  last: Number.NEGATIVE_INFINITY,
  hits: [],
  cool: 0,
  isOverloaded: false,
  busy: false,
  q: [],
  popupUrl: '',
  lastModel: '',
  lastOpen: '',
  idleTimer: () => {},
});

export const slots: Record<SlotKind, Slot> = {
  source: slot(),
  check: slot(),
  kream: slot(),
  poizon: slot(),
  ktrade: slot(),
  ptrade: slot(),
};
const KINDS = Object.keys(slots) as SlotKind[];

const TITLES: Record<SlotKind, string> = {
  source: '판매처 상품',
  check: '로그인 확인',
  kream: 'KREAM',
  poizon: 'POIZON 판매자센터',
  ktrade: 'KREAM 체결 거래',
  ptrade: 'POIZON 거래 내역',
};

/** The market that a slot of trades belongs to. */
const SITE: Partial<Record<SlotKind, SlotKind>> = { ktrade: 'kream', ptrade: 'poizon' };
export const siteOf = (kind: SlotKind): SlotKind => SITE[kind] ?? kind;

const isMarket = (kind: SlotKind) => kind !== 'source' && kind !== 'check';

const SIZE = { width: 1200, height: 820 };
const REBIRTH_MS = 600;
const POPUP_URL = 500;
const HEAVY_MB = 1000;
const MB = 1024 * 1024;

export type Browser = Pick<App, 'openWindow'>;
let browser: Browser;
export const useBrowser = (given: Browser) => {
  browser = given;
};

export const kindOfWin = (page: Page): SlotKind | null =>
  KINDS.find(kind => slots[kind].win === page) ?? null;

export const isOpen = (kind: SlotKind) => Boolean(slots[kind].win?.alive);
export const sourceUrl = () => (slots.source.win?.alive ? slots.source.win.url : '');

const NOTHING_OPEN = { win: null, lastModel: '', lastOpen: '' };

/** The slot's window; a new one when there is none. */
export const ensureWindow = (kind: SlotKind): Page => {
  const slot = slots[kind];
  if (slot.win?.alive) return slot.win;
  const page = browser.openWindow({ ...SIZE, partition: SHOP, title: TITLES[kind], hidden: true });
  // Where the user himself is shopping, the mall's questions are his to answer.
  if (kind === 'source') page.onDialog = page.askUser;
  else guardDialogs(page);
  page.onOpen = ({ url }) => {
    if (kind !== 'source') slot.popupUrl = isHttp(url) ? url.slice(0, POPUP_URL) : '';
    else if (isHttp(url)) page.load(url).catch(() => {});
    return 'deny';
  };
  // Its job need not wait for a page that can't answer any more.
  page.on('crashed', () => page.close());
  page.on('closed', () => {
    if (slot.win === page) change(slot, NOTHING_OPEN);
    if (slot.keep) after(REBIRTH_MS, () => slot.keep && ensureWindow(kind));
  });
  slot.win = page;
  slot.keep = isMarket(kind);
  return page;
};

export const letGo = (kind: SlotKind) => {
  const slot = slots[kind];
  const { win } = slot;
  change(slot, NOTHING_OPEN);
  win?.close().catch(() => {});
};

/** Closes a window whose page has grown too large, or hangs; the next job gets a fresh one. */
export const recycleIfHeavy = async (kind: SlotKind): Promise<boolean> => {
  const { win } = slots[kind];
  if (!isMarket(kind) || !win?.alive) return false;
  const bytes = await win.memory().catch(() => null);
  const memory = Math.round((bytes ?? 0) / MB);
  if (bytes !== null && memory < HEAVY_MB) return false;
  letGo(kind);
  speedLog({ kind, recycle: memory });
  return true;
};

const IDLE_MS = 20_000;

/** The window for login checks is not needed for long. */
export const closeWhenIdle = () => {
  const { check } = slots;
  check.idleTimer();
  const close = () => {
    if (!check.busy && !check.q.length) letGo('check');
  };
  check.idleTimer = after(IDLE_MS, close, { idle: true });
};

export const stopAll = () => {
  for (const kind of KINDS) slots[kind].keep = false;
  for (const kind of KINDS) letGo(kind);
};

// ---- blocks ---------------------------------------------------------------------------------------------

const COOLDOWN_MS = 600_000;

export const isCooling = (kind: SlotKind) => slots[kind].cool > uptime();

/** The market has shown a page that keeps visitors out: none of its windows gets a new job for a while. */
export const coolDown = (kind: SlotKind, isOverloaded: boolean) => {
  const cool = uptime() + COOLDOWN_MS;
  for (const other of KINDS) if (siteOf(other) === siteOf(kind)) change(slots[other], { cool, isOverloaded });
};

/** So long, in ms, a market is still left alone that only had too much to do. */
export const overloadedFor = (kind: SlotKind): number => {
  const { cool, isOverloaded } = slots[kind];
  return isOverloaded ? Math.max(0, cool - uptime()) : 0;
};
