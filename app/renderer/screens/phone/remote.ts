/** Using the program from the phone. */
import { showDialog } from '../../frame/dialog.ts';
import { toast } from '../../frame/messages.ts';
import { $, api } from '../../frame/state.ts';
import { cutOff, showCode } from './pairing.ts';

const CUT_OFF = '휴대폰 연결을 모두 끊었어요. 다시 쓰려면 [휴대폰으로 사용]을 눌러 주세요.';
const COPIED =
  '링크를 복사했어요. 카카오톡 "나에게 보내기"에 붙여 넣어 휴대폰으로 보내세요. (본인만 쓰는 링크예요)';

export function bindRemote(): void {
  for (const button of document.querySelectorAll('[data-phone]')) {
    button.addEventListener('click', remoteOpen);
  }
  $('remoteClose').addEventListener('click', remoteClose);
  $('remoteUnpair').addEventListener('click', () => cutOff('remote', CUT_OFF));
  $('remoteCopy').addEventListener('click', async () => {
    const { ok } = await api.remoteCopy();
    toast(ok ? COPIED : '링크를 복사하지 못했어요. QR을 다시 만들어 주세요.', 5000);
  });
}

export const remoteClose = () => showDialog('remote', false);

async function remoteOpen(): Promise<void> {
  showDialog('remote', true);
  // Without a new link the last one would be copied, and that may be another account's.
  $('remoteCopy').hidden = true;
  $('remoteCopy').hidden = !(await showCode('remote', api.remotePair()));
}
