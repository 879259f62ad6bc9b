/** Records of the application itself. A feature's records stand beside its requests. */
import type { LinkRow } from './links.ts';
import type { SingleListItem } from './sourcing.ts';

export interface AuthState {
  loggedIn: boolean;
  email: string | null;
  terms: { needs_consent: boolean; version: string } | null;
  /** Why the last session ended from the server's side; only while logged out. */
  notice: 'revoked' | 'ended' | null;
  server: string;
}

export interface AuthConfig {
  provider: string;
  terms_version?: string;
  /** Of a server that only plays. */
  demo?: { email: string; password: string };
  [service: string]: unknown;
}

export type PoizonBasis = 'avg30' | 'cn';
export type SidebarGroup = 'src' | 'kream';

export interface Prefs {
  savedEmail: string;
  sidebarHidden: boolean;
  poizonBasis: PoizonBasis;
  collapsed: SidebarGroup[];
  savePw: boolean;
  autoLogin: boolean;
  useKream: boolean;
  usePoizon: boolean;
  helperUserOff: boolean;
  helperDedicated: boolean;
  autoLite: boolean;
  liveScanChosen: boolean;
  liveScanMine: boolean;
  liveScan: boolean;
}

/** What the page itself may change. */
export type SettablePrefs = Partial<Pick<Prefs, 'sidebarHidden' | 'poizonBasis' | 'collapsed' | 'autoLite'>>;

export interface SiteViewState {
  url: string;
  title: string;
  loading: boolean;
  canGoBack: boolean;
  canGoForward: boolean;
  error: string | null;
  /** The program has looked for products there. */
  searched: boolean;
  cards: number;
  icons: number;
  state: 'ok' | 'blocked' | 'login';
  reason: string;
}

export type SlotPage = 'sourcing' | 'auto' | 'kasks' | 'kbids' | 'kstore';

/** The page's language, theme and text size; `ratio` is how many dots of the screen a pixel has there. */
export interface Look {
  language: string;
  theme: string;
  zoom: number;
  ratio: number;
}

/** Where on the page an embedded view belongs, in window pixels. */
export interface SlotReport {
  visible: boolean;
  park?: boolean;
  x?: number;
  y?: number;
  width?: number;
  height?: number;
  page?: SlotPage;
}

export interface HealthReply {
  ok: boolean;
  version?: string;
  terms?: string;
  /** This program is older than the server still accepts. */
  old?: boolean;
  min?: string;
  mine?: string;
}

export interface UpdateInfo {
  version: string;
}

export interface AppState {
  auth: AuthState;
  site: SiteViewState;
  list: SingleListItem[];
  prefs: Prefs & { hasSavedPw: boolean };
  version: string;
  links: LinkRow[];
}

/** One of the user's reports to the maker. */
export type { ReportItem } from '../server.ts';
