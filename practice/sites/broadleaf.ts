import { SITES, type SiteId } from '../../app/contract/sites.ts';
import { known, type Shop, shop } from './shop.ts';

/** Two brands on one platform. */
const brandShop = (id: SiteId, path: string, own: Pick<Shop, 'colour' | 'brands' | 'orders'>) => {
  const { host } = new URL(SITES[id].home);
  return shop({
    ...known(id),
    ...own,
    session: ['customer'],
    logout: `${host}/logout`,
    my: `${host}/account`,
    product: `${host}/${path}/{model}`,
    search: `${host}/search?q={word}`,
    form: {
      user: 'name="username" placeholder="아이디"',
      password: 'name="password" placeholder="비밀번호"',
      back: 'successUrl',
    },
  });
};

export const NORTHFACE = brandShop('northface', 'product', {
  colour: '#d31d29',
  brands: ['노스페이스'],
  orders: 'www.thenorthfacekorea.co.kr/account/orders?fgType=PHYSICAL_SHIP',
});

export const VANS = brandShop('vans', 'PRODUCT', {
  colour: '#c9102f',
  brands: ['반스'],
  orders: 'www.vans.co.kr/account/orders',
});
