/** The dialog of the browser helper, an extension for the user's own Chrome. */
import type { HelperStatus } from '../../../contract/page.ts';
import { showDialog } from '../../frame/dialog.ts';
import { recall, remember } from '../../frame/memory.ts';
import { showMsg } from '../../frame/messages.ts';
import type { Screen } from '../../frame/screen.ts';
import { $, api, S } from '../../frame/state.ts';
import { type Tone, tbSet } from '../../frame/top-bar.ts';
import { whileBusy } from '../../frame/waiting.ts';

/**
 * A change made in Chrome, outside the app, can take up to 15 seconds to show here. Opening the
 * dialog and the connect and disconnect buttons paint without waiting for the next round.
 */
const POLL_MS = 15_000;
/**
 * The delay gives the first helperPaint() time to answer, since introduce() goes by the install
 * button that it sets.
 */
const INTRO_MS = 6000;
/**
 * Marks that the introduction has been shown. Under another key it would come once more to users
 * who have already seen it.
 */
const INTRO_KEY = 'jw-helper-intro-v1';

export const helper: Screen = {
  bind() {
    $('tbHelper').addEventListener('click', () => helperOpen(true));
    $('helperClose').addEventListener('click', () => helperOpen(false));
    $('helperInstall').addEventListener('click', install);
    $('helperConnect').addEventListener('click', connect);
    $('helperDisconnect').addEventListener('click', disconnect);
    // Painted right away because setInterval calls for the first time only after a full interval.
    helperPaint();
    setInterval(helperPaint, POLL_MS);
    setTimeout(introduce, INTRO_MS);
  },
};

function helperOpen(open: boolean): void {
  showDialog('helper', open);
  // Closing ends here. Only an opened dialog needs its note reset and its state asked for again.
  if (!open) return;
  showMsg('helperNote');
  helperPaint();
}

/** Shows itself once, as soon as it can be installed and nothing else lies over the page. */
function introduce(): void {
  // The button carries the last known storeReady, so no further request is needed. This runs once
  // per start: if another dialog is open at that moment nothing is remembered, and the
  // introduction gets its next chance at the next start.
  if (S.modal || $<HTMLButtonElement>('helperInstall').disabled) return;
  // Where nothing lasts it would come at every start.
  if (recall(INTRO_KEY) === null && remember(INTRO_KEY, '1')) helperOpen(true);
}

// ---- its state --------------------------------------------------------------------------------------------

async function helperPaint(): Promise<void> {
  const status = await api.helperStatus();
  // Without a status the last painted state stays, rather than turning into "not connected".
  if (!status) return;
  const [tone, text] = describe(status);
  tbSet('tbHelper', '브라우저 도우미', tone);
  // An empty tone stands for "not connected" and becomes the class "off", while the top bar is
  // given the empty tone itself.
  $('helperState').className = `tag ${tone || 'off'}`;
  $('helperState').textContent = text;
  // The two buttons can show together. Paired but not connected, as when Chrome is closed, the
  // user may either disconnect or connect again; with neither only connect is left, and with both
  // only disconnect.
  $('helperDisconnect').hidden = !(status.paired || status.connected);
  $('helperConnect').hidden = status.paired && status.connected;
  $<HTMLButtonElement>('helperInstall').disabled = !status.storeReady;
  $('helperInstall').textContent = status.storeReady ? '웹스토어에서 설치' : '웹스토어 검토 중';
}

/**
 * The first match wins, so the order is the ranking: a live connection hides the other two flags,
 * and a pairing in progress comes before one already set up.
 */
function describe({ connected, pairing, paired }: HelperStatus): [tone: Tone, text: string] {
  if (connected) return ['ok', '연결됨 — 직접 끊지 않는 한 계속 자동으로 연결돼요.'];
  if (pairing) return ['warn', '연결 대기 중 — 크롬에 확장이 설치돼 있으면 곧 연결돼요.'];
  if (paired) return ['warn', '연결 설정됨 — 크롬이 켜지면 자동으로 연결돼요.'];
  return ['', '연결 안 됨'];
}

// ---- its buttons ------------------------------------------------------------------------------------------

const IN_OWN_CHROME =
  '앱 전용 크롬 창이 열렸어요(평소 쓰는 크롬과 별개예요). [Chrome에 추가]를 누른 뒤, 나이키는 [플랫폼 로그인]에서 [로그인]을 눌러 그 창에서 로그인해 주세요.';
const IN_USERS_CHROME = '크롬에서 확장 페이지가 열렸어요. [Chrome에 추가]를 눌러 주세요.';

async function install(): Promise<void> {
  const reply = await whileBusy('helperInstall', api.helperInstall());
  // A dedicated window is separate from the user's own Chrome, so its text also tells them to log
  // in there.
  if (reply.ok) showMsg('helperNote', reply.dedicated ? IN_OWN_CHROME : IN_USERS_CHROME);
  else showMsg('helperNote', reply.message || '열지 못했어요.');
}

async function connect(): Promise<void> {
  const { ok } = await whileBusy('helperConnect', api.helperConnect());
  showMsg(
    'helperNote',
    ok
      ? '연결 중이에요. 크롬에 확장이 설치돼 있으면 잠시 뒤 자동으로 연결돼요.'
      : '연결을 시작하지 못했어요.',
  );
  // Painted after a failure too, so the state shown beside the note is the present one.
  helperPaint();
}

async function disconnect(): Promise<void> {
  const { ok } = await whileBusy('helperDisconnect', api.helperDisconnect());
  // A failed disconnect leaves the note and the buttons as they were, so it can be pressed again.
  if (!ok) return;
  showMsg('helperNote', '연결을 끊었어요. 다시 쓰려면 [앱과 연결]을 눌러 주세요.');
  helperPaint();
}
