/**
 * The banner's slides, as the page may see them: where a link leads stays here, and the page names it by its key.
 * Administrators also see and change the slides.
 */
import { readFile, stat } from 'node:fs/promises';
import type { Desktop } from '../../../shell/types.ts';
import {
  ALIGNMENTS,
  type BannerAnswer,
  type BannerPictureAnswer,
  type Cell,
  DESIGN,
  FITS,
  isBannerLink,
  isColour,
  isPictureName,
  isShopPicture,
  type Linked,
  linkKey,
  MOST,
  PIECE_KINDS,
  type Picture,
  type Piece,
  type Product,
  type SavedPiece,
  type SavedSlide,
  type Slide,
} from '../../contract/banner.ts';
import { isRecord } from '../../contract/page/convert.ts';
import { CANCELED } from '../../contract/page.ts';
import { PATHS, SERVER_URL } from '../../contract/server.ts';
import { handle } from '../core/requests.ts';
import { authed, publicState, server } from '../core/server-client.ts';

const LOGGED_OUT = { ok: false } as const;

/** Where each key leads, and who was shown these slides. */
let links = new Map<string, string>();
let viewer: string | null = null;

// ---- what comes from outside ----------------------------------------------------------------------------

type Loose = Record<string, unknown>;

const records = (value: unknown, most: number): Loose[] =>
  (Array.isArray(value) ? value : []).slice(0, most).map(entry => (isRecord(entry) ? entry : {}));
const text = (value: unknown, most: number) =>
  typeof value === 'string' || typeof value === 'number' ? String(value).slice(0, most) : '';
const number = (value: unknown, otherwise: number) =>
  Number.isFinite(value) ? (value as number) : otherwise;
const whole = (value: unknown, otherwise = 0) => Math.round(number(value, otherwise));
const among = <const T extends string>(words: readonly T[], value: unknown): T =>
  words.find(word => word === value) ?? words[0]!;
const colour = (value: unknown, otherwise: string) => (isColour(value) ? value : otherwise);
const columns = (value: unknown) => Math.min(MOST.cells, Math.max(1, whole(value, 1)));

// ---- from the server to the page ------------------------------------------------------------------------

/**
 * The page shows no picture that comes over plain http. Only the practice world's server speaks that, and it answers at
 * the published address as well.
 */
const pictureHome = () => (server.BASE.startsWith('https:') ? server.BASE : SERVER_URL) + PATHS.bannerPicture;

const pictureOf = (name: unknown): Picture =>
  isPictureName(name) ? { image: name, src: pictureHome() + name } : { image: '', src: '' };

/** Notes each link under its key, and tells administrators where it leads. */
const linker =
  (isAdmin: boolean, found: Map<string, string>) =>
  (key: string, value: unknown): Linked => {
    const url = isBannerLink(value) ? value : '';
    if (url) found.set(key, url);
    return { hasLink: url !== '', ...(isAdmin && { url }) };
  };
type Link = ReturnType<typeof linker>;

const pieceOf = (given: Loose, linked: Linked): Piece => ({
  t: among(PIECE_KINDS, given.t),
  x: number(given.x, 0),
  y: number(given.y, 0),
  w: number(given.w, DESIGN.side),
  h: number(given.h, DESIGN.side),
  text: text(given.text, MOST.text),
  fs: number(given.fs, DESIGN.fontSize),
  color: colour(given.color, DESIGN.text),
  bold: given.bold === true,
  align: among(ALIGNMENTS, given.align),
  bg: colour(given.bg, ''),
  radius: number(given.radius, 0),
  fit: among(FITS, given.fit),
  ...pictureOf(given.image),
  ...linked,
});

const CONTENT: Record<string, (given: Loose, id: string, link: Link) => object> = {
  event: ({ url }, _, link) => link(linkKey.event, url),
  coupang: ({ title, sub, items }, id, link) => ({
    title: text(title, MOST.title),
    sub: text(sub, MOST.sub),
    items: records(items, MOST.products).flatMap((item): Product[] => {
      const product = text(item.id, 20);
      const { hasLink, ...shown } = link(linkKey.product(id, product), item.url);
      const image = isShopPicture(item.image) ? item.image : '';
      return hasLink ? [{ id: product, label: text(item.label, MOST.label), image, ...shown }] : [];
    }),
  }),
  image: ({ layout, cells }, id, link) => ({
    layout: columns(layout),
    cells: records(cells, MOST.cells).map(
      ({ image, url }, at): Cell => ({ ...pictureOf(image), ...link(linkKey.cell(id, at), url) }),
    ),
  }),
  custom: ({ bg, els }, id, link) => {
    const { color, image } = isRecord(bg) ? bg : {};
    return {
      bg: { color: colour(color, DESIGN.background), ...pictureOf(image) },
      els: records(els, MOST.pieces).map((piece, at) =>
        pieceOf(piece, link(linkKey.piece(id, at), piece.url)),
      ),
    };
  },
};

