/** What a mall's page shows where its visitor's orders should be. */
import { BLOCK_DOM, BLOCK_TEXT, seenBlock, UNANNOUNCED } from '../../core/block-pages.ts';
import { inPage } from '../../core/page-script.ts';

/** `주문번호 20260305-123456`, or that number alone, or `주문일 : 2026-03-05`, which is no period. */
const AN_ORDER =
  '주문\\s*번호\\s*:?\\s*[\\w-]*\\d{5}|\\b20\\d{6}-?\\d{4}|주문\\s*일\\S?\\s*:?\\s*20\\d\\d\\D\\d\\d?\\D\\d\\d?(?!\\d|\\s*[-~–])';

/** Further words that shut a visitor out of his orders, unless that is still to come. */
const SHUT_OUT = `${BLOCK_TEXT}|(접근|접속)이\\s*(잠시\\s*)?제한(?!될)${UNANNOUNCED}`;

const says = (words: string) => new RegExp(words).test(document.body?.innerText ?? '');
export const namesOrder = inPage(says, AN_ORDER);

const standing = (seen: typeof seenBlock, words: string, widgets: string) => {
  const shown = document.body?.innerText ?? '';
  const links = [...document.querySelectorAll('a, button')].map(({ textContent }) => textContent);
  return {
    url: location.href,
    hasForm: [...document.querySelectorAll('input[type=password]')].some(field => field.checkVisibility()),
    /** Perhaps in a menu that is closed. `로그아웃 되었습니다` is no way out. */
    offersLogin: /로그인|login/i.test(shown + links) && !/로그아웃(?!\s*(?:되|됐|처리))|logout/i.test(shown),
    blocked: seen(words, widgets) !== '',
  };
};
/** Where it is, and whether it wants a login or keeps its visitor out. */
export const shownInstead = inPage(standing, seenBlock, SHUT_OUT, BLOCK_DOM);

export const isWhole = inPage(
  () => document.readyState === 'complete' && document.querySelector('input[type=password]') === null,
);

export const LOGIN_ADDRESS = /login|signin|sign-in|\/auth\b|authenticate/i;
export const isLogin = (url: string) => {
  const { hostname = '', pathname = '' } = URL.parse(url) ?? {};
  return LOGIN_ADDRESS.test(hostname + pathname);
};
