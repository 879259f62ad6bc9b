/**
 * The pages in which a round reads malls. Each has a window that nobody sees: in the user's own window they would take
 * frames from the mall that he scrolls.
 */
import type { App, Page } from '../../../shell/types.ts';
import { SHOP } from '../core/embedded-views.ts';

const MOST = 3;
const SIZE = { width: 1280, height: 900 };
const RESTING = 'about:blank';

export type Browser = Pick<App, 'openWindow'>;

let browser: Browser;
export const useBrowser = (given: Browser) => {
  browser = given;
};

const pages: (Page | null)[] = Array(MOST).fill(null);

/** The page of that number, made when it is missing, unless `onlyExisting`. */
export const pageAt = (index: number, onlyExisting = false): Page | null => {
  if (!(index in pages)) return null;
  const known = pages[index]?.alive ? pages[index] : null;
  if (known || onlyExisting) return known;
  const page = browser.openWindow({ partition: SHOP, ...SIZE, hidden: true });
  pages[index] = page;
  return page;
};

/** Between two rounds the malls' own scripts would go on working. */
export const restPages = () => {
  for (const page of pages) {
    if (page?.alive && !page.url.startsWith(RESTING)) page.load(RESTING).catch(() => {});
  }
};
