/** What the malls are called. */
import { isBelow, SITES, siteIdOf } from '../../contract/sites.ts';

const MALLS = Object.entries(SITES).filter(([, { kind }]) => kind !== '리셀 플랫폼');

/** By an address, too, these go by their short names. */
const SHORTENED = ['galleria', 'hmall'];

/** Without a leading www; empty when the address cannot be read. */
export const hostOf = (address: string) => URL.parse(address)?.hostname.replace(/^www\./, '') ?? '';

export function platformName(address: string): string {
  const host = hostOf(address);
  const [id, mall] = MALLS.find(([, { hosts }]) => isBelow(host, hosts)) ?? [];
  if (!id || !mall) return host || '소싱처';
  return (SHORTENED.includes(id) && mall.short) || mall.label;
}

/** Of a mall or market, by any of its ids, where room is scarce. */
export function mallName(id: string): string {
  const site = siteIdOf(id);
  return site ? (SITES[site].short ?? SITES[site].label) : id;
}
