/** The running log. Each account has its own; the one that is out of sight goes on in the background. */
import type { AccountMode, StorageRow } from '../../../contract/page.ts';
import { $, el } from '../../frame/state.ts';
import { KS, productOf } from './state.ts';

const MOST = 300;
const IDLE = '대기 중이에요.';

const stash: Record<AccountMode, HTMLElement[]> = { personal: [], partner: [] };

const twoDigits = (part: number) => String(part).padStart(2, '0');
const clockTime = (at: Date) => [at.getHours(), at.getMinutes(), at.getSeconds()].map(twoDigits).join(':');

type Tone = 'run' | 'ok' | 'off' | 'bad' | 'warn';

/** The newest line stands on top. */
export function ksLog(parts: string | (string | HTMLElement)[], tone: Tone, mode: AccountMode): void {
  const line = el('p');
  const text = el('span');
  for (const part of [parts].flat()) text.append(typeof part === 'string' ? el('span', '', part) : part, ' ');
  // A turning mark would say that this line still goes on.
  line.append(
    el('i', `mark ${tone === 'run' ? 'off' : tone}`),
    el('time', 'noi18n', clockTime(new Date())),
    text,
  );
  const lines = stash[mode];
  lines.unshift(line);
  lines.length = Math.min(lines.length, MOST);
  if (mode !== KS.mode) return;
  const log = $('ksLog');
  log.querySelector('.none')?.remove();
  log.prepend(line);
  while (log.childElementCount > MOST) log.lastElementChild!.remove();
}

export function showLog(): void {
  const lines = stash[KS.mode];
  $('ksLog').replaceChildren(...(lines.length ? lines : [el('p', 'none', IDLE)]));
}

export function emptyLogs(): void {
  for (const lines of Object.values(stash)) lines.length = 0;
}

/** Names and sizes stay as KREAM writes them. */
export function ksLabel(row: StorageRow): HTMLElement {
  const label = el('span');
  const style = row.style && `[${row.style}] `;
  label.append(
    el('span', 'noi18n', `${style}${productOf(row)} / ${row.size} / `),
    el('span', '', `${row.qty}개`),
  );
  return label;
}
