/** How fast programs may read malls and markets by themselves. Who was turned away somewhere has to wait. */
import {
  type AutoEventAnswer,
  type AutoEventBody,
  type AutoPolicy,
  PATHS,
  type PermitAnswer,
  type PermitBody,
  type PermitKind,
  type SignalAnswer,
  type SignalBody,
  type SignalKind,
} from '../../app/contract/server.ts';
import { type Area, type Office, perAccount } from './call.ts';
import type { readingsOffice } from './shared-readings.ts';

const MINUTE = 60_000;
const HOUR = 60 * MINUTE;

const POLICY: AutoPolicy = {
  limits: { urls_per_job: 27, items_per_url: 300, work_minutes: 60, break_minutes: 30, slow_ms: 12_000 },
  slow_ms: { ssg: 30_000 },
};
const INTERVAL_MS: Record<PermitKind, number> = { source: 1000, stage1: 1500, stage2: 1000 };

/** So long nobody reads on after it, in seconds; and so many of them within an hour are an end. */
const COOLDOWN: Partial<Record<SignalKind, { seconds: number; most: number }>> = {
  slow: { seconds: 60, most: 5 },
  rate_limit: { seconds: 120, most: 3 },
  blocked: { seconds: 300, most: 2 },
};
const MOST_LOGINS = 3;

export const permitOffice = (
  { clock }: Pick<Office, 'clock'>,
  { isKnown }: Pick<ReturnType<typeof readingsOffice>, 'isKnown'>,
) => {
  /** When each platform may be read again, and what was told of it. */
  const standing = perAccount(() => ({
    until: new Map<string, number>(),
    told: new Map<string, number[]>(),
  }));

  const permit = (
    until: Map<string, number>,
    { platform, kind, model_no = '' }: PermitBody,
  ): PermitAnswer => {
    const wait = (until.get(platform) ?? 0) - clock.now();
    if (wait > 0) return { allowed: false, reason: 'cooldown', retry_after_s: Math.ceil(wait / 1000) };
    return { allowed: true, interval_ms: INTERVAL_MS[kind], shared: isKnown(platform, model_no) };
  };

  /** How often it was told of within an hour, with this time. */
  const timesOf = (told: Map<string, number[]>, what: string) => {
    const lately = (told.get(what) ?? []).filter(at => clock.now() - at < HOUR);
    told.set(what, [...lately, clock.now()]);
    return lately.length + 1;
  };

  const calls: Area = {
    own: {
      [PATHS.autoPolicy]: () => POLICY,
      [`POST ${PATHS.autoPermit}`]: ({ account, body }) => permit(standing(account).until, body),
      [`POST ${PATHS.autoSignal}`]: ({ account, body }): SignalAnswer => {
        const { platform, kind } = body as SignalBody;
        const { until, told } = standing(account);
        const rule = COOLDOWN[kind];
        // Only the user can settle the others, and then it goes on at once.
        if (!rule) return { action: 'stop' };
        const times = timesOf(told, `${platform} ${kind}`);
        until.set(platform, clock.now() + rule.seconds * 1000);
        return { action: times >= rule.most ? 'stop' : 'go_on', cooldown_s: rule.seconds };
      },
      [`POST ${PATHS.autoEvent}`]: ({ account, body }): AutoEventAnswer => {
        const { platform, kind } = body as AutoEventBody;
        const { told } = standing(account);
        return { allowed: kind !== 'relogin' || timesOf(told, `${platform} login`) <= MOST_LOGINS };
      },
    },
  };
  return { calls };
};
