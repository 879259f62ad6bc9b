/** The line under the address field. */
import { showMsg } from '../../frame/messages.ts';
import { syncSlot } from '../../frame/slot.ts';

export function say(text?: string): void {
  showMsg('autoUrlMsg', text);
  syncSlot();
}
