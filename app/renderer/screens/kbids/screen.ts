/** Reads the user's sell bids at KREAM, narrows them down by name and deletes the chosen ones. */
import { change } from '../../../contract/change.ts';
import type { BidDeletion, BidProgress, BidRow } from '../../../contract/page.ts';
import { jwDialog } from '../../frame/dialog.ts';
import { cnt, fmtNum } from '../../frame/format.ts';
import { warnBusy } from '../../frame/jobs.ts';
import { showMsg } from '../../frame/messages.ts';
import { kbSec, reportOf, runPanel } from '../../frame/runs.ts';
import type { Screen } from '../../frame/screen.ts';
import { $, api } from '../../frame/state.ts';
import { currentUser, onUserLeft } from '../../frame/user.ts';
import { deletable, KB, kbCan } from './state.ts';
import { bindTable, kbCell, kbCounts, paintKb } from './table.ts';

const HINT = "KREAM 판매 내역의 '판매 입찰' 상품을 모두 가져와요(KREAM 로그인 필요).";
const NOT_READ = '판매 입찰을 읽지 못했어요.';
const NOT_FOUND = '조회하지 못했어요.';
const NOT_DELETED = '지우지 못했어요.';
/** A refusal says why, and a run brings what it has done: what brings neither has broken. */
const NOT_STARTED = '지우기를 시작하지 못했어요.';
const NOT_CHOSEN = '지울 입찰을 먼저 골라 주세요.';

const panel = runPanel('kb', '삭제');

let isKnown = false;
/** The list is being read. */
let isReading = false;

export const kbids: Screen = {
  bind() {
    bindTable();
    api.onKbids(kbProgress);
    onUserLeft(leave);
    showMsg('kbMsg', HINT);
    $('kbLoad').addEventListener('click', kbLoad);
    $('kbForm').addEventListener('submit', event => {
      event.preventDefault();
      kbApply();
    });
    $('kbDelSel').addEventListener('click', () => kbDelete([...KB.ticked]));
    $('kbDelAll').addEventListener('click', () => kbDelete(deletable()));
    $('kbStop').addEventListener('click', stop);
    $('kbPause').addEventListener('click', pause);
    $('kbAll').addEventListener('change', tickAll);
    $('kbRows').addEventListener('change', ({ target }) => {
      const tick = target as HTMLInputElement;
      const { id } = tick.closest('tr')!.dataset;
      if (tick.checked) KB.ticked.add(id!);
      else KB.ticked.delete(id!);
      kbCounts();
    });
  },
  /** The program may know a list that this page has not seen: the phone has read it, or the page was loaded anew. */
  async enter() {
    if (isKnown) return;
    isKnown = true;
    const rows = await api.kbidsRows();
    if (!rows.length || KB.rows.length) return;
    KB.rows = rows;
    await kbApply();
  },
  busy: () => KB.busy || isReading,
};

function leave(): void {
  isKnown = false;
  takeList([]);
  panel.end();
  setReading(false);
  paintKb();
  $('kbMsg').className = 'msg';
  showMsg('kbMsg', HINT);
}

function tickAll(): void {
  const on = $<HTMLInputElement>('kbAll').checked;
  KB.ticked = new Set(on ? deletable() : []);
  paintKb();
}

// ---- the list -----------------------------------------------------------------------------------------------

function setReading(on: boolean): void {
  isReading = on;
  KB.busy = on;
  $<HTMLButtonElement>('kbLoad').disabled = on;
  $<HTMLButtonElement>('kbApply').disabled = on;
  kbCounts();
}

/** Nothing is chosen from it yet, and the last run was about another one. */
function takeList(rows: BidRow[]): void {
  change(KB, { rows, filtered: false, lastFails: [] });
  KB.state.clear();
  KB.ticked.clear();
  KB.picked.clear();
  $('kbRun').hidden = true;
  $<HTMLInputElement>('kbKw').value = '';
}

