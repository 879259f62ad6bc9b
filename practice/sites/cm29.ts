import { https } from './address.ts';
import { sessionCookies } from './login.ts';
import { known, type Shop, shop, shopFront } from './shop.ts';
import { redirect } from './site.ts';

const WEB = 'www.29cm.co.kr';
const AUTH = 'auth.29cm.co.kr';

const FACTS: Shop = {
  ...known('cm29'),
  colour: '#19191a',
  session: ['_atk', '_rtk'],
  logout: `${AUTH}/logout`,
  my: `${WEB}/my-page`,
  orders: `${WEB}/order/my-order/list`,
  product: `${WEB}/products/{no}`,
  search: `${WEB}/store/search?keyword={word}&sort=RECOMMENDED&page=1`,
  form: { user: 'name="username"', password: 'name="password"' },
};
const { show } = shopFront(FACTS);

/** Its members log in with their Musinsa account. */
export const CM29 = shop(FACTS, {
  [FACTS.login]: visit => {
    if (visit.signedIn) return redirect(https(WEB));
    const back = `${https(AUTH)}/oauth-callback${visit.url.search}`;
    const musinsa = `https://member.one.musinsa.com/login?returnUrl=${encodeURIComponent(back)}`;
    const go = `location.href='${musinsa}'`;
    return show(
      visit,
      '로그인',
      `<form><h1>로그인</h1><button type="button" onclick="${go}">무신사 통합계정 가입 및 로그인</button></form>`,
    );
  },
  [`${AUTH}/oauth-callback`]: ({ url }) =>
    redirect(url.searchParams.get('returnUrl') ?? https(WEB), { 'Set-Cookie': sessionCookies(FACTS) }),
});
