/** What the core tells the page unasked. */
import type { AutoItem, AutoItemGone, AutoPublicState, AutoRank, LiveScanState } from './auto.ts';
import type { B2bView, HometaxUpdate, MatchProgress, OrdersProgress } from './erp.ts';
import type { FinderProgress, FinderRank } from './finder.ts';
import type { HomeData } from './home.ts';
import type { AskProgress, BidProgress, SalesUpdate, StorageProgress } from './kream.ts';
import type { AutoLoginNotice, ChromeLoginEnd, LinkProgress, LinkRow, MallRest, SiteIcons } from './links.ts';
import type { PriceUpdate } from './price.ts';
import { push } from './row.ts';
import type { SavedFees, SingleListItem } from './sourcing.ts';
import type { AuthState, SiteViewState, UpdateInfo } from './types.ts';

export const EVENTS = {
  onAuth: push<AuthState>('auth:state'),
  onSite: push<SiteViewState>('site:state'),
  onList: push<SingleListItem[]>('list:update'),
  /** In the settings, or on the phone. */
  onFees: push<SavedFees>('fees:saved'),
  onUpdateReady: push<UpdateInfo>('app:updateReady'),
  onHome: push<HomeData>('home:update'),
  onLinks: push<LinkRow[]>('links:update'),
  /** The site's label. */
  onExpired: push<string>('links:expired'),
  onSsgRest: push<MallRest>('ssg:rest'),
  /** The icons found since the last time. */
  onLinkFavs: push<SiteIcons>('links:favs'),
  onAuto: push<AutoLoginNotice>('links:auto'),
  onChromeDone: push<ChromeLoginEnd>('links:chromeDone'),
  /** The last step is "end". */
  onLinkProgress: push<LinkProgress>('links:progress'),
  onFinder: push<{ progress: FinderProgress } | { result: FinderRank }>('finder:update'),
  onAutoJob: push<AutoPublicState>('auto:update'),
  onAutoItem: push<AutoItem | AutoItemGone>('auto:item'),
  /** Every find shifts the ranks of hundreds of others: they come together. */
  onAutoRanks: push<{ no: string; rk: AutoRank | null }[]>('auto:ranks'),
  onAutoReset: push<null>('auto:reset'),
  onAutoSite: push<string>('auto:site'),
  onScan: push<LiveScanState>('scan:update'),
  onKbids: push<BidProgress>('kbids:update'),
  onKasks: push<AskProgress>('kasks:update'),
  onKsales: push<SalesUpdate>('ksales:update'),
  onKprice: push<PriceUpdate>('kprice:update'),
  onKstore: push<StorageProgress>('kstore:update'),
  onErpMatch: push<MatchProgress>('erp:match:prog'),
  onErpOrders: push<OrdersProgress>('erp:orders:prog'),
  onHtx: push<HometaxUpdate>('htx:update'),
  onB2b: push<B2bView>('b2b:update'),
};
