/** The user's logins at a glance: the top bar's pill and its pop-up, from which a lapsed one can be renewed. */
import type { LinkRow, MallRest } from '../../contract/page.ts';
import { CRED_ONLY, paintExpired, resting, tbLinkState } from './links.ts';
import { toast } from './messages.ts';
import { go } from './navigation.ts';
import { $, api, el, S } from './state.ts';
import { type Tone, tbClose, tbSet, wirePopUp } from './top-bar.ts';

interface Line {
  row: LinkRow;
  cls: Tone;
  text: string;
}

const REPAINT_MS = 60_000;

export function bindLinkStatus(): void {
  wirePopUp('tbLink', 'linkPop', tbPaintLinks);
  api.onLinks(showLinks);
  api.onSsgRest(showRest);
  api.onChromeDone(({ label, message }) => toast(`${label}: ${message}`, 7000));
  // A mall's rest ends without any event.
  setInterval(tbPaintLinks, REPAINT_MS);
}

export function showLinks(rows: LinkRow[]): void {
  S.links = rows;
  paintExpired();
  tbPaintLinks();
}

/** A guarded mall has asked the program to pause. */
function showRest({ site, until }: MallRest): void {
  if (until) {
    resting.set(site || 'ssg', until);
    tbPaintLinks();
  }
  const mall = site === 'ssf' ? 'SSF' : 'SSG';
  toast(
    `${mall}가 접속을 잠시 제한했어요. ${restEnd(until)}까지 자동 소싱·실시간 탐지·재고 조회·최저가 찾기에서 ${mall}만 쉬어요. 풀린 뒤 [로그인]으로 직접 로그인해 주세요.`,
    9000,
  );
}

/** Part of the sentence above, and translated with it. */
function restEnd(until: number): string {
  const end = new Date(until);
  if (!until || Number.isNaN(end.getTime())) return '30분 뒤'; // noi18n
  // noi18n
  return `${end.getHours()}시 ${String(end.getMinutes()).padStart(2, '0')}분`;
}

function tbPaintLinks(): void {
  const rows = S.links.filter(row => !CRED_ONLY.has(row.id));
  if (rows.length === 0) return;
  const lines = rows.map(row => ({ row, ...tbLinkState(row) }));
  const count = (tone: Tone) => lines.filter(({ cls }) => cls === tone).length;
  const [ok, warn, bad] = [count('ok'), count('warn'), count('bad')];
  tbSet('tbLink', `연동 ${ok}/${rows.length}`, bad ? 'bad' : warn ? 'warn' : 'ok');
  $('tbLink').classList.toggle('unlinked', !ok);

  const counts = el('div', 'counts');
  counts.append(el('span', ok ? 'tag ok' : 'tag ok unlinked', `연동 ${ok}`));
  if (warn) counts.append(el('span', 'tag warn', `대기 중 ${warn}`));
  if (bad) counts.append(el('span', 'tag bad', `다시 로그인 ${bad}`));
  const more = el('button', 'btn sm wide', '플랫폼 로그인 화면 열기');
  more.type = 'button';
  more.addEventListener('click', () => {
    tbClose();
    go('link');
  });
  $('linkPop').replaceChildren(counts, ...markets(lines), ...malls(lines), more);
}

const markets = (lines: Line[]) => [
  el('h3', '', '시세 비교'),
  ...lines.filter(({ row }) => row.group !== 'shop').map(lineOf),
];

/** Only the malls that need a look; while all is well, how many there are. */
function malls(lines: Line[]): HTMLElement[] {
  const shops = lines.filter(({ row }) => row.group === 'shop');
  const troubled = shops.filter(({ cls }) => cls === 'warn' || cls === 'bad');
  if (troubled.length > 0) return [el('h3', '', '확인이 필요한 소싱 몰'), ...troubled.map(lineOf)];
  const linked = shops.filter(({ cls }) => cls === 'ok').length;
  return [el('h3', '', '소싱 몰'), el('p', 'note', `소싱 몰 ${linked}곳 연동돼 있어요.`)];
}

function lineOf({ row, cls, text }: Line): HTMLElement {
  const needsLogin = cls === 'bad' || cls === 'warn' || row.state !== 'linked';
  const line = needsLogin ? el('button', 'line') : el('div', 'line');
  const state = el('span', '', text);
  if (needsLogin) state.append(' · 로그인 ›');
  line.append(el('span', `tag ${cls || 'off'}`, row.label), state);
  if (line instanceof HTMLButtonElement) {
    line.type = 'button';
    line.title = `${row.label} 로그인`;
    line.addEventListener('click', () => {
      tbClose();
      if (row.viaChrome) logInByChrome(row);
      else logIn(row);
    });
  }
  return line;
}

/** While the window is open, this brings it to the front, and whoever has opened it hears how it went. */
export async function logInByChrome({ id, label, busy }: LinkRow): Promise<boolean> {
  toast(`${label}: 크롬 창에서 로그인해 주세요. 로그인되면 자동으로 연동돼요.`, 8000);
  const { ok, message } = await api.linkChrome(id);
  if (busy) return ok;
  toast(`${label}: ${message || '크롬 로그인을 마치지 못했어요.'}`, 7000);
  return ok;
}

async function logIn({ id, label, autoSupported, pwSaved, social }: LinkRow): Promise<void> {
  if (!autoSupported || !(pwSaved || social)) {
    const reply = await api.linkLogin([id]);
    if (!reply.ok) toast(reply.message || '로그인 창을 열지 못했어요.');
    return;
  }
  const { ok, result, message } = await api.autoLogin(id);
  if (result === 'ok') toast(`${label} 로그인했어요.`, 6000);
  else if (result)
    toast(`${label}: 로그인을 끝내지 못했어요. [플랫폼 로그인]에서 직접 로그인해 주세요.`, 6000);
  else if (!ok) toast(message || '로그인 창을 열지 못했어요.');
}
