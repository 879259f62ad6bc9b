/** The run: it is started, held and stopped here, and may as well have been started from the phone. */
import type { AccountMode, StorageItem, StorageProgress, StorageRun } from '../../../contract/page.ts';
import { warnBusy } from '../../frame/jobs.ts';
import { $, api, el } from '../../frame/state.ts';
import { currentUser } from '../../frame/user.ts';
import { ksLabel, ksLog } from './log.ts';
import { ksCounts, ksSet, ksStatLine, paintKs, putRow } from './queue.ts';
import { KS, ksCan } from './state.ts';

const NOT_STARTED = '보관신청을 시작하지 못했어요.';
const SECOND_MS = 1000;

/**
 * Call this once. The browser ignores a second listener with the same function, but a second call
 * would leave another timer ticking, as the interval is never cleared. Progress events, clicks and
 * the timer all meet in the shared KS state.
 */
export function bindRun(): void {
  api.onKstore(ksProgress);
  $('ksStart').addEventListener('click', ksStart);
  $('ksPause').addEventListener('click', pause);
  $('ksStop').addEventListener('click', stop);
  // The time that has passed grows without any event from the run, so the status line is drawn
  // anew once a second. While KS.busy is false the tick does nothing.
  setInterval(() => {
    if (KS.busy) ksStatLine();
  }, SECOND_MS);
}

/**
 * Sets the flag and the button's word together, since pause() derives its next request from
 * KS.paused. If the two went apart, a click would ask for the opposite of what the button says.
 */
function sayPause(paused: boolean): void {
  KS.paused = paused;
  $('ksPause').textContent = paused ? '다시 시작' : '일시 중지';
}

/**
 * Switches the screen between running and idle. The start time is set only if it is still 0, so
 * calling this again during a run doesn't set the clock back; ksRunUi(false) leaves it alone, and
 * the 'done' event or a change of user clears it. Leaving out the second argument also takes back
 * a pause. paintKs comes last, after the new state is in KS.
 */
export function ksRunUi(busy: boolean, paused = false): void {
  // After a look at the other account the time goes on.
  if (busy) KS.startedAt ||= performance.now();
  KS.busy = busy;
  sayPause(paused);
  paintKs();
}

/**
 * Starts a run for the rows that can be started and waits for its final answer. Meanwhile
 * ksProgress paints the steps, and KS.startedHere tells it that the end will be reported from
 * here. With no startable row nothing happens, not even the warning.
 */
async function ksStart(): Promise<void> {
  // A function rather than a value, because it is asked twice: before the warning and again after
  // it. It refuses while this account runs, while an earlier start still waits for its answer, and
  // while the other account runs.
  const canStart = () => !KS.busy && !KS.startedHere && !KS.other;
  const keys = KS.rows.filter(ksCan).map(({ key }) => key);
  if (!canStart() || !keys.length) return;
  const { mode } = KS;
  // The user may take a while to answer the warning. By then a run may have begun from the phone
  // or the screen may show the other account, and the keys gathered above would belong to the
  // wrong queue. So both are checked again.
  if (!(await warnBusy('kstore', 'KREAM 보관신청')) || !canStart() || mode !== KS.mode) return;
  // Set before the request goes out, because progress events can arrive before its answer. With it
  // set, 'start' doesn't switch the screen a second time and 'done' leaves the report to this
  // method.
  KS.startedHere = mode;
  ksRunUi(true);
  // Taken before the wait, so that the check after it can tell whether the same user is still
  // here.
  const isHere = currentUser();
  const reply = await api.kstoreStart(keys, 1, mode);
  // After a change of user nothing may be painted or logged from the old run. KS.startedHere needs
  // no clearing on this path, as leave() in screen.ts has already set it to null.
  if (!isHere()) return;
  KS.startedHere = null;
  // The screen may have moved to the other account during the run. Then its rows and buttons stay
  // as they are, and only the log line below is written, under the account that the run belongs
  // to.
  if (mode === KS.mode) {
    ksRunUi(false);
    ksSet(reply);
  }
  if (reply.ok) ksReport(reply, mode);
  else ksLog(reply.message || NOT_STARTED, 'bad', mode);
}

/**
 * Asks for the opposite of the present state, but changes the button only from the answer. A
 * refused request therefore leaves the button as it was, and an answer that comes after a switch
 * of account is dropped, since KS.paused then speaks of the other one.
 */
async function pause(): Promise<void> {
  const { mode } = KS;
  const reply = await api.kstorePause(!KS.paused);
  if (!reply.ok || mode !== KS.mode) return;
  sayPause(reply.paused);
  ksLog(reply.paused ? '일시 중지' : '다시 시작', 'warn', mode);
}

/** The try that goes on comes to its end first. */
async function stop(): Promise<void> {
  // Logged before the request, so that the click shows an effect at once. KS.busy stays true here:
  // the screen becomes idle only through the 'done' event or the answer that ksStart waits for.
  ksLog('멈추는 중…', 'warn', KS.mode);
  await api.kstoreStop();
}

// ---- how it goes ----------------------------------------------------------------------------------------------

