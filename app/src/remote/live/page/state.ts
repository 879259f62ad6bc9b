/** Runs in the mall's page: where it stands, and whether it has come to rest. */
import { inPage, withKit } from '../../../core/page-script.ts';
import { withoutNumbers } from './things.ts';

/** Some pages hold still behind what they have opened: they can't be scrolled then, but their body can be moved. */
const isHeld = () => getComputedStyle(document.body).position === 'fixed';

const moveTo = (height: number) => {
  const { body } = document;
  if (!isHeld()) scrollTo({ top: height, behavior: 'instant' });
  // Where html and body are cut off at the view's height, what lies below stands within the body.
  if (!scrollY) body.scrollTo({ top: height, behavior: 'instant' });
  if (!isHeld()) return true;
  const top = Math.max(0, Math.min(height, body.scrollHeight - innerHeight));
  body.style.top = `${body.scrollTop ? 0 : -top}px`;
  return true;
};
export const scrollToHeight = (y: number) => withKit({ isHeld }, inPage(moveTo, y));

/** How far down the page its view begins. */
export const viewTop = () => {
  const { body } = document;
  if (isHeld()) return body.scrollTop - Number.parseFloat(getComputedStyle(body).top);
  return scrollY || body.scrollTop;
};

/** What of a box can be seen. */
export const inView = ({ left, right, top, bottom }: DOMRect) => {
  const [x, y] = [Math.max(0, left), Math.max(0, top)];
  return { x, y, w: Math.min(innerWidth, right) - x, h: Math.min(innerHeight, bottom) - y };
};
export const VIEW = { isHeld, viewTop, inView };
export const scrollHeight = withKit(VIEW, inPage(viewTop));

export const pageHeight = inPage(() =>
  Math.max(document.documentElement.scrollHeight, document.body?.scrollHeight ?? 0),
);

export const contentWidth = inPage(() => document.documentElement.scrollWidth);

export const isParsed = inPage(() => document.readyState !== 'loading');

export const isLoadingPictures = inPage(() =>
  [...document.images].some(image => {
    if (image.complete) return false;
    // It may get its height only with its picture.
    const { top, bottom, width } = image.getBoundingClientRect();
    return width > 20 && bottom >= 0 && top < innerHeight;
  }),
);

/** The same as long as nothing moves; begins with `0:` while there is nothing to see. */
export const layout = inPage(() => {
  const text = document.body?.innerText.trim().length ?? 0;
  const { length } = document.images;
  return `${text + length}:${document.documentElement.scrollHeight}:${length}`;
});

/** What the view says, whatever its clocks and counters show. */
export const wordsInView = withKit(
  { inView, withoutNumbers },
  inPage(() => {
    const said: string[] = [];
    const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
    for (let text = texts.nextNode(); text; text = texts.nextNode()) {
      const { parentElement, textContent } = text;
      if (!textContent?.trim() || !parentElement?.checkVisibility({ visibilityProperty: true })) continue;
      const { w, h } = inView(parentElement.getBoundingClientRect());
      if (w > 1 && h > 1) said.push(withoutNumbers(textContent));
    }
    return said.join(' ');
  }),
);

/** Nobody hears or sees a film on the phone. */
export const prepare = inPage(() => {
  for (const film of document.querySelectorAll('video, audio')) (film as HTMLMediaElement).pause();
  return true;
});

/**
 * Put into each document: what moves by itself would be caught on its way, and keep the computer busy. And where a mouse
 * takes a picture or a link along, a finger moves the row in which it stands.
 */
const STILL = `*, *::before, *::after {
  animation-duration: 1ms !important; animation-delay: 0s !important; animation-iteration-count: 1 !important;
  transition-duration: 0s !important; transition-delay: 0s !important; caret-color: transparent !important;
}`;
export const STAND_STILL = `(() => {
  if (window !== top) return;
  const sheet = new CSSStyleSheet();
  sheet.replaceSync(${JSON.stringify(STILL)});
  document.adoptedStyleSheets = [...document.adoptedStyleSheets, sheet];
  addEventListener('dragstart', event => event.preventDefault(), true);
})()`;
