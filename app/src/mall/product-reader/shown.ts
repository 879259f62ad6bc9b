/** Runs in a product page: what it shows of prices and benefits, and who sells what there. */
import { amongScripts, inPage, withKit } from '../../core/page-script.ts';
import * as pageKit from '../page-kit.ts';
import { benefitsIn, moneyIn, oneLine } from '../page-kit.ts';
import type { RecipeBenefit, SiteRecipe } from '../recipe.ts';
import type { DetailMedia, ShownAmount } from '../records.ts';

export interface ShownPage {
  shown: ShownAmount[];
  /** The lines of the page's own list of ways to pay; none where the recipe names no such list. */
  pays: string[] | null;
  text: string;
}

/** The benefits to look for. */
export const shownItems = ({ benefit }: SiteRecipe): RecipeBenefit[] =>
  (Array.isArray(benefit) ? benefit.slice(0, 8) : [])
    .filter(({ label, sel }) => typeof label === 'string' && label.length <= 20 && (sel?.length ?? 0) <= 100)
    .map(({ label, sel, min }) => {
      if (sel) return { label, sel };
      return min === true ? { label, min } : { label };
    });

const all = (sel: string): HTMLElement[] => {
  try {
    return [...document.querySelectorAll<HTMLElement>(sel)];
  } catch {
    return [];
  }
};

const pageReadShown = (items: RecipeBenefit[], paySel: string | null): ShownPage => {
  const lines = (document.body?.innerText ?? '').split('\n').map(oneLine).filter(Boolean).slice(0, 1500);
  const pays = paySel ? all(paySel).map(({ innerText }) => oneLine(innerText)) : null;
  return {
    shown: benefitsIn(lines, items, sel => oneLine(all(sel)[0]?.innerText)),
    pays: pays?.filter(text => text && text.length <= 160).slice(0, 20) ?? null,
    text: lines.join('\n').slice(0, 200_000),
  };
};

/** The first place that holds a price: selectors with `||` between, each perhaps with `@` and an attribute. */
const pageSalePrice = (selectors: string): number | null => {
  for (const place of selectors.split('||')) {
    const at = place.lastIndexOf('@');
    const [sel, attribute] = at > 0 ? [place.slice(0, at), place.slice(at + 1)] : [place, ''];
    const element = all(sel)[0];
    if (!element) continue;
    const text = attribute
      ? element.getAttribute(attribute)
      : element.tagName === 'META'
        ? element.getAttribute('content')
        : element.textContent;
    const price = moneyIn(text ?? '');
    if (price >= 1000 && price <= 100_000_000) return price;
  }
  return null;
};

export interface PageMeta {
  name: string;
  brand: string;
  thumb: string;
  sku: string;
  og: string;
}
export type MetaSelectors = { title?: string; brand?: string; thumb?: string };

const pageMeta = ({ title, brand, thumb }: MetaSelectors): PageMeta => {
  const textOf = (sel?: string) => {
    const element = sel ? all(sel)[0] : undefined;
    return oneLine(element?.tagName === 'META' ? element.getAttribute('content') : element?.textContent);
  };
  const meta = (name: string) => textOf(`meta[property="${name}"],meta[name="${name}"]`);
  const described = all('script[type="application/ld+json"]')
    .map(({ textContent }) => textContent)
    .join(' ')
    .slice(0, 200_000);
  const described1 = (re: RegExp) => re.exec(described)?.[1]?.trim() ?? '';
  const image = thumb ? (all(thumb)[0] as HTMLImageElement | undefined) : undefined;
  const picture = image?.currentSrc || image?.src || image?.getAttribute('src') || '';
  const og = meta('og:image');
  return {
    name: textOf(title) || meta('og:title') || document.title,
    brand:
      textOf(brand) ||
      meta('product:brand') ||
      described1(/"brand"\s*:\s*\{[^}]*?"name"\s*:\s*"([^"]{1,60})"/) ||
      described1(/"brand"\s*:\s*"([^"]{1,60})"/),
    thumb: picture.startsWith('https:') ? picture : og,
    sku: described1(/"sku"\s*:\s*"([^"]{1,60})"/),
    og,
  };
};

const pageSellerText = (selectors: string[]): string[] => {
  const named = selectors.flatMap(sel => all(sel).slice(0, 2));
  const texts = named.map(({ textContent }) => oneLine(textContent).slice(0, 80));
  return [...new Set(texts)].filter(Boolean).slice(0, 6);
};

