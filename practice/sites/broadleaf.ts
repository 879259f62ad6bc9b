import { type Shop, shop } from './shop.ts';

/** Two brands on one platform. */
const brandShop = (
  own: Pick<Shop, 'id' | 'name' | 'colour' | 'brands' | 'orders'>,
  host: string,
  path: string,
) =>
  shop({
    ...own,
    domains: [host.replace('www.', '')],
    session: ['customer'],
    home: `${host}/`,
    login: `${host}/login`,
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

const NORTHFACE_HOST = 'www.thenorthfacekorea.co.kr';
export const NORTHFACE = brandShop(
  {
    id: 'northface',
    name: '노스페이스',
    colour: '#d31d29',
    brands: ['노스페이스'],
    orders: `${NORTHFACE_HOST}/account/orders?fgType=PHYSICAL_SHIP`,
  },
  NORTHFACE_HOST,
  'product',
);

export const VANS = brandShop(
  { id: 'vans', name: '반스', colour: '#c9102f', brands: ['반스'], orders: 'www.vans.co.kr/account/orders' },
  'www.vans.co.kr',
  'PRODUCT',
);
