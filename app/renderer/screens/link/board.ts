/** How the user's logins are, in one line, and the one button that sets them right. */
import { between } from '../../frame/format.ts';
import { CRED_ONLY, linkProb } from '../../frame/links.ts';
import { showMsg } from '../../frame/messages.ts';
import { $, api, el, S } from '../../frame/state.ts';
import { count, countAny } from './count.ts';
import { isAtWork, linkStale } from './rules.ts';

/** The program logs in wherever the user is logged out. */
let fixing = false;

export function bindBoard(): void {
  $('linkFix').addEventListener('click', fixAll);
  api.onLinkProgress(({ text, step }) => showMsg('linkProg', text, step === 'end' ? 'ok' : 'run'));
}

async function fixAll(): Promise<void> {
  fixing = true;
  paintBoard();
  const { ok, text, message } = await api.linkFixAll();
  fixing = false;
  paintBoard();
  const news = text || message || '로그인하지 못했어요. 잠시 뒤 다시 시도해 주세요.';
  showMsg('linkProg', news, ok ? 'ok' : 'bad');
}

export function paintBoard(): void {
  const rows = S.links.filter(({ id }) => !CRED_ONLY.has(id));
  const linked = rows.filter(({ state }) => state === 'linked').length;
  const problems = rows.filter(linkProb).map(({ label }) => label);
  const others = rows.length - linked - problems.length;
  const stale = rows.filter(linkStale).length;

  const troubled = el('p');
  troubled.append(...between(problems, ' · '));
  $('linkBoard').replaceChildren(
    el('b', '', `로그인 ${linked}/${rows.length}`),
    count('연동됨', linked - stale, linked > stale ? 'ok' : 'off'),
    ...countAny('확인 오래됨', stale, 'ok'),
    ...countAny('확인 중', rows.filter(isAtWork).length, 'run'),
    count('다시 로그인 필요', problems.length, problems.length ? 'bad' : 'off'),
    ...countAny('연동 안 함', others, 'off'),
    troubled,
  );
  paintFix(problems.length + others);
  paintCount(`${linked}/${rows.length}`, problems);
}

function paintFix(open: number): void {
  const button = $<HTMLButtonElement>('linkFix');
  button.disabled = fixing || open === 0;
  if (fixing) button.textContent = '연결하는 중…';
  else button.textContent = open ? `풀린 곳 모두 로그인 (${open}곳)` : '모두 연동돼 있어요';
}

/** Beside the page's entry in the side panel. */
function paintCount(text: string, problems: string[]): void {
  const entry = $('linkCount');
  entry.textContent = text;
  entry.className = problems.length ? 'note tag bad' : 'note';
  entry.title = problems.length ? `다시 로그인 필요: ${problems.join(', ')}` : '로그인 연동 수';
  entry.hidden = S.links.length === 0;
}
