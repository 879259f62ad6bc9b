import { known, shop } from './shop.ts';

export const STUSSY = shop({
  ...known('stussy'),
  name: 'STÜSSY',
  colour: '#000',
  brands: ['스투시'],
  session: ['_secure_account_session_id'],
  logout: 'kr.stussy.com/account/logout',
  my: 'kr.stussy.com/account',
  product: 'kr.stussy.com/products/{model}',
  search: 'kr.stussy.com/search?q={word}&type=product',
  form: {
    form: 'id="customer_login"',
    user: 'name="customer[email]" placeholder="이메일"',
    password: 'name="customer[password]" placeholder="비밀번호"',
    back: 'return_to',
  },
});
