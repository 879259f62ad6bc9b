/** What a wholesale price list would leave on both markets, model by model. */
import type { B2bView } from '../../../contract/page.ts';
import { jwDialog } from '../../frame/dialog.ts';
import { fmtNum } from '../../frame/format.ts';
import { hiddenLines } from '../../frame/hidden-lines.ts';
import { warnBusy } from '../../frame/jobs.ts';
import { showMsg, toggleBox } from '../../frame/messages.ts';
import { go } from '../../frame/navigation.ts';
import type { Screen } from '../../frame/screen.ts';
import { $, api } from '../../frame/state.ts';
import { whileBusy, whileChoosing } from '../../frame/waiting.ts';
import { b2bJob, clearJob, endText } from './job.ts';
import { paintB2 } from './paint.ts';
import { B2, b2S1On, keepS1 } from './state.ts';
import { bindTable } from './table.ts';

const NOT_READ = '파일을 읽지 못했어요.';
const NOT_SAVED = '저장하지 못했어요.';
const FORM_NOT_SAVED = '양식을 저장하지 못했어요.';
const STOPPING = '멈추는 중… (지금 읽던 품번까지만)';

/**
 * Views are taken in even while another screen is shown. This flag keeps them from being drawn
 * then; enter() catches up from B2.st.
 */
let isOpen = false;
const b2Msg = (text?: string | string[], tone?: 'ok' | 'warn' | 'run') => showMsg('b2Msg', text, tone);
const stage1 = () => $<HTMLInputElement>('b2S1');

export const b2b: Screen = {
  bind() {
    // The table has to exist before the first view can be heard, because painting a view draws
    // through it.
    bindTable();
    api.onB2b(heard);
    $('b2Pick').addEventListener('click', pick);
    $('b2Form').addEventListener('click', saveForm);
    $('b2Opt').addEventListener('click', openOptions);
    $('b2S1').addEventListener('change', () => keepS1(stage1().checked));
    $('b2S1Go').addEventListener('click', () => go('settings'));
    $('b2Start').addEventListener('click', start);
    $('b2Again').addEventListener('click', recheck);
    $('b2Stop').addEventListener('click', stop);
    $('b2Clear').addEventListener('click', clear);
    $('b2Xlsx').addEventListener('click', saveBook);
  },
  enter() {
    isOpen = true;
    clearJob();
    // A view that is already known is painted at once; only a page that has heard nothing yet has
    // to ask for one.
    if (B2.st) paintB2();
    else look();
  },
  leave() {
    isOpen = false;
  },
  busy: () => B2.st?.running === true,
};

const hasLines = ({ total, bad }: B2bView) => total > 0 || bad.length > 0;

/**
 * Takes in each view that the program sends by itself. It settles the badge and the message right
 * away, and leaves the costly drawing to paintSoon().
 */
function heard(view: B2bView): void {
  // Read before B2.st is replaced: the end of a run shows only in the change from a running view
  // to one that isn't.
  const before = B2.st;
  const ended = before?.running && !view.running;
  // Tells an answer still awaited in look() that it has become older than what is known.
  B2.heard += 1;
  B2.st = view;
  b2bJob(view);
  // The last account's list has gone: what was said of it goes, too, even while its last models are still being read.
  if (!hasLines(view)) {
    // An empty view in the middle of a run keeps the stopping message. Otherwise the message is
    // cleared only if the view before was running or had lines, so one empty view after another
    // doesn't wipe a message that came from elsewhere, such as a file that couldn't be read.
    if (view.running) b2Msg(STOPPING, 'run');
    else if (before && (before.running || hasLines(before))) b2Msg();
  } else if (ended) b2Msg(endText(view), 'ok');
  paintSoon();
}

let isDue = false;

/** Thousands of lines have just been read; drawing them at once would hold the page. */
function paintSoon(): void {
  // Views that come while a paint is waiting share it. The paint reads B2.st when it runs, so the
  // latest view is the one drawn and those between are skipped.
  if (isDue) return;
  isDue = true;
  setTimeout(() => {
    // Reset before painting, so an error while drawing can't block all later paints. isOpen is
    // checked here and not when the timer is set, since the user may have left in between.
    isDue = false;
    if (isOpen) paintB2();
  });
}

/** The program may know a list that this page has not seen. */
async function look(): Promise<void> {
  // The count at the time of asking dates the answer. If it was 4 and a view is heard during the
  // wait, it becomes 5 and the answer is dropped, or it would put an older state over a newer one.
  const { heard } = B2;
  const view = await api.b2bState();
  if (!view || heard !== B2.heard) return;
  B2.st = view;
  paintB2();
}

// ---- the list -----------------------------------------------------------------------------------------------

