/** What the phone sees of the live page: pictures of its parts, each with the products that stand on it. */
import { hash } from 'node:crypto';
import type { LiveFacts, LiveFrame, LoadingFrame } from '../../../contract/server.ts';
import { checkUrl } from '../../auto/index.ts';
import { now, sleep, uptime } from '../../core/clock.ts';
import { features } from '../../features.ts';
import { siteOfUrl } from '../../links/index.ts';
import { recipeFor } from '../../mall/index.ts';
import { srcKeyOf } from '../../sourcing/index.ts';
import { ruleOf } from './card-rules.ts';
import { type Choices, partsOf } from './choices.ts';
import { noteEverywhere } from './frames.ts';
import { hideBars } from './page/bars.ts';
import { noteOpened } from './page/opened.ts';
import { hideSaid, showSaid } from './page/said.ts';
import { scanPage } from './page/scan.ts';
import { hideList, showList } from './page/select.ts';
import {
  contentWidth,
  isLoadingPictures,
  isParsed,
  layout,
  pageHeight,
  prepare,
  scrollToHeight,
  wordsInView,
} from './page/state.ts';
import { noteThings } from './page/touch.ts';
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
/** So often a part is looked at anew because the page has grown meanwhile. */
const MOST_GROWTHS = 5;
/** So long after a touch the page may change what it shows. */
const LATE_MS = 10_000;
/** Sooner after a picture has left nobody can have seen it and touched it: he meant the one before. */
export const EYE_MS = 600;
const REFUSED = '쇼핑몰이 이 PC의 접속을 잠시 제한했거나 열 수 없습니다. 잠시 뒤 다시 시도해 주십시오.'; // noi18n

export const LOADING = '화면을 불러오는 중입니다…'; // noi18n

/** What the phone shows of a part: a tap is meant for what stands there. */
export interface Picture {
  part: number;
  number: number;
  /** Down to which height a note of ours lies over the page. */
  noted: number;
  /** The open list that stands in it. */
  list?: Choices | null;
}
interface Parcel {
  frame: LiveFrame | LoadingFrame;
  picture?: Picture;
}

/** The view as it is, with all its bars. */
interface Sight {
  words: string | null;
  img: string | null;
}
const NOTHING: Sight = { words: null, img: null };

/** The part that the user has touched last, and how it looked when it was sent. */
const untouched = (seg: number, till = 0) => ({
  seg,
  till,
  said: '',
  isNewPage: false,
  sent: NOTHING,
  last: NOTHING,
});

interface Wish {
  /** It takes the place of the picture that the phone has. */
  replace?: boolean;
  /** Nobody has asked: it gives way as soon as that is true, and what looks the same is not sent. */
  givesWay?: () => boolean;
}

