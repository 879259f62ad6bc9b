/** Whether the maker's server can be reached, and whether it still accepts this version of the program. */
import { toast } from './messages.ts';
import type { PageId } from './pages.ts';
import { $, api, atLogout, S } from './state.ts';

/** The status lines, and whether each names the program's version. */
const LINES: readonly [id: string, withVersion: boolean][] = [
  ['loginSrv', true],
  ['signupSrv', true],
  ['homeSrv', false],
];

const POLL_MS = 30_000;
/** While it is away somebody may be waiting for it. */
const AWAY_POLL_MS = 10_000;
/** A server that has not answered by then is no longer called connected. */
const SLOW_MS = 2500;

let isAway = false;
let next: ReturnType<typeof setTimeout> | undefined;
let looking: Promise<void> | undefined;
/** What could not be loaded, and the page that the user had open. */
const unloaded = new Map<() => unknown, PageId>();

export function bindHealth(): void {
  $('awayAgain').addEventListener('click', lookAgain);
  atLogout(() => {
    unloaded.clear();
  });
  $('oldGet').addEventListener('click', () => api.openHelp('download'));
  $('oldLater').addEventListener('click', () => ($('oldBar').hidden = true));
}

export function watchHealth(): void {
  refreshHealth();
  setInterval(refreshHealth, POLL_MS);
}

/** Loads it again as soon as the server is back, unless another page is open by then: each one loads what it needs. */
export function whenBack(load: () => unknown): void {
  unloaded.set(load, S.page);
  refreshHealth();
}

export function refreshHealth(): Promise<void> {
  looking ??= look().finally(() => {
    looking = undefined;
  });
  return looking;
}

export async function isServerAway(): Promise<boolean> {
  if (!isAway) await refreshHealth();
  return isAway;
}

async function look(): Promise<void> {
  const slow = setTimeout(() => {
    for (const [id] of LINES) say(id, '서버 확인 중…', 'run');
  }, SLOW_MS);
  const health = await api.health();
  clearTimeout(slow);
  const reachable = health?.ok === true;
  for (const [id, withVersion] of LINES) paintSrv(id, reachable, withVersion);
  takeAway(!reachable);
  if (!health?.ok || !health.old) return;
  $('oldText').textContent =
    `지금 쓰는 v${health.mine} 버전은 오래돼 오류가 날 수 있어요. 새 버전을 받아 설치해 주세요.`;
  $('oldBar').hidden = false;
}

function takeAway(away: boolean): void {
  clearTimeout(next);
  if (away) next = setTimeout(refreshHealth, AWAY_POLL_MS);
  if (away === isAway) return;
  isAway = away;
  $('awayBar').hidden = !away;
  if (away) return;
  const loads = [...unloaded];
  unloaded.clear();
  for (const [load, page] of loads) if (page === S.page) load();
}

async function lookAgain(): Promise<void> {
  const button = $('awayAgain');
  button.ariaBusy = 'true';
  await refreshHealth();
  button.ariaBusy = null;
  if (isAway) toast('아직 서버에 연결할 수 없어요. 인터넷 연결을 확인해 주세요.');
}

function paintSrv(id: string, reachable: boolean, withVersion: boolean): void {
  const version = withVersion ? ` · v${S.version}` : '';
  if (reachable) say(id, `서버 연결됨${version}`, 'ok');
  else say(id, '서버에 연결할 수 없어요', 'bad');
}

function say(id: string, text: string, tone: 'ok' | 'bad' | 'run'): void {
  const line = $(id);
  if (!line) return;
  line.className = `tag note ${tone}`;
  line.textContent = text;
}
