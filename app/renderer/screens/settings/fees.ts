/** The user's fees: loaded once a login, on the first page that needs them, and saved from the settings. */
import { whenBack } from '../../frame/health.ts';
import { showMsg, toast } from '../../frame/messages.ts';
import { go } from '../../frame/navigation.ts';
import { $, api, atLogout, S } from '../../frame/state.ts';
import { patiently, whileBusy } from '../../frame/waiting.ts';
import { bindFeeForm, fillFees, forgetFees, readFees, renewFees } from './fee-form.ts';
import { feesTyped, noteSaved, paintUnsaved } from './unsaved.ts';

export function bindFees(): void {
  bindFeeForm();
  $('feeForm').addEventListener('submit', event => {
    event.preventDefault();
    saveFees();
  });
  for (const event of ['input', 'change']) $('feeForm').addEventListener(event, paintUnsaved);
  api.onFees(renewFees);
  atLogout(() => {
    forgetFees();
    noteSaved(null);
  });
}

/** Without fees of his own the user sees no margin, so the settings open by themselves. */
export async function ensureFees(): Promise<void> {
  if (S.fees) return;
  const { email } = S.auth;
  const reply = await patiently(api.feesGet());
  // Two pages may have asked, and the user have changed something since the first answer.
  if (S.auth.email !== email || S.fees) return;
  if (!reply.ok) {
    showMsg('feeMsg', reply.message || '설정을 불러오지 못했어요.');
    whenBack(ensureFees);
    return;
  }
  showMsg('feeMsg');
  fillFees(reply);
  noteSaved(feesTyped());
  if (!reply.feeReady) go('settings');
}

async function saveFees(): Promise<void> {
  const fees = readFees();
  if (typeof fees === 'string') {
    showMsg('feeMsg', fees);
    return;
  }
  showMsg('feeMsg');
  const typed = feesTyped();
  const reply = await whileBusy('feeSave', api.feesSave(fees));
  if (!reply.ok) {
    showMsg('feeMsg', reply.message || '저장하지 못했어요.');
    return;
  }
  noteSaved(typed);
  toast('설정을 저장했어요.');
}
