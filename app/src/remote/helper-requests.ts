/** The browser helper as the user installs, connects and disconnects it. */
import type { Desktop } from '../../../shell/types.ts';
import { after, every } from '../core/clock.ts';
import { handle } from '../core/requests.ts';
import { getPrefs, setPrefs } from '../core/store.ts';
import * as bridge from './helper-bridge.ts';
import * as helperChrome from './helper-chrome.ts';

const BEGIN_MS = 2000;
const READY_MS = 60_000;
const STORE = 'https://chromewebstore.google.com/';

/** Another program may have had its port. Who has not disconnected the helper himself need not connect it again. */
const keepReady = () => {
  bridge.start();
  if (helperChrome.isOn() && !getPrefs().helperUserOff) bridge.keepPairing();
};

const begin = () => {
  helperChrome.watch();
  keepReady();
  every(READY_MS, keepReady, { idle: true });
};

/** `store`: the extension's page in the web store, once it has one. */
export const init = (
  desktop: Pick<Desktop, 'openExternal'>,
  { store = '', ...chrome }: helperChrome.HelperChrome & { store?: string },
) => {
  const isReady = store.startsWith(STORE);
  helperChrome.init(chrome);
  // The program's own window comes first.
  after(BEGIN_MS, begin, { idle: true });

  handle('helperStatus', () => {
    const { connected, pairing, paired } = bridge.status();
    return { connected, pairing, paired, storeReady: isReady, dedicated: helperChrome.isOn() };
  });
  handle('helperConnect', () => {
    bridge.start();
    if (helperChrome.isOn()) helperChrome.ensure();
    setPrefs({ helperUserOff: false });
    return { ok: true, until: bridge.openPairing().until };
  });
  handle('helperDisconnect', () => {
    setPrefs({ helperUserOff: true });
    bridge.revoke();
    return { ok: true };
  });
  handle('helperInstall', async () => {
    if (!isReady) return { ok: false, message: '확장 프로그램이 아직 웹스토어에 없어요.' };
    // The window that the user is to see comes first: what runs already is not put away.
    const isOpen = helperChrome.openVisible(store);
    if (isOpen) setPrefs({ helperDedicated: true });
    bridge.openPairing();
    if (!isOpen) return { ok: await desktop.openExternal(store) };
    helperChrome.watch();
    return { ok: true, dedicated: true };
  });
};
