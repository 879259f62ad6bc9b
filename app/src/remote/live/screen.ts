/** What the phone sees of the live page: pictures of its parts, each with the products that stand on it. */
import type { LiveFacts, LiveFrame, LoadingFrame } from '../../../contract/server.ts';
import { checkUrl } from '../../auto/index.ts';
import { now, sleep, uptime } from '../../core/clock.ts';
import { features } from '../../features.ts';
import { siteOfUrl } from '../../links/index.ts';
import { recipeFor } from '../../mall/index.ts';
import { srcKeyOf } from '../../sourcing/index.ts';
import { ruleOf } from './card-rules.ts';
import { hideBars } from './page/bars.ts';
import { noteOpened } from './page/opened.ts';
import { hideSaid, showSaid } from './page/said.ts';
import { scanPage } from './page/scan.ts';
import {
  contentWidth,
  isLoadingPictures,
  isParsed,
  layout,
  pageHeight,
  prepare,
  scrollToHeight,
} from './page/state.ts';
import { noteTappables } from './page/touch.ts';
import { type LiveWindow, PART_H, PHONE_W, secureAddress, WIDEST, ZOOM } from './window.ts';

const QUICK = 45;
const FULL = 55;
/** A page that is only so much wider fits all the same. */
const SLACK = 8;
const MOST_SENT = 400;
/** So near to the page's end counts as its end. */
const END_SLACK = 4;
/** A page that goes to another one wherever it is scrolled would never be shown. */
const MOST_OWN_MOVES = 5;
const REFUSED = '쇼핑몰이 이 PC의 접속을 잠시 제한했거나 열 수 없습니다. 잠시 뒤 다시 시도해 주십시오.'; // noi18n

export const LOADING = '화면을 불러오는 중입니다…'; // noi18n

export type Frame = LiveFrame | LoadingFrame;

/** Where its lists are scrolled, a page changes the rest of its address by itself. */
const placeOf = (url: string) => {
  const { host, pathname = '' } = URL.parse(url) ?? {};
  return String([host, pathname.replace(/\/$/, ''), srcKeyOf(url)]);
};

const kindOf = (url: string): LiveFacts['kind'] => {
  if (!url) return 'blank';
  if (srcKeyOf(url)) return 'product';
  return checkUrl(url).ok ? 'list' : 'other';
};

export class Screen {
  /** Pictures on their way to the phone. */
  outbox: Frame[] = [];
  /** Counts the pages that the user has asked for: what was made for an earlier one is of no use. */
  page = Math.floor(now() / 1000) % 900_000_000;
  /** Since when the phone waits for its next page. */
  awaited: number | null = null;
  /** How many pages have come by themselves since the user did something. */
  ownMoves = 0;
  /** Parts that the phone has whole. */
  readonly #sent = new Set<string>();
  /** Down to which height of each part a note of ours lies over the page. */
  readonly #noted = new Map<number, number>();
  #url = '';

  loading(msg: string) {
    this.outbox = [{ page: ++this.page, seg: 0, kind: 'loading', msg }];
    this.awaited = uptime();
    this.#noted.clear();
  }

  /** The mall shows this address. Another page begins with another place, and after a touch with any other address. */
  follow(url: string, isTouched: boolean) {
    const isNext = isTouched ? url !== this.#url : placeOf(url) !== placeOf(this.#url);
    this.#url = url;
    if (!isNext || this.awaited !== null || (!isTouched && this.ownMoves === MOST_OWN_MOVES)) return;
    if (!isTouched) this.ownMoves++;
    this.loading(LOADING);
  }

