/** The banner of the home page: what a slide may hold, on the server, in the program and in the page. */

export const BANNER_PATHS = {
  /** GET: `BannerAnswer`; PUT takes `{ slides: SavedSlide[] }`, administrators only. */
  banner: '/v1/banner',
  /** POST `{ data_b64 }`: `BannerPictureAnswer`; GET with the picture's name behind it shows one, to everybody. */
  bannerPicture: '/v1/banner/img/',
} as const;

/** A designed slide is laid out on a canvas of this size, in pixels, however large it is shown. */
export const CANVAS = { width: 1200, height: 190 } as const;

export const MOST = {
  slides: 8,
  /** Of the affiliate slide. */
  products: 4,
  /** Pictures side by side. */
  cells: 3,
  /** Of a designed slide. */
  pieces: 20,
  pictureBytes: 1_500_000,
  /** Characters. */
  url: 300,
  title: 40,
  sub: 60,
  label: 20,
  productUrl: 160,
  productImage: 300,
  text: 80,
} as const;

export const PIECE_KINDS = ['text', 'image', 'shape'] as const;
export const ALIGNMENTS = ['left', 'center', 'right'] as const;
export const FITS = ['cover', 'contain'] as const;

/** For what a design leaves open. */
export const DESIGN = { background: '#17133f', text: '#ffffff', fontSize: 20, side: 10 } as const;

/** What the program opens for a press on the banner: nothing but web addresses without odd characters. */
export const isBannerLink = (url: unknown): url is string =>
  typeof url === 'string' && /^https:\/\/[a-zA-Z0-9.-]+(\/[^\s<>"'\\`]{0,280})?$/.test(url);

/** Pictures of affiliate products come from the shop's own picture host. */
export const isShopPicture = (url: unknown): url is string =>
  typeof url === 'string' &&
  /^https:\/\/[a-z0-9-]+\.coupangcdn\.com\/[a-zA-Z0-9/_.-]{4,260}\.(jpg|jpeg|png|webp)$/.test(url);

export const isPictureName = (name: unknown): name is string =>
  typeof name === 'string' && /^[a-f0-9]{16}\.(png|jpg|webp)$/.test(name);

export const isColour = (colour: unknown): colour is string =>
  typeof colour === 'string' && /^#[0-9a-fA-F]{6}([0-9a-fA-F]{2})?$/.test(colour);

// ---- as the server keeps them ---------------------------------------------------------------------------

export interface SavedPiece {
  t: (typeof PIECE_KINDS)[number];
  /** On the canvas, which they may leave. */
  x: number;
  y: number;
  w: number;
  h: number;
  text: string;
  fs: number;
  color: string;
  bold: boolean;
  align: (typeof ALIGNMENTS)[number];
  /** Empty: none. */
  bg: string;
  radius: number;
  /** The name of a picture on the server, or empty. */
  image: string;
  fit: (typeof FITS)[number];
  url: string;
}

export type SavedSlide = { enabled: boolean } & (
  | { type: 'event'; url: string }
  | { type: 'coupang'; title: string; sub: string; items: { label: string; url: string; image: string }[] }
  | { type: 'image'; layout: number; cells: { image: string; url: string }[] }
  | { type: 'custom'; bg: { color: string; image: string }; els: SavedPiece[] }
);

export interface BannerAnswer {
  is_admin: boolean;
  /** With the server's own ids, and its products with theirs. */
  slides: (SavedSlide & { id: string | number })[];
}

export interface BannerPictureAnswer {
  image: string;
  width: number;
  height: number;
}

// ---- as the page gets them ------------------------------------------------------------------------------

/** A picture on the server, and where it is shown. Both may be empty. */
export interface Picture {
  image: string;
  src: string;
}

/** Only administrators see where it leads. */
export interface Linked {
  hasLink: boolean;
  url?: string;
}

export type Piece = Omit<SavedPiece, 'url'> & Picture & Linked;
export type Cell = Picture & Linked;
export interface Product {
  id: string;
  label: string;
  image: string;
  url?: string;
}

export type EventSlide = { type: 'event' } & Linked;
export interface ShopSlide {
  type: 'coupang';
  title: string;
  sub: string;
  items: Product[];
}
export interface PictureSlide {
  type: 'image';
  layout: number;
  cells: Cell[];
}
export interface DesignedSlide {
  type: 'custom';
  bg: { color: string } & Picture;
  els: Piece[];
}
export type Slide = { id: string; enabled: boolean } & (
  | EventSlide
  | ShopSlide
  | PictureSlide
  | DesignedSlide
);

/** By this the page names a link, and the program knows where it leads. */
export const linkKey = {
  event: 'event',
  product: (slide: string, product: string) => `${slide}:${product}`,
  cell: (slide: string, at: number) => `${slide}:${at}`,
  piece: (slide: string, at: number) => `${slide}:e${at}`,
} as const;
