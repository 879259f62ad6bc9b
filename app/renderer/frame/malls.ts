/** What the malls are called. */
import { isBelow, SITES, siteIdOf } from '../../contract/sites.ts';

const MALLS = Object.entries(SITES).filter(([, { kind }]) => kind !== '리셀 플랫폼');

const SHOP_LABEL: Record<string, string> = {
  ...Object.fromEntries(MALLS.map(([id, { label }]) => [id, label])),
  galleria: '갤러리아',
};
const BY_ADDRESS: Record<string, string> = { ...SHOP_LABEL, hmall: 'H몰' };

/** Without a leading www; empty when the address cannot be read. */
export const hostOf = (address: string) => URL.parse(address)?.hostname.replace(/^www\./, '') ?? '';

export function platformName(address: string): string {
  const host = hostOf(address);
  const [id] = MALLS.find(([, { hosts }]) => isBelow(host, hosts)) ?? [];
  return id ? BY_ADDRESS[id]! : host || '소싱처';
}

/** Of a mall or market, by any of its ids, where room is scarce. */
export function mallName(id: string): string {
  const site = siteIdOf(id);
  return site ? (SITES[site].short ?? SITES[site].label) : id;
}