const isSeen = ({ seenAt }: { seenAt: number }) => uptime() >= seenAt;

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
  outbox: Parcel[] = [];
  /** Counts the pages that the user has asked for: what was made for an earlier one is of no use. */
  page = Math.floor(now() / 1000) % 900_000_000;
  /** Since when the phone waits for its next page. */
  awaited: number | null = null;
  /** What the user has opened and not chosen from yet. */
  list: Choices | null = null;
  /** The pictures whose taps wait for their turn: a number on a keypad is typed faster than it is pressed here. */
  tapped: () => (Picture | undefined)[] = () => [];
  /** How many pages have come by themselves since the user did something. */
  ownMoves = 0;
  /** Parts that the phone has whole, and by what their looks are known again. */
  readonly #sent = new Map<string, string>();
  #pictures = 0;
  /** By part, the picture that the phone shows, and those on their way to the user's eye. */
  readonly #shown = new Map<number, { picture: Picture; seenAt: number }[]>();
  #touched = untouched(0);
  /** Parts to be looked at again once the page is higher than that: it ended there, or was too short for them. */
  readonly #ends = new Map<number, { height: number; till: number }>();
  #url = '';

  loading(msg: string) {
    this.outbox = [{ frame: { page: ++this.page, seg: 0, kind: 'loading', msg } }];
    this.awaited = uptime();
    this.list = null;
    this.#shown.clear();
    this.#touched = untouched(0);
    this.#ends.clear();
  }

  hasLeft(parcels: Parcel[]) {
    for (const { frame, picture } of parcels) {
      if (!picture || frame.page !== this.page) continue;
      const known = this.#shown.get(picture.part) ?? [];
      const before = known.slice(Math.max(0, known.findLastIndex(isSeen)));
      this.#shown.set(picture.part, [...before, { picture, seenAt: uptime() + EYE_MS }]);
    }
  }

  /** What the user has before him at this height of the page when his finger comes down. */
  pictureAt = (y: unknown) => {
    const known = this.#shown.get(Math.floor(Number(y) / PART_H));
    return (known?.findLast(isSeen) ?? known?.[0])?.picture;
  };

  /** The page that he has before him, if any of its pictures has reached his eye. */
  get seenPage() {
    return [...this.#shown.values()].flat().some(isSeen) ? this.page : null;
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
    return [...this.#sent.keys()];
  }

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

  #put(window: LiveWindow, picture: Picture, frame: Omit<LiveFrame, keyof LiveFacts | 'cw' | 'z'>) {
    if (frame.page !== this.page) return;
    this.outbox.push({
      frame: { ...frame, cw: window.width, z: ZOOM, ...this.#facts(window) },
      picture,
    });
  }

  // ---- one picture --------------------------------------------------------------------------------------

  /** Soon there, and soon replaced by a better one. */
  async glance(window: LiveWindow) {
    const { page } = this;
    const height = await window.look(pageHeight, 700);
    const picture = { part: 0, number: ++this.#pictures, noted: 0 };
    const img = await window.without(hideBars(0), async () => {
      await noteEverywhere(window, noteThings(picture.number, 0));
      return window.picture(QUICK);
    });
    if (!img) return;
    const place = { page, seg: 0, y0: 0, sh: PART_H };
    const doc_h = Math.max(height ?? 0, PART_H);
    this.#put(window, picture, { ...place, img, doc_h, end: false, replace: false, items: [] });
  }

  /**
   * Goes to a part and lets the page come to rest. Some add more once their end is in sight, and then the part lies
   * further down than they could be scrolled.
   */
  async #reach(window: LiveWindow, seg: number, isLeft: () => boolean) {
    const y0 = seg * PART_H;
    const rule = ruleOf(window.page.url);
    for (let growth = 0; ; growth++) {
      await window.look(scrollToHeight(y0));
      await picturesLoaded(window, isLeft);
      await settled(window, isLeft);
      if (isLeft()) return null;
      let scan = await window.look(scanPage(rule), 5000);
      if (scan && seg && scan.docH <= y0 + PART_H + 50) {
        await sleep(900);
        scan = (await window.look(scanPage(rule), 5000)) ?? scan;
      }
      const hasGrown = scan && scan.sy < y0 - 1 && scan.docH > scan.sy + PART_H + END_SLACK;
      if (!hasGrown || growth === MOST_GROWTHS) return scan;
    }
  }

  async capture(window: LiveWindow, seg: number, { replace = false, givesWay }: Wish = {}) {
    const { page } = this;
    const isOwn = givesWay !== undefined;
    const isLeft = () => page !== this.page || Boolean(givesWay?.());
    const y0 = seg * PART_H;
    const scan = await this.#reach(window, seg, isLeft);
    if (!scan || isLeft()) return;
    const cut = Math.min(PART_H * ZOOM - 1, Math.max(0, Math.round((y0 - scan.sy) * ZOOM)));
    const touched = seg === this.#touched.seg ? this.#touched : null;
    const sight = touched && (await sightOf(window));
    if (isLeft()) return;
    if (touched) await window.look(noteOpened(seg));
    const list = this.list && partsOf(this.list).includes(seg) ? this.list : null;
    const picture = { part: seg, number: ++this.#pictures, noted: 0, list };
    const img = await window.without(hideBars(seg), async hasBars => {
      if (hasBars) await sleep(220);
      if (isLeft()) return null;
      const wanted = [this.pictureAt(y0), ...this.tapped()].map(one => one?.number ?? 0);
      await noteEverywhere(window, noteThings(picture.number, seg, wanted));
      // What is sent anew by itself must not take away what he is still reading.
      const said = window.said || (isOwn && touched?.said) || '';
      window.said = '';
      if (touched) touched.said = said;
      picture.noted = (said && (await window.look(showSaid(said, y0), 1000))) || 0;
      if (list) await window.look(showList(list), 1000);
      const img = await window.picture(FULL, scan.scrolled, cut);
      if (said) await window.look(hideSaid, 1000);
      if (list) await window.look(hideList, 1000);
      return img;
    });
    if (!img || page !== this.page) return;

    const sh = Math.round(PART_H - cut / ZOOM);
    const doc_h = scan.docH || y0 + sh;
    const items = scan.items.filter(({ href, y, h }) => y + h > y0 && y < y0 + sh && srcKeyOf(href) !== null);
    const end = y0 + sh >= doc_h - END_SLACK;
    if (touched) touched.sent = sight ?? NOTHING;
    if (end || sh < PART_H) this.#ends.set(seg, { height: doc_h, till: uptime() + LATE_MS });
    else this.#ends.delete(seg);
    const key = `${page}:${seg}`;
    const looks = hash('sha1', `${doc_h} ${img}`);
    if (isOwn && this.#sent.get(key) === looks) return;
    if (this.#sent.size > MOST_SENT) this.#sent.clear();
    this.#sent.set(key, looks);
    this.#put(window, picture, {
      page,
      seg,
      y0,
      sh,
      img,
      doc_h,
      items,
      replace,
      end,
      ...(seg === 0 && { nav: scan.nav }),
    });
  }

  // ---- what changes late --------------------------------------------------------------------------------

  /** The user has touched the page there: it may change for a while. */
  touch(seg: number) {
    this.#touched = untouched(seg, uptime() + LATE_MS);
  }

  async showTouched(window: LiveWindow, seg: number) {
    this.touch(seg);
    const touched = this.#touched;
    await this.capture(window, seg, { replace: true });
    touched.till = uptime() + LATE_MS;
  }

  /** What appears there now, his touch may have brought. */
  isTouched = (seg: number) => seg === this.#touched.seg && uptime() < this.#touched.till;

  get mayChange() {
    const tills = [...this.#ends.values(), this.#touched].map(({ till }) => till);
    return uptime() < Math.max(...tills);
  }

  async lookAgain(window: LiveWindow, givesWay: () => boolean) {
    const wish = { replace: true, givesWay };
    const height = (await window.look(pageHeight)) ?? 0;
    for (const [seg, end] of this.#ends)
      if (uptime() < end.till && height > end.height + END_SLACK) return this.capture(window, seg, wish);

    const touched = this.#touched;
    const { seg, till, sent, last, isNewPage } = touched;
    if (uptime() >= till) return;
    await window.look(scrollToHeight(seg * PART_H));
    const seen = await sightOf(window);
    touched.last = seen;
    const saysOther = seen.words !== sent.words;
    // What never comes to rest, like a clock or a film, is no news.
    const looksOther = seen.img !== sent.img && seen.img === last.img;
    if (!saysOther && !looksOther && !window.said) return;
    // The second part was sent along with the first.
    if (isNewPage && saysOther) this.#ends.set(1, { height: 0, till: uptime() + LATE_MS });
    await this.capture(window, seg, wish);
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
    await this.showTouched(window, 0);
    if (this.awaited !== null) return;
    // Without any picture the phone would go on saying that the page is loading.
    if (!this.has(0)) await this.showTouched(window, 0);
    const touched = this.#touched;
    touched.isNewPage = true;
    // He may have come from logging in.
    void features.observeVisible(window.page).catch(() => false);
    await this.capture(window, 1);
    touched.till = uptime() + LATE_MS;
  }
}

const sightOf = async (window: LiveWindow): Promise<Sight> => ({
  words: await window.look(wordsInView),
  img: await window.picture(QUICK),
});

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
