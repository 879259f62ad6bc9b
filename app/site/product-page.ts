/** A product's own page, and what it tells of the product. */
import type { SiteOverlayCard } from '../contract/page/site.ts';
import { NO_TITLE } from './card-facts.ts';
import type { Recipe } from './recipe.ts';
import { isPrice, tidy } from './text.ts';

const LIST = /\/(search|ranking|list|category|brand|main|special|plan|event)(\/|\?|$)/i;
/**
 * A numbered product outweighs a list word in the path: /brand/x/products/12 matches LIST, yet
 * goes on to the PRODUCT test.
 */
const PRODUCT_NUMBER = /\/(products?|goods)\/\d/i;
const PRODUCT =
  /\/(products?|goods|good|item)\/\d+|itemView|[?&](goodsNo|goodsno|itemId|itemid|prdNo)=\d+|\/good(\?|$)/i;

export const isProductPage = (recipe: Recipe | null): boolean => {
  const { pathname, search } = location;
  // The recipe's own pattern decides alone; the general ones below are not asked.
  if (recipe?.page) return recipe.page.test(pathname + search);
  if (LIST.test(pathname) && !PRODUCT_NUMBER.test(pathname)) return false;
  return PRODUCT.test(pathname + search);
};

/**
 * Null stands for a missing selector, one that is too long and one that matches nothing.
 * querySelector throws on bad syntax, and one bad selector of a recipe must not end the whole
 * reading.
 */
const find = (selector: string | undefined, most = 240): HTMLElement | null => {
  if (!selector || selector.length > most) return null;
  try {
    return document.querySelector<HTMLElement>(selector);
  } catch {
    return null;
  }
};

/**
 * A META element has no text to show, so its content attribute is read. Without an element the
 * result is an empty string, which lets callers fall back with ||.
 */
const textIn = (element: HTMLElement | null) =>
  tidy(element?.tagName === 'META' ? element.getAttribute('content') : element?.innerText);

const contentOf = (selector: string) => document.querySelector(selector)?.getAttribute('content') ?? '';

// ---- the picture ------------------------------------------------------------------------------------------

/**
 * How much of it the page shows first, before the user scrolls; less where it shows but a part of it. Pictures that explain
 * the product are larger, but lower.
 */
const areaInSight = (image: HTMLImageElement): number => {
  const { width, height, top } = image.getBoundingClientRect();
  // Icons and long banners count as nothing. The lower bound also keeps a height of zero out of
  // the division below.
  if (Math.min(width, height) < 200 || Math.max(width, height) > 1400) return 0;
  if (!image.checkVisibility({ opacityProperty: true, visibilityProperty: true })) return 0;
  // Measured from the top of the document, so the result stays the same however far the user has
  // scrolled.
  const from = top + scrollY;
  const seen = Math.max(0, Math.min(from + height, innerHeight) - Math.max(from, 0));
  // The visible area times the visible share of the height. A picture 500 wide and 600 high with
  // 300 in sight gets 500 * 300 * 300 / 600 = 75,000, against 300,000 when seen whole.
  return (width * seen * seen) / height;
};

export const mainImage = (): HTMLImageElement | null => {
  let [best, most] = [null as HTMLImageElement | null, 0];
  for (const image of document.images) {
    const area = areaInSight(image);
    // Strictly greater, so a picture rated 0 is not chosen and the earlier of two equals stays.
    if (area > most) [best, most] = [image, area];
  }
  return best;
};

