/** At what price each size of a product is shown to buyers in China. */

import type { Page } from '../../../../shell/types.ts';
import type { PricedSize } from '../../../contract/page/product.ts';
import { sleep, uptime } from '../../core/clock.ts';
import { evalIn } from '../../core/page-script.ts';
import { poizonKey } from '../choices.ts';
import { type Blocked, enqueue } from '../queue.ts';
import { type Diag, setDiag } from '../records.ts';
import { apiCn, apiOk, apiSizesOf, SERVER_SRC, type SizesAnswer } from '../server-sizes.ts';
import { cheapest } from '../size-entries.ts';
import { ensureWindow } from '../slots.ts';
import { hearing, isRefusal } from './answers.ts';
import { isFound, isOfAnother, isSpu, openBidPage, type Unread } from './bid-page.ts';
import { type BidRow, readBidRows, SIZE_TABS } from './bid-rows.ts';
import { POIZON_BULK_JS, POIZON_SIZE_TAB_JS, poizonClickJs } from './controls.ts';
import { BID } from './marks.ts';
import { poizonFind, poizonSearchPage } from './search.ts';
import { bySize, readSkuRows, type SizeSales } from './skus.ts';

export { poizonLinkOf } from './bid-page.ts';

const CLICK_MS = 3000;

// ---- waiting for the prices -----------------------------------------------------------------------------

const POLL_MS = 150;
const TAB_MS = 400;
/** Readings that say the same after one another: when all prices are there, and when some are missing. */
const REPEATS = 1;
const REPEATS_INCOMPLETE = 4;

interface Patience {
  ms: number;
  /** While there is no price at all. */
  unpricedMs: number;
}
const FIRST: Patience = { ms: 9000, unpricedMs: 3500 };
const SECOND: Patience = { ms: 6000, unpricedMs: 2500 };

const pricedIn = (rows: BidRow[]) => rows.filter(({ price }) => price !== null).length;
const isOpen = ({ price, none }: BidRow) => price === null && !none;

/** The prices of a bid page while they come in. */
class Reading {
  /** The size system that was chosen for the page, once one has been looked for. */
  tab: string | null = null;
  readonly #page: Page;
  readonly #diag: Diag;

  constructor(page: Page, diag: Diag) {
    this.#page = page;
    this.#diag = diag;
  }

