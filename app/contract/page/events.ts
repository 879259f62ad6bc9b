/** What the core tells the page unasked. */
import { push } from './row.ts';
import type { AuthState, LinkRow, SingleListItem, SiteViewState, UpdateInfo } from './types.ts';

export const EVENTS = {
  onAuth: push<AuthState>('auth:state'),
  onSite: push<SiteViewState>('site:state'),
  onList: push<SingleListItem[]>('list:update'),
  onUpdateReady: push<UpdateInfo>('update:ready'),
  onLinks: push<LinkRow[]>('links:update'),
};
