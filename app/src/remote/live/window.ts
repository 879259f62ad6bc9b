/** The mall's page that the user has on his phone: nobody sees its window here, and it has the width of a phone. */
import type { App, OpenAnswer, OpenRequest, Page, Protocol } from '../../../../shell/types.ts';
import { isBelow, SITES } from '../../../contract/sites.ts';
import { sleep, uptime, within } from '../../core/clock.ts';
import { SHOP } from '../../core/embedded-views.ts';
import { hook } from '../../core/hooks.js';
import type { Script } from '../../core/page-script.ts';
import { guardDialogs } from '../../links/index.ts';
import { showBars } from './page/bars.ts';
import { STAND_STILL } from './page/state.ts';

export type Browser = Pick<App, 'openWindow'>;

/** Width of a phone's page, and height of the part that one picture shows, in CSS pixels. */
export const PHONE_W = 430;
export const PART_H = 1600;
export const WIDEST = 900;
/** Pixels of the pictures for each of them. */
export const ZOOM = 1.5;
/** The line with the page's address, which stands over it. */
const ADDRESS_H = 32 * ZOOM;

const LOOK_MS = 4000;
const PICTURE_MS = 10_000;
const PRESS_MS = 60;
const DRAG_STEPS = 8;
const DRAG_MS = 16;
const REPLACED = -3;

export const secureAddress = (url: unknown): string =>
  typeof url === 'string' && /^https:\/\/\S{4,1000}$/.test(url) ? url : '';

/** Their pages for phones are others than those for computers. */
const ASKS_FOR_PHONES = SITES.musinsa.hosts;
const forPhones = (agent: string) =>
  agent.replace(/\([^)]*\)/, '(Linux; Android 10; K)').replace(/(Chrome\/[\d.]+)( Safari)/, '$1 Mobile$2');

export class LiveWindow {
  readonly page: Page;
  width = PHONE_W;
  /** When the last document was whole. */
  parsedAt = Number.NEGATIVE_INFINITY;
  /** The browser's own error page stands there. */
  isBroken = false;
  /** What a message box has said since the last picture. */
  said = '';
  /** The user's finger is on it: what it opens now, he has asked for. */
  isTouched = false;
  readonly #ready: Promise<Protocol>;
  #agent = '';
  #isPhone = false;

  constructor(browser: Browser) {
    this.page = browser.openWindow({
      width: PHONE_W * ZOOM,
      height: PART_H * ZOOM + ADDRESS_H,
      partition: SHOP,
      hidden: true,
      exact: true,
      script: STAND_STILL,
    });
    guardDialogs(this.page, message => {
      this.said = message;
    });
    this.page.onOpen = this.#opens;
    this.page.on('load-start', ({ url }) => void this.#ready.then(() => this.#dress(url)).catch(() => {}));
    this.page.on('dom-ready', () => {
      this.parsedAt = uptime();
    });
    this.page.on('navigated', () => {
      this.isBroken = false;
    });
    this.page.on('load-failed', ({ main, code }) => {
      if (main && code !== REPLACED) this.isBroken = true;
    });
    this.#ready = this.#prepare();
    this.#ready.catch(() => {});
  }

  async #prepare() {
    const line = await this.page.protocol();
    this.page.setZoom(ZOOM);
    await line.send('Emulation.setScrollbarsHidden', { hidden: true });
    await this.#resize(line);
    this.#agent = await this.page.run<string>('navigator.userAgent');
    return line;
  }

