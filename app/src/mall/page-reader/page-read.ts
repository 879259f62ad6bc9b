/** Reads a product page of any mall by the mall's recipe: from its source, or from the page that is open. */
import type { OptionRow, StockRow } from '../../../contract/page/product.ts';
import { inPage, withKit } from '../../core/page-script.ts';
import * as pageKit from '../page-kit.ts';
import { addLabelled, benefitsIn, codeIn, labelLines, moneyIn, oneLine } from '../page-kit.ts';
import { optionRows } from '../product-reader/stock-rows.ts';
import type { DetailMedia, Failure, RawStockRow, ShownAmount } from '../records.ts';
import { hmallPromotions } from '../sites/hmall-promotions.ts';
import { type DealItem, ssgDealItems } from '../sites/ssg-deal.ts';
import { DOCUMENT_KIT, linesIn, metaIn, optionsIn, sellersIn, textAt, thumbIn } from './document.ts';
import { firstIn, mediaIn, rowsIn, SOURCE_KIT } from './source.ts';
import type { ReaderSpec } from './spec.ts';

export interface PageRead {
  ok: true;
  ms: number;
  /** Where the mall has led us. */
  url: string;
  name: string;
  brand_name: string;
  /**
   * Null when no price was found or the one found is below 1000.
   */
  sale: number | null;
  shown: ShownAmount[];
  /** Lines that state the model number. */
  texts: string[];
  /**
   * Each row is size, count, price and option, as rowsIn builds them. A count of -1 means there,
   * but how many isn't known; a price of NaN means none was given.
   */
  rows: RawStockRow[];
  /** Made from the rows once they have left the page. */
  sizes?: StockRow[];
  optRows?: OptionRow[];
  seller: string[];
  pays: string[];
  options: string[];
  thumb: string;
  login_needed: boolean;
  /**
   * Empty unless the recipe has a rule for ways to pay.
   */
  text: string;
  deal: DealItem[];
  marks: string[];
  buyLimit?: string;
  media: DetailMedia;
}

/** The open page was navigated to by its reader, in so many ms. */
export interface OpenDocument {
  ms: number;
}

interface Source {
  html: string;
  url: string;
  ms: number;
}

/**
 * With `dom` the document that is open is read as it stands now, with what scripts have changed in
 * it, and `url` is not asked for. Otherwise the source is fetched as the server sends it, and no
 * script has touched it.
 */
const sourceOf = async (url: string, dom: OpenDocument | null): Promise<Source | Failure> => {
  const most = 3_000_000;
  if (dom) {
    return { html: document.documentElement.outerHTML.slice(0, most), url: location.href, ms: dom.ms || 0 };
  }
  const asked = performance.now();
  const answer = await fetch(url, { credentials: 'include' }).catch(() => null);
  if (!answer) return { error: 'fetch_failed' };
  // Taken before the body is read, so it measures the wait for the answer and not the download.
  const ms = Math.round(performance.now() - asked);
  const { status } = answer;
  if (status === 403 || status === 429) return { error: 'blocked', status, ms };
  // Any other status that isn't ok, and a body that breaks off, both end as null and so as
  // fetch_failed.
  const html = answer.ok ? await answer.text().catch(() => null) : null;
  return html === null ? { error: 'fetch_failed', ms } : { html: html.slice(0, most), url: answer.url, ms };
};

const modelTexts = (spec: ReaderSpec, lines: string[], html: string, url: string, og: string) => {
  const { labels, only, words } = spec;
  // A strict form, 4 to 31 characters without spaces, because this number is stated as it is. The
  // looser one below is merely material for codeIn.
  const sku = spec.sku ? firstIn(html, '"sku"\\s*:\\s*"([A-Za-z0-9][A-Za-z0-9._-]{3,30})"') : '';
  const code = codeIn(spec.code, { sku: firstIn(html, '"sku"\\s*:\\s*"([^"]{1,60})"'), url, og });
  const codes = [code, sku].filter(Boolean).map(found => words.code + found);
  const stated = [...new Set([...codes, ...labelLines(lines, labels)])];
  // `only` keeps the search through the whole text from adding to what is already stated; where
  // nothing is stated, that search still runs.
  if (stated.length && only) return stated.slice(0, 6);
  return addLabelled(stated, lines.join('\n'), new RegExp(words.label, 'gi'), words.separator).slice(0, 6);
};

const salePrice = (spec: ReaderSpec, doc: Document, lines: string[], raw: number): number | null => {
  const captioned = () => {
    if (!spec.priceLabel) return 0;
    // The label is literal text, so its special characters are escaped. It must open the line and
    // be followed by four or more digits or commas: with "Price", the line "Price 39,000" fits and
    // "Price 900" doesn't.
    const label = new RegExp(`^${spec.priceLabel.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')}\\s*[\\d,]{4,}`);
    return moneyIn(lines.find(line => label.test(line)) ?? '');
  };
  // An amount of 0 means not found and passes on to the next way: the selector, then the source,
  // then the captioned line.
  const sale = moneyIn(textAt(doc, spec.price)) || raw || captioned();
  return sale >= 1000 ? sale : null;
};

