/** Everywhere the background search for profitable products shows how it fares. */
import type { LiveScanState } from '../../contract/page.ts';
import { fmtTime } from './format.ts';
import { toast } from './messages.ts';
import { $, api, S } from './state.ts';
import { tbPaintScan } from './top-bar.ts';

const SCAN_TEXT: Record<LiveScanState['phase'], string> = {
  off: '꺼짐',
  run: '탐지 중',
  rest: '쉬는 중',
  wait: '자동 소싱 중이라 대기',
  idle: '대기',
};

export function bindScanStatus(): void {
  api.onScan(paintScan);
  api.onAuth(({ loggedIn }) => {
    if (loggedIn) api.scanState().then(paintScan);
  });
}

/** A user who never chose gets it switched on, once, and is there to be told. */
let autoTried = false;

export function paintScan(state: LiveScanState | null): void {
  if (!state) return;
  tbPaintScan(state);
  if (!state.chosen && !state.on && !autoTried && S.auth.loggedIn) {
    autoTried = true;
    switchOn();
  }
  $('scanBadge').hidden = !(state.on && state.phase === 'run');
  paintSwitches(state);
}

async function switchOn(): Promise<void> {
  const state = await api.scanSet(true);
  if (!state) return;
  paintScan(state);
  toast('실시간 수익 탐지를 켜 두었어요. 설정에서 언제든 끌 수 있어요.', 6000);
}

function paintSwitches(state: LiveScanState): void {
  const on = $<HTMLInputElement>('liveScan');
  if (!on) return;
  on.checked = state.on;
  const mine = $<HTMLInputElement>('liveScanMine');
  mine.checked = state.mine;
  mine.disabled = !state.on;
  const line = $('liveScanState');
  line.replaceChildren(...describeScan(state).flatMap((part, at) => (at ? [' · ', part] : [part])));
  line.className = `note ${state.on ? state.phase : 'off'}`;
}

/** In parts, so that each is translated by itself. */
export function describeScan({ on, phase, found, next_at, note }: LiveScanState): string[] {
  if (!on) return [SCAN_TEXT.off];
  // Switched on, it says `off` until its first round.
  const parts = [SCAN_TEXT[phase === 'off' ? 'idle' : phase] ?? SCAN_TEXT.idle];
  if (phase === 'run') parts.push(`찾은 상품 ${found || 0}`);
  else if (next_at && Date.parse(next_at) > Date.now()) parts.push(`다음 ${fmtTime(next_at)}`);
  if (note) parts.push(note);
  return parts;
}
