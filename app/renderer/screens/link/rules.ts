/** What the list says about a site's login. */
import type { LinkRow, Stuck } from '../../../contract/page.ts';
import { SITES, type SiteId } from '../../../contract/sites.ts';
import { CRED_ONLY, linkProb } from '../../frame/links.ts';
import type { Tone } from '../../frame/top-bar.ts';
import { nameOf } from './providers.ts';

const LINK_FRESH_MS = 24 * 60 * 60_000;
const HOUR_MS = 60 * 60_000;

/** Linked, but the last look is long ago. */
export const linkStale = ({ state, checkedAt }: LinkRow) =>
  state === 'linked' && !(Date.now() - Date.parse(checkedAt ?? '') <= LINK_FRESH_MS);

/** Those that need the user come first. */
export function linkRank(row: LinkRow): number {
  if (linkProb(row)) return 0;
  return row.state === 'linked' ? 1 : 2;
}

/** Part of the sentences below, and translated with them. */
export function linkAgo(time: string | null): string {
  const minutes = Math.max(0, Math.round((Date.now() - Date.parse(time ?? '')) / 60_000));
  if (Number.isNaN(minutes)) return '';
  if (minutes < 1) return '방금'; // noi18n
  if (minutes < 60) return `${minutes}분 전`;
  if (minutes < 1440) return `${Math.round(minutes / 60)}시간 전`; // noi18n
  return `${Math.round(minutes / 1440)}일 전`;
}

/** Somebody is logging in: the user in a login window, or the program by itself. */
export const isLoggingIn = ({ busy, auto }: LinkRow) => busy || auto === 'trying';

/** Something goes on that a second login would disturb. */
export const isAtWork = (row: LinkRow) => row.checking || isLoggingIn(row);

/** The site has turned the program away, which keeps off until a set time. */
const isResting = ({ blockedUntil }: LinkRow) => blockedUntil > Date.now();

/** The program has no way in by itself. */
export const needsWindow = ({ id, state, saved, autoSupported, autoOn, refused }: LinkRow) =>
  !CRED_ONLY.has(id) && state !== 'linked' && !(saved && autoSupported && autoOn && !refused);

/** How much of the user's attention the row asks for. */
export function standingOf(row: LinkRow): Tone {
  if (linkProb(row)) return isResting(row) ? 'warn' : 'bad';
  return row.state === 'linked' || row.saved ? 'ok' : 'off';
}

export interface Said {
  text: string;
  tone: Tone | 'run';
}

/** In one word. */
export function stateOf(row: LinkRow): Said {
  if (row.checking) return { text: '확인 중…', tone: 'run' };
  if (isLoggingIn(row)) return { text: '로그인 중…', tone: 'run' };
  if (isResting(row)) return { text: '접속 제한', tone: 'warn' };
  if (row.state === 'linked') return { text: '연동됨', tone: 'ok' };
  const tone = linkProb(row) ? 'bad' : 'off';
  if (row.state === 'blocked') return { text: '다시 로그인', tone };
  if (row.state === 'unknown') return { text: '확인 필요', tone };
  return { text: '연동 안 됨', tone };
}

/** What the site's members log in with. */
export const accountOf = (id: string): string => SITES[id as SiteId]?.account ?? 'ID 또는 이메일';

/** The site would only call it a wrong password. */
export const isNoAccount = (id: string, user: string) => accountOf(id) === '이메일' && !user.includes('@');

const REFUSED = {
  bad: '아이디나 비밀번호가 맞지 않아요. 고쳐서 저장할 때까지 앱이 다시 보내지 않아요.',
  locked: '사이트가 로그인을 잠갔어요. 사이트에서 비밀번호를 바꾼 뒤 다시 저장해 주세요.',
  vain: '저장된 계정으로 로그인이 안 돼요. 다시 저장하거나 창 아이콘으로 직접 로그인해 주세요.',
};

