/** The pages in which malls are read: nobody sees them, and each stays on its mall's own hosts. */
import type { App, Page } from '../../../../shell/types.ts';
import type { OrderMall } from '../../../contract/page/erp.ts';
import { isBelow, SITES, type SiteId } from '../../../contract/sites.ts';
import { SHOP } from '../../core/embedded-views.ts';

export interface Services extends Pick<App, 'openWindow'> {
  /** The mall lets in nobody but the user's own Chrome: a page there; null for all others. */
  chromePage: (site: string) => Page | null;
  /** The program loads no page of the mall for now: it has shown a block page. */
  rests: (site: string) => boolean;
  /** How long the mall's next page has to wait for its turn, in ms. */
  freeIn: (url: string) => number;
  /** Between two pages of a mall. */
  pause: (ms: number) => Promise<unknown>;
  /** Keeps the page's alerts from stopping it. */
  guardDialogs: (page: Page) => void;
}

export const services = {} as Services;
export const init = (given: Services) => void Object.assign(services, given);
export const pause = (ms: number) => services.pause(ms);

/** `29cm` is the only mall that the list of logins calls otherwise. */
export const siteOf = (shop: OrderMall): SiteId => (shop === '29cm' ? 'cm29' : (shop as SiteId));
export const labelOf = (shop: OrderMall) => SITES[siteOf(shop)].label;

/** Some of their own pages still come unencrypted. */
const PLAIN: readonly OrderMall[] = ['auction', 'st11'];

/** A page that leads away by itself stays on the mall's own hosts. */
const keepHome = (page: Page, hosts: readonly string[], isPlain: boolean) => {
  page.onOpen = () => 'deny';
  page.on('load-start', ({ url }) => {
    const { protocol, hostname = '' } = URL.parse(url) ?? {};
    if (!protocol?.startsWith('http')) return;
    const isOwn = (isPlain || protocol === 'https:') && isBelow(hostname, hosts);
    if (!isOwn) page.stop().catch(() => {});
  });
};

const tame = (page: Page, hosts: readonly string[], isPlain = false): Page => {
  keepHome(page, hosts, isPlain);
  services.guardDialogs(page);
  return page;
};

/** A page that nobody sees, with the logins of that partition; it stays on these hosts. */
export const hiddenPage = (partition: string, hosts: readonly string[], isPlain = false): Page =>
  tame(
    services.openWindow({
      partition,
      width: 1200,
      height: 900,
      title: 'Pelvane JW · 주문내역 읽기',
      hidden: true,
    }),
    hosts,
    isPlain,
  );

export const openPage = (shop: OrderMall): Page => {
  const { hosts } = SITES[siteOf(shop)];
  const inChrome = services.chromePage(siteOf(shop));
  return inChrome ? tame(inChrome, hosts) : hiddenPage(SHOP, hosts, PLAIN.includes(shop));
};
