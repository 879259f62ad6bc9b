import assert from 'node:assert/strict';
import { test } from 'node:test';
import { stateFrom } from '../../app/src/links/probe.ts';
import { byId, mayType, siteOfUrl } from '../../app/src/links/sites.ts';

test('an address belongs to the site whose host it has', () => {
  for (const [url, id] of [
    ['https://kream.co.kr/login', 'kream'],
    ['https://partner.kream.co.kr/sign-in', 'kreampartner'],
    ['https://my.gmarket.co.kr:444/ko', 'gmarket'],
    ['https://seller.poizon.com/', 'poizon'],
    ['https://open.poizon.com/', 'poizon'],
    ['https://notkream.co.kr/', undefined],
    ['https://kream.co.kr.example/', undefined],
    ['kream.co.kr', undefined],
  ] as const) {
    assert.equal(siteOfUrl(url)?.id, id, url);
  }
});

test("a site's password is typed only where its members type it", () => {
  const yes = [
    ['kream', 'https://kream.co.kr/login'],
    ['kreampartner', 'https://partner.kream.co.kr/sign-in'],
    ['musinsa', 'https://member.one.musinsa.com/login'],
    ['cm29', 'https://auth.29cm.co.kr/login'],
    ['cm29', 'https://member.one.musinsa.com/login'],
    ['st11', 'https://login.11st.co.kr/auth/v2/login'],
    ['poizon', 'https://seller.poizon.com/'],
    ['poizonp', 'https://seller.poizon.com/'],
  ];
  const no = [
    ['kream', 'https://partner.kream.co.kr/sign-in'],
    ['kreampartner', 'https://kream.co.kr/login'],
    ['cm29', 'https://www.musinsa.com/'],
    ['cm29', 'https://other.member.one.musinsa.com/login'],
    ['musinsa', 'https://auth.29cm.co.kr/login'],
    ['kream', 'http://kream.co.kr/login'],
    ['kream', 'https://kream.co.kr@evil.example/login'],
    ['kream', 'https://evil.example/kream.co.kr/login'],
    ['kream', 'https://kream.co.kr.evil.example/'],
    ['kream', 'https://evilkream.co.kr/'],
    ['kream', 'https://accounts.kakao.com/login'],
    ['musinsa', 'https://blog.musinsa.com/login'],
    ['kream', 'data:text/html,kream.co.kr'],
    ['kream', 'about:blank'],
    ['kream', ''],
  ];
  for (const [id, url] of yes) assert.equal(mayType(url!, byId(id!)!), true, `${id} at ${url}`);
  for (const [id, url] of no) assert.equal(mayType(url!, byId(id!)!), false, `${id} at ${url}`);
});

test('the verdict on a page', () => {
  const look = (signs: string) => ({
    blocked: signs.includes('blocked') ? '캡차 화면' : null,
    domIn: signs.includes('in'),
    loggedOut: signs.includes('out'),
    byCookie: signs.includes('cookie'),
  });
  for (const [signs, state] of [
    ['in', 'linked'],
    ['out', 'unlinked'],
    ['cookie', 'linked'],
    ['out, cookie', 'unlinked'],
    ['in, out', 'unknown'],
    ['in, out, cookie', 'unknown'],
    ['', 'unknown'],
    ['blocked, in, cookie', 'blocked'],
  ] as const) {
    assert.equal(stateFrom(look(signs)), state, signs);
  }
});