const ENDS: Record<string, string> = {
  done: '성공',
  unsure: '확인 필요',
  nocard: '카드 등록 필요',
  passed: '1차 통과 - 2차 진행중',
};

/**
 * Picks the closing words of a log line. The status decides first, then the kind, and the stage
 * only when neither is known. For example, status 'fail' with kind 'nocard' gives '카드 등록 필요'; with
 * a kind that ENDS doesn't hold and stage 'passed' it gives '2차 실패', and with another stage '1차
 * 실패'.
 */
function ksWord({ status, kind, message, stage }: StorageItem): string | HTMLElement {
  if (status === 'done' || status === 'unsure') return ENDS[status]!;
  if (kind === 'unregistered') {
    const word = el('span');
    // The reason sits in a span of its own, apart from the brackets, so '상품 정보 미등록' remains a
    // whole text, just as words.ts lists it. An empty message falls back to that text.
    word.append(el('span', '', '실패'), ' (', el('span', '', message || '상품 정보 미등록'), ')');
    return word;
  }
  return ENDS[kind] ?? (stage === 'passed' ? '2차 실패' : '1차 실패');
}

/**
 * Follows the same order as ksWord, status before kind, so colour and words agree. A first step
 * that has passed is still under way and gets 'run'; a missing card falls through to 'bad'.
 */
const toneOf = ({ status, kind }: StorageItem) => {
  if (status === 'done') return 'ok';
  if (status === 'unsure') return 'warn';
  return kind === 'passed' ? 'run' : 'bad';
};

/**
 * Takes the events of both accounts, whoever started the run. Log lines are always filed under the
 * event's own mode, while buttons and single rows change only if that account is on the screen.
 * Phases that return early are handled first; what is left at the end concerns one row.
 */
async function ksProgress(progress: StorageProgress): Promise<void> {
  const { mode, phase } = progress;
  const isShown = mode === KS.mode;
  if (phase === 'rows') {
    ksSet(progress);
    // A pause may have been set from the phone, so the button follows the event. Without a run on
    // the shown account there is nothing to pause, and the button is left alone.
    if (isShown && KS.busy) sayPause(progress.paused);
    return;
  }
  if (phase === 'rest') return ksLog(progress.message, 'warn', mode);
  if (phase === 'start') {
    // Overwrites the time that ksStart's call of ksRunUi may have set, so the clock counts from
    // the real start and not from the click.
    KS.startedAt = performance.now();
    ksLog(`보관신청 ${progress.total}건 시작`, 'run', mode);
    if (!isShown) {
      // Remembering the other account here is what makes canStart refuse and the screen's busy()
      // answer true, although KS.busy speaks only of the account shown.
      KS.other = mode;
      ksCounts();
    } else {
      // After a click on this screen ksStart has already switched the buttons. This is for runs
      // begun elsewhere, such as on the phone.
      if (!KS.startedHere) ksRunUi(true);
      // Lines that the server has refused say so at once: the run may last for hours.
      ksSet(await api.kstoreList(mode));
    }
    return;
  }
  if (phase === 'done') {
    // Must go back to 0, as ksRunUi keeps any other value and the next run would go on counting
    // from this one's start.
    KS.startedAt = 0;
    if (!isShown) {
      KS.other = '';
      ksCounts();
    }
    // ksStart receives the same end as the answer to its request and reports it. Going on here
    // would write the summary twice.
    if (KS.startedHere) return;
    const { result } = progress;
    if (isShown) {
      // Reached only for a run that wasn't started on this screen, which has no waiting ksStart to
      // make the buttons idle again.
      ksRunUi(false);
      ksSet(result);
    }
    if (result.ok) ksReport(result, mode);
    return;
  }

  const { row } = progress;
  if (row && phase === 'try') ksLog([`${progress.tries}번째 시도 :`, ksLabel(row)], 'run', mode);
  if (row && phase === 'item') ksLog([ksLabel(row), '-', ksWord(progress)], toneOf(progress), mode);
  // The log above keeps lines for either account, but the table holds the rows of the shown one
  // only, so a row from the other must not be put into it.
  if (row && isShown) putRow(row);
}

/**
 * Sums up a run in one log line. The number of successes is given even when it is 0, the other
 * counts only when they aren't. For example, done 3, unsure 0, fail 0 and left 2 give the parts
 * '보관신청 종료', '-', '성공 3건', '/', '남은 2건'. Each count is a part of its own, in the form that
 * words.ts has for it, such as '성공 {n}건'.
 */
function ksReport(run: StorageRun, mode: AccountMode): void {
  const { stopped, done = 0, unsure, fail, left, stopReason } = run;
  const parts = [stopped ? '보관신청 멈춤' : '보관신청 종료', '-', `성공 ${done}건`];
  if (unsure) parts.push('/', `확인 필요 ${unsure}건`);
  if (fail) parts.push('/', `실패 ${fail}건`);
  if (left) parts.push('/', `남은 ${left}건`);
  ksLog(parts, stopped ? 'warn' : 'ok', mode);
  // A separate line in the 'bad' tone, so the reason stands out from the summary, which is 'warn'
  // or 'ok'.
  if (stopReason) ksLog(stopReason, 'bad', mode);
}
