/** The readers of mall pages in this process, with a browser of their own and the malls of the practice world. */
import { SHOP } from '../../app/src/core/embedded-views.ts';
import { useBrowser } from '../../app/src/mall/page-access.ts';
import type { Option } from '../../practice/listings.ts';
import { SITES } from '../../practice/sites/all.ts';
import { app, world } from '../links/browser.ts';

export { app, world };

useBrowser(app);

/** What a size costs more that several options share: as much as the cheapest that is there. */
export const extraOf = (options: Option[]) => {
  const there = options.filter(({ left }) => left !== 0);
  return there.length ? Math.min(...there.map(({ extra }) => extra)) : options[0]!.extra;
};

/** A page of a mall as the user has it before him. */
export const openPage = async (url: string) => {
  const page = app.openWindow({ partition: SHOP, width: 1280, height: 900, hidden: true });
  await page.load(url);
  return page;
};

/** From now on the malls know their visitor, as after a login of his own. */
export const logIn = async (id: keyof typeof SITES) => {
  const { domains, session } = SITES[id];
  for (const cookie of session) {
    const [name = '', value = 'practice'] = cookie.split('=');
    const domain = `.${domains[0]}`;
    await app.partition(SHOP).setCookie({ name, value, domain, url: `https://${domains[0]}/` });
  }
};
