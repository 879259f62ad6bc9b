/** The KREAM tools in this process, with a browser of their own and the demo seller's account in a practice world. */
import { after } from 'node:test';
import { SHOP } from '../../app/src/core/embedded-views.ts';
import { closeAll, useBrowser } from '../../app/src/kream/work-window.ts';
import { partition } from '../../app/src/links/browser.ts';
import { SITES } from '../../practice/sites/all.ts';
import { sellerAt } from '../../practice/sites/kream/selling/seller.ts';
import { app, world } from '../links/browser.ts';

export { world };

useBrowser(app);
after(closeAll);

export const site = world.site('kream');
export const seller = sellerAt(site);

/** As after an earlier login of the user's own. */
export const signIn = async (id: 'kream' | 'kreampartner' = 'kream') => {
  const { domains, session } = SITES[id];
  for (const name of session) {
    await partition(SHOP).setCookie({
      url: `https://${domains[0]}/`,
      domain: `.${domains[0]}`,
      name,
      value: '1',
    });
  }
};
await signIn();
