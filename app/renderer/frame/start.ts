/** The page's one entry: wires everything, then shows what the core knows. */
import { SCREENS } from '../screens/index.ts';
import { bindDialog } from './dialog.ts';
import { bindHealth, watchHealth } from './health.ts';
import { screens } from './screen.ts';
import { bindSide, startSide } from './side.ts';
import { syncSlot } from './slot.ts';
import { $, api, S } from './state.ts';

async function init(): Promise<void> {
  Object.assign(screens, SCREENS);
  bind();

  const state = await api.state();
  if (!state) return;
  const { prefs } = state;
  S.version = state.version;
  S.basis = prefs.poizonBasis;
  S.savedEmail = prefs.savedEmail;
  S.hasSavedPw = prefs.savePw && prefs.hasSavedPw;
  startSide(prefs);
  for (const screen of Object.values(screens)) screen?.start?.(state);
  watchHealth();
}

function bind(): void {
  bindDialog();
  bindHealth();
  bindSide();
  bindWindow();
  for (const screen of Object.values(screens)) screen?.bind?.();
}

function bindWindow(): void {
  document.addEventListener('click', event => {
    const target = event.target as Element;
    const mark = target.closest<HTMLElement>('[data-x]');
    if (mark) $(mark.dataset.x!)?.click();
    const help = target.closest<HTMLElement>('[data-help]');
    if (help) api.openHelp(help.dataset.help);
  });

  window.addEventListener('resize', () => {
    resetScroll();
    setTimeout(resetScroll, 300);
  });
  document.addEventListener('visibilitychange', () => {
    if (!document.hidden) resetScroll();
  });
  $('main').addEventListener('scroll', syncSlot, { passive: true });
  new ResizeObserver(syncSlot).observe($('main'));
}

/** Only the main column may scroll; the browser moves the rest when it brings a field into view. */
function resetScroll(): void {
  for (const part of [document.scrollingElement!, document.body, $('viewApp')]) {
    if (part.scrollTop || part.scrollLeft) part.scrollTo(0, 0);
  }
  syncSlot();
}

init();
