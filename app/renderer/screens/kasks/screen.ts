/** Places the asks of a sheet on KREAM, and shows what becomes of each line. */
import { change } from '../../../contract/change.ts';
import { type AskList, type AskProgress, type AskRun, canStart, MAY_STAND } from '../../../contract/page.ts';
import { jwDialog } from '../../frame/dialog.ts';
import { fmtNum } from '../../frame/format.ts';
import { hiddenLines } from '../../frame/hidden-lines.ts';
import { warnBusy } from '../../frame/jobs.ts';
import { showMsg } from '../../frame/messages.ts';
import { kbSec, reportOf } from '../../frame/runs.ts';
import type { Screen } from '../../frame/screen.ts';
import { $, api } from '../../frame/state.ts';
import { currentUser, onUserLeft } from '../../frame/user.ts';
import { whileChoosing } from '../../frame/waiting.ts';
import { KA, panel } from './state.ts';
import { bindTable, kaCounts, paintKa, paintLine } from './table.ts';

const HINT = '엑셀(.xlsx) 또는 CSV 파일: 모델번호 · 사이즈 · 판매희망가 · 입찰기한(일, 비우면 30일)';
const NOT_READ = '파일을 읽지 못했어요.';
const NOT_SAVED = '양식을 저장하지 못했어요.';
const NOT_PLACED = '등록하지 못했어요.';
/** A refusal says why, and a run brings what it has done: what brings neither has broken. */
const NOT_STARTED = '등록을 시작하지 못했어요.';
const OTHER_LINES = '그사이 등록할 줄이 바뀌어서 시작하지 않았어요. 확인하고 다시 눌러 주세요.';

let isKnown = false;

export const kasks: Screen = {
  bind() {
    bindTable();
    api.onKasks(kaProgress);
    $('kaPick').addEventListener('click', kaPick);
    $('kaTemplate').addEventListener('click', saveTemplate);
    $('kaStart').addEventListener('click', () => kaStart());
    $('kaStop').addEventListener('click', stop);
    $('kaPause').addEventListener('click', pause);
    $('kaClear').addEventListener('click', clear);
    onUserLeft(leave);
    showMsg('kaMsg', HINT);
  },
  /** Later visits keep the screen's own copy, which events keep current. */
  async enter() {
    if (isKnown) return;
    isKnown = true;
    kaSet(await api.kasksRows());
  },
  busy: () => KA.busy,
};

function kaSet({ file = '', rows }: Partial<AskList>): void {
  KA.rows = rows ?? [];
  KA.by = new Map(KA.rows.map(row => [row.key, row]));
  $('kaFile').textContent = file && `${file} ·`;
  paintKa();
}

// ---- the sheet ----------------------------------------------------------------------------------------------

async function kaPick(): Promise<void> {
  if (KA.busy) return;
  showMsg('kaMsg', '파일을 읽고 줄을 검사하는 중…', 'run');
  const reply = await whileChoosing('kaPick', api.kasksPick());
  if (!reply.ok) {
    if (!reply.canceled) showMsg('kaMsg', reply.message || NOT_READ, 'warn');
    else showHint();
    return;
  }
  $('kaRun').hidden = true;
  kaSet(reply);
  const faults = reply.rows.filter(({ error }) => error).length;
  const told = [`${fmtNum(reply.rows.length)}줄을 읽었어요.`];
  if (faults) told.push(`${fmtNum(faults)}줄은 검사에서 걸렸어요(상태 칸에 이유).`);
  if (reply.next)
    told.push(
      '한 번에 최대 10,000줄까지 읽어요.',
      `${reply.next}번째 줄부터는 칸 이름과 함께 새 파일로 올려 주세요.`,
    );
  told.push(...hiddenLines(reply.hidden).map(text => `${text}.`));
  const source = reply.source && ` 가격: ${reply.source}.`;
  showMsg('kaMsg', [told.join(' '), source], faults || reply.next ? 'warn' : 'ok');
}

function showHint(): void {
  $('kaMsg').className = 'msg';
  showMsg('kaMsg', KA.rows.length ? '' : HINT);
}

async function saveTemplate(): Promise<void> {
  const reply = await whileChoosing('kaTemplate', api.kasksTemplate());
  if (reply.ok) {
    showMsg('kaMsg', '양식 파일을 저장했어요. 채운 뒤 [파일 올리기]로 올려 주세요.', 'ok');
  } else if (!reply.canceled) showMsg('kaMsg', reply.message || NOT_SAVED, 'warn');
}

async function clear(): Promise<void> {
  if (KA.busy || !(await api.kasksClear()).ok) return;
  kaSet({});
  $('kaRun').hidden = true;
  showHint();
}

function leave(): void {
  endRun();
  kaSet({});
  $('kaRun').hidden = true;
  showHint();
}

// ---- the run ------------------------------------------------------------------------------------------------

function showRun(total: number): void {
  KA.busy = true;
  panel.begin({ total, done: 0, ok: 0, fail: 0, ms: 0 }, `총 ${fmtNum(total)}개 상품 중 0개 등록 중…`);
}

function endRun(): void {
  KA.busy = false;
  KA.ui = false;
  panel.end();
}

