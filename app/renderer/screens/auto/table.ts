/** The drawer with the products that passed the first stage: a table, and a tab for each mall. */
import type { AutoItem, AutoItemGone } from '../../../contract/page.ts';
import { toast } from '../../frame/messages.ts';
import { syncSlot } from '../../frame/slot.ts';
import { $, api, S } from '../../frame/state.ts';
import { paintControls } from './controls.ts';
import { AUTO } from './job.ts';
import { followScroll, paintRows, renewRows, rowCount } from './rows.ts';
import { bindTabs, paintTabs } from './tabs.ts';

/** News of products come in crowds: they are painted together. */
const TOGETHER_MS = 200;
const FLASH_MS = 1200;
const FAILURE_MS = 5000;

export function bindTable(): void {
  bindTabs(() => renewTable({ anew: true }));
  $('btnDrawer').addEventListener('click', () => openDrawer(!S.drawerOpen));
  $('drawerBody').addEventListener('scroll', followScroll, { passive: true });
  new ResizeObserver(followScroll).observe($('drawerBody'));
  // Whoever points at a row holds the others in their places.
  $('autoRows').addEventListener('pointerleave', renewSoon);
  $('autoRows').addEventListener('click', ({ target }) => {
    const link = (target as Element).closest('.link');
    if (link) openProduct(link.closest('tr')!.dataset.no!);
  });
}

async function openProduct(no: string): Promise<void> {
  const { message } = await api.autoOpenItem(no);
  if (message) toast(message, FAILURE_MS);
}

/** The mall's view goes on under it, out of sight. */
export function openDrawer(open: boolean): void {
  S.drawerOpen = open;
  $('drawerBody').hidden = !open;
  $('autoSlot').hidden = open;
  $('btnDrawer').ariaExpanded = String(open);
  if (open) paintRows();
  syncSlot();
}

export function takeItem(item: AutoItem | AutoItemGone): void {
  if ('gone' in item) AUTO.items.delete(item.no);
  else AUTO.items.set(item.no, item);
  renewSoon();
}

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
  paintControls();
  $('rowCount').textContent = String(rowCount() || '');
  $('autoNone').hidden = rowCount() > 0;
  if (!come) return;
  clearTimeout(flashing);
  $('drawerBar').classList.add('new');
  flashing = setTimeout(() => $('drawerBar').classList.remove('new'), FLASH_MS);
}
