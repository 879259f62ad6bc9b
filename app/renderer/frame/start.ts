/** The page's one entry: wires everything, then shows what the core knows. */
import '../screens/words.ts';
import '../i18n/index.ts';
import { SCREENS } from '../screens/index.ts';
import { bindBells } from './bells.ts';
import { bindCutTexts } from './cut-texts.ts';
import { bindDialog } from './dialog.ts';
import { bindHealth, watchHealth } from './health.ts';
import { bindLinkStatus, showLinks } from './link-status.ts';
import { openHelp } from './outside.ts';
import { hidePasswords } from './password.ts';
import { bindPlatforms } from './platforms.ts';
import { bindScanStatus, paintScan } from './scan-status.ts';
import { screens } from './screen.ts';
import { bindSide, startSide } from './side.ts';
import { bindSiteView, renderSite } from './site-view.ts';
import { syncSlot } from './slot.ts';
import { $, api, S } from './state.ts';
import { bindTopBar } from './top-bar.ts';
import { bindUpdateBar } from './update-bar.ts';
import { bindWaiting } from './waiting.ts';
import { keepColumnsWhole } from './whole-columns.ts';

async function init(): Promise<void> {
  Object.assign(screens, SCREENS);
  bind();

  const state = await api.state();
  if (!state) return;
  const { prefs } = state;
  S.version = state.version;
  S.basis = prefs.poizonBasis;
  S.use = { kream: prefs.useKream, poizon: prefs.usePoizon };
  startSide(prefs);
  api.scanState().then(paintScan);
  renderSite(state.site);
  showLinks(state.links);
  for (const screen of Object.values(screens)) screen?.start?.(state);
  watchHealth();
}

function bind(): void {
  bindWindow();
  bindWaiting();
  bindDialog();
  bindCutTexts();
  bindSide();
  bindBells();
  bindTopBar();
  bindLinkStatus();
  bindHealth();
  bindUpdateBar();
  bindPlatforms();
  bindSiteView();
  bindScanStatus();
  for (const screen of Object.values(screens)) screen?.bind?.();
  keepColumnsWhole();
}

/** The next button may have come under a key that is held: a question that nobody could read would have its answer. */
function pressOnce(event: KeyboardEvent): void {
  if (!event.repeat || !/^(Enter| )$/.test(event.key)) return;
  // Where nothing has the focus, the space bar leafs through the page.
  const free = event.key === ' ' ? 'body, :read-write' : 'textarea, [contenteditable]';
  if ((event.target as Element).matches(free)) return;
  event.preventDefault();
  event.stopImmediatePropagation();
}

function bindWindow(): void {
  document.addEventListener('submit', hidePasswords);
  document.addEventListener('keydown', pressOnce, { capture: true });
  document.addEventListener('keydown', event => {
    // Outside a field it would mark the whole program. The code is the same key in every language.
    const selectsAll = event.code === 'KeyA' && (event.ctrlKey || event.metaKey);
    if (selectsAll && !(event.target as Element).matches(':read-write, [readonly]')) event.preventDefault();
  });
  document.addEventListener('click', event => {
    const target = event.target as Element;
    const mark = target.closest<HTMLElement>('[data-x]');
    if (mark) $(mark.dataset.x!)?.click();
    const help = target.closest<HTMLElement>('[data-help]');
    if (help) openHelp(help.dataset.help);
  });

  window.addEventListener('resize', () => {
    resetScroll();
    setTimeout(resetScroll, 300);
  });
  document.addEventListener('visibilitychange', () => {
    if (!document.hidden) resetScroll();
  });
  $('main').addEventListener('scroll', syncSlot, { passive: true });
  const sizes = new ResizeObserver(syncSlot);
  for (const part of document.querySelectorAll('#main, .slot')) sizes.observe(part);
}

/** Only the main column may scroll; the browser moves the rest when it brings a field into view. */
function resetScroll(): void {
  for (const part of [document.scrollingElement!, document.body, $('viewApp')]) {
    if (part.scrollTop || part.scrollLeft) part.scrollTo(0, 0);
  }
  syncSlot();
}

init();