const show = async () => {
  const { email } = publicState();
  const { is_admin, slides } = await authed<BannerAnswer>('GET', PATHS.banner);
  // The next user gets his own.
  if (publicState().email !== email) return LOGGED_OUT;
  const isAdmin = is_admin === true;
  const found = new Map<string, string>();
  const link = linker(isAdmin, found);
  const shown = records(slides, MOST.slides).flatMap(slide => {
    const type = text(slide.type, 10);
    if (!Object.hasOwn(CONTENT, type)) return [];
    const id = text(slide.id, 10);
    return [{ id, type, enabled: slide.enabled !== false, ...CONTENT[type]!(slide, id, link) } as Slide];
  });
  links = found;
  viewer = email;
  return { ok: true as const, isAdmin, slides: shown };
};

// ---- from the page to the server ------------------------------------------------------------------------

const savedPiece = (given: Loose): SavedPiece => ({
  t: among(PIECE_KINDS, given.t),
  x: whole(given.x),
  y: whole(given.y),
  w: whole(given.w),
  h: whole(given.h),
  text: text(given.text, MOST.text),
  fs: whole(given.fs) || DESIGN.fontSize,
  color: text(given.color, 9) || DESIGN.text,
  bold: given.bold === true,
  align: among(ALIGNMENTS, given.align),
  bg: text(given.bg, 9),
  radius: whole(given.radius),
  image: text(given.image, 40),
  fit: among(FITS, given.fit),
  url: text(given.url, MOST.url),
});

const savedSlide = (given: Loose): SavedSlide => {
  const enabled = given.enabled !== false;
  if (given.type === 'event') return { type: 'event', enabled, url: text(given.url, MOST.url) };
  if (given.type === 'coupang') {
    const items = records(given.items, MOST.products).map(({ label, url, image }) => ({
      label: text(label, MOST.label),
      url: text(url, MOST.productUrl),
      image: text(image, MOST.productImage),
    }));
    return {
      type: 'coupang',
      enabled,
      title: text(given.title, MOST.title),
      sub: text(given.sub, MOST.sub),
      items,
    };
  }
  if (given.type === 'custom') {
    const { color, image } = isRecord(given.bg) ? given.bg : {};
    const bg = { color: text(color, 9) || DESIGN.background, image: text(image, 40) };
    return { type: 'custom', enabled, bg, els: records(given.els, MOST.pieces).map(savedPiece) };
  }
  const layout = columns(given.layout);
  const cells = records(given.cells, layout).map(({ image, url }) => ({
    image: text(image, 40),
    url: text(url, MOST.url),
  }));
  return { type: 'image', enabled, layout, cells };
};

// ---- the requests ---------------------------------------------------------------------------------------

const PICTURES = [{ name: '이미지', extensions: ['png', 'jpg', 'jpeg', 'webp'] }];

const UNREADABLE = '이미지 파일을 읽지 못했어요. 파일을 확인해 주세요.';
const TOO_LARGE = '이미지가 너무 커요(1.5MB 이하로 줄여 주세요).';

/** Why it can't be uploaded; empty when it can. */
const flawOf = async (path: string) => {
  const file = await stat(path).catch(() => null);
  if (!file?.isFile()) return UNREADABLE;
  return file.size > MOST.pictureBytes ? TOO_LARGE : '';
};

export const init = ({ openFile, openExternal }: Pick<Desktop, 'openFile' | 'openExternal'>) => {
  const isIn = () => publicState().loggedIn;

  handle('adsGet', async () => (isIn() ? show() : LOGGED_OUT));

  handle('adsSave', async slides => {
    if (!isIn()) return LOGGED_OUT;
    await authed('PUT', PATHS.banner, { slides: records(slides, MOST.slides).map(savedSlide) });
    return { ok: true };
  });

  handle('adsPickImage', async () => {
    if (!isIn()) return LOGGED_OUT;
    const path = await openFile({ title: '배너 이미지 선택', filters: PICTURES });
    if (!path) return CANCELED;
    const flaw = await flawOf(path);
    if (flaw) return { ok: false, message: flaw };
    const data_b64 = await readFile(path, 'base64').catch(() => null);
    if (data_b64 === null) return { ok: false, message: UNREADABLE };
    const sent = await authed<BannerPictureAnswer>('POST', PATHS.bannerPicture, { data_b64 });
    const { image, width, height } = sent;
    return { ok: true, ...pictureOf(image), width, height };
  });

  handle('adsOpen', async key => {
    const url = isIn() && viewer === publicState().email ? links.get(key) : undefined;
    return { ok: isBannerLink(url) && (await openExternal(url)) };
  });
};
