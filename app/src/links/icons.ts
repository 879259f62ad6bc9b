/** The sites' icons for the list of logins. Each is fetched once, and again when its site shows a new one. */
import type { Page } from '../../../shell/types.ts';
import type { SiteIcons } from '../../contract/page/links.ts';
import { SITES } from '../../contract/sites.ts';
import { now, sleep, within } from '../core/clock.ts';
import { SHOP } from '../core/embedded-views.ts';
import { push } from '../core/requests.ts';
import { publicState } from '../core/server-client.ts';
import * as store from '../core/store.ts';
import { partition } from './browser.ts';
import { blockedUntil } from './login-guard.ts';
import { RECORDS, type SiteRecord } from './sites.ts';

const FILE = 'favicons.json';
const IMAGE = /^image\/(png|x-icon|vnd\.microsoft\.icon|svg\+xml|jpeg|gif|webp)$/;
const MOST_BYTES = 200 * 1024;
const FROM = 200;
const SEED_GAP_MS = 3000;
const LIMIT_MS = 30_000;

interface Icon {
  /** The image itself, as a data address. */
  src: string;
  at: number;
  from: string;
}

let known: Record<string, Icon> | null = null;
const icons = () => {
  known ??= store.read<Record<string, Icon>>(FILE, {});
  return known;
};

export const favAll = (): SiteIcons =>
  Object.fromEntries(Object.entries(icons()).map(([id, { src }]) => [id, src]));

/** Says whether there is an icon at that address, which is the site's from now on. */
export const favFetch = async (id: string, address: string): Promise<boolean> => {
  if (!address.startsWith('https://')) return false;
  const loading = within(LIMIT_MS, partition(SHOP).download(address), address);
  const file = await loading.catch(() => null);
  const [type = ''] = (file?.headers['content-type'] ?? '').split(/\s*;/);
  if (!file?.body.length || !IMAGE.test(type) || file.body.length > MOST_BYTES) return false;

  const src = `data:${type};base64,${file.body.toString('base64')}`;
  icons()[id] = { src, at: now(), from: address.slice(0, FROM) };
  store.write(FILE, icons());
  push('onLinkFavs', { [id]: src });
  return true;
};

const usualIcon = ({ id, loginUrl }: SiteRecord) =>
  new URL('/favicon.ico', id === 'kreampartner' ? SITES.kream.home : loginUrl).href;

/** Fetches the icons that are still missing, without haste. */
export const favSeed = async () => {
  for (const site of RECORDS) {
    const isKnown = site.alt || icons()[site.id];
    if (isKnown || blockedUntil(site.id) || !publicState().loggedIn) continue;
    await favFetch(site.id, usualIcon(site));
    await sleep(SEED_GAP_MS);
  }
};

/** In the page: where it says that its icons are. In a drawing such an element is no link. */
const readIcons = () =>
  [...document.querySelectorAll('link[rel~=icon]')].flatMap(link =>
    link instanceof HTMLLinkElement ? link.href : [],
  );

/** Takes the icon that a page shows, for the site that it belongs to then. */
export const favWatch = (page: Page, idOf: () => string) => {
  page.on('load-end', async () => {
    const id = idOf();
    const addresses = await page.run(readIcons, { private: true }).catch(() => []);
    const address = addresses.find(found => found.startsWith('https://'));
    if (id && address && icons()[id]?.from !== address.slice(0, FROM)) await favFetch(id, address);
  });
};
