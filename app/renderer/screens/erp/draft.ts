/** Purchases that were typed and are not in the books yet outlive the program: an evening's work may stand there. */
import { MAYBE_ADDED } from '../../../contract/ledger.ts';
import { showMsg } from '../../frame/messages.ts';
import { S } from '../../frame/state.ts';
import { type BuyRow, EB, hasContent } from './state.ts';

const PAUSE_MS = 400;
/** Whoever else uses this computer has his own. */
const keptAs = (email: string) => `jw.erp.typed:${email}`;

interface Draft {
  source: typeof EB.source;
  rows: BuyRow[];
  /** They were on their way into the books. */
  isSent: boolean;
}

let saving: ReturnType<typeof setTimeout> | undefined;
let write = () => {};
/** What he had left stands in the table. What was under way may paint it before, and knows nothing of that. */
let isRecalled = false;

/** Soon, so that a burst of keys is kept once. Collected ones are offered again anyway. */
export function keepTyped(): void {
  const { email } = S.auth;
  if (!email || !isRecalled) return;
  clearTimeout(saving);
  write = () => {
    write = () => {};
    const rows = EB.rows.filter(row => !row._ord && hasContent(row));
    const draft: Draft = { source: EB.source, rows, isSent: EB.busy };
    try {
      if (rows.length) localStorage.setItem(keptAs(email), JSON.stringify(draft));
      else localStorage.removeItem(keptAs(email));
    } catch {
      // There is no room for it.
    }
  };
  if (EB.busy) write();
  else saving = setTimeout(() => write(), PAUSE_MS);
}

/** For the next time that he logs in; whoever does so before finds nothing of it. */
export function putTypedAway(): void {
  clearTimeout(saving);
  write();
  isRecalled = false;
  EB.rows = [];
}

/** Above the collected ones that may have come before. */
export function recallTyped(): void {
  isRecalled = true;
  EB.rows = EB.rows.filter(({ _ord }) => _ord);
  try {
    const { source, rows, isSent }: Draft = JSON.parse(localStorage.getItem(keptAs(S.auth.email!)) ?? '');
    Object.assign(EB, { source, rows: [...rows, ...EB.rows] });
    if (isSent) showMsg('ebMsg', MAYBE_ADDED, 'warn');
  } catch {
    // Nothing was left.
  }
}