/** Without keys, every line that can be started. */
async function kaStart(given?: string[]): Promise<void> {
  const { rows } = KA;
  const keys = given ?? rows.filter(canStart).map(({ key }) => key);
  if (KA.busy || !keys.length) return;
  if (!(await warnBusy('kasks', 'KREAM 대량등록')) || KA.busy) return;
  if (!(await isSure(keys)) || KA.busy) return;
  // Keys are line numbers. The phone or a new file may have brought other lines while the question stood.
  if (rows !== KA.rows) return showMsg('kaMsg', OTHER_LINES, 'warn');

  const isHere = currentUser();
  KA.ui = true;
  showRun(keys.length);
  for (const key of keys) change(KA.by.get(key)!, { status: 'run', reason: '' });
  paintKa();
  const result = await api.kasksStart(keys, 1);
  if (!isHere()) return;
  endRun();
  // A refusal brings no lines: they are as they were before.
  kaSet(result.rows ? result : await api.kasksRows());
  if (result.ok) kaReport(result);
  else if (!result.message && 'results' in result) {
    panel.report(reportOf('대량 등록 결과', [NOT_PLACED], reasonsOf(result), repeatFailed()));
  } else panel.report([result.message || NOT_STARTED]);
}

function isSure(keys: string[]): Promise<boolean> {
  const again = keys.filter(key => KA.by.get(key)?.reason.endsWith(MAY_STAND)).length;
  const question = [`판매 입찰 ${fmtNum(keys.length)}개를 등록할까요?`];
  if (again) question.push(`이 중 ${fmtNum(again)}개는 이미 등록했을 수 있어요.`);
  return jwDialog('대량등록', question.join(' '), { ok: '등록', cancel: '취소', careful: again > 0 });
}

const STOPPED = '멈춤 버튼을 눌러 등록하지 않았어요.';

const reasonsOf = ({ results, notDone, stopReason }: AskRun) => [
  ...results.filter(({ status }) => status !== 'ok').map(({ reason }) => reason),
  ...notDone.map(() => stopReason || STOPPED),
];

function repeatFailed() {
  const again = KA.rows.filter(({ status, error }) => status === 'fail' && !error).map(({ key }) => key);
  if (!again.length) return undefined;
  return { label: `실패한 ${fmtNum(again.length)}개 다시 등록`, run: () => kaStart(again) };
}

function kaReport(run: AskRun): void {
  const { total, ok, fail, unsure, results, notDone, ms } = run;
  const failed = fail + unsure + notDone.length;
  const done = results.length;
  panel.total({ total, done, ok, fail: fail + unsure, ms, isOver: true });
  const sentences = [`총 ${fmtNum(total)}개 중 ${fmtNum(ok)}개 등록했어요.`];
  if (failed) sentences.push(`${fmtNum(failed)}개는 실패했어요.`);
  if (unsure) {
    sentences.push(`(그중 ${fmtNum(unsure)}개는 결과 확인이 필요해요 — KREAM 판매 내역에서 확인해 주세요)`);
  }
  sentences.push('·', `걸린 시간 ${kbSec(ms / 1000)}`);
  panel.report(reportOf('대량 등록 결과', sentences, reasonsOf(run), repeatFailed()));
}

// ---- how it goes --------------------------------------------------------------------------------------------

async function kaProgress(progress: AskProgress): Promise<void> {
  const { phase } = progress;
  if (phase === 'rows') {
    // So has the last report gone: it would start its lines again.
    $('kaRun').hidden = true;
    kaSet(progress);
  } else if (phase === 'resolve') {
    panel.say(`KREAM에서 상품 찾는 중… ${fmtNum(progress.done)} / ${fmtNum(progress.total)}개 모델`);
  } else if (phase === 'retry') panel.say(`실패한 ${fmtNum(progress.count)}개를 한 번 더 등록하는 중…`);
  else if (phase === 'register') showLine(progress);
  else if (KA.ui) return;
  else if (phase === 'start') {
    showRun(progress.total);
    kaSet(await api.kasksRows());
  } else {
    endRun();
    const { result } = progress;
    if (result.rows) kaSet(result);
    if (result.ok) kaReport(result);
  }
}

function showLine(progress: Extract<AskProgress, { phase: 'register' }>): void {
  const { fail, unsure, last } = progress;
  $('kaRun').hidden = false;
  const row = KA.by.get(last.key);
  if (row) {
    const { status, reason, kind, opts } = last;
    change(row, { status, reason, kind, ...(opts && { opts }) });
    paintLine(last.key);
  }
  panel.follow({ ...progress, fail: fail + unsure });
  kaCounts();
}

async function pause(): Promise<void> {
  if (!(await panel.togglePause(api.kasksPause))) return;
  paintKa();
  panel.say(
    panel.paused
      ? '일시 중지했어요. 사이즈 오류 줄은 지금 사이즈를 골라 두면 [다시 시작] 때 이어서 등록해요.'
      : '다시 시작했어요…',
  );
}

async function stop(): Promise<void> {
  panel.say('멈추는 중… (지금 등록하던 상품까지만)');
  await api.kasksStop();
}
