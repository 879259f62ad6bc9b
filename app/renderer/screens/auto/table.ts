/** The drawer with the products that passed the first stage: a table, and a tab for each mall. */
import { change } from '../../../contract/change.ts';
import type { AutoItem, AutoItemGone, AutoRank } from '../../../contract/page.ts';
import { syncSlot } from '../../frame/slot.ts';
import { $, el, S } from '../../frame/state.ts';
import { putHead } from './columns.ts';
import { paintControls } from './controls.ts';
import { AUTO, isListed, isLoading, onceLoaded } from './job.ts';
import { bindKeys } from './keys.ts';
import { closeOffers, toggleOffers } from './offers.ts';
import { openProduct } from './open-product.ts';
import { bindOrder } from './order.ts';
import { paintPanel, pin } from './panel.ts';
import { paintProgress } from './progress.ts';
import { followScroll, paintRows, renewRows, renewUnder, rowCount } from './rows.ts';
import { bindTabs, paintTabs } from './tabs.ts';
import { bindTicks, isTicked, paintTicks, tick } from './ticks.ts';
import { bindUnderRow, type Kind, toggleUnder } from './under-row.ts';

/** News of products come in crowds: they are painted together. */
const TOGETHER_MS = 200;
const FLASH_MS = 1200;

export function bindTable(): void {
  const all = el('input');
  change(all, { type: 'checkbox', id: 'tickAll', ariaLabel: '모두 선택' });
  putHead($('autoTable'), all);
  bindTabs(() => renewTable({ anew: true }));
  $('btnDrawer').addEventListener('click', () => openDrawer(!S.drawerOpen));
  $('drawerBody').addEventListener('scroll', followScroll, { passive: true });
  new ResizeObserver(followScroll).observe($('drawerBody'));
  // Whoever points at a row holds the others in their places.
  $('autoRows').addEventListener('pointerleave', renewSoon);
  $('autoRows').addEventListener('click', press);
  bindOrder(() => renewTable({ anew: true }));
  bindTicks(() => renewTable());
  bindUnderRow(renewUnder);
  bindKeys();
}

function press({ target }: Event): void {
  const place = target as Element;
  const cell = place.closest('td');
  const item = AUTO.items.get(place.closest('tr')?.dataset.no ?? '');
  // What is inside an opened table has its own buttons.
  if (!cell || !item) return;
  if (cell.querySelector('input')) {
    tick(item.no, !isTicked(item.no));
    paintRows();
    return;
  }
  if (place.closest('.link')) {
    void openProduct(item.no);
    return;
  }
  pin(item.no);
  if ('mall' in cell.dataset) toggleOffers(item, cell);
  else if (cell.dataset.kind) toggleUnder(item.no, cell.dataset.kind as Kind);
}

/** The mall's view goes on under it, out of sight. */
function openDrawer(open: boolean): void {
  S.drawerOpen = open;
  closeOffers();
  $('drawerBody').hidden = !open;
  $('autoSlot').hidden = open;
  $('btnDrawer').ariaExpanded = String(open);
  paintPanel();
  if (open) paintRows();
  syncSlot();
}

export const takeItem = (item: AutoItem | AutoItemGone) =>
  onceLoaded(() => {
    if ('gone' in item) {
      AUTO.items.delete(item.no);
      if (AUTO.pinned === item.no) AUTO.pinned = null;
    } else AUTO.items.set(item.no, item);
    renewSoon();
  });

export const takeRanks = (ranks: { no: string; rk: AutoRank | null }[]) =>
  onceLoaded(() => {
    for (const { no, rk } of ranks) {
      const item = AUTO.items.get(no);
      if (!item) continue;
      // As a new one: whoever shows it sees by that that it has changed.
      AUTO.items.set(no, { ...item, rk: rk ?? undefined });
    }
    renewSoon();
  });

let waiting = false;
export function renewSoon(): void {
  if (waiting) return;
  waiting = true;
  setTimeout(() => {
    waiting = false;
    if (S.page === 'auto') renewTable();
  }, TOGETHER_MS);
}

let flashing: ReturnType<typeof setTimeout> | undefined;

export function renewTable(how?: { anew: boolean }): void {
  const come = renewRows(how);
  paintTabs();
  paintProgress();
  paintTicks();
  paintPanel();
  paintControls();
  $('rowCount').textContent = String(rowCount() || '');
  // Above a list that was cleared stands how many had passed.
  const isCleared = Boolean(AUTO.job?.counts.stage1_pass) && ![...AUTO.items.values()].some(isListed);
  $('autoNone').hidden = rowCount() > 0 || isLoading() || isCleared;
  if (!come) return;
  clearTimeout(flashing);
  $('drawerBar').classList.add('new');
  flashing = setTimeout(() => $('drawerBar').classList.remove('new'), FLASH_MS);
}
