/** The bid page of a product: where it is, and the roads to it. Nothing here places or changes a bid. */
import type { Page } from '../../../../shell/types.ts';
import { sleep, uptime } from '../../core/clock.ts';
import { evalIn, inPage, waitFor } from '../../core/page-script.ts';
import { cfg } from '../addresses.ts';
import { cappedMap } from '../capped-map.ts';
import { isPoizonUrl } from '../choices.ts';
import { checkBlocked, navigate } from '../pages.ts';
import type { Diag } from '../records.ts';
import { slots } from '../slots.ts';
import { BID } from './marks.ts';
import { pressInRow } from './rows.ts';
import { poizonFind, poizonSearchPage } from './search.ts';

// ---- addresses ------------------------------------------------------------------------------------------

const ADDRESS = 500;
const bidUrls = cappedMap('poizon-bid-urls.json', 500);

export const rememberBidUrl = (spu: string, url: string) => bidUrls.set(spu, url.slice(0, ADDRESS));

export const isBidPage = (url: string) => URL.parse(url)?.pathname.startsWith(BID.path) ?? false;

/** The portal may lead on to another product, whose address names that one. */
export const isOfAnother = (url: string, spu: string) => {
  const [named] = /^\d+/.exec(isBidPage(url) ? new URL(url).pathname.slice(BID.path.length) : '') ?? [];
  return named !== undefined && named !== spu;
};

export const isSpu = (spu: unknown) => /^\d{1,20}$/.test(String(spu ?? ''));

/** The address that worked last, else the one that the portal gives every product. */
export const poizonLinkOf = (spu: string): string | null => {
  const origin = URL.parse(cfg.poizonUrl)?.origin;
  if (!origin || !isSpu(spu)) return null;
  const known = bidUrls.get(spu);
  if (known && isOfAnother(known, spu)) bidUrls.delete(spu);
  else if (known && URL.parse(known)?.origin === origin) return known;
  return `${origin}${BID.path}${spu}`;
};

// ---- what the page shows --------------------------------------------------------------------------------

const INFO_MS = 3000;

type BidState = 'login' | 'selected' | 'unselected';

const stateShown = (selectAll: string, unselectAll: string): { state: BidState } | null => {
  const shown = (element: Element) => element.checkVisibility({ visibilityProperty: true });
  if ([...document.querySelectorAll('input[type=password]')].some(shown)) return { state: 'login' };
  const leaves = [...document.querySelectorAll('button, span, div, a, label')];
  const texts = leaves
    .filter(leaf => !leaf.childElementCount && shown(leaf))
    .map(({ textContent }) => textContent?.replace(/\s/g, ''));
  if (texts.includes(unselectAll)) return { state: 'selected' };
  return texts.includes(selectAll) ? { state: 'unselected' } : null;
};
const POIZON_BID_STATE = inPage(stateShown, BID.selectAll, BID.unselectAll);

/** How the page is built: enough to see what has changed there, and nothing of the seller. */
const BID_PAGE_INFO = inPage(() => {
  const texts = (elements: string) =>
    [...document.querySelectorAll<HTMLElement>(elements)]
      .filter(element => element.checkVisibility())
      .map(({ innerText }) => innerText.trim())
      .filter(text => text && text.length < 24 && !/[\d@]/.test(text))
      .slice(0, 20);
  return {
    path: location.pathname.slice(0, 160),
    rows: document.querySelectorAll('tbody > tr').length,
    heads: texts('h1, h2, th'),
    buttons: texts('button'),
  };
});

// ---- from the search ------------------------------------------------------------------------------------

const PAGE_MS = 8000;
const PAGE_POLL_MS = 250;
const QUERY = 160;

/** Presses the bid control in the product's row, which opens the bid page here or wants a window for it. */
const clickBidInRow = async (
  page: Page,
  key: string,
  spu: string,
  diag: Diag,
): Promise<{ error?: string }> => {
  // On a bid page the same words place a bid.
  if (!page.url.startsWith(cfg.poizonUrl)) return { error: 'nosearch' };
  slots.poizon.popupUrl = '';
  const before = page.url;
  const clicked = await pressInRow(page, key, spu, BID.control);
  diag.steps.push(`bid:click:${clicked}`);
  if (clicked !== 'clicked') return { error: 'noclick' };
  const end = uptime() + PAGE_MS;
  while (uptime() < end) {
    const { popupUrl } = slots.poizon;
    if (isBidPage(popupUrl) && isPoizonUrl(popupUrl)) {
      await navigate(page, popupUrl);
      break;
    }
    if (page.url !== before && isBidPage(page.url)) break;
    await sleep(PAGE_POLL_MS);
  }
  if (!isBidPage(page.url)) return { error: 'nonav' };
  diag.steps.push(`bid:via-search:${URL.parse(page.url)?.search.slice(0, QUERY)}`);
  return {};
};

