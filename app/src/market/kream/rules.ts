/** How the texts of KREAM's pages are read: prices, counts, sizes, model numbers. */

import { MODEL_RE, normModelIn } from '../../../contract/model-number.ts';
import type { SizePrice } from '../../../contract/page/product.ts';
import { BAR, CARD, PRICE, PRODUCT } from './marks.ts';

/** A product link on a search page. */
export interface SearchCard {
  href: string;
  thumb: string;
  /** Its lines, joined by `SPLIT`. */
  text: string;
  /** Its model number, where the page tells it. */
  model?: string;
}

/** A search result that the user can choose. */
export interface MarketCandidate {
  href: string;
  /** KREAM's number of the product. */
  id: string;
  thumb: string;
  brand: string;
  name: string;
  price: number | null;
  model?: string;
}

export const SPLIT = ' | ';

// ---- numbers --------------------------------------------------------------------------------------------

/** A missing number stays missing: no digits are not zero. */
const numberOf = (digits: string | undefined) => {
  const plain = digits?.replaceAll(',', '');
  const value = plain ? Number(plain) : Number.NaN;
  return Number.isFinite(value) ? value : null;
};

/** The line is a price and nothing else. */
export const WHOLE_PRICE = new RegExp(`${PRICE.source}$`);

export const won = (text: string): number | null => numberOf(/([\d,]{3,})\s*원/.exec(text)?.[1]);

const UNITS: Record<string, number> = { 만: 10_000, 천: 1000 };

/** `1.2만` is 12000. */
export const count = (text: string | null | undefined): number | null => {
  const [, digits, unit = ''] = /(\d[\d,.]*)\s*(만|천)?/.exec(text ?? '') ?? [];
  const value = numberOf(digits);
  return value === null ? null : Math.round(value * (UNITS[unit] ?? 1));
};

// ---- sizes ----------------------------------------------------------------------------------------------

/** The best price of each size, in the order in which the sizes came. */
export const bySize = (list: SizePrice[], highest: boolean): SizePrice[] => {
  const best = new Map<string, number>();
  for (const { size, price } of list) {
    const known = best.get(size);
    if (known === undefined || (highest ? price > known : price < known)) best.set(size, price);
  }
  return Array.from(best, ([size, price]) => ({ size, price }));
};

// ---- model numbers --------------------------------------------------------------------------------------

/** Style, then material or form, then colour. */
const PRADA_CODE = /^(\d[A-Z]{2}\d{3})(?:-[A-Z0-9]{2,5}){0,2}-(F(?:\d{4}|0[0-9A-Z]{3}))$/;

export const pradaParts = (model: string): { style: string; color: string } | null => {
  const [, style, color] = PRADA_CODE.exec(normModelIn(model)) ?? [];
  return style && color ? { style, color } : null;
};

const GAP = String.raw`(?:[-._]|\s+)`;
const COMPACT_LEAST = 6;
const compact = (code: string) => code.replace(/[-._]/g, '');

/**
 * Whether the text names this model. A longer number that begins or ends like it is another product: neither
 * `DD1391-1001` nor `DD1391` is `DD1391-100`.
 */
export const codeIn = (text: string, model: string): boolean => {
  const code = normModelIn(model);
  if (!code) return false;
  const shown = text.toUpperCase();
  const prada = pradaParts(code);
  // Prada's bags are listed with and without what stands between the two.
  if (prada)
    return [prada.style, prada.color].every(part =>
      new RegExp(`(?<![A-Z0-9])${part}(?![A-Z0-9])`).test(shown),
    );

  const pattern = code.replace(/[^\w-]/g, String.raw`\$&`).replaceAll('-', GAP);
  if (new RegExp(`(?<![A-Z0-9][-._]?)${pattern}(?![-._]?[A-Z0-9])`).test(shown)) return true;
  const short = compact(code);
  return (
    short.length >= COMPACT_LEAST && shown.split(/[\s,/|()[\]]+/).some(piece => compact(piece) === short)
  );
};

/** What the page gives as its model number: on the label's own line, or on the next. */
const modelValues = (lines: string[]) =>
  lines.flatMap((line, at) => {
    const rest = PRODUCT.model.exec(line)?.[1];
    return rest === undefined ? [] : [rest || (lines[at + 1] ?? '')];
  });

/** Of several numbers the first one. */
export const firstCode = (value: string): string | null => {
  const [code = ''] = value.split(/[/,]/);
  const model = code.trim().toUpperCase().replace(/\s+/g, '-');
  return MODEL_RE.test(model) ? model : null;
};

export const modelFromLines = (lines: string[]): string | null =>
  modelValues(lines).map(firstCode).find(Boolean) ?? null;

/** Below its facts a product page names other products too. */
export const aboveFacts = (lines: string[]) =>
  lines.slice(
    0,
    lines.findIndex(line => PRODUCT.facts.test(line)),
  );

/** Whether a product page is about this model. Its own number decides, and only without one its name. */
export const pageShows = (lines: string[], model: string): boolean => {
  const own = modelValues(lines).filter(firstCode);
  return codeIn((own.length ? own : aboveFacts(lines)).join(' '), model);
};

// ---- cards and bars -------------------------------------------------------------------------------------

const NAME = 120;
const BRAND = 60;
const LATIN_BRAND = /^[A-Za-z0-9&'.\- ]{1,30}$/;

export const productNumber = (url: string) => /\/products\/(\d+)/.exec(url)?.[1] ?? '';

export const parseCandidate = ({ href, thumb, text }: SearchCard): MarketCandidate => {
  const parts = text.split(SPLIT);
  const price = parts.find(part => PRICE.test(part));
  const kept = parts.filter(part => ![PRICE, CARD.badge, CARD.discount].some(mark => mark.test(part)));
  // A Korean label can stand before the brand.
  if (kept.length >= 3 && /[가-힣]/.test(kept[0]!) && LATIN_BRAND.test(kept[1]!)) kept.shift();
  const [brand = '', name = brand] = kept;
  return {
    href,
    id: productNumber(href),
    thumb,
    brand: brand.slice(0, BRAND),
    name: name.slice(0, NAME),
    price: price ? won(price) : null,
  };
};

const PRICE_WITHIN = 3;

/** The price of a button: beside its label, or on one of the lines below. */
const priceUnder = (lines: string[], at: number) => {
  const own = won(lines[at]!);
  if (own !== null) return own;
  const below = lines.slice(at + 1, at + 1 + PRICE_WITHIN);
  const next = below.findIndex(line => BAR.label.test(line));
  const price = below.slice(0, next < 0 ? undefined : next).find(line => WHOLE_PRICE.test(line));
  return price ? won(price) : null;
};

/** What one gets by selling at once, and pays by buying at once. */
export const parseBar = (bars: string[][]): { sell: number | null; buy: number | null } => {
  const found: ReturnType<typeof parseBar> = { sell: null, buy: null };
  for (const lines of bars)
    for (const [at, line] of lines.entries()) {
      const label = BAR.label.exec(line)?.[1];
      if (label) found[label === BAR.buy ? 'buy' : 'sell'] ??= priceUnder(lines, at);
    }
  return found;
};
