/** Looks at the user's logins, and hands the program a wholesale price list. */
import { join } from 'node:path';
import { load } from '../../b2b/run.ts';
import { now } from '../../core/clock.ts';
import { SHOP } from '../../core/embedded-views.ts';
import { readSheet } from '../../core/sheet-read.ts';
import { verifyOne } from '../../links/keeping.ts';
import { checkedAt, stateOf } from '../../links/link-states.ts';
import { byId } from '../../links/sites.ts';
import type { Order } from './order.ts';

/**
 * An unknown id throws before anything is looked up. The state is read only after the check has
 * ended, because the answer comes from the noted login state and not from what `verifyOne`
 * returns.
 */
export const verifySite = async (_order: Order, id: string) => {
  if (!byId(id)) throw new Error(`no site ${id}`);
  await verifyOne(id);
  return { verifyOne: id, state: stateOf(id), at: checkedAt(id) };
};

const DAY_S = 86_400;

/** What the cookies say stays with the site. */
export const listCookies = async ({ tools }: Order, domain: string) => {
  // When the cookies can't be read the list is empty, so `n: 0` may also mean a failed read.
  const cookies = await tools.app
    .partition(SHOP)
    .cookies({ domain })
    .catch(() => []);
  // `expires` counts seconds and `now()` milliseconds. With 129,600 seconds left this gives 1 day;
  // a cookie already past its time gives a negative number.
  const daysUntil = (expires: number) => Math.floor((expires - now() / 1000) / DAY_S);
  const list = cookies.map(({ name, domain, expires, httpOnly, value }) => ({
    name,
    domain,
    session: expires === undefined,
    httpOnly,
    len: value.length,
    days: expires === undefined ? null : daysUntil(expires),
  }));
  return { cookieNames: domain, n: list.length, list };
};

export const loadPriceList = async ({ folder }: Order, name: string) => {
  // A sheet that can't be read is itself the answer, and nothing is loaded.
  const sheet = await readSheet(join(folder, name));
  return { b2bFile: sheet.ok ? await load(sheet) : sheet };
};
