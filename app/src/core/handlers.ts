/** The page's requests that concern the application itself. */
import type { Desktop, MainWindow } from '../../../shell/types.ts';
import { isRecord } from '../../contract/page/convert.ts';
import type { LinkRow, SettablePrefs, SingleListItem, SiteViewState } from '../../contract/page.ts';
import { healthReply } from './health.ts';
import { HELP_LINKS } from './help-links.ts';
import { handle } from './requests.ts';
import * as client from './server-client.ts';
import * as store from './store.ts';

export interface Services {
  version: string;
  desktop: Pick<Desktop, 'notify' | 'openExternal'>;
  /** There is one whenever its page asks something. */
  getWin: () => MainWindow | null;
  site: () => SiteViewState;
  list: () => SingleListItem[];
  links: () => LinkRow[];
  /** Takes whatever the page reported and lays the views accordingly. */
  setSlot: (report: unknown) => void;
}

const MAX_ZOOM = 1.4;
const DEFAULT_TITLE = 'Pelvane';

/**
 * Anything but a real boolean gives undefined, which `settable` takes as not given; a string such
 * as `'true'` is not converted.
 */
const onOff = (value: unknown) => (typeof value === 'boolean' ? value : undefined);

/** The only preferences that the page may change, and what is taken of the given value. */
const SETTABLE: { [K in keyof SettablePrefs]-?: (value: unknown) => SettablePrefs[K] } = {
  sidebarHidden: onOff,
  autoLite: onOff,
  poizonBasis: value => store.POIZON_BASIS.find(basis => basis === value),
  // Unknown groups are dropped one by one. An empty array still counts as a value: it means that
  // nothing is collapsed.
  collapsed: value =>
    Array.isArray(value) ? value.filter(group => store.GROUPS.includes(group)) : undefined,
};

/**
 * Walks through SETTABLE, not through the patch, so a key that is not listed there never reaches
 * the store. `{ autoLite: true, sidebarHidden: 'yes', other: 1 }` becomes `{ autoLite: true }`.
 */
const settable = (patch: Record<string, unknown>): SettablePrefs => {
  const accepted = Object.entries(SETTABLE).map(([name, accept]) => [name, accept(patch[name])]);
  return Object.fromEntries(accepted.filter(([, value]) => value !== undefined));
};

export const init = ({ version, desktop, getWin, site, list, links, setSlot }: Services) => {
  // Everything is asked for anew at each request. Of the saved password the page learns only
  // whether there is one.
  handle('state', () => ({
    auth: client.publicState(),
    site: site(),
    list: list(),
    prefs: { ...store.getPrefs(), hasSavedPw: store.hasSecret() },
    version,
    links: links(),
  }));

  handle('health', async () => healthReply(await client.health(), version));
  handle('setPrefs', patch => (isRecord(patch) ? store.setPrefs(settable(patch)) : null));
  handle('slot', setSlot);
  handle('links', links);

  handle('zoom', async factor => {
    // Held between 1 and MAX_ZOOM: 0.8 becomes 1 and 2 becomes 1.4. The reply carries the zoom
    // that was really set, which may differ from the one asked for.
    const zoom = Math.min(MAX_ZOOM, Math.max(1, factor));
    await getWin()!.setZoom(zoom);
    return { ok: true, zoom };
  });

  handle('notify', (title, body) => {
    const win = getWin()!;
    // Whoever has the window in front needs no notification, and the page is told that none was
    // shown.
    if (win.focused) return { ok: true, shown: false };
    win.flash(true);
    const clicked = () => void win.focus().catch(() => {});
    // Nobody waits for the notification, so `shown` means that it was requested; a failure is
    // swallowed. An empty title gives way to the default.
    desktop.notify({ title: title || DEFAULT_TITLE, body, clicked }).catch(() => {});
    return { ok: true, shown: true };
  });

  // The page names a key, never an address. `hasOwn` keeps out inherited names such as `toString`,
  // and for an unknown key nothing is opened.
  handle('openHelp', async key => ({
    ok: Object.hasOwn(HELP_LINKS, key) && (await desktop.openExternal(HELP_LINKS[key]!)),
  }));
};
