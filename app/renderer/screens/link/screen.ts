/** The user's logins on markets and malls: how they are, and the accounts behind them. */
import { showLinks } from '../../frame/link-status.ts';
import type { Screen } from '../../frame/screen.ts';
import { api, S } from '../../frame/state.ts';
import { bindBoard, forgetNews, paintBoard } from './board.ts';
import { bindConnect, paintConnect } from './connect.ts';
import { arrangeList, paintList, showIcons } from './list.ts';
import { onAuto } from './notices.ts';
import { loadProviders } from './providers.ts';
import { initLinkBar, paintLinkBar } from './selection.ts';

const REPAINT_MS = 60_000;

export const link: Screen = {
  bind() {
    bindBoard();
    initLinkBar();
    bindConnect();
    // The frame, bound before the screens, has taken the list by then.
    api.onLinks(renderLinks);
    api.onLinkFavs(showIcons);
    api.onAuto(onAuto);
    // How long ago a login was checked changes by itself.
    setInterval(renderLinks, REPAINT_MS);
  },
  start: paintBoard,
  enter() {
    forgetNews();
    arrangeList();
    loadLinks();
    api.verifyLinks();
  },
};

function renderLinks(): void {
  paintBoard();
  if (S.page !== 'link') return;
  paintList();
  paintLinkBar();
  paintConnect();
}

let iconsAsked = false;

async function loadLinks(): Promise<void> {
  if (!iconsAsked) {
    iconsAsked = true;
    api.linkFavs().then(showIcons);
  }
  const [rows] = await Promise.all([api.links(), loadProviders()]);
  if (rows.length === 0) return;
  showLinks(rows);
  renderLinks();
}
