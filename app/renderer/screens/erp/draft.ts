/** Purchases that were typed and are not in the books yet outlive the program: an evening's work may stand there. */
import { MAYBE_ADDED } from '../../../contract/ledger.ts';
import { showMsg } from '../../frame/messages.ts';
import { S } from '../../frame/state.ts';
import { type BuyRow, EB, hasContent } from './state.ts';

const KEPT_AS = 'jw.erp.typed';
const PAUSE_MS = 400;

interface Draft {
  /** Whose they are. */
  email: string;
  source: typeof EB.source;
  rows: BuyRow[];
  /** They were on their way into the books. */
  isSent: boolean;
}

let saving: ReturnType<typeof setTimeout> | undefined;

/** Soon, so that a burst of keys is kept once. Collected ones are offered again anyway. */
export function keepTyped(): void {
  clearTimeout(saving);
  const write = () => {
    const rows = EB.rows.filter(row => !row._ord && hasContent(row));
    const draft: Draft = { email: S.auth.email ?? '', source: EB.source, rows, isSent: EB.busy };
    try {
      if (rows.length) localStorage.setItem(KEPT_AS, JSON.stringify(draft));
      else localStorage.removeItem(KEPT_AS);
    } catch {
      // There is no room for it.
    }
  };
  if (EB.busy) write();
  else saving = setTimeout(write, PAUSE_MS);
}

/** Before anything stands in the table. */
export function recallTyped(): void {
  try {
    const { email, source, rows, isSent }: Draft = JSON.parse(localStorage.getItem(KEPT_AS) ?? '');
    if (EB.rows.length || !S.auth.email || email !== S.auth.email) return;
    Object.assign(EB, { source, rows });
    if (isSent) showMsg('ebMsg', MAYBE_ADDED, 'warn');
  } catch {
    // Nothing was left.
  }
}