/** Runs in the page. */
export const pageReadFast = async (
  url: string,
  spec: ReaderSpec,
  dom: OpenDocument | null,
): Promise<PageRead | Failure> => {
  const source = await sourceOf(url, dom);
  if ('error' in source) return source;
  const { html, ms } = source;
  const { words, raw } = spec;

  // Rows and raw amounts are matched in the source string, so what linesIn later takes out of the
  // document doesn't affect them.
  const rows = rowsIn(html, spec.stock);
  const rawSale = moneyIn(firstIn(html, raw?.sale));
  const pays = spec.prmo && rawSale ? await hmallPromotions(url, rawSale) : [];

  // A separate document whose scripts don't run. Its relative links are resolved against
  // source.url, which is where a redirect ended.
  const doc = new DOMParser().parseFromString(html, 'text/html');
  const seller = sellersIn(doc, spec.seller, firstIn(html, raw?.seller));
  const options = optionsIn(doc);
  const deal = spec.deal ? ssgDealItems(doc, source.url) : [];
  const media = mediaIn(doc, source.url);
  const thumb = thumbIn(doc, spec.thumb, source.url);
  // Must come after thumbIn, since it strips the scripts that thumbIn may need. From here on the
  // document is asked just for its title, metas and single texts.
  const lines = linesIn(doc);
  const og = metaIn(doc, 'og:title');

  const rawShown = (raw?.shown ?? []).map(({ label, re }) => ({
    label,
    amount: moneyIn(firstIn(html, re)),
    text: label,
  }));
  const shown = benefitsIn(
    lines,
    spec.items,
    sel => textAt(doc, sel),
    rawShown.filter(({ amount }) => amount > 0),
  );

  const head = `${doc.title} ${lines.slice(0, 30).join(' ')}`.slice(0, 3000);
  // The words for a blocked or ended page can also occur on a sound product page, so they count
  // only where benefits, stock rows and og:title are all missing.
  if (!shown.length && !rows.length && !og) {
    if (new RegExp(words.block, 'i').test(head)) return { error: 'blocked', ms };
    if (new RegExp(words.ended).test(head)) return { error: 'ended', ms };
  }

  const name = textAt(doc, spec.title) || og;
  const brand =
    spec.fixedBrand ||
    textAt(doc, spec.brand) ||
    metaIn(doc, 'product:brand') ||
    firstIn(html, '"brand"\\s*:\\s*\\{[^}]*?"name"\\s*:\\s*"([^"]{1,60})"');
  const limit = firstIn(html, 'purchase-limit-info["\'][^>]*>\\s*<p[^>]*>([^<]{4,100})</p>');
  const marks = lines.filter(line => line.length <= 200 && new RegExp(words.mark).test(line));
  // Just the path is tested, so a login address carried in the query doesn't count. The text is
  // searched near its top, within 1500 lines and 20,000 characters.
  const asksForLogin =
    /\/(login|member\/login|signin)/i.test(new URL(source.url).pathname) ||
    new RegExp(words.loginHint).test(lines.slice(0, 1500).join(' ').slice(0, 20_000));

  return {
    ok: true,
    ms,
    url: source.url,
    name: (spec.titleCut ? name.replace(new RegExp(spec.titleCut), '') : name).slice(0, 300),
    brand_name: brand.slice(0, 60),
    sale: salePrice(spec, doc, lines, rawSale),
    shown,
    texts: modelTexts(spec, lines, html, url, metaIn(doc, 'og:image')),
    rows,
    ...(spec.stock?.opt && { optRows: optionRows(rows) }),
    seller,
    pays,
    options,
    thumb,
    login_needed: asksForLogin,
    text: spec.pay ? lines.join('\n').slice(0, 200_000) : '',
    deal,
    marks: [...new Set(marks.map(line => line.slice(0, 80)))].slice(0, 4),
    ...(limit && { buyLimit: oneLine(limit).slice(0, 80) }),
    media,
  };
};

/**
 * What pageReadFast and its helpers call by name must be in here; a new helper that is only
 * imported would be undefined once the reader runs in a page.
 */
const KIT = {
  ...pageKit,
  ...SOURCE_KIT,
  ...DOCUMENT_KIT,
  sourceOf,
  modelTexts,
  salePrice,
  optionRows,
  hmallPromotions,
  ssgDealItems,
};

/** The reader as it travels into a page. */
export const readingOf = (url: string, spec: ReaderSpec, dom: OpenDocument | null = null) =>
  withKit(KIT, inPage(pageReadFast, url, spec, dom));
