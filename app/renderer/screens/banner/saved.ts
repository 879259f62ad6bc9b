/** The slides as they go to the server, and what of them would not come back. */
import {
  type DesignedSlide,
  isBannerLink,
  isShopPicture,
  type PictureSlide,
  type SavedSlide,
  type ShopSlide,
  type Slide,
} from '../../../contract/banner.ts';
import { stripEl } from './design.ts';

const trimmed = (text = '') => text.trim();

/**
 * Fields are copied by name, so what a slide carries only for display, such as the background's
 * `src`, stays behind.
 */
const custom = ({ bg: { color, image }, els }: DesignedSlide) => ({
  type: 'custom' as const,
  bg: { color, image },
  els: els.map(stripEl),
});
const picture = ({ layout, cells }: PictureSlide) => ({
  type: 'image' as const,
  layout,
  cells: cells.map(({ image, url }) => ({ image, url: trimmed(url) })),
});
/**
 * Trimming comes before the filter, so a row of mere spaces is dropped, and so is one with nothing
 * but an image. A row with a label and no link stays in, which lets `badProduct` name it.
 */
const shop = ({ title, sub, items }: ShopSlide) => ({
  type: 'coupang' as const,
  title: trimmed(title),
  sub: trimmed(sub),
  items: items
    .map(({ label, url, image }) => ({ label: trimmed(label), url: trimmed(url), image: trimmed(image) }))
    .filter(({ label, url }) => label || url),
});

export function savedSlide(slide: Slide): SavedSlide {
  const { enabled } = slide;
  if (slide.type === 'custom') return { enabled, ...custom(slide) };
  if (slide.type === 'image') return { enabled, ...picture(slide) };
  if (slide.type === 'coupang') return { enabled, ...shop(slide) };
  return { enabled, type: 'event', url: trimmed(slide.url) };
}

// ---- what would not be shown --------------------------------------------------------------------------------

const badLink = (url: string) => (url && !isBannerLink(url) ? `열 수 없는 링크예요: ${url}` : '');

/**
 * The checks run in order and the first flaw wins: a missing link, then a link that cannot be
 * opened, then the picture. An empty image is no flaw.
 */
function badProduct({ label, url, image }: { label: string; url: string; image: string }): string {
  if (!url) return `링크가 없는 상품이에요: ${label}`;
  return badLink(url) || (image && !isShopPicture(image) ? `쿠팡 이미지 주소가 아니에요: ${image}` : '');
}

/**
 * Gives one entry for each link or product, with an empty string where nothing is wrong.
 */
function flawsOf(slide: SavedSlide): string[] {
  if (slide.type === 'event') return [badLink(slide.url)];
  if (slide.type === 'coupang') return slide.items.map(badProduct);
  const parts = slide.type === 'custom' ? slide.els : slide.cells;
  return parts.map(({ url }) => badLink(url));
}

/** The first thing that the server would keep and never show, with the number of its slide. */
export function flawIn(slides: SavedSlide[]): { at: number; flaw: string } | undefined {
  // `at` counts from 0 and includes slides that are switched off. If the second slide yields `['',
  // 'x']`, `find(Boolean)` skips the empty entry and the result is `{ at: 1, flaw: 'x' }`. Slides
  // without a flaw carry an empty string and are passed over by the last `find`.
  return slides
    .map((slide, at) => ({ at, flaw: flawsOf(slide).find(Boolean) ?? '' }))
    .find(({ flaw }) => flaw);
}