/** What the user is wanted for; `way` is the name of his account's provider. */
const WANTED: Record<Stuck, (way: string) => string> = {
  site: () => '앱이 대신 로그인할 수 없었어요. 창 아이콘으로 직접 로그인해 주세요.',
  out: way => `${way} 로그인이 풀렸어요. 창 아이콘으로 ${way}에 직접 로그인해 주세요.`,
  approval: way => `${way}에서 본인 확인을 기다려요. 창 아이콘으로 로그인해 확인을 마쳐 주세요.`,
  consent: way => `${way} 화면에서 계정을 고르거나 동의해야 해요. 창 아이콘으로 로그인해 주세요.`,
};

/** What only the user can settle; it stays until he has. */
export function adviceOf({ state, busy, refused, needsUser, social, auto }: LinkRow): string {
  if (state === 'linked') {
    return busy ? '이미 로그인돼 있어요. 계정을 바꾸지 않으려면 로그인 창을 닫아 주세요.' : '';
  }
  const way = nameOf(social);
  if (refused === 'bad' && social) {
    return `저장된 ${way} 계정이 맞지 않아요. 계정을 고쳐 넣고 ${way} 아이콘을 눌러 주세요.`;
  }
  if (refused) return REFUSED[refused];
  if (needsUser) return WANTED[needsUser](way);
  if (auto !== 'fail' || !social) return '';
  return `로그인 화면에서 ${way} 버튼을 찾지 못했어요. 창 아이콘으로 직접 로그인해 주세요.`;
}

/** What the main button does: where the user types a code or everything himself, nothing is saved without logging in. */
export function saveLabel(row: LinkRow): string {
  if (row.viaChrome) return '크롬으로 로그인';
  return CRED_ONLY.has(row.id) || !row.autoSupported ? '로그인' : '저장';
}

/** All that the main button does. */
export function saveTitle({ id, autoSupported, autoOn, viaChrome }: LinkRow): string {
  if (CRED_ONLY.has(id)) return '아이디·비밀번호를 저장하고 로그인 창에 넣어 드려요(보안코드는 직접)';
  if (viaChrome) {
    return '크롬 창을 열어요. 그 창에서 직접 로그인하면 자동으로 연동돼요(아이디·비밀번호는 앱이 받지 않아요).';
  }
  if (!autoSupported) return '직접 로그인 — 사이트 로그인 창을 열어요(간편 로그인·추가 인증)';
  return autoOn
    ? '아이디·비밀번호 저장 — 바로 로그인하고, 풀리면 자동으로 다시 로그인해요'
    : '아이디·비밀번호 저장 — 바로 로그인해요';
}

/** In a sentence: what the user may want to know or do. */
export function noteOf(row: LinkRow): string {
  if (CRED_ONLY.has(row.id)) {
    return row.uid
      ? '계정 저장됨 · [로그인]을 누르면 아이디·비밀번호를 넣어 드려요(보안코드는 직접)'
      : '아이디·비밀번호 저장 전용 · 보안코드는 로그인 때 직접 입력';
  }
  const ago = linkAgo(row.checkedAt);
  const checked = row.state === 'linked' && ago ? `${ago} 확인` : '';
  if (row.viaChrome && checked) return checked;
  if (row.viaChrome) {
    return row.expired || row.state === 'blocked'
      ? '크롬 로그인이 풀렸어요. [크롬으로 로그인]을 눌러 주세요.'
      : '크롬 창에서 로그인하는 곳이에요.';
  }
  if (isResting(row)) {
    const hours = Math.ceil((row.blockedUntil - Date.now()) / HOUR_MS);
    return `사이트가 접속을 제한했어요 · 약 ${hours}시간 동안 앱이 자동으로 열지 않아요`;
  }
  if (row.state === 'blocked') return '로그인 확인이 안 됐어요. 창 아이콘으로 직접 로그인해 주세요.';
  if (row.expired) return '로그인이 풀렸어요.';
  return linkStale(row) ? `마지막 확인 ${ago || '모름'} · 쓸 때 다시 확인해요` : checked;
}
