/** The dialogs that bring a phone together with the program. */
import type { Screen } from '../../frame/screen.ts';
import { atLogout } from '../../frame/state.ts';
import { bindRemote, remoteClose } from './remote.ts';
import { bindScan, forgetScans, scanClose } from './scan.ts';

export const phone: Screen = {
  bind() {
    bindRemote();
    bindScan();
    atLogout(() => {
      remoteClose();
      scanClose();
      forgetScans();
    });
  },
};
