/** Gets goods into KREAM's storage. One screen serves both accounts: the user's own and that at the partner centre. */
import { change } from '../../../contract/change.ts';
import type { AccountMode } from '../../../contract/page.ts';
import type { Screen } from '../../frame/screen.ts';
import { $, api } from '../../frame/state.ts';
import { onUserLeft } from '../../frame/user.ts';
import { bindFind, closeBox } from './find.ts';
import { bindHistory, emptyHistory, ksTab } from './history.ts';
import { emptyLogs, showLog } from './log.ts';
import { bindQueue, ksSet } from './queue.ts';
import { bindRun, ksRunUi } from './run.ts';
import { KS } from './state.ts';

/**
 * KS.mode is 'personal' from the beginning, so comparing modes can't tell a first visit from a
 * return. This flag makes the first visit, and the first after a change of user, set up the screen
 * in full.
 */
let isEntered = false;

export const kstore: Screen = {
  bind() {
    bindFind();
    bindQueue();
    bindRun();
    bindHistory();
    // Runs when the user leaves, so that the next one doesn't meet the former one's rows, log
    // lines or clock.
    onUserLeft(leave);
  },
  enter: page => ksSwitch(page === 'kpstore' ? 'partner' : 'personal'),
  // A run on the account that isn't shown counts too, as leaving it out would make the screen look
  // idle while requests go on.
  busy: () => KS.busy || KS.other !== '',
};

/**
 * Forgets what belonged to the user but keeps the chosen account. Clearing startedHere frees the
 * start button for the next user, because the ksStart that still waits returns without clearing
 * it. With startedAt at 0 the next run begins its own clock.
 */
function leave(): void {
  isEntered = false;
  KS.startedHere = null;
  KS.startedAt = 0;
  emptyLogs();
  showAccount(KS.mode);
}

/**
 * Coming back to the same account skips the clearing, so ticks and the search text survive while
 * the list is fetched afresh.
 */
async function ksSwitch(mode: AccountMode): Promise<void> {
  if (mode !== KS.mode || !isEntered) showAccount(mode);
  isEntered = true;
  const view = await api.kstoreList(mode);
  // With two quick switches the first answer may come last. It is dropped, or it would fill the
  // screen with the other account's rows.
  if (mode !== KS.mode) return;
  ksSet(view);
  // An answer without these fields counts as no change. For example, if showAccount has just set
  // busy to false and the answer says busy is true, the buttons switch to running; if both agree,
  // they aren't drawn again.
  const { busy = KS.busy, paused = KS.paused } = view;
  if (busy !== KS.busy || paused !== KS.paused) ksRunUi(busy, paused);
}

/**
 * Empties the screen for an account before its list arrives. The mode is changed first, since the
 * painting reached through ksRunUi is given no mode. KS.startedAt and KS.startedHere are left out
 * on purpose of the reset: the clock of a run goes on, and a start that waits for its answer still
 * blocks a second one.
 */
function showAccount(mode: AccountMode): void {
  change(KS, { mode, rows: [], busy: false, other: '' });
  KS.ticked.clear();
  $<HTMLInputElement>('ksQ').value = '';
  closeBox();
  showLog();
  emptyHistory();
  ksTab(false);
  ksRunUi(false);
}
