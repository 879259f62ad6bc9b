/**
 * What a mall's page says of its product beside the stock: name, brand and picture. These functions run in the page; the
 * mall's own name, which many pages write beside the product's or in its place, is taken out.
 */
import { inPage, type Script, withKit } from '../core/page-script.ts';
import { oneLine } from '../mall/index.ts';

export interface ProductFacts {
  title: string;
  thumb: string;
  brand: string;
  /** What each place that may hold the title says. */
  cands: string[];
  /** What else may be the brand. */
  bcands: string[];
  text: string;
  og: string;
  sku: string;
}

const MALLS = [
  '11번가',
  'G마켓',
  '옥션',
  'CJ온스타일',
  'LFmall',
  'LF몰',
  '이랜드몰',
  '코오롱몰',
  'GS SHOP',
  '무신사',
  'SSG',
  '롯데ON',
  '갤러리아',
  '더현대',
];

/**
 * Blanks, dots and case go, so that "GS SHOP" and "gsshop" compare as equal. Both sides of a
 * comparison have to pass through here.
 */
const bare = (text: string): string => text.replace(/[\s.]/g, '').toLowerCase();

/** `names` are bare. */
const isSiteName = (text: string, names: string[]): boolean => {
  // A text that is empty once bare counts as a site name, so blank parts of a title are dropped
  // too. A text that holds a name may be up to 14 characters longer, which catches a mall with a
  // slogan behind it but leaves a long product title that merely mentions the mall. An empty
  // string among `names` would be found in any text and make short titles vanish.
  const own = bare(text);
  return !own || names.some(name => own === name || (own.includes(name) && own.length <= name.length + 14));
};

/**
 * "[단독] 덩크 로우 | 무신사" loses its tag, splits into two parts, loses the mall at the end and comes out
 * as "덩크 로우". The result is empty when nothing but a site name or fewer than three characters
 * remain, and `pageFacts` then tries its next candidate.
 */
export const productTitle = (text: string, names: string[]): string => {
  const line = oneLine(text)
    .replace(/^\[[^\]]{1,12}\]\s*/, '')
    .replace(/^(G마켓|옥션)\s*-\s*/, '');
  // A separator needs blanks on both sides, so the hyphen inside a model number doesn't split it.
  const parts = line.split(/\s+[|\-—:]\s+/);
  // One part stays whatever it is; the check at the end decides whether it is a title.
  while (parts.length > 1 && isSiteName(parts.at(-1)!, names)) parts.pop();
  while (parts.length > 1 && isSiteName(parts[0]!, names)) parts.shift();
  const title = parts.join(' - ');
  return title.length >= 3 && !isSiteName(title, names) ? title.slice(0, 200) : '';
};

// biome-ignore lint/suspicious/noExplicitAny: whatever the page describes itself with
type Described = any;

/**
 * The answer is an empty object when no block describes a product, so the caller can read fields
 * without asking first.
 */
const describedProduct = (): Described => {
  for (const { textContent } of document.querySelectorAll('script[type="application/ld+json"]')) {
    try {
      const data: Described = JSON.parse(textContent ?? '');
      const entries: Described[] = [data?.['@graph'] ?? data].flat();
      // `String` joins a list of types, so an entry with several types is found as well.
      const product = entries.find(entry => /product/i.test(String(entry?.['@type'] ?? '')));
      if (product) return product;
    } catch {
      // The next one may be in order.
    }
  }
  return {};
};

const largestPicture = (): string => {
  const area = ({ naturalWidth, naturalHeight }: HTMLImageElement) => naturalWidth * naturalHeight;
  // A picture that hasn't loaded has a natural size of 0 and falls out here.
  const large = [...document.images]
    .slice(0, 80)
    .filter(({ naturalWidth, naturalHeight }) => naturalWidth >= 200 && naturalHeight >= 200);
  const [first] = large.sort((a, b) => area(b) - area(a));
  return first?.currentSrc || first?.src || '';
};

const shownBrands = (): string[] => {
  const places = [...document.querySelectorAll<HTMLElement>('[class*="brand" i], [id*="brand" i]')];
  const texts = places.slice(0, 300).flatMap(place => {
    const { width, top } = place.getBoundingClientRect();
    // `top` is measured from the top of the window, so what is kept depends on how far the page is
    // scrolled.
    if (!width || top >= 1600 || place.closest('header, nav, footer')) return [];
    const text = (place.innerText ?? '').trim();
    return text && text.length <= 40 && !text.includes('\n') ? [text] : [];
  });
  return [...new Set(texts)].slice(0, 6);
};

const pageFacts = (titleSel: string, brandSel: string, malls: string[]): ProductFacts => {
  const meta = (key: string) =>
    document.querySelector(`meta[property="${key}"], meta[name="${key}"]`)?.getAttribute('content')?.trim() ??
    '';
  // `querySelector` throws on a selector it can't parse; that counts as nothing found.
  const textAt = (sel: string) => {
    try {
      return sel ? oneLine(document.querySelector(sel)?.textContent) : '';
    } catch {
      return '';
    }
  };
  const host = location.hostname.replace(/^(www|m|item|display|abcmart|hi|itempage3)\./, '').split('.')[0]!;
  // The filter comes after `bare`, since a page without `og:site_name` gives an empty name, and so
  // would one made of dots and blanks.
  const names = [meta('og:site_name'), host, ...malls].map(bare).filter(Boolean);

  const product = describedProduct();
  const headings = [...document.querySelectorAll('h1, h2')].map(({ textContent }) => oneLine(textContent));
  const heading = headings.find(text => text.length >= 4 && text.length <= 200 && !isSiteName(text, names));
  const cands = [
    product.name,
    textAt(titleSel),
    meta('og:title'),
    meta('twitter:title'),
    heading,
    document.title,
  ].map(text => String(text ?? ''));

  // The image may be an address, an object or a list of either; the first one is taken.
  const [picture] = [product.image].flat();
  const described = typeof picture === 'object' ? picture?.url || picture?.contentUrl : picture;
  const og = meta('og:image');
  const thumb = String(described || og || meta('twitter:image') || largestPicture());

  const ownBrand = oneLine(product.brand?.name ?? product.brand);
  const brand = ownBrand || textAt(brandSel) || meta('product:brand') || meta('og:brand');
  return {
    title: cands.map(text => productTitle(text, names)).find(Boolean) ?? '',
    thumb: thumb.startsWith('//') ? `https:${thumb}` : thumb,
    brand: isSiteName(brand, names) ? '' : brand,
    cands: cands.map(text => text.slice(0, 60)),
    bcands: shownBrands(),
    text: (document.body?.innerText ?? '').slice(0, 150_000),
    og,
    sku: String(product.sku ?? '').slice(0, 60),
  };
};

/**
 * `pageFacts` and these helpers call one another by these names, so a helper that one of them
 * newly calls belongs here too. `MALLS` travels as an argument instead.
 */
const KIT = { oneLine, bare, isSiteName, productTitle, describedProduct, largestPicture, shownBrands };

export const productFacts = (titleSel = '', brandSel = ''): Script<ProductFacts> =>
  withKit(KIT, inPage(pageFacts, titleSel, brandSel, MALLS));