const openBidViaSearch = async (
  page: Page,
  key: string,
  spu: string,
  diag: Diag,
): Promise<{ error?: string; reason?: string }> => {
  const search = await poizonSearchPage(page, diag);
  if (search.error) return search;
  const found = await poizonFind(page, key, spu, diag);
  if (found.error) return found;
  if (!isFound(found.res, spu)) return { error: 'nomatch' };
  return clickBidInRow(page, key, spu, diag);
};

/** Whether the search has the product itself, not another one of the same model number. */
export const isFound = (res: { state: string; spu?: string }, spu: string) =>
  res.state === 'ok' && (!res.spu || res.spu === spu);

// ---- all roads ------------------------------------------------------------------------------------------

const CLICKED_MS = 15_000;
const KNOWN_MS = 12_000;
const GUESSED_MS = 7000;
const STATE_POLL_MS = 150;
const SEARCHED_POLL_MS = 200;

/** Why there are no sizes: the market keeps us out, wants a login, or never showed the page. */
export type Unread = { blocked: string } | { login: true } | { sizes: null; empty?: true };
const EMPTY: Unread = { sizes: null, empty: true };

type Opened = { state: BidState } | Unread;

interface Road {
  page: Page;
  spu: string;
  diag: Diag;
  /** What the search finds the product by; without it there is no road through the search. */
  key: string;
}

/** What the product's own page shows, once it is there. */
const stateOf = async ({ page, spu, diag }: Road, ms: number, pollMs: number) => {
  const shown = await waitFor(page, POIZON_BID_STATE, ms, pollMs);
  if (!shown || !isOfAnother(page.url, spu)) return shown;
  diag.steps.push('bid:other');
  return;
};

/** The page has come by a click: from now on its address is known. */
const arrived = ({ page, spu, diag }: Road, step: string) => {
  if (isBidPage(page.url)) rememberBidUrl(spu, page.url);
  diag.steps.push(step);
};

/** From the search that the window already shows. */
const byRow = async (road: Road): Promise<Opened | null> => {
  const { page, spu, diag, key } = road;
  const { error } = await clickBidInRow(page, key, spu, diag);
  if (error) {
    diag.steps.push(`bid:row:${error}`);
    return null;
  }
  const blocked = await checkBlocked('poizon', page);
  if (blocked) return { blocked };
  const shown = await stateOf(road, CLICKED_MS, STATE_POLL_MS);
  if (shown) {
    arrived(road, 'bid:row:ok');
    return shown;
  }
  diag.steps.push('bid:row:none');
  diag.page = await evalIn(page, BID_PAGE_INFO, INFO_MS);
  return EMPTY;
};

const byAddress = async (road: Road, address: string): Promise<Opened | null> => {
  const { page, spu, diag } = road;
  const started = uptime();
  const before = page.url;
  const hasLoaded = await navigate(page, address);
  diag.steps.push(`bid:nav:${hasLoaded ? '' : 'fail:'}${uptime() - started}ms`);
  const blocked = await checkBlocked('poizon', page);
  if (blocked) return { blocked };
  // The window may still show the bid page of another product, or the old prices of this one.
  if (!hasLoaded && page.url === before) return null;
  const known = bidUrls.get(spu) !== null;
  const shown = await stateOf(road, known ? KNOWN_MS : GUESSED_MS, STATE_POLL_MS);
  if (shown) return shown;
  diag.steps.push(known ? 'bid:none:known' : 'bid:none');
  diag.page = await evalIn(page, BID_PAGE_INFO, INFO_MS);
  return null;
};

const bySearch = async (road: Road): Promise<Opened> => {
  const { page, spu, diag, key } = road;
  const { error, reason } = await openBidViaSearch(page, key, spu, diag);
  if (error === 'blocked') return { blocked: reason ?? error };
  if (error === 'not_logged_in') return { login: true };
  if (error) {
    diag.steps.push(`bid:search:${error}`);
    return EMPTY;
  }
  const shown = await stateOf(road, CLICKED_MS, SEARCHED_POLL_MS);
  if (shown) {
    arrived(road, 'bid:search:ok');
    return shown;
  }
  diag.steps.push('bid:search:none');
  diag.searched = await evalIn(page, BID_PAGE_INFO, INFO_MS);
  return EMPTY;
};

/** Brings the window to the bid page: by the row in sight if that is allowed, by its address, through the search. */
export const openBidPage = async (road: Road, rowClick: boolean): Promise<Opened> => {
  const address = poizonLinkOf(road.spu);
  if (!address) return { sizes: null };
  const opened = (rowClick && road.key && (await byRow(road))) || (await byAddress(road, address));
  return opened ?? (road.key ? bySearch(road) : EMPTY);
};
