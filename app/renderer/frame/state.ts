/** What all screens share: the way to the core, the page's state and the two element functions. */
import './bridge.ts';
import type { AuthState, FeesReply, LinkRow, PoizonBasis, SingleListItem } from '../../contract/page.ts';
import type { PageId } from './pages.ts';

export const api = jw;

export type ViewName = 'login' | 'signup' | 'find' | 'app';

/** In window pixels, whatever the text size. */
export interface Edges {
  x0: number;
  y0: number;
  x1: number;
  y1: number;
}

/** Every screen reads and writes it directly; nothing copies it. A screen adds the fields that others need to see. */
export interface State {
  view: ViewName;
  page: PageId;
  /** A dialog covers the page; embedded views are out of sight. Set by `showDialog` alone. */
  modal: boolean;
  auth: Pick<AuthState, 'loggedIn'> & Partial<AuthState>;
  version: string;
  savedEmail: string;
  hasSavedPw: boolean;
  /** The single-sourcing list and the id of its selected item. */
  list: SingleListItem[];
  sel: string | null;
  basis: PoizonBasis;
  /** The markets to compare with. */
  use: { kream: boolean; poizon: boolean };
  /** What the server knows of the user's fees; none until they are loaded, and after a logout. */
  fees: FeesReply | null;
  links: LinkRow[];
  /** The mall view's address. */
  siteUrl: string;
  /** Where an embedded view lies over the page now. */
  slotRect: Edges | null;
  /** The result drawer of the auto page lies over its slot. */
  drawerOpen: boolean;
  /** When entering the sourcing page last warned of a running job. */
  busyWarnAt: number;
}

export const S: State = {
  view: 'login',
  page: 'home',
  modal: false,
  auth: { loggedIn: false },
  version: '',
  savedEmail: '',
  hasSavedPw: false,
  list: [],
  sel: null,
  basis: 'avg30',
  use: { kream: true, poizon: true },
  fees: null,
  links: [],
  siteUrl: '',
  slotRect: null,
  drawerOpen: false,
  busyWarnAt: Number.NEGATIVE_INFINITY,
};

/** Whoever logs in next finds nothing of the last one: each screen lets go of what it holds of him. */
export const atLogout = (forget: () => void) =>
  api.onAuth(({ loggedIn }) => {
    if (!loggedIn) forget();
  });

/** The element with that id. Ask for one that may be missing with `?.`. */
export const $ = <E extends HTMLElement = HTMLElement>(id: string) => document.getElementById(id) as E;

export function el<K extends keyof HTMLElementTagNameMap>(
  tag: K,
  className?: string,
  text?: string | number | null,
): HTMLElementTagNameMap[K] {
  const element = document.createElement(tag);
  if (className) element.className = className;
  if (text != null) element.textContent = String(text);
  return element;
}
