/** What folds out under the address bar, one at a time. */
import { syncSlot } from '../../frame/slot.ts';
import { $ } from '../../frame/state.ts';

/** Each with its button. */
const PANELS = { urlPanel: 'btnUrlDrop', brandPanel: 'btnBrand' };
export type Panel = keyof typeof PANELS;

export const isOpen = (panel: Panel) => !$(panel).hidden;

export function openPanel(panel: Panel, open: boolean): void {
  for (const [id, button] of Object.entries(PANELS)) {
    if (id !== panel && !open) continue;
    const isShown = open && id === panel;
    $(id).hidden = !isShown;
    $(button).ariaExpanded = String(isShown);
  }
  syncSlot();
}
