/** A user who is logged in to sites already, as after an earlier login of his own. */
import { SITES, type SiteId } from '../practice/sites/all.ts';
import type { RunningApp } from './app.ts';

export const logInAt = async (app: RunningApp, ...ids: SiteId[]) => {
  const cookies = ids.flatMap(id => {
    const { domains, session } = SITES[id];
    return session.map(cookie => {
      const [name = '', value = 'practice'] = cookie.split('=');
      return { name, value, url: `https://${domains[0]}/`, domain: `.${domains[0]}` };
    });
  });
  await app.inside(async ({ app, views }, cookies) => {
    const shop = app.partition(views.SHOP);
    await Promise.all(cookies.map(cookie => shop.setCookie(cookie)));
  }, cookies);
};
