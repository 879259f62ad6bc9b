/** The list of trades in a product's drawer. */

import type { Page } from '../../../../shell/types.ts';
import type { PoizonTrade } from '../../../contract/page/product.ts';
import { evalIn, inPage, type Script } from '../../core/page-script.ts';
import { DRAWER, TRADE } from './marks.ts';

const READ_MS = 3000;

/** The texts of each trade, the latest first; nothing while there are none. */
const tradesShown = (rows: string, marks: string[]) => {
  // Keeps visible rows only and splits each row's text at tabs and line breaks into trimmed,
  // non-empty pieces. A row counts as a trade when every mark matches at least one piece, so
  // headings or half-drawn rows without a price or a time drop out.
  const trades = [...document.querySelectorAll<HTMLElement>(rows)]
    .filter(row => row.checkVisibility())
    .map(({ innerText }) =>
      innerText
        .split(/[\t\n]/)
        .map(text => text.trim())
        .filter(text => text),
    )
    .filter(texts => marks.every(mark => texts.some(text => new RegExp(mark).test(text))));
  // Null rather than an empty list; readTrades turns it back into one.
  return trades.length ? trades : null;
};

/**
 * `:is` ties every selector of a comma list to the panel; plain joining would tie only the first.
 */
const inDrawer = (elements: string) => `${DRAWER.panel} :is(${elements})`;
export const POIZON_TRADES = inPage(tradesShown, inDrawer(DRAWER.row), [TRADE.price, TRADE.time]);

/** What the list holds, shortened; empty while it waits for its rows, and when that is still the same as `before`. */
const signature = (rows: string, nothing: string, before: string) => {
  // Unlike tradesShown this doesn't check visibility, so rows that a closed drawer still holds
  // count too.
  const text = [...document.querySelectorAll(`${rows}, ${nothing}`)].map(row => row.textContent).join('\n');
  // The length in front lets a change past the first 300 characters show when it alters the
  // length. Empty text stays empty instead of becoming `0:`.
  const short = text && `${text.length}:${text.slice(0, 300)}`;
  return short === before ? '' : short;
};
export const tradesChangedFrom = (before: string): Script<string> =>
  inPage(signature, inDrawer(DRAWER.row), inDrawer(DRAWER.nothing), before);
/**
 * Compared with an empty string, any text counts as changed, so this gives the present signature,
 * fit to be handed to tradesChangedFrom later.
 */
export const POIZON_TR_SIG = tradesChangedFrom('');

// ---- regions --------------------------------------------------------------------------------------------

const ROUTES = [
  ['CN', /중국|china|大陆|中国/i],
  ['KR', /한국|korea|韩国/i],
  ['HK', /홍콩|hong\s*kong|香港/i],
  ['JP', /일본|japan|日本/i],
  ['TW', /대만|taiwan|台湾/i],
  ['US', /미국|usa|united\s*states|美国/i],
  ['EU', /유럽|europe|欧洲/i],
] as const;
export type Route = (typeof ROUTES)[number][0];

/**
 * The order of ROUTES decides when a text names several regions: with both 중국 and 한국 it is CN.
 */
const codeOf = (text: string) => ROUTES.find(([, region]) => region.test(text))?.[0] ?? '';

const SELLER = '총판|일반|판매|seller|官方';
/**
 * At most eight characters, none a comma, may part region and seller word. From "중국, 한국 판매" only
 * "한국 판매" matches, so routeOf answers KR, where codeOf on the whole text would say CN.
 */
const SELLER_FROM = new RegExp(
  `(?:중국|한국|홍콩|일본|대만|미국|유럽|china|korea|hong kong|japan|taiwan|usa|europe)[^,]{0,8}(?:${SELLER})`,
  'i',
);

/** From where the seller sells, if the text tells. */
export const routeOf = (text: string): Route | '' => codeOf(SELLER_FROM.exec(text)?.[0] ?? '');

// ---- rows -----------------------------------------------------------------------------------------------

const PRICE = new RegExp(TRADE.price);
const TIME = new RegExp(TRADE.time);
/**
 * A digit, a comma or a seller word means more than a region: "한국" can be the market, "한국 판매" goes
 * to the detail.
 */
const MORE = new RegExp(`[\\d,]|${SELLER}`, 'i');

/** Names a region and says nothing else. */
const isRegion = (text: string) => !MORE.test(text) && codeOf(text) !== '';

export const tradeOf = (texts: string[]): PoizonTrade => {
  const [price = ''] = texts.filter(text => PRICE.test(text));
  const [time = ''] = texts.filter(text => TIME.test(text));
  // Compared by value, so repeats of the price or time drop out as well.
  const others = texts.filter(text => text !== price && text !== time);
  const market = others.find(isRegion) ?? '';
  return {
    price: Number(PRICE.exec(price)?.[1]?.replaceAll(',', '')),
    time,
    market,
    detail: others.filter(text => text !== market).join(', '),
  };
};

/**
 * A trade without a readable price has NaN there, which fails the comparison and is dropped like
 * zero.
 */
export const readTrades = async (page: Page): Promise<PoizonTrade[]> =>
  ((await evalIn(page, POIZON_TRADES, READ_MS)) ?? []).map(tradeOf).filter(({ price }) => price > 0);
