/** The lowest price of a product over all malls: what the page asks, and what it hears meanwhile. */
import type { BenefitAt } from '../auto/index.ts';
import { onAccountChange } from '../core/account-change.ts';
import { handle, push } from '../core/requests.ts';
import { publicState } from '../core/server-client.ts';
import { MALLS, malls } from './malls.ts';
import type { Browser } from './pages.ts';
import * as search from './search.ts';

export { searchUrl } from './malls.ts';
export { browse, run } from './search.ts';

/** What was found for one account is not told to the next. */
let account = 0;

export const init = (browser: Browser, { benefitAt }: { benefitAt: BenefitAt }) => {
  search.init(browser, benefitAt);
  handle('finderMalls', malls);
  handle('finderRun', async (query, ids, benefit) => {
    if (!publicState().loggedIn) return { ok: false, message: '먼저 로그인해 주세요.' };
    const asker = account;
    const ears: search.Ears = {
      progress: progress => asker === account && push('onFinder', { progress }),
      rank: result => asker === account && push('onFinder', { result }),
    };
    const reply = await search.run(query, ids.slice(0, MALLS.length), ears, { benefit });
    return asker === account ? reply : { ok: false };
  });
  handle('finderStop', search.stop);
  onAccountChange(() => {
    account++;
    search.stop();
  });
};
