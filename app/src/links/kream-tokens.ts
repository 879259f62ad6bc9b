/**
 * KREAM keeps a login in two kinds of token. With stale ones its pages neither work nor ask for a new login, so they are
 * taken away once none can be renewed.
 */
import type { Cookie, Partition } from '../../../shell/types.ts';
import { isRecord } from '../../contract/page/convert.ts';
import { isBelow, SITES } from '../../contract/sites.ts';
import * as clock from '../core/clock.ts';

const NAME_ACCESS = /^_token\.local/;
const NAME_REFRESH = /^_refresh_token\.local/;

/** When the token ends, in seconds since 1970; null when it doesn't tell. */
export const expOf = (token: string): number | null => {
  try {
    const payload: unknown = JSON.parse(Buffer.from(token.split('.')[1] ?? '', 'base64url').toString());
    return isRecord(payload) && typeof payload.exp === 'number' ? payload.exp : null;
  } catch {
    return null;
  }
};

const isOwn = ({ domain }: Cookie) => isBelow(domain.replace(/^\./, ''), SITES.kream.hosts);

/** Says how many cookies it has removed. `now` in seconds. */
export const dropExpired = async (partition: Partition, now = clock.now() / 1000): Promise<number> => {
  const cookies = await partition.cookies().catch(() => []);
  const own = cookies.filter(isOwn);
  const renewals = own.filter(({ name }) => NAME_REFRESH.test(name));
  const isOver = ({ value }: Cookie) => (expOf(value) ?? Number.POSITIVE_INFINITY) < now;
  if (!renewals.length || !renewals.every(isOver)) return 0;

  const tokens = own.filter(({ name }) => NAME_REFRESH.test(name) || NAME_ACCESS.test(name));
  const removals = tokens.map(({ name, domain, path }) => partition.removeCookie({ name, domain, path }));
  const results = await Promise.allSettled(removals);
  return results.filter(({ status }) => status === 'fulfilled').length;
};
