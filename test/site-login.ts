/** A user who is logged in to sites already, as after an earlier login of his own. */
import { SITES, type SiteId } from '../practice/sites/all.ts';
import { type RunningApp, until } from './app.ts';
import { userLogin } from './links/user.ts';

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

/** By hand, in the login window, while the clock runs on. Sites with accounts of their own let nobody in by a cookie alone. */
export const logInByHand = async (app: RunningApp, id: string, user?: string) => {
  const { api, clock, inside, loginWindow } = app;
  await api('linkLogin', [id]);
  const goOn = userLogin(loginWindow, user);
  await until(`the login at ${id}`, async () => {
    await clock.advance(300);
    await goOn();
    return inside(({ loginState }, id) => loginState(id) === 'linked', id);
  });
};

export const logInAtPoizon = (app: RunningApp) => logInByHand(app, 'poizon');
