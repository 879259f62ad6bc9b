/** The top bar: pills that show at a glance what works, and their pop-ups. */
import type { LiveScanState, TelegramStatus } from '../../contract/page.ts';
import { OVER_SLOT, syncSlot } from './slot.ts';
import { $, S } from './state.ts';

export type Tone = 'ok' | 'warn' | 'bad' | 'off' | '';

export function bindTopBar(): void {
  wirePopUp('chatMenu', 'chatPop');
  for (const entry of $('chatPop').querySelectorAll('button')) entry.addEventListener('click', tbClose);
  document.addEventListener('click', event => {
    if (!(event.target as Element).closest('.pop-top, .topbar [aria-controls]')) tbClose();
  });
  document.addEventListener('keydown', event => {
    if (event.key === 'Escape') tbClose();
  });
  // Its button has gone elsewhere.
  window.addEventListener('resize', tbClose);
}

/** A pill is out of sight until there is something to tell. */
export function tbSet(id: string, text: string, tone: Tone): void {
  const pill = $(id);
  pill.querySelector('span')!.textContent = text;
  pill.classList.remove('ok', 'warn', 'bad', 'off');
  if (tone) pill.classList.add(tone);
  pill.hidden = false;
}

export function tbPaintScan({ on, phase, found }: LiveScanState): void {
  if (!on) tbSet('tbScan', '실시간 탐지 · 꺼짐', 'off');
  else tbSet('tbScan', `실시간 탐지 · ${phase === 'run' ? `찾은 ${found || 0}` : '대기'}`, 'ok');
}

export function tbPaintTg({ connected, enabled }: TelegramStatus): void {
  if (!connected) tbSet('tbTg', '텔레그램 · 연결 안 됨', 'off');
  else if (enabled) tbSet('tbTg', '텔레그램 · 알림 켬', 'ok');
  else tbSet('tbTg', '텔레그램 · 꺼짐', 'off');
}

// ---- pop-ups ----------------------------------------------------------------------------------------------

export function wirePopUp(buttonId: string, popId: string, paint?: () => void): void {
  const button = $(buttonId);
  const pop = $(popId);
  button.addEventListener('click', () => {
    const opens = pop.hidden;
    tbClose();
    if (!opens) return;
    paint?.();
    pop.hidden = false;
    pop.style.left = '';
    if (!S.slotRect || pop.matches(OVER_SLOT)) pop.style.left = `${leftUnder(button, pop)}px`;
    button.ariaExpanded = 'true';
    syncSlot();
  });
}

/** An embedded page would cover it there: beside one, a pop-up stays at the right, over the detail, or the page gives way. */
function leftUnder(button: HTMLElement, pop: HTMLElement): number {
  const zoom = document.body.currentCSSZoom;
  const { right, width } = pop.getBoundingClientRect();
  return Math.min(button.getBoundingClientRect().left, right - width) / zoom;
}

export function tbClose(): void {
  for (const button of document.querySelectorAll('.topbar [aria-expanded=true]')) {
    button.ariaExpanded = 'false';
    $(button.getAttribute('aria-controls')!).hidden = true;
    syncSlot();
  }
}