/** The texts of the size options. */
const pageOptionTexts = (sel: string, attribute: string | null): string[] =>
  all(sel)
    .map(element => {
      const named = attribute ? element.getAttribute(attribute) : null;
      if (named !== null) return oneLine(named);
      const { children } = element;
      const parts = children.length > 1 ? [...children].map(({ textContent }) => textContent).join(' ') : '';
      return oneLine(parts || element.textContent);
    })
    .map(text => text.slice(0, 120))
    .filter(Boolean);

/** Pictures and frames that show the product in detail: tall pictures first, then those further down. */
const pageDetailImages = (): DetailMedia => {
  const documents = [document];
  // Frames within frames come up as the list grows; another site's tells nothing.
  for (const one of documents) {
    for (const { contentDocument } of one.querySelectorAll('iframe')) {
      if (contentDocument) documents.push(contentDocument);
    }
  }
  const ornament =
    /logo|icon|btn|button|badge|sprite|blank|banner_|_banner|coupon|delivery_info|notice_common|common_|guide|easymapper|no_image/i;
  const kept = new Map<string, boolean>();
  for (const image of documents.flatMap(one => [...one.querySelectorAll('img')])) {
    const lazy = image.getAttribute('data-src');
    const address = image.currentSrc || image.src || lazy || image.getAttribute('data-original') || '';
    const width = image.naturalWidth || Number(image.getAttribute('width')) || 0;
    if (!address.startsWith('https:') || ornament.test(address) || kept.has(address)) continue;
    if (width ? width < 600 : lazy === null) continue;
    kept.set(address, image.naturalWidth > 0 && image.naturalHeight / image.naturalWidth >= 1.5);
  }
  const last = [...kept].slice(-12).reverse();
  const frames = [...document.querySelectorAll('iframe')].map(({ src }) => src);
  return {
    imgs: [...last.filter(([, tall]) => tall), ...last.filter(([, tall]) => !tall)].map(([src]) => src),
    frames: frames.filter(src => src.startsWith('https:') && /detail|desc|dscrp/i.test(src)).slice(0, 2),
  };
};

export interface FactsWanted {
  /** See `pageSalePrice`. */
  prices?: string;
  options?: { sel: string; attribute: string | null };
  meta?: MetaSelectors;
  sellers: string[];
  media: boolean;
}

export interface Facts {
  /** Won. */
  price: number | null;
  options: string[];
  meta: PageMeta | null;
  seller: string[];
  media: DetailMedia | null;
}

/** All of this in one go; what can't be read leaves the rest as it is. */
const pageFacts = ({ prices, options, meta, sellers, media }: FactsWanted): Facts => {
  const careful = <T>(read: () => T): T | null => {
    try {
      return read();
    } catch {
      return null;
    }
  };
  return {
    price: careful(() => (prices ? pageSalePrice(prices) : null)),
    options: careful(() => (options ? pageOptionTexts(options.sel, options.attribute) : null)) ?? [],
    meta: careful(() => (meta ? pageMeta(meta) : null)),
    seller: careful(() => pageSellerText(sellers)) ?? [],
    media: careful(() => (media ? pageDetailImages() : null)),
  };
};

/** Brings in the pictures that wait until somebody sees them. */
const scrollThrough = async () => {
  const height = document.documentElement.scrollHeight;
  for (let y = 0; y < Math.min(height, 30_000); y += 1500) {
    scrollTo(0, y);
    await new Promise(done => setTimeout(done, 40));
  }
};

const KIT = { ...pageKit, all };
const FACTS_KIT = { ...KIT, pageSalePrice, pageOptionTexts, pageMeta, pageSellerText, pageDetailImages };

/** The readings as they travel into a page. */
export const SHOWN = {
  benefits: (items: RecipeBenefit[], paySel: string | null) =>
    withKit(KIT, inPage(pageReadShown, items, paySel)),
  facts: (wanted: FactsWanted) => withKit(FACTS_KIT, inPage(pageFacts, wanted)),
  media: () => inPage(pageDetailImages),
  scrollThrough: () => inPage(scrollThrough),
  /** Which page the document was loaded as: some malls go on to the next product in the same document. */
  loadedAs: () =>
    amongScripts(() => (performance.getEntriesByType('navigation')[0]?.name ?? location.href) as string),
};
