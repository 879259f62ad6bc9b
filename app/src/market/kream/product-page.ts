/** The text of a KREAM product page. */
import type { Page } from '../../../../shell/types.ts';
import { evalIn, inPage, waitFor } from '../../core/page-script.ts';
import { checkBlocked, navigate } from '../pages.ts';
import { type Blocked, enqueue } from '../queue.ts';
import { ensureWindow } from '../slots.ts';
import { BAR, PRODUCT } from './marks.ts';
import { modelFromLines } from './rules.ts';
import { isGone, productAt } from './store.ts';

export interface ProductText {
  lines: string[];
  /** The bars that stay at the edge of the window, with the prices for selling and buying at once. */
  bars: string[][];
  title: string;
}

/** A page with less text is still being drawn. */
const TEXT_LEAST = 300;

const KREAM_PRODUCT = inPage(
  (least: number, words: string[]): ProductText | null => {
    const text = document.body?.innerText ?? '';
    if (text.length < least) return null;
    const linesOf = (shown: string, most: number) =>
      shown
        .split('\n')
        .map(line => line.trim())
        .filter(Boolean)
        .slice(0, most);
    const isBar = (element: HTMLElement) => {
      if (!['fixed', 'sticky'].includes(getComputedStyle(element).position)) return false;
      const { height } = element.getBoundingClientRect();
      const { innerText } = element;
      return (
        height > 0 && height < 260 && innerText.length < 200 && words.some(word => innerText.includes(word))
      );
    };
    const bars = [...document.querySelectorAll<HTMLElement>('div,section,footer,nav')].filter(isBar);
    return {
      lines: linesOf(text, 400),
      bars: bars.slice(0, 4).map(bar => linesOf(bar.innerText, 14)),
      title: document.title,
    };
  },
  TEXT_LEAST,
  [BAR.buy, BAR.sell],
);

const KREAM_PRODUCT_INFO = inPage(
  (least: number, facts: string) => {
    const text = document.body?.innerText ?? '';
    return text.length >= least && new RegExp(facts).test(text);
  },
  TEXT_LEAST,
  PRODUCT.facts.source,
);

const SHOWN_MS = 12_000;

/** What the open page says, with its facts if they come in time. */
const readProduct = async (page: Page): Promise<ProductText | undefined> => {
  await waitFor(page, KREAM_PRODUCT_INFO, SHOWN_MS, 200);
  return waitFor(page, KREAM_PRODUCT, 3000, 200);
};

/** `gone`: KREAM has nothing at the address. */
export type Unread = Blocked | { error: 'noread' } | { error: 'gone' };

/** Opens a product and reads its page. After a failed load the window still shows an earlier one. */
export const openProduct = async (page: Page, url: string): Promise<ProductText | Unread> => {
  await navigate(page, url);
  const reason = await checkBlocked('kream', page);
  if (reason) return { error: 'blocked', reason };
  if (productAt(page.url) !== productAt(url)) return { error: 'noread' };
  if (await evalIn(page, inPage(isGone))) return { error: 'gone' };
  const text = await readProduct(page);
  return text?.lines.some(line => PRODUCT.facts.test(line)) ? text : { error: 'noread' };
};

export type ModelRead = { ok: true; model_no: string | null } | Blocked | { error: 'noread' };

/** The model number that a product page names. `low`: nobody is waiting. */
export const readModel = async (url: string, { low = false } = {}): Promise<ModelRead> => {
  if (!productAt(url)) return { error: 'noread' };
  const read = async (): Promise<ModelRead> => {
    const text = await openProduct(ensureWindow('kream'), url);
    if (!('error' in text)) return { ok: true, model_no: modelFromLines(text.lines) };
    return text.error === 'blocked' ? text : { error: 'noread' };
  };
  return enqueue('kream', read, { urgent: !low, low });
};