async function kbLoad(): Promise<void> {
  if (KB.busy) return;
  isKnown = true;
  setReading(true);
  showMsg('kbMsg', 'KREAM 판매 입찰을 조회하는 중…', 'run');
  const isHere = currentUser();
  const reply = await api.kbidsLoad();
  if (!isHere()) return;
  setReading(false);
  if (!reply.ok) {
    showMsg('kbMsg', reply.message || NOT_READ, 'warn');
    return;
  }

  takeList(reply.rows);
  if (!KB.rows.length) {
    paintKb();
    if (reply.partial) showMsg('kbMsg', partlyRead(reply.want), 'warn');
    else showMsg('kbMsg', '판매 입찰 중인 상품이 없어요.', 'ok');
    return;
  }
  if (!(await kbApply())) return;
  const read = `판매 입찰 ${cnt(KB.rows.length)}을 가져왔어요(${(reply.ms / 1000).toFixed(1)}초)`;
  if (reply.partial) showMsg('kbMsg', `${read} — ${partlyRead(reply.want)}`, 'warn');
  else showMsg('kbMsg', `${read}.`, 'ok');
}

/** KREAM may not have said how many there are. */
const partlyRead = (want: number | null) =>
  want === null
    ? 'KREAM 목록을 끝까지 읽지 못했어요. 다시 조회해 주세요.'
    : `KREAM에는 ${cnt(want)}이라 일부만 읽혔어요. 다시 조회해 주세요.`;

/** The maker's server chooses; without words it chooses all. */
async function kbApply(): Promise<boolean> {
  if (KB.busy) return false;
  const keywords = $<HTMLInputElement>('kbKw').value;
  const words = keywords.trim();
  const isHere = currentUser();
  const reply = await api.kbidsSelect({ keywords });
  const rows = await api.kbidsRows();
  if (!isHere()) return false;
  if (!reply.ok) {
    showMsg('kbMsg', reply.message || NOT_FOUND, 'warn');
    // The list may have been read a moment ago.
    paintKb();
    return false;
  }
  // It has chosen from the latest list, which the price watch may have read.
  KB.rows = rows;
  KB.filtered = words !== '';
  KB.picked = new Set(reply.ids);
  KB.ticked.clear();
  const found = KB.filtered ? `'${words}' 조회 결과 ${cnt(reply.total)}` : `판매 입찰 ${cnt(KB.rows.length)}`;
  const most = cnt(reply.ids.length);
  showMsg('kbMsg', reply.capped ? `${found} (한 번에 최대 ${most}까지 지울 수 있어요).` : `${found}.`, 'ok');
  paintKb();
  return true;
}

/** From the phone. */
function takeChoice({ rows, ids }: { rows: BidRow[]; ids: string[] }): void {
  if (KB.busy) return;
  isKnown = true;
  KB.rows = rows;
  KB.picked = new Set(ids);
  KB.filtered = ids.length < rows.length;
  KB.ticked.clear();
  KB.state.clear();
  $<HTMLInputElement>('kbKw').value = '';
  showMsg('kbMsg', `판매 입찰 ${cnt(rows.length)}.`, 'ok');
  paintKb();
}

// ---- deleting -----------------------------------------------------------------------------------------------

function setRunning(on: boolean): void {
  KB.busy = on;
  for (const id of ['kbLoad', 'kbApply']) $<HTMLButtonElement>(id).disabled = on;
  paintKb();
}

async function kbDelete(ids: string[]): Promise<void> {
  const wanted = ids.filter(kbCan);
  if (KB.busy) return;
  // Those that have failed may not be among the ones that are shown now.
  if (!wanted.length) return showMsg('kbMsg', NOT_CHOSEN, 'warn');
  if (!(await warnBusy('kbids', 'KREAM 입찰 지우기')) || KB.busy) return;
  const total = wanted.length;
  const question = `판매 입찰 ${fmtNum(total)}개를 지울까요?`;
  const answers = { ok: '지우기', cancel: '취소', careful: true };
  if (!(await jwDialog('입찰 지우기', question, answers)) || KB.busy) return;

  setRunning(true);
  const nothingYet = { total, done: 0, ok: 0, fail: 0, skip: 0, ms: 0 };
  panel.begin(nothingYet, `총 ${fmtNum(total)}개 상품 중 0개 삭제 중…`);
  const workers = Number($<HTMLSelectElement>('kbWorkers').value) || 3;
  const isHere = currentUser();
  const result = await api.kbidsDelete(wanted, workers);
  if (!isHere()) return;
  panel.end();
  // Some were said to be deleted before a last look at KREAM's own list.
  if ('fails' in result)
    for (const { id, reason } of result.fails) KB.state.set(id, { status: 'fail', reason });
  setRunning(false);
  if (!result.ok) {
    return panel.report([result.message || ('fails' in result ? NOT_DELETED : NOT_STARTED)]);
  }
  takeAway(result);
  kbReport(result);
}