  /** In the window's own pixels: the browser knows no half ones. */
  get #across() {
    return Math.round(this.width * ZOOM);
  }

  #resize = (line: Protocol) =>
    line.send('Emulation.setDeviceMetricsOverride', {
      width: this.#across,
      height: PART_H * ZOOM,
      deviceScaleFactor: 1,
      mobile: false,
    });

  /** Says to the mall that a phone asks, where that matters. */
  async #dress(url: string) {
    const isPhone = isBelow(URL.parse(url)?.hostname ?? '', ASKS_FOR_PHONES) && !hook('JW_PHONE_DESKTOP_UA');
    if (isPhone === this.#isPhone) return;
    this.#isPhone = isPhone;
    const userAgent = isPhone ? forPhones(this.#agent) : this.#agent;
    await (await this.#ready).send('Emulation.setUserAgentOverride', { userAgent });
  }

  /** It has no window for others; an advertisement that comes by itself must not take the mall's place. */
  #opens = ({ url, clicked }: OpenRequest): OpenAnswer => {
    if (clicked && this.isTouched && secureAddress(url)) this.page.load(url).catch(() => {});
    return 'deny';
  };

  async go(url: string) {
    await this.#ready;
    await this.#dress(url);
    this.page.load(url).catch(() => {});
  }

  async widen(width: number) {
    this.width = width;
    await this.page.resize(this.#across, PART_H * ZOOM + ADDRESS_H);
    await this.#resize(await this.#ready);
  }

  /** What the script gives; null when it fails or takes too long. It never counts as a touch of the user's. */
  look = async <T>(script: Script<T>, timeout = LOOK_MS, frame?: string): Promise<T | null> => {
    const where = { private: !script.among, timeout, ...(frame && { frame }) };
    return (await this.page.run<T>(script.text, where).catch(() => null)) ?? null;
  };

  /** As the user's own hand. */
  act = (script: Script<unknown>, frame?: string) =>
    this.page
      .run(script.text, { private: true, gesture: true, timeout: LOOK_MS, ...(frame && { frame }) })
      .catch(() => {});

  /** The inner frame that such an element shows. */
  frameIn = (element: string, frame?: string) =>
    this.page.frameIn(element, { timeout: LOOK_MS, ...(frame && { frame }) }).catch(() => null);

  /** What is in view, as JPEG in Base64; of a page that is scrolled to `scrolled` without so many pixels at the top. */
  async picture(quality: number, scrolled = 0, cut = 0): Promise<string | null> {
    const [width, height] = [this.#across, PART_H * ZOOM - cut];
    // A part is named by its place in the whole document.
    const clip = cut && { x: 0, y: scrolled * ZOOM + cut, width, height, scale: 1 };
    const how = { format: 'jpeg', quality, optimizeForSpeed: true, ...(clip && { clip }) };
    const taking = this.#ready.then(line => line.send<{ data: string }>('Page.captureScreenshot', how));
    return within(PICTURE_MS, taking, 'a picture of the live page').then(
      ({ data }) => data || null,
      () => null,
    );
  }

  /** Does something while such bars are away; `task` hears whether there are any. */
  async without<T>(bars: Script<number>, task: (hasBars: boolean) => Promise<T>): Promise<T> {
    const hidden = await this.look(bars, 3000);
    try {
      return await task(Boolean(hidden));
    } finally {
      // A page that is about to give way to another one no longer answers.
      await this.look(showBars, 300);
    }
  }

  // ---- the user's hand ----------------------------------------------------------------------------------

  /** Pressed and released without a click's count, it makes none. */
  async #mouse(type: 'mouseMoved' | 'mousePressed' | 'mouseReleased', x: number, y: number, clickCount = 1) {
    const buttons = type === 'mouseMoved' ? {} : { button: 'left', clickCount };
    await (await this.#ready).send('Input.dispatchMouseEvent', { type, x, y, ...buttons });
  }

  pointAt = (x: number, y: number) => this.#mouse('mouseMoved', x, y);

  async tap(x: number, y: number) {
    await this.pointAt(x, y);
    await this.#mouse('mousePressed', x, y);
    await sleep(PRESS_MS);
    await this.#mouse('mouseReleased', x, y);
  }

  async drag(x: number, y: number, dx: number) {
    const line = await this.#ready;
    await this.#mouse('mouseMoved', x, y);
    await this.#mouse('mousePressed', x, y, 0);
    for (let step = 1; step <= DRAG_STEPS; step++) {
      const at = Math.round(x + (dx * step) / DRAG_STEPS);
      const held = { type: 'mouseMoved', x: at, y, button: 'left', buttons: 1 };
      await line.send('Input.dispatchMouseEvent', held);
      await sleep(DRAG_MS);
    }
    await this.#mouse('mouseReleased', x + dx, y, 0);
  }

  close = () => this.page.close().catch(() => {});
}
