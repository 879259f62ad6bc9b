/** Auto sourcing: the user names list pages of malls, a run goes through them and gathers what pays. */
import type { AutoPublicState } from '../../../contract/page.ts';
import type { Screen } from '../../frame/screen.ts';
import { syncSlot } from '../../frame/slot.ts';
import { api, atLogout, S } from '../../frame/state.ts';
import { ensureFees } from '../settings/fees.ts';
import { bindAddress } from './address.ts';
import { bindBrandPanel, openBrandPanel } from './brand-panel.ts';
import { bindControls, paintControls } from './controls.ts';
import { AUTO, isBusy, loadJob } from './job.ts';
import { bindPanel, paintPanel } from './panel.ts';
import { paintNews, paintProgress } from './progress.ts';
import { paintRows } from './rows.ts';
import { bindScanFound } from './scan-found.ts';
import { bindTable, renewSoon, renewTable, takeItem, takeRanks } from './table.ts';
import { bindUrlPanel, paintUrls } from './url-panel.ts';

export const auto: Screen = {
  bind() {
    bindAddress();
    bindUrlPanel();
    bindBrandPanel();
    bindControls(forgetItems);
    bindTable();
    bindPanel(paintRows);
    bindScanFound();
    api.onAutoJob(takeJob);
    api.onAutoItem(takeItem);
    api.onAutoRanks(takeRanks);
    api.onAutoReset(() => {
      forgetItems();
      // It may be the job of another account.
      if (S.page === 'auto') void show();
    });
    atLogout(() => {
      AUTO.job = null;
      forgetItems();
    });
  },

  async enter() {
    // By the user's least margins a find has passed, or in part.
    void ensureFees().then(() => {
      paintRows();
      paintPanel();
    });
    await show();
  },

  leave: () => openBrandPanel(false),

  busy: isBusy,
};

async function show(): Promise<void> {
  await loadJob();
  paint();
  renewTable({ anew: true });
}

function takeJob(job: AutoPublicState): void {
  AUTO.job = job;
  if (S.page === 'auto') {
    paint();
    renewSoon();
  } else paintNews();
}

function paint(): void {
  paintControls();
  paintProgress();
  paintUrls();
  paintPanel();
  syncSlot();
}

/** Also when somebody else has logged in. */
function forgetItems(): void {
  AUTO.items.clear();
  AUTO.pinned = null;
  paint();
  renewTable({ anew: true });
}
