/** How the user's logins are, in one line, and the one button that sets them right. */
import { jwDialog } from '../../frame/dialog.ts';
import { between } from '../../frame/format.ts';
import { CRED_ONLY, linkProb } from '../../frame/links.ts';
import { showMsg } from '../../frame/messages.ts';
import { $, api, atLogout, el, S } from '../../frame/state.ts';
import { count, countAny } from './count.ts';
import { overMany } from './over-many.ts';
import { isAtWork, linkStale, needsWindow } from './rules.ts';

/** The user has stopped it; what is under way still comes to its end. */
let stopping = false;

export function bindBoard(): void {
  $('linkFix').addEventListener('click', fixAll);
  $('linkStop').addEventListener('click', () => {
    api.linkLogin([]);
    stopping = overMany.fixing;
    if (stopping) showMsg('linkProg', '하던 로그인만 마치고 멈춰요.', 'run');
    else showMsg('linkProg');
    paintBoard();
  });
  api.onLinkProgress(({ text, step }) => showMsg('linkProg', text, step === 'end' ? 'ok' : 'run'));
  atLogout(() => showMsg('linkProg'));
  // What stays in sight below the news must know how high they are.
  const news = $('linkProg');
  const measure = () => $('page-link').style.setProperty('--news', `${news.offsetHeight}px`);
  new ResizeObserver(measure).observe(news);
}

/** What came of the last job stands where the sites with problems are named. */
export function forgetNews(): void {
  if (!overMany.fixing && !overMany.connecting) showMsg('linkProg');
}

/** Nobody expects a window for each of thirty sites, so the user hears of it first. */
async function mayOpenWindows(): Promise<boolean> {
  const rows = S.links.filter(needsWindow);
  if (rows.length < 2) return true;
  const news = [
    `${rows.length}곳은 직접 로그인해야 해서 로그인 창이 하나씩 열려요.\n`,
    ...(rows.every(linkProb) ? [] : ['아직 연동하지 않은 곳도 들어 있어요.\n']),
    '창을 닫으면 다음 창이 열리고, 이 화면의 [그만 열기]를 누르면 멈춰요.\n',
    '몇 곳만 로그인하려면 목록에서 체크하고 [로그인]을 눌러 주세요.',
  ];
  return jwDialog('풀린 곳 모두 로그인', news, { ok: '모두 로그인', cancel: '취소' });
}

async function fixAll(): Promise<void> {
  if (!(await mayOpenWindows())) return;
  overMany.fixing = true;
  paintBoard();
  const { ok, text, message } = await api.linkFixAll();
  overMany.fixing = stopping = false;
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

  const total = el('b', '', `로그인 ${linked}/${rows.length}`);
  total.title = 'KREAM 판매자센터는 계정만 저장하는 곳이라 세지 않아요.';
  const troubled = problems.length ? ['다시 로그인할 곳:', ' ', ...between(problems, ' · ')] : [];
  $('linkTroubled').replaceChildren(...troubled);
  $('linkBoard').replaceChildren(
    total,
    count('연동됨', linked - stale, linked > stale ? 'ok' : 'off'),
    ...countAny('확인 오래됨', stale, 'ok'),
    ...countAny('확인 중', rows.filter(isAtWork).length, 'run'),
    count('다시 로그인 필요', problems.length, problems.length ? 'bad' : 'off'),
    ...countAny('연동 안 함', others, 'off'),
  );
  paintFix(problems.length + others);
  paintQueue(S.links.filter(({ queued }) => queued).length);
  paintCount(`${linked}/${rows.length}`, problems);
}

function paintFix(open: number): void {
  const button = $<HTMLButtonElement>('linkFix');
  const { fixing, connecting } = overMany;
  button.ariaBusy = String(fixing);
  button.disabled = connecting || (!fixing && open === 0);
  for (const id of ['linkKakao', 'linkNaver']) $<HTMLButtonElement>(id).disabled = connecting || fixing;
  if (fixing || connecting) button.textContent = '연결하는 중…';
  else button.textContent = open ? `풀린 곳 모두 로그인 (${open}곳)` : '모두 연동돼 있어요';
}

/** Login windows that are still to come. Before the first of them, the saved accounts are tried. */
function paintQueue(waiting: number): void {
  $('linkQueue').hidden = waiting === 0 && (!overMany.fixing || stopping);
  $('linkQueued').hidden = waiting === 0;
  $('linkQueued').textContent = `열릴 로그인 창 ${waiting}개`;
}

/** Beside the page's entry in the side panel. */
function paintCount(text: string, problems: string[]): void {
  const entry = $('linkCount');
  entry.textContent = text;
  entry.className = problems.length ? 'note tag bad' : 'note';
  entry.title = problems.length ? `다시 로그인 필요: ${problems.join(', ')}` : '로그인 연동 수';
  entry.hidden = S.links.length === 0;
}
