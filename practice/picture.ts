/** Product pictures, drawn. */
import { CATALOGUE } from './catalogue.ts';
import { GOODS, type Good, type Kind, seedOf } from './goods.ts';

/**
 * Drawn for a field of 200 by 200. A path without a `fill` of its own takes the good's colour from
 * the group that `draw` puts around it; soles, straps and seams set theirs. The type demands a
 * shape for each `Kind`.
 */
const SHAPES: Record<Kind, string> = {
  shoe: '<path d="M34 118c0-16 4-38 10-46 12 10 30 8 42 0 18 16 34 27 58 31 12 2 18 8 18 19H34z"/><path d="M32 122h132v10a8 8 0 0 1-8 8H42a10 10 0 0 1-10-10z" fill="#f7f7f5"/><path d="m91 88 9-9m4 17 9-9m5 15 9-9" stroke="#f7f7f5" stroke-width="4"/>',
  high: '<path d="M50 122c-6-30-4-58-2-78 14 4 28 4 42 0 0 28 12 46 34 54 22 7 38 8 38 24z"/><path d="M46 122h118v10a8 8 0 0 1-8 8H54a8 8 0 0 1-8-8z" fill="#f7f7f5"/><path d="M82 56h11M84 69h11M89 82h10M98 95l9-8" stroke="#f7f7f5" stroke-width="4"/>',
  clog: '<path d="M30 116c8-36 44-52 78-50 36 2 58 22 58 46z"/><path d="M28 114h140c2 18-4 26-14 26H44c-12 0-18-10-16-26z" opacity=".75"/><path d="M60 92h.1M80 84h.1M102 82h.1M124 88h.1" stroke="#0004" stroke-width="9"/>',
  top: '<path d="M72 40c14 12 42 12 56 0l40 20-14 30-16-6v72H62V84l-16 6-14-30z"/><path d="M84 78h32" stroke="#fff8" stroke-width="5"/>',
  coat: '<path d="M70 36h60l36 24v84h-28v14H62v-14H34V60z"/><path d="M100 36v122M62 66h76M62 92h76M62 118h76" stroke="#fff5" stroke-width="3"/>',
  bag: '<path d="M60 62c0-34 80-34 80 0l12 86a10 10 0 0 1-10 10H58a10 10 0 0 1-10-10z"/><path d="M66 104h68v36H66z" fill="#fff3"/><path d="M82 40c0-18 36-18 36 0" fill="none" stroke="#555" stroke-width="6"/>',
  socks:
    '<path d="M74 36h46v58l36 28c16 14 4 36-14 36-6 0-12-2-17-6l-41-31c-7-6-10-12-10-21z"/><path d="M74 54h46M74 64h46" stroke="#fff8" stroke-width="4"/>',
};

const SQUARE = 'viewBox="0 0 200 200" width="400" height="400"';
/** The long pictures under a product's facts. */
const TALL = 'viewBox="0 -60 200 320" width="860" height="1376"';

/**
 * The background begins at -60 and is 320 high, so it fills the tall view from edge to edge, while
 * the square one shows just its part from 0 to 200. The shape keeps its place in both, which
 * leaves 60 free above and below it in the tall one.
 */
const draw = (kind: Kind, colour: string, size = SQUARE) =>
  `<svg xmlns="http://www.w3.org/2000/svg" ${size}><rect y="-60" width="200" height="320" fill="#f2f3f5"/><ellipse cx="100" cy="152" rx="76" ry="7" fill="#0001"/><g fill="${colour}" stroke-linecap="round" stroke-linejoin="round">${SHAPES[kind]}</g></svg>`;

/**
 * Left out, the size stays undefined and `draw` falls back to the square.
 */
const pictureOf = ({ kind, colour }: Good, size?: string) => draw(kind, colour, size);

/** For an `img` element that needs no request. */
export const pictureData = (good: Good) => `data:image/svg+xml,${encodeURIComponent(pictureOf(good))}`;

/** The site's icon: its first letter, in a colour of its own. */
export const iconOf = (host: string) => {
  const [letter] = host.replace(/^(www|m|auth|login|member|kr|display)\./, '').toUpperCase();
  // The hue is a remainder from 0 to 359, taken from the whole host with its prefix, so two hosts
  // of one site can differ in colour though they share a letter. Saturation and lightness are
  // fixed, which keeps the ground dark behind the white letter.
  const colour = `hsl(${seedOf(host) % 360} 60% 38%)`;
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 32 32"><rect width="32" height="32" rx="7" fill="${colour}"/><text x="16" y="23" font-family="sans-serif" font-size="20" font-weight="700" text-anchor="middle" fill="#fff">${letter}</text></svg>`;
};

/** Whatever picture a page asks for: the good whose number the address holds, else any. */
export const pictureAt = (path: string) =>
  pictureOf(
    CATALOGUE.find(({ no }) => path.includes(no)) ?? GOODS[seedOf(path) % GOODS.length]!,
    path.includes('detail') ? TALL : SQUARE,
  );
