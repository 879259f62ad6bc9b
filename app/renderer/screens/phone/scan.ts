/** Scanning the barcodes of goods with the phone, as they come in or go out. */
import type { ScanEvent } from '../../../contract/page.ts';
import { showDialog } from '../../frame/dialog.ts';
import { $, api, el } from '../../frame/state.ts';
import { stockChanged } from '../erp/screen.ts';
import { cutOff, showCode } from './pairing.ts';

const POLL_MS = 3000;
const CUT_OFF = '휴대폰 스캔 연결을 모두 끊었어요. 다시 쓰려면 [휴대폰으로 스캔]을 눌러 주세요.';
const MODE: Record<string, string> = { in: '입고', out: '출고' };

const SCAN = {
  /** The newest scan that is listed. */
  last: 0,
  timer: 0,
};

export function bindScan(): void {
  for (const button of document.querySelectorAll('[data-scan]')) button.addEventListener('click', scanOpen);
  $('scanClose').addEventListener('click', scanClose);
  $('scanUnpair').addEventListener('click', () => cutOff('scan', CUT_OFF));
}

function scanOpen(): void {
  showDialog('scan', true);
  // Not awaited, so the first poll goes out while the code is still being made. That poll fills
  // the list at once; the timer alone would leave it waiting for three seconds.
  showCode('scan', api.wmsPair());
  scanPoll();
  SCAN.timer = window.setInterval(scanPoll, POLL_MS);
}

/**
 * Runs for the close button, for cutOff, which clicks that button, and at logout. If the dialog
 * was never opened the timer is 0, and clearing that does nothing.
 */
export function scanClose(): void {
  showDialog('scan', false);
  clearInterval(SCAN.timer);
}

/** Another account has scans of its own. */
export function forgetScans(): void {
  SCAN.last = 0;
  $('scanList').replaceChildren();
  $('scanNone').hidden = false;
}

async function scanPoll(): Promise<void> {
  const reply = await api.wmsEvents(SCAN.last);
  if (!reply.ok || reply.events.length === 0) return;
  // The mark only moves up: from 7, a reply with ids 9 and 8 sets 9, while one with id 5 alone
  // leaves 7.
  SCAN.last = Math.max(SCAN.last, ...reply.events.map(({ id }) => id));
  scanPaint(reply.events);
  stockChanged();
}

/** New ones come to the top, known ones are renewed in their place. */
function scanPaint(events: ScanEvent[]): void {
  const list = $('scanList');
  const lines = events.map(scanLine);
  // Two overlapping polls may ask from the same mark and bring the same scan twice; the second
  // then replaces the first line instead of doubling it. New lines keep the order of the reply.
  const fresh = lines.filter(line => {
    const known = [...list.children].find(({ id }) => id === line.id);
    known?.replaceWith(line);
    return !known;
  });
  list.prepend(...fresh);
  $('scanNone').hidden = true;
}

function scanLine({ id, at, mode, model, size, message, undone }: ScanEvent): HTMLElement {
  const line = el('li', undone ? 'undone' : '');
  // scanPaint finds a listed scan again by this id, so both must build it the same way.
  line.id = `scan${id}`;
  line.append(
    el('span', 'note noi18n', at),
    el('b', '', MODE[mode] ?? mode),
    el('span', 'noi18n', `${model} ${size}`),
    el('small', 'note', message),
  );
  return line;
}
