/** The user's preferences. What is stored may be old or edited by hand: every reading makes it whole again. */
import type { MarketUse } from '../../contract/page/sourcing.ts';
import type { PoizonBasis, Prefs, SidebarGroup } from '../../contract/page/types.ts';
import { read, write } from './user-files.ts';

const FILE = 'prefs.json';
const EMAIL_MOST = 200;

export const POIZON_BASIS: readonly PoizonBasis[] = ['avg30', 'cn'];
export const GROUPS: readonly SidebarGroup[] = ['src', 'kream'];

type Stored = { [K in keyof Prefs]?: unknown };

const on = (name: keyof Prefs) => (stored: Stored) => stored[name] === true;
const onUnlessOff = (name: keyof Prefs) => (stored: Stored) => stored[name] !== false;

const FIELDS: { [K in keyof Prefs]: (stored: Stored) => Prefs[K] } = {
  savedEmail: ({ savedEmail }) => (typeof savedEmail === 'string' ? savedEmail.slice(0, EMAIL_MOST) : ''),
  sidebarHidden: on('sidebarHidden'),
  poizonBasis: ({ poizonBasis }) => POIZON_BASIS.find(basis => basis === poizonBasis) ?? 'avg30',
  collapsed: ({ collapsed }) =>
    Array.isArray(collapsed) ? collapsed.filter(group => GROUPS.includes(group)) : [],
  savePw: on('savePw'),
  autoLogin: on('autoLogin'),
  useKream: onUnlessOff('useKream'),
  // One of the two markets always stays on.
  usePoizon: ({ usePoizon, useKream }) => usePoizon !== false || useKream === false,
  helperUserOff: on('helperUserOff'),
  helperDedicated: on('helperDedicated'),
  autoLite: on('autoLite'),
  // Older files know only the switch itself: where it is stored, the user has set it.
  liveScanChosen: ({ liveScanChosen, liveScan }) =>
    typeof liveScanChosen === 'boolean' ? liveScanChosen : typeof liveScan === 'boolean',
  liveScanMine: onUnlessOff('liveScanMine'),
  liveScan: on('liveScan'),
};

const normal = (stored: Stored) =>
  Object.fromEntries(
    Object.entries(FIELDS).map(([name, value]) => [name, value(stored)]),
  ) as unknown as Prefs;

export const getPrefs = (): Prefs => normal(read(FILE, {}));

export const marketUse = (): MarketUse => {
  const { useKream: kream, usePoizon: poizon } = getPrefs();
  return { kream, poizon };
};

export const setPrefs = (patch: Partial<Prefs>): Prefs => {
  const stored = read(FILE, {});
  write(FILE, { ...stored, ...normal(stored), ...patch });
  return getPrefs();
};
