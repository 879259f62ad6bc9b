/**
 * The mall's page that stands on the phone, for whoever mends how the phone sees a mall. `devArgs` names what to look at
 * (`look`) and, where it needs them, a `text` or `points`; without it the answer is what the program itself is at.
 */
import { inPage } from '../core/page-script.ts';
import { ruleOf } from '../remote/live/card-rules.ts';
import { liveNow } from '../remote/live/index.ts';
import { hideBars, showBars } from '../remote/live/page/bars.ts';
import { type LiveWindow, ZOOM } from '../remote/live/window.ts';
import { srcKeyOf } from '../sourcing/index.ts';

const MOST_TEXT = 60;
const MOST_PRODUCTS = 14;
const MOST_PICTURES = 25;
const MOST_POINTS = 20;

interface Wanted {
  look?: unknown;
  text?: unknown;
  points?: unknown;
}
type Point = [x: number, y: number];

/** In the page. */
const readView = () => ({ width: innerWidth, height: innerHeight, scrolled: scrollY });

const readLinks = () =>
  [...document.querySelectorAll<HTMLAnchorElement>('a[href]')].map(link => ({
    href: link.href,
    text: link.innerText.trim().slice(0, 60),
    pictures: link.querySelectorAll('img').length,
  }));

const readHits = (sel: string, attr: string, re: string) =>
  [...document.querySelectorAll(sel)].map(element => {
    const value = (attr === 'text' ? element.textContent : element.getAttribute(attr)) ?? '';
    return { value: value.slice(0, 200), id: new RegExp(re).exec(value)?.[1] ?? null };
  });

/** For each point what lies there, from the inside out, and how far that can be moved sideways. */
const readUnder = (points: Point[]) =>
  points.map(([x, y]) => {
    const chain = [];
    for (let one = document.elementFromPoint(x, y - scrollY); one; one = one.parentElement) {
      const { localName, id, scrollWidth, clientWidth, scrollLeft } = one;
      const { overflowX } = getComputedStyle(one);
      chain.push({
        name: id ? `${localName}#${id}` : localName,
        scrollWidth,
        clientWidth,
        scrollLeft,
        overflowX,
      });
    }
    return chain;
  });

const pointsIn = (given: unknown): Point[] =>
  (Array.isArray(given) ? given : [])
    .filter((one): one is Point => Array.isArray(one) && one.length === 2 && one.every(Number.isFinite))
    .slice(0, MOST_POINTS);

const keyOf = ({ href }: { href: string }) => String(srcKeyOf(href) ?? '');
const linksOf = async (window: LiveWindow) => (await window.look(inPage(readLinks))) ?? [];

const LOOKS: Record<string, (window: LiveWindow, wanted: Wanted) => Promise<unknown>> = {
  rule: async window => {
    const rule = ruleOf(window.page.url);
    return rule && { rule, hits: await window.look(inPage(readHits, rule.sel, rule.attr, rule.re)) };
  },
  links: async (window, { text }) => {
    const part = String(text ?? '').slice(0, MOST_TEXT);
    return (await linksOf(window)).filter(({ href }) => href.includes(part));
  },
  products: async window => (await linksOf(window)).filter(keyOf).slice(0, MOST_PRODUCTS),
  pictures: async window =>
    (await linksOf(window))
      .filter(({ pictures }) => pictures)
      .slice(0, MOST_PICTURES)
      .map(link => ({ ...link, key: keyOf(link) })),
  bars: async window => {
    const hidden = await window.look(hideBars(1));
    await window.look(showBars);
    return { hidden };
  },
  points: (window, { points }) => window.look(inPage(readUnder, pointsIn(points))),
};

export const peek = async (wanted: Wanted) => {
  const { window } = liveNow();
  const look = Object.hasOwn(LOOKS, String(wanted.look)) && LOOKS[String(wanted.look)];
  if (!look) throw new Error(`no such look: ${wanted.look}. There are ${Object.keys(LOOKS).join(', ')}`);
  return window && look(window, wanted);
};

export const debug = async () => {
  const { isRunning, isWorking, queue, done, screen, window } = liveNow();
  return {
    running: isRunning,
    busy: isWorking,
    pageId: screen.page,
    queue: queue.length,
    outbox: screen.outbox.length,
    commands: done,
    sent: screen.sent,
    window: window && {
      url: window.page.url,
      width: window.width,
      zoom: ZOOM,
      view: await window.look(inPage(readView)),
    },
  };
};

export const run = async (answer: (line: object) => void, wanted: Wanted) => {
  const seen = await (wanted.look === undefined ? debug() : peek(wanted));
  answer({ live: seen });
  return seen;
};
