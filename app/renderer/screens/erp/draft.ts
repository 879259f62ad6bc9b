/** What was typed into the table of purchases is kept until it is in the books, also when the computer goes off. */
import { MAYBE_ADDED } from '../../../contract/ledger.ts';
import { showMsg } from '../../frame/messages.ts';
import { api, S } from '../../frame/state.ts';
import { type BuyRow, EB, ebBlank, hasContent } from './state.ts';

const PAUSE_MS = 400;

let saving: ReturnType<typeof setTimeout> | undefined;
/** What he had left stands in the table. What was under way may paint it before, and knows nothing of that. */
let isRecalled = false;

/** Soon, so that a burst of keys is kept once. */
export function keepTyped(): void {
  if (!isRecalled) return;
  clearTimeout(saving);
  saving = setTimeout(keepNow, PAUSE_MS);
}

/** True once it is on the disk. Collected ones are offered again anyway. */
export async function keepNow(): Promise<boolean> {
  if (!isRecalled) return false;
  clearTimeout(saving);
  saving = undefined;
  const rows = EB.rows.filter(row => !row._ord && hasContent(row));
  const { ok } = await api.erpTypedKeep({ source: EB.source, rows });
  return ok;
}

/** For the next time that he logs in; whoever does so before finds nothing of it. */
export function putTypedAway(): void {
  if (saving) keepNow();
  isRecalled = false;
  EB.rows = [];
}

/** Above the collected ones that may have come before. */
export async function recallTyped(): Promise<void> {
  const user = S.auth.email;
  const { source, rows } = await api.erpTyped();
  if (S.auth.email !== user) return;
  isRecalled = true;
  const typed = rows.map(row => ebBlank(row as Partial<BuyRow>));
  EB.rows = [...typed, ...EB.rows.filter(({ _ord }) => _ord)];
  if (typed.length) EB.source = source;
  if (typed.some(({ _sent }) => _sent)) showMsg('ebMsg', MAYBE_ADDED, 'warn');
}
