/** The live scan: an engine of auto sourcing in the background, what drives it, and what it has found. */
import type { AutoItem } from '../../contract/page.ts';
import { PATHS, type ScanListsAnswer } from '../../contract/server.ts';
import { SITES, type SiteId } from '../../contract/sites.ts';
import { engineForScan, itemUrl, platformOf } from '../auto/index.ts';
import { onAccountChange } from '../core/account-change.ts';
import { SELFTEST, SELFTEST_M13 } from '../core/modes.js';
import { handle, push } from '../core/requests.ts';
import { authed, publicState } from '../core/server-client.ts';
import { features } from '../features.ts';
import * as links from '../links/index.ts';
import { phoneInUse } from '../remote/index.ts';
import { FoundList } from './found.ts';
import { makeLiveScan } from './live-scan.ts';
import { type Browser, pageAt, restPages, useBrowser } from './pages.ts';

const MALLS = 600;

let found: FoundList;

/** The malls where the user is logged in, by the ids of auto sourcing. */
const linkedMalls = () => {
  const linked = links.list().filter(({ state }) => state === 'linked');
  const malls = linked.map(({ id }) => platformOf(SITES[id as SiteId].login));
  return [...new Set(malls)].filter(Boolean).join().slice(0, MALLS);
};

const askLists = (malls: string) =>
  authed<ScanListsAnswer>('GET', PATHS.scanLists + encodeURIComponent(malls));

export const init = (app: Browser) => {
  found = new FoundList();
  if (SELFTEST || SELFTEST_M13) return;
  useBrowser(app);
  const engine = engineForScan({
    getView: pageAt,
    notify: () => scan.onJob(),
    notifyItem: item => {
      if (!('gone' in item)) found.see(item);
    },
    found: { items: () => found.items, changed: () => found.writeSoon() },
  });
  const scan = makeLiveScan({
    engine,
    malls: linkedMalls,
    askLists,
    isLoggedIn: () => publicState().loggedIn,
    userBusy: () => features.autoRuns() || phoneInUse(),
    restPages,
    onState: state => push('onScan', state),
  });
  /** Its round was broken off: nobody is at it any more. */
  const stateOf = ({ status, no }: AutoItem) =>
    status === 'stage2' && !engine.pipeline.list().includes(no) ? ({ status: 'pass1' } as const) : {};
  engine.records.load();
  scan.start();

  handle('scanState', scan.publicState);
  handle('scanSet', scan.setEnabled);
  handle('scanMine', scan.setMine);
  handle('scanItems', () => found.items.map(item => ({ ...item, ...stateOf(item), url: itemUrl(item) })));
  features.yieldToUser = scan.yieldToUser;
  features.endScan = engine.run.shutdown;
  features.renewScan = () => void engine.renewal.begin();
  onAccountChange(() => {
    void found.write();
    found = new FoundList();
    return scan.handOver();
  });
};

/** The program ends. */
export const flush = () => found.write();