async function pick(): Promise<void> {
  // The reply feeds the message only. B2.st isn't set here; the table changes when the new list
  // arrives as a view in heard().
  const reply = await whileChoosing('b2Pick', api.b2bPick());
  if (!reply.ok) {
    // Closing the file dialog is no failure, so whatever message stood there stays.
    if (!reply.canceled) b2Msg(reply.message || NOT_READ, 'warn');
    return;
  }
  $('b2Card').scrollTop = 0;
  const { file, total, bad, capped, hidden, sizesAcross, untaxed } = reply;
  const told = [`${file}: 조회할 품번 ${fmtNum(total)}개`];
  if (bad.length) told.push(`확인이 필요한 줄 ${fmtNum(bad.length)}개(표 아래)`);
  if (capped) told.push('한 번에 3,000줄까지만');
  told.push(...hiddenLines(hidden));
  if (sizesAcross)
    told.push('사이즈별 칸은 모두 가장 좋은 사이즈로 계산해요(정확히 보려면 사이즈마다 한 줄씩)');
  if (untaxed) told.push('부가세 별도 가격이라 10%를 더 내야 해요');
  // Puts a separator between the parts without joining them: ['a', 'b'] becomes ['a', ' · ', 'b'].
  // The parts written here have their own entries in words.ts, which a single joined sentence
  // would no longer match.
  const parts = told.flatMap((part, at) => (at ? [' · ', part] : part));
  // Hidden lines are told but don't change the tone by themselves.
  const tone = bad.length || capped || sizesAcross || untaxed ? 'warn' : 'ok';
  // With no model to look up, what was found is still told, but without the invitation to start.
  if (!total) return b2Msg(parts, 'warn');
  b2Msg(
    [...parts, '. ', 'KREAM·POIZON 을 동시에 읽어 품번 1개에 5~10초쯤 걸려요. [조회 시작]을 눌러 주세요.'],
    tone,
  );
}

async function saveForm(): Promise<void> {
  const reply = await whileChoosing('b2Form', api.b2bTemplate());
  if (reply.ok) {
    b2Msg('양식을 저장했어요. 품번·사이즈·수량·도매가를 채워 [파일 올리기]로 올려 주세요.', 'ok');
  } else if (!reply.canceled) b2Msg(reply.message || FORM_NOT_SAVED, 'warn');
}

async function clear(): Promise<void> {
  const question = '도매 리스트와 분석 결과를 모두 지울까요?';
  if (!(await jwDialog('표 비우기', question, { ok: '표 비우기', cancel: '취소' }))) return;
  const reply = await whileBusy('b2Clear', api.b2bClear());
  if (reply.ok) b2Msg('표를 비웠어요.', 'ok');
}

async function saveBook(): Promise<void> {
  const reply = await whileChoosing('b2Xlsx', api.b2bXlsx());
  if (reply.ok) b2Msg(`결과 ${fmtNum(reply.n)}줄을 엑셀 파일로 저장했어요.`, 'ok');
  else if (!reply.canceled) b2Msg(reply.message || NOT_SAVED, 'warn');
}

// ---- which models are read in full --------------------------------------------------------------------------

function openOptions(): void {
  toggleBox('b2Box', 'b2Opt');
  // toggleBox() has run, so hidden is already the new state. The rules are fetched at each
  // opening, as they may have been changed in the settings since.
  if (!$('b2Box').hidden) b2S1Paint();
}

/**
 * The box is ticked before the wait, so it shows the kept choice at once; the rules follow when
 * the settings arrive, and stay empty if there are none.
 */
async function b2S1Paint(): Promise<void> {
  stage1().checked = b2S1On();
  const { settings } = await api.feesGet();
  $('b2S1Txt').textContent = '';
  if (!settings) return;
  const { kream_rec_min_trades: trades, poizon_rec_basis: basis } = settings;
  // Anything but 'kr' is taken as the worldwide basis, and this choice decides both the number and
  // the word shown with it.
  const isKorean = basis === 'kr';
  const sales = isKorean ? settings.poizon_rec_kr_min : settings.poizon_rec_global_min;
  // A minimum of 0 counts as none. With trades 100 and sales 0 the text reads 'KREAM 총 판매량 100건 이상
  // · POIZON 기준 없음'.
  const rules = [
    trades ? `KREAM 총 판매량 ${fmtNum(trades)}건 이상` : 'KREAM 기준 없음',
    sales
      ? `POIZON 최근 30일 ${isKorean ? '한국' : '글로벌'} 판매량 ${fmtNum(sales)}건 이상`
      : 'POIZON 기준 없음',
  ];
  $('b2S1Txt').textContent =
    `설정 탭의 1차 기준: ${rules.join(' · ')} (둘 중 하나만 넘어도 통과${trades || sales ? '' : ' · 기준이 없어 모두 읽어요'})`;
}

// ---- the run ------------------------------------------------------------------------------------------------

async function start(): Promise<void> {
  b2Msg();
  if (!(await warnBusy('b2b', 'B2B 도매 마진 분석'))) return;
  // The checkbox is given its state only when the options are opened. While they are hidden it may
  // never have been set, so the kept choice counts instead.
  const isOn = $('b2Box').hidden ? b2S1On() : stage1().checked;
  const reply = await whileBusy('b2Start', api.b2bStart({ stage1: isOn }));
  if (!reply.ok) b2Msg(reply.message || '조회를 시작하지 못했어요.', 'warn');
  else if (B2.st?.running) {
    // Told only while the run is still on. A short run may be over before the reply gets here, and
    // this text would then cover the result that heard() has shown.
    b2Msg('조회 중이에요. 다른 화면으로 가도 계속돼요. KREAM·POIZON 숨은 창이 동시에 읽어요.', 'run');
  }
}

async function recheck(): Promise<void> {
  b2Msg();
  const reply = await whileBusy('b2Again', api.b2bRecheck());
  if (!reply.ok) b2Msg(reply.message || '다시 확인을 시작하지 못했어요.', 'warn');
  else if (B2.st?.running) {
    b2Msg(
      `수익 품번 ${fmtNum(reply.n)}개를 저장된 시세 없이 KREAM·POIZON 에서 지금 시세로 다시 읽어요. 품번 1개에 10~20초쯤 걸려요.`,
      'run',
    );
  }
}

/**
 * Only asks, and doesn't wait. The model being read is finished first; heard() replaces this
 * message once a view comes that is no longer running.
 */
function stop(): void {
  api.b2bStop();
  b2Msg(STOPPING, 'run');
}
