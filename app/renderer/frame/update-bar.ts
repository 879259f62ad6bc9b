/** Tells that a new version is ready, and installs it when the user says so. */
import type { UpdateInfo } from '../../contract/page.ts';
import { toast } from './messages.ts';
import { $, api } from './state.ts';
import { whileBusy } from './waiting.ts';

export function bindUpdateBar(): void {
  $('updateNow').addEventListener('click', installNow);
  $('updateLater').addEventListener('click', () => {
    $('updateBar').hidden = true;
    toast('앱을 끌 때 자동으로 업데이트돼요.');
  });
  api.onUpdateReady(showUpdate);
  api.updateState().then(showUpdate);
}

function showUpdate(update: UpdateInfo | null): void {
  if (!update?.version) return;
  $('updateText').textContent = `새 버전 v${update.version} 업데이트가 준비됐어요.`;
  $('updateBar').hidden = false;
}

async function installNow(): Promise<void> {
  const { ok } = await whileBusy('updateNow', api.updateInstall());
  // The program ends in a moment.
  if (ok) $('updateNow').ariaBusy = 'true';
  else toast('업데이트를 시작하지 못했어요. 앱을 끄면 자동으로 설치돼요.');
}