  get sent() {
    return [...this.#sent];
  }

  isNoted = (seg: number, y: number) => y < (this.#noted.get(seg) ?? 0);

  has = (seg: number) => this.#sent.has(`${this.page}:${seg}`);

  #facts({ page, isBroken }: LiveWindow): LiveFacts {
    const url = isBroken ? '' : secureAddress(page.url);
    return {
      url,
      title: page.title.slice(0, 120),
      label: url && (siteOfUrl(url)?.label ?? recipeFor(url)?.label ?? ''),
      kind: kindOf(url),
      can_back: page.canGoBack,
      can_fwd: page.canGoForward,
      msg: isBroken ? REFUSED : '',
    };
  }

  #put(window: LiveWindow, frame: Omit<LiveFrame, keyof LiveFacts | 'cw' | 'z'>) {
    if (frame.page !== this.page) return;
    this.outbox.push({ ...frame, cw: window.width, z: ZOOM, ...this.#facts(window) });
  }

  // ---- one picture --------------------------------------------------------------------------------------

  /** Soon there, and soon replaced by a better one. */
  async glance(window: LiveWindow) {
    const { page } = this;
    const height = await window.look(pageHeight, 700);
    const img = await window.without(hideBars(0), () => window.picture(QUICK));
    if (!img) return;
    const place = { page, seg: 0, y0: 0, sh: PART_H };
    const doc_h = Math.max(height ?? 0, PART_H);
    this.#put(window, { ...place, img, doc_h, end: false, replace: false, items: [] });
  }

  async capture(window: LiveWindow, seg: number, replace = false) {
    const { page } = this;
    const isLeft = () => page !== this.page;
    const y0 = seg * PART_H;
    await window.look(scrollToHeight(y0));
    await picturesLoaded(window, isLeft);
    await settled(window, isLeft);
    if (isLeft()) return;
    const rule = ruleOf(window.page.url);
    let scan = await window.look(scanPage(rule), 5000);
    if (!scan) return;
    if (seg && scan.docH <= y0 + PART_H + 50) {
      // Some pages add more at their end.
      await sleep(900);
      scan = (await window.look(scanPage(rule), 5000)) ?? scan;
    }
    const cut = Math.min(PART_H * ZOOM - 1, Math.max(0, Math.round((y0 - scan.sy) * ZOOM)));
    if (replace) await window.look(noteOpened(seg));
    const img = await window.without(hideBars(seg), async hasBars => {
      if (hasBars) await sleep(220);
      await window.look(noteTappables);
      const { said } = window;
      window.said = '';
      this.#noted.set(seg, (said && (await window.look(showSaid(said), 1000))) || 0);
      const img = await window.picture(FULL, scan.scrolled, cut);
      if (said) await window.look(hideSaid, 1000);
      return img;
    });
    if (!img || isLeft()) return;

    const sh = Math.round(PART_H - cut / ZOOM);
    const doc_h = scan.docH || y0 + sh;
    const items = scan.items.filter(({ href, y, h }) => y + h > y0 && y < y0 + sh && srcKeyOf(href) !== null);
    if (this.#sent.size > MOST_SENT) this.#sent.clear();
    this.#sent.add(`${page}:${seg}`);
    this.#put(window, {
      ...{ page, seg, y0, sh, img, doc_h, items, replace },
      end: y0 + sh >= doc_h - END_SLACK,
      ...(seg === 0 && { nav: scan.nav }),
    });
  }

  // ---- a new page ---------------------------------------------------------------------------------------

  /** The page that the phone waits for. */
  async open(window: LiveWindow) {
    await arrived(window, this.awaited!);
    this.#url = window.page.url;
    this.awaited = null;
    await sleep(200);
    await window.look(prepare, 700);
    await fit(window);
    await this.glance(window);
    await this.capture(window, 0, true);
    if (this.awaited !== null) return;
    // Without any picture the phone would go on saying that the page is loading.
    if (!this.has(0)) await this.capture(window, 0, true);
    // He may have come from logging in.
    void features.observeVisible(window.page).catch(() => false);
    await this.capture(window, 1);
  }
}

// ---- waiting for the page -------------------------------------------------------------------------------

const arrived = async (window: LiveWindow, since: number) => {
  const end = uptime() + 9000;
  const later = uptime() + 1500;
  while (window.page.alive && window.page.loading && uptime() < end && window.parsedAt <= since) {
    if (uptime() > later && (await window.look(isParsed, 800))) return;
    await sleep(100);
  }
};

const fit = async (window: LiveWindow) => {
  if (window.width !== PHONE_W) {
    await window.widen(PHONE_W);
    await sleep(250);
  }
  const content = Math.round((await window.look(contentWidth, 1500)) ?? PHONE_W);
  const width = Math.min(WIDEST, Math.max(PHONE_W, content));
  if (width <= PHONE_W + SLACK) return;
  await window.widen(width);
  await sleep(500);
};

const picturesLoaded = async (window: LiveWindow, isLeft: () => boolean) => {
  const end = uptime() + 1500;
  do {
    await sleep(150);
  } while (
    !isLeft() &&
    uptime() < end &&
    (await window.look(isLoadingPictures, Math.max(100, end - uptime())))
  );
};

const settled = async (window: LiveWindow, isLeft: () => boolean) => {
  const end = uptime() + 2500;
  let last = '';
  for (let same = 0; same < 2 && !isLeft() && uptime() < end; ) {
    await sleep(250);
    const seen = (await window.look(layout, Math.max(100, end - uptime()))) ?? '';
    same = seen && seen === last && !seen.startsWith('0:') ? same + 1 : 0;
    last = seen;
  }
};
