/** The readers of mall pages in this process, with a browser of their own and the malls of the practice world. */
import { SHOP } from '../../app/src/core/embedded-views.ts';
import { useBrowser } from '../../app/src/mall/page-access.ts';
import { app, world } from '../links/browser.ts';

export { world };

useBrowser(app);

/** A page of a mall as the user has it before him. */
export const openPage = async (url: string) => {
  const page = app.openWindow({ partition: SHOP, width: 1280, height: 900, hidden: true });
  await page.load(url);
  return page;
};
