import { shop } from './shop.ts';

/** ABC-Mart and GRAND STAGE are one shop under two names. */
const shoeShop = (id: string, name: string, colour: string) => {
  const host = `${id}.a-rt.com`;
  return shop({
    id,
    name,
    colour,
    domains: [host],
    session: ['UID'],
    home: `${host}/`,
    login: `${host}/login`,
    logout: `${host}/logout`,
    my: `${host}/mypage`,
    product: `${host}/product?prdtNo={no}`,
    search: `${host}/display/search-word/result?searchWord={word}`,
    form: {
      post: `${host}/login/login-processing`,
      user: 'name="username" placeholder="아이디"',
      password: 'name="password" placeholder="비밀번호"',
      more: '<input type="hidden" name="loginType" value="member">',
    },
  });
};

export const ABCMART = shoeShop('abcmart', 'ABC마트', '#e60012');
export const GRANDSTAGE = shoeShop('grandstage', 'GRAND STAGE', '#111');
