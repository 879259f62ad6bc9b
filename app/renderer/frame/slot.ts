/** Tells the core where the current page's embedded view belongs. The view itself lies above the page. */
import type { SlotReport } from '../../contract/page.ts';
import type { PageId } from './pages.ts';
import { $, api, type Edges, S } from './state.ts';

const SLOTS = { sourcing: 'siteSlot', auto: 'autoSlot', kasks: 'kaSlot', kbids: 'kbSlot' } as const;

/** A pop-up whose button is too far from any place beside the view, which gives way to it. */
export const OVER_SLOT = '.over-slot:not([hidden])';

/** Anything smaller shows no view. */
const LEAST = 40;

function sendSlot(): void {
  api.slot(measure());
}

function measure(): SlotReport {
  S.slotRect = null;
  if (S.view !== 'app' || S.modal || !hasSlot(S.page)) return { visible: false };
  if (S.page === 'auto' && S.drawerOpen) return { visible: false, park: true, page: 'auto' };

  const slot = $(SLOTS[S.page]);
  if (!slot) return { visible: false };
  const { x0, y0, x1, y1 } = visiblePart(slot, $('main'));
  if (x1 - x0 < LEAST || y1 - y0 < LEAST) return { visible: false };
  S.slotRect = { x0, y0, x1, y1 };
  if (document.querySelector(OVER_SLOT)) return { visible: false };
  return { visible: true, x: x0, y: y0, width: x1 - x0, height: y1 - y0, page: S.page };
}

const hasSlot = (page: PageId): page is keyof typeof SLOTS => page in SLOTS;

function visiblePart(slot: HTMLElement, column: HTMLElement): Edges {
  const inner = slot.getBoundingClientRect();
  const outer = column.getBoundingClientRect();
  const scrollBar = (column.offsetWidth - column.clientWidth) * column.currentCSSZoom;
  return {
    x0: Math.max(inner.left, outer.left),
    y0: Math.max(inner.top, outer.top),
    x1: Math.min(inner.right, outer.right - scrollBar),
    y1: Math.min(inner.bottom, outer.bottom),
  };
}

let queued = false;

/** Call it after anything that may move, cover or uncover a slot. Many calls make one report. */
export function syncSlot(): void {
  if (queued) return;
  queued = true;
  const send = () => {
    if (!queued) return;
    queued = false;
    sendSlot();
  };
  requestAnimationFrame(send);
  // A minimised window draws no frames.
  setTimeout(send, 60);
}

/** Whoever opens a page in auto sourcing wants to see it, and not the results that lie over it. */
export const uncoverAuto = () => {
  if (S.drawerOpen) $('btnDrawer').click();
};