/** What is gone leaves the list. */
function takeAway({ gone, fails, notDone }: BidDeletion): void {
  const left = new Set(gone);
  KB.rows = KB.rows.filter(({ id }) => !left.has(id));
  for (const id of gone) {
    KB.picked.delete(id);
    KB.state.delete(id);
  }
  KB.lastFails = [...fails.map(({ id }) => id), ...notDone];
  KB.ticked.clear();
  paintKb();
  const rest = KB.rows.length;
  showMsg('kbMsg', rest ? `남은 판매 입찰 ${cnt(rest)}.` : '남은 판매 입찰이 없어요.', 'ok');
}

const STOPPED = '멈춤 버튼을 눌러 처리하지 않았어요.';

function kbReport({ total, ok, fail, skip, fails, notDone, stopReason, ms }: BidDeletion): void {
  const failed = fail + notDone.length;
  const done = total - notDone.length;
  panel.total({ total, done, ok, fail, skip, ms, isOver: true });
  const sentences = [`총 ${fmtNum(total)}개 중 ${fmtNum(ok)}개 삭제했어요.`];
  if (failed) sentences.push(`${fmtNum(failed)}개는 실패했어요.`);
  if (skip) sentences.push(`(${fmtNum(skip)}개는 이미 지워졌거나 판매 입찰 중이 아니에요)`);
  sentences.push('·', `걸린 시간 ${kbSec(ms / 1000)}`);
  const reasons = [...fails.map(({ reason }) => reason), ...notDone.map(() => stopReason || STOPPED)];
  const { lastFails } = KB;
  const again = lastFails.length
    ? { label: `실패한 ${fmtNum(lastFails.length)}개 다시 지우기`, run: () => kbDelete(lastFails) }
    : undefined;
  panel.report(reportOf('입찰 지우기 결과', sentences, reasons, again));
}

// ---- how it goes --------------------------------------------------------------------------------------------

function kbProgress(progress: BidProgress): void {
  if (progress.phase === 'chosen') takeChoice(progress);
  else if (progress.phase === 'load') {
    const { count, want } = progress;
    const of = want === null ? cnt(count) : `${fmtNum(count)} / ${cnt(want)}`;
    if (isReading) showMsg('kbMsg', `판매 입찰 조회 중… ${of}`, 'run');
  } else if (progress.phase === 'retry')
    panel.say(`실패한 ${fmtNum(progress.count)}개를 한 번 더 지우는 중…`);
  else if (progress.phase === 'verify') panel.say('KREAM 판매 입찰 목록에서 정말 지워졌는지 확인하는 중…');
  else showDeletion(progress);
}

function showDeletion(progress: Extract<BidProgress, { phase: 'delete' }>): void {
  const { last } = progress;
  KB.state.set(last.id, last);
  if (last.status !== 'fail') KB.ticked.delete(last.id);
  kbCell(last.id);
  panel.follow(progress);
}

async function pause(): Promise<void> {
  if (!(await panel.togglePause(api.kbidsPause))) return;
  panel.say(panel.paused ? '일시 중지했어요. [다시 시작]을 누르면 이어서 해요.' : '다시 시작했어요…');
}

async function stop(): Promise<void> {
  panel.say('멈추는 중… (지금 지우던 상품까지만)');
  await api.kbidsStop();
}
