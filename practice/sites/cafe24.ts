import { SITES, type SiteId } from '../../app/contract/sites.ts';
import { known, type Shop, shop } from './shop.ts';

/** Shops built with Cafe24 differ in little but their name. */
const cafe24 = (id: SiteId, own: Pick<Shop, 'colour' | 'brands'>) => {
  const { host, href: login } = new URL(SITES[id].login);
  return shop({
    ...known(id),
    ...own,
    session: ['practice_member'],
    logout: `${host}/exec/front/Member/logout/`,
    my: `${host}/myshop/index.html`,
    orders: `${host}/myshop/order/list.html`,
    product: `${host}/product/detail.html?product_no={no}`,
    search: `${host}/product/search.html?keyword={word}`,
    signedIn: `<div class="xans-layout-statelogon"><span class="xans-member-var-name">연습</span>님 <a href="/exec/front/Member/logout/">로그아웃</a> <a href="/myshop/index.html">마이페이지</a></div>`,
    signedOut: `<div class="xans-layout-statelogoff"><a href="${login}">로그인</a> <a href="/member/join.html">회원가입</a></div>`,
    closed: `<script>function toMoveLoginCheckModule(){}</script><p><a href="${login}">로그인</a> 후 이용해 주세요.</p>`,
    form: {
      form: 'id="member_form_5127" class="xans-member-login"',
      post: `${host}/exec/front/Member/login/`,
      user: 'id="member_id" name="member_id" placeholder="아이디"',
      password: 'id="member_passwd" name="member_passwd" placeholder="비밀번호"',
      button: `<a role="button" class="btnLogin" href="#" onclick="this.closest('form').submit();return false">로그인</a>`,
    },
  });
};

export const CONVERSE = cafe24('converse', { colour: '#000', brands: ['컨버스'] });
export const BRICKMANSION = cafe24('brickmansion', { colour: '#8a4b2f' });
export const YCONCEPTS = cafe24('yconcepts', { colour: '#2b2b2b' });
