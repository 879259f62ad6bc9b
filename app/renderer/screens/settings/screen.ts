/** What the user sets once and the whole program goes by. */
import { showMsg } from '../../frame/messages.ts';
import type { Screen } from '../../frame/screen.ts';
import { $, S } from '../../frame/state.ts';
import { bindBackground, offerBackground } from './background.ts';
import { setUse } from './fee-form.ts';
import { bindFees, ensureFees } from './fees.ts';
import { erpTaxBind, erpTaxLoad } from './tax.ts';
import { bindTelegram, renderTg } from './telegram.ts';

export const settings: Screen = {
  bind() {
    bindFees();
    erpTaxBind();
    bindTelegram();
    bindBackground();
  },
  start({ prefs }) {
    setUse(S.use);
    $<HTMLInputElement>('autoLite').checked = prefs.autoLite;
  },
  enter() {
    showMsg('feeMsg');
    ensureFees();
    erpTaxLoad();
    renderTg();
    offerBackground();
  },
};
