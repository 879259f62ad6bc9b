import { known, shop } from './shop.ts';

export const SSG = shop({
  ...known('ssg'),
  name: 'SSG.COM',
  colour: '#ff5452',
  domains: ['ssg.com', 'ssgcdn.net', 'ssgcdn.com'],
  session: ['MBR_ID_ED_NO', 'MEMBER_ID'],
  logout: 'member.ssg.com/member/logout.ssg',
  my: 'pay.ssg.com/myssg/main.ssg',
  orders: 'pay.ssg.com/myssg/orderInfo.ssg?viewType=Ssg&page=1',
  product: 'www.ssg.com/item/itemView.ssg?itemId={no}',
  search: 'www.ssg.com/search.ssg?target=all&query={word}',
  form: {
    user: 'id="mem_id" name="mbrLoginId" placeholder="아이디"',
    password: 'id="mem_pw" name="password" placeholder="비밀번호"',
    back: 'retURL',
  },
  blocked: {
    status: 200,
    body: '<!doctype html><meta charset="utf-8"><title>SSG.COM</title><h1>서비스 접속이 제한되었습니다.</h1><p>비정상적인 접속이 감지되었습니다. 잠시 후 다시 이용해 주세요.</p>',
  },
});
