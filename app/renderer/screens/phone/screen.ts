/** The dialogs that bring a phone together with the program. */
import type { Screen } from '../../frame/screen.ts';
import { api } from '../../frame/state.ts';
import { bindRemote, remoteClose } from './remote.ts';
import { bindScan, forgetScans, scanClose } from './scan.ts';

export const phone: Screen = {
  bind() {
    bindRemote();
    bindScan();
    api.onAuth(({ loggedIn }) => {
      if (loggedIn) return;
      remoteClose();
      scanClose();
      forgetScans();
    });
  },
};
