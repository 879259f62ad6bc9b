/*
 * Describes two shops to `shop` by plain facts: addresses, the cookie of the session, the login
 * form and the answer for a blocked visitor. Each starts from what `known` holds under its id, and
 * the fields written here win over those of the same name. In the addresses `{no}` and `{word}`
 * keep the place of the product's number and the search word. Both shops share one `ROBOT_CHECK`,
 * so a change to it shows in both.
 */
import type { Answer } from '../exchange.ts';
import { known, shop } from './shop.ts';

/** Gmarket and Auction ask the same question of whoever comes too fast. */
const ROBOT_CHECK: Answer = {
  status: 403,
  body: '<!doctype html><meta charset="utf-8"><title>잠시만 기다려 주세요</title><h1>사람인지 확인하는 중입니다.</h1><p>봇(Bot)이란 자동으로 움직이는 프로그램입니다.</p><label><input type="checkbox"> 로봇이 아닙니다.</label>',
};

/**
 * The login names an address to post to and another it goes through, and has its own text for a
 * refusal.
 */
export const GMARKET = shop({
  ...known('gmarket'),
  colour: '#00c400',
  session: ['user_info'],
  logout: 'signinssl.gmarket.co.kr/login/logout',
  my: 'my.gmarket.co.kr/ko/pc/main',
  orders: 'my.gmarket.co.kr/ko/pc/list/all',
  product: 'item.gmarket.co.kr/Item?goodscode={no}',
  search: 'www.gmarket.co.kr/n/search?keyword={word}',
  form: {
    post: 'signinssl.gmarket.co.kr/login/loginProc',
    through: 'signinssl.gmarket.co.kr/login/loginDone',
    user: 'id="typeMemberInputId" name="id" placeholder="아이디"',
    password: 'id="typeMemberInputPassword" name="pwd" placeholder="비밀번호"',
    button: '<button type="submit" id="btn_memberLogin">로그인</button>',
    more: '<input id="typeMemberCaptcha" name="captcha" hidden>',
    back: 'url',
    refused: '아이디 또는 비밀번호가 일치하지 않습니다.',
  },
  blocked: ROBOT_CHECK,
});

export const AUCTION = shop({
  ...known('auction'),
  colour: '#e73936',
  session: ['auction_member'],
  logout: 'memberssl.auction.co.kr/Authenticate/Logout.aspx',
  my: 'escrow.auction.co.kr/myauction/default.aspx',
  orders: 'escrow.auction.co.kr/Close/OrderProcessList.aspx',
  product: 'itempage3.auction.co.kr/DetailView.aspx?itemno={no}',
  search: 'browse.auction.co.kr/search?keyword={word}',
  form: {
    user: 'id="id" name="id" placeholder="아이디"',
    password: 'id="password" name="password" placeholder="비밀번호"',
    back: 'url',
  },
  blocked: ROBOT_CHECK,
});
