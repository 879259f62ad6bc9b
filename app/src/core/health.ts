/** What the server says of itself, and whether it still works with this version of the program. */
import type { HealthReply } from '../../contract/page.ts';
import type { HealthAnswer } from '../../contract/server.ts';

export const VERSION = /^\d{1,3}\.\d{1,3}\.\d{1,4}$/;

export const isOlder = (mine: string, min: string) => {
  const own = mine.split('.').map(part => Number(part) || 0);
  for (const [at, least] of min.split('.').map(Number).entries()) {
    const part = own[at] ?? 0;
    if (part !== least) return part < least;
  }
  return false;
};

/** `answer` is what came from the server, or none when nothing did. */
export const healthReply = (answer: Partial<HealthAnswer> | null, mine: string): HealthReply => {
  if (!answer) return { ok: false };
  const { version, terms_version, min_version } = answer;
  const min = min_version && VERSION.test(min_version) ? min_version : '';
  return {
    ok: true,
    version: version ?? '',
    terms: terms_version ?? '',
    old: min !== '' && isOlder(mine, min),
    min,
    mine,
  };
};
