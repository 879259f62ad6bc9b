/** Runs in the mall's page: where it stands, and whether it has come to rest. */
import { inPage, withKit } from '../../../core/page-script.ts';

/** Some pages hold still behind what they have opened: they can't be scrolled then, but their body can be moved. */
const isHeld = () => getComputedStyle(document.body).position === 'fixed';

const moveTo = (height: number) => {
  const { body } = document;
  const top = Math.max(0, Math.min(height, body.scrollHeight - innerHeight));
  if (isHeld()) body.style.top = `${-top}px`;
  else scrollTo({ top: height, behavior: 'instant' });
  return true;
};
export const scrollToHeight = (y: number) => withKit({ isHeld }, inPage(moveTo, y));

/** How far down the page its view begins. */
export const viewTop = () => (isHeld() ? -Number.parseFloat(getComputedStyle(document.body).top) : scrollY);
export const VIEW = { isHeld, viewTop };
export const scrollHeight = withKit(VIEW, inPage(viewTop));

export const pageHeight = inPage(() => document.documentElement.scrollHeight);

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
