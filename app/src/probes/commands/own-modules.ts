/** Runs the `dev-` modules beside this folder, as they stand on the disk now. */
import { writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { isBelow, SITES } from '../../../contract/sites.ts';
import { now } from '../../core/clock.ts';
import { PARTNER } from '../../kream/marks/every-page.ts';
import { holdTour } from '../../links/tour.ts';
import type { Order } from './order.ts';

export type Answer = Order['answer'];

const anew = (name: string, stamp: number | string = now()) => import(`../${name}.ts?${stamp}`);

const keep = (folder: string, name: string, result: unknown) =>
  writeFile(join(folder, `${name}.json`), JSON.stringify(result ?? null, null, 1));

export const runModule = async ({ said, folder, answer }: Order, name: string) => {
  const { run } = await anew(name);
  await keep(folder, name, await run(answer, said.devArgs ?? {}));
};

export const auditSocial = async ({ folder, answer }: Order, options: unknown) => {
  const release = holdTour();
  try {
    const { run } = await anew('dev-social-audit');
    await keep(folder, 'dev-social-audit', await run(answer, options));
  } finally {
    release();
  }
};

export const auditLogins = async ({ folder, answer }: Order) => {
  const { run } = await import('../dev-login-audit.ts');
  await keep(folder, 'dev-login-audit', await run(answer));
};

// ---- modules that are told by the environment ---------------------------------------------------------------

const tell = (hooks: Record<`JW_${string}`, string | undefined>) => {
  for (const [name, value] of Object.entries(hooks)) {
    if (value === undefined) delete process.env[name];
    else process.env[name] = value;
  }
};

const addressesIn = (given: unknown[]) => given.filter(one => typeof one === 'string');
const hostOf = (address = '') => URL.parse(address)?.hostname ?? '';

/** Which edition of the partner centre's module is in use. */
let edition = '';
export const renewPartnerModule = () => {
  edition = String(now());
  return { reloaded: true };
};

export const probePartner = async ({ said, answer }: Order, given: unknown[]) => {
  tell({ JW_PEDIT: said.partnerEdit === true ? '1' : undefined });
  const { probe } = await anew('dev-partner-probe', edition);
  await probe(
    addressesIn(given).filter(address => URL.parse(address)?.origin === PARTNER),
    answer,
  );
};

const { kream, kreampartner, poizon, poizonp, ...malls } = SITES;
const SHOPS = [...Object.values(malls), poizon].flatMap(({ hosts }) => hosts);
const POIZONS = /poizon\.com|dewu\.com/;

/** Whose interfaces are of interest. */
const hostPattern = (first: string, hostRe: unknown) => {
  if (POIZONS.test(first)) return POIZONS.source;
  if (typeof hostRe === 'string') return hostRe;
  const domain = SHOPS.find(known => isBelow(first, [known])) ?? SHOPS[0]!;
  return domain.split('.')[0]!;
};

export const probeShops = async ({ said, answer }: Order, given: unknown[]) => {
  tell({
    JW_SCROLLS: String(Number(said.scrolls ?? 0)),
    JW_LINKRE: typeof said.linkRe === 'string' ? said.linkRe : undefined,
    JW_SKIP: String(Number(said.skip ?? 0)),
  });
  const known = addressesIn(given).filter(address => isBelow(hostOf(address), SHOPS));
  const { probe } = await anew('dev-shop-probe');
  await probe(known, answer, hostPattern(hostOf(known[0]), said.hostRe));
};
