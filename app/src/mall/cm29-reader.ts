/** Reads products of 29CM through the mall's interfaces, asked from one of its pages with the user's login. */

import type { Page } from '../../../shell/types.ts';
import type { OptionRow, StockRow } from '../../contract/page/product.ts';
import { uptime } from '../core/clock.ts';
import { evalIn, inPage, type Script, withKit } from '../core/page-script.ts';
import { BENEFIT_KIT, type Cm29Benefit, pageReadBenefit } from './cm29/benefit.ts';
import { type Cm29Detail, DETAIL_KIT, pageReadDetail } from './cm29/detail.ts';
import { cardBox, cardLines, cardThumb, LIST_KIT, type ListPage, pageMeasures } from './list-kit.ts';
import { API_KIT } from './mall-api.ts';
import { finishPx } from './option-price.ts';
import { type Failure, NOT_READ } from './records.ts';
import { CM29, hostIs29cm } from './sites/cm29.ts';
import { MOST_QTY } from './sizes.ts';

export type { Cm29Benefit } from './cm29/benefit.ts';
export { pageReadBenefit } from './cm29/benefit.ts';
export type { Cm29Detail } from './cm29/detail.ts';
export { pageReadDetail } from './cm29/detail.ts';
export { hostIs29cm, itemIdFromUrl } from './sites/cm29.ts';

const LIMIT_MS = 25_000;

/** Other parts of the program put a `c` before the number, so that it is not taken for one of Musinsa's. */
export const bare = (id: string | number): string => String(id).replace(/^c/, '');

let testBase = '';
export const setBase = (url: unknown) => {
  testBase = typeof url === 'string' ? url.replace(/\/+$/, '') : '';
};

const api = () => {
  if (!testBase) return CM29;
  const moved = Object.entries(CM29).map(([name, url]) => [name, testBase + new URL(url).pathname]);
  return Object.fromEntries(moved) as typeof CM29;
};

const run = async <T extends object>(view: Page | null, script: Script<T>): Promise<T | Failure> => {
  const mayUse = view?.alive && (hostIs29cm(view.url) || (testBase && view.url.startsWith(testBase)));
  if (!mayUse) return { error: NOT_READ };
  const started = uptime();
  const kit = { ...API_KIT, ...DETAIL_KIT, ...BENEFIT_KIT };
  const answer = await evalIn(view, withKit(kit, script), LIMIT_MS);
  if (typeof answer === 'object') return answer;
  return { error: NOT_READ, ...(uptime() - started >= LIMIT_MS && { timeout: true }) };
};

export const readBasic = async (view: Page | null, id: string | number): Promise<Cm29Detail | Failure> => {
  const read = await run(view, inPage(pageReadDetail, bare(id), api()));
  if ('sizes' in read) {
    finishPx(read.sizes);
    finishPx(read.optRows ?? []);
  }
  return read;
};

export interface Cm29Stock {
  ok: true;
  ms: number;
  slowMs: number;
  sizes: StockRow[];
  optRows?: OptionRow[];
}

export const readStock = async (view: Page | null, id: string | number): Promise<Cm29Stock | Failure> => {
  const read = await readBasic(view, id);
  if (!('ok' in read)) return read;
  const { ms, sizes, optRows } = read;
  return {
    ok: true,
    ms,
    slowMs: ms,
    sizes: sizes.map(size => ({ ...size, cap: MOST_QTY })),
    ...(optRows && { optRows }),
  };
};

export const readBenefit = (view: Page | null, id: string | number): Promise<Cm29Benefit | Failure> =>
  run(view, inPage(pageReadBenefit, bare(id), api()));

// ---- list pages -----------------------------------------------------------------------------------------

const readList = (): ListPage => {
  const cards: ListPage['cards'] = {};
  for (const link of document.querySelectorAll<HTMLAnchorElement>(
    'a[href*="/catalog/"],a[href*="/products/"]',
  )) {
    const no = /\/(?:products|catalog)\/(\d{1,12})(?:[/?#]|$)/.exec(link.href)?.[1];
    if (!no || cards[`c${no}`]) continue;
    const box = cardBox(link);
    const brand = box.querySelector<HTMLElement>('a[href*="/brand/"]')?.innerText ?? '';
    cards[`c${no}`] = {
      brand: brand.trim().slice(0, 40),
      thumb: cardThumb(box),
      lines: cardLines(box),
      ...(link.title && { name: link.title }),
      href: link.href,
    };
    if (Object.keys(cards).length >= 3000) break;
  }
  return { ids: Object.keys(cards), cards, ...pageMeasures() };
};

export const LIST_JS = withKit(LIST_KIT, inPage(readList)).text;