const sharedPicture = () => {
  const address = contentOf('meta[property="og:image"]');
  const secure = address.replace(/^(http:)?\/\//, 'https://');
  return secure.startsWith('https://') ? secure.slice(0, 500) : '';
};

const pictureOf = (image: HTMLImageElement | null, recipe: Recipe | null): string => {
  // The picture chosen at the scan may have left the document since; then the choice is made anew.
  const seen = image?.isConnected ? image : mainImage();
  if (seen) return seen.currentSrc || seen.src;
  const own = find(recipe?.dpage?.thumb, 100) as HTMLImageElement | null;
  const address = own?.currentSrc || own?.src || own?.getAttribute('src') || '';
  return address.startsWith('https://') ? address.slice(0, 500) : sharedPicture();
};

// ---- what search machines read ----------------------------------------------------------------------------

interface Product {
  brand?: string | { name?: string };
  offers?: Offer | Offer[];
}
interface Offer {
  price?: string | number;
  lowPrice?: string | number;
}

const productIn = (text: string): Product | null => {
  try {
    const content = JSON.parse(text);
    const items = Array.isArray(content) ? content : (content['@graph'] ?? [content]);
    return items.find((item: { '@type'?: string } | null) => item?.['@type'] === 'Product') ?? null;
  } catch {
    return null;
  }
};

const productData = (): Product | null => {
  for (const { textContent } of document.querySelectorAll('script[type="application/ld+json"]')) {
    const product = productIn(textContent);
    if (product) return product;
  }
  return null;
};

const brandIn = ({ brand }: Product) => tidy(typeof brand === 'string' ? brand : brand?.name).slice(0, 60);

// ---- the price --------------------------------------------------------------------------------------------

const firstAmount = (text: string): number | null => {
  // Shorter numbers are passed over: "30% 25,900원" gives 25900. Only the first match is weighed,
  // so if that is no valid price the result is null.
  const [found = ''] = /\d{1,3}(?:,\d{3})+|\d{4,9}/.exec(text) ?? [];
  const won = Number(found.replaceAll(',', ''));
  return isPrice(won) ? won : null;
};

const shownPrice = ({ dpage }: Recipe): number | null => {
  // Written as selector@attribute. Without exactly one @ the base stays undefined, find gives
  // null, and the shown price text is read instead.
  const parts = dpage?.priceBase?.split('@') ?? [];
  const [base, attribute = ''] = parts.length === 2 ? parts : [];
  const based = /^[a-z-]{1,30}$/.test(attribute) ? find(base, 100)?.getAttribute(attribute) : null;
  return firstAmount(based ?? '') ?? firstAmount(textIn(find(dpage?.price)));
};

const PRICE_TAGS = [
  '[property="product:price:amount"]',
  '[property="og:price:amount"]',
  '[itemprop="price"]',
];

const statedPrice = (data: Product | null): number | null => {
  // With the selectors joined, the first match in the document counts, not the first in the list.
  // Separators and currency go, so "25,900원" becomes 25900.
  const tagged = contentOf(PRICE_TAGS.map(tag => `meta${tag}`).join()).replace(/[^\d.]/g, '');
  const offer = [data?.offers].flat()[0];
  // A missing tag leaves an empty string, which Number turns into 0; isPrice refuses that as it
  // refuses NaN, and the offer gets its turn.
  return [tagged, offer?.price ?? offer?.lowPrice].map(Number).find(isPrice) ?? null;
};

// ---- the product ------------------------------------------------------------------------------------------

export const readPage = (
  recipe: Recipe | null,
  image: HTMLImageElement | null,
  model: string | null,
): SiteOverlayCard => {
  const data = productData();
  const { dpage } = recipe ?? {};
  // Joined with || because a source that is found but empty must also give way to the next.
  const title =
    textIn(find(dpage?.title)) ||
    tidy(contentOf('meta[property="og:title"]')) ||
    tidy(document.querySelector('h1')?.innerText) ||
    tidy(document.title) ||
    NO_TITLE;
  // For the price, what the recipe finds on the page goes before tags and structured data.
  return {
    model_no: model,
    title: title.slice(0, 200),
    brand: textIn(find(dpage?.brand)).slice(0, 60) || (data ? brandIn(data) : ''),
    shop: location.hostname,
    url: location.href,
    price: (recipe && shownPrice(recipe)) ?? statedPrice(data),
    thumb: pictureOf(image, recipe),
  };
};
