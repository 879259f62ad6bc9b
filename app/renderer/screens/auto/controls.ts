/** Starts and stops a run, and forgets what came of it. */
import { jwDialog } from '../../frame/dialog.ts';
import { fmtNum } from '../../frame/format.ts';
import { warnBusy } from '../../frame/jobs.ts';
import { toast } from '../../frame/messages.ts';
import { go } from '../../frame/navigation.ts';
import { $, api, el } from '../../frame/state.ts';
import { whileBusy } from '../../frame/waiting.ts';
import { say } from './address-line.ts';
import { AUTO, isBusy } from './job.ts';
import { pin } from './panel.ts';
import { openUrlPanel } from './url-panel.ts';

const REFUSAL_MS = 6000;
/**
 * How long the first press on the reset button stays valid, in milliseconds.
 */
const ARMED_MS = 3500;

/**
 * `forget` is the caller's way to drop its own results; clear() and reset() call it only after the
 * program has answered ok.
 */
export function bindControls(forget: () => void): void {
  // One button does both jobs, and isBusy() is asked at each press, not once when binding.
  $('btnAutoStart').addEventListener('click', () => (isBusy() ? stop() : start('btnAutoStart', false)));
  $('btnAutoResume').addEventListener('click', () => start('btnAutoResume', true));
  $('btnAutoReset').addEventListener('click', () => reset(forget));
  $('btnClear').addEventListener('click', () => clear(forget));
}

export function paintControls(): void {
  const { job } = AUTO;
  const runs = isBusy();
  const canResume = !runs && job?.resumable === true;
  const start = $<HTMLButtonElement>('btnAutoStart');
  // `job!` counts on isBusy() being true only while AUTO.job is set.
  const text = runs ? (job!.stopping ? '멈추는 중…' : '중지') : '시작';
  // The button's value remembers the text last painted, so icon and label are rebuilt only when it
  // changes, as from '시작' to '중지'. The icon needs no check of its own, since the text already
  // tells whether a run is on.
  if (start.value !== text) {
    start.value = text;
    const mark = el('i', `i ${runs ? 'i-stop' : 'i-play'}`);
    mark.ariaHidden = 'true';
    start.replaceChildren(mark, el('span', '', text));
  }
  start.disabled = runs && job!.stopping;
  // Start gives up its highlight while resuming is on offer.
  start.classList.toggle('pri', !runs && !canResume);
  $('btnAutoResume').hidden = !canResume;
  $<HTMLButtonElement>('btnAutoAdd').disabled = job?.running === true;
  $<HTMLButtonElement>('btnAutoReset').disabled = runs;
  $<HTMLButtonElement>('btnClear').disabled = runs || AUTO.items.size === 0;
}

async function stop(): Promise<void> {
  say();
  const reply = await api.autoStop();
  if (!reply.ok && reply.message) toast(reply.message);
}

async function start(pressed: string, resume: boolean): Promise<void> {
  say();
  if (!(await warnBusy('auto', '자동 소싱'))) return;
  // `pressed` is the id of the button that was used, as both start and resume come through here.
  const reply = await whileBusy(pressed, api.autoStart(resume));
  if (reply.ok) {
    // From now on the panel follows the run.
    pin(null);
    return openUrlPanel(false);
  }
  toast(reply.message || '시작하지 못했어요.', REFUSAL_MS);
  if (reply.openSettings) go('settings');
}

async function clear(forget: () => void): Promise<void> {
  const question = `찾은 상품 ${fmtNum(AUTO.items.size)}개를 리스트에서 모두 지울까요?`;
  if (!(await jwDialog('리스트 비우기', question, { ok: '리스트 비우기', cancel: '취소' }))) return;
  const reply = await whileBusy('btnClear', api.autoClearResults());
  if (reply.ok) forget();
  else toast(reply.message || '비우지 못했어요.');
}

// ---- the button that is pressed twice -----------------------------------------------------------------------

let disarming: ReturnType<typeof setTimeout> | undefined;

/**
 * Arms or disarms the reset button. The old timer is cleared first, so it can't cut a newer one
 * short. `disarming` doubles as the armed flag and must go back to undefined, which clearTimeout()
 * doesn't do. The timer passes `false` on to arm() itself.
 */
function arm(on: boolean): void {
  clearTimeout(disarming);
  disarming = on ? setTimeout(arm, ARMED_MS, false) : undefined;
  const button = $('btnAutoReset');
  button.textContent = on ? '정말 지울까요?' : '초기화';
  button.classList.toggle('quiet', !on);
  button.classList.toggle('danger', on);
}

async function reset(forget: () => void): Promise<void> {
  // The first press only arms. A second one 2 seconds later resets; after 4 seconds the 3500 ms
  // are over and it merely arms again.
  if (!disarming) return arm(true);
  // Disarmed before the request, so that a retry after a failure takes two presses again.
  arm(false);
  const reply = await whileBusy('btnAutoReset', api.autoResetJob());
  if (!reply.ok) return void toast(reply.message || '초기화하지 못했어요.');
  forget();
  toast('결과와 이어하기 상태를 지웠어요. 시작을 누르면 처음부터 확인해요.');
}
