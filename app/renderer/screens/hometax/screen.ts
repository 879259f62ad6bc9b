/** Cash receipts for KREAM sales at the tax site: at once for a range of days, or by a schedule. */
import type { HometaxFreq, HometaxStep, HometaxUpdate, HometaxView } from '../../../contract/page.ts';
import { rpDay } from '../../frame/date-range.ts';
import { showDialog } from '../../frame/dialog.ts';
import { cnt } from '../../frame/format.ts';
import { toast } from '../../frame/messages.ts';
import type { Screen } from '../../frame/screen.ts';
import { $, api } from '../../frame/state.ts';
import { whileBusy } from '../../frame/waiting.ts';
import { bindBot, tgoPaint } from './bot.ts';
import { field, htxPaint, htxSay, htxShow, paintFreq, toggleDay } from './paint.ts';
import { HTX } from './state.ts';

const MISSED =
  '앱이 꺼져 있는 동안 현금영수증 등록 예약 시간이 지났어요. [예약] → [즉시 등록]을 눌러 주세요.';
const NOTICE_MS = 9000;

export const hometax: Screen = {
  bind() {
    bindBot();
    api.onHtx(heard);
    $('kslHtx').addEventListener('click', htxOpen);
    $('htxClose').addEventListener('click', htxClose);
    $('htxRun').addEventListener('click', run);
    $('htxSave').addEventListener('click', save);
    $('htxDone').addEventListener('click', done);
    $('htxCancel').addEventListener('click', cancel);
    $('htxManual').addEventListener('change', saveManual);
    $('htxPlan').addEventListener('input', () => {
      HTX.isEdited = true;
    });
    $('htxFreq').addEventListener('click', ({ target }) => {
      const { value } = target as HTMLButtonElement;
      if (!value) return;
      HTX.isEdited = true;
      HTX.freq = value as HometaxFreq;
      paintFreq();
    });
    $('htxDays').addEventListener('click', ({ target }) => {
      const button = target as HTMLButtonElement;
      if (!button.value) return;
      HTX.isEdited = true;
      toggleDay(button);
    });
  },
  start() {
    htxShow();
  },
};

/** On which the range was offered last, and where it mostly ends. */
let lastDay = rpDay(new Date());

const MOST_DAYS = 90;

/**
 * Where this month is offered, the days since the last registration are, too: no later month would hold them. A range that
 * ended before the user has picked himself.
 */
function firstDay(): string {
  const from = field('kslFrom').value;
  const today = new Date();
  const [year, month, date] = [today.getFullYear(), today.getMonth(), today.getDate()];
  if (from !== rpDay(new Date(year, month, 1)) || field('kslTo').value < lastDay) return from;
  return [rpDay(new Date(year, month, date - MOST_DAYS)), HTX.st?.dueFrom ?? from, from].toSorted()[1]!;
}

function htxOpen(): void {
  if (!field('htxFrom').value) {
    field('htxFrom').value = firstDay();
    field('htxTo').value = field('kslTo').value || field('kslFrom').value;
  }
  // The program runs for weeks: the sales since then shall not be left without a receipt.
  const today = rpDay(new Date());
  if (field('htxTo').value === lastDay) field('htxTo').value = today;
  lastDay = today;
  // What was not saved the last time is gone.
  HTX.isEdited = false;
  if (HTX.st) htxPaint(HTX.st);
  showDialog('htx', true);
  htxShow();
  tgoPaint();
}

const htxClose = () => showDialog('htx', false);

// ---- a run --------------------------------------------------------------------------------------------------

async function run(): Promise<void> {
  const [start, end] = [field('htxFrom').value, field('htxTo').value];
  if (!start || !end) return htxSay('시작·종료 판매일을 골라 주세요.', 'warn');
  // The answer may take as long as the user's login there; the way to it comes step by step.
  field('htxRun').disabled = true;
  htxSay('시작하는 중…', 'run');
  const { ok, message } = await api.htxRun({ start, end });
  htxSay(message || (ok ? '' : '시작하지 못했어요.'), ok ? 'ok' : 'warn');
  await htxShow();
}

/** What the user should hear of wherever he is, and what changes the dialog's figures. */
const NOTICES: HometaxStep[] = ['login', 'wait_issue', 'pending', 'done', 'check', 'error'];
const TONES: Partial<Record<HometaxStep, 'ok' | 'warn'>> = {
  login: 'warn',
  wait_issue: 'ok',
  done: 'ok',
  pending: 'warn',
  check: 'warn',
  error: 'warn',
};

function heard(update: HometaxUpdate): void {
  if (update.phase === 'missed') {
    toast(MISSED, NOTICE_MS);
    return;
  }
  const { step, message } = update;
  htxSay(message, TONES[step] ?? 'run');
  if (!NOTICES.includes(step)) return;
  toast(message, NOTICE_MS);
  if (step !== 'login') htxShow();
}

// ---- the batch that waits for the user's press --------------------------------------------------------------

/** What the run has asked for is over: the line tells what was done instead. */
function showSettled(view: { ok: true } & HometaxView): void {
  htxSay('');
  htxShow(Promise.resolve(view));
}

async function cancel(): Promise<void> {
  const reply = await whileBusy('htxCancel', api.htxCancel());
  toast(
    reply.ok
      ? `발급 대기 ${cnt(reply.n)}을 취소했어요. 다음 등록 때 다시 들어가요.`
      : reply.message || '취소하지 못했어요.',
  );
  if (reply.ok) showSettled(reply);
}

async function done(): Promise<void> {
  const reply = await whileBusy('htxDone', api.htxDone());
  if (!reply.ok) return void toast(reply.message || '기록하지 못했어요.');
  const { n, left } = reply;
  const said = [`${cnt(n)}을 발급 완료로 기록했어요. 다음 등록부터 빼요.`];
  if (left) said.push(' ', `남은 ${cnt(left)}은 [즉시 등록]으로 이어서 올려 주세요.`);
  toast(said, left ? NOTICE_MS : 0);
  showSettled(reply);
}

// ---- the schedule -------------------------------------------------------------------------------------------

/** Counts for the next run of either kind. What else was changed waits for its button. */
async function saveManual(): Promise<void> {
  const tick = field('htxManual');
  if (!HTX.st) return htxShow();
  const { cfg } = HTX.st;
  const saving = api.htxSet({ ...cfg, includeManual: tick.checked });
  const { ok, message } = await saving;
  if (ok) return htxShow(saving);
  tick.checked = cfg.includeManual;
  toast(message || '저장하지 못했어요.');
}

async function save(): Promise<void> {
  const on = field('htxOn').checked;
  // Saved all the same, it would run at the usual time.
  if (on && !field('htxTime').checkValidity())
    return void toast('홈택스 이용시간(08~23시) 안에서 골라 주세요.');
  HTX.isEdited = false;
  const { freq, days, dom } = HTX;
  const [time, includeManual] = [field('htxTime').value, field('htxManual').checked];
  const saving = api.htxSet({ on, freq, days, dom, time, includeManual });
  htxShow(saving);
  const { ok, message } = await whileBusy('htxSave', saving);
  if (!ok) {
    HTX.isEdited = true;
    toast(message || '저장하지 못했어요.');
    return;
  }
  toast(on ? '현금영수증 등록 예약을 저장했어요.' : '예약을 껐어요.');
}
