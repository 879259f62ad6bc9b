/** Auto sourcing: joins what does it, and gives the rest of the program its share. The map stands in `engine.ts`. */
import { onAccountChange } from '../core/account-change.ts';
import { autoChanged } from '../core/auto-state.ts';
import { autoViewAt } from '../core/embedded-views.ts';
import * as cache from '../core/local-cache.ts';
import type { Outside } from '../core/open-outside.ts';
import { push } from '../core/requests.ts';
import { authed } from '../core/server-client.ts';
import { getPrefs } from '../core/store.ts';
import { features } from '../features.ts';
import * as links from '../links/index.ts';
import * as mall from '../mall/index.ts';
import * as market from '../market/index.ts';
import { keepModel, matchKeyOf, pickKeyOf, sharedPick } from '../sourcing/index.ts';
import { makeEngine } from './engine.ts';
import { platformOf } from './malls.ts';
import type { Benefits, Engine, Services } from './parts.ts';
import * as pictureText from './picture-text/index.ts';
import * as requests from './requests.ts';
import { addUrl } from './url-list.ts';

export { cardInfo, listScript } from './list-page.ts';
export { SEE_MORE } from './list-pager.ts';
export { itemUrl, platformOf, srcKey } from './malls.ts';
export type { Engine } from './parts.ts';
export { checkUrl, setUrls } from './url-list.ts';

/** What the price finder is handed. */
export type BenefitAt = Benefits['at'];

const services: Omit<Services, 'version' | keyof Teller> = {
  getView: autoViewAt,
  chromePage: links.inChrome.laneFor,
  notify: autoChanged,
  notifyItem: item => push('onAutoItem', item),
  notifyRanks: ranks => push('onAutoRanks', ranks),
  onItemsReset: () => push('onAutoReset', null),
  textInPictures: pictureText.linesOf,
  ask: authed,
  market,
  mall,
  links: { ...links.forReaders, isLinked: links.isLinked },
  picks: { keepModel, pickKeyOf, sharedPick },
  cache,
  prefs: getPrefs,
};

/** Who tells the user of finds, and asks him, wherever he is. */
type Teller = Pick<Services, 'alert' | 'askMatch'>;

const BY_SIZE = { readSizes: market.readSizes, sizesFor: market.SIZED_MARKETS };
let given: Services;
/** The user's own, as opposed to that of the live scan. */
let engine: Engine;
export const ownEngine = () => engine;

/** An engine for the live scan: of the same world, but with views of its own, and without questions to the user. */
export const engineForScan = (own: Pick<Services, 'getView' | 'notify' | 'notifyItem' | 'found'>) =>
  makeEngine(
    { ...given, askMatch: null, notifyRanks: () => {}, onItemsReset: () => {}, ...own },
    { ...BY_SIZE, repeat: false, lite: true, par: 2 },
    'scan',
  );

export const init = (
  app: { version: string } & pictureText.Browser,
  desktop: Outside,
  { alert, askMatch }: Teller,
): { benefitAt: BenefitAt } => {
  pictureText.useBrowser(app);
  given = { ...services, version: app.version, alert, askMatch };
  engine = makeEngine(given, BY_SIZE);
  engine.records.load();
  requests.init(engine, desktop);
  features.autoRuns = () => engine.running || engine.checking;
  features.stopAuto = engine.run.stop;
  features.endAuto = engine.run.shutdown;
  features.renewAuto = () => void engine.renewal.begin();
  onAccountChange(() => engine.run.handOver());
  features.addToAuto = (url, memo) => addUrl(engine, url, memo);
  features.platformOf = platformOf;
  features.matchKeyOf = matchKeyOf;
  return { benefitAt: engine.benefits.at };
};
