/** The maker's own notice bot at Telegram: linking it, and waiting until the user has begun its chat. */
import { toast } from '../../frame/messages.ts';
import { $, api } from '../../frame/state.ts';
import { whileBusy } from '../../frame/waiting.ts';

const POLL_MS = 3000;
/**
 * One poll every 3 seconds, 61 times, gives the user about 183 seconds to press start in the chat.
 * After that the polling ends without a message.
 */
const MOST_POLLS = 61;

const OPENED = '텔레그램이 열리면 [시작]을 눌러 주세요. 연결되면 여기 표시가 바뀌어요.';

/** Only one poll runs. */
let nextPoll: ReturnType<typeof setTimeout> | undefined;
let asked = 0;

/** Whether it is linked. */
export async function tgoPaint(): Promise<boolean> {
  // Each call takes a number before it waits. If a later call has begun meanwhile, this one leaves
  // the page alone but still returns its answer, which poll needs.
  const turn = ++asked;
  const reply = await api.tgoStatus();
  const isLinked = reply.ok && reply.linked;
  if (turn !== asked) return isLinked;
  $('tgoState').className = isLinked ? 'on' : '';
  $('tgoState').textContent = stateText(reply);
  $('tgoLink').hidden = isLinked;
  $('tgoUnlink').hidden = !isLinked;
  return isLinked;
}

function stateText({ ok, linked, ready }: Awaited<ReturnType<typeof api.tgoStatus>>): string {
  if (!ok) return '상태를 확인하지 못했어요.';
  if (linked) return '✓ 연결됨';
  return ready ? '연결 안 됨' : '준비 중';
}

export function bindBot(): void {
  $('tgoLink').addEventListener('click', link);
  $('tgoUnlink').addEventListener('click', unlink);
}

async function link(): Promise<void> {
  const { ok, message } = await whileBusy('tgoLink', api.tgoLink());
  if (!ok) {
    toast(message || '연결하지 못했어요.');
    return;
  }
  toast(OPENED, 8000);
  poll(MOST_POLLS);
}

/**
 * Counts down by calling itself with one less, and only after the answer is in, so slow answers
 * never overlap within one chain.
 */
function poll(left: number): void {
  clearTimeout(nextPoll);
  if (!left) return;
  nextPoll = setTimeout(async () => {
    // The timer that has just fired is still in nextPoll here. If link starts a new chain during
    // the wait, the two differ and this chain ends without a second toast.
    const own = nextPoll;
    const isLinked = await tgoPaint();
    if (own !== nextPoll) return;
    if (isLinked) toast('Pelvane 공식 알림봇과 연결됐어요.');
    else poll(left - 1);
  }, POLL_MS);
}

async function unlink(): Promise<void> {
  clearTimeout(nextPoll);
  const { ok, message } = await whileBusy('tgoUnlink', api.tgoUnlink());
  await tgoPaint();
  toast(ok ? '공식 알림봇 연결을 끊었어요.' : message || '연결을 끊지 못했어요.');
}
