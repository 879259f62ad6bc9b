/** What a lookup tells of the product that it has found: prices by size and delivery, prices at once, trades. */

import type { Page } from '../../../../shell/types.ts';
import type { KreamData, SizePrice } from '../../../contract/page/product.ts';
import { bySizeAsc } from '../../../contract/size-order.ts';
import { evalIn } from '../../core/page-script.ts';
import { observeVisible } from '../../links/index.ts';
import type { Blocked } from '../queue.ts';
import type { Run } from './find-product.ts';
import { CARD, PRODUCT } from './marks.ts';
import { KREAM_NUXT } from './page-data.ts';
import type { ProductText } from './product-page.ts';
import { aboveFacts, bySize, count, parseBar, type SearchCard, SPLIT, WHOLE_PRICE, won } from './rules.ts';
import { type KreamStore, readPinia } from './store.ts';
import { keepTrades, keptTrades, kreamTradesJs } from './trades.ts';

/** Known before the buy page is read. */
export type EarlyData = Pick<
  KreamData,
  'first_thumb_price' | 'total_sales' | 'instant_sell_price' | 'instant_sell_size' | 'instant_sell_sizes'
>;

/**
 * Turns an empty list into null, so a field filled through it holds either null or at least one
 * entry.
 */
const filled = <T>(list: T[]) => (list.length ? list : null);

/** Of equal ones the first. */
const best = (prices: SizePrice[], highest: boolean): SizePrice | undefined =>
  prices.reduce<SizePrice | undefined>(
    (top, next) => (top && (highest ? next.price <= top.price : next.price >= top.price) ? top : next),
    undefined,
  );

/**
 * Expects one bid per size, already sorted: of equal top bids the earliest in the list names the
 * size. No bids give three nulls.
 */
const selling = (bids: SizePrice[]) => {
  const top = best(bids, true);
  return {
    instant_sell_price: top?.price ?? null,
    instant_sell_size: top?.size ?? null,
    instant_sell_sizes: filled(bids),
  };
};

const cardPrice = (text: string) => {
  const price = text.split(SPLIT).find(part => WHOLE_PRICE.test(part));
  return price ? won(price) : null;
};
/**
 * Without a match `count` gets undefined and returns null, which lets the callers fall back with
 * `??`. A shown count of 0 is kept.
 */
const cardTrades = (text: string) => count(CARD.trades.exec(text)?.[1]);

/** Whatever the page shows of the login is welcome, but the lookup doesn't depend on it. */
const noteLogin = (page: Page) => observeVisible(page).catch(() => false);

// ---- trades ---------------------------------------------------------------------------------------------

/** From the last minutes, or from the open page. */
const tradesAtHand = async ({ page, shown }: Run, href: string) => {
  const known = keptTrades(href);
  // The script reads whatever page is open, so it may run only while that page is this product's.
  if (known || shown !== href) return known ?? undefined;
  const read = await evalIn(page, kreamTradesJs(true), 3000);
  return read && keepTrades(href, read.rows);
};

// ---- the two roads --------------------------------------------------------------------------------------

export const fromBuyPage = async (
  run: Run,
  { href, text }: SearchCard,
  { asks, bids, deliv, total_sales }: KreamStore,
): Promise<KreamData> => {
  // Kept trades only; nothing is read from the page here. An empty list is truthy and would still
  // set `trades`.
  const rows = run.trades && keptTrades(href);
  if (run.shown === href) await noteLogin(run.page);
  const lowest = best(asks, false)?.price ?? null;
  return {
    first_thumb_price: lowest,
    lowest_sizes: filled(asks),
    delivery_sizes: filled(deliv),
    ...selling(bids),
    instant_buy_price: lowest,
    total_sales: cardTrades(text) ?? total_sales,
    ...(rows && { trades: rows }),
  };
};

const releasePrice = (lines: string[]) => {
  const at = lines.findIndex(line => PRODUCT.releasePrice.test(line));
  if (at < 0) return null;
  // Reads the label's line and the three below it, so a label at index 7 covers 7 to 10; the first
  // line that yields an amount wins.
  const amounts = lines.slice(at, at + 4).map(line => won(line.replace(PRODUCT.change, '')));
  return amounts.find(amount => amount !== null) ?? null;
};

/** The card of a product that nobody sells may show its release price. */
const cardAsk = (text: string, lines: string[]) => {
  const price = cardPrice(text);
  // With a card at 129,000 and a release price of 129,000 the result is null. Where the page names
  // no release price, the card's price stands.
  return price === releasePrice(lines) ? null : price;
};

const pageTrades = (lines: string[]) => count(aboveFacts(lines).find(line => PRODUCT.trades.test(line)));

/**
 * Works in two stages: the open page yields early values for `onEarly`, then the store's values
 * take precedence over most of them. A block in the second stage returns an error although early
 * values have already gone out.
 */
export const fromProductPage = async (
  run: Run,
  { href, text }: SearchCard,
  { lines, bars }: ProductText,
  onEarly: (early: EarlyData, url: string) => void,
): Promise<KreamData | Blocked> => {
  const { page, diag } = run;
  await noteLogin(page);
  const data = await evalIn(page, KREAM_NUXT, 8000);
  const isRead = data?.state === 'ok';
  const known = isRead ? data : { bids: [], asks: [] };
  // Bids of 100,000 and 120,000 for one size leave 120,000; for asks the lower one stays. `bySize`
  // builds a new array, so sorting in place leaves `known` as it was.
  const bids = bySize(known.bids, true).sort(bySizeAsc);
  const asks = bySize(known.asks, false).sort(bySizeAsc);
  diag.steps.push(`nuxt:${data?.state ?? 'none'}:${bids.length}/${asks.length}`);

  const bar = parseBar(bars);
  // The card counts only when the page's data couldn't be read. Data that was read and holds no
  // asks gives null here, unless the bar has a price.
  const first = best(asks, false)?.price ?? bar.buy ?? (isRead ? null : cardAsk(text, lines));
  const total = cardTrades(text) ?? pageTrades(lines);
  onEarly({ first_thumb_price: first, total_sales: total, ...selling(bids) }, href);

  // Has to come before `readPinia`, which may leave the product page for the buy page.
  const rows = run.trades ? await tradesAtHand(run, href) : undefined;
  const store = await readPinia(page, href, diag);
  if ('blocked' in store) return { error: 'blocked', reason: store.blocked };
  // One list replaces the other whole, without merging: three asks in the store win over five from
  // the page's data.
  const lowest = store.asks.length ? store.asks : asks;
  const sell = selling(store.bids.length ? store.bids : bids);
  // Sizes in the store without any ask mean that nothing is on offer, so `first` is dropped.
  // `sell` is spread before `instant_sell_price`, as the later key wins; a price taken from the
  // bar then comes without a size.
  return {
    first_thumb_price: best(lowest, false)?.price ?? (store.sizes.length ? null : first),
    lowest_sizes: filled(lowest),
    delivery_sizes: filled(store.deliv),
    ...sell,
    instant_sell_price: sell.instant_sell_price ?? bar.sell,
    instant_buy_price: bar.buy ?? best(store.asks, false)?.price ?? null,
    total_sales: total ?? store.total_sales,
    ...(rows && { trades: rows }),
    ...(store.login && { login_needed: true }),
  };
};
