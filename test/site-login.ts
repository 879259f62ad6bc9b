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

/** POIZON lets nobody in by a cookie alone: he logs in by hand, while the clock runs on. */
export const logInAtPoizon = async ({ api, clock, loginWindow }: RunningApp) => {
  await api('linkLogin', ['poizon']);
  const goOn = userLogin(loginWindow);
  await until(
    'the login at POIZON',
    async () => {
      await clock.advance(300);
      const row = (await api('links')).find(({ id }) => id === 'poizon')!;
      if (row.busy) await goOn();
      return !row.busy && row.state === 'linked';
    },
    60_000,
  );
};
