/** Whether the maker's server can be reached, and whether it still accepts this version of the program. */
import { $, api, S } from './state.ts';

/** The status lines, and whether each names the program's version. */
const LINES: readonly [id: string, withVersion: boolean][] = [
  ['loginSrv', true],
  ['signupSrv', true],
  ['homeSrv', false],
];

const POLL_MS = 30_000;
/** A server that has not answered by then is no longer called connected. */
const SLOW_MS = 2500;

export function bindHealth(): void {
  $('oldGet').addEventListener('click', () => api.openHelp('download'));
  $('oldLater').addEventListener('click', () => ($('oldBar').hidden = true));
}

export function watchHealth(): void {
  refreshHealth();
  setInterval(refreshHealth, POLL_MS);
}

export async function refreshHealth(): Promise<void> {
  const slow = setTimeout(() => {
    for (const [id] of LINES) say(id, '서버 확인 중…', 'run');
  }, SLOW_MS);
  const health = await api.health();
  clearTimeout(slow);
  for (const [id, withVersion] of LINES) paintSrv(id, health?.ok === true, withVersion);
  if (!health?.ok || !health.old) return;
  $('oldText').textContent =
    `지금 쓰는 v${health.mine} 버전은 오래돼 오류가 날 수 있어요. 새 버전을 받아 설치해 주세요.`;
  $('oldBar').hidden = false;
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
