/** What every screen may ask about the user's logins on malls and markets. */
import type { LinkRow } from '../../contract/page.ts';
import { ring } from './bells.ts';
import { fmtTime } from './format.ts';
import { S } from './state.ts';
import type { Tone } from './top-bar.ts';

/** Credentials kept for other tools; they are never judged as a login. */
export const CRED_ONLY = new Set(['kreampartner']);

/** The site needs the user. */
export function linkProb(row: LinkRow): boolean {
  const { id, state, expired, saved, needsUser, refused, auto, blockedUntil } = row;
  if (CRED_ONLY.has(id)) return false;
  // Nobody has seen him logged in there yet, and the program could not do it for him.
  if (state === 'never') {
    return Boolean(needsUser || refused || auto === 'fail' || blockedUntil > Date.now());
  }
  return state === 'blocked' || state === 'unknown' || (state === 'unlinked' && (expired || saved));
}

/** Site id to the time until which that mall rests from automatic use. */
export const resting = new Map<string, number>();

/** How a site's login is shown at a glance. */
export function tbLinkState(row: LinkRow): { cls: Tone; text: string } {
  const until = resting.get(row.id) ?? 0;
  if (until > Date.now()) return { cls: 'warn', text: `${fmtTime(until)}까지 대기 중` };
  if (linkProb(row)) return { cls: 'bad', text: row.state === 'blocked' ? '사이트 제한' : '다시 로그인' };
  return row.state === 'linked' ? { cls: 'ok', text: '연동됨' } : { cls: '', text: '연동 안 함' };
}

const expiredLines = () =>
  S.links.filter(row => row.expired).map(row => `${row.label} 로그인 연동 해제 되었습니다.`);

export const paintExpired = () => ring('link', expiredLines());