  async poll({ ms, unpricedMs }: Patience): Promise<BidRow[]> {
    const started = uptime();
    let kept: BidRow[] = [];
    let repeats = 0;
    while (uptime() - started < ms) {
      const rows = await readBidRows(this.#page);
      if (rows.length && (await this.#hasChosenTab(rows))) continue;
      if (rows.length) {
        const priced = pricedIn(rows);
        repeats = priced === pricedIn(kept) && rows.length === kept.length ? repeats + 1 : 0;
        kept = rows;
        if (repeats >= (priced === rows.length ? REPEATS : REPEATS_INCOMPLETE) && priced) break;
        if (!priced && uptime() - started > unpricedMs) break;
      }
      await sleep(POLL_MS);
    }
    return kept;
  }

  /** Korean sizes are wanted: the first rows without any show whether the page must be asked for them. */
  async #hasChosenTab(rows: BidRow[]) {
    if (this.tab !== null || rows.some(({ kr }) => kr)) return false;
    const answer = (await evalIn(this.#page, POIZON_SIZE_TAB_JS, CLICK_MS)) ?? '';
    this.#diag.steps.push(`bid:tab:${answer}`);
    this.tab = SIZE_TABS.includes(answer) ? answer : '';
    if (this.tab) await sleep(TAB_MS);
    return Boolean(this.tab);
  }
}

/** What the first reading left open, from the second one. */
const completed = (first: BidRow[], second: BidRow[]) => {
  const priced = new Map(second.filter(({ price }) => price !== null).map(row => [row.sku, row]));
  return first.map(row => (isOpen(row) && priced.get(row.sku)) || row);
};

/** `9.5` under the tab `US` is `US 9.5`. */
const named = ({ size, sys }: BidRow, tab: string | null) =>
  !sys && tab && tab !== 'KR' && /^\d/.test(size) ? `${tab} ${size}` : size;

// ---- the bid page ---------------------------------------------------------------------------------------

export type BidSizes = { sizes: PricedSize[] | null; empty?: undefined } | Unread;

/**
 * Brings the window to the product's bid page and reads it. `key` is what the search finds the product by, or empty;
 * `rowClick` says that the window shows that search already.
 */
export const readBidSizes = (page: Page, spu: string, diag: Diag, key: string, rowClick = false) =>
  hearing(page, BID.call, heard => readBids(page, spu, diag, key, rowClick, () => heard.some(isRefusal)));

const readBids = async (
  page: Page,
  spu: string,
  diag: Diag,
  key: string,
  rowClick: boolean,
  wasBusy: () => boolean,
): Promise<BidSizes> => {
  const started = uptime();
  const { steps } = diag;
  const opened = await openBidPage({ page, spu, diag, key }, rowClick);
  if (!('state' in opened)) return opened;
  steps.push(`bid:open:${uptime() - started}ms`);
  if (opened.state === 'login') return { login: true };
  if (opened.state === 'unselected')
    steps.push(`bid:select:${await evalIn(page, poizonClickJs(BID.selectAll), CLICK_MS)}`);

  const reading = new Reading(page, diag);
  let rows = await reading.poll(FIRST);
  diag.sample = rows[0]?.sample;
  steps.push(`bid:p1:${pricedIn(rows)}/${rows.length}`);
  if (rows.some(isOpen)) {
    steps.push(`bid:bulk:${await evalIn(page, POIZON_BULK_JS, CLICK_MS)}`);
    rows = completed(rows, await reading.poll(SECOND));
  }
  const typed = rows.filter(({ from }) => from === 'input').length;
  const none = rows.filter(row => row.none).length;
  steps.push(`bid:sizes:${pricedIn(rows)}/${rows.length}:${typed}:${none}:${uptime() - started}ms`);
  if (!rows.length || isOfAnother(page.url, spu)) return { sizes: null };
  // Too busy to tell any price, the portal shows the sizes as if they had none.
  if (!pricedIn(rows) && wasBusy()) return { sizes: null };
  return { sizes: cheapest(rows.map(row => ({ size: named(row, reading.tab), price: row.price }))) };
};

// ---- the sizes of one product, from wherever they are known ---------------------------------------------

export type PoizonSizes =
  | {
      ok: true;
      sizes: PricedSize[];
      src?: typeof SERVER_SRC;
      size_sales?: SizeSales;
    }
  | Blocked
  | { error: 'not_logged_in' | 'noread' | 'nosizes' | 'fail' };

interface Wanted {
  page: Page;
  spu: string;
  diag: Diag;
  key: string;
  served: Promise<SizesAnswer>;
}

const fromServer = async ({ spu, served, diag }: Wanted): Promise<PricedSize[] | null> => {
  const answer = await served;
  const usable = apiOk(answer, spu);
  diag.steps.push(`api:${usable ? 'ok' : 'none'}`);
  return usable ? apiCn(answer) : null;
};

/** What the list of sizes in the search says; nothing when it can't be read. */
const fromSearch = async ({ page, spu, diag, key }: Wanted): Promise<PoizonSizes | null> => {
  const found = await poizonFind(page, key, spu, diag);
  if (found.error && found.error !== 'fail') return found;
  if (found.error || !isFound(found.res, spu)) return null;
  const rows = await readSkuRows(page, key, spu, diag);
  return rows?.length ? { ok: true, ...bySize(rows) } : null;
};

const fromBidPage = async ({ page, spu, diag, key }: Wanted): Promise<PoizonSizes> => {
  const read = await readBidSizes(page, spu, diag, key);
  setDiag('poizon-bid', diag);
  if ('blocked' in read) return { error: 'blocked', reason: read.blocked };
  if ('login' in read) return { error: 'not_logged_in' };
  if (read.empty) return { error: 'nosizes' };
  return read.sizes?.length ? { ok: true, sizes: read.sizes } : { error: 'fail' };
};

const readSizes = async (wanted: Wanted): Promise<PoizonSizes> => {
  const { page, diag, key } = wanted;
  const search = key ? await poizonSearchPage(page, diag) : null;
  if (search?.error === 'blocked') return search;
  const loggedOut = search?.error === 'not_logged_in' ? search : null;
  const searched = loggedOut ?? (search && !search.error ? await fromSearch(wanted) : null);

  const sizes = await fromServer(wanted);
  if (!sizes && !searched) return fromBidPage(wanted);
  setDiag('poizon-sizes', diag);
  if (!sizes) return searched!;
  const sales = searched && 'ok' in searched && { size_sales: searched.size_sales };
  return { ok: true, src: SERVER_SRC, sizes, ...sales };
};

/** The sizes of the product with this SPU. The model opens two shorter roads than the bid page: server and search. */
export const poizonSizes = async (spu: string, urgent = true, model = ''): Promise<PoizonSizes> => {
  if (!isSpu(spu)) return { error: 'noread' };
  const served = apiSizesOf(model);
  const read = () => {
    const diag: Diag = { steps: [] };
    return readSizes({ page: ensureWindow('poizon'), spu, diag, key: model && poizonKey(model), served });
  };
  return enqueue('poizon', read, { urgent, label: 'poizon-sizes' });
};
